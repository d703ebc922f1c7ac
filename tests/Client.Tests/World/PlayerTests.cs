/*
 * Checks players, their looks, targets and fights in a small world without a server. Begin
 * prepares the tables, the figures and an open map, and has to come first in each test. Objects
 * then enter through CResManager as if a server had told of them, and WorldFixture.Run lets time
 * pass so that they are dressed, seen or moved. Messages from the server are built by hand and
 * given to an AnswerTable. Much of the state is static, such as CNetData, COption and the tables,
 * so each test sets the values that it depends on.
 */
using static Tiv.EPlayerClass;

namespace Tiv;

public class PlayerTests
{
    [Fact]
    public void PlayersWearPartsAndTheClassesOwnInPlaceOfMissingOnes()
    {
        Begin("Body", "pa_head", "pa_top_2", "pa_FC_A", "pa_up_A_1_CM", "pa_lo_A_1_CM", "pa_weapon_E_1");
        CResManager.s_Instance.EnterObject(Paladin(9));
        CActorPlayer player = CResManager.s_Instance.FindPlayer(9)!;
        // The numbers choose head, top, legs and weapon from the rows in Begin. Head 1 is pa_head
        // and top 2 is pa_top_2. Legs 3 is pa_not_made, for which no figure exists, so the class's
        // own pa_lo_A_1_CM is worn, and weapon 0 is the class's own anyway.
        CResManager.s_Instance.UpdatePlayerPartsHP(player, [1, 2, 3, 0], petTransIndex: 0);
        Assert.Equal(["Body", "pa_head", "pa_lo_A_1_CM", "pa_top_2", "pa_weapon_E_1"], Worn(player));

        // Top 0 takes off pa_top_2 and brings back the class's own pa_up_A_1_CM. The other parts
        // stay as they were.
        CResManager.s_Instance.UpdatePlayerPartsHP(player, [1, 0, 3, 0], petTransIndex: 0);
        Assert.Equal(["Body", "pa_head", "pa_lo_A_1_CM", "pa_up_A_1_CM", "pa_weapon_E_1"], Worn(player));
    }

    /// <summary>
    /// Follows the player's own character from its entry, through selecting and attacking a
    /// creature, to its removal. Each step needs the state that the one before it left.
    /// </summary>
    [Fact]
    public void MyCharacterIsThereOnceItIsDressedAndForgottenWhenItGoes()
    {
        Begin("Body", "pa_FC_A", "pa_up_A_1_CM", "pa_lo_A_1_CM", "pa_weapon_E_1");
        CNetData.CPlayerGameData mine = CNetData.s_Instance.m_MyPlayer;
        mine.m_nPlayerUID = 500;
        mine.m_bClass = (byte)PC_PALADIN;
        mine.m_ZonePos = new CNetData.STZonePos(90, new Vector3(12, 0, 12));
        CResManager.s_Instance.EnterMyPlayer(mine);
        // Entering creates the character at once, but it is ready only after some time has run.
        Assert.False(CActorMyPlayer.s_Instance.Inited);
        WorldFixture.Run(0.1f);
        Assert.True(CActorMyPlayer.s_Instance.Inited);
        // The position was sent with height 0, yet the character stands at height 1.
        Assert.Equal((500u, new Vector3(12, 1, 12)), (CActorMyPlayer.MyUID, CActorMyPlayer.s_Instance.Node.Position));

        CGameTable.MonsterData.With("1001|2|Wolf|Monster/Wolf|1|1");
        WorldFixture.Models();
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(7, new Vector3(14, 0, 12)));
        CActorMonster wolf = CResManager.s_Instance.FindMonster(7)!;
        // The first tap only selects, so it returns false.
        Assert.False(CActorMyPlayer.s_Instance.SelectedObject(wolf));
        Assert.True(CActorMyPlayer.s_Instance.SelectedObject(wolf)); // the second tap attacks
        Assert.True(CActorMyPlayer.s_Instance.IsAttackTarget(wolf));
        // Clears the target that the second tap set, so that the attack button has to find the
        // wolf by itself.
        CActorMyPlayer.s_Instance.ResetAttackTarget();
        WorldFixture.Run(0.1f);
        wolf.InViewport = true;
        Assert.True(CActorMyPlayer.s_Instance.SearchAttackButton());
        CResManager.s_Instance.DeleteMonster(7);
        // A creature that is deleted must not remain the target.
        Assert.False(CActorMyPlayer.s_Instance.HaveAttackTarget());

