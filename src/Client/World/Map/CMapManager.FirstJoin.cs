using System.Collections;

namespace Tiv;

/// <summary>The requests after arriving: some once for each character, others on each map.</summary>
internal sealed partial class CMapManager
{
    private const float BetweenRequests = 0.1f;
    private const int ReportEvery = 3600;
    private const int GuildMissions = 2;
    private const int NoviceMissions = 11;
    private const int DiceMissions = 12;

    /// <summary>The kinds of opened windows whose counts are reported to the server together with the clicks.</summary>
    private static readonly int[] s_windowChecks = [3, 4, 5];

    [Lasts(Life.Program)] private static Routine? s_learning;

    /// <summary>Asks for everything about the character that the server doesn't send by itself.</summary>
    private static void Learn()
    {
        Net.StopRoutine(s_learning);
        s_learning = Net.StartRoutine(FirstJoin(Clock.Frame));
    }

    /// <summary>After a lost connection, asks again for everything that the first arrival asks for, as changes in between weren't received.</summary>
    public static void LearnAnew()
    {
        CNetData.s_Instance.Party.Lose();
        CNetData.s_Instance.m_blSetStorageList = false; // the last items put into storage may be missing
        Net.cs_my_player_info_req(CNetData.s_Instance.MyPlayerID);
        Net.cs_item_inven_list_req();
        Net.cs_quest_ing_list_req();
        Net.cs_pet_list_req(true);
        Net.cs_post_box_list_req();
        Net.cs_friend_relation_list_req();
        Net.cs_alert_friend_list_req();
        Net.cs_achieve_complete_time_list_req(onlyNew: true);
        if (IAPManager.HasInstance)
        {
            IAPManager.s_Instance.SendAgain();
        }
        AskForEvents();
        Learn();
    }

    private static IEnumerator FirstJoin(int begun)
    {
        foreach (Action ask in (Action[])
        [
            () =>
            {
                Net.cs_player_load_first_call_req();
                Net.cs_auction_check_count_req();
                Net.cs_worldauction_check_count_req();
                Net.cs_user_withdraw_cash_req();
            },
            Net.cs_content_block_list_req,
            AskForGuild,
            SeasonPassHelper.InitSeasonPassHelper,
            Net.cs_player_challenge_tower_req,
            Net.cs_player_map_limit_list_req,
            () =>
            {
                Net.PartyChanged.Raise(); // the party may have ended meanwhile
                CNetData.s_Instance.IsParcelListSet = false;
                Net.TellMissedNews(begun);
                Net.FindMoved();
                Net.cs_ban_list_req();
            },
            static () => Net.cs_user_set_game_option_req(COption.AlramPush, COption.AlramPushNight,
                COption.AlramItemGlobalMessageCharacterHide, COption.AlramWeaponSoulEffectOn),
            Net.cs_domain_tax_rate_list_req,
            Net.AskForBidsLeft,
            Net.cs_guildauction_ing_req,
            Net.cs_gac_guild_list_req,
            Net.cs_waitroom_info_req,
        ])
        {
            yield return Wait.RealSeconds(BetweenRequests);
            ask();
        }
        yield return Wait.Until(static () => ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_START));
        yield return Wait.Until(() => !Net.IsAwaitingSince(begun));
        Net.Settle();
        AnnounceNewContents();
    }

    public static void AskForGuild()
    {
        if (CNetData.s_Instance.IsGuild())
        {
            Net.cs_guild_myinfo_req();
            Net.cs_guild_raid_list_req();
            Net.cs_mission_list_req(GuildMissions);
            Net.cs_guild_race_info_req();
            Net.cs_guild_race_member_cur_ranking_req();
        }
        else if (CNetData.s_Instance.m_GuildMyData.m_nGuildUID != 0)
        {
            Net.EndMembership(); // the membership ended meanwhile
        }
    }

    private static void AskForEvents()
    {
        Net.cs_mission_list_req(NoviceMissions);
        Net.cs_mission_list_req(DiceMissions);
        Net.cs_player_dice_event_info_req();
        Net.cs_bingo_data_req();
        Net.cs_player_shop_log_day_req();
    }

    /// <summary>Reports the clicks counted on the last map and starts counting anew, with a report each hour.</summary>
    private void CountClicks()
    {
        CNetData.CMacroHitClickData counts = CNetData.s_Instance.m_macroHitData;
        if (counts.m_nPlayerUID == 0)
        {
            counts.m_nPlayerUID = CNetData.s_Instance.MyPlayerID;
        }
        else if (counts.m_nAttackButtonCount + counts.m_nTargetChangeButtonCount > 0
            || counts.m_nTargetChangeCountduringAuto + counts.m_nTargetSelectCountduringAuto
                + counts.m_nTeleportCountduringAuto + counts.m_nTargetTabChangeCountduringAuto > 0)
        {
            Net.cs_player_macro_hit_click_req(counts);
        }
        Array.ForEach(s_windowChecks, Net.cs_player_macro_ui_check_req);
        (counts.m_nMapIndex, counts.m_lStartTime) = (m_nMapID, GameTimer.GetServerTime());
        CancelCalls(ReportHour); // ends the hourly report from before a lost connection
        CallAfter(1, ReportHour, every: 1);
    }

    private void ReportHour()
    {
        CNetData.CMacroHitClickData counts = CNetData.s_Instance.m_macroHitData;
        if (GameTimer.GetServerTime() - counts.m_lStartTime >= ReportEvery)
        {
            Net.cs_player_macro_hit_click_req(counts);
            Array.ForEach(s_windowChecks, Net.cs_player_macro_ui_check_req);
            counts.m_lStartTime = GameTimer.GetServerTime();
        }
    }
}
