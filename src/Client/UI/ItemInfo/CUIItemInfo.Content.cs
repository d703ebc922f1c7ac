/*
 * Writes what the panel tells about an item: name, grade, battle power, options and description.
 * ShowItemInfo directs the work: it clears the old lines, writes the top, looks up the worn item
 * if a comparison is wanted, lets ShowKind collect options in m_listItemInfoStats and has
 * PrintStats turn them into lines. Buff time, soul effects and the description follow, and the
 * height is fitted last. Lines come from a pool through NextLine, so the order of calls sets their
 * order on screen. The shared fields, such as m_itemTableData, m_listRandomEffIDs and m_wRegrant,
 * must be filled before ShowItemInfo runs.
 */
using static Tiv.CLocalization;
using static Tiv.EItemType;

namespace Tiv;

/// <summary>The text about an item, from top to bottom.</summary>
internal sealed partial class CUIItemInfo
{
    private const string SkillColour = "00C2FF";

    [Widget] private Node m_goItemStatsInfo = null!;
    [Widget] private ScrollArea m_scrollContent = null!;
    [Widget] private CUIItemInfoAbilitySlot m_pfAbilitySlot = null!;

    /// <summary>Parts that stand below the lines of text.</summary>
    [Widget] private Node[] m_trBottoms = [];
    [Widget] private Node m_goDescriptionLine = null!;

    /// <summary>A glow in the colour of the item's grade.</summary>
    [Widget] private Picture m_imgGrade = null!;
    [Widget] private Label m_txtItemName = null!;

    /// <summary>The name of orbs and runes, which have no level in front of it.</summary>
    [Widget] private Label m_txtDiffItemName = null!;
    [Widget] private Label m_txtItemGrade = null!;
    [Widget] private Label m_txtItemType = null!;
    [Widget] private Label m_txtItemClass = null!;
    [Widget] private Node m_goBattlePower = null!;
    [Widget] private Label m_txtBattlePower = null!;
    [Widget] private Label m_txtBattlePowerCompare = null!;
    [Widget] private Label m_txtSoulStoneRegrant = null!;
    [Widget] private Label m_txtItemDesc = null!;

    /// <summary>
    /// Filled by ShowKind and read by PrintStats. It is cleared for each item, or the options of
    /// the former one would be mixed in.
    /// </summary>
    private readonly ItemStats m_listItemInfoStats = [];
    /// <summary>
    /// Lines and headings written since the last reset; it decides whether the description needs a
    /// dividing line above it.
    /// </summary>
    private int _lines;

    private Node m_trContent => m_scrollContent.Content.Node;

    /// <summary>Writes a difference: better values in green with an arrow up, worse ones in red with an arrow down.</summary>
    public static string Difference(float more, string amount) =>
        more == 0 ? "" : $"<color=#{(more > 0 ? m_strUpper : m_strLower)}>{(more > 0 ? '▲' : '▼')}{amount}</color>";

    /// <summary>The change of battle power if the player wore this item, to be read before buying it. Empty if the item can't be worn or changes nothing.</summary>
    public static string Gain(CNetData.CItemData thing)
    {
        // An unknown index gives null, which fails the pattern too, so such an item ends here
        // together with things that have no slot.
        if (CGameTable.ItemData.GetValue(thing.m_item_index) is not { Equip_Slot: not EItemEquipSlot.IES_NONE } row
            || row.m_Item_Type == IT_SOUL_STONE
            || !row.IsUseClass())
        {
            return "";
        }
        int more = Data.ItemEquipPowerCompare(row.Equip_Slot, thing);
        // The sign is carried by colour and arrow, so the number itself is absolute: -1200 becomes
        // a red arrow down with 1200.
        return more == 0 ? "" : Format("Text_ItemInfo_BattlePower", Difference(more, StringHelper.GroupSeparator(Math.Abs(more))));
    }

