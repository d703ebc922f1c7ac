using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Offers a paid journey to a place where something can be done.</summary>
internal static class QuestTravel
{
    /// <param name="warp">The journey.</param>
    /// <param name="creature">The creature that the character hunts there; 0 for none.</param>
    /// <param name="waits">The quest that waits for a level, which is the reason for fighting there.</param>
    public static void Ask(CGameTable.SWarpData warp, uint creature = 0, CGameTable.SQuestData? waits = null) =>
        CMessageBox.CostShow(Question(warp, creature, waits),
            CMessageBox.EButtonType.YesNo, (uint)EPropertType.GOLD, warp.CostValue, answer =>
        {
            if (answer != CMessageBox.EButtonResult.Ok)
            {
                return;
            }
            if (CNetData.s_Instance.m_PropertyData.Gold < warp.CostValue)
            {
                CQuestManager.Tell("Text_QuestWarp_NotGold");
            }
            else
            {
                CQuestManager.s_Instance.EndQuest(0); // it would lead away from there
                CQuestManager.s_Instance.HuntsThere = CNetHandler.s_Instance.cs_zone_warp_cost_req(warp.Index)
                    ? (creature, warp.MapID)
                    : default;
            }
        });

    private static string Question(CGameTable.SWarpData warp, uint creature, CGameTable.SQuestData? waits)
    {
        string question = Leaving.Tell(Format("Text_QuestWarp", warp.Name), warp.MapID);
        return waits is { } quest
            ? Format("Text_QuestMeanwhileWay", quest.Sub_Category_Name, quest.Level_Min,
                CGameTable.MonsterData.GetValue(creature).Name, question)
            : question;
    }
}
