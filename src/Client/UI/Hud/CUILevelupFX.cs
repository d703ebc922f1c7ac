using static Tiv.EEffectOptionType;

namespace Tiv;

/// <summary>A new level.</summary>
[Window(UI_UID.LevelupFX_1, "UI/UI_FX_LevelUP", Layer.GreatNotice)]
internal class CUILevelupFX : CUIPassingNotice
{
    private const float Grow = 0.35f;

    [Widget] private Label m_txtLevel = null!;
    [Widget] private Label _gains = null!;
    [Authored] private float m_fCloseTime = 3;

    private int _level;

    protected override float Life => m_fCloseTime;

    public void SetLevelUP(int level)
    {
        _level = level;
        Open();
    }

    /// <summary>Its points may be spent while it is shown.</summary>
    protected override void OnDraw()
    {
        m_txtLevel.Text = CLocalization.Format("Text_LevelUp", _level);
        _gains.Text = Gains(_level);
    }

    private static string Gains(int level)
    {
        (int kind, int last) = (CNetData.s_Instance.m_MyPlayer.m_bClass, Math.Min(CNetData.s_Instance.m_MyPlayer.LevelBefore, level - 1));
        if (!CGameTable.PlayerLevel.TryGet(kind, level, out var now) || !CGameTable.PlayerLevel.TryGet(kind, last, out var before))
        {
            return "";
        }
        string[] gains = [CUIStatViewerSlotElement.Gain(EOT_MaxHP, now.Max_HP - before.Max_HP), CUIStatViewerSlotElement.Gain(EOT_Max_MP, now.Max_MP - before.Max_MP),
            CNetData.s_Instance.m_MyPlayer.m_cAP is > 0 and var points ? $"{CLocalization.GetValue("text_ci_free")} {points}" : ""];
        return string.Join("   ", gains.Where(static gain => gain.Length > 0));
    }

    protected override void Draw()
    {
        base.Draw();
        float size = 0.7f + 0.3f * MathF.Sin(Math.Min(Age / Grow, 1) * MathF.PI / 2);
        Node.LocalScale = new Vector3(size, size, 1);
    }
}

/// <summary>Levels of three digits have a notice of their own.</summary>
[Window(UI_UID.LevelupFX_2, "UI/UI_FX_LevelUP_2", Layer.GreatNotice)]
internal sealed class CUILevelupFX_2 : CUILevelupFX;
