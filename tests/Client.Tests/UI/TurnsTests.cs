namespace Tiv;

/// <summary>Which news may be shown at the moment.</summary>
public sealed class TurnsTests
{
    /// <summary>
    /// One letter for each kind of news. -: it is shown. w: it waits if it hasn't appeared yet. y: it also disappears if it has,
    /// and comes back later. e: it doesn't come back. The order is: end of a great creature, other great news, call to an event,
    /// name of a place, small news at the edge, line of text, errand, hint, request. Then, for those that only ask: gains, step of a
    /// lesson, rolling line, reminder, window after a fall.
    /// </summary>
    [Theory]
    [InlineData((int)Busy.Page, "yyyyy---y --w--")]
    [InlineData((int)Busy.Cover, "yyyyy--wy -w---")]
    [InlineData((int)Busy.Menu, "yyyyy---y --w--")]
    [InlineData((int)Busy.Journey, "yyyyy---y -----")]
    [InlineData((int)(Busy.Cover | Busy.Sleep), "yyyyywwwy -ww--")]
    [InlineData((int)Busy.Talk, "--yyywwwy -ww-w")]
    [InlineData((int)Busy.Fall, "-wwwywwww w-w--")]
    [InlineData((int)Busy.GreatFight, "-yy-----w -w-w-")]
    [InlineData((int)Busy.Top, "-----wwww --w--")]
    [InlineData((int)Busy.Great, "wwweyyyyy w-w--")]
    [InlineData((int)Busy.Place, "-----wwww --w--")]
    [InlineData((int)Busy.Edge, "--------- -----")]
    [InlineData((int)Busy.Line, "---w-wwww -----")]
    [InlineData((int)Busy.Breath, "-----wwww -----")]
    [InlineData((int)Busy.Fallen, "-------w- -w---")]
    [InlineData((int)Busy.Arena, "--------w -w-w-")]
    [InlineData((int)Busy.Result, "--------- ----w")]
    [InlineData((int)Busy.Beginning, "--w-----w -----")]
    [InlineData((int)Busy.War, "--y---w-- -----")]
    [InlineData((int)Busy.Scene, "yyyyyyyyy wwwww")]
    public void EachKindOfNewsKnowsWhatItWaitsFor(int held, string expected)
    {
        NewsKind[] told =
        [
            NewsKind.End, NewsKind.Great, NewsKind.Call, NewsKind.Place, NewsKind.Edge, NewsKind.Line, NewsKind.Errand,
            NewsKind.Hint, NewsKind.Request,
        ];
        NewsKind[] asking = [NewsKind.Gain, NewsKind.Step, NewsKind.Rolling, NewsKind.Reminder, NewsKind.WayBack];
        Assert.Equal(expected, $"{string.Concat(told.Select(Ask))} {string.Concat(asking.Select(Ask))}");

        char Ask(NewsKind kind) => Answer(kind, (Busy)held);

        static char Answer(NewsKind kind, Busy held)
        {
            (Said begun, Said later) = (new Said(kind), new Said(kind));
            Tell(Busy.Nothing, begun);
            Tell(held);
            bool stays = begun.IsTold;
            Tell(Busy.Nothing);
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
        Said title = new(NewsKind.Banner), collection = new(NewsKind.Banner), level = new(NewsKind.Great),
            next = new(NewsKind.Great), over = new(NewsKind.Line, static () => false);
        Tell(Busy.Nothing, title, collection, level, next, over);
        Assert.Equal([next], Shown()); // only the newest level is announced
        Turns.Remove(next);
        Tell(Busy.Nothing);
        Assert.Equal([title], Shown());
        Turns.Remove(title);
        Tell(Busy.Nothing);
        Assert.Equal([collection], Shown());
        Turns.Remove(collection);

        IEnumerable<Said> Shown() => ((Said[])[title, collection, level, next, over]).Where(static word => word.IsTold);
    }

    [Fact]
    public void TheNextCharacterHearsNothingOfTheLast()
    {
        Said line = new(NewsKind.Line);
        Tell(Busy.Talk, line);
        CNetData.End(Life.Character);
        Tell(Busy.Nothing);
        Assert.False(line.IsTold);
    }

    private static void Tell(Busy held, params Said[] news)
    {
        Array.ForEach(news, Turns.Add);
        Turns.s_Instance.TellNext(held);
    }

    /// <summary>News of the same kind use the same place. They always disappear at once, as if nobody had time to read them.</summary>
    private sealed class Said(NewsKind kind, Func<bool>? stillTrue = null) : Word(kind, stillTrue)
    {
        private static readonly Dictionary<NewsKind, Said> s_places = [];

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
