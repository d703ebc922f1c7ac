namespace Tiv;

/// <summary>A piece of the puzzle.</summary>
internal sealed class PuzzleItem : CUIBase
{
    private const float SlideTime = 0.25f;
    private const float Seam = 2;

    [Widget] private TexturePicture image = null!;
    [Widget] private UIButton button = null!;
    private Vector2 _at;
    private Tween? _slide;

    public int Index { get; private set; }
    public Action<PuzzleItem>? Callback { get; set; }

    public void SetData(Texture picture, int index, int side)
    {
        Index = index;
        image.Texture = picture;
        image.Part = (Corner(index, side), new Vector2(1f / side));
    }

    public void Put(int place, int side, bool slides)
    {
        if (_slide != null)
        {
            Destroy(_slide);
        }
        Vector2 from = _at;
        Vector2 to = Corner(place, side);
        if (slides)
        {
            _slide = Tween.Run(Node, SlideTime, Ease.Out, share => Stand(Vector2.Lerp(from, to, share), side), realTime: true);
        }
        else
        {
            Stand(to, side);
        }
    }

    protected override void OnCreate()
    {
        Node.Get<UIBox>()!.ExtraSize = new Vector2(-Seam);
        button.Clicked.Add(() => Callback?.Invoke(this));
    }

    /// <summary>The upper left corner of a place, from 0 to 1.</summary>
    private static Vector2 Corner(int place, int side) => new Vector2(place % side, place / side) / side;

    private void Stand(Vector2 corner, int side)
    {
        _at = corner;
        Node.Get<UIBox>()!.SetAnchors(new Vector2(corner.X, 1 - corner.Y - 1f / side), new Vector2(corner.X + 1f / side, 1 - corner.Y));
    }
}
