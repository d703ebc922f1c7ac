/*
 * Shows the worn stones with the sum of their effects and those of the engraved lines, and lets
 * the player swap stones. A tap leads to Take, which remembers the stone in _chosen and opens its
 * panel, with the worn rival beside it. The second tap in the list or the panel's button leads to
 * RequestEquipOrUnEquip, which asks the server and drops the selection. The worn stones themselves
 * are read from the player data on each draw.
 */
using static Tiv.CUISoulStoneInfo;

namespace Tiv;

/// <summary>Shows the seven stones that the player wears, one of each kind. The first tap selects a stone, the second puts it on or takes it off.</summary>
internal sealed class CUISoulStoneViewEquip : CUISoulStoneView
{
    /// <summary>The worn stones, in the order of their kinds.</summary>
    [Widget] private SoulStoneSlot[] m_uiSoulStoneSlot = [];
    [Widget] private AbilityList m_scrollAbility = null!;
    [Widget] private Node m_txtNoInstall = null!;
    [Widget] private EquipSetSwitch m_Sets = null!;
    /// <summary>
    /// The uid of the selected stone, or 0 for none. It is set through Choose, which also closes
    /// the panels.
    /// </summary>
    private ulong _chosen;

    public override void OnEventBaseSlotClick(CUISoulStoneSlot slot, CNetData.CItemData item)
    {
        if (CSoulStoneHelper.Row(item) == null)
        {
            return;
        }
        if (item.m_item_uid == _chosen)
        {
            RequestEquipOrUnEquip(item);
        }
        else
        {
            Take(item);
        }
    }

