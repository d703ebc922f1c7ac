/*
 * Runs the equipment window, which borrows the bag, the quick slots and the figure while it is
 * visible. UIInitial builds the slots and connects the buttons and server events, and OnDraw
 * copies the player's data into them. OnVisible calls TakeOver to dock the borrowed parts here and
 * GiveBack to return them, with _shown making sure that the two alternate. Changes of equipment
 * switch the page, while changes of set or look dress the figure again.
 */
namespace Tiv;

/// <summary>The equipment that the character wears, shown on a figure, and the bag beside it.</summary>
[Window(UI_UID.Equip, "UI/Equip", Layer.Full, Button = "Btn_Inven", Content = [ContentDefine.CONTENT_INVEN])]
internal sealed partial class CUIEquip : CUIWindow
{
    /// <summary>The quick slots are drawn smaller here than on the main screen.</summary>
    private const float BarScale = 0.76f;

    [Widget] private Node m_QuickSlotManagerRespawn = null!;
    [Widget] private Node m_trRight = null!;
    [Widget] private Button m_btnSoulImprint = null!;
    [Widget] private EquipSetSwitch m_Sets = null!;
    [Widget] private Label m_txtNickName = null!;
    [Widget] private Label m_txtLevel = null!;
    [Widget] private UIBarLong m_sldExp = null!;
    [Widget] private Button m_btnGuild = null!;
    [Widget] private Picture m_imgGuildIcon = null!;
    [Widget] private UIToggle defaultEquipmentTabButton = null!;
    [Widget] private UIToggle extraEquipmentTabButton = null!;
    [Widget] private Node defaultEquipmentTab = null!;
    [Widget] private Node extraEquipmentTab = null!;
    [Widget] private List<CUIEquipSlotType> defaultEquipmentSlots = [];
    [Widget] private List<CUIEquipSlotType> extraEquipmentSlots = [];

    /// <summary>
    /// Holds the slots of both pages, so OnDraw also keeps the hidden page up to date.
    /// </summary>
    private readonly Dictionary<EItemEquipSlot, CUIEquipSlot> allEquipSlots = [];
    private bool _shown;

    public CUIEquip() => m_blCloseDestroy = false;

    private static CNetData Data => CNetData.s_Instance;
    private static CNetData.CPlayerGameData Me => Data.m_MyPlayer;

