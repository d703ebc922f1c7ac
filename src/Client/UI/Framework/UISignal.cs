using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>
/// The red dot that says: something new waits here. Any code switches a type on or off, whether or not a window shows it;
/// a tab's dot lights the button that leads to it.
/// </summary>
internal sealed partial class UISignal : CUIBase
{
    private static readonly Dictionary<ESignalType, State> s_dicSignal = [];
    private static UISignal? s_MenuSignal;

    [Authored] private ESignalType m_eSignalType = ST_None;

    public ESignalType SignalType => m_eSignalType;

    public static bool IsSignal(ESignalType type) => s_dicSignal.TryGetValue(type, out State? state) && state.On;

    public static void SetSignal(ESignalType type, bool on)
    {
        if (type is ST_None or Btn_Menu)
        {
            return;
        }
        State state = Of(type);
        bool changes = state.On != on;
        state.On = on;
        foreach (UISignal dot in state.Dots)
        {
            dot.SetSignal(on);
        }
        if (!changes)
        {
            return;
        }
        RollUp(type, on);
        if (s_MenuSignal != null && CountsForMenu(type))
        {
            s_MenuSignal.SetSignal(on || AnyInMenu());
        }
    }

    /// <summary>Another character: nothing is new yet. Dots that are shown go out and stay registered.</summary>
    public static void SignalClear()
    {
        foreach (State state in s_dicSignal.Values)
        {
            state.On = false;
            state.Dots.ForEach(dot => dot.SetSignal(false));
        }
        s_MenuSignal.Alive()?.SetSignal(false);
    }

    /// <summary>Shows or hides this dot alone.</summary>
    public void SetSignal(bool on) => ACTIVE = on;

    protected override void OnCreate() => Enter();
    protected override void OnDestroyed() => Leave();

    private static State Of(ESignalType type)
    {
        if (!s_dicSignal.TryGetValue(type, out State? state))
        {
            s_dicSignal.Add(type, state = new State());
        }
        return state;
    }

    private static bool AnyInMenu()
    {
        foreach ((ESignalType type, State state) in s_dicSignal)
        {
            if (state.On && CountsForMenu(type))
            {
                return true;
            }
        }
        return false;
    }

    private void Enter()
    {
        if (m_eSignalType == Btn_Menu)
        {
            s_MenuSignal = this;
            SetSignal(AnyInMenu());
        }
        else if (m_eSignalType == ST_None)
        {
            SetSignal(false);
        }
        else
        {
            State state = Of(m_eSignalType);
            state.Dots.Add(this);
            SetSignal(state.On);
        }
    }

    private void Leave()
    {
        if (ReferenceEquals(s_MenuSignal, this))
        {
            s_MenuSignal = null;
        }
        s_dicSignal.GetValueOrDefault(m_eSignalType)?.Dots.Remove(this);
    }

    private sealed class State
    {
        public bool On;
        public readonly List<UISignal> Dots = [];
    }
}
