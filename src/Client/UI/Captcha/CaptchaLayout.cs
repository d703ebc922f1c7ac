namespace Tiv;

/// <summary>Where a picture has its holes, and where the pieces lie that were cut out. All pieces are of one size.</summary>
internal sealed record CaptchaLayout(Vector2 Size, List<(Vector2 Hole, Vector2 Piece)> Pieces)
{
    private const int MinSide = 100;
    private const int MaxSide = 120;
    private const int Edge = 10;
    private const int OwnMargin = 10;
    private const int Margin = 20;
    private const int Tries = 200;
    private const int Layouts = 20;

    /// <summary>
    /// Draws several layouts and takes the fullest: badly placed pieces can leave no room for the others. There are fewer pieces
    /// if the picture is too small.
    /// </summary>
    public static CaptchaLayout Draw(Random random, Vector2 picture, int count)
    {
        CaptchaLayout fullest = DrawOnce(random, picture, count);
        for (int i = 1; i < Layouts && fullest.Pieces.Count < count; i++)
        {
            CaptchaLayout other = DrawOnce(random, picture, count);
            fullest = other.Pieces.Count > fullest.Pieces.Count ? other : fullest;
        }
        return fullest;
    }

    private static CaptchaLayout DrawOnce(Random random, Vector2 picture, int count)
    {
        var size = new Vector2(random.Next(MinSide, MaxSide), random.Next(MinSide, MaxSide));
        var layout = new CaptchaLayout(size, []);
        for (int tries = 0; layout.Pieces.Count < count && tries < Tries; tries++)
        {
            (Vector2 hole, Vector2 piece) = (Spot(), Spot());
            bool clash = Clash(hole, piece, layout.Pieces.Count == 0 ? OwnMargin : Margin)
                || layout.Pieces.Exists(other =>
                    Clash(hole, other.Hole, Margin)
                    || Clash(hole, other.Piece, Margin)
                    || Clash(piece, other.Hole, Margin)
                    || Clash(piece, other.Piece, Margin));
            if (!clash)
            {
                layout.Pieces.Add((hole, piece));
                tries = 0;
            }
        }
        return layout;

        Vector2 Spot() => new(Along(size.X, picture.X), Along(size.Y, picture.Y));
        float Along(float side, float whole) => random.Next((int)side / 2, Math.Max((int)side / 2 + 1, (int)(whole - side))) - Edge;
        bool Clash(Vector2 a, Vector2 b, int margin) => Math.Abs(a.X - b.X) < size.X + margin && Math.Abs(a.Y - b.Y) < size.Y + margin;
    }
}
