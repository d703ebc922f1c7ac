namespace Tiv;

/// <summary>Shared by the games of the events: the colours of their boards, and the limits of their draws.</summary>
internal static class EventBoards
{
    private static readonly Color s_left = Color.Parse("#5AFFF3FF");

    /// <summary>The colours by the number that the tables use, which begins with 1.</summary>
    private static readonly GameDefine.ColorBGData[] s_colors =
    [
        Shades("#5F8F96"), Shades("#6F6096"), Shades("#A05A58"), Shades("#7E9460"), Shades("#A08A54"),
    ];

    public static GameDefine.ColorBGData ColorOf(int number) => s_colors[Math.Clamp(number - 1, 0, s_colors.Length - 1)];

    /// <summary>Shows how many draws are used. If none is left, the text turns red, the button goes off, and the result is true.</summary>
    public static bool ShowLimit(Label text, UIButton button, string key, int used, int most)
    {
        bool full = most > 0 && used >= most;
        text.Text = CLocalization.Format(key, used, most);
        text.Color = full ? new Color(1, 0, 0) : s_left;
        CGameUtility.SetButtonActive(button, Needs.That(!full, "Need_Tries"));
        return full;
    }

    private static GameDefine.ColorBGData Shades(string tone)
    {
        var color = Color.Parse(tone);
        return new GameDefine.ColorBGData(color with { A = 0.35f }, color with { A = 0.5f }, color, color);
    }
}
