/*
 * Draws one emblem in the role that SlotType gives. The SetData methods first wipe the card with
 * ClearSlotData, then draw the common parts with Show and add what the role needs. A fusion slot
 * also remembers the list card that its copies came from, and ResetData and TakeBackOne return
 * them by raising that card's FusionCount. A touch goes to the EmblemListPage above, which decides
 * what it means, while the select button raises PlaceChosen.
 */
namespace Tiv;

/// <summary>The card of an emblem, used in lists, in slots and for results.</summary>
internal sealed class CUIEmblemSlot : CUIBase
{
    private static readonly Color s_ownName = CGameUtility.RGBToColor(197, 197, 197);
    private static readonly Color s_otherName = CGameUtility.RGBToColor(97, 97, 97);

    /// <summary>The colour for emblems that the player doesn't have: dark, but the picture can still be recognised.</summary>
    private static readonly Color s_missing = CGameUtility.RGBToColor(70, 70, 76);

    [Widget] private Node m_Group_None = null!;
    [Widget] private Node m_Group_Card = null!;
    [Widget] private Node m_Group_Alram = null!;
    [Widget] private Node m_Object_State = null!;
    [Widget] private Node m_Object_Dimed = null!;
    [Widget] private Node m_Object_Select = null!;

    /// <summary>Shown if the emblem was given to a collection.</summary>
    [Widget] private Node m_Image_OutGrow = null!;
    [Widget] private Picture m_Image_Grow = null!;
    [Widget] private Picture m_Image_Back = null!;
    [Widget] private Picture m_Image_Frame = null!;
    [Widget] private Picture m_Image_Grade = null!;
    [Widget] private Picture m_Image_Icon = null!;
    [Widget] private Picture m_Image_Equip = null!;
    [Widget] private Label m_Text_LevelCard = null!;
    [Widget] private Label m_Text_Name = null!;
    [Widget] private Label m_Text_Count = null!;
    [Widget] private UIButton m_Button_Select = null!;
    [Widget] private UIButton m_Button_Slot = null!;
    /// <summary>
    /// The list card that the copies in this slot came from. It may show another emblem by now, so
    /// its emblem is compared before copies go back.
    /// </summary>
    private CUIEmblemSlot? m_OriginalSlot;
    private int m_nFusionCount;

    public enum SlotType { None, Equip, MainList, EnchantList, EnchantSlot, FusionList, FusionSlot, Collection, GachaResult }

    public SlotType Type { get; private set; }

    /// <summary>Null for an empty card, and for a card that only shows data of the table.</summary>
    public CNetData.CEmblemData? GetSlotData { get; private set; }

    /// <summary>
    /// Also 0 for a card that shows only table data, so 0 doesn't prove that the card looks empty.
    /// </summary>
    public uint Emblem => GetSlotData?.EmblemID ?? 0;

    /// <summary>In a list, the copies that can still be placed. In a slot for fusion, the copies placed there.</summary>
    public int FusionCount
    {
        get => m_nFusionCount;
        set
        {
            // Less than zero becomes 0, and 0 is shown as no text at all.
            m_nFusionCount = Math.Max(0, value);
            m_Text_Count.Text = m_nFusionCount > 0 ? StringHelper.GroupSeparator(m_nFusionCount) : "";
        }
    }

    /// <summary>Raised when the player chooses this slot for an emblem that waits for one.</summary>
    public Signal PlaceChosen { get; } = new();

    public void SetData_Card(SlotType type, CNetData.CEmblemData? data)
    {
        ClearSlotData();
        (Type, GetSlotData) = (type, data);
        // The type is already set, so an empty equip slot still knows its role.
        if (data == null)
        {
            return;
        }
        Show(data.m_TableData, data.Level, Data.m_ListNewEmblem.Contains(data.EmblemID) && type != SlotType.Equip);
        m_Image_Grow.Node.ActiveSelf = type == SlotType.Equip;
        if (type == SlotType.FusionList)
        {
            // One copy can't be placed: of 5 owned, 4 are offered.
            FusionCount = data.Count - 1;
        }
        if (type == SlotType.MainList)
        {
            m_Image_Icon.Color = data.Have ? Color.White : s_missing;
            // Multiplied, not assigned, so that the grade's colour from Show still counts. This
            // must therefore come after Show.
            m_Image_Back.Color *= data.Have ? Color.White : s_missing;
            m_Text_Name.Color = data.Have ? s_ownName : s_otherName;
            ShowWorn(data.Equip);
        }
    }

    /// <summary>Shows an emblem that the player may not own.</summary>
    public void SetData_Card(SlotType type, CGameTable.SEmblemData data, int level, bool newEmblem)
    {
        ClearSlotData();
        // GetSlotData stays null, which makes OnSlotClick ignore touches on such a card.
        Type = type;
        Show(data, level, newEmblem);
    }

