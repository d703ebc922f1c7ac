/*
 * Manages a character's emblems, which are kept as one entry per kind with a level and a number of
 * copies. Handlers check a request in an order that makes later lookups possible, change the
 * Collected state, call Refresh and then answer. Fusions, envelopes and store purchases all choose
 * emblems with Draw and add them with Gain, which also builds the list for the client. Fusing and
 * registering use up copies but leave at least one, so a worn or levelled emblem keeps its entry.
 * IsBetter keeps a count of failed fusions for each grade.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Emblems. They can be worn, levelled up, fused into better ones and added to collections.</summary>
internal sealed partial class EmblemRequests(World world) : Requests(world)
{
    /// <summary>
    /// Sent with newly won emblems to tell the client where they came from.
    /// </summary>
    private const int FromEnvelope = 0, FromStore = 2;
    /// <summary>
    /// An envelope holds 3 emblems, and one request may make at most 10 fusions.
    /// </summary>
    private const int InEnvelope = 3, MostFusions = 10;

    /// <summary>Up to this level, levelling up never fails. Above, it succeeds this many times in a hundred.</summary>
    public const int SureLevel = 4, RaisesInHundred = 60;
    /// <summary>
    /// A fusion gives a better emblem with a chance of one in five, unless enough failures have
    /// made it certain.
    /// </summary>
    public const int BetterOneIn = 5;

    /// <summary>Sends all emblems when the character enters the world. Clients don't ask for them, and need the list before the worn ones.</summary>
    public void TellAll(Hero hero)
    {
        TellOwn(hero);
        TellWorn(hero);
        TellRows(hero);
    }

    [Request(Protocol.CS_EMBLEM_ITEM_EQUIP_REQ)]
    private void Wear(Hero hero, int set, int place, uint emblem)
    {
        Collected own = hero.Character.Collected;
        // Skips the place being filled, so an emblem can be replaced by another of its group. Only
        // the same set is searched; the other set may hold the same group.
        bool WearsAlike() => own.WornEmblems[set]
            .Where((other, at) => at != place && other != 0)
            .Any(other => Group(hero, other) == Group(hero, emblem));
        // The order matters: WearsAlike indexes the set and looks up the group, so the set must be
        // valid and the emblem owned by then. Emblem 0 empties the place and skips both checks.
        Protocol.ErrorCode result = set is < 0 or > 1 ? ERR_EMBLEM_INVALID_PARTSET
            : place is < 0 or >= Collected.EmblemPlaces ? ERR_EMBLEM_INVALID_SLOT_INDEX
            : emblem != 0 && (!own.Emblems.ContainsKey(emblem) || WearsAlike()) ? ERR_WRONG_PARAMETER
            : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            own.WornEmblems[set][place] = emblem;
            hero.Refresh();
        }
        hero.Send(Answers.SC_EMBLEM_ITEM_EQUIP_ACK(result, set, place, emblem));
    }

    [Request(Protocol.CS_EMBLEM_LEVELUP_REQ)]
    private void Raise(Hero hero, uint index)
    {
        OwnEmblem? emblem = hero.Character.Collected.Emblems.GetValueOrDefault(index);
        CGameTable.SEmblemLevel price = default;
        CollectionRules rules = hero.Zone.Data.Collections;
        // Prices are stored by grade and current level. A level without a price is the highest
        // one.
        bool rises = emblem != null && rules.EmblemPrices.TryGetValue((rules.Emblems[index].Grade, emblem.Level), out price);
        Protocol.ErrorCode result = emblem == null ? ERR_NOT_ENOUGH_EMBLEM
            : !rises ? ERR_EMBLEM_MAX_LEVEL
            : hero.Pay([
                new((uint)price.ItemIndex_1, price.ItemCount_1),
                new((uint)price.ItemIndex_2, price.ItemCount_2),
                new(EPropertType.GOLD, price.MoneyValue)]);
        // Kept because the level is raised in place, and the answer needs both values.
        int before = emblem?.Level ?? 0;
        if (result == ERR_SUCCESS)
        {
            // The price is already paid and isn't returned on failure. Levels 0 to 3 always rise.
            // From 4, a draw of 59 rises and one of 60 doesn't. A failure still answers with
            // success, and the client sees it by two equal levels.
            if (before < SureLevel || hero.Zone.Luck.Next(100) < RaisesInHundred)
            {
                emblem!.Level++;
                hero.Refresh();
            }
        }
        hero.Send(Answers.SC_EMBLEM_LEVELUP_ACK(result, index, before, emblem?.Level ?? 0));
    }

    /// <summary>Fuses emblems. One copy of each kind always remains.</summary>
    [Request(Protocol.CS_EMBLEM_COMPOSE_REQ)]
    private void Fuse(Hero hero, int grade, List<uint> copies)
    {
        CollectionRules rules = hero.Zone.Data.Collections;
        Collected own = hero.Character.Collected;
        // A grade without a fusion row gives 0, which is refused before it could be used as a
        // divisor.
        int each = rules.Fusions.GetValueOrDefault(grade).Emblem_Combine_Amount;
        // One copy must remain: with 3 owned, using 2 is allowed and using 3 isn't. For a kind
        // that isn't owned, the comparison with null is false, so ContainsKey has to catch it.
        bool LacksCopies() => copies
            .CountBy(static emblem => emblem)
            .Any(used => own.Emblems.GetValueOrDefault(used.Key)?.Count <= used.Value || !own.Emblems.ContainsKey(used.Key));
        Protocol.ErrorCode result =
            each <= 0 || copies.Count == 0 || copies.Count % each != 0 || copies.Count > MostFusions * each
                ? ERR_EMBLEM_COMPOSE_COUNT_MISMATCH
            : copies.Exists(emblem => rules.Emblems.GetValueOrDefault(emblem).Grade != grade) ? ERR_EMBLEM_COMPOSE_GRADE_MISMATCH
            : LacksCopies() ? ERR_NOT_ENOUGH_EMBLEM
            : ERR_SUCCESS;
        if (result != ERR_SUCCESS)
        {
            hero.Send(Answers.SC_EMBLEM_COMPOSE_ACK(result));
            return;
        }
        // Copies are removed before Gain adds the new ones, so the counts in the answer are final.
        foreach (uint emblem in copies)
        {
            own.Emblems[emblem].Count--;
        }
        // With 5 copies per fusion, 15 copies make 3 emblems. Each fusion asks IsBetter
        // separately, so a failure already counts for the next one in the same request. A grade
        // that can be fused needs emblems in the grade above it as well.
        uint[] made = [.. Enumerable.Range(0, copies.Count / each).Select(_ => Draw(hero, IsBetter(hero, grade) ? grade + 1 : grade))];
        CNetMsg answer = Answers.SC_EMBLEM_COMPOSE_ACK(result, grade, Gain(hero, made), 0,
            [.. made.Where(emblem => rules.Emblems[emblem].Grade > grade)]);
        hero.Refresh();
        hero.Send(answer);
    }

    [Request(Protocol.CS_EMBLEM_COLLECTIONREGIST_REQ)]
    private void Register(Hero hero, uint row, uint emblem)
    {
        Collected own = hero.Character.Collected;
        // An emblem can be added once to each row that lists it. This uses up one copy, and the
        // last copy can't be given away.
        Protocol.ErrorCode result = !hero.Zone.Data.Collections.EmblemRows.TryGetValue(row, out CGameTable.SEmblemCollection entry)
                || !entry.ListCollectionEmblem.Contains(emblem) ? ERR_WRONG_PARAMETER
            : own.EmblemRows.GetValueOrDefault(row)?.Contains(emblem) == true ? ERR_EMBLEM_COLLECTION_ALREADY_REGIST
            : own.Emblems.GetValueOrDefault(emblem) is not { Count: > 1 } ? ERR_NOT_ENOUGH_EMBLEM
            : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            own.Emblems[emblem].Count--;
            own.EmblemRows.TryAdd(row, []);
            own.EmblemRows[row].Add(emblem);
            hero.Refresh();
        }
        hero.Send(Answers.SC_EMBLEM_COLLECTIONREGIST_ACK(result));
    }

    /// <summary>
    /// Throws for an unknown emblem, so callers must exclude 0 and emblems that aren't owned.
    /// </summary>
    private static int Group(Hero hero, uint emblem) => hero.Zone.Data.Collections.Emblems[emblem].Emblem_GroupID;

    /// <summary>Draws whether a fusion gives a better emblem. For some grades that is certain after enough failures.</summary>
    private static bool IsBetter(Hero hero, int grade)
    {
        Dictionary<int, int> failures = hero.Character.Collected.EmblemFailures;
        int most = hero.Zone.Data.Collections.Fusions[grade].Emblem_Fail_Count;
        // With a limit of 3, three failures in a row make the fourth fusion certain. A limit of 0
        // gives no such promise. Success resets the count, whether it came by luck or by the
        // limit.
        bool better = hero.Zone.Luck.Next(BetterOneIn) == 0 || (most > 0 && failures.GetValueOrDefault(grade) >= most);
        failures[grade] = better ? 0 : failures.GetValueOrDefault(grade) + 1;
        return better;
    }

    private static uint Draw(Hero hero, int grade)
    {
        // Each emblem of the grade is equally likely. A grade without emblems would throw on the
        // index, so callers must choose one that has some.
        uint[] known = [.. hero.Zone.Data.Collections.Emblems.Values.Where(row => row.Grade == grade).Select(static row => row.Index)];
        return known[hero.Zone.Luck.Next(known.Length)];
    }

    public static void Unpack(Hero hero, int envelopes) => Win(hero, InEnvelope * envelopes, FromEnvelope);
    public static void Buy(Hero hero, int emblems) => Win(hero, emblems, FromStore);

    private static void Win(Hero hero, int emblems, int from)
    {
        // Grades start at 1 and the table of odds at 0. The check keeps grades without emblems out
        // of the draw, because Draw couldn't choose from them.
        bool Exists(int grade) => hero.Zone.Data.Collections.Emblems.Values.Any(row => row.Grade == grade);
        int DrawGrade() => 1 + Odds.Emblems.Draw(hero.Zone.Luck, grade => Exists(1 + grade));
        uint[] won = [.. Enumerable.Range(0, emblems).Select(_ => Draw(hero, DrawGrade()))];
        CNetMsg answer = Answers.SC_EMBLEM_ADD_NOTIFY(0, Gain(hero, won), from);
        hero.Refresh();
        hero.Send(answer);
    }

    private static List<CNetData.CEmblemAddData> Gain(Hero hero, uint[] won)
    {
        List<CNetData.CEmblemAddData> gains = [];
        // Equal emblems are joined: winning 7, 7 and 9 gives one entry with 2 new copies of 7 and
        // one with 1 copy of 9. TryAdd leaves an existing entry alone, so its level is kept.
        foreach ((uint emblem, int count) in won.CountBy(static emblem => emblem))
        {
            hero.Character.Collected.Emblems.TryAdd(emblem, new OwnEmblem());
            OwnEmblem own = hero.Character.Collected.Emblems[emblem];
            own.Count += count;
            gains.Add(new CNetData.CEmblemAddData { EmblemID = emblem, EmblemNewCount = count, EmblemInvenCount = own.Count });
        }
        return gains;
    }

    [Request(Protocol.CS_EMBLEM_INFO_REQ)]
    private static void TellOwn(Hero hero)
    {
        Collected own = hero.Character.Collected;
        List<CNetData.CEmblemData> emblems = [.. own.Emblems.Select(static emblem =>
            new CNetData.CEmblemData { EmblemID = emblem.Key, Level = emblem.Value.Level, Count = emblem.Value.Count })];
        List<CNetData.CEmblemFailData> failures = [.. own.EmblemFailures.Select(static entry =>
            new CNetData.CEmblemFailData { Grade = entry.Key, FailCount = entry.Value })];
        hero.Send(Answers.SC_EMBLEM_INFO_ACK(emblems, failures));
    }

    [Request(Protocol.CS_EMBLEM_SLOT_INFO_REQ)]
    private static void TellWorn(Hero hero)
    {
        hero.Send(Answers.SC_EMBLEM_SLOT_INFO_ACK([.. hero.Character.Collected.WornEmblems.Select(static set => set.ToList())]));
    }

    [Request(Protocol.CS_EMBLEM_COLLECTION_LIST_REQ)]
    private static void TellRows(Hero hero)
    {
        hero.Send(Answers.SC_EMBLEM_COLLECTION_LIST_ACK([.. hero.Character.Collected.EmblemRows
            .Select(static row => (row.Key, row.Value.ToList()))]));
    }
}
