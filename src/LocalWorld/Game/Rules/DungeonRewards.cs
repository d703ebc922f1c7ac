namespace Tiv.LocalWorld.Game;

/// <summary>How a run ends: with what it earned, and the way home.</summary>
internal static class DungeonRewards
{
    public static void Give(Hero hero, uint reward, int times = 1)
    {
        foreach (CGameTable.SDungeonReward_DataItem won in times > 0 && hero.Zone.Data.DungeonRewards.TryGetValue(reward, out CGameTable.SDungeonReward row) ? row.ListReward : [])
        {
            if (won.rewardType == ERewardType.ITEM)
            {
                hero.Bag.Give(new Goods(won.itemId, won.count * times));
            }
            else
            {
                hero.Purse.Add((EPropertType)won.rewardType, won.count * times);
            }
        }
        hero.TellTotals(ExpMoneyAddType.ET_DUNGEON_REWARD);
    }

    public static void SendHome(Hero hero, uint from, Protocol.ErrorCode reason = Protocol.ErrorCode.ERR_SUCCESS)
    {
        if (hero.Zone.Map.Id != from)
        {
            return;
        }
        CGameTable.SMapDataDungeon row = hero.Zone.Data.Dungeons[from];
        var msg = new CNetMsg(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        msg.Add((int)reason);
        msg.Add(row.End_Teleport_Map_Id);
        msg.Add((int)row.End_Teleport_Potal_ID);
        hero.Send(msg);
    }
}
