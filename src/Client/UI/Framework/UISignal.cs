using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>A red dot: something new waits behind this button. It checks its condition (<see cref="s_questions"/>) whenever it is drawn.</summary>
internal sealed partial class UISignal : CUIBase
{
    [Authored] private ESignalType m_eSignalType = ST_None;
    [Widget] private Node _dot = null!;

    /// <summary>The menu's buttons that had a red dot at the last drawing, one bit for each. Null before the first drawing.</summary>
    private ulong? _called;

    public ESignalType SignalType => m_eSignalType;

    /// <summary>Whether something new waits there.</summary>
    public static bool IsSignal(ESignalType type) =>
        Data.ToldDots.Contains(type)
        || (s_questions.TryGetValue(type, out Question? question)
            && (question.Waits?.Invoke() == true || Array.Exists(question.Behind, IsSignal)));

    /// <summary>Whether the dot is shown. None is shown during the first levels, nor on a button that is off.</summary>
    public static bool Calls(ESignalType type) =>
        !MenuEntries.IsBeginning
        && (type == Btn_Menu
            ? Array.Exists(s_questions[Btn_Menu].Behind, Calls)
            : IsSignal(type) && !MenuEntries.IsOff(Enum.GetName(type)!));

    /// <summary>Switches a dot on or off that doesn't follow from the state: only the server knows of the news, or it counts as new until the player has seen it.</summary>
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

    /// <summary>Plays a sound when a button of the menu gets a dot. Several new dots at once make one sound.</summary>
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
