namespace Tiv;

/// <summary>A goal, as its row in the list shows it.</summary>
internal sealed record Goal(uint Index, string Title, string Text,
    long Target, long Count, int State, IReadOnlyList<CGameTable.SRewardTypeItem> Rewards)
{
    public const int Ongoing = 2;
    public const int Done = 3;
    public const int Rewarded = 4;

    /// <summary>The journey that leads to the goal; 0 for none.</summary>
    public uint Warp { get; init; }

    /// <summary>True if this goal counts the other goals. It is listed above them.</summary>
    public bool IsSum { get; init; }

    /// <summary>True if nobody can reach the goal any more. It then earns nothing.</summary>
    public bool IsOver { get; init; }

    /// <summary>The text in place of the reward button until the goal is done. If empty, the usual text is shown.</summary>
    public string Note { get; init; } = "";

    /// <summary>Season points and the emblem's picture; 0 and empty for none.</summary>
    public int Score { get; init; }
    public string Emblem { get; init; } = "";

    public long Shown => State >= Done ? Target : Math.Min(Count, Target);
}

/// <summary>
/// A page of goals by category. Goals whose reward waits come first, those already rewarded last. Each page supplies its goals
/// and sends their requests.
/// </summary>
internal abstract class GoalView : CUIGroupView
{
    [Widget] private CUIListView m_UICategoryView = null!;
    [Widget] private Node m_Categories = null!;
    [Widget] private CUIListView m_UIMainView = null!;
    [Widget] private ScrollArea m_Rows = null!;
    [Widget] private Label m_LockText = null!;
    [Widget] protected Node m_Footer { get; set; } = null!;
    [Widget] protected Label TimeText { get; set; } = null!;
    [Widget] protected UIButton GuildPageBtn { get; set; } = null!;
    private int _category;
    private int _shown;

    /// <summary>True if the player has chosen the category. A new list from the server then doesn't change it.</summary>
    private bool _chosen;

    /// <summary>Finds the goal to which another window has led the player.</summary>
    private Predicate<Goal>? _wanted;

    protected static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>The red dot of its tab.</summary>
    protected abstract UISignal.ESignalType Dot { get; }
    protected abstract IReadOnlyCollection<int> Categories { get; }

    public override void Open()
    {
        base.Open();
        (_category, _chosen) = (Categories.FirstOrDefault(), false);
        if (_category == 0)
        {
            Ask();
        }
        Begin();
    }

    public void Choose(int category) => (_category, _wanted, _chosen) = (category, null, true);

    protected void Lead(int category, Predicate<Goal> wanted) => (_category, _shown, _wanted) = (category, 0, wanted);

    public abstract void Claim(uint goal);
    public virtual void Travel(uint goal) { }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(Net.NewsMissed, _ =>
        {
            if (Categories.Count > 0)
            {
                Ask(); // Open doesn't ask again once there is a list
            }
        });
    }

    protected abstract void Ask();
    protected abstract string NameOf(int category);

    /// <summary>The goals of a category. The page sorts them by state; goals of the same state keep this order.</summary>
    protected abstract IEnumerable<Goal> GoalsOf(int category);

    /// <summary>Why the page shows no goals; empty if it shows them.</summary>
    protected virtual string Refusal => "";

    /// <summary>Called once the list has come: selects the first category in which a reward waits.</summary>
    protected void Begin()
    {
        int waiting = _wanted == null && !_chosen ? Categories.FirstOrDefault(Waits) : 0;
        _category = waiting != 0 ? waiting : _category != 0 ? _category : Categories.FirstOrDefault();
        Mark();
    }

    /// <summary>Switches the red dot of the tab, which is on while a reward waits.</summary>
    protected void Mark() => UISignal.SetSignal(Dot, Refusal.Length == 0 && Categories.Any(Waits));

    protected override void OnDraw()
    {
        string refusal = Refusal;
        IReadOnlyCollection<int> categories = Categories;
        m_LockText.Text = refusal;
        m_Categories.ActiveSelf = refusal.Length == 0 && categories.Count > 1;
        m_UICategoryView.ReleaseAllObject();
        m_UIMainView.ReleaseAllObject();
        if (refusal.Length > 0)
        {
            return;
        }
        foreach (int category in categories)
        {
            m_UICategoryView.AddObject<GoalCategory>().Show(category, NameOf(category), category == _category, Waits(category));
        }
        Goal[] goals = [.. GoalsOf(_category)
            .OrderBy(static goal => (!goal.IsSum, goal.State switch { Goal.Done => 0, Goal.Rewarded => 2, _ => 1 }))];
        foreach (Goal goal in goals)
        {
            m_UIMainView.AddObject<GoalSlot>().Show(goal, _wanted?.Invoke(goal) == true);
        }
        if (_shown != _category && goals.Length > 0)
        {
            _shown = _category;
            int at = _wanted == null ? 0 : Math.Max(0, Array.FindIndex(goals, _wanted)); // the goals whose reward waits stand at the top
            m_Rows.Place = new Vector2(0, 1 - (float)at / Math.Max(1, goals.Length - 1));
        }
    }

    /// <summary>Shows for a moment that a reward was collected.</summary>
    protected void OnClaimed()
    {
        Mark();
        CUIAchieveCompletePopup.ShowAnew();
    }

    private bool Waits(int category) => GoalsOf(category).Any(static goal => goal is { State: Goal.Done, IsOver: false });
}

