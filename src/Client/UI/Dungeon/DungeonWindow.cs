/*
 * Lists the dungeons of one category and leads a touch on one of them to the question whether to
 * enter. UIInitial collects the tabs and gives each a handler that passes its category to
 * OnChangeCategoryTab, where it is stored. OnDraw rebuilds the slots for the stored category from
 * Listed, and subclasses can drop maps through IsListed. OpenDungeonEnter runs the refusals in
 * order, each with a message to the player, and what passes goes to Enter, which subclasses can
 * override. Until UIInitial has run, CategoryTab is empty and ChangeToggle finds nothing.
 */
using static Tiv.EMapType;

namespace Tiv;

/// <summary>Lists dungeons by category. Touching one opens the question whether to enter, which depends on the kind of dungeon.</summary>
internal abstract class DungeonWindow : CUIWindow
{
    [Widget] private ToggleGroup m_CategoryToggleGroup = null!;
    [Widget] private CUIListView m_uiListView = null!;
    [Widget] private CUIDungeonDropItemPopup m_UIDungeonDropItemPopup = null!;
    [Widget] private CUIDungeonEnterPopup m_UIDungeonEnterPopup = null!;

    public UIToggle[] CategoryTab { get; private set; } = [];

    protected ECategoryTab m_eCategoryTab { get; private set; }
    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected IEnumerable<CUIDungeonSlot> Slots => m_uiListView.List.Select(static row => row.Get<CUIDungeonSlot>()!);

    /// <summary>The popups in the order in which the back key closes them.</summary>
    protected virtual IEnumerable<InnerPopup> Popups => [m_UIDungeonDropItemPopup, m_UIDungeonEnterPopup];

    /// <summary>Some dungeons exist once for each class: of these, only the one that the player's class may enter is listed.</summary>
    public static List<CGameTable.SMapDataDungeonUI> Listed(ECategoryTab category, EPlayerClass playerClass) =>
    [
        .. from row in CGameTable.MapDataDungeonUI.DicContainer.Values
           where row.UI_Category_Tab == category
           group row by row.Class_Map_Group into alike
           let open = alike.FirstOrDefault(row => CGameTable.MapData.IsKey(row.Index)
               && CGameUtility.IsUseClass(playerClass, CGameTable.MapData.GetValue(row.Index).Map_Entrance_Class))
           where open.Index != 0
           select open,
    ];

    /// <summary>Returns true, and tells the player, if the player is in this dungeon already. All floors of the tower count as one dungeon.</summary>
    public static bool IsCheckSameDungeon(uint map)
    {
        // Equal ids are enough without a look at the table. Two different ids match only if both
        // maps have the tower's type.
        bool same = map == Net.MapID || (IsTower(Net.MapID) && IsTower(map));
        if (same)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_not_join_equal_map"));
        }
        return same;

        static bool IsTower(uint map) => CGameTable.MapData.TryGet(map, out var row) && row.MapType == MT_TOWER_OF_CHALLENGE;
    }

    /// <summary>
    /// Any stops at the first popup that takes the key, so one press closes at most one popup, and
    /// the window itself reacts only when no popup did.
    /// </summary>
    public override bool Escape() => Popups.Any(static popup => popup.Escape()) || base.Escape();

    public override void Close()
    {
        foreach (InnerPopup popup in Popups.Where(static popup => popup.IsVisible))
        {
            popup.Close();
        }
        base.Close();
    }

    public void ChangeToggle(ECategoryTab category)
    {
        // A category without a tab leaves the selection as it is.
        if (Array.Find(CategoryTab, tab => tab.GroupViewID == (int)category) is { } tab)
        {
            tab.On = true;
        }
    }

    public void OpenDungeonInfo(uint map) => m_UIDungeonDropItemPopup.Open(map);
    public virtual void OpenDungeonHelp(uint map) { }

    public void OpenDungeonEnter(uint map, string whyLocked)
    {
        CGameTable.SMapData row = CGameTable.MapData.GetValue(map);
        // The season dungeon is tested first, so for it the check for the same dungeon doesn't run
        // and shows no notice.
        if (row.MapType != MT_SEASON_DUNGEON && IsCheckSameDungeon(map))
        {
            return;
        }
        // Having exactly the minimum is enough: with HonorMin 100, 99 is refused and 100 passes.
        if (CNetData.s_Instance.m_PropertyData.HonorCoin < row.HonorMin)
        {
            CMessageBox.Show(CLocalization.GetValue("msg_failed_dungeon_enter_not_enough_honor"));
            return;
        }
        // Decides two things below: whether the party rule applies, and whether Enter learns the
        // map's type. A tower map without a row in MapDataDungeon arrives as MT_NONE and so gets
        // the ordinary popup.
        bool timed = CGameTable.MapDataDungeon.IsKey(map);
        if (timed && row.Player_Info_Check == 1 && CNetData.s_Instance.Party.IsParty)
        {
            CMessageBox.Show(CLocalization.GetValue("msg_not_join_party"));
            return;
        }
        Enter(map, whyLocked, timed ? row.MapType : MT_NONE);
    }

    /// <param name="kind"><see cref="MT_NONE"/> for maps that aren't a dungeon with an end.</param>
    protected virtual void Enter(uint map, string whyLocked, EMapType kind)
    {
        if (kind == MT_TOWER_OF_CHALLENGE)
        {
            CUIManager.s_Instance.OpenWindow(UI_UID.TowerOfChallenge);
        }
        else
        {
            m_UIDungeonEnterPopup.Open(map, whyLocked);
        }
    }

    protected virtual bool IsListed(in CGameTable.SMapData map) => true;

    protected virtual void OnChangeCategoryTab(ECategoryTab category)
    {
        // The setter is private, so an override has to call this method for the category to
        // change.
        m_eCategoryTab = category;
        m_uiListView.SetPosition(1);
    }

    protected override void OnDraw()
    {
        m_uiListView.ReleaseAllObject();
        foreach (CGameTable.SMapDataDungeonUI row in Listed(m_eCategoryTab, CNetData.s_Instance.GetMyPlayerClass()))
        {
            CGameTable.SMapData map = CGameTable.MapData.GetValue(row.Index);
            if (IsListed(map))
            {
                m_uiListView.AddObject<CUIDungeonSlot>().SetData(this, row, map);
            }
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        CategoryTab = [.. m_CategoryToggleGroup.Node.AllBelow<UIToggle>()];
        foreach (UIToggle tab in CategoryTab)
        {
            var category = (ECategoryTab)tab.GroupViewID;
            // The event flag is read once here, so a later change of it doesn't show or hide the
            // tab.
            tab.Node.ActiveSelf = category != ECategoryTab.Event || CGameTable.MapDataDungeonUI.m_bIsInEventDungeon;
            // The first state is set before this tab's handler is added, so the handler doesn't
            // see it. The call after the loop selects the first category instead, which requires
            // at least one tab.
            tab.SetQuietly(tab == CategoryTab[0]);
            tab.Changed.Add(on =>
            {
                if (on)
                {
                    OnChangeCategoryTab(category);
                }
            });
        }
        OnChangeCategoryTab((ECategoryTab)CategoryTab[0].GroupViewID);
    }
}