        // The id is that of the player's own character, so the single instance has to go as well.
        CResManager.s_Instance.DeletePlayer(500, restore: false);
        Assert.False(CActorMyPlayer.HasInstance);
    }

    /// <summary>The harder one hit a great creature, the softer it was: blows land far from whoever strikes.</summary>
    [Fact]
    public void OwnBlowsAreAsLoudWhereverTheyLand()
    {
        Begin("Body", "pa_FC_A", "pa_up_A_1_CM", "pa_lo_A_1_CM", "pa_weapon_E_1");
        CNetData.CPlayerGameData mine = CNetData.s_Instance.m_MyPlayer;
        (mine.m_nPlayerUID, mine.m_bClass, mine.m_ZonePos) = (500, (byte)PC_PALADIN, new CNetData.STZonePos(90, new Vector3(12, 0, 12)));
        CResManager.s_Instance.EnterMyPlayer(mine);
        WorldFixture.Run(0.1f);
        // Gives a sound for each path, so that no sound files are needed.
        Scenes.Assets = new AnySound();
        // Lies 8 away from the character, far enough for the distance to lower the volume.
        CInstFx blow = new Node("Blow") { Position = new Vector3(12, 0, 20) }.Add<CInstFx>();
        float Heard(string path) => CResManager.s_Instance.AddSoundFX(path, 1, blow.Node, isAdjustVolumeFromMyPlayer: true)!.Volume;
        // Has to be heard before IsOwn is set, since both sounds come from the same effect.
        float anothers = Heard("one");
        blow.IsOwn = true;
        // Dividing by EffectsHeard takes the player's volume setting out of the result. What is
        // left is 0.6 for somebody else's blow and the full 1 for one's own.
        Assert.Equal((0.6f, 1f), (MathF.Round(anothers / COption.EffectsHeard, 1), Heard("two") / COption.EffectsHeard));
    }

    /// <summary>
    /// Runs for 2 seconds at speed 5, diagonally against a wall. The part of the speed along the
    /// wall is 5 / √2, about 3.5, so z goes from 10 to about 17. Somebody who got stuck would stay
    /// near 10, and somebody who slid at full speed would reach 20.
    /// </summary>
    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.06f)]
    public void WhoRunsAgainstAWallSlidesAlongItHoweverSlowThePictureIs(float frame)
    {
        Begin("Body", "pa_FC_A", "pa_up_A_1_CM", "pa_lo_A_1_CM", "pa_weapon_E_1");
        // Blocks the whole column x = 15 from z = 0 to z = 39. The character starts beside it at x
        // = 14, so it meets the wall almost at once and doesn't come to its end.
        WorldFixture.OpenMap([.. Enumerable.Range(0, 40).Select(static z => (15, z))]);
        CNetData.CPlayerGameData mine = CNetData.s_Instance.m_MyPlayer;
        mine.m_nPlayerUID = 500;
        mine.m_bClass = (byte)PC_PALADIN;
        mine.m_ZonePos = new CNetData.STZonePos(90, new Vector3(14, 0, 10));
        CResManager.s_Instance.EnterMyPlayer(mine);
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        me.EnterActor!.CurHP = 10;
        new Node("Camera").Add<CMainCamera>();
        // The length of a frame changes only the number of steps: about 100 at 0.02, and 34 at
        // 0.06.
        for (float time = 0; time < 2; time += frame)
        {
            me.UpdateJoystick(GestureState.Executing, Vector2.UnitY); // up on the joystick leads to +x and +z
            me.MoveSpeed = 5;
            FreshStateAttribute.Loop.Step(frame);
        }
        Assert.InRange(me.Node.Position.Z, 16, 18);
    }

    [Fact]
    public void WhoSwitchesAutomaticFightingOffOnTheWayToCreaturesStops()
    {
        Begin("Body");
        CResManager.s_Instance.EnterMyPlayer(CNetData.s_Instance.m_MyPlayer);
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        me.Hunt();
        // Gives the character a place to walk to by hand, since no creature is there to hunt.
        me.MoveAttackPos.SetPos(new Vector3(30, 0, 30));
        me.Rest();
        Assert.False(me.MoveAttackPos.On);
    }

    /// <summary>The character stayed in its fighting pose in front of somebody who can't be attacked, and a refusal appeared each second.</summary>
    [Fact]
    public void WhoMayNotBeFoughtIsLetGo()
    {
        Begin("Body");
        CResManager.s_Instance.EnterMyPlayer(CNetData.s_Instance.m_MyPlayer);
        CResManager.s_Instance.EnterObject(Paladin(9));
        // Sets somebody as the target who can't be attacked, which the next line confirms.
        // Otherwise the refusals below would have nothing to end.
        CActorMyPlayer.s_Instance.SetAttackTarget(CResManager.s_Instance.FindPlayer(9), forced: true);
        Assert.True(CActorMyPlayer.s_Instance.HaveAttackTarget());
        // Both passes expect this number plus 1: the first refusal is shown and ends the fight,
        // and the second finds no target and is not shown.
        int refusals = CNotice.Refusals;
        // the second attack was sent just as the target fell, so the player doesn't have to choose another one
        for (int again = 0; again < 2; again++)
        {
            var refusal = new CNetMsg(Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK);
            refusal.Add((int)Protocol.ErrorCode.ERR_NO_TARGET);
            // The message is built again from its bytes, so that it is read from its start like
            // one that has arrived.
            new AnswerTable(next: false).Run(CNetHandler.s_Instance, new CNetMsg(refusal.GetBuffer(out ushort size), size), inWorld: true);
            Assert.Equal((false, refusals + 1), (CActorMyPlayer.s_Instance.HaveAttackTarget(), CNotice.Refusals));
        }
    }

    /// <summary>
    /// The wolf stands 1 away and is ready to be attacked. Only OptionTargetViewFirstTabRhsRanking7
    /// changes between the two presses, so it alone decides, whatever the option for the creatures
    /// of quests says.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)] // creatures of quests may still be attacked, but this isn't one
    public void TheAttackButtonLeavesCreaturesAloneWhenToldTo(bool quests)
    {
        Begin("Body");
        CResManager.s_Instance.EnterMyPlayer(CNetData.s_Instance.m_MyPlayer);
        CGameTable.MonsterData.With("1001|2|Wolf|Monster/Wolf|1|1");
        WorldFixture.Models();
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(7, CActorMyPlayer.s_Instance.Node.Position + Vector3.UnitX));
        WorldFixture.Run(0.1f);
        COption.OptionTargetViewFirstTabRhsRanking5 = quests;
        COption.OptionTargetViewFirstTabRhsRanking7 = false;
        Assert.False(CActorMyPlayer.s_Instance.SearchAttackButton());
        COption.OptionTargetViewFirstTabRhsRanking7 = true;
        Assert.True(CActorMyPlayer.s_Instance.SearchAttackButton());
    }

    /// <summary>
    /// After stepping out of a marked area, players pressed the attack button to continue, and stopped the fight that the
    /// character had already continued.
    /// </summary>
    [Fact]
    public void TheAttackButtonDoesNotStopWhoHasJustGoneBackToTheFight()
    {
        Begin("Body");
        CResManager.s_Instance.EnterMyPlayer(CNetData.s_Instance.m_MyPlayer);
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        CGameTable.MonsterData.With("1001|2|Wolf|Monster/Wolf|1|1");
        WorldFixture.Models();
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(7, me.Node.Position + Vector3.UnitX));
        WorldFixture.Run(0.1f);
        // SearchAttackButton returns true when the character fights after the press, and false
        // when the press ended the fight or found nobody.
        Assert.True(me.SearchAttackButton());
        me.UpdateJoystick(GestureState.Executing, Vector2.UnitY);
        WorldFixture.Run(0.1f);
        Assert.True(me.SearchAttackButton()); // a press while the character was still walking had ended the fight
        me.UpdateJoystick(GestureState.Ended, Vector2.Zero);
        // After the joystick is let go, the character has 2 seconds to go back to the wolf by
        // itself. The next press then comes while it fights again.
        WorldFixture.Run(2);
        CResManager.s_Instance.EnterObject(Paladin(9));
        me.SelectedObject(CResManager.s_Instance.FindPlayer(9)); // a tap only selects a player
        Assert.True(me.SearchAttackButton());
        // The selected player doesn't become the target, and the press doesn't end the fight with
        // the wolf either.
        Assert.IsType<CActorMonster>(me.GetAttackTarget());
        // Stands on the other side at the same distance, so only the selection can make it the
        // next target.
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(8, me.Node.Position - Vector3.UnitX));
        CObjectBase other = CResManager.s_Instance.FindActor(EObjectBaseType.OT_ACTOR_MONSTER, 8)!;
        me.SelectedObject(other);
        Assert.True(me.SearchAttackButton());
        Assert.True(me.IsAttackTarget(other)); // the character had continued to attack the first one
        WorldFixture.Run(2);
        CObjectBase first = CResManager.s_Instance.FindActor(EObjectBaseType.OT_ACTOR_MONSTER, 7)!;
        me.SelectedObject(first);
        Assert.True(me.SearchAttackButton());
        Assert.True(me.IsAttackTarget(first)); // the first press had ended the fight, and only the next one attacked the selected creature
        // This time nothing new is selected and the character hasn't walked, so the press does end
        // the fight.
        WorldFixture.Run(2);
        Assert.False(me.SearchAttackButton());
        Assert.False(me.HaveAttackTarget());
    }

    /// <summary>Among many creatures, the button only changed between the nearest two.</summary>
    [Fact]
    public void TheTargetButtonComesToEverybody()
    {
        Begin("Body");
        CResManager.s_Instance.EnterMyPlayer(CNetData.s_Instance.m_MyPlayer);
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        CGameTable.MonsterData.With("1001|2|Wolf|Monster/Wolf|1|1");
        WorldFixture.Models();
        // The wolves stand 1, 2 and 3 away, in the order of their ids, so the expected ids are
        // also an order by distance.
        for (uint wolf = 7; wolf <= 9; wolf++)
        {
            CResManager.s_Instance.EnterObject(WorldFixture.Monster(wolf, me.Node.Position + (wolf - 6) * Vector3.UnitX));
        }
        WorldFixture.Run(0.1f);
        // Five presses go from the nearest to the farthest and then begin again: 7, 8, 9, 7, 8.
        Assert.Equal([7, 8, 9, 7, 8], Enumerable.Range(0, 5).Select(_ =>
        {
            me.SearchTargetButton();
            return me.GetSelectedObject()!.m_nID;
        }));
    }

    /// <summary>The attack button chose a heron that was much too strong for a new player, although crabs were nearer.</summary>
    [Fact]
    public void TheAttackButtonPrefersWhomOneCanFight()
    {
        Begin("Body");
        CResManager.s_Instance.EnterMyPlayer(CNetData.s_Instance.m_MyPlayer);
        CGameTable.MonsterData.With("1001|2|Wolf|Monster/Wolf|1|1");
        WorldFixture.Models();
        CNetData.CMonsterData bear = WorldFixture.Monster(7, CActorMyPlayer.s_Instance.Node.Position + Vector3.UnitX);
        // The level at which a creature counts as much stronger, measured from the player's own.
        // It stands 1 away and the other one 3 away, so a choice by distance alone would take this
        // one.
        bear.m_bLevel = (byte)(CNetData.s_Instance.GetMyPlayerLevel() + CActorMonster.MuchStronger);
        CResManager.s_Instance.EnterObject(bear);
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(8, CActorMyPlayer.s_Instance.Node.Position + 3 * Vector3.UnitX));
        WorldFixture.Run(0.1f);
        Assert.True(CActorMyPlayer.s_Instance.SearchAttackButton());
        Assert.Equal(8u, CActorMyPlayer.s_Instance.GetAttackTarget()!.m_nID);
    }

    /// <summary>
    /// A stack holds 99 and 2 pieces lie on the ground: 97 + 2 = 99 still fits, but 98 + 2 = 100
    /// doesn't.
    /// </summary>
    [Theory]
    [InlineData(97, true)]
    [InlineData(98, false)] // otherwise the character would ask for it again and again, and do nothing else
    public void AFullBagStillTakesWhatFitsOnAStack(short held, bool picked)
    {
        Begin("Body");
        CResManager.s_Instance.EnterMyPlayer(CNetData.s_Instance.m_MyPlayer);
        CGameTable.ItemData.With($"7|{(int)EItemType.IT_MATERIAL}|River Clay");
        WorldFixture.Models();
        CGameTable.ItemData.GetValue(7)!.m_Stack_Count = 99;
        // The bag has a single place, which the held stack fills. The new pieces can therefore
        // only go onto that stack.
        CNetData.s_Instance.m_MyPlayer.m_byInvenMax = 1;
        CNetData.s_Instance.AddInventoryItem(new CNetData.CItemData { m_item_uid = 1, m_item_index = 7, m_cCnt = held });
        CResManager.s_Instance.EnterObject(new CNetData.CMapItemData
        {
            m_nOID = 3, m_nItemIndex = 7, m_nItemCount = 2, m_nDropTime = GameTimer.GetServerTime(),
            m_zPos = new CNetData.STZonePos(0, CActorMyPlayer.s_Instance.Node.Position + Vector3.UnitX),
        });
        CResManager.s_Instance.FindDropitem(3)!.InViewport = true;
        // These options allow picking up all materials, whoever they belong to, so that only the
        // room in the bag decides.
        COption.AcquisitionPriorityItem = true;
        COption.AcquisitionAutoPick = true;
        COption.AcquisitionAutoOwnPick = false;
        COption.RatingPickMaterial = COption.ERatingPick.ALL;
        Assert.Equal(picked, CActorMyPlayer.s_Instance.SearchDropitem());
    }

    /// <summary>
    /// Enters one player more than may be shown in full. Exactly one then wears the simple figure,
    /// and it is dressed in full once another has left.
    /// </summary>
    [Fact]
    public void WhoeverIsTooManyWearsASimpleFigureUntilThereIsRoom()
    {
        Begin("Body", "Dummy", "pa_FC_A", "pa_up_A_1_CM", "pa_lo_A_1_CM", "pa_weapon_E_1");
        COption.ShowOtherUser = COption.EShowOtherUser.E_ShowOtherUserLow;
        new Node("Camera").Add<CMainCamera>().SetTarget(new Node("Middle") { LocalPosition = new Vector3(10, 1, 10) });
        uint most = (uint)COption.VisiblePlayerCountMax;
        for (uint id = 1; id <= most + 1; id++)
        {
            CResManager.s_Instance.EnterObject(Paladin(id));
        }
        WorldFixture.Run(0.2f);
        CActorPlayer last = Assert.Single(CResManager.s_Instance.EnterPlayers.Values,
            static entry => entry.ActorObj!.PlayerDummy != null).ActorObj!;
        Assert.Equal(["Body", "Dummy"], Worn(last));
        // Removes somebody other than the one in the simple figure: player 1, or player 2 if
        // player 1 is the one who wears it.
        CResManager.s_Instance.DeletePlayer(last.m_nID == 1 ? 2u : 1, restore: true);
        // Runs longer than before, since the change to the full figure doesn't come at once.
        WorldFixture.Run(1.5f);
        Assert.Equal(["Body", "pa_FC_A", "pa_lo_A_1_CM", "pa_up_A_1_CM", "pa_weapon_E_1"], Worn(last));
    }

    /// <summary>After a level up, another player seemed to have lost no health until all the additional health was lost.</summary>
    [Fact]
    public void WhoeverRisesALevelHasMoreToLoseForOthers()
    {
        Begin("Body");
        CResManager.s_Instance.EnterObject(Paladin(9));
        var risen = new CNetMsg(Protocol.SC_PLAYER_LEVELUP_INFO_ACK);
        // The order and the types of these values are the layout of the message: id, level, two
        // long numbers and the new health. A value of another type would shift all that follow it.
        risen.Add(9u);
        risen.Add((byte)2);
        risen.Add(0L);
        risen.Add(0L);
        risen.Add(25);
        new AnswerTable(next: false).Run(CNetHandler.s_Instance, new CNetMsg(risen.GetBuffer(out ushort size), size), inWorld: true);
        CEnterPlayer seen = CResManager.s_Instance.FindPlayer(9)!.EnterPlayer!;
        // Both values rise from 10 to 25. If only the current health rose, the maximum would still
        // be 10, and the first losses wouldn't show.
        Assert.Equal((25, 25), (seen.CurHP, seen.MaxHP));
    }

    /// <summary>Clients aren't told how a dash ends out of sight, so the next character with the same object slid over the ground.</summary>
    [Fact]
    public void WhoeverComesNextDoesNotDashOn()
    {
        Begin("Body");
        CResManager.s_Instance.EnterObject(Paladin(9));
        CActorPlayer gone = CResManager.s_Instance.FindPlayer(9)!;
        (gone.Dash, gone.LINKED_TARGETOID) = (new Dash(default, IsUnderWay: true), 9);
        // With restore, the object is kept and used for the next player who enters.
        CResManager.s_Instance.DeletePlayer(9, restore: true);
        CResManager.s_Instance.EnterObject(Paladin(10));
        CActorPlayer next = CResManager.s_Instance.FindPlayer(10)!;
        // The first value makes sure that it is the same object. With a new one, the other two
        // would hold without anything having been reset.
        Assert.Equal((true, false, 0u), (ReferenceEquals(gone, next), next.IsDash, next.LINKED_TARGETOID));
    }

    /// <summary>
    /// Reports one fight to the checker by hand and compares the text that it writes when it is
    /// destroyed.
    /// </summary>
    [Fact]
    public void TheReportTellsOfZonesAndFights()
    {
        Begin("Body");
        CResManager.s_Instance.EnterMyPlayer(CNetData.s_Instance.m_MyPlayer);
        CPerformanceChecker checker = new Node("Checker").Add<CPerformanceChecker>();
        CGameTable.MonsterData.With("1001|2|Wolf|Monster/Wolf|1|1");
        WorldFixture.Models();
        CResManager.s_Instance.EnterObject(WorldFixture.Monster(7, new Vector3(14, 0, 12)));
        CActorMonster wolf = CResManager.s_Instance.FindMonster(7)!;
        // These 2.5 seconds appear in the report as 00'02".
        WorldFixture.Run(2.5f);
        checker.UpdateMonsterAttack(wolf);
        // Damage of 0 counts as a miss of the wolf. The 30 in the next call count as a hit of the
        // player.
        checker.UpdateMyPlayerReact(wolf, 0);
        checker.UpdateMonsterReact(wolf, 30);
        checker.UpdateMonsterDead(wolf);
        // The report has to be written at once, because the file is read right after this.
        EngineObject.DestroyNow(checker);

        // Exactly one report may lie in the folder. Assert.Single fails for none and for several.
        string report = File.ReadAllText(Assert.Single(Directory.GetFiles(PathHelper.DataFolder, "PFC_*.txt")));
        Assert.Contains("MonsterCnt = 1 (1~1)", report, StringComparison.Ordinal);
        // The player's AttackCount stays 0 although there is a hit, because only the wolf's attack
        // was reported as such.
        const string Fight = "0. Wolf 1001 DeadTime = 00'02\"\n"
            + "\t Monster AttackCount = 1 HitCount = 0 MissCount = 1 Damage = 0\n"
            + "\t Player AttackCount = 0 HitCount = 1 MissCount = 0 Damage = 30";
        Assert.Contains(Fight, report, StringComparison.Ordinal);
    }

    /// <summary>
    /// Lists the visible parts by name. The ordinal order puts capitals before small letters, so
    /// Body and Dummy come before the parts, and pa_FC_A before pa_lo_A_1_CM. Expected lists have
    /// to be written in this order.
    /// </summary>
    private static List<string> Worn(CActorPlayer player) =>
        [.. player.m_Resource!.ActiveBelow<Renderer>().Select(renderer => renderer.Node.Name).Order(StringComparer.Ordinal)];

    /// <summary>
    /// Another player with full health of 10, alive and without chosen parts, so the class's own
    /// are worn. All of them stand at the same place and differ only in their id.
    /// </summary>
    private static CNetData.CPlayerData Paladin(uint id)
    {
        var data = new CNetData.CPlayerData
        {
            m_nOID = id, m_bClass = (byte)PC_PALADIN, m_strPlayerName = "Ada", m_nCurHP = 10, m_nMaxHP = 10, m_bAlive = 1,
        };
        data.m_zPos = new CNetData.STZonePos(0, new Vector3(10, 0, 10));
        return data;
    }

    /// <summary>
    /// The names are the figures that exist in this test. A part that is in the table but not among
    /// them can't be loaded, which is how a test leaves one out.
    /// </summary>
    private static void Begin(params string[] parts)
    {
        // Each row holds the kind of part, its number and its name. The kinds 0 to 3 are head,
        // top, legs and weapon, and number 0 is the class's own part.
        string[] own = ["0|0|pa_FC_A", "1|0|pa_up_A_1_CM", "2|0|pa_lo_A_1_CM",
            "3|0|pa_weapon_E_1", "0|1|pa_head", "1|2|pa_top_2", "2|3|pa_not_made"];
        CGameTable.PlayerRes.Clear(blAll: true); // this table is kept between maps
        CGameTable.PlayerRes.With([.. own.Select(static part => $"6|{part}||Player/Paladin")]);
        WorldFixture.Figures(parts);
        WorldFixture.OpenMap();
        CResManager.CreateInstance();
        // Tests that let m_MyPlayer enter without filling it in themselves rely on this class.
        CNetData.s_Instance.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_PALADIN;
        WorldFixture.Stand();
    }

    /// <summary>
    /// Answers each request for a sound with a new one of its own. For other types, the cast gives
    /// null. What these tests don't need throws, so a new use is noticed, but releasing does
    /// nothing.
    /// </summary>
    private sealed class AnySound : IAssets
    {
        public T? Get<T>(string path) where T : EngineObject => new Sound(new short[1000], 1, 1000) as T;
        public Pending<T> Begin<T>(string path) where T : EngineObject => throw new NotSupportedException();
        public void Mount(string package, Stream content) => throw new NotSupportedException();
        public void Unmount(string package, bool destroyLoaded) { }
        public void ReleaseUnused() { }
    }
}
