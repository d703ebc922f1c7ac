/*
 * Sends the counts of how the player used the attack, target and window controls. Each report
 * covers the time since the one before it, because the counters are set back to zero once the
 * message has been handed to Send.
 */
namespace Tiv;

/// <summary>Reports to the server how the player uses the controls. The server looks for programs that play.</summary>
internal sealed partial class CNetHandler
{
    private const uint ClickReport = 2;

    public void cs_player_macro_check_req(uint _nPlayerUID, int _nIndex, int _nX, int _nY) =>
        Send(CS_PLAYER_MACRO_CHECK_REQ(_nPlayerUID, _nIndex, _nX, _nY));

    /// <summary>Sends the counts and resets them. The caller sets the new starting time.</summary>
    public void cs_player_macro_hit_click_req(CNetData.CMacroHitClickData _data)
    {
        (_data.m_nMacroCheckIndex, _data.m_lEndTime) = (ClickReport, GameTimer.GetServerTime());
        ((ReadOnlySpan<bool>)
        [
            COption.OptionTargetViewFirstTabRhsRanking1, COption.OptionTargetViewFirstTabRhsRanking2,
            COption.OptionTargetViewFirstTabRhsRanking3, COption.OptionTargetViewFirstTabRhsRanking4,
            COption.OptionTargetViewFirstTabRhsRanking5, COption.OptionTargetViewFirstTabRhsRanking6,
            COption.OptionTargetViewFirstTabRhsRanking7,
        ]).CopyTo(_data.m_aryAttackButtonOption);
        ((ReadOnlySpan<bool>)
        [
            COption.OptionTargetViewFirstTabLhsRanking1, COption.OptionTargetViewFirstTabLhsRanking2,
            COption.OptionTargetViewFirstTabLhsRanking3, COption.OptionTargetViewFirstTabLhsRanking4,
            COption.OptionTargetViewFirstTabLhsRanking5, COption.OptionTargetViewFirstTabLhsRanking6,
            COption.OptionTargetViewFirstTabLhsRanking7,
        ]).CopyTo(_data.m_aryTargetChangeButtonOption);
        // The message must be built from the data before the lines below clear it; clearing first
        // would report zeros. The options and m_lEndTime are left in place, as they are filled in
        // anew for the next report.
        Send(CS_PLAYER_MACRO_HIT_CLICK_REQ(_data));
        _data.m_nAttackButtonCount = _data.m_nTargetChangeButtonCount = _data.m_nTargetChangeCountduringAuto = 0;
        _data.m_nTargetSelectCountduringAuto = _data.m_nTeleportCountduringAuto = _data.m_nTargetTabChangeCountduringAuto = 0;
        _data.m_blCheckListPKPlayer = false;
    }

    public void cs_player_macro_ui_check_req(int _macro_check_type)
    {
        // A kind that was never counted reads as 0, the same as one already reported, and nothing
        // is sent for it. With a count of 4, the 4 is sent and the next call sends nothing until
        // the counter grows again.
        if (NetData.m_DicMacroUIData.GetValueOrDefault(_macro_check_type) is not 0 and var count)
        {
            Send(CS_PLAYER_MACRO_UI_CHECK_REQ(_macro_check_type, count));
            NetData.m_DicMacroUIData[_macro_check_type] = 0;
        }
    }
}
