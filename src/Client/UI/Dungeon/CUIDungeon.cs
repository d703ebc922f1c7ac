/*
 * Lists this world's dungeons that suit the player's level and opens the fitting popup for each.
 * Enter chooses by map type: ranking colosseum, world boss and dungeons with several grades have
 * their own popups, and the rest use the base window. From the popup for grades, control comes
 * back through OpenSeasonDungeonEnter. Other windows can jump straight to the colosseum or the
 * boss.
 */
using static Tiv.EMapType;

namespace Tiv;

/// <summary>The dungeons of this world.</summary>
[Window(UI_UID.Dungeon, "UI/DungeonWindow", Layer.Full, Button = "Btn_Dungeon", Level = 5,
    Content = [ContentDefine.CONTENT_DUNGEON], NotIn = Places.Away)]
internal sealed partial class CUIDungeon : DungeonWindow
{
    [Widget] private Label m_CategoryCautionText1 = null!;
    [Widget] private Label m_CategoryCautionText2 = null!;
    [Widget] private UIButton m_DungeonRankingButton = null!;
    [Widget] private UIButton m_btnToWorldmap = null!;
    [Widget] private CUIDungeonEnterRankingPopup m_UIDungeonEnterRankingPopup = null!;
    [Widget] private CUISeasonDungeonEnterPopup m_UISeasonDungeonEnterPopup = null!;
    [Widget] private CUIWorldBossEnterPopup m_UIWorldBossEnterPopup = null!;

    protected override IEnumerable<InnerPopup> Popups =>
        [.. base.Popups, m_UIDungeonEnterRankingPopup, m_UISeasonDungeonEnterPopup, m_UIWorldBossEnterPopup];

    /// <summary>Dungeons below the player's level are hidden, except the tower and the world boss, which suit every level.</summary>
    public static bool IsListed(EMapType kind, int from, int to, int level) =>
        kind == MT_WORLDBOSS || ((kind == MT_TOWER_OF_CHALLENGE || level <= to) && (kind != MT_NANTUJANG_DUNGEON || level >= from));

    public override void Open()
    {
        base.Open();
        // Asked at each opening, so the limits are fetched anew.
        Net.cs_player_map_limit_list_req();
    }

    /// <summary>Asks whether to enter one grade of a dungeon with several grades.</summary>
    public void OpenSeasonDungeonEnter(uint map, string whyLocked)
    {
        if (!IsCheckSameDungeon(map))
        {
            // Calls the base method on purpose: this class's own Enter would open the popup for
            // grades again for such a map.
            base.Enter(map, whyLocked, MT_NONE);
        }
    }

    /// <summary>Called by the button that announces that the colosseum is open.</summary>
    public void OpenColosseumEnter(uint map) => Enter(map, whyLocked: "", MT_COLOSSEUM_DUNGEON);
    /// <summary>
    /// There is no list entry to take a map from, so 0 is passed on to the popup.
    /// </summary>
    public void OpenWorldBossEnter() => Enter(0, whyLocked: "", MT_WORLDBOSS);

    /// <summary>
    /// For a map from level 20 to 30, a player of level 35 doesn't see it, but one of level 15
    /// does. Only MT_NANTUJANG_DUNGEON is also hidden below its lowest level.
    /// </summary>
    protected override bool IsListed(in CGameTable.SMapData map) =>
        IsListed(map.MapType, map.Level_Min, map.Level_Max, CNetData.s_Instance.GetMyPlayerLevel());

    protected override void Enter(uint map, string whyLocked, EMapType kind)
    {
        if (kind == MT_COLOSSEUM_DUNGEON)
        {
            m_UIDungeonEnterRankingPopup.Open(map, whyLocked);
        }
        else if (kind == MT_WORLDBOSS)
        {
            m_UIWorldBossEnterPopup.Open(map, whyLocked);
        }
        else if (kind == MT_NONE && CMapHelper.IsSeasonDungeon(map))
        {
            // Reached only with MT_NONE, so a known map type goes to the base window even if the
            // map has grades.
            m_UISeasonDungeonEnterPopup.Open(map, whyLocked, this);
        }
        else
        {
            base.Enter(map, whyLocked, kind);
        }
    }

    protected override void OnChangeCategoryTab(ECategoryTab category)
    {
        base.OnChangeCategoryTab(category);
        m_DungeonRankingButton.Node.ActiveSelf = category == ECategoryTab.Special_2;
        // Builds part of a text key. Categories other than these two use their number: 3 gives
        // Text_Dun_CategorySpecial3Caution1.
        string name = category switch { ECategoryTab.Event => "Event", ECategoryTab.Special => "Special", _ => $"Special{(int)category}" };
        m_CategoryCautionText1.Text = CLocalization.GetValue($"Text_Dun_Category{name}Caution1");
        m_CategoryCautionText2.Text = CLocalization.GetValue($"Text_Dun_Category{name}Caution2");
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Takes the same way as a press on the main menu's button, and does nothing without a main
        // HUD.
        m_btnToWorldmap.Clicked.Add(static () => CUIManager.s_Instance.m_UIMainHUD?.UIMainMenu.OnMenuButtonClick("Btn_WorldMap"));
        m_DungeonRankingButton.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow<CUIRankingDungeonPopup>());
    }
}
