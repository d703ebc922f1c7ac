/*
 * Lets a test player enter the local world through a socket and reads what the server sends on
 * arrival. The world is made when a test first asks for it and is closed after the test. Expect
 * hands over a message of a given kind, and the helpers below then take it apart field by field,
 * so they depend on the order in which the server writes.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What a player is told and may do in the local world, over a real socket.</summary>
public sealed class LocalWorldFieldTests : IDisposable
{
    private const uint MudDumpling = 1001, RiverClay = 30001, RedDraught = 20001;

    private TestWorld? _made;

    /// <summary>
    /// Made on first use; Dispose does nothing if no test asked for it.
    /// </summary>
    private TestWorld World => _made ??= new TestWorld();

    public void Dispose() => _made?.Dispose();

    [Fact]
    public void ANewCharacterArrivesWithWhatItOwnsAndSeesWhoIsThere()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Assert.Equal((4u, 200, 50, 1000L), (player.Me.m_nMapID, player.Me.m_nHP, player.Me.m_nMP, player.Me.m_lGold));
        Assert.Equal(new Vector3(32, 1, 32), player.Me.m_ZonePos.m_vPos);
        Assert.Equal(10002u, player.Me.GetEquipItem(player.Me.EquipItemList[0])!.m_item_index);

        List<CNetData.CWorldObjData> seen = Objects(player.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK));
        Assert.Contains(seen, static thing => thing is CNetData.CMonsterData { m_nIndex: MudDumpling, m_nMaxHP: 100 });
        Assert.Contains(seen, static thing => thing is CNetData.CNpcNormalData { m_nIndex: 2002 });
        Assert.Contains(seen, static thing => thing is CNetData.CPlayerData { m_strPlayerName: "Yarrow" });
        // Movement messages of others may come as well, so the filter picks the player's own.
        Assert.True(Speed(player.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == player.Uid)) > 4);
    }

    /// <summary>Everything that enters a zone, told apart by its own type.</summary>
    private static List<CNetData.CWorldObjData> Objects(CNetMsg msg)
    {
        List<CNetData.CWorldObjData> objects = [];
        for (int left = msg.GetInt(); left > 0; left--)
        {
            msg.GetUint();
            var type = (EObjectBaseType)msg.GetByte();
            // Goes back over the four bytes of the number and the one byte of the type, because
            // the record reads both again itself.
            msg.Rollback(5);
            CNetData.CWorldObjData record = type switch
            {
                EObjectBaseType.OT_ACTOR_PLAYER => new CNetData.CPlayerData(),
                EObjectBaseType.OT_ACTOR_MONSTER => new CNetData.CMonsterData(),
                EObjectBaseType.OT_ACTOR_NPC_NORMAL => new CNetData.CNpcNormalData(),
                EObjectBaseType.OT_DROP_ITEM => new CNetData.CMapItemData(),
                _ => throw new InvalidDataException($"{type} has no place here"),
            };
            record.Get(msg);
            objects.Add(record);
        }
        // Nothing may be missing or left over. A record read with the wrong length would shift all
        // that follow it.
        Assert.Equal((false, 0), (msg.IsShort, msg.Left));
        return objects;
    }

    /// <summary>
    /// Needs a message that is read from its start, and leaves the position just behind the mover's
    /// number.
    /// </summary>
    private static uint Mover(CNetMsg msg)
    {
        msg.GetInt();
        msg.GetByte();
        msg.GetByte();
        return msg.GetUint();
    }

    private static float Speed(CNetMsg msg)
    {
        // Called to move the position forward; its result isn't needed here.
        Mover(msg);
        msg.Take<Vector3>();
        msg.GetFloat();
        return msg.GetFloat();
    }
}
