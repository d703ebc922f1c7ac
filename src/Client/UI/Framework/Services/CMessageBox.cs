namespace Tiv;

/// <summary>The box for questions and messages. The static methods open it and report the answer; if several are waiting, the newest comes next.</summary>
internal sealed partial class CMessageBox : CUIPopup
{
    private readonly Stack<MessageValue> m_stkMessage = [];
    [Lasts(Life.Program)] private static uint s_nCount;

    private Label m_TitleText = null!;
    private Label m_MesText = null!;
    private Node m_Cost = null!;
    private Picture m_CostIcon = null!;
    private Label m_CostCount = null!;
    private Label m_CostDesc = null!;
    private UITimeText m_Time = null!;
    private UIButton m_OkButton = null!;
    private UIButton m_YesButton = null!;
    private UIButton m_NoButton = null!;
    private MessageValue? m_MessageValue;

    public CMessageBox()
    {
        m_blCloseDestroy = false;
    }

    public enum EButtonType
    {
        None, Close, OK, OkCancel, Yes, YesNo,

        /// <summary>The player can only confirm once the time has run out.</summary>
        TIME_OK,
    }

    public enum EButtonResult
    {
        Close, Ok, Cancel, TimeClose,
    }

    /// <summary>The bright button declines, and the other one agrees.</summary>
    private bool Stays => m_MessageValue is { Stays: true };

    public static bool isVisible =>
        CUIResources.HasInstance && (CUIResources.s_Instance.MessageBox.IsVisible || CUIResources.s_Instance.SearchMessageBox.IsVisible);

    /// <summary>Messages without a question that the player hasn't closed yet.</summary>
    public IEnumerable<string> Unread =>
        m_stkMessage.Prepend(m_MessageValue)
            .OfType<MessageValue>()
            .Where(static request => request.Result == null)
            .Select(static request => request.Question);

    /// <summary>Whether this box is shown or still waiting.</summary>
    public static bool IsAsked(uint id) => IsAsked(request => request.Id == id);
    public static bool IsAsked(string message) => IsAsked(request => request.Message == message);

    /// <summary>Keeps a question open only as long as its reason holds. After that it ends as cancelled.</summary>
    public static void KeepWhile(uint id, Func<bool> reason)
    {
        CMessageBox box = CUIResources.s_Instance.MessageBox;
        if ((box.m_MessageValue?.Id == id ? box.m_MessageValue : box.m_stkMessage.FirstOrDefault(request => request.Id == id)) is { } asked)
        {
            asked.Reason = reason;
        }
    }

    /// <summary>Closes a box without reporting an answer.</summary>
    public static void ClosePopupIndex(uint id)
    {
        if (isVisible)
        {
            CUIResources.s_Instance.MessageBox.ClosePopup(id);
        }
    }

    public static void CloseLatestPopup()
    {
        if (isVisible)
        {
            CUIResources.s_Instance.MessageBox.Close();
        }
    }

    /// <summary>Ends open questions as cancelled, because the player has fallen, is travelling, or has closed the window that asked. With a window, only its questions end.</summary>
    public void Interrupt(CUIWindow? window = null) => Cancel(request =>
        request is { Buttons: EButtonType.OkCancel or EButtonType.YesNo } or { Result: null, Window: not null }
        // a window may ask a question and close in the same frame: that question stays
        && (window == null || (request.Window == window && request.Frame != Clock.Frame)));

    public void CleanUp()
    {
        m_stkMessage.Clear();
        CUIResources.s_Instance.SearchMessageBox.CleanUp();
        if (IsVisible)
        {
            Close();
        }
    }

