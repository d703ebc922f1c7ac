namespace Tiv;

/// <summary>Shows gained experience, gold and coins after a kill as rising numbers. Each kind has its own column, which starts only one number at a time.</summary>
[Window(UI_UID.RewardFX, "UI/UI_FX_EXGold", Layer.Display)]
internal sealed class CUIRewardFX : CUIWindow
{
    public const float m_fPrintIntervalTime = 0.3f;

    private readonly Queue<long> m_queExp = [];
    private readonly Queue<long> m_queGold = [];
    private readonly Queue<long> m_queWorldCoin = [];
    private readonly Queue<long> m_queSeasonCoin = [];

    [Widget] private CUIListView m_trExpContent = null!;
    [Widget] private CUIListView m_trGoldContent = null!;
    [Widget] private CUIListView m_trWorldCoinContent = null!;
    [Widget] private CUIListView m_trSeasonCoinContent = null!;

    public CUIRewardFX() => m_blUseEscape = m_blCloseDestroy = false;

    /// <summary>Some numbers haven't been shown yet.</summary>
    public bool IsCounting => m_queExp.Count + m_queGold.Count + m_queWorldCoin.Count + m_queSeasonCoin.Count > 0;

    public void SetReward(EPropertType type, long amount)
    {
        Queue<long>? waiting = type switch
        {
            EPropertType.EXP => m_queExp,
            EPropertType.GOLD => m_queGold,
            EPropertType.WORLD_COIN => m_queWorldCoin,
            EPropertType.SEASON_COIN => m_queSeasonCoin,
            _ => null,
        };
        waiting?.Enqueue(amount);
        if (CUIManager.s_Instance.m_UIMainHUD is { } display)
        {
            // above the quick slots, of which there may be two rows
            Node.Get<UIBox>()!.Offset = new Vector2(0, display.UIQuickSlotManager.Node.Get<UIBox>()!.Size.Y);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        Open();
        CallAfter(0, PrintAll, every: m_fPrintIntervalTime);
    }

    private void PrintAll()
    {
        if (!Turns.MaySay(NewsKind.Gain))
        {
            return; // other news would cover the numbers
        }
        Print(m_queExp, m_trExpContent);
        Print(m_queGold, m_trGoldContent);
        Print(m_queWorldCoin, m_trWorldCoinContent);
        Print(m_queSeasonCoin, m_trSeasonCoinContent);
    }

    private static void Print(Queue<long> waiting, CUIListView column)
    {
        if (!CUIManager.ShowRewardFX)
        {
            waiting.Clear();
        }
        else if (waiting.TryDequeue(out long amount))
        {
            column.AddObject<CUIRewardFXObject>().Rise(amount, column);
        }
    }
}

/// <summary>One rising number.</summary>
internal sealed class CUIRewardFXObject : CUIBase
{
    public const float Life = 1.2f;
    private const float LineHeight = 28;

    /// <summary>Units a second. Each number has left its line when the next one appears there.</summary>
    private const float Speed = LineHeight / CUIRewardFX.m_fPrintIntervalTime;
    private const float Fade = 0.3f;

    [Widget] private Label txtCount = null!;
    private CUIListView? _column;
    private float _age;

    /// <summary>Distance that the number will still rise.</summary>
    public float Ahead => Speed * Math.Max(0, Life - _age);

    public void Rise(long amount, CUIListView column)
    {
        txtCount.Text = StringHelper.GroupSeparator(amount);
        (_column, _age) = (column, 0);
        Place();
    }

    protected override void OnFrame()
    {
        if (_age == 0)
        {
            ScreenRoom.Renew();
        }
        _age += Clock.Delta;
        Place();
        if (_age >= Life || !CUIManager.ShowRewardFX) // also removed when a window opens that the number would cover
        {
            _column?.ReleaseObject(Node);
        }
    }

    private void Place()
    {
        Node.Get<UIBox>()!.Slide(new Vector2(0, Speed * Math.Min(_age, Life)));
        Node.Get<UIGroup>()!.Alpha = Math.Clamp(Math.Min(_age, Life - _age) / Fade, 0, 1);
    }
}
