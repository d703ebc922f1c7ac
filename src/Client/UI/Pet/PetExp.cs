namespace Tiv;

/// <summary>The level of a pet, and its progress to the next one.</summary>
internal sealed class PetExp : CUIBase
{
    [Widget] private Label m_PetLevel = null!;
    [Widget] private Label m_PetLevelRate = null!;
    [Widget] private Picture m_PetExpSlider = null!;

    /// <summary>The progress to the next level, from 0 to 1; always 1 at the highest level.</summary>
    public static float Share(int level, uint exp)
    {
        CGameTable.SPetLevel row = CGameTable.PetLevel.GetValue(level);
        return row.Lv_Up_Need_Exp == 0 ? 1 : Math.Clamp(((float)exp - row.Exp) / row.Lv_Up_Need_Exp, 0, 1);
    }

    public void Show(int level, uint exp)
    {
        float share = Share(level, exp);
        m_PetExpSlider.Fill = share;
        m_PetLevel.Text = StringHelper.Level(level);
        m_PetLevelRate.Text = $"{(int)(share * 100)}%";
    }
}