    /// <summary>Shows copies that were taken from a card of the list.</summary>
    public void SetData_Slot(SlotType type, CUIEmblemSlot originalSlot, int addCount)
    {
        SetData_Card(type, originalSlot.GetSlotData);
        // Source and count are set after SetData_Card, because that call clears both. It has also
        // filled in the level, which is removed again here.
        m_OriginalSlot = originalSlot;
        m_Text_LevelCard.Text = "";
        FusionCount = addCount;
    }

    /// <summary>Shows an emblem of a collection.</summary>
    public void SetData_Slot(SlotType type, CGameTable.SEmblemData tableData, bool complete, bool register)
    {
        SetData_Card(type, tableData, 0, newEmblem: false);
        // Exactly one of the three marks is on: complete, registered but not complete, or neither.
        m_Image_OutGrow.ActiveSelf = complete;
        m_Object_State.ActiveSelf = !complete && register;
        m_Object_Dimed.ActiveSelf = !complete && !register;
    }

    public void ClearSlotData()
    {
        Type = SlotType.None;
        GetSlotData = null;
        m_OriginalSlot = null;
        // Goes through the property, so that the count's text is cleared too.
        FusionCount = 0;
        m_Group_None.ActiveSelf = true;
        foreach (Node part in (ReadOnlySpan<Node>)[m_Group_Card, m_Group_Alram, m_Object_State, m_Object_Dimed, m_Object_Select,
            m_Image_Grow.Node, m_Image_OutGrow, m_Image_Equip.Node, m_Button_Select.Node])
        {
            part.ActiveSelf = false;
        }
    }

    /// <summary>Gives the copies back to the card in the list.</summary>
    public void ResetData()
    {
        // Copies return only if the source still shows the same emblem. Clearing comes last,
        // because both the emblem and the count are needed here.
        if (m_OriginalSlot is { } source && source != null && source.Emblem == Emblem)
        {
            source.FusionCount += FusionCount;
        }
        ClearSlotData();
    }

    public void TakeBackOne()
    {
        if (m_OriginalSlot is { } source && source != null && source.Emblem == Emblem)
        {
            source.FusionCount++;
        }
        // The last copy to leave empties the slot, which makes it free for another emblem.
        if (--FusionCount == 0)
        {
            ClearSlotData();
        }
    }

    public void SelectSlot(bool on) => m_Object_Select.ActiveSelf = on;
    public void SetSelectEquipSlot(bool on) => m_Button_Select.Node.ActiveSelf = on;

    protected override void OnCreate()
    {
        m_Button_Slot.Clicked.Add(OnSlotClick);
        m_Button_Select.Clicked.Add(PlaceChosen.Raise);
    }

    private static CNetData Data => CNetData.s_Instance;

    private void OnSlotClick()
    {
        if (GetSlotData == null)
        {
            return;
        }
        // The list of new emblems is shared, so the emblem counts as seen on other cards too when
        // they are next drawn. This happens before the page is told, so a redraw there no longer
        // finds it new.
        if (Data.m_ListNewEmblem.Remove(Emblem))
        {
            m_Group_Alram.ActiveSelf = false;
        }
        Node.GetAbove<EmblemListPage>()?.EmblemSlotClick(this);
    }

    private void Show(CGameTable.SEmblemData row, int level, bool isNew)
    {
        m_Group_None.ActiveSelf = false;
        m_Group_Card.ActiveSelf = true;
        m_Group_Alram.ActiveSelf = isNew;
        m_Image_Icon.Sprite = CSpriteAtlas.GetEmblemIconSprite(row.EmblemIcon);
        // Back to white, because a card used again may still have the dark colours of an emblem
        // that wasn't owned.
        m_Image_Icon.Color = m_Text_Name.Color = Color.White;
        m_Text_Name.Text = row.EmblemName;
        m_Text_LevelCard.Text = level > 0 ? StringHelper.Level(level) : "";
        m_Image_Back.Color = m_Image_Frame.Color = m_Image_Grow.Color = CGameUtility.GetEmblemGradeColor((EEmblemGrade)row.Grade);
        // The pictures are numbered from 0, so grade 1 uses "grade.0".
        m_Image_Grade.Sprite = Sprites.Get($"grade.{row.Grade - 1}");
    }

    private void ShowWorn(EEquipType worn)
    {
        m_Image_Equip.Node.ActiveSelf = worn != EEquipType.ET_None;
        // The last case also covers ET_None, for which the picture has just been hidden.
        m_Image_Equip.Sprite = CSpriteAtlas.GetIconSprite(worn switch
        {
            EEquipType.ET_Equipped_A => "UI_ItemSlot_Equiped_A",
            EEquipType.ET_Equipped_B => "UI_ItemSlot_Equiped_B",
            _ => "UI_ItemSlot_Equiped",
        });
    }
}
