namespace Tiv;

/// <summary>Which news may be shown at the moment.</summary>
public sealed class TurnsTests
{
    /// <summary>
    /// One letter for each kind of news. -: it is shown. w: it waits if it hasn't appeared yet. y: it also disappears if it has,
    /// and comes back later. e: it doesn't come back. The order is: end of a great creature, other great news, call to an event,
    /// name of a place, small news at the edge, line of text, hint, request. Then, for those that only ask: gains, step of a
    /// lesson, rolling line, reminder, window after a fall.
    /// </summary>
    [Theory]
    [InlineData((int)Held.Page, "yyyyy--y --w--")]
    [InlineData((int)Held.Cover, "yyyyy-wy -w---")]
    [InlineData((int)Held.Menu, "yyyyy--y --w--")]
    [InlineData((int)Held.Journey, "yyyyy--y -----")]
    [InlineData((int)(Held.Cover | Held.Sleep), "yyyyywwy -ww--")]
    [InlineData((int)Held.Talk, "--yyywwy -ww-w")]
    [InlineData((int)Held.Fall, "-wwwywww w-w--")]
    [InlineData((int)Held.GreatFight, "-yy----w -w-w-")]
    [InlineData((int)Held.Top, "-----www --w--")]
    [InlineData((int)Held.Great, "wwweyyyy w-w--")]
    [InlineData((int)Held.Place, "-----www --w--")]
    [InlineData((int)Held.Edge, "-------- -----")]
    [InlineData((int)Held.Line, "---w-www -----")]
    [InlineData((int)Held.Breath, "-----www -----")]
    [InlineData((int)Held.Fallen, "------w- -w---")]
    [InlineData((int)Held.Arena, "-------w -w-w-")]
    [InlineData((int)Held.Result, "-------- ----w")]
    [InlineData((int)Held.Beginning, "--w----w -----")]
    public void EachKindOfNewsKnowsWhatItWaitsFor(int held, string expected)
    {
        Kind[] told = [Kind.End, Kind.Great, Kind.Call, Kind.Place, Kind.Edge, Kind.Line, Kind.Hint, Kind.Request],
            asking = [Kind.Gain, Kind.Step, Kind.Rolling, Kind.Reminder, Kind.WayBack];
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

    /// <summary>A new level was announced last, and of two titles, only the second was visible.</summary>
    [Fact]
    public void GreatNewsComeFirstAndBannersOneAfterAnother()
    {
        Said title = new(Kind.Banner), collection = new(Kind.Banner), level = new(Kind.Great),
            next = new(Kind.Great), over = new(Kind.Line, static () => false);
        Tell(Held.Nothing, title, collection, level, next, over);
        Assert.Equal([next], Shown()); // only the newest level is announced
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

    /// <summary>News of the same kind use the same place. They always disappear at once, as if nobody had time to read them.</summary>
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
