using System.Collections;

namespace Tiv;

/// <summary>Everything between the loading of a map and the moment the player stands there.</summary>
internal sealed partial class CMapManager
{
    public const int ACTIVE_BGM_DEFULT = -1;

    /// <summary>The map's own music. <see cref="m_ActiveBGM"/> has others for the phases of a war.</summary>
    public Sound? m_BGM;
    public float m_fBGMVolume = 1;
    public List<Sound?> m_ActiveBGM = [];

    /// <summary>True if this is the first map since the character was chosen.</summary>
    public static bool FirstGameJoin => Net.Journey.First;

    private static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>Plays one of the map's pieces of music; -1 is its own.</summary>
    public void SetActiveBGM(int index)
    {
        CSoundManager.s_Instance.BGMVolume = m_fBGMVolume;
        CSoundManager.s_Instance.ChangeBGM(m_ActiveBGM.ElementAtOrDefault(index) ?? m_BGM);
    }

    /// <summary>The server has let the player in; its announcements are meant for this map from now on.</summary>
    public void ZoneEnterComplete()
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer player = CActorMyPlayer.s_Instance;
            if (!player.IsAlive || player.DeadState != CActorMyPlayer.EDeadState.DT_NONE)
            {
                player.OnActorStop();
                Net.cs_zone_player_revival_req(1);
            }
            player.SetLabelColor();
        }
        Net.cs_store_buy_count_list_req(); // must be known before the offers, so that bought goods aren't offered again
        if (FirstGameJoin)
        {
            CNetData.s_Instance.m_macroHitData.m_nPlayerUID = 0;
            Learn();
            Net.cs_user_resolution_check_noti();
            IAPManager.s_Instance.InitializePurchasing();
        }
        else
        {
            Net.cs_buff_list_req();
            Net.cs_monster_buff_list_req();
            Net.cs_player_restore_expitem_list_simple_req();
            if (Net.IsPartyMaster)
            {
                Net.cs_party_target_clear_req();
            }
        }
        if (ZadadiDivUdavod.IsEnableFandomBox())
        {
            ZadadiDivUdavod.CreateInstance();
            Net.cs_user_fandombox_code_req();
        }
        if (IsOccupyWarMap && CNetData.s_Instance.OccupyWar.m_listAllJoinedMember.Count == 0)
        {
            Net.cs_occupy_war_member_list_req(); // the chat here only has these members
        }
        COption.SetFrameRate();
        AskForEvents();
        CountClicks();
        LimitStay();
    }

    /// <summary>Brings the pet along that was out on the last map.</summary>
    public void AutoPetSummon()
    {
        if (!CActorMyPlayer.HasInstance)
        {
            return;
        }
        if (IsNotPet)
        {
            CResManager.s_Instance.DeletePet(CResManager.PetOf(CActorMyPlayer.MyUID), restore: true);
        }
        else if (CActorMyPlayer.s_Instance.GetPet == null && CNetData.s_Instance.m_MyPlayer.m_nLastSummonPetIdx is > 0 and var last)
        {
            Net.cs_pet_summon_req((uint)last);
        }
    }

    protected override void OnStart() => StartRoutine(Begin());

    private IEnumerator Begin()
    {
        while (CSceneLoadManager.s_blLoading)
        {
            yield return null;
        }
        if (Net.Journey is not Journey.Loading)
        {
            yield break; // the player is going elsewhere already
        }
        if (!Net.IsLogined)
        {
            Net.Troubled.Raise(new NetTrouble(ENetTrouble.Disconnected));
            yield break;
        }
        Progress(0.2f);
        if (Net.IsOnStartMap)
        {
            FBAnalytics.EventTutorialStart(CGameTable.MapData.GetValue(m_nMapID).Name);
        }
        if (!CUIManager.HasInstance)
        {
            CUIManager.Load();
        }
        Progress(0.4f);
        if (!CNetData.s_Instance.HasMyPlayer || !CActorMyPlayer.HasInstance)
        {
            yield return Net.Step(Protocol.CS_MY_PLAYER_INFO_REQ,
                static () => Net.cs_my_player_info_req(CNetData.s_Instance.m_nSelectPlayerID));
            if (!CActorMyPlayer.HasInstance)
            {
                yield break; // the player has been told
            }
            yield return Wait.Until(static () => !CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance.Inited);
        }
        Progress(0.8f);
        yield return Net.Step(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, () => Net.cs_zone_enter_complete_req(m_nMapID));
        if (!IsMapStart)
        {
            yield break; // the server sent the player elsewhere or refused; the player has been told
        }
        SetActiveBGM(ACTIVE_BGM_DEFULT);
        PlaceMyPlayer();
        CUIManager.s_Instance.GetorCreateUIInven?.Close(); // creates the window now, so that it opens without a delay later
        HasPlayer = true;
        Progress(1);
        yield return CResManager.s_Instance.OnClearMemory();
        yield return null;
        if (CSceneLoadManager.s_blLoading)
        {
            yield break; // the next loading screen is shown already
        }
        CSceneLoadManager.s_Instance.EndSceneLoad(blUseFade: true);
        TellMapBuff();
    }

    private static void Progress(float part) => CLoading.ProgressIncrease(part);

    private void PlaceMyPlayer()
    {
        if (!CActorMyPlayer.HasInstance)
        {
            return;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        CNetData.STZonePos place = CNetData.s_Instance.m_MyPlayer.m_ZonePos;
        Vector3 at = place.IsZero && CMainCamera.HasInstance && CMainCamera.s_Instance.GetSpawn() is { } spawn
            ? spawn.Position
            : place.m_vPos;
        CGameUtility.SamplePosition(at, out Vector3 ground, sampleAllowed: true);
        player.SetPosition(ground);
        player.SetRotation(place.m_fDir);
        CResManager.s_Instance.MakeRoom();
        player.ChangePlayerCurrentParts();
        player.CreateHud();
        player.SceneChangeRefreshTime();
        AutoPetSummon();
        player.GetPet?.ComeBeside(player);
        if (CMainCamera.HasInstance)
        {
            CMainCamera.s_Instance.SetTarget(player.Node);
        }
    }

    /// <summary>Warns the player of maps with a harmful buff.</summary>
    private void TellMapBuff()
    {
        string text = m_sMapData.Map_Buff == 0 ? "" : CGameTable.BuffData.GetValue(m_sMapData.Map_Buff).Buff_Kind switch
        {
            EBuffKind.BK_FROSTBITE => "msg_move_map_frost",
            EBuffKind.BK_POLLUTION => "msg_move_map_polluted",
            _ => "",
        };
        if (text.Length > 0)
        {
            CNotice.Show(CLocalization.GetValue(text), showTime: CNotice.NewsTime);
        }
    }
}
