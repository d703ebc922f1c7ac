/*
 * Fills the small parts that accompany a name: an icon, a clickable button, a title, and bars for
 * health and mana. Each class gives the path of its template and has a setter that writes the
 * caller's values into the template's widgets. Only the button keeps something of its own, the
 * action to run, which it drops when it is returned.
 */
namespace Tiv;

/// <summary>An icon beside a name.</summary>
internal sealed class CHudMark : CHudUnit
{
    public const string c_strPath = "UI/HudMark";

    [Widget] private Picture m_Image = null!;

    public override string GetResPath => c_strPath;

    public void SetSprite(string name)
    {
        m_Image.Sprite = CSpriteAtlas.GetIconSprite(name);
        // A missing sprite hides the mark, but a found one doesn't show a mark that was already
        // inactive.
        ACTIVE &= m_Image.Sprite != null;
    }
}

/// <summary>A button beside a name.</summary>
internal sealed class CHudButton : CHudUnit
{
    public const string c_strPath = "UI/HudButton";

    [Widget] private UIButton m_Button = null!;
    [Widget] private Picture m_Image = null!;
    private Action? _pressed;

    public override string GetResPath => c_strPath;

    public void SetButton(string sprite, Color color, Action pressed, string hint)
    {
        _pressed = pressed;
        m_Button.Hint = hint;
        m_Image.Color = color;
        m_Image.Sprite = CSpriteAtlas.GetIconSprite(sprite) ?? CSpriteAtlas.GetIconSprite("glyph.hand");
    }

    /// <summary>
    /// The handler reads the field at the click, so SetButton can exchange the action without
    /// adding a second handler.
    /// </summary>
    protected override void OnCreate() => m_Button.Clicked.Add(() => _pressed?.Invoke());

    // the next user of the button gives it another name
    protected override void OnReturned() => (_pressed, NAME) = (null, nameof(CHudButton));
}

/// <summary>A title above the name.</summary>
internal sealed class CHudLabel : CHudUnit
{
    public const string c_strPath = "UI/HudLabel";

    [Widget] private Label m_Text = null!;

    public override string GetResPath => c_strPath;

    /// <summary>
    /// Only the base colour is lightened, for example black to a grey of 0.62; colour marks inside
    /// the text stay as they are.
    /// </summary>
    public void SetLabelText(string text, Color color) => (m_Text.Text, m_Text.Color) = (text, NameColors.Painted(color));
}

/// <summary>Health and mana bars of a character on the player's side, with the number in the party.</summary>
internal sealed class CHudBar : CHudUnit
{
    public const string c_strPath = "UI/HudBar";

    [Widget] private Label m_PlayerNum = null!;
    [Widget] private UIBar m_HPBar = null!;
    [Widget] private UIBar m_MPBar = null!;
    [Widget] private Node goShieldGlow = null!;

    public override string GetResPath => c_strPath;

    public void SetBar(int number, int hpMax, int hpCur, int mpMax, int mpCur)
    {
        // 0 stands for no number and clears an earlier one; 2 gives "2P".
        m_PlayerNum.Text = number == 0 ? "" : $"{number}P";
        m_HPBar.Init(hpMax, hpCur);
        m_MPBar.Init(mpMax, mpCur);
    }

    public void UpdateHP(int hp) => m_HPBar.Cur = hp;
    public void UpdateMP(int mp) => m_MPBar.Cur = mp;
    public void OnShield(bool on) => goShieldGlow.ActiveSelf = on;
}
