namespace Tiv;

/// <summary>A hint beside a part of the screen. It disappears when that part moves or is hidden, and with the next touch.</summary>
internal abstract class FollowingTooltip : CUIBase
{
    private static readonly Vector2 s_gap = new(8);

    private readonly Claim _claim = new() { Weight = ScreenRoom.Said, Always = true, Places = Claim.Beside };
    private Vector2 m_vLastPosition;
    private bool _isNew;

    protected UIBox? m_trTarget { get; private set; }

    /// <summary>Finds a place beside the part. Called after all more important texts have their places.</summary>
    public void Place()
    {
        if (!ACTIVE)
        {
            return;
        }
        if (m_trTarget == null || !m_trTarget.Node.Active || Vector2.Distance(m_vLastPosition, m_trTarget.ScreenMiddle) > 1 || !StillMeant()
            || Input.Events.Any(static happened => happened.Kind == InputKind.TouchDown))
        {
            ACTIVE = false;
            return;
        }
        UIBox box = Node.Get<UIBox>()!;
        if (_isNew)
        {
            _isNew = false;
            box.LayoutNow(); // its size is needed to find a place
        }
        (Vector2 from, Vector2 to) = ScreenRoom.PlaceOf(m_trTarget);
        (_claim.Means, _claim.Size) = ((from - s_gap, to + s_gap), box.Size);
        _claim.Stand(box);
    }

    protected void Follow(UIBox target)
    {
        ACTIVE = true;
        m_trTarget = target;
        m_vLastPosition = target.ScreenMiddle;
        _isNew = true;
        _claim.Forget();
    }

    /// <summary>Whether the part still shows what the hint is about.</summary>
    protected virtual bool StillMeant() => true;

    protected override void OnHidden() => m_trTarget = null;
}

/// <summary>A hint with the name of a thing.</summary>
internal sealed class CUIItemNameTooltip : FollowingTooltip
{
    private const float Shown = 3;

    [Widget] private Label m_ItemNameText = null!;
    private Sprite? m_lastSprite;
    private double _until;

    public void SetTarget(string text, UIBox target)
    {
        if (IsWrittenBeside(text, target))
        {
            ACTIVE = false; // the hint would cover the same words beside the target
            return;
        }
        m_ItemNameText.Text = text;
        m_lastSprite = Sign(target);
        _until = Clock.RealNow + Shown;
        Follow(target);
    }

    private static bool IsWrittenBeside(string text, UIBox target)
    {
        const int Levels = 5;
        const float Near = 100;
        Node around = target.Node;
        for (int level = 0; level < Levels && around.Parent is { } above; level++)
        {
            around = above;
        }
        return around.ActiveBelow<Label>().Exists(label => label.Text.Contains(text, StringComparison.Ordinal)
            && Vector2.Distance(label.Box.ScreenMiddle, target.ScreenMiddle) < Near);
    }

    /// <summary>Hides the hint if it is about this part.</summary>
    public void Leave(UIBox target) => ACTIVE &= !ReferenceEquals(m_trTarget, target);

    protected override bool StillMeant() => Clock.RealNow < _until && ReferenceEquals(Sign(m_trTarget!), m_lastSprite);

    /// <summary>The picture that the hint explains. Null for buttons, whose pictures only change with the pointer.</summary>
    private static Sprite? Sign(UIBox target) => target.Node.Get<Control>() == null ? target.Node.Get<Picture>()?.Sprite : null;
}

/// <summary>A hint that says what a buff does.</summary>
internal sealed class CUIBuffTooltip : FollowingTooltip
{
    [Widget] private Label m_TopObject = null!;
    [Widget] private Label m_SlotObject = null!;

    public void SetTarget(UIBox icon, uint buff)
    {
        ACTIVE = false;
        if (!CGameTable.BuffData.TryGet(buff, out var row))
        {
            return;
        }
        List<uint> effects = [.. row.Effect_Id.Where(static effect => effect != 0)];
        if (effects.Count > 0)
        {
            m_TopObject.Text = row.Name;
            m_SlotObject.Text = CGameUtility.EffectListtoString(effects, "\n");
            Follow(icon);
        }
    }

    protected override bool StillMeant() =>
        !CUIManager.s_Instance.IsVisible(UI_UID.QuestAgreePopup) && !CUIManager.s_Instance.IsVisible(UI_UID.QuestCompletePopup);
}
