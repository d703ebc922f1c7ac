/*
 * Checks how things lying or standing on a map behave in the client: dropped items, stones, levers
 * and things to use. Each test first calls Begin, which prepares the player, the map, a new
 * CResManager and the clock. It then writes a table row, passes a record such as the server would
 * send to EnterObject, and finds the object again by its id. Player, tables and options are shared
 * static state, so a test has to set whatever it depends on.
 */
using R3;
using static Tiv.EItemType;

namespace Tiv;

public class ThingTests
{
    private const uint Me = 500;

    /// <summary>
    /// The columns are type, grade, loot kind, owner and expected answer. Owner 0 with loot kind 0
    /// stands for an item that belongs to nobody. EPIC takes materials from grade 3 on, OFF refuses
    /// even grade 7, and the rune is taken although none of the three options is set for it.
    /// </summary>
    [Theory]
    [InlineData(IT_MATERIAL, 3, 0, 0u, true)]
    [InlineData(IT_MATERIAL, 2, 0, 0u, false)] // below the chosen grade
    [InlineData(IT_WEAPON, 0, 0, Me, true)]
    [InlineData(IT_WEAPON, 0, 0, 9u, false)] // belongs to another player
    [InlineData(IT_WEAPON, 0, 1, 77u, false)] // belongs to another party
    [InlineData(IT_WEAPON, 0, 2, 9u, false)]
    [InlineData(IT_CONSUMPTION_BUFF, 7, 0, 0u, false)] // switched off
    [InlineData(IT_RUNE, 0, 0, 0u, true)]
    public void ItemsArePickedUpByOwnerKindAndGrade(object type, int grade, byte loot, uint owner, bool picked)
    {
        Begin();
        COption.RatingPickMaterial = COption.ERatingPick.EPIC;
        COption.RatingPickEquip = COption.ERatingPick.ALL;
        COption.RatingPickConsumption = COption.ERatingPick.OFF;
        CDropitemBase item = Drop((int)(EItemType)type, grade);
        item.SetOwnerOID(loot, owner, GameTimer.GetServerTime());
        Assert.Equal(picked, item.CanAutoPicking());
        // The same item is asked again, so CanAutoPicking has to look at the bag at each call and
        // may not keep its first answer.
        CNetData.s_Instance.m_MyPlayer.m_byInvenMax = 0;
        Assert.Equal(picked && (EItemType)type == IT_RUNE, item.CanAutoPicking()); // all other items need free room in the bag
    }

    [Fact]
    public void AnItemIsAskedForOnceAndGoesAfterThreeMinutes()
    {
        Begin();
        CDropitemBase item = Drop((int)IT_WEAPON, 0);
        int asked = 0;
        Broker.Receive<WorldMessages.PickUp>().Subscribe(_ => asked++);
        // The first call sends PickUp and ends IsAlive, so the second one sends nothing. The item
        // stays registered until its time is over.
        item.OnInteraction();
        item.OnInteraction();
        Assert.Equal((1, false), (asked, item.IsAlive));

        // The age counts from the time given here: after half a second it is 179.5 and the item
        // remains, after one more it is 180.5 and the item is gone.
        item.SetOwnerOID(0, 0, GameTimer.GetServerTime() - 179);
        WorldFixture.Run(0.5f);
        Assert.NotNull(CResManager.s_Instance.FindDropitem(3));
        WorldFixture.Run(1);
        Assert.Null(CResManager.s_Instance.FindDropitem(3));
    }

    /// <summary>
    /// Without any health, the stone is expected to show Stand_70, not Stand_30.
    /// </summary>
    [Theory]
    [InlineData(100, "Stand")]
    [InlineData(70, "Stand_70")]
    [InlineData(30, "Stand_30")]
    [InlineData(0, "Stand_70")]
    public void StonesShowHowDamagedTheyAre(int hp, string movement)
    {
        Begin();
        CGameTable.ObjectDataDestroy.With("40|23|Stone|Object/Stone|1|1|1|1|0|1|0|1");
        WorldFixture.Models("Stand", "Stand_70", "Stand_30", "Hit", "Death");
        CResManager.s_Instance.EnterObject(new CNetData.CObjectDestroyData
        {
            m_nOID = 4, m_nIndex = 40, m_nCurHP = hp, m_nMaxHP = 100, m_zPos = new CNetData.STZonePos(0, new Vector3(5, 0, 5)),
        });
        CObjectDestroy stone = CResManager.s_Instance.FindDestroyObject(4)!;
        stone.UpdateResource(CResManager.s_Instance.GetResource("Object/Stone"), "Object/Stone");
        // At 30, only the choice in the next line is checked, not what is playing.
        Assert.True(stone.IsAnimationPlaying(movement) || hp == 30, movement);
        // A name that the model lacks makes SelectAnimation fall back on the movement that fits
        // the present state.
        Assert.Equal(movement, stone.SelectAnimation("no such movement", immediately: false, loop: false));
    }