    /// <summary>Selects a stone that the player wears.</summary>
    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        // An empty place has no item and is passed over. Tapping a worn stone twice here selects
        // it again; it is taken off from the list or by the panel's button.
        if (_slot.ItemData is { } item)
        {
            Take(item);
        }
    }

    /// <summary>Selects a stone. The one of the same kind that the player wears is shown beside it.</summary>
    public override void Take(CNetData.CItemData item)
    {
        // Has to come before the panels are opened, since Choose closes both of them.
        Choose(item.m_item_uid);
        // The left panel stays closed if the stone is itself worn or nothing of its kind is, as
        // there is nothing to compare.
        if (CSoulStoneHelper.GetStoneType(item.m_item_index) is { } type
            && !CSoulStoneHelper.IsEquiped(item.m_item_uid)
            && CSoulStoneHelper.GetEquipedStone(type) is { } worn)
        {
            Window.m_arrStoneInfoPopup[0].Open(worn, () => Ways(worn));
        }
        Window.m_arrStoneInfoPopup[1].Open(item, () => Ways(item));
    }

    public override void Mark(CUISoulStoneSlot slot, CNetData.CItemData item)
    {
        if (item.m_item_uid == _chosen)
        {
            // The label on the selected stone names what a second tap will do: put it back or put
            // it on.
            slot.SetSelect(TextOf(item));
        }
    }

    protected override void OnDraw()
    {
        CNetData.EquipItem[] worn = Data.m_MyPlayer.EquipSoulStone;
        for (int type = 0; type < m_uiSoulStoneSlot.Length; type++)
        {
            // The worn stones are indexed by kind, like the places, so the array needs an entry
            // for each place.
            m_uiSoulStoneSlot[type].Show(worn[type].m_item_uid);
        }
        // Entries whose stone isn't found in the bag give null, which OfType drops.
        IEnumerable<uint> ofStones = worn
            .Select(static stone => Data.GetInvenItemFromUID(stone.m_item_uid))
            .OfType<CNetData.CItemData>()
            .SelectMany(CSoulStoneHelper.GetAllEffectIds);
        // Each line adds two effects. Two stones with three effects each and one line make 6 + 2 =
        // 8 ids for the sum.
        IEnumerable<uint> engraved = Data.StoneEngrave.GetValues()
            .SelectMany(static line => new[] { (uint)line.m_nStoneEffectIdx, (uint)line.m_nEngraveEffectIdx });
        List<SAbilityInfo> abilities = AbilityUtil.GetAllEffectValue(ofStones.Concat(engraved));
        m_scrollAbility.Show(abilities);
        m_txtNoInstall.ActiveSelf = abilities.Count == 0;
        m_Sets.Show();
    }

    public override void Close()
    {
        // Also hides the panels, through CloseInfo.
        Choose(0);
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        Array.ForEach(m_uiSoulStoneSlot, slot => slot.Listen(this));
        m_Sets.Chosen.Add(static set => CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl.SetEquipSetting_Check(set));
        this.Hear(Net.SoulStonesChanged, static () => CUISoundManager.Play("Sound/UISound/UI_FX_Gem_Drop", loop: false));
        this.Hear(Net.EquipmentSetChanged, _ =>
        {
            if (Data.GetInvenItemFromUID(_chosen) is { } item)
            {
                Take(item); // the other set may have another stone of this kind
            }
        });
        // Closing either panel ends the selection and hides the other one too.
        Array.ForEach(Window.m_arrStoneInfoPopup, card => card.Closed.Add(() => Choose(0)));
    }

    private static bool IsWorn(CNetData.CItemData stone) => CSoulStoneHelper.GetEquipSetType(stone.m_item_uid) == EEquipType.ET_Equipped;
    private static string TextOf(CNetData.CItemData stone) => IsWorn(stone) ? "Text_PutBack" : "Text_SoulStone_Equip";

    private static void Dissolve(CNetData.CItemData stone)
    {
        // The open popups are closed first, so that this doesn't close the window opened below.
        CUIManager.s_Instance.CloseAllActivePopup();
        if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_DISSOLVE, true))
        {
            CUIManager.s_Instance.OpenWindow<CUIDissolve>()?.Choose(stone.m_item_index, stone);
        }
    }

    /// <summary>
    /// Offers one step of growth at most: enchanting until the stone is full, then evolving if it
    /// can, else rerolling. A full stone that can evolve therefore shows no reroll, even if it
    /// could have one. Dissolving is decided separately.
    /// </summary>
    private Way[] Ways(CNetData.CItemData stone)
    {
        List<Way> ways = [new Way(TextOf(stone), () => RequestEquipOrUnEquip(stone))];
        if (!CSoulStoneHelper.IsMaxEnchanted(stone))
        {
            ways.Add(new Way("Text_Enchant", () => CUISoulStoneWindow.OpenWith(ETab.ENCHANT, stone.m_item_uid)));
        }
        else if (CSoulStoneHelper.CanEvolutionItemData(stone))
        {
            ways.Add(new Way("Text_Evolution", () => CUISoulStoneWindow.OpenWith(ETab.EVOLUTION, stone.m_item_uid)));
        }
        else if (CSoulStoneHelper.CanRegrantItemData(stone))
        {
            ways.Add(new Way("Text_Regrant", () => CUISoulStoneWindow.OpenWith(ETab.REGRANT, stone.m_item_uid)));
        }
        if (CSoulStoneHelper.CanDissolve(stone))
        {
            ways.Add(new Way("Text_DissolveBtn", () => Dissolve(stone)));
        }
        return [.. ways];
    }

    private void RequestEquipOrUnEquip(CNetData.CItemData stone)
    {
        if (CSoulStoneHelper.GetStoneType(stone.m_item_index) is { } type)
        {
            if (IsWorn(stone))
            {
                // The kind is enough to take a stone off, as one of each kind is worn. Putting on
                // also needs the uid.
                Net.cs_stone_unequip_req((int)type);
            }
            else
            {
                Net.cs_stone_equip_req((int)type, stone.m_item_uid);
            }
            // With the selection gone, the next tap on the stone selects it again instead of
            // sending a second request.
            Choose(0);
        }
    }

    private void Choose(ulong uid)
    {
        _chosen = uid;
        Window.CloseInfo();
    }
}
