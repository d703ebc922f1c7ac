/*
 * Checks that the pet stands where it can be seen and where nothing else stands, and that client
 * and server name the same pet after a lost request or a change of map. The tests enter a local
 * world through Traveller's helpers, change the server's Hero directly or send requests through
 * Net, and let Visit.Until run the world until a condition holds. BeginWithPet gives a hero one
 * pet and calls it; Agree then waits until both sides have named the same pet for some time, which
 * has to happen before a test moves the pet or breaks the line.
 */
using Tiv.LocalWorld.Game;
using static Tiv.Traveller;

namespace Tiv;

/// <summary>The place of the pet, also while its owner travels.</summary>
public sealed class CompanionTests
{
    private const uint Newt = 1;

    /// <summary>A pet stood inside a creature that had moved there.</summary>
    [Fact]
    public void APetLeavesTheBodyOfACreature()
    {
        using TestWorld world = BeginWithPet();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Vector3 place = player.Node.Position + 2.2f * Vector3.UnitX;
        uint dumpling = CallDumpling(Figure(world), place).Id;
        Visit.Until(world,
            () => player.GetPet is { IsMoved: false } && CResManager.s_Instance.FindMonster(dumpling) is { InViewport: true }, "both");
        // The creature's place is read again, as it may have moved since it was called. Only then
        // does the pet surely start inside its body, and it has to get more than 0.5 units away by
        // itself.
        place = CResManager.s_Instance.FindMonster(dumpling)!.Node.Position;
        player.GetPet!.SetPosition(place);
        Visit.Until(world, () => Vector3.Distance(player.GetPet.Node.Position, place) > 0.5f, "the pet elsewhere");
    }

    /// <summary>New pets appeared behind a character, or in the river below a pier.</summary>
    [Fact]
    public void APetComesWhereItIsSeen()
    {
        using TestWorld world = BeginWithPet();
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        UseRequests.Teleport(Figure(world), new Vector3(45, 1, 45));
        Visit.Until(world,
            () => CResManager.s_Instance.ActorsInView.OfType<CActorNpcNormal>().Any(person => player.CalcTargetDist(person) < 3),
            "the ferryman");
        // One good place could be luck, so the pet has to come twenty times.
        for (int i = 0; i < 20; i++)
        {
            player.GetPet!.ComeBeside(player);
            Assert.True(CMainCamera.s_Instance.Shows(player.GetPet.Node.Position), $"{player.GetPet.Node.Position}");
        }
        // The pet is put 1.5 units beyond the owner's next place, as seen from the camera, so the
        // owner hides it after the teleport. The check that this place isn't shown keeps the wait
        // after it from passing without any move of the pet.
        Vector3 next = player.Node.Position - Vector3.UnitX,
            behind = next + 1.5f * CGameUtility.FlatDirection(CMainCamera.s_Instance.GetCameraPos(), player.Node.Position);
        player.GetPet!.SetPosition(behind);
        UseRequests.Teleport(Figure(world), next);
        Visit.Until(world, () => Vector3.Distance(player.Node.Position, next) < 0.5f, "the next place");
        Assert.False(CMainCamera.s_Instance.Shows(behind));
        Visit.Until(world, () => player.GetPet is { IsMoved: false } pet && CMainCamera.s_Instance.Shows(pet.Node.Position),
            "the pet before its owner");
        Vector3 away = CGameUtility.FlatDirection(CMainCamera.s_Instance.GetCameraPos(), player.Node.Position);
        // Now the pet stands on the camera's side of its owner, low in the picture. During the
        // talk it has to move up, to a height above 0.26, and beside the portrait, to the right of
        // 0.35.
        player.GetPet!.SetPosition(player.Node.Position - 1.5f * away); // where the text will be
        CActorNpcNormal speaker = CResManager.s_Instance.ActorsInView.OfType<CActorNpcNormal>().MinBy(player.CalcTargetDist)!;
        CMainCamera.s_Instance.HoldTalk(speaker.Node.Position);
        Visit.Until(world,
            () => player.GetPet is { IsMoved: false } pet
                && CMainCamera.s_Instance.ToViewport(pet.Node.Position) is { X: > 0.35f and < 0.95f, Y: > 0.26f and < 0.75f },
            "the pet above the words");
        CMainCamera.s_Instance.ShowUsual();
        UseRequests.Teleport(Figure(world), new Vector3(50, 1.2f, 50));
        Visit.Until(world, () => player.Node.Position is { X: > 49, Z: > 49 }, "the pier");
        // The pier is at a height of about 1.2. A pet in the river would be more than the allowed
        // 0.3 below its owner.
        for (int i = 0; i < 20; i++)
        {
            player.GetPet!.ComeBeside(player);
            Assert.Equal(player.Node.Position.Y, player.GetPet.Node.Position.Y, 0.3f);
        }
    }