    public void ResetItemInfoContents()
    {
        // Returns to the effects, so that prices asked for an earlier offer don't stay in view.
        ShowArea(prices: false);
        // Lines are hidden instead of removed, which leaves them for the pool to use again. This
        // hides the bottom parts as well, so the next loop has to switch them back on.
        for (int i = 0; i < m_trContent.ChildCount; i++)
        {
            m_trContent.Child(i).ActiveSelf = false;
        }
        foreach (Node bottom in m_trBottoms)
        {
            bottom.ActiveSelf = true;
        }
        _lines = 0;
    }

    public void ShowItemInfo(int nLevel, byte soulEnchantGrade, bool blCompare)
    {
        if (m_itemTableData is not { } row)
        {
            return;
        }
        ResetItemInfoContents();
        ShowRuneSocketInEquipment();
        ShowName(row, nLevel, soulEnchantGrade);
        m_txtItemClass.Text = Pair("Text_Item_Use_Class", CGameUtility.GetClassName(row.m_UseClass));
        ShowRegrants(m_txtSoulStoneRegrant, row, nLevel, m_wRegrant);
        // Null if no comparison is wanted or nothing is worn in that place. The steps below take
        // null as "don't compare".
        CNetData.CItemData? worn = blCompare ? WornInstead(row) : null;
        int? gain = null;
        if (worn != null)
        {
            // An offer or a preview has no inventory item, so a temporary one is built from index,
            // level and soul grade to be measured against the worn one. The level is cast to a
            // byte and has to fit into it.
            CNetData.CItemData shown = ItemData
                ?? new CNetData.CItemData { m_item_index = row.m_Index, m_cPower = (byte)nLevel, m_bSoulEnchant = soulEnchantGrade };
            gain = Data.ItemEquipPowerCompare(row.Equip_Slot, shown);
        }
        // Must run before ShowKind, because ShowConsumed reuses the battle power label for the
        // cool time of permanent items.
        ShowPower(PowerOf(row, nLevel, soulEnchantGrade), gain);
        m_listItemInfoStats.Clear();
        ShowKind(row, nLevel, worn, blCompare);
        // Needs the complete list, since a line shows the sum of an option and its enchant part
        // and compares it with the worn values.
        PrintStats(row, comparing: worn != null);
        // Only buffs that the table knows and that last longer than 0 get a line about their time.
        if (row is CGameTable.SItemDataConsumptionBuff { m_Buff_Id: var buff }
            && CGameTable.BuffData.TryGet(buff, out var known)
            && known.Buff_Time > 0)
        {
            AddLine(Pair("Text_Buff_LifeTime", StringHelper.TimeFormatBySkillWindow(CGameTable.BuffData.GetValue(buff).Buff_Time)));
        }
        if (soulEnchantGrade != 0)
        {
            ShowSoul(row, soulEnchantGrade);
        }
        // Rune effects, if there are any, take the place of the description. This call stays last,
        // because it uses the number of lines written and measures the finished content.
        UpdateDescriptionArea(RuneEffects() ?? Description(row));
    }

    /// <summary>Shows how often the random effects of a soul stone can still be renewed. This is possible a few times from a certain level on.</summary>
    public static void ShowRegrants(Label text, CGameTable.SItemData row, int level, int done)
    {
        // With 2 renewals done, a stone of level 25 or higher shows 3 left. Below level 25, and
        // for other items, the label is hidden.
        const int MostRegrants = 5, RegrantLevel = 25;
        text.Node.ActiveSelf = row.m_Item_Type == IT_SOUL_STONE && level >= RegrantLevel;
        text.Text = Format("Text_ItemInfo_Regrant", MostRegrants - done);
    }

    private static string TypeText(string key) => Format("Text_ItemInfo_Type", GetValue(key));
    /// <summary>
    /// Uses the same pattern as TypeText, but finds the name in the table of local names.
    /// </summary>
    private static string KindText(string key) => Format("Text_ItemInfo_Type", CGameTable.LocalName.GetValue(key));

