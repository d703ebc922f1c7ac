/*
 * Fills the first page's preview for the chosen item and scroll. ShowPanel hides the optional
 * parts, then hands over to ShowSpecial for soul and spirit scrolls, or to ShowSteps and
 * SetSafeEnchantGuideUI for ordinary equipment. What is shown rests on Goal and NextStep, which
 * turn the scroll and the chosen direct button into a target level and a table row; cost, chance
 * and WhyNotEnchant draw on the same two. m_nSafeEnchant serves the second page as well and takes
 * its item from whichever page is open.
 */
namespace Tiv;

/// <summary>What the enchantment would change, how safe it is, and what it costs.</summary>
internal sealed partial class CUIEnchant
{
    [Widget] private Node m_goEnchantTip = null!;
    [Widget] private Node commonEnchantPanel = null!;
    [Widget] private Label m_txtEnchantCurrent = null!;
    [Widget] private Label m_txtEnchantNext = null!;
    [Widget] private CUIListView m_trStatSlotArea = null!;
    [Widget] private CUIListView m_trExpectStatSlotArea = null!;
    [Widget] private Node _later = null!;
    [Widget] private Label m_txtEnchantSafe = null!;
    [Widget] private Label m_txtEnchantNoSafe = null!;
    [Widget] private Label m_txtEnchantNotDestroy = null!;
    [Widget] private Label m_txtEnchantSoul = null!;
    [Widget] private Label m_txtEnchantPrice = null!;
    [Widget] private Button m_btnEnchant = null!;

    // Buttons that enchant several safe levels at once.
    [Widget] private Node m_goDirectEnchant = null!;
    [Widget] private Button m_btnSafeMaxBefore = null!;
    [Widget] private Button m_btnSafeMax = null!;
    [Widget] private Label m_txtSafeMaxBefore = null!;
    [Widget] private Label m_txtSafeMax = null!;
    [Widget] private Node m_goSafeEnchantMaxBeforeOn = null!;
    [Widget] private Node m_goSafeEnchatMaxOn = null!;

    [Widget] private Label _chance = null!;
    /// <summary>
    /// None means a single step. The other two values make Goal jump to the safe level or to the
    /// one below it.
    /// </summary>
    private DirectEnchantType _mDirectEnchantType;

    public enum DirectEnchantType { None, BeforeMax, Max }

    /// <summary>The highest level that is reached without any risk.</summary>
    private int m_nSafeEnchant =>
        EnchantRules.GetSafeEnchantLevel((IsMultiEnchantView() ? m_listItem.FirstOrDefault() : m_selectedItem)?.m_item_index ?? 0);

    /// <summary>Why the chosen item can't be enchanted; null if it can.</summary>
    private string? WhyNotEnchant =>
        m_selectedItem is not { } item
            ? CLocalization.GetValue("Err_RuneInstallFail1")
            : Needs.That(m_selectedMaterial != null, "Need_Scroll")
                ?? Needs.That(EnchantType != EEnchantType.ET_Equipment || NextStep(item) != null, "ERR_MAX_ENCHANT_LEVEL")
                ?? Needs.Gold(Gold >= m_lEnchantCost);

    /// <summary>
    /// Stays 0 until both item and scroll are chosen. For equipment a missing row gives 0 too, but
    /// WhyNotEnchant then reports the highest level before it looks at the gold.
    /// </summary>
    private long m_lEnchantCost => m_selectedItem is not { } item || m_selectedMaterial == null ? 0 : EnchantType switch
    {
        EEnchantType.ET_Soul => CGameTable.GameConfig.Item_Soulenchant_Gold,
        EEnchantType.ET_Spirit => CGameTable.GameConfig.Item_SpiritEnchant_Gold,
        _ => NextStep(item)?.Gold ?? 0,
    };

    /// <summary>The level to which the next enchantment leads.</summary>
    private int Goal(CNetData.CItemData item) => _mDirectEnchantType switch
    {
        DirectEnchantType.BeforeMax => m_nSafeEnchant - 1,
        DirectEnchantType.Max => m_nSafeEnchant,
        _ => EnchantRules.IsMinus(CurrScrollType) ? item.m_cPower - 1 : item.m_cPower + 1,
    };

    /// <summary>The table's row for the next enchantment; null if there is none.</summary>
    private CGameTable.SItemEnchant? NextStep(CNetData.CItemData item)
    {
        (uint normal, uint minus, _) = EnchantRules.Groups(CGameTable.ItemData.GetValue(item.m_item_index));
        // The minus rows are keyed by the present level, the normal ones by the level to be
        // reached. An item at +5 reads minus row 5 to fall to 4, but normal row 6 to rise by one
        // step.
        return EnchantRules.IsMinus(CurrScrollType)
            ? CGameTable.ItemEnchant.GetValue(minus, item.m_cPower)
            : CGameTable.ItemEnchant.GetValue(normal, Goal(item));
    }

