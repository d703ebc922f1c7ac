/*
 * Keeps two sets of talents in NetData: TalentData as the server last told it, and TalentLocalData
 * with the player's unsaved changes. The data notice replaces the first and refreshes or rebuilds
 * the second, while a level message updates both in place. The answers to changing and clearing
 * talents only report refusals and touch neither set.
 */
namespace Tiv;

/// <summary>Points of talent.</summary>
internal sealed partial class CNetHandler
{
    public void cs_talent_clear_req() => Send(CS_TALENT_CLEAR_REQ());

    /// <summary>Sends the changed talents of the present equipment set.</summary>
    public void cs_talent_slot_change_req(List<CNetData.STalentTreeData> _pveData, List<CNetData.STalentTreeData> _pvpData)
    {
        // The number tells the server which tree a node belongs to: 0 for PvE, 1 for PvP. Both go
        // out in one request.
        List<CNetData.WantedTalent> wanted =
        [
            .. _pveData.Select(static node => new CNetData.WantedTalent(node, 0)),
            .. _pvpData.Select(static node => new CNetData.WantedTalent(node, 1)),
        ];
        Send(CS_TALENT_SLOT_CHANGE_REQ(wanted));
    }

    [Answer(Protocol.SC_TALENT_DATA_NOTI)]
    private void sc_talent_data_noti(CNetData.CTalentData talents)
    {
        // Has to be compared before TalentData is replaced below, otherwise the new data would be
        // compared with itself.
        if (talents.HasTreesOf(NetData.TalentData))
        {
            // unsaved changes stay
            NetData.TalentLocalData.RefreshData(talents.nLevel, talents.nExp, talents.nMaxPoint,
                talents.cListPartData[0].nCurPoint, talents.cListPartData[1].nCurPoint);
        }
        else
        {
            NetData.TalentLocalData = new CNetData.CTalentData(talents);
        }
        NetData.TalentData = talents;
    }

    [Answer(Protocol.SC_TALENT_SLOT_CHANGE_ACK)]
    private void sc_talent_slot_change_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_TALENT_CLEAR_ACK)]
    private void sc_talent_clear_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_TALENT_LEVELUP_ACK)]
    private void sc_talent_levelup_ack(int level, int exp, int points, int ofA, int ofB)
    {
        CNetData.CTalentData talents = NetData.TalentData;
        // Example: from level 5 with 80 points to level 6 with 10, where the row of level 6 says
        // 100, the gain is 10 - 80 + 100 = 30. If level 6 is the highest, the 10 counts as 0 and
        // the gain is 20.
        int gain = (level < CNetData.CTalentData.GetTalentMaxLevel() ? exp : 0) - talents.nExp; // at the highest level the bar stays full
        for (int reached = talents.nLevel + 1; reached <= level && CGameTable.TalentLevel.IsKey(reached); reached++)
        {
            gain += CGameTable.TalentLevel.GetValue(reached).Exp;
        }
        if (gain > 0)
        {
            CNotice.Log(CLocalization.Format("Text_Talentexp_UseMessage", StringHelper.GroupSeparator(gain)));
        }
        if (level > talents.nLevel)
        {
            CNotice.Log(CLocalization.GetValue("Text_Talentlv_UseMessage"));
        }
        // Comes last, because the gain and the level comparison need the old values.
        talents.RefreshData(level, exp, points, ofA, ofB);
        NetData.TalentLocalData.RefreshData(level, exp, points, ofA, ofB);
    }
}
