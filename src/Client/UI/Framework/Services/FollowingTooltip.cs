namespace Tiv;

/// <summary>A hint beside something on the screen. It goes when that moves away or is hidden, and with the next touch.</summary>
internal abstract class FollowingTooltip : CUIBase
{
    private const float Gap = 15;
    private const float Edge = 8;

    [Widget] private Node m_goMainObject = null!;
    private Vector2 m_vLastPosition;

    protected UIBox? m_trTarget { get; private set; }

    /// <summary>Above it, or below.</summary>
    protected void Follow(UIBox target, bool above)
    {
        m_goMainObject.ActiveSelf = false; // until it is certain that the target stays
        ACTIVE = true;
        (m_trTarget, m_vLastPosition) = (target, PlaceOf(target));
        if (target.Node.GetAbove<CUIItemInfoBottomButton>() is { } ways)
        {
            Stand(ways.Node.Get<UIBox>()!, above: false); // above them stands what the thing is
        }
        else
        {
            Stand(target, above);
        }
    }

    /// <summary>The target still shows what the hint is about.</summary>
    protected virtual bool StillMeant() => true;

    protected override void OnLateFrame()
    {
        if (m_trTarget == null || !m_trTarget.Node.Active || Vector2.Distance(m_vLastPosition, PlaceOf(m_trTarget)) > 1 || !StillMeant()
            || Input.Events.Any(static happened => happened.Kind == InputKind.TouchDown))
        {
            ACTIVE = false;
        }
        else if (!m_goMainObject.ActiveSelf)
        {
            m_goMainObject.ActiveSelf = true;
            Node.Get<UIBox>()!.LayoutNow();
            KeepBelowEdge();
            KeepInside();
            ACTIVE = !CUIResources.HasInstance || !CUIResources.s_Instance.Notice.Answers(Node.Get<UIBox>()!); // what was pressed has an answer there
        }
    }

    protected override void OnHidden() => m_trTarget = null;

    private void Stand(UIBox beside, bool above)
    {
        UIBox box = Node.Get<UIBox>()!;
        box.Pivot = new Vector2(0.5f, above ? 0 : 1);
        box.Offset = new Vector2(m_vLastPosition.X, PlaceOf(beside).Y + ((beside.Size.Y / 2 + Gap) * (above ? 1 : -1)));
    }

    /// <summary>The middle of a box in the layer of the hints.</summary>
    private Vector2 PlaceOf(UIBox target)
    {
        Node.Parent!.Get<UIBox>()!.ToLocal(target.ScreenMiddle, out Vector2 middle);
        return middle;
    }

    /// <summary>Above the first row of a list stand its tabs, and above the uppermost signs the window ends: there it goes below.</summary>
    private void KeepBelowEdge()
    {
        UIBox box = Node.Get<UIBox>()!;
        float top = Node.Parent!.Get<UIBox>()!.Size.Y / 2;
        if (m_trTarget!.Node.GetAbove<ScrollArea>() is { } list && list.Node.Get<UIBox>() is { } frame)
        {
            top = Math.Min(top, PlaceOf(frame).Y + frame.Size.Y / 2);
        }
        if (box.Pivot.Y == 0 && box.Offset.Y + box.Size.Y > top)
        {
            Stand(m_trTarget, above: false);
        }
    }

    private void KeepInside()
    {
        UIBox box = Node.Get<UIBox>()!;
        float room = (Node.Parent!.Get<UIBox>()!.Size.X - box.Size.X) / 2 - Edge;
        box.Offset = box.Offset with { X = Math.Clamp(box.Offset.X, -Math.Max(0, room), Math.Max(0, room)) };
    }
}

/// <summary>What a thing is called.</summary>
internal sealed class CUIItemNameTooltip : FollowingTooltip
{
    private const float Shown = 3;

    [Widget] private Label m_ItemNameText = null!;
    private Sprite? m_lastSprite;
    private double _until;

    public void SetTarget(string text, UIBox target, bool above)
    {
        if (IsWrittenBeside(text, target))
        {
            ACTIVE = false; // it would lie over the words that it repeats
            return;
        }
        m_ItemNameText.Text = text;
        m_lastSprite = Sign(target);
        _until = Clock.RealNow + Shown;
        Follow(target, above);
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
        return around.ActiveBelow<Label>().Exists(label => label.Text.Contains(text, StringComparison.Ordinal) && Vector2.Distance(label.Box.ScreenMiddle, target.ScreenMiddle) < Near);
    }

    /// <summary>Nobody asks about it any more.</summary>
    public void Leave(UIBox target) => ACTIVE &= !ReferenceEquals(m_trTarget, target);

    protected override bool StillMeant() => Clock.RealNow < _until && ReferenceEquals(Sign(m_trTarget!), m_lastSprite);

    /// <summary>The look of a button only says what the pointer does.</summary>
    private static Sprite? Sign(UIBox target) => target.Node.Get<Control>() == null ? target.Node.Get<Picture>()?.Sprite : null;
}

/// <summary>What a buff does.</summary>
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
            Follow(icon, above: true);
        }
    }

    protected override bool StillMeant() => !CUIManager.s_Instance.IsVisible(UI_UID.QuestAgreePopup) && !CUIManager.s_Instance.IsVisible(UI_UID.QuestCompletePopup);
}
