namespace Tiv;

/// <summary>
/// Shows one thing: an item of one's own or any other, an amount of a currency, a creature's card. What a tap means is
/// decided by the window that the slot belongs to.
/// </summary>
internal partial class CUISlotBase : CUIBase
{
    private const string Template = "UI/BaseSlot";
    private const string BASE_SLOT_IMAGE_NAME = "UI_ItemSlot_Base_Empty";

    [Widget] protected Picture m_imgBack = null!;
    [Widget] protected Picture m_imgItem = null!;

    /// <summary>Its first child is the text.</summary>
    [Widget] protected Node m_goEnchant = null!;
    [Widget(Optional = true)] protected Node? m_goRuneEnchant = null;
    [Widget(Optional = true)] protected Label? m_txtCount = null;
    [Widget(Optional = true)] protected Picture? m_imgSubItem = null;
    [Widget(Optional = true)] protected Picture? m_imgScrollCheck = null;
    [Widget(Optional = true)] protected List<CUISmallRuneSlot>? smallRuneSlots = null;

    /// <summary>The edge in the colour of the grade, and the grade's mark for those who don't see colours.</summary>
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

    /// <summary>Not NONE while an amount of something is shown.</summary>
    public EPropertType PropertType { get; private set; }
    public uint MonsterIndex { get; private set; }
    public bool IsInitialized { get; private set; }

    /// <summary>Setting it draws nothing.</summary>
    public uint ItemIndex
    {
        get => m_nItemIndex;
        set => (m_nItemIndex, PropertType, MonsterIndex) = (value, EPropertType.NONE, 0);
    }

    /// <summary>The slot of a node, made if there is none yet.</summary>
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

    /// <summary>Windows may call it right after making a slot; once is enough.</summary>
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
        foreach (Node? mark in (ReadOnlySpan<Node?>)[m_imgItem.Node, m_goEnchant, m_goRuneEnchant, m_txtCount?.Node, m_imgSubItem?.Node, m_imgScrollCheck?.Node])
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

    /// <summary>Neither taps nor anything below them.</summary>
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

    /// <param name="mark">The grade as the theme names it.</param>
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