/// <summary>A button that chooses a category of goals.</summary>
internal sealed class GoalCategory : CUIBase
{
    [Widget] private UIButton m_Touch = null!;
    [Widget] private Node m_Selected = null!;
    [Widget] private Label m_Text = null!;
    [Widget] private Node m_AlarmImg = null!;
    private int _category;

    public void Show(int category, string name, bool selected, bool waits)
    {
        _category = category;
        m_Text.Text = name;
        (m_Selected.ActiveSelf, m_AlarmImg.ActiveSelf) = (selected, waits);
    }

    protected override void OnCreate() => m_Touch.Clicked.Add(() => Node.GetAbove<GoalView>()!.Choose(_category));
}

/// <summary>A goal, how far it is, and what it earns.</summary>
internal sealed class GoalSlot : CUIBase
{
    [Widget] private Label TitleText = null!;
    [Widget] private Label Text = null!;
    [Widget] private UIBarLong Slider = null!;
    [Widget] private UIButton BtnReward = null!;
    [Widget] private UIButton BtnWarp = null!;
    [Widget] private Node StampImg = null!;
    [Widget] private Label StateText = null!;
    [Widget] private Node m_Badge = null!;
    [Widget] private Picture imageTier = null!;
    [Widget] private Label textScore = null!;
    [Widget] private CUIListView m_RewardView = null!;
    [Widget] private Node m_Highlight = null!;
    private uint _goal;

    public void Show(Goal goal, bool wanted)
    {
        m_Highlight.ActiveSelf = wanted;
        _goal = goal.Index;
        TitleText.Text = goal.Title;
        Text.Text = goal.Text;
        Slider.Init(goal.Target, goal.Shown);
        BtnReward.Node.ActiveSelf = goal is { State: Goal.Done, IsOver: false };
        StampImg.ActiveSelf = goal.State == Goal.Rewarded;
        BtnWarp.Node.ActiveSelf = goal is { State: Goal.Ongoing, Warp: not 0 };
        StateText.Node.ActiveSelf = goal is { State: Goal.Ongoing, Warp: 0 };
        StateText.Text = goal.Note.Length > 0 ? goal.Note : CLocalization.GetValue("Text_PetSort_Ing");
        m_Badge.ActiveSelf = goal.Score > 0 || goal.Emblem.Length > 0;
        imageTier.Sprite = CSpriteAtlas.GetItemSprite(goal.Emblem.Length > 0 ? goal.Emblem : "UI_SeasonPoints");
        textScore.Text = goal.Score > 0 ? $"{goal.Score}" : "";
        m_Badge.Get<HintArea>()!.Hint = goal.Score > 0 ? "Hint_SeasonPoints" : "";
        m_RewardView.ReleaseAllObject();
        foreach (CGameTable.SRewardTypeItem reward in goal.Rewards)
        {
            m_RewardView.AddObject<CUIRewardSlot>().AchieveReward(reward);
        }
    }

    protected override void OnCreate()
    {
        BtnReward.Clicked.Add(() => Node.GetAbove<GoalView>()!.Claim(_goal));
        BtnWarp.Clicked.Add(() => Node.GetAbove<GoalView>()!.Travel(_goal));
    }
}

/// <summary>Says that a reward was collected, and closes by itself.</summary>
[Window(UI_UID.AchieveRewardPopup, "UI/RewardPopup_NoItem", Layer.TopPopup)]
internal sealed class CUIAchieveCompletePopup : CUIPopup
{
    private const float Time = 2;

    [Widget] private RewardSlot m_reward = null!;

    public CUIAchieveCompletePopup() => m_blUseEscape = m_blCloseDestroy = false;

    /// <summary>Shows the popup anew, even if an earlier one is still open.</summary>
    public static void ShowAnew() => ShowAnew(default, Vector2.Zero);

    /// <param name="reward">The reward to show in the popup, if any.</param>
    /// <param name="place">The popup's distance from the middle of the screen.</param>
    public static void ShowAnew(CGameTable.SDungeonReward_DataItem reward, Vector2 place)
    {
        CUIManager.s_Instance.CloseWindow(UI_UID.AchieveRewardPopup);
        if (CUIManager.s_Instance.OpenWindow<CUIAchieveCompletePopup>() is { } popup)
        {
            popup.m_reward.ShowOrHide(reward);
            popup.Node.Get<UIBox>()!.Slide(place);
            popup.CancelCalls(popup.Close);
            popup.CallAfter(Time, popup.Close);
        }
    }
}
