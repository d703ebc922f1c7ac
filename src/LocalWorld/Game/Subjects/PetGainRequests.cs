/*
 * Draws pets by chance and decides what becomes of them. Purchases, fusions, claims and repeated
 * fusions hand their pets to Deliver, which gives them to the player at once or stores them as
 * offers. An offer can be exchanged by DrawAgain until its draws or its time run out, and ends in
 * Keep. What links the requests is saved with the character: Fuse leaves the last pets for
 * FuseAgain, and failed fusions are counted for Claim.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Pets that are won by chance: from the store, by fusions, and by drawing again.</summary>
internal sealed partial class PetGainRequests(World world) : Requests(world)
{
    /// <summary>
    /// Limits one request: if a fusion takes 4 pets, at most 40 can be given.
    /// </summary>
    private const int MostSets = 10;
    /// <summary>
    /// A fusion without certainty succeeds if a draw from 0 to 3 gives 0, so one time in four.
    /// </summary>
    public const int BetterOneIn = 4;
    private const int Remembered = 3;
    private const long OfferLasts = 24 * 60 * 60;
    private const int Undecided = 16;

    /// <summary>Number of different pets up to which the player has few.</summary>
    private const int Few = 4;

    /// <summary>Shows a red dot for drawn pets that the player hasn't kept yet.</summary>
    public override void Greet(Hero hero) => Remind(hero, Undecided, hero.Character.PetOffers.Count);

    /// <summary>Opens pets that were bought in the store.</summary>
    public static void Open(Hero hero, CGameTable.SStoreDataInMoney goods, int count)
    {
        PetTables tables = hero.Zone.Data.Pets;
        List<uint> drawn = [];
        for (int left = goods.Pet_Pick_Count * count; left > 0; left--)
        {
            // Built anew for each draw, with the pets just drawn, so the help for players with few
            // pets ends in the middle of a purchase. With two known pets and three draws, the
            // first two are new ones; then four are known, and the third is drawn without limits.
            HashSet<uint> known = [.. hero.Character.Companions.Keys,
                .. hero.Character.PetOffers.Select(static offer => offer.Pet), .. drawn];
            drawn.Add(Draw(hero, tables, known));
        }
        Deliver(hero, drawn);
        hero.Send(Answers.SC_PET_COMPOSE_ACK(0, tables.Draws.Find(row => row.Index == goods.Pet_Pick_ID).Pet_Pick_Type, drawn));
    }

    /// <summary>Draws a pet. Players with few pets get a new one, but not of the lowest grade, nor one that they can also get from a basket for gold.</summary>
    private static uint Draw(Hero hero, PetTables tables, HashSet<uint> known)
    {
        bool isOneOfFew = known.Count < Few;
        // Grades without an open pet are ruled out here, because One can't choose from an empty
        // array.
        return One(hero, Open(Odds.Pets.Draw(hero.Zone.Luck, grade => !(isOneOfFew && grade == 0) && Open(grade).Length > 0)));

        // Grade 0 is EP_NORMAL. Known pets and those from baskets are left out only while the
        // player has few.
        uint[] Open(int grade) =>
            [.. tables.OfGrade(EPatGrade.EP_NORMAL + grade).Where(pet => !isOneOfFew || !(known.Contains(pet) || HasBasket(pet)))];
        bool HasBasket(uint pet) => hero.Zone.Data.Boxes.Values.Any(box => box.Holds is [var only] && only.Index == pet);
    }

    /// <summary>
    /// Gives each pet in the array the same chance. The array must not be empty.
    /// </summary>
    private static uint One(Hero hero, uint[] pets) => pets[hero.Zone.Luck.Next(pets.Length)];

    /// <summary>Gives the player drawn pets. Those that can be drawn again first wait for the player's decision.</summary>
    private static void Deliver(Hero hero, List<uint> drawn)
    {
        PetTables tables = hero.Zone.Data.Pets;
        List<uint> mine = [];
        foreach (uint pet in drawn)
        {
            CGameTable.SPetData row = tables.Kinds[pet];
            // A pet waits as an offer only if its row doesn't rule that out and there are terms
            // for its grade. Otherwise the player gets it directly.
            if (!row.Pet_RepickCheck && tables.Offers.TryGetValue((uint)row.Grade, out CGameTable.SPetRePickData terms))
            {
                List<PetOffer> offers = hero.Character.PetOffers;
                // New offers go to the end with the last key plus one, so keys rise along the
                // list: after 3 and 5 comes 6. An empty list starts at 1 again.
                offers.Add(new PetOffer
                {
                    Key = offers.Count == 0 ? 1 : offers[^1].Key + 1,
                    Pet = pet,
                    Draws = terms.Re_Pick_Count,
                    Until = ServerClock.Now + OfferLasts,
                });
            }
            else
            {
                mine.Add(pet);
            }
        }
        if (mine.Count > 0)
        {
            PetRequests.Gain(hero, mine);
        }
    }

    [Request(Protocol.CS_PET_COMPOSE_REQ)]
    private void Fuse(Hero hero, PetPickType type, List<CNetData.CPetCnt> given)
    {
        PetTables tables = hero.Zone.Data.Pets;
        // The first pet sets the grade that the others must have. An empty request gets EP_NONE
        // and fails below, as its total is 0.
        EPatGrade grade = given.Count > 0 ? tables.Kinds.GetValueOrDefault(given[0].m_nPetIdx).Grade : EPatGrade.EP_NONE;
        // Without a matching row, Find gives a default one with the amount 0, which is refused
        // below as less than 1.
        int set = tables.Draws.Find(row => row.Pet_Pick_Type == type && row.Pet_Grade == grade).Pet_Combine_Amount;
        long total = given.Sum(static pet => (long)pet.m_nCnt);
        // A pet may be listed only once, because each entry is compared with the whole spare
        // number: with 3 to spare, two entries of 3 would both pass and take 6.
        bool spare = given.TrueForAll(pet => pet.m_nCnt > 0 && tables.Kinds.GetValueOrDefault(pet.m_nPetIdx).Grade == grade
            && hero.Character.Companions.GetValueOrDefault(pet.m_nPetIdx)?.Spare >= pet.m_nCnt)
            && given.DistinctBy(static pet => pet.m_nPetIdx).Count() == given.Count;
        // The total must be a multiple of the set. For sets of 4, 8 pets give two fusions, while
        // 10 or 44 are refused.
        Protocol.ErrorCode result =
            type is not (PetPickType.Fusion or PetPickType.Fusion_New) || !spare ? Protocol.ErrorCode.ERR_INVALID_PETCOMPOSE_CARD
            : set < 1 || total < set || total % set != 0 || total > set * MostSets ? Protocol.ErrorCode.ERR_INVALID_PETCOMPOSE_CONDITION
            : Protocol.ErrorCode.ERR_SUCCESS;
        List<uint> won = [];
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            foreach (CNetData.CPetCnt pet in given)
            {
                hero.Character.Companions[pet.m_nPetIdx].Count -= pet.m_nCnt;
            }
            // Remembers the start of the last set. With sets of 4, five of A and three of B end in
            // A, B, B, B, of which A, B, B are kept.
            hero.Character.FusedLast = [.. given
                .SelectMany(static pet => Enumerable.Repeat(pet.m_nPetIdx, pet.m_nCnt))
                .TakeLast(set)
                .Take(Remembered)];
            PetRequests.TellCounts(hero, given.Select(static pet => pet.m_nPetIdx));
            for (long left = total / set; left > 0; left--)
            {
                won.Add(Fused(hero, grade, certain: type == PetPickType.Fusion_New));
            }
            Deliver(hero, won);
        }
        hero.Send(Answers.SC_PET_COMPOSE_ACK(result, type, won));
    }

    /// <summary>Draws the pet that a fusion gives: one of the next grade, or of the same. For some grades, a failure counts towards a certain success.</summary>
    private static uint Fused(Hero hero, EPatGrade grade, bool certain)
    {
        PetTables tables = hero.Zone.Data.Pets;
        EPatGrade better = grade + 1;
        // Skips grades that have no pets, so the next better grade may be more than one step up.
        while (better < EPatGrade.EP_MAX && tables.OfGrade(better).Length == 0)
        {
            better++;
        }
        // If no better grade has pets, even a certain fusion falls through and gives a pet of the
        // same grade.
        if (better < EPatGrade.EP_MAX && (certain || hero.Zone.Luck.Next(BetterOneIn) == 0))
        {
            return One(hero, tables.OfGrade(better));
        }
        if (Failures(grade) is { } place)
        {
            hero.Character.PetFailures[place]++;
        }
        return One(hero, tables.OfGrade(grade));
    }

    /// <summary>
    /// Index of a grade's failure counter: EP_RARE has 0 and the following grades count up to
    /// EP_LEGEND. Null means that failures of this grade aren't counted.
    /// </summary>
    private static int? Failures(EPatGrade grade) =>
        grade is >= EPatGrade.EP_RARE and <= EPatGrade.EP_LEGEND ? grade - EPatGrade.EP_RARE : null;

    /// <summary>Gives a pet of the next grade after enough failed fusions.</summary>
    [Request(Protocol.CS_PET_COMPOSE_CONFIRM_REQ)]
    private void Claim(Hero hero, EPatGrade grade)
    {
        PetTables tables = hero.Zone.Data.Pets;
        uint[] pets = tables.OfGrade(grade);
        // The request names the grade that is wanted, but failures are counted under the grade
        // that was fused, one below.
        int needed = PetRules.FailuresToCertainty(tables.Config, grade - 1) ?? 0;
        uint pet = 0;
        if (Failures(grade - 1) is { } place && pets.Length > 0 && hero.Character.PetFailures[place] >= needed)
        {
            // Only the needed number is taken off, so surplus failures count towards the next
            // claim: 12 with 10 needed leave 2.
            hero.Character.PetFailures[place] -= needed;
            pet = One(hero, pets);
            Deliver(hero, [pet]);
        }
        Protocol.ErrorCode result = pet != 0 ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_INVALID_PETCOMPOSE_CONDITION;
        hero.Send(Answers.SC_PET_COMPOSE_CONFIRM_ACK(result, pet));
    }

    [Request(Protocol.CS_PET_COMPOSE_RECORD_LAST_REQ)]
    private void LastFused(Hero hero)
    {
        // Fills up to three entries with 0, so a list of 7 and 9 is sent as 7, 9, 0.
        uint[] last = [.. Enumerable.Range(0, Remembered).Select(hero.Character.FusedLast.ElementAtOrDefault)];
        hero.Send(Answers.SC_PET_COMPOSE_RECORD_LAST_ACK(last));
    }

    /// <summary>Repeats the last fusion, for an item that exists for this purpose.</summary>
    [Request(Protocol.CS_PET_COMPOSE_FROM_RECORD_REQ)]
    private void FuseAgain(Hero hero)
    {
        Belonging? apology = hero.Character.Bag.Find(thing =>
            !thing.Locked && hero.Zone.Data.Items.GetValueOrDefault(thing.Index)?.ItemSubType == EItemSubType.ICT_RESTORE_PET_SOUL);
        bool may = apology != null && hero.Character.FusedLast.Count > 0;
        List<uint> won = [];
        if (may)
        {
            hero.Bag.Take(apology!, 1);
            // No pets are taken this time, only the item. The first remembered pet is enough to
            // know the grade, since Fuse accepts pets of one grade only. The usual chance applies,
            // and a failure counts again.
            won.Add(Fused(hero, hero.Zone.Data.Pets.Kinds[hero.Character.FusedLast[0]].Grade, certain: false));
            // Emptied so that a fusion can be repeated only once.
            hero.Character.FusedLast = [];
            Deliver(hero, won);
        }
        Protocol.ErrorCode result = may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_RESTORE_TARGET;
        hero.Send(Answers.SC_PET_COMPOSE_FROM_RECORD_ACK(result, PetPickType.Fusion, won));
    }

    [Request(Protocol.CS_PET_REPICK_LIST_REQ)]
    private void ListOffers(Hero hero)
    {
        List<PetOffer> offers = hero.Character.PetOffers;
        // Offers whose time is over are listed too, because they can still be kept.
        hero.Send(Answers.SC_PET_REPICK_LIST_ACK(0, offers.Count, offers.ConvertAll(offer => Entry(hero, offer))));
    }

    [Request(Protocol.CS_PET_REPICK_REQ)]
    private void DrawAgain(Hero hero, int key)
    {
        PetOffer? offer = hero.Character.PetOffers.Find(offer => offer.Key == key);
        if (offer == null || offer.Draws < 1 || offer.Until <= ServerClock.Now)
        {
            Refuse(Protocol.ErrorCode.ERR_INVALID_PETREPICK);
            return;
        }
        PetTables tables = hero.Zone.Data.Pets;
        EPatGrade grade = tables.Kinds[offer.Pet].Grade;
        CGameTable.SPetRePickData terms = tables.Offers[(uint)grade];
        // The price depends on how many draws are used up. With 5 draws at first and 3 left, the
        // index is 2; if there are only two prices, the last one applies.
        int price = terms.Money_Values[Math.Min(terms.Re_Pick_Count - offer.Draws, terms.Money_Values.Count - 1)];
        // Paying comes after the other checks, because nothing below can refuse any more.
        if (hero.Pay(terms.Money_Type, price) is not Protocol.ErrorCode.ERR_SUCCESS and var refusal)
        {
            Refuse(refusal);
            return;
        }
        // The present pet is left out, so drawing again gives a different one unless it is the
        // only pet of its grade.
        uint[] others = [.. tables.OfGrade(grade).Where(pet => pet != offer.Pet)];
        offer.Pet = others.Length > 0 ? One(hero, others) : offer.Pet;
        offer.Draws--;
        if (offer.Draws == 0)
        {
            Keep(hero, offer); // no draws are left, so the pet is kept
        }
        hero.Send(Answers.SC_PET_REPICK_ACK(0, Entry(hero, offer)));

        void Refuse(Protocol.ErrorCode reason) => hero.Send(Answers.SC_PET_REPICK_ACK(reason));
    }

    /// <summary>Keeps a drawn pet. That is always possible, even if the time for drawing again is over.</summary>
    [Request(Protocol.CS_PET_REPICK_PIX_REQ)]
    private void Keep(Hero hero, int key)
    {
        PetOffer? offer = hero.Character.PetOffers.Find(offer => offer.Key == key);
        if (offer != null)
        {
            Keep(hero, offer);
        }
        hero.Send(Answers.SC_PET_REPICK_PIX_ACK(offer == null ? Protocol.ErrorCode.ERR_INVALID_PETREPICK : Protocol.ErrorCode.ERR_SUCCESS));
    }

    private static void Keep(Hero hero, PetOffer offer)
    {
        // The offer goes before the pet is given, so the same key can't be kept twice.
        hero.Character.PetOffers.Remove(offer);
        PetRequests.Gain(hero, [offer.Pet]);
    }

    private static CNetData.CPetRepickInfo Entry(Hero hero, PetOffer offer) => new()
    {
        m_nRepickUID = offer.Key,
        m_nPetIndex = offer.Pet,
        m_nPetGrade = (int)hero.Zone.Data.Pets.Kinds[offer.Pet].Grade,
        m_nRepickCount = offer.Draws,
        m_tExpireDate = offer.Until,
    };
}
