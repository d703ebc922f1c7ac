/*
 * Shows effects as rows of name and value. AbilityList turns effect ids into SAbilityInfo, brings
 * the parent of its template line to one child per ability, and lets the CUIAbilitySlot on each
 * child write the texts.
 */
namespace Tiv;

/// <summary>One option and its value.</summary>
internal sealed class CUIAbilitySlot : CUIBase
{
    [Widget] private Label m_txtOptionType = null!;
    [Widget] private Label m_txtOptionValue = null!;
    [Widget(Optional = true)] private Label? m_txtDiffValue = null;

    public void SetDataDefault(SAbilityInfo ability)
    {
        m_txtOptionType.Text = ability.GetOptionTypeLocalText();
        m_txtOptionValue.Text = $"+{ability.GetValueTextDefault()}";
        if (m_txtDiffValue != null)
        {
            m_txtDiffValue.Text = ability.GetDiffWithCompare();
        }
    }
}

/// <summary>A list of options and their values.</summary>
internal sealed class AbilityList : CUIBase
{
    [Widget] private CUIAbilitySlot _line = null!;

    public void Show(IEnumerable<uint> effects) => Show([.. CSoulStoneHelper.GetEffectDatas(effects).Select(SAbilityInfo.FromTable)]);

    public void Show(List<SAbilityInfo> abilities)
    {
        Node lines = _line.Node.Parent!;
        // The count must fit before the loop runs, because the loop takes child number at for
        // ability number at and expects a slot there.
        CUIUtile.SyncSlotCount(lines, abilities.Count, _line.Node);
        for (int at = 0; at < abilities.Count; at++)
        {
            lines.Child(at).Get<CUIAbilitySlot>()!.SetDataDefault(abilities[at]);
        }
    }
}