    public override void Close()
    {
        base.Close();
        CloseItemInfo(clearSelection: true);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        foreach (CUIEquipSlotType place in defaultEquipmentSlots.Concat(extraEquipmentSlots))
        {
            if (place.MakeSlot(this) is { } slot)
            {
                // Add throws on a duplicate key, so no two places in the layout may have the same
                // slot type.
                allEquipSlots.Add(place.m_eSlotType, slot);
            }
        }
        m_QuickSlotManagerRespawn.LocalScale = new Vector3(BarScale);
        // The two handlers pass opposite values, so they agree in whichever order the toggles
        // report. On a switch to the extra page, the first gets false and the second true, and
        // both call ShowPage(false).
        defaultEquipmentTabButton.Changed.Add(on => ShowPage(on));
        extraEquipmentTabButton.Changed.Add(on => ShowPage(!on));
        m_btnSoulImprint.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.SoulImprintWindow));
        m_btnGuild.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.Guild));
        m_Sets.Chosen.Add(ChangeSet);
        // Hides the picture until TakeFigure has given it a texture and made it opaque.
        m_rawPlayer.Color = m_rawPlayer.Color.WithAlpha(0);
        // Only prepares the gesture; it takes effect when TakeFigure adds it.
        m_SwipeGesture.Area = m_rawPlayer.Node;
        m_SwipeGesture.Updated.Add(SwipeGestureUpdated);
        this.Hear(CNetHandler.s_Instance.EquipmentChanged, OnEquipmentChanged);
        this.Hear(CNetHandler.s_Instance.EquipmentSetChanged, _ => ShowModel());
        this.Hear(CNetHandler.s_Instance.LookChanged, ShowModel);
    }

    protected override void OnVisible(bool visible)
    {
        // A repeated call with the same value would borrow or return the shared parts twice.
        if (visible == _shown)
        {
            return;
        }
        _shown = visible;
        if (visible)
        {
            UpdateEquipmentTab(isDefault: true);
            TakeOver();
        }
        else
        {
            GiveBack();
        }
    }

    protected override void OnDestroyed()
    {
        // ReturnFigure removes the gesture too, but the window may be destroyed without being
        // hidden first, and the gesture must not outlive it.
        Gesture.Remove(m_SwipeGesture);
        base.OnDestroyed();
    }

    private static void CloseItemInfo(bool clearSelection)
    {
        if (CUIManager.s_Instance.IsVisible(UI_UID.ItemInfo))
        {
            CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(clearSelection, clearSelection);
        }
    }

    /// <summary>Called when equipment was put on or taken off.</summary>
    private void OnEquipmentChanged(EItemEquipSlot place)
    {
        // Turns to the page that holds the changed slot. A slot that this window doesn't have
        // leaves the page alone.
        if (allEquipSlots.ContainsKey(place))
        {
            UpdateEquipmentTab(CGameUtility.IsDefaultEquipmentInEquipUI(place));
        }
        if (IsVisible && CUIManager.s_Instance.IsVisible(UI_UID.ItemInfo))
        {
            CUIItemInfoWindow.GetWindow()?.HideComparison();
        }
    }

    /// <summary>
    /// Closes the windows that depend on the old set, then leaves the change itself to the battle
    /// control. Without a main HUD nothing is switched.
    /// </summary>
    private void ChangeSet(int set)
    {
        CloseItemInfo(clearSelection: true);
        CUIManager.s_Instance.CloseWindow(UI_UID.RuneFilter);
        CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl.SetEquipSetting_Check(set);
    }

    private void UpdateEquipmentTab(bool isDefault)
    {
        (isDefault ? defaultEquipmentTabButton : extraEquipmentTabButton).On = true;
        // Called directly as well, because a toggle that was already on need not report a change.
        ShowPage(isDefault);
    }

    private void ShowPage(bool isDefault) => (defaultEquipmentTab.ActiveSelf, extraEquipmentTab.ActiveSelf) = (isDefault, !isDefault);

    protected override void OnDraw()
    {
        foreach ((EItemEquipSlot place, CUIEquipSlot slot) in allEquipSlots)
        {
            // The number of the slot type is the position in EquipItemList, so the list must reach
            // as far as the highest type in the layout.
            slot.SetItem(Me.EquipItemList[(int)place]);
        }
        m_Sets.Show();
        m_txtNickName.Text = Me.m_strPlayerName;
        m_txtLevel.Text = StringHelper.Level(Me.m_bLevel);
        // Stays 0 while the player's actor or its data is missing, which then shows the default
        // guild icon.
        int mark = CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.EnterPlayer?.PlayerData?.m_sGuildMark ?? 0 : 0;
        m_imgGuildIcon.Sprite = mark < 1 ? CSpriteAtlas.GetGuildMarkSprite("ICON_GuildMark_00") : CSpriteAtlas.GetGuildMarkSprite(mark);
        // A player with a guild mark keeps the button even if the menu entry hasn't come yet.
        m_btnGuild.Node.ActiveSelf = mark > 0 || MenuEntries.HasCome(UI_UID.Guild);
        m_btnSoulImprint.Node.ActiveSelf = MenuEntries.HasCome(UI_UID.SoulImprintWindow);
        foreach (Node shown in (ReadOnlySpan<Node>)[m_txtNickName.Node, m_txtLevel.Node, m_imgGuildIcon.Node])
        {
            shown.ActiveSelf = COption.OutputCharacterInfo;
        }
        m_sldExp.TextShow = COption.OutputCharacterInfo;
        if (CGameTable.PlayerLevel.TryGet(Me.m_bClass, Me.m_bLevel, out var level))
        {
            // Subtracts the level's own Exp from the player's total. With a total of 1200, a level
            // Exp of 1000 and a need of 500, the bar gets 200 of 500.
            m_sldExp.Init(level.Lv_Up_Need_Exp, Data.m_PropertyData.Exp - level.Exp);
        }
    }

    /// <summary>Fills the whole window before it is first seen, so that the figure and the bag appear with it.</summary>
    private void TakeOver()
    {
        // If there is no bag, the quick slots and the figure are still set up.
        if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
        {
            bag.SetParent(m_trRight, false);
            bag.Open(this, false);
        }
        UISignal.SetSignal(UISignal.ESignalType.Btn_Inven, false);
        CUIManager.s_Instance.SetQuickSlotRespawn(m_QuickSlotManagerRespawn, UID);
        TakeFigure();
    }

    private void GiveBack()
    {
        // Needs the old selection, so it must run before the fields are reset to 0.
        CUIInven.Present?.UpdateSelectItem(_selectedThing, false);
        (_selectedThing, _selectedRune) = (0, 0);
        CUIManager.s_Instance.RestoreQuickSlotRespawn();
        ReturnFigure();
        UISignal.SetSignal(UISignal.ESignalType.Btn_Inven, false);
        CUIInven.CloseInventory(this);
    }
}
