/*
 * Runs the gate of a peacetime castle map: it reports the gate's state, and lets the master of the
 * guild that holds the castle move or repair it. Requests look the gate up through Gate, which
 * keeps the object in _gate after the first search, because an open gate is no longer among the
 * zone's entities. _open, _moved and _mended hold the rest of the state in memory, and Left turns
 * the two times into the waiting times that are checked and sent.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>A castle in times of peace. The master of its guild can open, close and repair the gate.</summary>
internal sealed partial class CastleYard(World world) : Requests(world)
{
    private const int RestAfterRepair = 60;

    /// <summary>The gate. It is removed from the map while it is open.</summary>
    private Target? _gate;
    private bool _open;
    /// <summary>
    /// Negative infinity makes Left return 0, so the first move and the first repair don't have to
    /// wait.
    /// </summary>
    private double _moved = double.NegativeInfinity, _mended = double.NegativeInfinity;

    private CGameTable.CGuildWar Rules => World.Data!.Wars.Rules;
    private double Time => World.Get<Field>().Time;

    public override string Word => "yard";

    /// <summary>For tests: "fell" destroys the gate.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        if (words.FirstOrDefault() == "fell" && !_open && Gate(hero) is { IsAlive: true } gate)
        {
            hero.Zone.Fell(gate, hero);
        }
    }

    [Request(Protocol.CS_ZONE_CASTLE_NORMAL_INFO_REQ)]
    private void Info(Hero hero)
    {
        hero.Send(Answers.SC_ZONE_CASTLE_NORMAL_INFO_ACK(hero.Id, _open ? 1 : 0, Left(_moved, Rules.Siege_Normal_Door_Open_Cooltime)));
    }

    [Request(Protocol.CS_ZONE_CASTLE_NORMAL_WALL_OPEN_REQ)]
    private void Move(Hero hero, uint unused, int openId)
    {
        bool open = openId != 0;
        Target? gate = Gate(hero);
        Protocol.ErrorCode result = gate == null || !IsMaster(hero) ? ERR_CASTLE_NORMAL_OPEN_NO_PERMITION
            : Left(_moved, Rules.Siege_Normal_Door_Open_Cooltime) > 0 ? ERR_CASTLE_NORMAL_OPEN_COOLTIME
            : !gate.IsAlive ? ERR_CASTLE_NORMAL_ALAEDY_OPEN // a destroyed gate has to be repaired first
            : ERR_SUCCESS;
        // Asking for the state that the gate already has is answered with success, but doesn't
        // restart the waiting time.
        if (result == ERR_SUCCESS && open != _open)
        {
            (_open, _moved) = (open, Time);
            if (open)
            {
                gate!.OpenWay();
            }
            else
            {
                gate!.Stand(gate.Team, gate.Health); // closing the gate doesn't repair it
            }
        }
        hero.Send(Answers.SC_ZONE_CASTLE_NORMAL_WALL_OPEN_ACK(0, _open ? 1 : 0, result,
            Left(_moved, Rules.Siege_Normal_Door_Open_Cooltime)));
    }

    [Request(Protocol.CS_ZONE_CASTLE_NORMAL_OBJ_REGEN_LIST_REQ)]
    private void List(Hero hero)
    {
        hero.Send(Answers.SC_ZONE_CASTLE_NORMAL_OBJ_REGEN_LIST_ACK(0, Gate(hero) is not { } gate ? [] :
        [
            new CSiegeNormalEquipInfo
            {
                // An open gate is shown with 0 HP, while nPreHp still carries the health with
                // which it will stand again.
                nObjectType = (int)gate.Kind, nObjectUID = (int)gate.Id,
                nHp = _open ? 0 : gate.Health, nPreHp = gate.Health, nMaxHp = gate.MaxHealth,
                nBatchIndex = (int)gate.Placement.Index, nRemainCoolTimeSec = Left(_mended, RestAfterRepair),
            },
        ]));
    }

    [Request(Protocol.CS_ZONE_CASTLE_NORMAL_OBJ_REGEN_REQ)]
    private void Mend(Hero hero)
    {
        var coin = (EPropertType)Rules.Siege_Normal_Door_Regen_Money_Type;
        Target? gate = Gate(hero);
        // The order matters: Pay comes last, so that nobody is charged for a repair that is
        // refused for another reason. Only a closed, destroyed gate gets that far.
        Protocol.ErrorCode result = gate == null || !IsMaster(hero) ? ERR_CASTLE_NORMAL_NO_PERMITION
            : _open ? ERR_CASTLE_NORMAL_OPENSTATE_NO_REGEN
            : gate.IsAlive ? ERR_SIEGE_OBJ_ALREADY_REGEN
            : Left(_mended, RestAfterRepair) > 0 ? ERR_CASTLE_NORMAL_NO_TIME
            : hero.Pay(coin, Rules.Siege_Normal_Door_Regen_Money_Value) == ERR_SUCCESS ? ERR_SUCCESS : ERR_CASTLE_NORMAL_NO_GOLD;
        if (result == ERR_SUCCESS)
        {
            // The wait for the next repair runs from this one, not from the gate's next fall.
            _mended = Time;
            gate!.Restore(gate.Team);
        }
        hero.Send(Answers.SC_ZONE_CASTLE_NORMAL_OBJ_REGEN_ACK(hero.Id, 0, 0, result, 0));
    }

    /// <summary>The gate of the castle where the player is; null elsewhere.</summary>
    private Target? Gate(Hero hero) => hero.Zone.Data.Maps[hero.Zone.Map.Id].MapType == EMapType.MT_CASTLE_NORMAL
        ? _gate ??= hero.Zone.Entities.OfType<Target>().First(static target => target.Sort == EDestroyObjectType.E_SIEWAR_CASTLE_GATE)
        : null;

    /// <summary>
    /// The map where the player stands names its castle in BelongToCastle, which has to be the
    /// castle that the guild holds. For a guild without a castle the comparison is false.
    /// </summary>
    private bool IsMaster(Hero hero) =>
        hero.Guild is { } guild
            && World.Guilds.CastleOf(guild)?.Map == hero.Zone.Data.Maps[hero.Zone.Map.Id].BelongToCastle
            && guild.Members.Exists(member => member.Uid == hero.Id && member.Position == EGuildUserPosition.GUP_MASTER);

    /// <summary>
    /// Rounded up, so that 0 means the wait is over: after a move at 100 with a rest of 30, there
    /// are 10.5 left at 119.5, which gives 11.
    /// </summary>
    private int Left(double since, double rest) => (int)Math.Ceiling(Math.Max(0, since + rest - Time));
}
