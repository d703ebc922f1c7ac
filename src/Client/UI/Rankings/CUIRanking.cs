/*
 * Holds the choice between this world and all worlds, and keeps it in RankingType, which the views
 * below the window read when they pick a list to show or request. The toggles set up in UIInitial
 * change that choice and lead back to the character tab. The window also passes ranking buffs on
 * to its benefit popup.
 */
namespace Tiv;

/// <summary>The rankings of this world or of all worlds.</summary>
[Window(UI_UID.Ranking, "UI/RankingWindow", Layer.Full, Button = "Btn_Ranking", Level = 12,
    Content = [ContentDefine.CONTENT_RANKING], NotIn = Places.Tower)]
internal sealed class CUIRanking : CUIGroupWindow
{
    [Widget] private ToggleGroup m_RankingTypeTap = null!;
    [Widget] private CUIRankingBenefitPopup m_RankingBenefitPopup = null!;

    /// <summary>
    /// The values must match the GroupViewID of the toggles, which UIInitial casts without a check:
    /// 2 gives World.
    /// </summary>
    public enum ERankingType
    {
        Server = 1,
        World,
    }

    public enum ETap
    {
        CharRanking = 1,
        PowerRanking,
        PvpRanking,
        GuildRank,
    }

    public ERankingType RankingType { get; private set; } = ERankingType.Server;

    public void ShowBenefit(uint buff, int rank) => m_RankingBenefitPopup.SetInfoData(buff, rank);

    /// <summary>
    /// An open popup gets the first chance to handle Escape; the window's own handling follows if
    /// it returns false.
    /// </summary>
    public override bool Escape() => m_RankingBenefitPopup.Escape() || base.Escape();

    public override void Close()
    {
        base.Close();
        CNetData.s_Instance.ClearCharRankData();
        CNetData.s_Instance.ClearPvpRankData();
        CNetData.s_Instance.ClearGuildRankData();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        foreach (UIToggle toggle in m_RankingTypeTap.Node.AllBelow<UIToggle>())
        {
            var type = (ERankingType)toggle.GroupViewID;
            toggle.SetQuietly(type == RankingType);
            toggle.Changed.Add(on =>
            {
                if (on)
                {
                    ChangeRankingDataInfoFromType(type);
                }
            });
        }
    }

    /// <summary>Switches between this world and all worlds. The PvP ranking only exists for this world.</summary>
    private void ChangeRankingDataInfoFromType(ERankingType type)
    {
        // Set before OpenView, because the opened view reads RankingType to choose its request.
        RankingType = type;
        SetTabButtonVisible((int)ETap.PvpRanking, type == ERankingType.Server);
        OpenView((int)ETap.CharRanking);
    }
}