    /// <summary>
    /// An orb counts by its random effects alone, a soul stone also by its index and level. Other
    /// items add the effects of their runes to their own power; runes are known through ItemData,
    /// so offers and previews go without that part.
    /// </summary>
    private int PowerOf(CGameTable.SItemData row, int level, byte soul) => row.m_Item_Type switch
    {
        IT_PETORB => CGameUtility.GetBattlePowerByEffect(m_listRandomEffIDs),
        IT_SOUL_STONE => CSoulStoneHelper.GetBattlePower(row.m_Index, [.. m_listRandomEffIDs], level),
        _ =>
            CGameUtility.GetItemPower(row.m_Index, level, soul)
            + (ItemData == null ? 0 : CGameUtility.GetBattlePowerByEffect(CGameUtility.RuneEffects(ItemData))),
    };

    /// <summary>The item that the player wears in the place of this one; null if there is none.</summary>
    private CNetData.CItemData? WornInstead(CGameTable.SItemData row)
    {
        // A worn item isn't compared with itself. Soul stones are left out here although
        // WornCounterpart finds them, so comparing two stones shows both panels without
        // differences in the text.
        if (IsEquiped || row.m_Item_Type == IT_SOUL_STONE || !row.IsUseClass())
        {
            return null;
        }
        // An empty or missing slot gives a UID that EquipItem doesn't contain, which ends as null
        // on the next line.
        ulong uid = Me.EquipItemList.ElementAtOrDefault((int)row.Equip_Slot);
        return Me.EquipItem.ContainsKey(uid) ? Data.GetInvenItemFromUID(uid) : null;
    }

    private void ShowName(CGameTable.SItemData row, int level, byte soul)
    {
        (m_txtItemName.Node.ActiveSelf, m_txtDiffItemName.Node.ActiveSelf) = (true, false);
        m_txtItemName.Text = ItemMake.NameOf(row.m_Index, level, soul != 0);
        ShowGrade(row);
    }

    /// <summary>
    /// Swaps the two name labels the other way round from ShowName, so that one of them is visible.
    /// ShowItemInfo calls ShowName early, so this has to run after it.
    /// </summary>
    private void ShowPlainName(CGameTable.SItemData row)
    {
        (m_txtItemName.Node.ActiveSelf, m_txtDiffItemName.Node.ActiveSelf) = (false, true);
        m_txtDiffItemName.Text = row.Name;
        ShowGrade(row);
    }

    private void ShowGrade(CGameTable.SItemData row)
    {
        m_imgGrade.Color = CGameUtility.GetItemGradeColor(row.m_Grade);
        m_txtItemGrade.Text =
            $"<color=#{CGameUtility.GetItemGradeNameColor(row.m_Item_Type, row.m_Grade, row.Equip_Slot)}>{GetValue(row.m_Grade)}</color>";
    }

    /// <param name="power">Battle power of the item.</param>
    /// <param name="gain">Change of battle power compared with the worn item; null if it isn't compared.</param>
    private void ShowPower(int power, int? gain)
    {
        // A power of 0 hides the whole block, the comparison included.
        m_goBattlePower.ActiveSelf = power >= 1;
        m_txtBattlePower.Text = Format("Text_ItemInfo_BattlePower", StringHelper.GroupSeparatorByItemInfo(power));
        m_txtBattlePowerCompare.Text = gain is { } more ? Difference(more, StringHelper.GroupSeparatorByItemInfo(Math.Abs(more))) : "";
    }

    private void ShowKind(CGameTable.SItemData row, int level, CNetData.CItemData? worn, bool compare)
    {
        // The heading has to be written before the switch, because weapon attack, skill and buff
        // lines are added at once, while the collected options are printed later.
        if (CGameUtility.IsEquipment(row.m_Index))
        {
            AddHead("Text_ItemInfo_Stats");
        }
        switch (row)
        {
            case CGameTable.SItemDataEquip equip: ShowEquipment(equip, level, worn); break;
            case CGameTable.SItemDataAccessory accessory: ShowAccessory(accessory, level, worn); break;
            case CGameTable.SItemPetOrb orb: ShowOrb(orb, compare); break;
            case CGameTable.SItemDataCons used: ShowConsumed(used); break;
            case CGameTable.SItemDataSoulStone:
                m_txtItemType.Text = TypeText(CSoulStoneHelper.GetStoneType(row.m_Index).ToString()!);
                m_listItemInfoStats.AppendStone(row.m_Index, level, m_listRandomEffIDs);
                break;
        }
        // Runes are recognised by their index in the rune table, not by the type of the row, so
        // this check stands apart from the switch.
        if (CGameTable.RuneTableData.IsKey(row.m_Index))
        {
            ShowRuneKind(CGameTable.RuneTableData.GetValue(row.m_Index));
        }
    }

