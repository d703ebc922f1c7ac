namespace Tiv;

internal enum EEvolutionSlotState { UNSELECTED, TARGET_SELECTED, MATERIAL_SELECTED }

/// <summary>A stone or a scroll in the list beside the pages. The text across it says what it was selected for.</summary>
internal sealed class CUISoulStoneSlot : CUIItemSlot
{
    public override void SetSelect(bool _blSelect) => Mark(_blSelect, second: false, "");

    /// <summary>Marks the item after the first tap. The text says what the second tap does.</summary>
    public void SetSelect(string text) => Mark(true, second: false, text);

    public void SetSelectEvolutionTarget(EEvolutionSlotState state) =>
        Mark(state == EEvolutionSlotState.TARGET_SELECTED, state == EEvolutionSlotState.MATERIAL_SELECTED, state switch
        {
            EEvolutionSlotState.TARGET_SELECTED => "Text_SoulStone_Evolution_Target",
            EEvolutionSlotState.MATERIAL_SELECTED => "Text_SoulStone_Material",
            _ => "",
        });

    private void Mark(bool first, bool second, string text)
    {
        m_imgSelected.Node.ActiveSelf = first;
        Show(m_imgSelected2?.Node, second);
        m_txtSelect.Text = text.Length > 0 ? CLocalization.GetValue(text) : "";
        m_txtSelect.Node.ActiveSelf = text.Length > 0;
        Show(m_goSelectText, text.Length > 0);
    }
}
