using System.Globalization;

namespace Tiv;

/// <summary>A guide through the windows, step by step: everything is dark except for the part to press next.</summary>
[Window(UI_UID.GuideWindow, "UI/Guide/Guide_Main_01", Layer.Effect)]
internal sealed class CUIGuide : CUIWindow
{
    /// <summary>Seconds after which touches are free again if the part to press doesn't appear.</summary>
    private const float PatienceTime = 10;
    private const float OpensWithin = 2;

    /// <summary>Seconds to wait for a part of a window that is already open.</summary>
    private const float ShowsWithin = 0.5f;
    private const float Darkness = 0.7f;

    [Widget] private UIButton m_SkipButton = null!;

    /// <summary>Stops all touches until the next step is ready.</summary>
    [Widget] private Node m_BackgroundLock = null!;
    [Widget] private ButtonClickMask m_ButtonClickMask = null!;
    [Widget] private UIBox m_Guide_Center = null!;
    [Widget] private Label m_txtGuide = null!;
    private List<CUIGuideData> m_GuideObj = [];
    private UIBox? _target;
    private int _currentGuideIndex;
    private uint _questIndex;
    private bool _pressed;
    private double _since;
    private (Vector2 Place, Vector2 Size) _shown;

    public CUIGuide() => m_blUseEscape = false;

    public override Busy Holds => Busy.Cover;

    public void SetGuideQuestIndex(uint quest)
    {
        _questIndex = quest;
        string number = CGameTable.QuestData.GetValue(quest).GuidePrefab.ToString(CultureInfo.InvariantCulture);
        m_GuideObj = CUIUtile.AddChild(Node, $"UI/Guide/Guide_{number}")?.ActiveBelow<CUIGuideData>() ?? [];
        _currentGuideIndex = -1;
        SetGuideNextQuestIndex();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_SkipButton.Clicked.Add(EndGuideQuestIdx);
        m_ButtonClickMask.Color = Color.Black.WithAlpha(Darkness);
        // a press on a button that is off counts, too: the player has been told why, and can't do more
        this.Hear(UIPointers.Tapped, tap => _pressed |= tap.End is TapEnd.Taken or TapEnd.Off
            && _target.Alive() is { } target
            && (IsPart(tap.On, target.Node) || IsPart(target.Node, tap.On)));
    }

