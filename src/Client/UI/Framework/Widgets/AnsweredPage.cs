namespace Tiv;

/// <summary>
/// Hides a page, and ignores presses on it, until the server has answered what the page asked for as it opened. After a lost
/// connection and on a new day it asks the same again. Every window's frame and every tab's page has one.
/// </summary>
internal sealed class AnsweredPage : Component
{
    [Lasts(Life.Program)] private static int s_awaited;

    /// <summary>What the page asked as it opened.</summary>
    private readonly List<OpenRequest> _questions = [];

    /// <summary>What was asked in the last frame in which the page was hidden: the code that opens it may ask before it shows it.</summary>
    private readonly List<OpenRequest> _before = [];

    private UIGroup _group = null!;
    private int _opened;
    private bool _waits;

    /// <summary>A page is waiting for an answer, so the waiting sign is shown.</summary>
    public static bool IsAwaited => Clock.Frame - s_awaited is 0 or 1;

    protected override void OnCreate()
    {
        _group = Node.Get<UIGroup>() ?? Node.Add<UIGroup>();
        if (CNetHandler.HasInstance)
        {
            this.Hear(CNetHandler.s_Instance.Questioned, Keep);
            this.Hear(CNetHandler.s_Instance.NewsMissed, AskAgain);
        }
    }

    protected override void OnShown() => Begin();

    /// <summary>Called before the page opens, also if it was open and another tab now shows something else on it.</summary>
    public void Begin()
    {
        _opened = Clock.Frame;
        _questions.Clear();
        _questions.AddRange(_before.Where(question => question.Frame == _opened));
        Look();
    }

    /// <summary>True if the code of this page has its own way of asking anew.</summary>
    private bool IsCaredFor
    {
        get
        {
            for (Node? at = Node; at != null; at = at.Parent)
            {
                if (at.Get<CUIBase>() is { } part && (part.AsksAnew || part is CUIWindow))
                {
                    return part.AsksAnew;
                }
            }
            return false;
        }
    }

    /// <summary>Remembers a question, if it belongs to this page.</summary>
    private void Keep(OpenRequest question)
    {
        if (!Running)
        {
            _before.RemoveAll(static old => old.Frame != Clock.Frame);
            _before.Add(question);
            return;
        }
        bool opens = Clock.Frame - _opened <= 1;
        int at = _questions.FindIndex(question.Is);
        if (at < 0 && !opens && CLoading.IsPressed && _questions.Count(old => old.Is(question.Id)) == 1)
        {
            at = _questions.FindIndex(old => old.Is(question.Id)); // the player has chosen another part of the same list
        }
        if (at >= 0)
        {
            _questions[at] = question;
        }
        else if (opens)
        {
            _questions.Add(question);
        }
    }

    /// <param name="since">What has been asked since this frame isn't asked twice.</param>
    private void AskAgain(int since)
    {
        if (!Running || IsCaredFor)
        {
            return;
        }
        List<AnsweredPage> caredFor = Node.AllBelow<AnsweredPage>().FindAll(static page => page.IsCaredFor);
        _questions
            .FindAll(question => question.Frame < since && !caredFor.Exists(page => page._questions.Exists(question.Is)))
            .ForEach(CNetHandler.s_Instance.AskAgain);
    }

    protected override void OnLateFrame() => LookAgain();

    /// <summary>Checks here, too: a window made in this frame isn't called by <see cref="OnLateFrame"/> before its first picture.</summary>
    protected override void OnDraw() => LookAgain();

    private void LookAgain()
    {
        if (_waits || Clock.Frame - _opened <= 1) // the code that opened the page may send its request a frame later
        {
            Look();
        }
    }

    private void Look()
    {
        _waits = CNetHandler.HasInstance && CNetHandler.s_Instance.IsAwaitingSince(_opened) && Node.GetAbove<CUIWindow>() != null;
        _group.Alpha = _waits ? 0 : 1;
        if (_waits)
        {
            s_awaited = Clock.Frame;
        }
    }
}
