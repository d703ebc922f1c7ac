namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>Null while the colosseum is closed.</summary>
    public CColosseumUseInfo? m_colosseumInfo { get; set; }

    /// <summary>The server time when the fight ends for players inside.</summary>
    [Lasts(Life.Map)] public long ColosseumEnd { get; set; }
    public CColosseumRank m_MyColosseumRank { get; private set; } = new();
    public List<CColosseumRank> m_listColosseumRank { get; } = [];

    /// <summary>True if the result has been shown here and is to be shown on the next map, too.</summary>
    public bool m_ColosseumResult { get; set; }
    public CSColosseumData SColosseumData { get; } = new();

    public void SetColosseumRanks(CColosseumRank mine, IEnumerable<CColosseumRank> all)
    {
        m_MyColosseumRank = mine;
        m_listColosseumRank.Clear();
        m_listColosseumRank.AddRange(all);
    }

    /// <summary>When and where the colosseum opens.</summary>
    public sealed class CColosseumUseInfo : IWireRecord
    {
        private const int Maps = 20;

        public int m_nScheduleID;
        public long m_tStartTime;

        /// <summary>Players can enter for this many seconds after the start.</summary>
        public int m_nEnterableTime;
        public int m_nCloseTime;
        public readonly uint[] m_nMapIndex = new uint[Maps];

        public long EnterableTime => m_tStartTime + m_nEnterableTime;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nScheduleID);
            wire.Field(ref m_tStartTime);
            wire.Field(ref m_nEnterableTime);
            wire.Field(ref m_nCloseTime);
            for (int i = 0; i < Maps; i++)
            {
                wire.Field(ref m_nMapIndex[i]);
            }
        }
    }

    public sealed partial class CColosseumRank
    {
        [Sent] public uint m_nPlayerUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strPlayerName = "";
        [Sent] public int m_nLevel;
        [Sent] public int m_RealPower;
        [Sent] public uint m_nGuildUID;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_strGuildName = "";
        [Sent] public short m_shGuildMark;
        [Sent] public int m_nScore;
        [Sent] public int m_nClass;
        [Sent] public int m_nRank;
    }

    /// <summary>The cross-world colosseum, where every player has a limited number of lives.</summary>
    public sealed class CSColosseumData
    {
        [Lasts(Life.Session)] public int m_mapIndex { get; set; }
        [Lasts(Life.Session)] public ESColosseumState m_eState { get; set; }
        [Lasts(Life.Session)] public DateTime m_dateServerEvent { get; set; }
        public int MemberCount { get; set; }
        public int KillCount { get; set; }
        public int DeathCount { get; set; }
        public int ReviveCount { get; set; }
        public int Score { get; set; }

        public bool m_bMapIn => m_mapIndex != 0 && CNetHandler.s_Instance.MapID == m_mapIndex;
        public bool IsBattleMode() => m_eState == ESColosseumState.SCOLOSSEO_START && m_bMapIn;
        public bool IsEnableEnterSColosseum() => m_eState == ESColosseumState.SCOLOSSEO_ENTER;
        public void InitSColosseumInfo() => MemberCount = KillCount = DeathCount = ReviveCount = Score = 0;
    }
}
