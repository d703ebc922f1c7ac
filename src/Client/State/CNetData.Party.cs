namespace Tiv;

/// <summary>The party's members and targets.</summary>
internal sealed partial class CNetData
{
    public const int MAX_PARTY_COUNT = 4;
    private const int MaxGuildName = 12;

    public CPartyData Party { get; } = new();

    public sealed class CPartyData
    {
        /// <summary>0 means no party.</summary>
        public uint m_nPartyUID { get; set; }
        public uint m_nMasterUID { get; set; }

        /// <summary>How found items are shared; 1 means that everybody may take them.</summary>
        public byte m_byRootType { get; set; }

        /// <summary>By the players' numbers.</summary>
        public ObservableMap<uint, CPartyMember> Members { get; } = new();

        /// <summary>The party's marked targets, by their number.</summary>
        public ObservableMap<int, CPartyTarget> Targets { get; } = new();

        /// <summary>The party that the player was in when the connection was lost. Its members aren't announced as new afterwards.</summary>
        public uint LostUID { get; private set; }

        public bool IsParty => m_nPartyUID != 0;
        public bool IsPartyMember(uint player) => Members.Has(player);
        public bool IsPartyTarget(uint target) => GetPartyTargetNum(target) >= 0;

        /// <summary>The target that the party's leader has set for a member: the common one, or else the member's own.</summary>
        public CPartyTarget? TargetOf(uint player) =>
            Targets.TryGet(0, out CPartyTarget? all) ? all
            : Members.TryGet(player, out CPartyMember? member) && member.m_SlotIndex != 0
                && Targets.TryGet(member.m_SlotIndex, out CPartyTarget? own)
                ? own : null;

        /// <summary>The target's number; -1 if it isn't one.</summary>
        public int GetPartyTargetNum(uint target)
        {
            foreach ((int number, CPartyTarget entry) in Targets)
            {
                if (entry.m_nTargetUID == target)
                {
                    return number;
                }
            }
            return -1;
        }

        public void Clear()
        {
            m_nPartyUID = m_nMasterUID = LostUID = 0;
            Members.Clear();
            Targets.Clear();
        }

        /// <summary>Forgets the party after a lost connection. If it still exists, the server sends it again.</summary>
        public void Lose()
        {
            uint party = IsParty ? m_nPartyUID : LostUID;
            Clear();
            LostUID = party;
        }
    }

    public sealed class CPartyMember : IWireRecord
    {
        public byte m_SlotIndex;
        public bool m_bOnline;

        /// <summary>True if the player was invited and hasn't answered yet.</summary>
        public bool m_isInvite;
        public uint m_nPlayerUID;
        public string m_PlayerName = "";
        public byte m_JobClass;
        public uint m_ServerID;
        public long m_ZoneUID;
        public uint m_MapIndex;
        public Vector3 m_Pos;
        public int m_nCurHP;
        public int m_nMaxHP;
        public int m_nCurMP;
        public int m_nMaxMP;
        public uint m_nGuildUID;
        public string m_strGuildName = "";
        public short m_shGuildMark;
        public byte m_byAutoHunt;
        public int m_nTeamID;
        public bool m_bMercenary;
        public int m_nNonameNumber;

        /// <summary>Replaced by a new list with each update.</summary>
        public List<CPartyBuff> m_listBuff = [];

        public void Fields(Wire wire)
        {
            wire.Field(ref m_SlotIndex);
            wire.Field(ref m_bOnline);
            wire.Field(ref m_isInvite);
            wire.Field(ref m_nPlayerUID);
            wire.Text(ref m_PlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_JobClass);
            wire.Field(ref m_ServerID);
            wire.Field(ref m_ZoneUID);
            wire.Field(ref m_MapIndex);
            m_Pos.Y = 1;
            wire.Field(ref m_Pos.X);
            wire.Field(ref m_Pos.Z);
            wire.Field(ref m_nCurHP);
            wire.Field(ref m_nMaxHP);
            wire.Field(ref m_nCurMP);
            wire.Field(ref m_nMaxMP);
            wire.Field(ref m_nGuildUID);
            wire.Text(ref m_strGuildName, MaxGuildName);
            wire.Field(ref m_shGuildMark);
            wire.Field(ref m_byAutoHunt);
            wire.Field(ref m_nTeamID);
            wire.Field(ref m_bMercenary);
            wire.Field(ref m_nNonameNumber);
            wire.List(m_listBuff);
        }
    }

    public partial struct CPartyBuff
    {
        [Sent] public uint m_nBuffIndex;
        [Sent] public long m_lBuffTime;
    }

    public sealed partial class CPartyTarget
    {
        [Sent] public byte m_SlotIndex;

        /// <summary>0 removes the target with this number.</summary>
        [Sent] public uint m_nTargetUID;
        [Sent] public byte m_byTargetType;
        [Sent] public Vector3 m_vPos;
        [Sent] public long m_ZoneUID;
        [Sent] public uint m_MapIndex;
    }
}
