/*
 * Gives tests one lazily made TestWorld, actions that a LocalWorldPlayer carries out in it, and
 * readers for single fields of the messages that come back. The actions send a request or run a
 * command, and those that need an answer wait for it with Expect, which also makes the world's
 * time pass. The readers take fields in the order of the message and move its read position, so
 * each needs a message that was read just as far as it assumes.
 */
namespace Tiv;

/// <summary>Base for tests on the maps of a local world. The world is made when a test first needs it.</summary>
public abstract class WorldTests : IDisposable
{
    /// <summary>
    /// Stays null until World is first read, so that Dispose doesn't make a world only to end it.
    /// </summary>
    private protected TestWorld? _made;

    private protected TestWorld World => _made ??= new TestWorld();

    public void Dispose()
    {
        _made?.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Attacks as soon as the last attack allows it.</summary>
    private protected static void Attack(LocalWorldPlayer player, uint skill, uint target)
    {
        int result;
        do
        {
            player.Send(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, msg =>
            {
                msg.Add(skill);
                msg.Add((byte)EObjectBaseType.OT_ACTOR_MONSTER);
                msg.Add(target);
                msg.Put(player.Hero.Position);
                msg.Add(0f);
                msg.Add(false);
            });
            // Expect passes at least one step of the world's time, so the cooldown runs on with
            // every round of the loop.
            result = player.Expect(Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK).GetInt();
        }
        while (result == (int)Protocol.ErrorCode.ERR_SKILL_COOL);
        Assert.Equal(0, result);
    }

    /// <summary>Moves the player to a creature.</summary>
    private protected uint Approach(LocalWorldPlayer player)
    {
        World.Answers.Run("teleport 50,22");
        player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        // Chooses by the positions in the first object list that was skipped, not by where the
        // creatures are now. The command's 50,22 are X and Z of the point.
        return LocalWorldPlayer.Objects(player.Seen.First(static msg => msg.MsgID == Protocol.SC_ZONE_OBJECT_LIST_ACK))
            .OfType<CNetData.CMonsterData>()
            .MinBy(static monster => Vector3.Distance(monster.m_zPos.m_vPos, new Vector3(50, 1, 22)))!.m_nOID;
    }

    /// <summary>Returns a function that drinks one of a new character's potions, and returns the result.</summary>
    private protected static Func<int> Draughts(LocalWorldPlayer player)
    {
        CNetMsg bag = player.Seen.Last(static msg => msg.MsgID == Protocol.SC_ITEM_INVEN_LIST_ACK);
        // Skips the eight bytes before the items, which Bag skips as two ints. This reads the kept
        // message itself, not a copy.
        bag.GetLong();
        ulong draughts = bag.GetList<CNetData.CItemData>().Find(static thing => thing.m_item_index == Known.RedDraught)!.m_item_uid;
        return () =>
        {
            player.Send(Protocol.CS_ITEM_USE_REQ, msg =>
            {
                msg.Add(draughts);
                msg.Add(1);
            });
            return player.Expect(Protocol.SC_ITEM_USE_ACK).GetInt();
        };
    }

    private protected void Rise(LocalWorldPlayer player, int to)
    {
        for (int level = player.Hero.Level; level < to; level++)
        {
            World.Answers.Run("level");
        }
    }

    private protected static int Result(CNetMsg msg)
    {
        msg.GetUint();
        return msg.GetInt();
    }

    private protected static uint Attacker(CNetMsg msg)
    {
        msg.GetByte();
        return msg.GetUint();
    }

    /// <summary>
    /// Called after Attacker on the same message, this reads the next byte and uint, because
    /// Attacker stops behind its own five bytes.
    /// </summary>
    private protected static uint Struck(CNetMsg msg) => Attacker(msg);

    private protected static (int Health, int Damage) Hit(CNetMsg msg)
    {
        msg.Get(new byte[18]);
        return (msg.GetInt(), msg.GetInt());
    }

    private protected static uint Mover(CNetMsg msg)
    {
        msg.GetInt();
        msg.GetByte();
        msg.GetByte();
        return msg.GetUint();
    }

    private protected static float Speed(CNetMsg msg)
    {
        // Called only to skip its ten bytes (4 + 1 + 1 + 4).
        Mover(msg);
        msg.Take<Vector3>();
        msg.GetFloat();
        return msg.GetFloat();
    }
}
