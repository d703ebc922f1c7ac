namespace Tiv;

/// <summary>Everything that is counted per day: attendance, the tower, time on limited maps, purchases and the season pass.</summary>
internal sealed partial class CNetHandler
{
    public Signal<CNetData.StAttendanceInfo> Attended { get; } = new();

    /// <summary>Raised when all attendance boards have been renewed, for example on a new day.</summary>
    public Signal AttendanceTold { get; } = new();

    /// <summary>Raised with a refusal, which the attendance window shows before it closes.</summary>
    public Signal<Protocol.ErrorCode> AttendanceRefused { get; } = new();
    public Signal TowerReset { get; } = new();
    public Signal MapTimesChanged { get; } = new();

    public Signal<CNetData.CSeasonPassData> SeasonPassChanged { get; } = new();

    public void cs_player_attendance_check_req(int nGroupIdx) => Send(CS_PLAYER_ATTENDANCE_CHECK_REQ(nGroupIdx));
    public void cs_player_attendance_group_select_req(int nAttendanceGroupIndex) =>
        Send(CS_PLAYER_ATTENDANCE_GROUP_SELECT_REQ(nAttendanceGroupIndex));
    public void cs_player_challenge_tower_req() => Ask(CS_PLAYER_CHALLENGE_TOWER_REQ());
    public void cs_player_tiv_pass_info_req() => Ask(CS_PLAYER_TIV_PASS_INFO_REQ());

    public void cs_player_map_limit_list_req() => Ask(CS_PLAYER_MAP_LIMIT_LIST_REQ());

    public void cs_player_shop_log_day_req() => Ask(CS_PLAYER_SHOP_LOG_DAY_REQ(NetData.MyPlayerID));

    [Answer(Protocol.SC_PLAYER_ATTENDANCE_CHECK_ACK)]
    private void sc_player_attendance_check_ack(Protocol.ErrorCode result, CNetData.StAttendanceInfo info)
    {
        if (result != 0)
        {
            AttendanceRefused.Raise(result);
            return;
        }
        NetData.AttendanceData.dicAtt.Set(info.m_nAttendanceType, info);
        RemindOfStamps();
        Attended.Raise(info);
    }

    [Answer(Protocol.SC_PLAYER_ATTENDANCE_DATA_NOTI)]
    private void sc_player_attendance_data_noti(List<CNetData.StAttendanceInfo> infos)
    {
        NetData.AttendanceData.dicAtt.Clear();
        infos.ForEach(info => NetData.AttendanceData.dicAtt.Set(info.m_nAttendanceType, info));
        RemindOfStamps();
        AttendanceTold.Raise();
    }

    /// <summary>Marks the menu if a stamp can be collected. The daily board has no record before its first stamp.</summary>
    private void RemindOfStamps()
    {
        UISignal.SetSignal(UISignal.ESignalType.Btn_Attendance, AttendanceHelper.RecordOf(EAttendanceType.DAILY) == null
            || NetData.AttendanceData.dicAtt.Values.Any(static record => record.m_nCheckAble == 1));
        UISignal.SetSignal(UISignal.ESignalType.Tab_Attendance_Premium,
            AttendanceHelper.RecordOf(EAttendanceType.PREMIUM) is { m_nCheckAble: 1 });
    }

    /// <summary>The player has chosen a group. This also counts as attendance; the answer to that brings the record.</summary>
    [Answer(Protocol.SC_PLAYER_ATTENDANCE_GROUP_SELECT_ACK)]
    private void sc_player_attendance_group_select_ack(Protocol.ErrorCode result, CNetData.StAttendanceInfo info)
    {
        if (result != 0)
        {
            AttendanceRefused.Raise(result);
            return;
        }
        NetData.AttendanceData.dicAtt.Remove(info.m_nAttendanceType);
        cs_player_attendance_check_req(info.m_nAttendanceGroupIndex);
    }

    [Answer(Protocol.SC_PLAYER_CHALLENGE_TOWER_ACK)]
    private void sc_player_challenge_tower_ack(CNetData.CTowerOfChallengeClearInfo now)
    {
        TakeTower(now);
    }

    [Answer(Protocol.SC_PLAYER_CHALLENGE_TOWER_RESET_ACK)]
    private void sc_player_challenge_tower_reset_ack(Protocol.ErrorCode result, CNetData.CTowerOfChallengeClearInfo now)
    {
        if (!TellFailure(result))
        {
            TakeTower(now);
            TowerReset.Raise();
        }
    }

    /// <summary>Takes over the tower's progress. The chosen floor is kept until another one has been cleared or the tower is reset.</summary>
    private void TakeTower(CNetData.CTowerOfChallengeClearInfo now)
    {
        CNetData.CTowerOfChallengeClearInfo tower = NetData.m_cTowerChallengeClearInfo;
        int before = tower.nChallengeTowerLastFloorClear;
        tower.nChallengeTowerLastFloorClear = now.nChallengeTowerLastFloorClear;
        tower.nChallengeTowerResetCntToday = now.nChallengeTowerResetCntToday;
        if (tower.nChallengeTowerLastFloorClear != 0 || before != 0)
        {
            tower.LastEnterFloor = tower.nChallengeTowerLastFloorClear;
        }
    }

    [Answer(Protocol.SC_PLAYER_MAP_LIMIT_LIST_ACK)]
    private void sc_player_map_limit_list_ack(List<CNetData.CMapGroupData> groups)
    {
        NetData.m_dicMapLimitList.Clear(); // cleared only now, as windows would otherwise show no time left meanwhile
        groups.ForEach(group => NetData.m_dicMapLimitList[group.nIndex] = group);
        MapTimesChanged.Raise();
    }

    [Answer(Protocol.SC_PLAYER_MAP_LIMIT_NOTI)]
    private void sc_player_map_limit_noti(CNetData.CMapGroupData group)
    {
        NetData.m_dicMapLimitList[group.nIndex] = group;
        MapTimesChanged.Raise();
    }

    [Answer(Protocol.SC_PLAYER_SHOP_LOG_DAY_ACK)]
    private void sc_player_shop_log_day_ack(int unused, int today, List<ShopLine> lines)
    {
        NetData.m_cShopBuyLog.Clear();
        lines.ForEach(line => NetData.m_cShopBuyLog.AddShoplogBuyDay(line.Goods, today, line.Until, line.Bought, line.Reset));
    }

    [Answer(Protocol.SC_PLAYER_TIV_PASS_INFO_NOTI)]
    private void sc_player_tiv_pass_info_noti(CNetData.CSeasonPassData pass)
    {
        NetData.SeasonPass = pass;
        SeasonPassChanged.Raise(pass);
    }
}