    public override void Open()
    {
        if (IsVisible || CUIResources.s_Instance.SearchMessageBox.IsVisible || !m_stkMessage.TryPop(out m_MessageValue))
        {
            return;
        }
        m_TitleText.Text = m_MessageValue.Title.Length > 0 ? m_MessageValue.Title : Sys(CLocalization.SYS_KEY_TYPE.MessageBoxTitle);
        m_MesText.Text = m_MessageValue.Question;
        ShowButtons(m_MessageValue);
        ShowCost(m_MessageValue);
        m_Time.ACTIVE = m_MessageValue.Time > 0;
        m_Time.StopTime();
        if (m_MessageValue.Time > 0)
        {
            m_Time.StartTime(m_MessageValue.Time, end: EndTime);
        }
        ScreenRoom.Change();
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.GetWindow<CUIRewardPopup>()?.MakeWay();
        }
        base.Open();
    }

    public override void Close()
    {
        m_MessageValue = null;
        base.Close();
    }

    /// <summary>The back key cancels the box. Boxes that close after a time stay open.</summary>
    public override bool Escape()
    {
        if (!IsVisible)
        {
            return false;
        }
        if (m_MessageValue is { Time: <= 0 })
        {
            Answer(EButtonResult.Cancel);
        }
        return true;
    }

    /// <summary>Closes a message when enter is pressed. Choices and prices aren't answered, because players who chat press enter without looking. True if a box was open.</summary>
    public bool Enter()
    {
        bool shown = IsVisible;
        if (shown
            && m_OkButton is { Node.ActiveSelf: true, Interactable: true }
            && m_MessageValue is { PropertyOrItem: 0 } or { IsReward: true })
        {
            m_OkButton.Tap();
        }
        return shown;
    }

    public override void OnCloseButton() => Answer(EButtonResult.Close);

    protected override void UIInitial()
    {
        base.UIInitial();
        m_OkButton.Clicked.Add(() => Answer(EButtonResult.Ok));
        m_YesButton.Clicked.Add(() => Answer(Stays ? EButtonResult.Cancel : EButtonResult.Ok));
        m_NoButton.Clicked.Add(() => Answer(Stays ? EButtonResult.Ok : EButtonResult.Cancel));
        SetVisible(false);
    }

    protected override void OnFrame()
    {
        if (m_MessageValue?.Reason != null || m_stkMessage.Count > 0)
        {
            Cancel(static request => request.Reason?.Invoke() == false);
        }
    }

    private void Cancel(Predicate<MessageValue> which)
    {
        MessageValue[] ended = [.. m_stkMessage.Concat(m_MessageValue is { } shown ? [shown] : []).Where(request => which(request))];
        Array.ForEach(ended, request => ClosePopup(request.Id));
        Array.ForEach(ended, static question => question.Result?.Invoke(EButtonResult.Cancel));
    }

    private static uint AddBox(MessageValue request)
    {
        request.Id = s_nCount++;
        // all windows close on the way to the login; the message stays, as it says why
        bool leaves = CGameManager.HasInstance && CGameManager.s_Instance.m_eCurrGameStep == CGameManager.EGameStep.GS_LOGIN;
        request.Window = CUIManager.HasInstance && !leaves ? CUIManager.s_Instance.GetCurrentWindow : null;
        request.Frame = Clock.Frame;
        CMessageBox box = CUIResources.s_Instance.MessageBox;
        box.m_stkMessage.Push(request);
        if (box.m_stkMessage.Count == 1)
        {
            box.Open();
        }
        return request.Id;
    }

    private static bool IsAsked(Func<MessageValue, bool> wanted)
    {
        CMessageBox box = CUIResources.s_Instance.MessageBox;
        return (box.m_MessageValue is { } shown && wanted(shown)) || box.m_stkMessage.Any(wanted);
    }

    /// <summary>Splits a text into the question and the caption of its button: "Disband the guild? &lt;ok=Disband&gt;".</summary>
    public static (string Question, string Verb) Split(string text)
    {
        const string VerbMark = "<ok=";
        int mark = text.IndexOf(VerbMark, StringComparison.Ordinal);
        return mark < 0 ? (text, "") : (text[..mark].TrimEnd(), text[(mark + VerbMark.Length)..].TrimEnd('>'));
    }

    private static string Sys(CLocalization.SYS_KEY_TYPE key) => CLocalization.GetSysValue(key);

    private void ClosePopup(uint id)
    {
        if (m_MessageValue?.Id == id)
        {
            Close();
            return;
        }
        MessageValue[] kept = [.. m_stkMessage.Where(request => request.Id != id).Reverse()];
        m_stkMessage.Clear();
        Array.ForEach(kept, m_stkMessage.Push);
    }

    private void ShowButtons(MessageValue request)
    {
        CLocalization.SYS_KEY_TYPE? first = request.Buttons switch
        {
            EButtonType.None => null,
            EButtonType.Close => CLocalization.SYS_KEY_TYPE.CloseButton,
            EButtonType.Yes or EButtonType.YesNo => CLocalization.SYS_KEY_TYPE.YesButton,
            _ => CLocalization.SYS_KEY_TYPE.OkButton,
        };
        CLocalization.SYS_KEY_TYPE? second = request.Buttons switch
        {
            EButtonType.OkCancel => CLocalization.SYS_KEY_TYPE.CancelButton,
            EButtonType.YesNo => CLocalization.SYS_KEY_TYPE.NoButton,
            _ => null,
        };
        if (request.Verb.Length > 0 && second != null)
        {
            second = CLocalization.SYS_KEY_TYPE.CancelButton; // beside a button such as "Disband", "No" would be unclear
        }
        string says = request.Verb.Length > 0 ? request.Verb : request.OkName;
        Caption(m_OkButton, second == null ? first : null, says);
        (UIButton agrees, UIButton declines) = Stays ? (m_NoButton, m_YesButton) : (m_YesButton, m_NoButton);
        Caption(agrees, second != null ? first : null, says);
        Caption(declines, second, request.CancelName);
        declines.Node.Index = 0; // declining is always on the left
        m_OkButton.Interactable = request.Buttons != EButtonType.TIME_OK;

        static void Caption(UIButton button, CLocalization.SYS_KEY_TYPE? key, string name)
        {
            button.Node.ActiveSelf = key != null;
            if (key is { } shown)
            {
                button.Node.GetBelow<Label>()!.Text = name.Length > 0 ? name : Sys(shown);
            }
        }
    }

    private void ShowCost(MessageValue request)
    {
        m_Cost.ActiveSelf = request.PropertyOrItem != 0;
        if (request.PropertyOrItem == 0)
        {
            return;
        }
        m_CostIcon.Sprite = request.IsItem
            ? CGameTable.ItemData.GetValue(request.PropertyOrItem) is { } item ? CSpriteAtlas.GetItemSprite(item.m_Icon_Img) : null
            : Propert.ItemIcon((EPropertType)request.PropertyOrItem);
        m_CostCount.Text = request.Count == 0 && !request.IsReward
            ? CLocalization.GetValue("Text_Free")
            : StringHelper.GroupSeparator(request.Count);
        m_CostCount.Color = Theme.Current.Color(request.Affordable ? "text.strong" : "bad");
        m_CostDesc.Text = request.IsReward ? CLocalization.GetValue("Text_MessageBox_Reward_Desc") : "";
    }

    private void Answer(EButtonResult result)
    {
        if (m_MessageValue is not { } request)
        {
            return;
        }
        if (result == EButtonResult.Ok && request.CheckCost && !request.Affordable)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_Buy_NotEnoughMaterial"));
            return;
        }
        Close();
        request.Result?.Invoke(result); // the caller may ask the next question at once
    }

    private void EndTime()
    {
        if (m_MessageValue?.Buttons == EButtonType.TIME_OK)
        {
            m_OkButton.Interactable = true;
        }
        else
        {
            Answer(EButtonResult.TimeClose);
        }
    }

    private sealed record MessageValue(string Message, EButtonType Buttons, Action<EButtonResult>? Result)
    {
        private const uint LastProperty = 100;

        public string Question { get; } = Split(Message).Question;
        public string Verb { get; } = Split(Message).Verb;

        public uint Id { get; set; }

        /// <summary>The window that was on top when the question was asked. It counts as the one that asked.</summary>
        public CUIWindow? Window { get; set; }
        public int Frame { get; set; }

        /// <summary>Checked while the question is open. Once it returns false, the question ends as cancelled.</summary>
        public Func<bool>? Reason { get; set; }
        public string Title { get; init; } = "";
        public string OkName { get; init; } = "";
        public string CancelName { get; init; } = "";

        /// <summary>The bright button leaves everything as it is. For questions that most players open by pressing a key once too often.</summary>
        public bool Stays { get; init; }
        public float Time { get; init; }

        /// <summary>Number of a currency, or of an item if it is above <see cref="LastProperty"/>.</summary>
        public uint PropertyOrItem { get; init; }
        public long Count { get; init; }
        public bool IsReward { get; init; }
        public bool CheckCost { get; init; }

        public bool IsItem => PropertyOrItem > LastProperty;

        public bool Affordable => IsReward || PropertyOrItem == 0 || Count <= 0 ||
            (IsItem ? !CGameTable.ItemData.IsKey(PropertyOrItem) || CNetData.s_Instance.GetItemTotleCount(PropertyOrItem) >= Count
                : CNetData.s_Instance.m_PropertyData.PropertyCheck((EPropertType)PropertyOrItem, Count));
    }
}
