namespace Tiv;

/// <summary>Who may speak now.</summary>
public sealed class TurnsTests
{
    /// <summary>
    /// -: it is told all the same. w: what hasn't begun waits. y: what has begun makes way, too, and comes back. e: it doesn't come back.
    /// In this order: the end of a great creature, other great news, the name of a place, small news at the edge, a line, a hint; then those
    /// who only ask: gains, a step of a lesson, a request, a rolling line, a reminder, the way back of the fallen.
    /// </summary>
    [Theory]
    [InlineData((int)Held.Page, "yyyy-- --ww--")]
    [InlineData((int)Held.Cover, "yyyy-w -ww---")]
    [InlineData((int)Held.Menu, "yyyy-- --ww--")]
    [InlineData((int)Held.Journey, "yyyy-- --w---")]
    [InlineData((int)(Held.Cover | Held.Sleep), "yyyyww -www--")]
    [InlineData((int)Held.Talk, "--yyww -www-w")]
    [InlineData((int)Held.Fall, "-wwyww w--w--")]
    [InlineData((int)Held.GreatFight, "-y---- -ww-w-")]
    [InlineData((int)Held.Top, "----ww ---w--")]
    [InlineData((int)Held.Great, "wweyyy w--w--")]
    [InlineData((int)Held.Place, "----ww ---w--")]
    [InlineData((int)Held.Edge, "------ ------")]
    [InlineData((int)Held.Line, "--w-ww ------")]
    [InlineData((int)Held.Breath, "----ww ------")]
    [InlineData((int)Held.Fallen, "-----w -w----")]
    [InlineData((int)Held.Arena, "------ -ww-w-")]
    [InlineData((int)Held.Result, "------ -----w")]
    public void EachKindOfNewsKnowsWhatItWaitsFor(int held, string expected)
    {
        Kind[] told = [Kind.End, Kind.Great, Kind.Place, Kind.Edge, Kind.Line, Kind.Hint], asking = [Kind.Gain, Kind.Step, Kind.Request, Kind.Rolling, Kind.Reminder, Kind.WayBack];
        Assert.Equal(expected, $"{string.Concat(told.Select(Ask))} {string.Concat(asking.Select(Ask))}");

        char Ask(Kind kind) => Answer(kind, (Held)held);

        static char Answer(Kind kind, Held held)
        {
            (Said begun, Said later) = (new Said(kind), new Said(kind));
            Tell(Held.Nothing, begun);
            Tell(held);
            bool stays = begun.IsTold;
            Tell(Held.Nothing);
            char answer = !begun.IsTold ? 'e' : !stays ? 'y' : '-';
            Turns.Remove(begun);
            Tell(held, later);
            answer = later.IsTold || answer != '-' ? answer : 'w';
            Turns.Remove(later);
            return answer;
        }
    }

    /// <summary>A new level came last, and of two titles only the second was seen.</summary>
    [Fact]
    public void GreatNewsComeFirstAndBannersOneAfterAnother()
    {
        Said title = new(Kind.Banner), collection = new(Kind.Banner), level = new(Kind.Great), next = new(Kind.Great), over = new(Kind.Line, static () => false);
        Tell(Held.Nothing, title, collection, level, next, over);
        Assert.Equal([next], Shown()); // the newest level is the one that counts
        Turns.Remove(next);
        Tell(Held.Nothing);
        Assert.Equal([title], Shown());
        Turns.Remove(title);
        Tell(Held.Nothing);
        Assert.Equal([collection], Shown());
        Turns.Remove(collection);

        IEnumerable<Said> Shown() => ((Said[])[title, collection, level, next, over]).Where(static word => word.IsTold);
    }

    [Fact]
    public void TheNextCharacterHearsNothingOfTheLast()
    {
        Said line = new(Kind.Line);
        Tell(Held.Talk, line);
        CNetData.End(Life.Character);
        Tell(Held.Nothing);
        Assert.False(line.IsTold);
    }

    private static void Tell(Held held, params Said[] news)
    {
        Array.ForEach(news, Turns.Add);
        Turns.s_Instance.TellNext(held);
    }

    /// <summary>All of a kind stand in the same place, and there is never time to read them.</summary>
    private sealed class Said(Kind kind, Func<bool>? stillTrue = null) : Word(kind, stillTrue)
    {
        private static readonly Dictionary<Kind, Said> s_places = [];

        public override bool IsTold => s_places.GetValueOrDefault(Kind) == this;
        public override void Say() => s_places[Kind] = this;
        public override void End() => _ = IsTold && s_places.Remove(Kind);
        public override bool Shares(Word other) => other.Kind == Kind;

        public override bool MakeWay()
        {
            End();
            return false;
        }
    }
}