    protected override void OnFrame()
    {
        if (m_GuideObj.ElementAtOrDefault(_currentGuideIndex) is not { } step)
        {
            return;
        }
        if (CQuestManager.s_Instance.FindQuestData(_questIndex) is { } quest
            && (quest.m_nQuestIndex != _questIndex || quest.m_eQuestState != EQuestState.QS_ING))
        {
            Close(); // the quest's mission was fulfilled meanwhile
            return;
        }
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.DeadState != CActorMyPlayer.EDeadState.DT_NONE)
        {
            Pause();
            return;
        }
        // checked before the part is searched again, since it may have disappeared with the press
        bool offered = _target is not null || step.IsOnlyText;
        if (offered && (IsTouched(step) || (step.AutoTime > 0 && Clock.RealNow - _since > step.AutoTime)))
        {
            if (step.Opens != UI_UID.None)
            {
                CUIManager.s_Instance.OpenWindow(step.Opens);
            }
            SetGuideNextQuestIndex();
            return;
        }
        UIBox? found = step.GetTarget();
        bool ready = found != null || step.IsOnlyText;
        if (ready || !GivesUp(step))
        {
            Show(found, ready);
        }
    }

    /// <summary>Hides the guide while the character has fallen. It continues with the same step after the revival.</summary>
    private void Pause()
    {
        m_SkipButton.Node.ActiveSelf = false;
        m_Guide_Center.Node.ActiveSelf = false;
        m_txtGuide.Node.Parent!.ActiveSelf = false;
        m_ButtonClickMask.Node.ActiveSelf = false;
        m_BackgroundLock.ActiveSelf = false;
        (_since, _target) = (Clock.RealNow, null);
    }

    /// <summary>Goes to another step if the part to press hasn't appeared in time. False if there is still time.</summary>
    private bool GivesUp(CUIGuideData step)
    {
        double waited = Clock.RealNow - _since;
        if (_currentGuideIndex > 0 && step.IsWindowGone && waited > OpensWithin)
        {
            _currentGuideIndex = -1; // a lost connection has closed the window, so the guide begins again
            SetGuideNextQuestIndex();
            return true;
        }
        if (!step.IsWindowGone && waited > ShowsWithin)
        {
            // the part doesn't exist, such as a free quick slot when all are taken, so the step is skipped
            while (m_GuideObj.ElementAtOrDefault(_currentGuideIndex + 1) is { Follows: true })
            {
                _currentGuideIndex++;
            }
            SetGuideNextQuestIndex();
            return true;
        }
        return false;
    }

    private void Show(UIBox? found, bool ready)
    {
        m_BackgroundLock.ActiveSelf = !ready && Clock.RealNow - _since < PatienceTime;
        m_txtGuide.Node.Parent!.ActiveSelf = ready;
        m_ButtonClickMask.Node.ActiveSelf = found != null; // nothing is darkened while a step only shows a text
        // not shown alone while the next step is still being prepared
        m_SkipButton.Node.ActiveSelf = ready || Clock.RealNow - _since > OpensWithin;
        m_Guide_Center.Node.ActiveSelf = found != null;
        if (found != null && (found != _target || _shown != (found.ScreenMiddle, found.Size)))
        {
            Highlight(found);
        }
        _target = found;
    }

    private void Highlight(UIBox target)
    {
        _shown = (target.ScreenMiddle, target.Size);
        m_ButtonClickMask.Box.ToLocal(target.ScreenMiddle, out Vector2 middle);
        m_Guide_Center.Wide = Length.Of(target.Size.X);
        m_Guide_Center.High = Length.Of(target.Size.Y);
        m_Guide_Center.Slide(middle);
        m_ButtonClickMask.SetRectObject(target);
    }

    /// <summary>Whether the step is done: the part was pressed or, if the step only shows a text, the screen was touched.</summary>
    private bool IsTouched(CUIGuideData step) => step.IsOnlyText
        ? Input.Touches.Any(static touch => touch.Phase == TouchPhase.Ended)
        : _pressed;

    private static bool IsPart(Node? part, Node whole)
    {
        while (part != null && !ReferenceEquals(part, whole))
        {
            part = part.Parent;
        }
        return part != null;
    }

    private void SetGuideNextQuestIndex()
    {
        _since = Clock.RealNow;
        _target = null;
        _pressed = false;
        if (++_currentGuideIndex >= m_GuideObj.Count)
        {
            EndGuideQuestIdx();
            return;
        }
        m_txtGuide.Text = CLocalization.GetValue(m_GuideObj[_currentGuideIndex].Text);
    }

    private void EndGuideQuestIdx()
    {
        if (CQuestManager.s_Instance.FindQuestData(_questIndex) is { } quest && quest.m_nQuestIndex == _questIndex)
        {
            CQuestManager.EndGuide(quest);
        }
        Close();
    }
}

/// <summary>One step of a guide: its text, and the part to press.</summary>
internal sealed class CUIGuideData : CUIBase
{
    [Authored] private string m_strText = "";

    /// <summary>Beginning of the name of the part to press; the first one that fits is used. A label stands for the button that contains it.</summary>
    [Authored] private string m_strTarget = "";

    /// <summary>The window that contains the part; None for the game's display.</summary>
    [Authored] private UI_UID m_eWindow = UI_UID.None;

    /// <summary>Seconds after which the step ends by itself; 0 for never.</summary>
    [Authored] private float m_AutoTime = 0;

    /// <summary>The step is skipped if the one before was skipped.</summary>
    [Authored] private bool m_blFollows = false;

    /// <summary>The window that opens when the step is done; None if there is none.</summary>
    [Authored] private UI_UID m_eOpens = UI_UID.None;

    /// <summary>The part is to be switched on. If it is on already, the step is skipped.</summary>
    [Authored] private bool m_blSwitch = false;

    public string Text => m_strText;
    public UI_UID Opens => m_eOpens;
    public bool Follows => m_blFollows;
    public float AutoTime => m_AutoTime;
    public bool IsOnlyText => m_strTarget.Length == 0;
    public bool IsWindowGone => CUIManager.s_Instance.GetWindow(m_eWindow) is not { IsVisible: true };

    public UIBox? GetTarget()
    {
        CUIWindow? window = m_eWindow == UI_UID.None ? CUIManager.s_Instance.m_UIMainHUD : CUIManager.s_Instance.GetWindow(m_eWindow);
        UIBox? found = IsOnlyText || window is not { IsVisible: true }
            ? null
            : window.Node.ActiveBelow<UIBox>().Find(box =>
                box.Node.Name.StartsWith(m_strTarget, StringComparison.Ordinal)
                    && !(m_blSwitch && box.Node.Get<Toggle>() is { On: true }));
        return found?.Node.Get<Label>() == null ? found : found.Node.Parent!.Get<UIBox>();
    }
}