    private void ShowEquipment(CGameTable.SItemDataEquip row, int level, CNetData.CItemData? worn)
    {
        m_txtItemType.Text = TypeText(row.Equip_Slot.ToString());
        CGameTable.SItemDataEquip? other = worn == null ? null : CGameTable.ItemData.GetValueEquip(worn.m_item_index);
        if (row is CGameTable.SItemDataWeapon weapon)
        {
            // Attack is compared if the worn item is a weapon too: 150 against 120 gives 30 with
            // an arrow up. Otherwise the difference is 0, for which Difference returns an empty
            // text.
            float more = other is CGameTable.SItemDataWeapon known ? weapon.m_Weapon_AtkPower - known.m_Weapon_AtkPower : 0;
            AddLine(Pair("Text_WeaponAtk", $"+{StringHelper.GroupSeparatorByItemInfo(weapon.m_Weapon_AtkPower)}"),
                Difference(more, StringHelper.GroupSeparatorByItemInfo(Math.Abs(more))));
        }
        m_listItemInfoStats.Append(row.m_Efffect_Id);
        if (CGameTable.ItemSkill.IsKey(row.m_Skill_Id))
        {
            // The chance is the item's own plus the extra of its enchant level, 5 and 1.5 making
            // 6.5%. A level without a row adds 0.
            float chance = row.m_Skill_Prob + (CGameTable.ItemEnchantData.GetValue(row.m_Enchant_Data_Group_Id, level)?.Skill_Probit ?? 0);
            string skill = $"{CGameTable.ItemSkill.GetValue(row.m_Skill_Id).Name} {StringHelper.GroupSeparatorByItemInfo(chance)}%";
            AddLine($"<color=#{SkillColour}>{Pair("Text_UI_ActionSkill", skill)}</color>");
        }
        MergeLevels(row.m_Enchant_Data_Group_Id, level, other?.m_Efffect_Id, other?.m_Enchant_Data_Group_Id ?? 0, worn);
    }

    private void ShowAccessory(CGameTable.SItemDataAccessory row, int level, CNetData.CItemData? worn)
    {
        m_txtItemType.Text = TypeText(row.Equip_Slot.ToString());
        CGameTable.SItemDataAccessory? other = worn == null ? null : CGameTable.ItemData.GetValueAccessory(worn.m_item_index);
        m_listItemInfoStats.Append(row.m_Efffect_Id);
        if (row.m_Item_Type == IT_ACCESSORY && CGameTable.BuffData.IsKey(row.m_Buff_Id))
        {
            AddLine($"<color=#{SkillColour}>{Pair("Text_UI_ItemConBuff", CGameTable.BuffData.GetValue(row.m_Buff_Id).Name)}</color>");
        }
        MergeLevels(row.m_Enchant_Data_Group_Id, level, other?.m_Efffect_Id, other?.m_Enchant_Data_Group_Id ?? 0, worn);
    }

    /// <summary>
    /// Expects the item's own options in the list already; both callers append them first. Then the
    /// worn item's options and the enchant parts of both items are merged in. Without a worn item
    /// the effects are null, and group and level are 0.
    /// </summary>
    private void MergeLevels(uint group, int level, List<uint>? wornEffects, uint wornGroup, CNetData.CItemData? worn)
    {
        m_listItemInfoStats.MergeWorn(wornEffects);
        m_listItemInfoStats.MergeEnchant(group, level);
        m_listItemInfoStats.MergeWornEnchant(wornGroup, worn?.m_cPower ?? 0);
    }

