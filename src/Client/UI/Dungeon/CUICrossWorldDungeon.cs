/*
 * Shows the dungeons shared between worlds and leads to the right popup for each. Enter sorts by
 * map type: the colosseum and the boss have their own popups, and the rest go to the base window.
 * For the chaos tab, OnChangeCategoryTab asks the server for the state of the dungeons, the answer
 * lands in _chaos, and OnDraw passes it on to the slots.
 */
namespace Tiv;

/// <summary>The dungeons where players of several worlds meet.</summary>
[Window(UI_UID.CrossWorldDungeon, "UI/CrossWorldDungeonWindow", Layer.Full, Button = "Btn_CrossWorld", Level = 21, NotIn = Places.Any)]
internal sealed class CUICrossWorldDungeon : DungeonWindow
{
    [Widget] private Label m_CategoryCautionText1 = null!;
    [Widget] private CUIDungeonHelpPopup m_UIDungeonHelpPopup = null!;
    [Widget] private CUISColosseumEnterPopup m_UISColosseumEnterPopup = null!;
    [Widget] private CUICrossWorldBossPopup m_UICrossWorldBossEnterPopup = null!;

    /// <summary>The chaos dungeons: whether each is open, and how many players are inside.</summary>
    private List<CNetData.StCrossWorldDungeonInfoCLI> _chaos = [];

    protected override IEnumerable<InnerPopup> Popups =>
        [.. base.Popups, m_UIDungeonHelpPopup, m_UISColosseumEnterPopup, m_UICrossWorldBossEnterPopup];

    /// <summary>
    /// The empty text means that the dungeon isn't locked.
    /// </summary>
    public void OpenStruggleEnter(uint map) => m_UISColosseumEnterPopup.Open(map, whyLocked: "");

    /// <summary>Called by the button that announces the bids for the cross-world boss.</summary>
    public void OpenBossEnter()
    {
        // The boss tab is chosen first, so the list behind the popup fits it.
        ChangeToggle(ECategoryTab.CrossWorld_Boss);
        m_UICrossWorldBossEnterPopup.Open();
    }

    public override void OpenDungeonHelp(uint map) => m_UIDungeonHelpPopup.Open(map);

    protected override void Enter(uint map, string whyLocked, EMapType kind)
    {
        if (kind == EMapType.MT_CROSSWORLD_COLOSSEUM)
        {
            m_UISColosseumEnterPopup.Open(map, whyLocked);
        }
        else if (kind == EMapType.MT_CROSSWORLDBOSS)
        {
            m_UICrossWorldBossEnterPopup.Open();
        }
        else
        {
            base.Enter(map, whyLocked, kind);
        }
    }

    protected override void OnChangeCategoryTab(ECategoryTab category)
    {
        base.OnChangeCategoryTab(category);
        bool chaos = category == ECategoryTab.CrossWorld_Chaos;
        string notice = chaos ? "Text_UI_Crossworld_Dungeon_ChaosDungeon_Notice" : "Text_CrossWorld_Tip";
        m_CategoryCautionText1.Text = CLocalization.GetValue(notice);
        // Drops the old state before asking again, so outdated numbers aren't shown while the
        // answer is on its way.
        _chaos = [];
        if (chaos)
        {
            Net.cs_crossworld_dungeon_info_req();
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Hides tabs that have no dungeon to list for the player's class. This is done once, when
        // the window is set up.
        Array.ForEach(CategoryTab, static tab =>
            tab.Node.ActiveSelf = Listed((ECategoryTab)tab.GroupViewID, CNetData.s_Instance.GetMyPlayerClass()).Count > 0);
        this.Hear(Net.CrossWorldDungeons, dungeons => _chaos = dungeons);
    }

    protected override void OnDraw()
    {
        base.OnDraw();
        if (m_eCategoryTab == ECategoryTab.CrossWorld_Chaos)
        {
            foreach (CUIDungeonSlot slot in Slots)
            {
                // Until the answer comes, or if it lacks this map, Find gives the default value
                // and the slot is set with that.
                slot.SetInfoChaosCrossDungeon(_chaos.Find(dungeon => dungeon.m_nMapIndex == slot.GetMapIndex));
            }
        }
    }
}
