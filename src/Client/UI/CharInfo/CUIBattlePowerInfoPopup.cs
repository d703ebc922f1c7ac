/*
 * Breaks the player's own battle power down into attack, defence and potential, with a total and a
 * list of stats for each. A draw asks CUIStatInfoPanel for the three totals, adds them up for the
 * headline, then empties the lists and fills them again from the battle power table. The rows are
 * sorted by PlaceOf before they are handed out, so each list keeps that order.
 */
using static Tiv.EEffectOptionType;

namespace Tiv;

/// <summary>Where the battle power comes from, stat by stat.</summary>
[Window(UI_UID.BattlePowerInfoPopup, "UI/StrengthPopup", Layer.Popup)]
internal sealed class CUIBattlePowerInfoPopup : CUIPopup
{
    [Widget] private Label m_txtBattlePower = null!;
    [Widget] private Label m_txtTotalAttack = null!;
    [Widget] private Label m_txtTotalDefense = null!;
    [Widget] private Label m_txtPotential = null!;
    [Widget] private CUIListView m_trContentAttack = null!;
    [Widget] private CUIListView m_trContentDefense = null!;
    [Widget] private CUIListView m_trContentPotential = null!;

    /// <summary>Resistance to silence stands with the other resistances, not where its number would put it.</summary>
    private static int PlaceOf(EEffectOptionType type) => type switch
    {
        EOT_Silence_Resist => (int)EOT_Petrification_Resist,
        >= EOT_Petrification_Resist and < EOT_Silence_Resist => (int)type + 1,
        _ => (int)type,
    };

    protected override void OnDraw()
    {
        int attack = CUIStatInfoPanel.GetTotalAttack(null);
        int defence = CUIStatInfoPanel.GetTotalDefense(null);
        int potential = CUIStatInfoPanel.GetTotalPotential(null);
        m_txtBattlePower.Text = StringHelper.GroupSeparator(attack + defence + potential);
        m_txtTotalAttack.Text = StringHelper.GroupSeparator(attack);
        m_txtTotalDefense.Text = StringHelper.GroupSeparator(defence);
        m_txtPotential.Text = StringHelper.GroupSeparator(potential);
        // The order has to follow the numbers of EBattlePowerType, because a row's BP_Type is the
        // index into this array.
        CUIListView[] lists = [m_trContentAttack, m_trContentDefense, m_trContentPotential];
        Array.ForEach(lists, static list => list.ReleaseAllObject());
        foreach (CGameTable.SBattlePowerData row in CGameTable.BattlePowerData.GetKeyList()
            .Select(CGameTable.BattlePowerData.GetValue)
            .OrderBy(static row => PlaceOf(row.Option_Type)))
        {
            // A BP_Type beyond the three lists, such as the utility group of the character sheet,
            // has no column here and would run past the array.
            if ((int)row.BP_Type < lists.Length
                && row.Option_Type is not (EOT_Armor_Knockback_Prob or DO_NOT_USE_EOT_Decrease_soul or >= EOT_ACTIVITY_START))
            {
                // The returned text is dropped: for variants other than Value it ends in a percent
                // sign, while these lists show plain points.
                CUIStatInfoPanel.GetCharOptionValue(row.Option_Type, null, out float power, _blUseBattlePower: true);
                lists[(int)row.BP_Type].AddObject<CUIStatInfoPanelSlot>()
                    .SetData(CLocalization.GetValue(row.Option_Type), StringHelper.GroupSeparator((long)power));
            }
        }
    }
}
