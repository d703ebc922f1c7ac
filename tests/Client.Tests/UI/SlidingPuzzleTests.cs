namespace Tiv;

public sealed class SlidingPuzzleTests
{
    [Fact]
    public void OnlyPiecesBesideTheGapMove()
    {
        var puzzle = new SlidingPuzzle(3);
        Assert.Equal([5, 7], Enumerable.Range(0, 8).Where(static piece => new SlidingPuzzle(3).Move(piece)));
        Assert.True(puzzle.Move(5));
        Assert.False(puzzle.IsWhole);
        Assert.False(puzzle.Move(3)); // the piece is next to the gap only in the list, at the end of the row before
        Assert.True(puzzle.Move(5));
        Assert.True(puzzle.IsWhole);
    }

    [Theory]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    public void EveryShuffledPictureCanBePutBackTogether(int side)
    {
        for (int seed = 0; seed < 50; seed++)
        {
            var puzzle = new SlidingPuzzle(side);
            puzzle.Shuffle(new Random(seed));
            int[] places = [.. Enumerable.Range(0, side * side).Select(puzzle.PlaceOf)];
            int swapped = places.Index().Sum(piece => places.Take(piece.Index).Count(before => before > piece.Item));
            int gap = places[^1];
            int way = 2 * (side - 1) - gap / side - gap % side; // number of moves that bring the gap home; each one swaps two pieces
            Assert.False(puzzle.IsWhole);
            Assert.Equal(0, (swapped + way) % 2);
        }
    }
}
