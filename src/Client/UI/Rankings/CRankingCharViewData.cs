namespace Tiv;

/// <summary>A character in a ranking.</summary>
internal sealed class CRankingCharViewData : CBaseScrollItem
{
    /// <summary>0 if the character has no place.</summary>
    public int Ranking { get; init; }
    public RankingMask RankingMask { get; init; } = RankingMask.RANK_NONE;

    /// <summary>True for the player's own row above all others.</summary>
    public bool MyInfo { get; init; }
    public EPlayerClass ClassType { get; init; }
    public string Name { get; init; } = "";
    public string GuildName { get; init; } = "";

    /// <summary>0 if the ranking only covers one world.</summary>
    public int nWorldID { get; init; }

    /// <summary>Null if the ranking has no points.</summary>
    public long? Points { get; set; }

    /// <summary>True for a character who is among the best of their class, but not among the best of all.</summary>
    public bool ShowMask { get; init; }

    /// <summary>The ranking, and the list in it, that decide which buff this place gets.</summary>
    public RankingType BuffRanking { get; init; }
    public RankingCharType SelectClassType { get; init; }

    public static CRankingCharViewData ByPoints(RankingType ranking, int rank, long points,
        int playerClass, string name, string guild, bool mine = false) => new()
    {
        Ranking = rank,
        MyInfo = mine,
        ClassType = (EPlayerClass)playerClass,
        Name = name,
        GuildName = guild,
        Points = points,
        BuffRanking = ranking,
    };

    public static CRankingCharViewData Mine(RankingType ranking, int rank, long points) =>
        ByPoints(ranking, rank, points, (int)CNetData.s_Instance.GetMyPlayerClass(),
            CNetData.s_Instance.m_MyPlayer.m_strPlayerName, CNetData.s_Instance.GetGuildName(), mine: true);

    public static EPlayerClass ClassOf(RankingCharType filter) => EPlayerClass.PC_COMMON + (int)filter;
}
