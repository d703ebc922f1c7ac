namespace Tiv;

/// <summary>What the two wars that are fought in rounds have in common.</summary>
internal sealed partial class CNetData
{
    /// <summary>A fighter.</summary>
    public abstract class LeagueMember : CBaseScrollItem
    {
        public int m_nAccountID;
        public int m_nPlayerID;
        public int m_nGuildUID;
        public string m_chPlayerName = "";
        public int m_nKillCount;
        public int m_nDeathCount;
        public uint m_nDamagePoint;
        public bool m_bConnect;

        protected void Person(Wire wire)
        {
            wire.Field(ref m_nAccountID);
            wire.Field(ref m_nPlayerID);
            wire.Field(ref m_nGuildUID);
            wire.Text(ref m_chPlayerName, MAX_PLAYER_NAME_SIZE);
        }
    }

    /// <summary>A guild in a match.</summary>
    public abstract class LeagueTeam<T> where T : LeagueMember
    {
        public int m_nTeamID;
        public int m_nGuildID;
        public int m_nKillCount;
        public int m_nDeathCount;
        public uint m_nDamagePoint;
        public int m_nInOutPoint;
        public string m_Name = "";
        public short m_Mark;
        public int m_Level;
        public int m_nWorldID;

        /// <summary>The best first.</summary>
        public List<T> m_listMember { get; } = [];

        /// <summary>All who fight have been told.</summary>
        public bool m_bAddMemberComplete { get; set; }

        /// <summary>Who is known already is replaced.</summary>
        public void SetMemberData(T member)
        {
            m_listMember.RemoveAll(known => known.m_nPlayerID == member.m_nPlayerID);
            m_listMember.Add(member);
            m_listMember.Sort(static (a, b) => (b.m_nKillCount, a.m_nDeathCount, b.m_nDamagePoint).CompareTo((a.m_nKillCount, b.m_nDeathCount, a.m_nDamagePoint)));
        }

        protected void Deeds(Wire wire)
        {
            wire.Field(ref m_nTeamID);
            wire.Field(ref m_nGuildID);
            wire.Field(ref m_nKillCount);
            wire.Field(ref m_nDeathCount);
            wire.Field(ref m_nDamagePoint);
            wire.Field(ref m_nInOutPoint);
        }

        protected void Guild(Wire wire)
        {
            wire.Text(ref m_Name, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_Mark);
            wire.Field(ref m_Level);
            wire.Field(ref m_nWorldID);
        }
    }
}
