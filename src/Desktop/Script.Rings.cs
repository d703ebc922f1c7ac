using System.Numerics;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>What the game leaves to the player's hand: to step out of marked ground, and to look for places to which nothing leads.</summary>
internal sealed partial class Script
{
    /// <summary>Of so many rings, a newcomer overlooks one.</summary>
    private const int Overlooks = 5;
    private const int MostSteps = 12;
    private const float SearchTime = 35, Spare = 1;

    /// <summary>Where the places lie that errands ask players to find.</summary>
    private static readonly Dictionary<uint, Vector2> s_hidden = new()
    {
        [104] = new(40, 20), [107] = new(29, 43.6f), [108] = new(33, 53), [109] = new(45, 45),
    };

    private int _rings;
    private bool _seesRing;

    /// <summary>Clicks beside a ring in which the character stands. False if there is none, or if it was overlooked.</summary>
    private bool StepAside()
    {
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        bool sees = IsMarked(player.Node.Position, room: 0);
        bool isNew = sees && !_seesRing;
        _seesRing = sees;
        _rings += isNew ? 1 : 0;
        if (!isNew || _rings % Overlooks == 0 || player.Pursuit is Pursuit.Hunt)
        {
            return false;
        }
        Vector3 from = player.Node.Position;
        Vector3? aside = Standing.Places(Navigation.Ground, from, from + Vector3.UnitZ, IsNoWayOut, rings: MostSteps)
            .Select(static place => (Vector3?)place)
            .FirstOrDefault();
        if (aside is { } place)
        {
            player.Visit(place);
        }
        return aside != null;

        bool IsNoWayOut(Vector3 place) => IsMarked(place, Spare)
            || !CMapManager.s_Instance.GetCellMovable(place, onlyMap: false, portal: false)
            || CGameUtility.HaveBarrierInPos(from, place);
    }

    private static bool IsMarked(Vector3 place, float room) => CResManager.s_Instance.Signs.Values
        .Any(sign => CGameUtility.Flat(place - sign.Place).Length() < sign.Reach + room);

    /// <summary>Goes to the map where the place lies, looks round for a while, and finds it.</summary>
    private void Search(CGameTable.SQuestData row)
    {
        if (Net.MapID != row.Mission_Map_Id)
        {
            Net.cs_zone_warp_cost_req(row.Mission_Warp_Id);
        }
        else if (_lately.TryAdd($"search {row.Index}", _played))
        {
            Spend(SearchTime);
        }
        else
        {
            Vector2 place = s_hidden[row.Mission_Clear_Id];
            CActorMyPlayer.s_Instance.MoveTargetPosition(new Vector3(place.X, 0, place.Y), 0, findPath: true);
        }
    }
}
