namespace Tiv.LocalWorld.Game;

/// <summary>The end of a dungeon: its reward, and the way home.</summary>
internal static class DungeonRewards
{
    private const uint Town = 4;

    /// <summary>Gives the reward of a cleared dungeon, and counts it for quests, which ask for a kind of dungeon.</summary>
    public static void Clear(Hero hero, uint map)
    {
        Give(hero, (uint)hero.Zone.Data.Dungeons[map].Clear_reward_ID);
        hero.Zone.World.Get<Field>().Tell(hero, EQuestMissionType.QMT_DUNGEON_TYPE_CLEAR, (uint)hero.Zone.Data.Maps[map].MapType);
    }

    public static void Give(Hero hero, uint reward, int times = 1)
    {
        if (times > 0 && hero.Zone.Data.DungeonRewards.TryGetValue(reward, out CGameTable.SDungeonReward row))
        {
            Give(hero, row.ListReward, times);
        }
    }

    public static void Give(Hero hero, IReadOnlyList<CGameTable.SDungeonReward_DataItem> rewards, int times = 1)
    {
        foreach (CGameTable.SDungeonReward_DataItem won in rewards)
        {
            if (won.rewardType != ERewardType.ITEM)
            {
                hero.Purse.Add((EPropertType)won.rewardType, won.count * times);
            }
            else
            {
                hero.Bag.Deliver(new Goods(won.itemId, won.count * times));
            }
        }
    }

    /// <summary>Tells a player that the map is cleared, or why it ended.</summary>
    public static void TellEnd(Hero hero, uint map, Protocol.ErrorCode result, int secondsLeft, int guildExp = 0, int guildCoins = 0)
    {
        // no ranks, and no experience or gold apart from the reward
        hero.Send(Answers.SC_ZONE_CLEAR_ACK(result, map, 0, 0, 0, 0, 0, guildExp, guildCoins, secondsLeft));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            FightRequests.Raise(hero);
        }
    }

    public static void SendHome(Hero hero, uint from, Protocol.ErrorCode reason = Protocol.ErrorCode.ERR_SUCCESS)
    {
        if (hero.Zone.Map.Id == from)
        {
            CGameTable.SMapDataDungeon row = hero.Zone.Data.Dungeons.GetValueOrDefault(from);
            uint home = row.End_Teleport_Map_Id != 0 ? row.End_Teleport_Map_Id : Town;
            UseRequests.SendTo(hero, (int)reason, home, (int)row.End_Teleport_Potal_ID);
        }
    }
}
