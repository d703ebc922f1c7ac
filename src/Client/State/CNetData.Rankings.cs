namespace Tiv;

/// <summary>Rankings, fights between players, and titles.</summary>
internal sealed partial class CNetData
{
    private const int PlacesPerClass = 3;

    public CPkMyRankInfo m_MyPkRankData { get; set; } = new();
    public List<CPkRankInfo> m_PkRankListData { get; } = [];
    public Dictionary<int, int> m_dicWantedCountInfo { get; } = [];
    public CMyPkWantedData m_myPkWantedData { get; set; } = new();
    public CTitleData TitleData { get; } = new();

    // By class; 0 means all classes.
    public Dictionary<int, Ranking<CCharRankData>> m_DicRankPowerData { get; } = [];
    public Dictionary<int, Ranking<CCharRankData>> m_DicRankCharData { get; } = [];
    public Dictionary<int, Ranking<CSeasonAchieveRankData>> dictSeasonRankData { get; } = [];
    public Dictionary<int, Ranking<CCharWorldRankData>> m_DicWorldRankPowerData { get; } = [];
    public Dictionary<int, Ranking<CCharWorldRankData>> m_DicWorldRankCharData { get; } = [];
    public Ranking<CGuildWorldRankData> m_ListWorldRankGuildData { get; } = [];

    /// <summary>The best characters in order. They have a badge.</summary>
    public List<uint> m_ListRankPlayer { get; } = [];

    /// <summary>The three strongest characters of each class, class by class.</summary>
    public List<uint> m_ListClassPower { get; } = [];

    /// <summary>The place, counted from 1; 0 if the player has none.</summary>
    public int GetRankerPlayer(uint uid) => m_ListRankPlayer.IndexOf(uid) + 1;

    public int GetPowerPlayer(EPlayerClass playerClass, uint uid)
    {
        int first = ((int)playerClass - (int)EPlayerClass.PC_WARRIOR) * PlacesPerClass;
        return first < 0 ? 0 : m_ListClassPower.Skip(first).Take(PlacesPerClass).ToList().IndexOf(uid) + 1;
    }

    public bool HaveTitleBuff() => TitleData.m_dicTitle.Count > 0;

    /// <summary>The effects of the player's titles.</summary>
    public List<uint> GetTitleBuffList() =>
    [
        .. from title in TitleData.m_dicTitle.Keys
           where CGameTable.TitleEffectData.IsKey(title)
           let row = CGameTable.TitleEffectData.GetValue(title)
           where row.Collection_Show
           from effect in row.List_Title_Effect
           where CGameTable.EffectData.IsKey(effect)
           select effect,
    ];

    public void ClearPvpRankData()
    {
        m_MyPkRankData.InitData();
        m_PkRankListData.Clear();
    }

    public void ClearCharRankData()
    {
        m_DicRankPowerData.Clear();
        m_DicRankCharData.Clear();
    }

    public interface IRanking
    {
        /// <summary>When the server updates this list. Other lists have other times.</summary>
        public long ResetTime { get; }
    }

    public sealed class Ranking<T> : List<T>, IRanking
    {
        public long ResetTime { get; set; }
    }

    /// <summary>The titles of the account.</summary>
    public sealed class CTitleData
    {
        public Dictionary<uint, StTitle> m_dicTitle { get; } = [];

        // New titles that the player hasn't looked at yet.
        public ObservableList<uint> m_listNewTitle { get; } = [];
        public ObservableList<uint> m_listSeasonTitle { get; } = [];
        public int m_nRegisterIndex { get; set; }
    }
}
