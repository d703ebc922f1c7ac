namespace Tiv;

/// <summary>A picture cut into squares, one of which is missing. Pieces and places are numbered row by row from the upper left.</summary>
internal sealed class SlidingPuzzle
{
    private readonly int[] _places;

    public SlidingPuzzle(int side)
    {
        Side = side;
        _places = [.. Enumerable.Range(0, side * side)];
    }

    public int Side { get; }
    public int Gap => _places.Length - 1;
    public bool IsWhole => _places.Index().All(static piece => piece.Index == piece.Item);

    public int PlaceOf(int piece) => _places[piece];

    /// <summary>Moves a piece into the gap. Returns false if it doesn't lie beside it.</summary>
    public bool Move(int piece)
    {
        (int row, int column) = Math.DivRem(_places[piece], Side);
        (int gapRow, int gapColumn) = Math.DivRem(_places[Gap], Side);
        if (Math.Abs(row - gapRow) + Math.Abs(column - gapColumn) != 1)
        {
            return false;
        }
        (_places[piece], _places[Gap]) = (_places[Gap], _places[piece]);
        return true;
    }

    /// <summary>Shuffles with allowed moves only, so that the puzzle can always be solved.</summary>
    public void Shuffle(Random random)
    {
        for (int moves = Side * Side * Side * 4; moves > 0 || IsWhole;)
        {
            moves -= Move(random.Next(Gap)) ? 1 : 0;
        }
    }
}
