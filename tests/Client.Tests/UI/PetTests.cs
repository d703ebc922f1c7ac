/*
 * Checks the rules around pets: the spinning card, the choice of spare pets for fusion, favourite
 * places, the order of the list, journey times and transcendence steps. The constructor loads the
 * game tables, since the pets and their grades come from there. Owned pets and favourites live in
 * the shared CNetData.s_Instance, so the tests set the counts they need and then ask the rule.
 */
namespace Tiv;

public sealed class PetTests
{
    private const uint Newt = 1, Otter = 2, Snail = 5, Moth = 6, Frog = 7;

    /// <summary>
    /// xUnit creates a new object for each case, so the tables are loaded before each one.
    /// </summary>
    public PetTests() => TestWorld.LoadTables();

    private static CNetData Data => CNetData.s_Instance;

    [Fact]
    public void EveryCardStopsOnWhatWasWon()
    {
        foreach (CGameTable.SPetPickEventData way in CGameTable.PetPickEventData.GetKeyList().Select(CGameTable.PetPickEventData.GetValue))
        {
            for (int faces = 1; faces <= 5; faces++)
            {
                foreach (float frame in (float[])[1 / 144f, 1 / 30f])
                {
                    var spin = new CardSpin(way, faces);
                    // The limit of 30 seconds ends a spin that would never stop, which then fails
                    // on IsDone below.
                    while (!spin.IsDone && spin.Time < 30)
                    {
                        spin.Step(frame);
                    }
                    // However long a frame is, the card must end on face 0 at full width. A long
                    // last step must not carry it past.
                    Assert.Equal((true, 0, 1f), (spin.IsDone, spin.Face, MathF.Round(spin.Width, 3)));
                }
            }
        }
    }

    /// <summary>
    /// One pet of a kind is never spare. With 5 and 4 owned, 4 + 3 = 7 are spare, which gives one
    /// set; with 5 and 5 there are 8, which gives two. Fill returns false when not even one set is
    /// full.
    /// </summary>
    [Theory]
    [InlineData(5, 4, 1, 9, "2:4")] // seven spare pets are enough for one set of four
    [InlineData(5, 5, 1, 9, "2:4 5:4")]
    [InlineData(60, 5, 1, 9, "2:40")] // at most ten sets
    [InlineData(5, 5, 9, 9, "1:8")] // pets of the lowest grade are used first
    [InlineData(5, 5, 9, 3, "2:4 5:4")]
    [InlineData(2, 2, 1, 9, "")]
    public void SparePetsFillWholeSets(int otters, int snails, int newts, int category, string chosen)
    {
        Data.SetPetCount(Otter, otters);
        Data.SetPetCount(Snail, snails);
        Data.SetPetCount(Newt, newts);
        var materials = new FusionMaterials();
        Assert.Equal(chosen.Length > 0, materials.Fill((EPatGrade)category));
        Assert.Equal(chosen, string.Join(' ', materials.Pets.Select(static pet => $"{pet.m_nPetIdx}:{pet.m_nCnt}")));
        Assert.False(chosen.Length > 0 && materials.Add(Moth)); // all pets of a set have the same grade
    }

    [Fact]
    public void PetsThatHaveGoneAreNotChosenAnyMore()
    {
        Data.SetPetCount(Otter, 5);
        Data.SetPetCount(Snail, 5);
        var materials = new FusionMaterials();
        Assert.True(materials.Fill(EPatGrade.EP_RARE));
        Data.SetPetCount(Otter, 1);
        Data.SetPetCount(Snail, 3);
        materials.KeepSpare();
        // Of 1 otter none is spare and of 3 snails two are, so 2 remain chosen, too few for a set
        // of four.
        Assert.Equal((0, 2, false), (materials.CountOf(Otter), materials.Total, materials.IsReady));
    }

    /// <summary>
    /// Entries are pet:place. A pet moving to a taken place swaps with its holder, or pushes it out
    /// if it had no place itself. -1 takes the pet out.
    /// </summary>
    [Theory]
    [InlineData("2:1 5:2", Snail, 1, "2:2 5:1")]
    [InlineData("5:2", Snail, 1, "5:1")]
    [InlineData("2:1 5:2", Moth, 1, "5:2 6:1")]
    [InlineData("2:1 5:2", Otter, 1, "2:1 5:2")]
    [InlineData("2:1 5:2", Otter, -1, "5:2")]
    public void FavouritesChangePlaces(string before, uint pet, int place, string after)
    {
        Data.m_PetFavoriteData.Clear();
        foreach (string[] entry in before.Split(' ').Select(static entry => entry.Split(':')))
        {
            Data.SetFavoritePet(uint.Parse(entry[0]), int.Parse(entry[1]));
        }
        Data.SetFavoritePet(pet, place);
        Assert.Equal(after,
            string.Join(' ',
                Data.m_PetFavoriteData.OrderBy(static entry => entry.m_nPetIdx)
                    .Select(static entry => $"{entry.m_nPetIdx}:{entry.m_nSlot}")));
    }

    [Fact]
    public void OwnedPetsStandBeforeTheOthersAndTheRarestFirst()
    {
        Data.m_listMyPetInfo.Clear();
        Array.ForEach((uint[])[Newt, Frog, Moth], static pet => Data.SetPetCount(pet, 1));
        Assert.Equal([Moth, Frog, Newt, 9, 8, 4, 3, Otter, Snail],
            CUIPetListView.Listed(EPatGrade.EP_MAX).Select(static pet => pet.m_nIndex));
    }

    /// <summary>
    /// 1000 takes off a tenth: 3600 - 360 = 3240. For 1500 an exact 15% would leave 3060, but 3059
    /// is expected, so other rounding fails here.
    /// </summary>
    [Theory]
    [InlineData(3600, 1000, 3240)]
    [InlineData(3600, 1500, 3059)]
    public void StrongPetsComeBackEarlier(int seconds, int shorter, int left) =>
        Assert.Equal(left, PetRules.JourneySeconds(seconds, shorter));

    /// <summary>
    /// The first of the lowest steps is next, and -1 means that all stand at 2.
    /// </summary>
    [Theory]
    [InlineData(new uint[] { 0, 0, 0 }, 0)]
    [InlineData(new uint[] { 1, 0, 0 }, 1)]
    [InlineData(new uint[] { 1, 1, 1 }, 0)]
    [InlineData(new uint[] { 2, 2, 1 }, 2)]
    [InlineData(new uint[] { 2, 2, 2 }, -1)]
    public void EveryStepIsTakenOnceBeforeAnyIsTakenTwice(uint[] steps, int next) => Assert.Equal(next, PetRules.NextTranscendence(steps));
}
