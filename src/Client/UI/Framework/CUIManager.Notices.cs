namespace Tiv;

/// <summary>Shows notices that disappear by themselves. <see cref="Turns"/> decides when each is shown, this class where.</summary>
internal sealed partial class CUIManager
{
    private bool _goesOn;
    private float _lift;

    /// <summary>What occupies the player now, in windows and in the world. <see cref="Turns.Held"/> adds the notices on screen.</summary>
    public Busy Held
    {
        get
        {
            Busy held = If(SeesFall, Busy.Fall)
                | If(CMainCamera.FightsGreat, Busy.GreatFight)
                | If(CMapManager.Rules.IsForFights, Busy.Arena)
                | If(CMapManager.Rules.IsWar, Busy.War)
                | If(CActorMyPlayer.HasInstance && !CActorMyPlayer.s_Instance.IsAlive, Busy.Fallen)
                | If(m_UIMainHUD is { IsArriving: true }, Busy.Arrival)
                | If(m_Lesson.IsTold, Busy.Lesson)
                | If(m_Lesson.TakesTop, Busy.Top)
                | If(_questRewards.Count > 0, Busy.Gain)
                | If(CMessageBox.isVisible, Busy.Cover)
                | If(IsWatchingScenes, Busy.Scene)
                | If(MenuEntries.IsBeginning, Busy.Beginning);
            foreach (CUIWindow window in m_dicWindow.Values)
            {
                held |= window.Holds is not Busy.Nothing and var more && window.IsVisible ? more : Busy.Nothing;
            }
            return held | If(IsAnyWindowOpen && (held & Busy.Talk) == 0, Busy.Page);

            static Busy If(bool holds, Busy what) => holds ? what : Busy.Nothing;
        }
    }

    /// <summary>A window covers the middle of the screen. This includes boxes that don't count as open windows, such as the one after a fall.</summary>
    public bool IsCovered => (Held & (Busy.Page | Busy.Talk | Busy.Cover | Busy.Menu)) != 0;

    /// <summary>A character of the world is talking to the player.</summary>
    public bool IsTalking => IsVisible(UI_UID.QuestDialogue);

    /// <summary>Scenes of the story are shown in the world, and nothing may lie over them.</summary>
    public bool IsWatchingScenes => CUIResources.s_Instance.MovieManager.ShowsScenes;

    /// <summary>The dialogue shows a hint that no character speaks.</summary>
    public bool IsHinting => GetWindow<CUIQuestDialogue>() is { IsVisible: true, HasSpeaker: false };

    /// <summary>A quest's reward is on screen, or will be shown next.</summary>
    public bool IsRewarding => (Held & Busy.Gain) != 0;

    /// <summary>The news that a boss has fallen is on screen, or will be in a moment.</summary>
    public bool IsTellingEnd => (Turns.Held & Busy.End) != 0;

    /// <summary>The player doesn't want to wait: a talk or a journey may now begin although large notices are on screen.</summary>
    public void GoOn() => _goesOn = IsTellingGreat;

    /// <summary>Queues a notice until it is its turn.</summary>
    /// <param name="tell">Fills the notice with its text.</param>
    /// <param name="stillTrue">Returns false once the news is out of date: it is dropped then.</param>
    public void Tell<T>(NewsKind kind, Action<T> tell, Func<bool>? stillTrue = null) where T : CUIPassingNotice =>
        Turns.Add(new Notice<T>(this, kind, tell, stillTrue));

    /// <summary>A large notice is on screen, or will be next.</summary>
    private static bool IsTellingGreat =>
        Turns.Held is var held && (held & (Busy.Great | Busy.Fall)) != 0 && (held & (Busy.Page | Busy.Cover | Busy.Menu)) == 0;

    private static bool SeesFall => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.SeesFall;

    /// <summary>Moves the small notices at the edge up, so that they don't reach the card that offers new equipment.</summary>
    private void KeepEdgeAboveOffer()
    {
        UIBox edge = m_NoticeEdge.Get<UIBox>()!;
        float bottom = edge.Node.Position.Y + edge.Min.Y - _lift;
        Vector2 usual = edge.Offset - new Vector2(0, _lift);
        _lift = m_UIMainHUD?.Offer is { } offer ? Math.Max(0, offer.Node.Position.Y + offer.Max.Y - bottom) : 0;
        edge.Slide(usual + new Vector2(0, _lift));
    }

    private void PlaceNotices()
    {
        KeepEdgeAboveOffer();
        _goesOn &= IsTellingGreat;
    }

    /// <summary>A notice that is shown by a window.</summary>
    private sealed class Notice<T>(CUIManager windows, NewsKind kind, Action<T> tell, Func<bool>? stillTrue)
        : Word(kind, stillTrue) where T : CUIPassingNotice
    {
        private T? _notice;

        public override bool IsPast => windows == null || base.IsPast;
        public override bool IsTold => Own is { IsVisible: true };

        /// <summary>The window, or null if it shows another notice by now.</summary>
        private T? Own => _notice.Alive() is { } notice && notice.Word == this ? notice : null;

        public override void Say()
        {
            if (Own is { } back)
            {
                back.ACTIVE = true;
            }
            else if (windows.GetCreateWindow<T>() is { } notice)
            {
                (_notice, notice.Word) = (notice, this);
                tell(notice);
            }
        }

        public override bool MakeWay() => Own?.MakeWay() != false;
        public override void End() => Own?.Close();
        public override bool Shares(Word other) => other is Notice<T>;
    }
}
