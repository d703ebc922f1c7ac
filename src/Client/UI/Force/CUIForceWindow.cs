/*
 * Shows one force at a time and switches between its information view, its feeding panel and its
 * promotion panel. Choosing a tab stores selectedForceType, resets the option lists and returns to
 * the information view; OpenPanel hands the stored force to the panel that it opens. OnDraw
 * derives the visible nodes and buttons from the force data. UIInitial has to build the tabs and
 * initialize both panels before Open can choose a tab.
 */
namespace Tiv;

internal enum EForcePanelType { None, Information, Enchant, Promotion }

/// <summary>The forces. They grow by being fed with items, and each level gives another option.</summary>
[Window(UI_UID.Force, "UI/ForceOpenWindow", Layer.Full, Button = "Btn_ForceOpen", Level = 15)]
internal sealed class CUIForceWindow : CUIWindow, IInvenFilter
{
    [Widget] private CUIListView forceTabs = null!;
    [Widget] private Node _information = null!;
    [Widget] private Node[] forceObjects = [];
    [Widget] private Node closedObject = null!;
    [Widget] private CUIForceExp forceExp = null!;
    [Widget] private Button enchantButton = null!;
    [Widget] private Button promotionButton = null!;
    [Widget] private Node maxEnchantedButton = null!;
    [Widget] private EquipSetSwitch m_Sets = null!;
    [Widget] private ForceEffectLists _lists = null!;
    [Widget] private ForceEnchantPanel enchantPanel = null!;
    [Widget] private ForcePromotionPanel promotionPanel = null!;
    private readonly List<ForceKindTab> _tabs = [];
    private EForceType selectedForceType = EForceType.FightingSpirit;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData.ForceContainer Forces => CNetData.s_Instance.Forces;

    public bool VisibleCheck(CNetData.CItemData _item, int _nTab) => ForceFood.IsFood(_item);

    public void OpenPanel(EForcePanelType type)
    {
        // Both panels are closed before one is opened, so at most one shows. This also makes the
        // enchant panel give the bag back when the player goes on to promotion.
        enchantPanel.Close();
        promotionPanel.Close();
        _information.ActiveSelf = type == EForcePanelType.Information;
        switch (type)
        {
            case EForcePanelType.Enchant: enchantPanel.Open(selectedForceType); break;
            case EForcePanelType.Promotion: promotionPanel.Open(selectedForceType); break;
        }
    }

    /// <summary>Enchants an item that the force needs, and then returns to the same force.</summary>
    public void Enchant(CNetData.CItemData item)
    {
        // Copied now because the reopened window goes through Open, which picks the first tab and
        // so can overwrite the field before the callback reaches Promote.
        EForceType kind = selectedForceType;
        CUIManager.s_Instance.OpenWindow<CUIEnchant>()?.SetEnchantItemSlot(item,
            () => CUIManager.s_Instance.OpenWindow<CUIForceWindow>()?.Promote(kind));
    }

    public override void Open()
    {
        base.Open();
        _tabs[0].Choose();
    }

    /// <summary>Closes only the topmost part.</summary>
    public override bool Escape()
    {
        // The chain stops at the first popup that was open. With the settings popup over the
        // enchant panel, one call closes the popup, the next returns to the information view, and
        // the third goes to base.Escape.
        if (enchantPanel.ClosePopup() || promotionPanel.ClosePopup() || _lists.ClosePopup())
        {
            return true;
        }
        if (_information.ActiveSelf)
        {
            return base.Escape();
        }
        OpenPanel(EForcePanelType.Information);
        return true;
    }

    public override void Close()
    {
        enchantPanel.Close();
        base.Close();
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        // The slots of the enchant grid report to this window too, so touching an item that is
        // already placed reaches Touch and removes it.
        if (_slot.ItemData is { } item)
        {
            enchantPanel.Touch(item);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int kind = 1; kind <= CGameTable.GameConfig.ForceCount; kind++)
        {
            ForceKindTab tab = forceTabs.AddObject<ForceKindTab>();
            tab.Set((EForceType)kind, OnChangeForceToggle);
            _tabs.Add(tab);
        }
        enchantPanel.Initialize(this);
        promotionPanel.Initialize(this);
        enchantButton.Clicked.Add(() => OpenPanel(EForcePanelType.Enchant));
        promotionButton.Clicked.Add(() => OpenPanel(EForcePanelType.Promotion));
        m_Sets.Chosen.Add(static set => CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl.SetEquipSetting_Check(set));
        this.Hear(Net.EquipmentSetChanged, _ => _lists.Begin(selectedForceType)); // the popup asked about an option of the other set
        OpenPanel(EForcePanelType.Information);
    }

    private void Promote(EForceType kind)
    {
        // Choosing a tab can call OnChangeForceToggle, which opens the information view, so the
        // promotion panel has to be opened afterwards.
        _tabs.Find(tab => tab.Type == kind)?.Choose();
        OpenPanel(EForcePanelType.Promotion);
    }

    private void OnChangeForceToggle(EForceType kind)
    {
        selectedForceType = kind;
        _lists.Begin(kind);
        OpenPanel(EForcePanelType.Information);
    }

    protected override void OnDraw()
    {
        _tabs.ForEach(static tab => tab.UpdateText());
        bool open = Forces.IsOpenForce(selectedForceType);
        for (int at = 0; at < forceObjects.Length; at++)
        {
            forceObjects[at].ActiveSelf = open && at + 1 == (int)selectedForceType;
        }
        closedObject.ActiveSelf = !open;
        forceExp.UpdateExp(selectedForceType);
        int level = Forces.GetForceLevel(selectedForceType);
        bool highest = open && level == CGameTable.ForceLevelTable.GetMaxLevel((int)selectedForceType);
        // Checking open and highest first means that the table row is read only for a force that
        // can still grow. At 500 of 500 experience the promotion button replaces the enchant
        // button; a closed force is neither full nor highest, so it keeps the enchant button,
        // disabled with a reason.
        bool full = open && !highest
            && Forces.GetForceExp(selectedForceType) >= CGameTable.ForceLevelTable.GetData(selectedForceType, level)!.LevelUpExp;
        enchantButton.Node.ActiveSelf = !highest && !full;
        promotionButton.Node.ActiveSelf = full;
        maxEnchantedButton.ActiveSelf = highest;
        CGameUtility.SetButtonActive(enchantButton, Needs.That(open, "ERR_NOT_OPEN_FORCE"));
        m_Sets.Show();
    }
}
