namespace Tiv;

/// <summary>Large words about the hero. They find their place as all words do, and are no reason for others to keep away before that.</summary>
internal abstract class CUIGreatNotice : CUIPassingNotice
{
    /// <summary>From the upper edge, above the hero's head.</summary>
    private const float Usual = 150;

    private static readonly Vector2[] s_downwards = Claim.Around(-1);
    private readonly Claim _claim = new() { Weight = ScreenRoom.Said, Always = true, Places = s_downwards };

    /// <summary>The one that is told; there is never another beside it.</summary>
    public static CUIGreatNotice? Told { get; private set; }

    public void Place()
    {
        UIBox box = Node.Get<UIBox>()!;
        var usual = new Vector2(0, ScreenRoom.Height - Usual);
        (_claim.Means, _claim.Size) = ((usual, usual), box.Size);
        _claim.Choose();
        _claim.Carry(box);
        if (!_claim.HasRoom)
        {
            Node.Get<UIGroup>()!.Alpha = 0;
        }
    }

    protected override void OnShown()
    {
        Told = this;
        _claim.Forget();
    }

    protected override void OnHidden() => Told = ReferenceEquals(Told, this) ? null : Told;
}
