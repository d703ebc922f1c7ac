using static Tiv.CUIDungeonResult.EDungeonResultType;

namespace Tiv;

/// <summary>Small windows that open by themselves when the server tells something.</summary>
internal sealed partial class CUIManager
{
    /// <summary>Whether the player fought by itself before it went to a boss.</summary>
    private bool? _autoBefore;

    /// <summary>The player was old enough for the millpond on the way to this map, or has become so.</summary>
    private bool _playsDice;

    private void ListenToTidings()
    {
        this.Hear(CNetHandler.s_Instance.SkillLearnt, ShowSkillGain);
        this.Hear(CNetHandler.s_Instance.ContentBlocked, CloseBlocked);
        this.Hear(CNetHandler.s_Instance.DiamondsWithdrawn, CUICashWithDrawPopup.CashWithDrawOpen);
        this.Hear(CNetHandler.s_Instance.ReportReady, OpenReport);
        this.Hear(CNetHandler.s_Instance.MissionsListed, static _ => EventUIUtility.SetAlarms());
        this.Hear(CNetHandler.s_Instance.MissionChanged, static _ => EventUIUtility.SetAlarms());
        this.Hear(CNetHandler.s_Instance.MissionRewarded, static _ => EventUIUtility.SetAlarms());
        this.Hear(CNetHandler.s_Instance.DiceBoardTold, static _ => EventUIUtility.SetAlarms());
        this.Hear(CNetHandler.s_Instance.DiceRolled, static _ => EventUIUtility.SetAlarms());
        this.Hear(CNetHandler.s_Instance.DiceRewarded, static _ => EventUIUtility.SetAlarms());
        this.Hear(CNetHandler.s_Instance.LevelUp, OnLevel);
        this.Hear(CNetHandler.s_Instance.ColosseumEnded, ShowColosseumResult);
        this.Hear(CNetHandler.s_Instance.StruggleEnded, ShowStruggleResult);
        this.Hear(CNetHandler.s_Instance.ZoneCleared, ShowZoneResult);
        this.Hear(CNetHandler.s_Instance.WaitRoomNews, OnRoom);
        this.Hear(CNetHandler.s_Instance.DungeonCalls, OnCalled);
        this.Hear(CNetHandler.s_Instance.ZoneEntered, OnArrived);
        ListenToWars();
        ListenToLeagues();
        SeasonPassHelper.Begin();
        SeasonPassHelper.s_Instance.Changed.Add(EventUIUtility.SetAlarms);
    }

    /// <summary>Missions for dice that were done too early are told once they count.</summary>
    private void OnLevel(int _)
    {
        if (!_playsDice && EventUIUtility.CheckDiceLevel())
        {
            _playsDice = true;
            EventUIUtility.StartDiceMissionEffect();
        }
        EventUIUtility.SetAlarms();
    }

    private void ShowSkillGain(uint skill) => GetCreateWindow<CUISkillGain>(UI_UID.SkillGain)?.Show(skill);

    private static void ShowColosseumResult(CNetHandler.ColosseumResult result) => CUIDungeonResult.StaticDungeonResultOpen(result.Map, e_ColosseumResult, result.Score, result.Rank);

    private static void ShowStruggleResult()
    {
        CNetData.CSColosseumData fight = CNetData.s_Instance.SColosseumData;
        CUIDungeonResult.StaticDungeonResultOpen((uint)fight.m_mapIndex, e_SColosseumResult, fight.Score);
    }

    private void ShowZoneResult(CNetHandler.ZoneClear clear)
    {
        EMapType type = CGameTable.MapData.GetValue(clear.Map).MapType;
        if (type == EMapType.MT_TOWER_OF_CHALLENGE)
        {
            CUIDungeonResult.StaticDungeonResultOpen(clear.Map, clear.Won ? e_TowerOfChallengerSuccess : e_TowerOfChallengerFail);
        }
        else if (type == EMapType.MT_STYLE_DUNGEON && clear.Won)
        {
            CUIStyleResultPopup.OpenFor(clear.Map);
        }
        else if (type == EMapType.MT_DUNGEON && clear.Won)
        {
            CloseAllActivePopup();
            GetCreateWindow<CUIDungeonClearFX>(UI_UID.DungeonClearFX)?.SetDungeonClear();
        }
    }

    /// <summary>Whoever has joined a room from elsewhere sees it.</summary>
    private void OnRoom(CNetHandler.EWaitRoomNews news)
    {
        if (news == CNetHandler.EWaitRoomNews.Joined && !IsVisible(UI_UID.StyleDungeon))
        {
            OpenWindow(UI_UID.StyleDungeon);
        }
    }

    private void OnCalled((uint Map, int Room) call)
    {
        CloseWindow(UI_UID.StyleDungeon);
        CNetData.s_Instance.StyleDungeonData.ClearRoomInfo();
        OpenWindow<CUIStyleEnterNotiPopup>(UI_UID.StyleDungeonEnterPopup)?.Call(call.Map, call.Room);
    }

    /// <summary>The ways to a guild's raids show once they are known; before a boss the fight goes on by itself.</summary>
    private void OnArrived()
    {
        _playsDice = EventUIUtility.CheckDiceLevel();
        if (CMapManager.s_Instance.IsCurMapGuildAgit() || CMapManager.On(EMapType.MT_GUILDRAID_DUNGEON))
        {
            CNetHandler.s_Instance.cs_guild_raid_list_req();
        }
        CUIBattleControl fight = m_UIMainHUD!.UIBattleControl;
        if (CMapManager.On(EMapType.MT_STYLE_DUNGEON))
        {
            CNetData.s_Instance.StyleDungeonData.ClearRoomInfo();
            _autoBefore ??= fight.AutoAttack;
            fight.AutoAttack = true;
        }
        else if (_autoBefore is { } before)
        {
            (_autoBefore, fight.AutoAttack) = (null, before);
        }
    }

    private void OpenReport()
    {
        OpenWindow(UI_UID.ReportPopup);
        CloseWindow(UI_UID.DeclarationPopup);
    }
}
