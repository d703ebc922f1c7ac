namespace Tiv;

/// <summary>A slot that shows one thing: an item, an amount of a currency, or a monster's card. The window to which the slot belongs decides what a tap does.</summary>
internal partial class CUISlotBase : CUIBase
{
    private const string Template = "UI/BaseSlot";
    private const string BASE_SLOT_IMAGE_NAME = "UI_ItemSlot_Base_Empty";

    [Widget] protected Picture m_imgBack = null!;
    [Widget] protected Picture m_imgItem = null!;

    /// <summary>Background of the enchant level. Its first child is the text.</summary>
    [Widget] protected Node m_goEnchant = null!;
    [Widget(Optional = true)] protected Node? m_goRuneEnchant = null;
    [Widget(Optional = true)] protected Label? m_txtCount = null;
    [Widget(Optional = true)] protected Picture? m_imgSubItem = null;
    [Widget(Optional = true)] protected Picture? m_imgScrollCheck = null;
    [Widget(Optional = true)] protected List<CUISmallRuneSlot>? smallRuneSlots = null;

    /// <summary>The frame in the colour of the grade, and a mark of the grade for players who can't distinguish the colours.</summary>
    [Widget(Optional = true)] protected Picture? m_imgFrame = null;
    [Widget(Optional = true)] protected Picture? m_imgGradeMark = null;
    [Widget(Optional = true)] protected CUISlotEvent? m_slotEvent = null;

    private uint m_nItemIndex;

    public Picture ImgBack => m_imgBack;
    public Picture ImgItem => m_imgItem;
    public CNetData.CItemData? ItemData { get; private set; }
    public int ItemCount { get; private set; }
    public int ItemPower { get; private set; }
    public bool ItemSoulEnchant { get; private set; }

    /// <summary>The currency that is shown; NONE for items and monsters.</summary>
    public EPropertType PropertType { get; private set; }
    public uint MonsterIndex { get; private set; }
    public bool IsInitialized { get; private set; }

    /// <summary>Number of the item. Setting it doesn't redraw the slot.</summary>
    public uint ItemIndex
    {
        get => m_nItemIndex;
        set => (m_nItemIndex, PropertType, MonsterIndex) = (value, EPropertType.NONE, 0);
    }

    /// <summary>Returns the slot of a node, and makes one if there is none yet.</summary>
    public static CUISlotBase? CreateBase(Node? parent, uint _nIndex, int _nCount, int _nLevel, bool _blSoulEnchant)
    {
        if (parent == null)
        {
            return null;
        }
        CUISlotBase? slot = parent.GetBelow<CUISlotBase>() ?? CUIUtile.AddChildGetComponent<CUISlotBase>(parent, Template);
        if (_nIndex != 0)
        {
            slot?.Initialize().SetIcon(_nIndex, EEquipType.ET_None, _nCount, _nLevel, _blSoulEnchant, false);
        }
        return slot;
    }

    /// <summary>Prepares the slot. Only the first call has an effect.</summary>
    public virtual CUISlotBase Initialize()
    {
        if (IsInitialized)
        {
            return this;
        }
        IsInitialized = true;
        ACTIVE = true;
        if (m_nItemIndex == 0)
        {
            ClearIcon();
        }
        if (m_slotEvent != null)
        {
            m_slotEvent.LongClicked = OnLongClick;
            m_slotEvent.Disabled = true;
        }
        return this;
    }

    public void ClearItem()
    {
        ItemData = null;
        ItemIndex = 0;
        ClearIcon();
    }

    protected virtual void ClearIcon()
    {
        ItemPower = 0;
        PaintBack(Color.White, "0", filled: false);
        m_imgItem.Sprite = null;
        m_imgItem.Color = Color.White;
        ReadOnlySpan<Node?> marks =
            [m_imgItem.Node, m_goEnchant, m_goRuneEnchant, m_txtCount?.Node, m_imgSubItem?.Node, m_imgScrollCheck?.Node];
        foreach (Node? mark in marks)
        {
            Show(mark, false);
        }
        foreach (CUISmallRuneSlot socket in smallRuneSlots ?? [])
        {
            socket.SetActiveRuneSlot(false);
            socket.ACTIVE = false;
        }
    }

    public void SetActive(bool _blActive) => ACTIVE = _blActive;

    /// <summary>Makes the slot ignore taps. With false, they go through to what lies below.</summary>
    public void ActiveClickEvent(bool _blActive)
    {
        m_imgBack.CatchesTouches = _blActive;
        _tappable = false;
    }

    protected static void Show(Node? mark, bool shown)
    {
        if (mark != null)
        {
            mark.ActiveSelf = shown;
        }
    }

    /// <param name="mark">Name of the grade in the theme.</param>
    protected void PaintBack(Color colour, string mark, bool filled = true)
    {
        m_imgBack.Sprite = CSpriteAtlas.GetIconSprite(filled ? "slot.ground" : BASE_SLOT_IMAGE_NAME);
        m_imgBack.Color = colour;
        Show(m_imgFrame?.Node, filled);
        Show(m_imgGradeMark?.Node, filled);
        if (m_imgFrame != null)
        {
            m_imgFrame.Color = colour;
        }
        if (m_imgGradeMark != null)
        {
            m_imgGradeMark.Sprite = Sprites.Get($"grade.{mark}");
        }
    }

    protected override void OnCreate() => Initialize();

    protected override void OnDestroyed()
    {
        m_imgBack.Sprite = m_imgItem.Sprite = null;
        if (m_imgSubItem != null)
        {
            m_imgSubItem.Sprite = null;
        }
    }
}