    /// <summary>
    /// Pressing the marked button again takes the mark off and goes back to single steps.
    /// </summary>
    private void ChooseDirect(DirectEnchantType type) => _mDirectEnchantType = _mDirectEnchantType == type ? DirectEnchantType.None : type;

    private void ShowPanel()
    {
        bool ready = m_selectedItem != null && m_selectedMaterial != null;
        bool special = ready && EnchantType != EEnchantType.ET_Equipment;
        // These parts go dark first, because the branches below switch on just what fits the
        // present scroll; without this, texts of the previous choice would remain.
        foreach (Node part in (ReadOnlySpan<Node>)[m_txtEnchantSafe.Node, m_txtEnchantNoSafe.Node,
            m_txtEnchantNotDestroy.Node, m_txtEnchantSoul.Node, m_goDirectEnchant])
        {
            part.ActiveSelf = false;
        }
        m_goEnchantTip.ActiveSelf = !ready;
        commonEnchantPanel.ActiveSelf = ready && !special;
        m_trSoulEnchatStatSlotArea.ActiveSelf = special;
        soulEnchantPanel.ActiveSelf = ready && EnchantType == EEnchantType.ET_Soul;
        autoEnchantPanel.ActiveSelf = EnchantType == EEnchantType.ET_Soul;
        m_btnEnchant.Node.GetBelow<Label>()!.Text = CLocalization.GetValue(EnchantType switch
        {
            EEnchantType.ET_Soul => "Text_SoulEnchantButton",
            EEnchantType.ET_Spirit => "Text_SpiritEnchantButton",
            _ => "Text_EnchantButton",
        });
        // Both branches need item and scroll, and special already includes ready, so the
        // null-forgiving marks below hold.
        if (special)
        {
            ShowSpecial(m_selectedItem!);
        }
        else if (ready)
        {
            ShowSteps(m_selectedItem!);
            SetSafeEnchantGuideUI(m_selectedItem!);
        }
        CGameUtility.ShowPrice(m_txtEnchantPrice, m_lEnchantCost, Gold);
        CGameUtility.ShowChance(_chance, ready ? Chance(m_selectedItem!, m_selectedMaterial!) : 1);
    }

    /// <summary>
    /// A scroll that lowers the level is taken as certain. Its case stands before the last one,
    /// which would otherwise read a chance from the minus row.
    /// </summary>
    private float Chance(CNetData.CItemData item, CNetData.CItemData scroll) => EnchantType switch
    {
        EEnchantType.ET_Soul => EnchantRules.SoulChance(item),
        EEnchantType.ET_Spirit => EnchantRules.SpiritChance(item, scroll),
        _ when EnchantRules.IsMinus(CurrScrollType) => 1,
        _ => EnchantRules.Chance(NextStep(item)),
    };

    /// <summary>True if the next enchantment can break the item, because the scroll doesn't prevent it.</summary>
    private bool IsRisky(CNetData.CItemData item) =>
        EnchantType == EEnchantType.ET_Equipment
        && !EnchantRules.IsMinus(CurrScrollType)
        && !EnchantRules.Spares(CurrScrollType)
        && item.m_cPower >= m_nSafeEnchant;

    private void ShowSteps(CNetData.CItemData item)
    {
        CGameTable.SItemData row = CGameTable.ItemData.GetValue(item.m_item_index)!;
        bool falling = EnchantRules.IsMinus(CurrScrollType);
        int goal = Goal(item);
        string colour = CGameUtility.HexConverter(Theme.Current.Color(falling ? "bad" : "good"));
        m_txtEnchantCurrent.Text = $"+{item.m_cPower}";
        m_txtEnchantNext.Text = $"<color={colour}>+{goal}</color>";
        ShowStats(m_trStatSlotArea, row, item.m_cPower, goal);
        m_trExpectStatSlotArea.ReleaseAllObject();
        foreach ((int level, EEffectOptionType option) in EnchantStats.Expected(row, item.m_cPower))
        {
            m_trExpectStatSlotArea.AddObject().GetBelow<Label>()!.Text =
                CLocalization.Format("Text_Ehcnat_Expect", level, CLocalization.GetValue(option));
        }
        // Hides this part when no further effects are to come, as with an item past the last of
        // them.
        _later.ActiveSelf = m_trExpectStatSlotArea.List.Count > 0;

        m_txtSafeMaxBefore.Text = CLocalization.Format("Text_EnchantUpTo", m_nSafeEnchant - 1);
        m_txtSafeMax.Text = CLocalization.Format("Text_EnchantUpTo", m_nSafeEnchant);
        m_goSafeEnchantMaxBeforeOn.ActiveSelf = _mDirectEnchantType == DirectEnchantType.BeforeMax;
        m_goSafeEnchatMaxOn.ActiveSelf = _mDirectEnchantType == DirectEnchantType.Max;
        // Offered while two or more safe levels remain. With a safe level of 5, an item at 3 gets
        // the buttons for 4 and 5, but an item at 4 doesn't, since a single step already leads to
        // 5.
        m_goDirectEnchant.ActiveSelf = item.m_cPower < m_nSafeEnchant - 1 && EnchantRules.IsNormal(CurrScrollType);
        CGameUtility.SetButtonActive(m_btnSafeMaxBefore, Needs.That(HasScrollsTo(m_nSafeEnchant - 1), "msg_not_enough_material"));
        CGameUtility.SetButtonActive(m_btnSafeMax, Needs.That(HasScrollsTo(m_nSafeEnchant), "msg_not_enough_material"));

        // Each level costs one scroll, so going from 1 to 4 takes a stack of at least 3. The
        // scroll can't be null here, because ShowPanel calls ShowSteps just when both are chosen.
        bool HasScrollsTo(int level) => m_selectedMaterial!.m_cCnt >= level - item.m_cPower;
    }