    private void ShowConsumed(CGameTable.SItemDataCons row)
    {
        m_txtItemType.Text = KindText(row.m_isPermanentItem ? "ICT_permanence" : row.ItemSubType.ToString());
        if (row is CGameTable.SItemDataConsumption { m_isPermanentItem: true } permanent)
        {
            // Switched on again here, as ShowPower hides the block for items without battle power.
            m_goBattlePower.ActiveSelf = true;
            m_txtBattlePower.Text = Format("Text_ItemInfo_CoolTime", StringHelper.TimeFormat(permanent.m_Cool_Time_Value));
        }
        if (row is CGameTable.SItemDataConsumptionBuff buff)
        {
            m_listItemInfoStats.Append(buff.m_Efffect_Id);
            if (CGameTable.BuffData.IsKey(buff.m_Buff_Id))
            {
                m_listItemInfoStats.AppendBuff(CGameTable.BuffData.GetValue(buff.m_Buff_Id).Effect_Id);
            }
            // Checked after both sources have been added, so an item without options gets no empty
            // heading. The options themselves are printed later by PrintStats.
            if (m_listItemInfoStats.Count > 0)
            {
                AddHead("Text_ItemInfo_Effect");
            }
        }
    }

    private void PrintStats(CGameTable.SItemData row, bool comparing)
    {
        for (int i = 0; i < m_listItemInfoStats.Count; i++)
        {
            // The first option of a stone stands below one heading and the rest below a second: of
            // four options, number 0 is the default one and 1 to 3 are additional. AppendStone
            // therefore has to put the default option first.
            if (row.m_Item_Type == IT_SOUL_STONE && i < 2)
            {
                AddHead(i == 0 ? "Text_SoulstoneInfo_DefaultStats" : "Text_SoulstoneInfo_AdditionalStats");
            }
            // Null doesn't match this pattern, so an option that neither item has leaves no line.
            if (m_listItemInfoStats[i].Line(comparing) is var (text, change))
            {
                AddLine(text, change);
            }
        }
    }

    /// <summary>Shows the effects of the soul or spirit in the item.</summary>
    private void ShowSoul(CGameTable.SItemData row, byte grade)
    {
        // The soul is looked up by group and grade, the spirit further down by item index. Each
        // part is skipped if its table has no entry.
        if (CGameTable.SoulEnchantData.IsKey(row.m_SoulEnchant_GroupID, grade))
        {
            Tell("Text_ItemInfo_Soul", CGameTable.SoulEnchantData.GetValue(row.m_SoulEnchant_GroupID, grade).EffectIDs);
        }
        if (CGameTable.SpiritEnchantData.IsKey(row.m_Index))
        {
            Tell("Text_ItemInfo_Spirit", CGameTable.SpiritEnchantData.GetValue(row.m_Index).EffectIDs);
        }

        void Tell(string head, List<uint> effects)
        {
            AddHead(head);
            foreach (CGameTable.SEffectData effect in CGameUtility.EffectRows(effects))
            {
                AddLine(CGameUtility.OptionLine(effect));
            }
        }
    }

    public static string Description(CGameTable.SItemData row)
    {
        // Without a description the result is empty as a whole, so a card's effects or a book's
        // skill aren't listed either.
        if (row.m_Description.Length == 0)
        {
            return "";
        }
        string color = CGameUtility.ColorToHexString(Theme.Current.Color("text.link"));
        string gains = row.m_Item_Type == IT_CARD_MONSTER ? "\n" + CardEffects(row.m_Index) : Lesson(row);
        return $"<color={color}><b>{GetValue("Text_ItemInfo_Description")}</b></color>\n{row.m_Description}{gains}";
    }

