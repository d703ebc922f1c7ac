namespace Tiv;

/// <summary>Attaches the parts of players' models. Players who are far away or too many get a simple figure first.</summary>
internal sealed partial class CResManager
{
    private const float NearCamera = 20;
    private const float NearPlayer = 40;

    private readonly Dictionary<CActorPlayer, SPlayerLoadingInfo> _loadingPlayers = [];

    /// <summary>The parts to change, and the form that replaces the whole body; 0 means no form.</summary>
    private readonly record struct SPlayerLoadingInfo(List<(EPlayerPart Part, int Index)> Parts, int PetTransIndex);

    /// <summary>Requests the look of a player: head, top, bottoms and weapon, or a form instead. Only parts that differ are changed.</summary>
    public void AddPlayerPartsLoading(CActorPlayer? player, int[] partIndices, int petTransIndex)
    {
        if (player == null || partIndices.Length != (int)EPlayerPart.PP_MAX)
        {
            return;
        }
        int? forced = petTransIndex != 0 ? CActorPlayer.NoPart
            : CMapManager.HasInstance && CMapManager.s_Instance.IsResourceDefult ? 0
            : null;
        bool anew = player.PetTransIndex != petTransIndex || player.m_Resource == null;
        List<(EPlayerPart, int)> parts = [];
        for (EPlayerPart part = EPlayerPart.PP_HEAD; part < EPlayerPart.PP_MAX; part++)
        {
            int index = forced ?? partIndices[(int)part];
            if (anew || player.GetPlayerPartIndex(part) != index)
            {
                parts.Add((part, index));
            }
        }
        if (parts.Count > 0)
        {
            _loadingPlayers[player] = new SPlayerLoadingInfo(parts, petTransIndex);
            player.m_blInLoading = true;
        }
    }

    private void LoadPlayers()
    {
        if (_loadingPlayers.Count == 0)
        {
            return;
        }
        List<CActorPlayer> waiting = [.. _loadingPlayers.Keys.Where(static player => player != null)];
        waiting.Sort(static (a, b) =>
            a.IsMyPlayer != b.IsMyPlayer ? b.IsMyPlayer.CompareTo(a.IsMyPlayer) : CGameUtility.SortObjectByDistance(a, b));
        Dictionary<CActorPlayer, SPlayerLoadingInfo> wanted = new(_loadingPlayers);
        _loadingPlayers.Clear();
        foreach (CActorPlayer player in waiting)
        {
            player.m_blInLoading = false;
            if (player.IsMyPlayer || (player.Inited && player.InViewport && (IsFluent || IsSurelyView(player))))
            {
                Dress(player, wanted[player]);
            }
        }
    }

    /// <summary>Attaches the requested parts. Players who already show their full model can always change parts, however many players there are.</summary>
    private void Dress(CActorPlayer player, SPlayerLoadingInfo info)
    {
        RecountVisible(); // includes players who were shown in this frame
        bool wholly = player.IsMyPlayer || player is { m_Resource: not null, PlayerDummy: null }
            || (IsNear(player) && (HasRoom(EObjectBaseType.OT_ACTOR_PLAYER) || IsSurelyView(player)));
        if (wholly || (player.m_Resource == null && !WearDummy(player, info.PetTransIndex)))
        {
            player.RestoreDummy();
            UpdatePlayerParts(player, info.Parts, info.PetTransIndex);
            player.SoulFx = player.EnterPlayer?.PlayerData?.m_blWeaponSoulEffect ?? false;
        }
        if (player.IsHide)
        {
            player.SetHide(true);
        }
    }

    private static bool IsNear(CActorPlayer player)
    {
        Vector3 goal = player.GetMoveTargetDestination();
        return (CMainCamera.HasInstance && CMainCamera.s_Instance.GetCameraTargetDist(goal) < NearCamera)
            || (CActorMyPlayer.HasInstance && Vector3.Distance(CActorMyPlayer.s_Instance.GetMoveTargetDestination(), goal) < NearPlayer);
    }
}