    /// <summary>Lists the effects that change between two levels of an item.</summary>
    public static void ShowStats(CUIListView area, CGameTable.SItemData row, int level, int goal)
    {
        // The direction comes from the two levels and not from the scroll, so the method works
        // without any state of the window.
        bool falling = goal < level;
        string colour = CGameUtility.HexConverter(Theme.Current.Color(falling ? "bad" : "good"));
        // A rise from 3 to 6 passes the bounds 4 and 6, leaving out the level already reached. A
        // fall from 5 to 4 passes 4 twice.
        IEnumerable<EnchantStatLine> lines = EnchantStats.Of(row, level, falling ? goal : level + 1, goal).Lines(falling);
        area.ReleaseAllObject();
        foreach (EnchantStatLine line in EnchantStats.SkillLine(row, level, goal) is { } skill ? lines.Append(skill) : lines)
        {
            area.AddObject<EnchantStatItem>()
                .SetData(line.IsNew, line.Name, line.Current, $"<color={colour}>{line.Next} ({line.Change})</color>");
        }
    }

    private void SetSafeEnchantGuideUI(CNetData.CItemData item)
    {
        bool falling = EnchantRules.IsMinus(CurrScrollType);
        bool harmless = EnchantRules.Spares(CurrScrollType);
        // The tip for the last safe step appears at one below the limit, for example at +2 when 3
        // is safe. Other rising levels get the general text about the safe range.
        m_txtEnchantSafe.Text = falling ? GetEnchantGuideString("Text_MinusEnchantTip", item, 3, 6, 9)
            : item.m_cPower + 1 == m_nSafeEnchant ? GetEnchantGuideString("Text_SafeEnchantTip", item, 2, 5, 8)
            : CLocalization.Format("Text_SafeEnchantArea", m_nSafeEnchant);
        // A sparing scroll has its own text below, which takes the place of this one even under
        // the safe level.
        m_txtEnchantSafe.Node.ActiveSelf = IsSafe(item) && !harmless;
        // Can't appear together with the safe text: risk needs a rising scroll and a level at or
        // above the safe one, and IsSafe is false in exactly that case.
        m_txtEnchantNoSafe.Node.ActiveSelf = IsRisky(item);
        m_btnEnchant.StandsFor = IsRisky(item) ? Goal(item) : 0; // stays the same for safe enchantments, so that the player can tap quickly
        m_txtEnchantNotDestroy.Text =
            CLocalization.GetValue(EnchantRules.IsSafe(CurrScrollType) ? "Text_EnchantSafeOnce" : "Text_EnchantHarmless");
        m_txtEnchantNotDestroy.Node.ActiveSelf = harmless;
    }

    /// <summary>True if the next enchantment can't fail, whichever scroll is used.</summary>
    private bool IsSafe(CNetData.CItemData item) => EnchantRules.IsMinus(CurrScrollType) || item.m_cPower < m_nSafeEnchant;

    private static string GetEnchantGuideString(string key, CNetData.CItemData item, int weapon, int armor, int accessory)
    {
        int code = CGameUtility.GetItemType(item.m_item_index) switch
        {
            EItemType.IT_WEAPON => weapon,
            EItemType.IT_ARMOR => armor,
            EItemType.IT_ACCESSORY => accessory,
            _ => 0,
        };
        // Builds a key such as COMMON_ENCHANT_0003 from code 3. The zeros are fixed, so a code of
        // two digits would make a longer key. Types without a code get an empty insert instead of
        // a lookup.
        return CLocalization.Format(key, code == 0 ? "" : CGameTable.LocalName.GetValue($"COMMON_ENCHANT_000{code}"));
    }
}
