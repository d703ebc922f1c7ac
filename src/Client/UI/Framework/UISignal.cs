using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>
/// The red dot that says: something new waits here. Any code switches a type on or off, whether or not a window shows it;
/// a tab's dot lights the button that leads to it.
/// </summary>
internal sealed partial class UISignal : CUIBase
{
    [Lasts(Life.Program)] private static readonly Dictionary<ESignalType, List<UISignal>> s_dicSignal = [];
    [Lasts(Life.Program)] private static UISignal? s_MenuSignal;

    [Authored] private ESignalType m_eSignalType = ST_None;

    public ESignalType SignalType => m_eSignalType;

    private static HashSet<ESignalType> Lit => CNetData.s_Instance.LitDots;

    public static bool IsSignal(ESignalType type) => Lit.Contains(type);

    public static void SetSignal(ESignalType type, bool on)
    {
        if (type is ST_None or Btn_Menu)
        {
            return;
        }
        bool changes = on ? Lit.Add(type) : Lit.Remove(type);
        foreach (UISignal dot in Of(type))
        {
            dot.Show(on);
        }
        if (!changes)
        {
            return;
        }
        RollUp(type, on);
        if (s_MenuSignal != null && CountsForMenu(type))
        {
            s_MenuSignal.Show(on || AnyInMenu());
            if (on && !MenuEntries.IsBeginning && MenuEntries.Find(type.ToString()) != null)
            {
                s_MenuSignal.CancelCalls(Ring); // what comes in one moment rings once
                s_MenuSignal.CallAfter(0, Ring);
            }
        }
    }

    /// <summary>The player has left the guild, and all that waited there.</summary>
    public static void LeaveGuild()
    {
        foreach (ESignalType type in Enum.GetValues<ESignalType>().Where(static type => type.ToString().Contains("Guild", StringComparison.Ordinal)))
        {
            SetSignal(type, false);
        }
    }

    /// <summary>The player may have grown out of the beginning.</summary>
    public static void ShowAll()
    {
        foreach ((ESignalType type, List<UISignal> dots) in s_dicSignal)
        {
            dots.ForEach(dot => dot.Show(IsSignal(type)));
        }
        s_MenuSignal?.Show(AnyInMenu());
    }

    /// <summary>Shows or hides this dot alone.</summary>
    public void SetSignal(bool on) => ACTIVE = on;

    protected override void OnCreate() => Enter();
    protected override void OnDestroyed() => Leave();

    private static List<UISignal> Of(ESignalType type)
    {
        if (!s_dicSignal.TryGetValue(type, out List<UISignal>? dots))
        {
            s_dicSignal.Add(type, dots = []);
        }
        return dots;
    }

    private static bool AnyInMenu()
    {
        foreach (ESignalType type in Lit)
        {
            if (CountsForMenu(type))
            {
                return true;
            }
        }
        return false;
    }

    private static void Ring() => CUISoundManager.Play("Sound/UISound/UI_Message", loop: false);

    private void Show(bool isLit) => SetSignal(isLit && !MenuEntries.IsBeginning);

    private void Enter()
    {
        if (m_eSignalType == Btn_Menu)
        {
            s_MenuSignal = this;
            Show(AnyInMenu());
        }
        else if (m_eSignalType == ST_None)
        {
            SetSignal(false);
        }
        else
        {
            Of(m_eSignalType).Add(this);
            Show(IsSignal(m_eSignalType));
        }
    }

    private void Leave()
    {
        if (ReferenceEquals(s_MenuSignal, this))
        {
            s_MenuSignal = null;
        }
        s_dicSignal.GetValueOrDefault(m_eSignalType)?.Remove(this);
    }
}
