namespace Tiv;

/// <summary>Those who fight together, and what they fight.</summary>
internal sealed partial class CNetData
{
    public const int MAX_PARTY_COUNT = 4;
    private const int MaxGuildName = 12;

    public CPartyData Party { get; } = new();

    public sealed class CPartyData
    {
        /// <summary>0 without a party.</summary>
        public uint m_nPartyUID { get; set; }
        public uint m_nMasterUID { get; set; }

        /// <summary>How finds are shared: 1 freely.</summary>
        public byte m_byRootType { get; set; }

        /// <summary>By player.</summary>
        public ObservableMap<uint, CPartyMember> Members { get; } = new();

        /// <summary>Targets that the party has numbered, by number.</summary>
        public ObservableMap<int, CPartyTarget> Targets { get; } = new();

        /// <summary>The party in which the line was lost: whoever is in it hasn't joined just now.</summary>
        public uint LostUID { get; private set; }

        public bool IsParty => m_nPartyUID != 0;
        public bool IsPartyMember(uint player) => Members.Has(player);
        public bool IsPartyTarget(uint target) => GetPartyTargetNum(target) >= 0;

        /// <summary>What the party's master wants a member to fight: the target of all, else the member's own.</summary>
        public CPartyTarget? TargetOf(uint player) =>
            Targets.TryGet(0, out CPartyTarget? all) ? all
            : Members.TryGet(player, out CPartyMember? member) && member.m_SlotIndex != 0 && Targets.TryGet(member.m_SlotIndex, out CPartyTarget? own) ? own : null;

        /// <summary>-1 when the party doesn't fight it.</summary>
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

        /// <summary>After a lost line the server names the party, if there still is one.</summary>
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

        /// <summary>Asked, and hasn't answered yet.</summary>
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
        /// <summary>Another list with each news of them.</summary>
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

        /// <summary>0 frees the number.</summary>
        [Sent] public uint m_nTargetUID;
        [Sent] public byte m_byTargetType;
        [Sent] public Vector3 m_vPos;
        [Sent] public long m_ZoneUID;
        [Sent] public uint m_MapIndex;
    }
}
