/*
 * Plays whole sessions of the client against a TestWorld and checks what the client knows
 * afterwards. A test enters a character, gives orders to the world through Answers.Run or sends
 * requests through CNetHandler, and waits with Visit.Until for the result. Where an old value
 * could end such a wait too early, it is noted or emptied first. The field _offered carries the
 * latest store offers from the handler that EnterAndSeeOffers adds to the tests that wait for
 * them.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Plays the client without a window, from the login to a fight in the local world.</summary>
public sealed class JourneyTests
{
    /// <summary>The store offers that were shown last.</summary>
    private List<uint>? _offered;

    [Fact]
    public void ACharacterEntersSeesOthersWalkAndWinsAFight()
    {
        using var world = new TestWorld(crowd: true);
        List<NetTrouble> troubles = [];
        CNetHandler net = CNetHandler.s_Instance;
        net.Troubled.Add(troubles.Add);
        // The handlers form a chain that enters without further help: the list of characters leads
        // to the creation of one, and its UID is then selected. They have to be in place before
        // Visit.Enter starts the login.
        net.CharactersListed.Add(() => net.cs_user_player_create_req("Ferry", (int)EPlayerClass.PC_WARRIOR, 21));
        net.CharacterCreated.Add(made => net.cs_user_player_select_req(made.PlayerUID));
        Visit.Enter(world);
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        Visit.Until(world, static () => CResManager.s_Instance.EnterPlayers.Count > 1, "others");
        // Notes where the others stand, by id, because a player may leave before the next look.
        // OfType drops those that FindPlayer doesn't find.
        Dictionary<uint, Vector3> places = CResManager.s_Instance.EnterPlayers.Keys
            .Select(CResManager.s_Instance.FindPlayer)
            .OfType<CActorPlayer>()
            .Where(static other => !other.IsMyPlayer)
            .ToDictionary(static other => other.m_nID, static other => other.Node.Position);
        // One of the noted players has to be more than 1 away from the noted place. Whoever has
        // left in the meantime counts as not moved.
        Visit.Until(world,
            () => places.Any(place =>
                CResManager.s_Instance.FindPlayer(place.Key) is { } other && Vector3.Distance(other.Node.Position, place.Value) > 1),
            "somebody who walks");

        // Read before the hunt, so that a rise can only come from what happens after it.
        long experience = CNetData.s_Instance.m_PropertyData.Exp;
        world.Answers.Run("teleport 50,22");
        Visit.Until(world, () => Vector3.Distance(me.Node.Position, new Vector3(50, 1, 22)) < 2, "the gardens");
        me.Hunt();
        Visit.Until(world, () => CNetData.s_Instance.m_PropertyData.Exp > experience, "a victory");
        Assert.Empty(troubles);
    }

    /// <summary>Characters who came from one side stood behind the counter, beside the seller.</summary>
    [Theory]
    [InlineData("15,43")]
    [InlineData("40,26")]
    public void WhoeverGoesToBuyStandsBeforeTheCounter(string from)
    {
        using var world = new TestWorld("new");
        Visit.EnterWritten(world);
        world.Answers.Run($"quest {Known.TwoBowls}");
        world.Answers.Run($"teleport {from}");
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        // The errand has to be known to the client before it can ask to begin it, and it has to be
        // under way before the counter is looked up.
        Visit.Until(world, static () => CQuestManager.s_Instance.FindQuestData(Known.TwoBowls) != null, "the errand");
        CNetHandler.s_Instance.cs_quest_ing_req(Known.TwoBowls);
        Visit.Until(world, static () => CQuestManager.s_Instance.FindQuestData(Known.TwoBowls) is { m_eQuestState: EQuestState.QS_ING },
            "its beginning");
        CEditorNpc seller = CQuestManager.Counter(CQuestManager.s_Instance.FindQuestData(Known.TwoBowls)!)!;
        CQuestManager.s_Instance.StartQuest(Known.TwoBowls);
        // The walk is over only when both hold: the pursuit says that the way was walked, and the
        // character no longer moves.
        Visit.Until(world, () => me.Pursuit is Pursuit.Quest { Way: QuestWay.Walked } && !me.IsTargetMoving, "the counter");
        // The seller's rotation turns +z into the direction the seller faces. The dot product then
        // measures how far the player stands in front, whatever the distance to the side: 2 ahead
        // and 1 aside gives 2, while 2 behind the seller gives -2 and fails.
        Vector3 ahead = Vector3.Transform(Vector3.UnitZ, seller.Node.Rotation);
        Assert.InRange(Vector3.Dot(me.Node.Position - seller.GetPosition(), ahead), 1, 4);
    }

    [Fact]
    public void WhatWasBoughtIsNotOfferedAgain()
    {
        const uint DrySocks = 151, SpareOar = 152, Goods = Known.DrySocks;
        using var world = new TestWorld("guest");
        CNetHandler net = CNetHandler.s_Instance;
        EnterAndSeeOffers(world);
        Assert.Contains(DrySocks, _offered!);

        // Written straight into the world's record of the character, so the client gets no message
        // about a purchase. Its own counts are emptied next, so it has to learn from the world
        // what was bought.
        world.World.Get<Field>().Heroes.Single().Character.StoreBought[Goods] = new Purchases { Count = 1 };
        net.NetData.m_dicStoreItemCountInfo.Clear(); // as after a new start of the program
        world.Answers.Run("move 1");
        Visit.Until(world, static () => CNetHandler.s_Instance.MapID == 1 && CMapManager.IsMapStart && !CSceneLoadManager.s_blLoading,
            "the other map");
        // Without this, the offers from the entry would end the wait at once.
        _offered = null;
        net.cs_achieve_complete_time_list_req();
        Visit.Until(world, () => _offered != null, "offers again");
        Assert.DoesNotContain(DrySocks, _offered!);

        // Collects the offers of several messages, while _offered keeps only those of the last.
        List<uint> grownInto = [];
        net.StoreOffersOpened.Add(offers => grownInto.AddRange(offers.Select(static offer => offer.index)));
        world.World.Get<Field>().Heroes.Single().Character.OffersSince.Clear(); // as for another character that reaches these levels
        // SpareOar shows that the offers of a level did arrive. Without this wait, the missing
        // DrySocks would prove nothing.
        Visit.Until(world, () => grownInto.Contains(SpareOar), "offers of a level");
        Assert.DoesNotContain(DrySocks, grownInto);
        net.Clear();
    }

    /// <summary>
    /// Both cases lose the connection around the purchase request, and the goods must be there
    /// exactly once: none would mean a lost purchase, two a repeated one.
    /// </summary>
    [Theory]
    [InlineData("loseat")]
    [InlineData("loseafter")]
    public void WhatWasPaidForArrivesOnceAlthoughTheLineWasLost(string loses)
    {
        using var world = new TestWorld("porter");
        CNetHandler net = CNetHandler.s_Instance;
        Visit.EnterWritten(world);
        world.Answers.Run($"{loses} {Protocol.CS_STORE_BUY_PAID_REQ}");
        int told = 0;
        net.PaidPurchaseChecked.Add(_ => told++);
        IAPManager.s_Instance.BuyProductID("16103");
        // One report is enough to go on. How often the goods arrived is counted in the world, not
        // by the client's reports.
        Visit.Until(world, () => told > 0, "the purchase");
        Assert.Single(world.World.Get<Field>().Heroes.Single().Character.Kept);
        net.Clear();
    }

    /// <summary>
    /// CanAttack shows whether the vault has begun. It is true before the skill is added, so it
    /// stays true if the vault waits and turns false if the vault was pressed by hand.
    /// </summary>
    [Theory]
    [InlineData(true, false)] // players who pressed are told that it is too far
    [InlineData(false, true)] // the player hasn't pressed anything
    public void AVaultUsedByItselfWaitsForSomebodyInReach(bool byHand, bool waits)
    {
        using var world = new TestWorld("porter");
        Visit.EnterWritten(world);
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        CActorMonster? dumpling = null;
        world.Answers.Run("teleport 44,14");
        // The target is chosen in the same pass that finds the character able to attack. A
        // dumpling at 5 would be too near for this test and one at 15 too far.
        Visit.Until(world, () =>
        {
            List<CActorMonster> seen = [];
            CResManager.s_Instance.GetMonsterList(seen, isInViewport: true);
            return me.CanAttack && (dumpling = seen.Find(monster => me.CalcTargetDist(monster) is > 7 and < 14)) != null;
        }, "a dumpling, and no blow that staggers");
        me.SetAttackTarget(dumpling, forced: true);
        me.AddNextSkill(Known.PoleVault, byHand);
        Assert.Equal(waits, me.CanAttack);
    }

    [Fact]
    public void AfterALostLineOnlyNewOffersShowThemselves()
    {
        const uint SpareOar = 152;
        using var world = new TestWorld("guest");
        CNetHandler net = CNetHandler.s_Instance;
        EnterAndSeeOffers(world);
        _offered = null;
        // Only the client forgets this offer. After the line is cut and restored, it is the one
        // difference between what the client knows and what it is told, so it alone may be shown.
        net.NetData.StoreOffers.RemoveAll(static offer => offer.index == SpareOar); // as if the offer had come during the lost connection
        world.Answers.Run("cut");
        Visit.Until(world, () => _offered != null, "the new offer");
        Assert.Equal([SpareOar], _offered!);
        net.Clear();
    }

    /// <summary>
    /// Plays one character, then another, then the first again. What the client holds must be the
    /// same both times, otherwise something of the second character was left behind.
    /// </summary>
    [Fact]
    public void WhoeverIsPlayedNextFindsNothingOfTheLast()
    {
        const int Iseul = 0, Millet = 1;
        using var world = new TestWorld("guest");
        CNetHandler net = CNetHandler.s_Instance;
        // The handler reads this variable when the list arrives, so Play has to set it before it
        // goes back to the characters.
        int chosen = Millet;
        net.CharactersListed.Add(() => net.cs_user_player_select_req(net.NetData.m_MyPlayerList[chosen].m_nPlayerUID));
        Visit.Enter(world);
        Told(); // some things are only new once
        string[] alone = Play(Millet);
        Play(Iseul);
        string[] after = Play(Millet);
        // Compares only the lines that one side has and the other lacks. Both texts are empty if
        // nothing differs, and a failure shows just the differences.
        Assert.Equal(string.Join('\n', alone.Except(after)), string.Join('\n', after.Except(alone)));
        net.Clear();

        string[] Play(int character)
        {
            chosen = character;
            net.cs_user_goto_loginsvr_req();
            // Waits first until the old map is gone. Otherwise the next wait could be met by the
            // map that is being left.
            Visit.Until(world, static () => !CMapManager.IsMapStart, "the characters");
            Visit.Until(world, static () => CMapManager.IsMapStart && !CSceneLoadManager.s_blLoading && CActorMyPlayer.HasInstance,
                "the map again");
            return Told();
        }

        // Returns the state when no more messages arrive, independent of the computer's speed.
        string[] Told()
        {
            (string[] before, string[] now) = ([], Snapshot());
            // Ends when two snapshots with 4 seconds between them are equal. The first comparison
            // is with an empty list, so a state with any lines is looked at twice or more.
            while (!now.SequenceEqual(before))
            {
                double end = Clock.Now + 4;
                Visit.Until(world, () => Clock.Now > end, "all that is told");
                (before, now) = (now, Snapshot());
            }
            return now;
        }

        static string[] Snapshot() =>
            [.. StateText.Of(Life.Character, StateText.Holders)
                // left out, because friends come and go, and the chat tells it
                .Where(static line => !line.Key.EndsWith("m_lLastLogOffTime", StringComparison.Ordinal) && !line.Key.Contains("m_Chat_"))
                .Select(static line =>
                {
                    string key = line.Key.Contains("ToldDots") ? "A dot" : line.Key; // red dots have no fixed order
                    // Ten characters that begin with 1, such as 1700000000, count as a time in
                    // seconds. Times differ between two visits, so only their presence is
                    // compared.
                    bool isTime = line.Value is ['1', _, _, _, _, _, _, _, _, _];
                    return $"{key} = {(isTime ? "a time" : line.Value)}";
                })];
    }

    private void EnterAndSeeOffers(TestWorld world)
    {
        // Added before the entry, so that offers which come with it aren't missed. The handler
        // stays, so a test can set _offered to null and wait for the next ones.
        CNetHandler.s_Instance.StoreOffersOpened.Add(offers => _offered = [.. offers.Select(static offer => offer.index)]);
        Visit.EnterWritten(world);
        Visit.Until(world, () => _offered != null, "offers");
    }
}
