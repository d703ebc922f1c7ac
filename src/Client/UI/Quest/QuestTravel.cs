using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The way to where something is to be done, for a price.</summary>
internal static class QuestTravel
{
    /// <param name="warp">The way.</param>
    /// <param name="creature">Whom the character fights there by itself; 0 for nobody.</param>
    /// <param name="waits">The quest that waits for a level, and is why one fights there.</param>
    public static void Ask(CGameTable.SWarpData warp, uint creature = 0, CGameTable.SQuestData? waits = null) =>
        CMessageBox.CostShow(Question(warp, creature, waits), CMessageBox.EButtonType.YesNo, (uint)EPropertType.GOLD, warp.CostValue, answer =>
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
                CQuestManager.s_Instance.HuntsThere = CNetHandler.s_Instance.cs_zone_warp_cost_req(warp.Index) ? (creature, warp.MapID) : default;
            }
        });

    private static string Question(CGameTable.SWarpData warp, uint creature, CGameTable.SQuestData? waits)
    {
        string question = Leaving.Tell(Format("Text_QuestWarp", warp.Name), warp.MapID);
        return waits is { } quest ? Format("Text_QuestMeanwhileWay", quest.Sub_Category_Name, quest.Level_Min, CGameTable.MonsterData.GetValue(creature).Name, question) : question;
    }
}
