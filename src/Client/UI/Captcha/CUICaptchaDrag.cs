namespace Tiv;

/// <summary>A piece cut out of the picture. Once it lies in its hole, it can't be moved any more.</summary>
internal sealed class CUICaptchaDrag : DragHandle
{
    [Widget] private TexturePicture m_PieceImage = null!;
    [Widget] private Node m_Piece_Empty_Eff = null!;
    private bool m_blSuccess;

    public bool IsPlaced => m_blSuccess;

    protected override bool CanDrag => !m_blSuccess;
    private CUICaptchaPopup Puzzle => Node.GetAbove<CUICaptchaPopup>()!;

    /// <summary>Shows the part of the picture that is missing in the hole. Its lower left corner lies at <paramref name="position"/>.</summary>
    public void SetPieceImage(Texture? picture, Vector2 position, Vector2 size, Vector2 whole)
    {
        m_PieceImage.Texture = picture;
        m_PieceImage.Part = (new Vector2(position.X, whole.Y - position.Y - size.Y) / whole, size / whole);
        (Handle.Wide, Handle.High) = (Length.Of(size.X), Length.Of(size.Y));
        m_blSuccess = false;
    }

    public Vector2 GetAnchoredPosition() => Handle.Offset;

    public void SetAnchoredPosition(Vector2 position)
    {
        Handle.Slide(position);
        m_blSuccess = true;
    }

    public void SetGlow(bool on) => m_Piece_Empty_Eff.ActiveSelf = on;

    protected override void Begin() => Puzzle.DragStart(NAME);
    protected override void GiveUp() => Puzzle.DragEnd();
    protected override bool Drop() => Puzzle is { IsVisible: true } puzzle && puzzle.CheckSuccess(NAME);
}