    /// <summary>Describes the skill that a book teaches.</summary>
    private static string Lesson(CGameTable.SItemData row)
    {
        // Anything but a book with a known skill ends here with an empty text, so Description can
        // call this for all items other than monster cards.
        if (row is not CGameTable.SItemDataConsumptionSpecial { m_Get_Skill_ID: not 0 and var taught }
            || CGameTable.PlayerSkill.GetValue(taught) is not { } skill)
        {
            return "";
        }
        string name = skill.m_Skill_Type == ESkillType.ST_Passive ? $"{skill.m_Name} ({GetValue(skill.m_Skill_Type)})" : skill.m_Name;
        IEnumerable<string> lines = CUISkillInfo.Deeds(skill).Prepend(Pair("Text_ItemInfo_Lesson", name));
        // Each line brings its own line break in front, so the result can be joined directly to
        // the description.
        return string.Concat(lines.Select(static line => '\n' + line));
    }

    /// <summary>Lists the effects that a monster's card can give, each in the colour of its grade.</summary>
    private static string CardEffects(uint card)
    {
        // A card that isn't in the collection falls back to group 0, which the next check looks up
        // like any other group.
        uint group = CGameTable.MonsterCollection.TryGet((int)card, out var row) ? row.EffectGroupId : 0;
        if (!CGameTable.MonsterCollectRandom.IsKey(group))
        {
            return "";
        }
        // The position in the list is the grade: the first effect gets grade 0, the second grade
        // 1. The order in the table therefore decides the colours.
        IEnumerable<string> grades = CGameTable.MonsterCollectRandom.GetValue(group).ListEffectData.Select(static (effect, grade) =>
        {
            string color = CGameUtility.ColorToHexString(CGameUtility.GetEffectGradeTextColor((MONSTERREGISTER_GRADE)grade));
            return $" \n<color={color}>{CGameUtility.EffectListtoString([effect], "\n")}</color>";
        });
        return $"\n{GetValue("Text_ItemInfo_Card")}{string.Concat(grades)}";
    }

    private void AddLine(string text, string change = "") => NextLine().SetAbilitySlot(text, change);
    private void AddHead(string key) => NextLine().SetHead(GetValue(key));

    private CUIItemInfoAbilitySlot NextLine()
    {
        // Both AddLine and AddHead pass through here, so headings count as lines too.
        _lines++;
        return CUIUtile.GetPool(m_trContent, m_pfAbilitySlot);
    }

    private void UpdateDescriptionArea(string description)
    {
        m_txtItemDesc.Text = description;
        m_txtItemDesc.Node.ActiveSelf = description.Length > 0;
        // The dividing line needs text on both sides, so it is hidden if either the description or
        // the lines above are missing.
        m_goDescriptionLine.ActiveSelf = description.Length > 0 && _lines > 0;
        foreach (Node bottom in m_trBottoms)
        {
            // Lines newly made by the pool can stand behind the bottom parts, so each part is
            // moved to the end in turn. From line, B1, B2 the steps give line, B2, B1 and then
            // line, B1, B2, which keeps the array's order.
            bottom.Index = m_trContent.ChildCount - 1;
        }
        FitHeight();
        m_scrollContent.Place = Vector2.One;
    }

    /// <summary>Makes a free-standing panel as high as its text, up to the height of the screen. Longer texts scroll.</summary>
    private void FitHeight()
    {
        UIBox panel = Node.Get<UIBox>()!;
        // A panel that fills its parent already has its height, so there is nothing to fit.
        if (panel.High == Length.Fill)
        {
            return;
        }
        UIBox view = m_scrollContent.View;
        // With the view at height 0, the layout shows how much room the rest of the panel takes.
        // Leaving this out would count the previous text's height as part of that rest.
        view.High = Length.Of(0);
        view.LayoutNow();
        // The view gets the height of its content, but no more than the parent leaves. In a parent
        // of 1080 with 300 for the rest, a text of 500 gets 500, while one of 1000 gets 780 and
        // scrolls. The lower bound of 0 covers a panel that is already higher than its parent.
        view.High = Length.Of(Math.Clamp(panel.Node.Parent!.Get<UIBox>()!.Size.Y - panel.Size.Y, 0, m_scrollContent.Content.Size.Y));
    }
}