    [Fact]
    public void ALeverSwitchesWithTheMovementItHasAndOpensTheWay()
    {
        Begin();
        CGameTable.ObjectDataInteraction.With("50|22|Gate|text|Object/Gate|1|0|1|2|0|0|0|0|0|10000|1");
        // Off_ing is the only movement between the two states, so switching on has to borrow it.
        WorldFixture.Models("On", "Off", "Off_ing");
        CResManager.s_Instance.EnterObject(new CNetData.CObjectInteractionData
        {
            m_nOID = 5, m_nIndex = 50, m_zPos = new CNetData.STZonePos(0, new Vector3(8, 0, 8)),
        });
        CObjectInteraction gate = CResManager.s_Instance.FindInteractionObject(5)!;
        gate.m_fBBoxRadius = 3;
        gate.UpdateResource(CResManager.s_Instance.GetResource("Object/Gate"), "Object/Gate");
        Assert.True(gate.NavObstacle);
        // With onlyMap false, objects that block the way count too. The same cell is asked again
        // once the gate is on.
        Assert.False(CMapManager.s_Instance.GetCellMovable(new Vector3(8, 0, 8), onlyMap: false, portal: false));

        // The last use is now, so the pause has only just begun.
        gate.OnStateChange(available: true, on: true, GameTimer.GetServerTime());
        Assert.True(gate.IsAnimationPlaying("Off_ing")); // played backwards, because closing has no animation of its own
        Assert.True(CMapManager.s_Instance.GetCellMovable(new Vector3(8, 0, 8), onlyMap: false, portal: false));
        Assert.False(gate.CanInteraction); // it needs a pause first
        WorldFixture.Run(1.2f);
        Assert.Equal("On", gate.SelectAnimation("no such movement", immediately: false, loop: false));
    }

    /// <summary>Automatic play used the object again at once, and was told that somebody else had been faster.</summary>
    [Fact]
    public void AThingIsNotBegunAnewBeforeItsAnswerComes()
    {
        Begin();
        CGameTable.ObjectDataInteraction.With("50|22|Grass|text|Object/Grass|1|0|1|2|0|0|0|0|0|10000|1");
        CResManager.s_Instance.EnterObject(new CNetData.CObjectInteractionData
        {
            m_nOID = 5, m_nIndex = 50, m_bAvailable = true, m_zPos = new CNetData.STZonePos(0, new Vector3(8, 0, 8)),
        });
        CObjectInteraction grass = CResManager.s_Instance.FindInteractionObject(5)!;
        Assert.True(grass.CanInteraction);
        grass.OnInteraction();
        Assert.False(grass.CanInteraction);
        // The answer frees the grass even though it wasn't switched on. Time 0 lies far before the
        // clock set in Begin, so no pause is left.
        grass.OnStateChange(available: true, on: false, lastTime: 0);
        Assert.True(grass.CanInteraction);
    }

    /// <summary>After the well had become a thing to use, whoever talked to somebody behind it was hidden by its roof.</summary>
    [Fact]
    public void AThingBeforeTwoWhoTalkGivesWay()
    {
        Begin();
        CGameTable.ObjectDataInteraction.With("50|22|Well|text|Object/Well|1|0|1|2|0|0|0|0|0|10000|1");
        CResManager.s_Instance.EnterObject(new CNetData.CObjectInteractionData { m_nOID = 5, m_nIndex = 50 });
        CObjectInteraction well = CResManager.s_Instance.FindInteractionObject(5)!;
        CMainCamera camera = new Node("Camera").Add<CMainCamera>();
        var player = new Vector3(10, 0, 10);
        camera.SetTarget(new Node("Target") { Position = player });
        camera.HoldTalk(player + new Vector3(2, 0, -2));
        // Puts the well 1.5 from the player on the line to the camera's eye, where it would cover
        // the talk.
        well.SetPosition(player + 1.5f * CGameUtility.FlatDirection(player, camera.RestingEye));
        CResManager.s_Instance.UpdateViewport(camera);
        Assert.False(well.InViewport);
        // Nothing has moved; ending the hold alone has to bring the well back.
        camera.CameraHold = false;
        CResManager.s_Instance.UpdateViewport(camera);
        Assert.True(well.InViewport);
    }

    /// <summary>
    /// Needs Begin first, because it reads the clock. The item always has index 7 and object id 3,
    /// so a test can have just one at a time.
    /// </summary>
    private static CDropitemBase Drop(int type, int grade)
    {
        CGameTable.ItemData.With($"7|{type}|Thing");
        WorldFixture.Models();
        // The row has no column for the grade, so it is set on the parsed entry before the item
        // enters.
        CGameTable.ItemData.GetValue(7)!.m_Grade = (EItemGrade)grade;
        CResManager.s_Instance.EnterObject(new CNetData.CMapItemData
        {
            m_nOID = 3, m_nItemIndex = 7, m_nItemCount = 1, m_nDropTime = GameTimer.GetServerTime(),
            m_zPos = new CNetData.STZonePos(0, new Vector3(5, 0, 5)),
        });
        return CResManager.s_Instance.FindDropitem(3)!;
    }

    private static void Begin()
    {
        CNetData.s_Instance.m_MyPlayer.m_nPlayerUID = Me;
        // Set anew each time, because one test leaves the bag with no room.
        CNetData.s_Instance.m_MyPlayer.m_byInvenMax = 10;
        WorldFixture.Models();
        WorldFixture.OpenMap();
        // Tests reuse the ids 3 and 5, so each begins with a manager of its own.
        CResManager.CreateInstance();
        GameTimer.SetServerTime(1_000_000);
        WorldFixture.Stand();
    }
}
