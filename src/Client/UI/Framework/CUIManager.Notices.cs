namespace Tiv;

/// <summary>Notices that pass by themselves. <see cref="Turns"/> says when, this where.</summary>
internal sealed partial class CUIManager
{
    private bool _goesOn;
    private float _lift;

    /// <summary>What the windows and the world hold the player with; <see cref="Turns.Held"/> knows the news, too.</summary>
    public Held Held
    {
        get
        {
            Held held = If(SeesFall, Held.Fall) | If(CMainCamera.FightsGreat, Held.GreatFight) | If(CMapManager.IsForFights, Held.Arena)
                | If(CActorMyPlayer.HasInstance && !CActorMyPlayer.s_Instance.IsAlive, Held.Fallen) | If(m_UIMainHUD is { IsArriving: true }, Held.Arrival)
                | If(m_Lesson.IsTold, Held.Lesson) | If(m_Lesson.TakesTop, Held.Top) | If(_questRewards.Count > 0, Held.Gain) | If(CMessageBox.isVisible, Held.Cover)
                | If(MenuEntries.IsBeginning, Held.Beginning);
            foreach (CUIWindow window in m_dicWindow.Values)
            {
                held |= window.Holds is not Held.Nothing and var more && window.IsVisible ? more : Held.Nothing;
            }
            return held | If(IsAnyWindowOpen && (held & Held.Talk) == 0, Held.Page);

            static Held If(bool holds, Held what) => holds ? what : Held.Nothing;
        }
    }

    /// <summary>Something lies where news are told, if only a fall, which isn't counted among the open windows.</summary>
    public bool IsCovered => (Held & (Held.Page | Held.Talk | Held.Cover | Held.Menu)) != 0;

    /// <summary>Great news have room above the words, and would come too late if they waited for the end.</summary>
    public bool IsTalking => IsVisible(UI_UID.QuestDialogue);

    /// <summary>A hint is read, which nobody speaks.</summary>
    public bool IsHinting => GetWindow<CUIQuestDialogue>() is { IsVisible: true, HasSpeaker: false };

    /// <summary>It lies there, or comes next.</summary>
    public bool IsRewarding => (Held & Held.Gain) != 0;

    /// <summary>The end of a great creature is told, or will be in a moment.</summary>
    public bool IsTellingEnd => (Turns.Held & Held.End) != 0;

    /// <summary>The player presses on: a talk or a journey waits for no great news then.</summary>
    public void GoOn() => _goesOn = IsTellingGreat;

    /// <summary>Has the notice say something as soon as it is its turn.</summary>
    /// <param name="tell">Opens it.</param>
    /// <param name="stillTrue">For what may be over before that: then it isn't said any more.</param>
    public void Tell<T>(Kind kind, Action<T> tell, Func<bool>? stillTrue = null) where T : CUIPassingNotice => Turns.Add(new Notice<T>(this, kind, tell, stillTrue));

    /// <summary>Great news are read just now, or come next.</summary>
    private static bool IsTellingGreat => Turns.Held is var held && (held & (Held.Great | Held.Fall)) != 0 && (held & (Held.Page | Held.Cover | Held.Menu)) == 0;

    private static bool SeesFall => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.SeesFall;

    /// <summary>Small news grow downwards, towards the card that offers something to put on.</summary>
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

    /// <summary>Told by a window, which goes with the manager that has made it.</summary>
    private sealed class Notice<T>(CUIManager windows, Kind kind, Action<T> tell, Func<bool>? stillTrue) : Word(kind, stillTrue) where T : CUIPassingNotice
    {
        private T? _notice;

        public override bool IsPast => windows == null || base.IsPast;
        public override bool IsTold => Own is { IsVisible: true };

        /// <summary>Unless it tells something newer by now.</summary>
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