    /// <summary>With a lost request, client and server have to agree about the pet, whether the request was carried out or not, and also after a change of map.</summary>
    [Theory]
    [InlineData("loseat", true, 0u)]
    [InlineData("loseafter", true, 1u)]
    [InlineData("loseat", false, 1u)]
    [InlineData("loseafter", false, 0u)]
    [InlineData("", false, 0u)]
    public void ThePetIsWhereTheWorldKnowsIt(string fault, bool comes, uint pet)
    {
        // "loseat" loses the request before it's carried out, "loseafter" only loses its answer.
        // So a lost call leaves no pet (0) or the new one (1), and a lost dismissal leaves the old
        // pet (1) or none (0).
        const uint Ferry = 1;
        using TestWorld world = Begin();
        Figure(world).Character.Companions[Newt] = new Pet { Count = 1 };
        if (!comes)
        {
            // A pet can only be sent away once both sides know it. The fault is set after this, so
            // the call itself isn't hit.
            Assert.True(Net.cs_pet_summon_req(Newt));
            Agree(world, Newt);
        }
        if (fault.Length > 0)
        {
            world.Answers.Run($"{fault} {(comes ? Protocol.CS_PET_SUMMON_REQ : Protocol.CS_PET_SUMMON_CANCEL_REQ)}");
        }
        if (comes)
        {
            Assert.True(Net.cs_pet_summon_req(Newt));
        }
        else
        {
            Net.cs_pet_summon_cancel_req();
        }
        Visit.Until(world, () => fault.Length == 0 ? Net.NetData.MyPetIndex == 0 : Net.Disconnected.Value, "the answer or the loss");
        Stands(world, Home);
        Agree(world, pet);
        // Client and server each keep their own time of rest for the pet. Both are cleared, or the
        // pet might be kept from coming along to the next map.
        Net.NetData.m_RePetSummonTime = 0; // and the pet can be called again
        Figure(world).PetRestsUntil = 0;
        Go(world, Ferry);
        Agree(world, pet);
    }

    /// <summary>Waits until client and server have agreed for a while, because a pet may still be called.</summary>
    private static void Agree(TestWorld world, uint pet)
    {
        // Counts agreeing checks in a row. A single disagreement starts again from 0, so the 41st
        // in a row ends the wait.
        const int Calm = 40;
        int held = 0;
        Visit.Until(world, HaveAgreed, $"pet {pet}");

        bool HaveAgreed()
        {
            // Three records have to match: the server's hero, the client's data and the pet that
            // walks in the scene. No pet in the scene counts as 0, like the other two.
            bool agree = Figure(world).Character.LastPet == pet
                && Net.NetData.MyPetIndex == pet
                && (CActorMyPlayer.s_Instance.GetPet?.PetIndex ?? 0) == pet;
            held = agree ? held + 1 : 0;
            return held > Calm;
        }
    }

    private static TestWorld BeginWithPet()
    {
        TestWorld world = Begin();
        Figure(world).Character.Companions[Newt] = new Pet { Count = 1 };
        Assert.True(Net.cs_pet_summon_req(Newt));
        Agree(world, Newt);
        return world;
    }
}
