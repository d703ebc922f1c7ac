namespace Tiv;

/// <summary>What a row tells of a goal.</summary>
internal sealed record Goal(uint Index, string Title, string Text, long Target, long Count, int State, IReadOnlyList<CGameTable.SRewardTypeItem> Rewards)
{
    public const int Ongoing = 2;
    public const int Done = 3;
    public const int Rewarded = 4;

    /// <summary>The way there; 0 for none.</summary>
    public uint Warp { get; init; }

    /// <summary>It counts the others and stands above them.</summary>
    public bool IsSum { get; init; }

    /// <summary>Nobody can reach it any more, and it earns nothing.</summary>
    public bool IsOver { get; init; }

    /// <summary>What stands where the reward will be; the usual words when it is empty.</summary>
    public string Note { get; init; } = "";

    /// <summary>Points and the sign that it stands for; 0 and empty for none.</summary>
    public int Score { get; init; }
    public string Emblem { get; init; } = "";

    public long Shown => State >= Done ? Target : Math.Min(Count, Target);
}

/// <summary>
/// Goals by category: first those whose reward waits, last those that are over. What they are and what is sent for them, each
/// page knows itself.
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

    /// <summary>By the player: a list that comes anew leaves the category alone.</summary>
    private bool _chosen;

    /// <summary>One that somebody was sent here for.</summary>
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
        this.Hear(Net.NewsMissed, () =>
        {
            if (Categories.Count > 0)
            {
                Ask(); // it asks only once by itself
            }
        });
    }

    protected abstract void Ask();
    protected abstract string NameOf(int category);

    /// <summary>In the order of those that are alike.</summary>
    protected abstract IEnumerable<Goal> GoalsOf(int category);

    /// <summary>Why there is nothing to do here; empty when there is.</summary>
    protected virtual string Refusal => "";

    /// <summary>The list is there: a category with a reward is shown first.</summary>
    protected void Begin()
    {
        int waiting = _wanted == null && !_chosen ? Categories.FirstOrDefault(Waits) : 0;
        _category = waiting != 0 ? waiting : _category != 0 ? _category : Categories.FirstOrDefault();
        Mark();
    }

    /// <summary>Something may wait here, or no longer.</summary>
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
        Goal[] goals = [.. GoalsOf(_category).OrderBy(static goal => (!goal.IsSum, goal.State switch { Goal.Done => 0, Goal.Rewarded => 2, _ => 1 }))];
        foreach (Goal goal in goals)
        {
            m_UIMainView.AddObject<GoalSlot>().Show(goal, _wanted?.Invoke(goal) == true);
        }
        if (_shown != _category && goals.Length > 0)
        {
            _shown = _category;
            int at = _wanted == null ? 0 : Math.Max(0, Array.FindIndex(goals, _wanted)); // what can be collected stands first
            m_Rows.Place = new Vector2(0, 1 - (float)at / Math.Max(1, goals.Length - 1));
        }
    }

    /// <summary>Says so for a moment.</summary>
    protected void OnClaimed()
    {
        Mark();
        CUIAchieveCompletePopup.ShowAnew();
    }

    private bool Waits(int category) => GoalsOf(category).Any(static goal => goal is { State: Goal.Done, IsOver: false });
}

/// <summary>A choice of goals.</summary>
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

/// <summary>A reward has been taken. It goes by itself.</summary>
[Window(UI_UID.AchieveRewardPopup, "UI/RewardPopup_NoItem", Layer.TopPopup)]
internal sealed class CUIAchieveCompletePopup : CUIPopup
{
    private const float Time = 2;

    [Widget] private RewardSlot m_reward = null!;

    public CUIAchieveCompletePopup() => m_blUseEscape = m_blCloseDestroy = false;

    /// <summary>Also while an earlier one still shows.</summary>
    public static void ShowAnew() => ShowAnew(default, Vector2.Zero);

    /// <param name="reward">What it was, where that has no place of its own.</param>
    /// <param name="place">From the middle.</param>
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
