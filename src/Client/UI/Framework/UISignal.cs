using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>The red dot that says: something new waits here. Whether it does, it asks with each drawing (<see cref="s_questions"/>).</summary>
internal sealed partial class UISignal : CUIBase
{
    [Authored] private ESignalType m_eSignalType = ST_None;
    [Widget] private Node _dot = null!;

    /// <summary>What the menu's dot has called to, a bit for each button. Null before the first picture.</summary>
    private ulong? _called;

    public ESignalType SignalType => m_eSignalType;

    /// <summary>Something waits there.</summary>
    public static bool IsSignal(ESignalType type) =>
        Data.ToldDots.Contains(type) || (s_questions.TryGetValue(type, out Question? question) && (question.Waits?.Invoke() == true || Array.Exists(question.Behind, IsSignal)));

    /// <summary>The player is called there: not in the beginning, and not to a button that is off.</summary>
    public static bool Calls(ESignalType type) =>
        !MenuEntries.IsBeginning && (type == Btn_Menu ? Array.Exists(s_questions[Btn_Menu].Behind, Calls) : IsSignal(type) && !MenuEntries.IsOff(Enum.GetName(type)!));

    /// <summary>For what no state tells: it is new until the player has seen it, or only servers know of it.</summary>
    public static void SetSignal(ESignalType type, bool on)
    {
        if (s_questions.TryGetValue(type, out Question? question) && question.Waits != null)
        {
            throw new InvalidOperationException($"{type} follows from the state.");
        }
        if (on)
        {
            Data.ToldDots.Add(type);
        }
        else
        {
            Data.ToldDots.Remove(type);
        }
    }

    protected override void OnDraw()
    {
        _dot.ActiveSelf = Calls(m_eSignalType);
        if (m_eSignalType == Btn_Menu)
        {
            RingForNews();
        }
    }

    /// <summary>What comes in one moment rings once.</summary>
    private void RingForNews()
    {
        ulong calls = 0;
        ESignalType[] buttons = s_questions[Btn_Menu].Behind;
        for (int button = 0; button < buttons.Length; button++)
        {
            calls |= IsSignal(buttons[button]) ? 1UL << button : 0;
        }
        if ((calls & ~(_called ?? calls)) != 0 && !MenuEntries.IsBeginning)
        {
            CUISoundManager.Play("Sound/UISound/UI_Message", loop: false);
        }
        _called = calls;
    }
}
