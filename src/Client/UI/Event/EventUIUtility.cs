namespace Tiv;

/// <summary>Which events run for the player, and whether rewards can be collected in them.</summary>
internal static class EventUIUtility
{
    private const string KnownKey = "Events_Known";

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>True once the player has opened the events. Until then no news about events is shown, as the player wouldn't know what it means.</summary>
    public static bool AreKnown
    {
        get => Preferences.Current.Get(KnownKey, 0) == 1;
        set => Preferences.Current.Set(KnownKey, value ? 1 : 0);
    }

    public static bool EventIconCheck() =>
        EventNoviceOpenCheck() || SeasonPassOpenCheck() || EventDiceOpenCheck() || EventBingoOpenCheck() || EventMatchOpenCheck();

    /// <summary>The missions for new characters stay open until all rewards are collected and no further row of missions follows.</summary>
    public static bool EventNoviceOpenCheck() =>
        FinalNovice() is { } final
        && (final.Mission.m_nState != (int)EQuestState.QS_DONE || final.Event.NextGroupID != 0 || Waits(Data.m_dicEventNoviceMissionData));

    public static bool SeasonPassOpenCheck() =>
        Data.SeasonPass.m_nTivPassState
            is (int)SeasonPassHelper.SeasonPassOpenState.Progress or (int)SeasonPassHelper.SeasonPassOpenState.Reward;

    public static bool EventDiceOpenCheck() =>
        GameTimer.GetServerTimeToDateTime() is var now
        && CGameTable.EventConfig.Dice_DateStart <= now
        && now <= CGameTable.EventConfig.Dice_DateEnd;

    public static bool CheckDiceLevel() => EventDiceOpenCheck() && Data.GetMyPlayerLevel() >= CGameTable.EventConfig.Dice_LevelMin;

    public static bool EventBingoOpenCheck() => Runs(CGameTable.EventList.GetBingoEventData());
    public static bool EventMatchOpenCheck() => Runs(CGameTable.EventList.GetMatchEventData());

    /// <summary>The mission that is done once all others of its event are.</summary>
    public static (CNetData.CMissionData Mission, CGameTable.SEventList Event)? FinalNovice()
    {
        foreach (CNetData.CMissionData mission in Data.m_dicEventNoviceMissionData.Values)
        {
            if (CGameTable.EventNovice.TryGet(mission.m_nIdx, out var row)
                && row is { MissionNum: 0 }
                && CGameTable.EventList.GetValue(row.GroupID) is { } found)
            {
                return (mission, found);
            }
        }
        return null;
    }

    /// <summary>True if a reward can be collected.</summary>
    public static bool Waits(Dictionary<uint, CNetData.CMissionData> missions)
    {
        foreach (CNetData.CMissionData mission in missions.Values)
        {
            if (IsDone(mission))
            {
                return true;
            }
        }
        return false;
    }

    public static void StartDiceMissionEffect()
    {
        foreach (CNetData.CMissionData mission in Data.m_dicEventDiceMissionData.Values.Where(IsDone))
        {
            Data.m_qMissionAchieveNoticeInfo.Enqueue(new CNetData.SMissionNoticeInfo(EPopupMissionType.PMT_DiceMission, mission.m_nIdx));
        }
    }

    private static bool Runs(CGameTable.SEventList? row) => row != null && GameTimer.GetServerTimeToDateTime() is var now
        && row.OpenTime <= now && now <= row.CloseTime && Data.GetMyPlayerLevel() >= row.OpenLevel;

    private static bool IsDone(CNetData.CMissionData mission) => mission.m_nState == (int)EQuestState.QS_COMPLETE;
}
