namespace Tiv;

/// <summary>The level of a pet, and how far the next one is.</summary>
internal sealed class PetExp : CUIBase
{
    [Widget] private Label m_PetLevel = null!;
    [Widget] private Label m_PetLevelRate = null!;
    [Widget] private Picture m_PetExpSlider = null!;

    /// <summary>At the last level nothing more is needed.</summary>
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
