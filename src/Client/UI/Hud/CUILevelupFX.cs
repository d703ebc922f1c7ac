using static Tiv.EEffectOptionType;

namespace Tiv;

/// <summary>Announces a new level.</summary>
[Window(UI_UID.LevelupFX_1, "UI/UI_FX_LevelUP", Layer.GreatNotice)]
internal class CUILevelupFX : CUIPassingNotice
{
    private const float Grow = 0.35f;

    [Widget] private Label m_txtLevel = null!;
    [Widget] private Label _present = null!;
    [Authored] private float m_fCloseTime = 3;

    private int _level;

    protected override float Life => m_fCloseTime;

    public void SetLevelUP(int level)
    {
        _level = level;
        Open();
    }

    /// <summary>Keeps the texts up to date: the new points may be spent while the notice is shown, and a title may be won.</summary>
    protected override void OnDraw()
    {
        m_txtLevel.Text = CLocalization.Format("Text_LevelUp", _level);
        _present.Text = Present();
    }

    private static string Present()
    {
        CNetData.CPlayerGameData me = CNetData.s_Instance.m_MyPlayer;
        string health = $"{CLocalization.GetValue(EOT_MaxHP)} {StringHelper.GroupSeparator(me.m_Ability.m_nMaxHP)}";
        string mana = $"{CLocalization.GetValue(EOT_Max_MP)} {StringHelper.GroupSeparator(me.m_Ability.m_nMax_MP)}";
        string bars = $"{health}   {mana}";
        return me.m_cAP > 0 ? $"{bars}   {CLocalization.GetValue("text_ci_free")} {me.m_cAP}" : bars;
    }

    protected override void Draw()
    {
        base.Draw();
        float size = 0.7f + 0.3f * MathF.Sin(Math.Min(Age / Grow, 1) * MathF.PI / 2);
        Node.LocalScale = new Vector3(size, size, 1);
    }
}

/// <summary>The notice for levels of three digits.</summary>
[Window(UI_UID.LevelupFX_2, "UI/UI_FX_LevelUP_2", Layer.GreatNotice)]
internal sealed class CUILevelupFX_2 : CUILevelupFX;
