/*
 * Asks about a selected player and passes the answer on through PlayerIntroduced. It also handles
 * the end of a player's action on an object and shows a changed wanted grade on the player's own
 * character. Messages about characters that can't be found are dropped.
 */
namespace Tiv;

/// <summary>Information about selected players, and what others do with objects.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with the server's information about the selected player.</summary>
    public Signal<SelectedPlayer> PlayerIntroduced { get; } = new();

    public readonly record struct SelectedPlayer(uint ID, string Name, uint GuildUID, string GuildName, short GuildMark);

    public void cs_zone_player_select_req(uint player) => Ask(CS_ZONE_PLAYER_SELECT_REQ(player));
    public void cs_player_region_enter_req(int region) => Send(CS_PLAYER_REGION_ENTER_REQ((uint)region));
    public void cs_world_siege_war_state_req() => Ask(CS_WORLD_SIEGE_WAR_STATE_REQ());

    [Answer(Protocol.SC_ZONE_PLAYER_SELECT_ACK, InWorld = true)]
    private void sc_zone_player_select_ack(uint iD, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name,
        uint guildUID, [Sent(CNetData.MAX_GUILD_NAME_SIZE)] string guildName, short guildMark)
    {
        var player = new SelectedPlayer(iD, name, guildUID, guildName, guildMark);
        // ID 0 is dropped. A player without a guild is introduced only on battle maps; elsewhere
        // such an answer raises nothing.
        if (player.ID != 0 && (player.GuildUID != 0 || CMapManager.IsBattleMap))
        {
            PlayerIntroduced.Raise(player);
        }
    }

    [Answer(Protocol.SC_ZONE_INTERACTION_NOTI, InWorld = true)]
    private void sc_zone_interaction_noti(Protocol.ErrorCode result, uint id, byte kind, uint thing)
    {
        if (CResManager.s_Instance.FindPlayer(id) is not { } player)
        {
            return;
        }
        // For other players only the action ends, whatever the result. For the player's own
        // character the object tells its message, and only on success.
        if (!player.IsMyPlayer)
        {
            player.OnActionEnd();
        }
        else if (result == 0)
        {
            CResManager.s_Instance.FindInteractionObject(thing)?.Tell();
        }
        // During a cooldown the player reads that the object is taken; with null, TellFailure gets
        // no text of its own to show.
        TellFailure(result, result == Protocol.ErrorCode.ERR_COOLTIME ? CLocalization.GetValue("msg_object_taken") : null);
    }

    [Answer(Protocol.SC_ZONE_PLAYER_WANTED_GRADE_CHANGE_ACK)]
    private void sc_zone_player_wanted_grade_change_ack(uint id, byte grade)
    {
        // Applies only if the player's own character exists, has its data and carries this ID.
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance is { EnterPlayer.PlayerData: { } data } me && me.m_nID == id)
        {
            data.m_byWantedGrade = grade;
            // The grade is stored first, so it is kept even if there is no HUD to show it.
            me.HudUnitManager?.SetWantedIcon(grade);
        }
    }
}
