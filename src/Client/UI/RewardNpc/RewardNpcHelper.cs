namespace Tiv;

/// <summary>People, pots and trees to which the player can give something, and which sometimes give something back.</summary>
internal static class RewardNpcHelper
{
    private const double PerFee = 0.00001;

    /// <summary>Returns whether the player has the level and the money, and tells them if not.</summary>
    public static bool CanUseRewardNpcAction(CGameTable.CNpcReward row)
    {
        int level = CNetData.s_Instance.GetMyPlayerLevel();
        var currency = (EPropertType)row.Req_Money_Type;
        string refusal = level < row.Character_Lv_Min || level > row.Character_Lv_Max ? "msg_level_lack"
            : CNetData.s_Instance.m_PropertyData.PropertyCheck(currency, row.Req_Cost) ? ""
            : currency == EPropertType.DIA ? "Text_Buy_NotEnoughCash" : "Text_Buy_NotEnoughGold";
        if (refusal.Length > 0)
        {
            CMessageBox.Show(CLocalization.GetValue(refusal));
        }
        return refusal.Length == 0;
    }

    /// <summary>The name of the effect or the item; empty if there is neither.</summary>
    public static string GetRewardName(uint reward)
    {
        CGameTable.CNpcRewardInfo? row = CGameTable.NpcRewardInfo.TryGet(reward, out var known) ? known : null;
        return row == null ? "" : row.Reward_Buff != 0 && CGameTable.BuffData.TryGet(row.Reward_Buff, out var entry) ? entry.Name
            : CGameTable.ItemData.GetValue(row.Reward_Item)?.Name ?? "";
    }

    /// <summary>The gold in the pot after one more gift.</summary>
    public static long GetJackpotGold(int actionCount, int cost, int commissionFee) =>
        (long)Math.Round(commissionFee * PerFee * (actionCount + 1L) * cost);

    public static void Give(int batchIndex, ERewardNpcSubType kind)
    {
        if (CGameTable.NpcReward.TryGet((uint)batchIndex, out var row) && CanUseRewardNpcAction(row))
        {
            CNetHandler.s_Instance.cs_npc_event_action_req((uint)batchIndex, kind);
        }
    }
}
