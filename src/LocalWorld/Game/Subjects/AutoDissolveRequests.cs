/*
 * Lets players salvage finds for gold while they have paid time. Charge adds seconds up to a
 * configured maximum, Change stores whether salvaging is on and for which grades, and Tick uses up
 * the seconds. For each find, Take decides between the item itself and its materials. All of them
 * work on the character's AutoDissolving record, which Tell sends to the client.
 */
using static Tiv.EItemGrade;

namespace Tiv.LocalWorld.Game;

/// <summary>Automatic salvaging: found equipment is taken apart at once, as long as the player has paid time for it.</summary>
internal sealed partial class AutoDissolveRequests(World world) : Requests(world)
{
    public override void Tick(double seconds)
    {
        foreach (Hero hero in World.Get<Field>().Heroes)
        {
            AutoDissolving mine = hero.Character.Dissolving;
            // Time only runs while salvaging is on and the hero is in the field outside halls. At
            // 0 it switches itself off.
            if (mine.On
                && hero.IsInField
                && hero.Zone.Rules.Use != MapUse.Hall)
            {
                mine.Left = Math.Max(mine.Left - seconds, 0);
                mine.On = mine.Left > 0;
            }
        }
    }

    [Request(Protocol.CS_AUTO_DISSOLVE_OPTION_CHANGE_REQ)]
    private void Change(Hero hero, CNetData.CAutoDissolveOption wanted)
    {
        AutoDissolving mine = hero.Character.Dissolving;
        // Without time left the switch stays off, but the choice of grades below is kept all the
        // same.
        mine.On = wanted.m_bAutoOn && mine.Left > 0;
        mine.Equipment = [wanted.m_bEquipNormal, wanted.m_bEquipHigh, wanted.m_bEquipRare];
        mine.Stones = [wanted.m_bSoulStoneNormal, wanted.m_bSoulStoneHigh, wanted.m_bSoulStoneRare];
        Tell(hero);
        hero.Send(Answers.SC_AUTO_DISSOLVE_OPTION_CHANGE_ACK(Protocol.ErrorCode.ERR_SUCCESS));
    }

    public static Protocol.ErrorCode Charge(Hero hero, long seconds)
    {
        AutoDissolving mine = hero.Character.Dissolving;
        // A charge that would pass the maximum is refused whole, not cut: with a maximum of 100
        // and 60.5 left, 40 more seconds fail.
        if (mine.Left + seconds > hero.Zone.Data.Config.AutoDissoloveChargeMax)
        {
            return Protocol.ErrorCode.ERR_OVER_MAX_CHARGE;
        }
        mine.Left += seconds;
        Tell(hero);
        return Protocol.ErrorCode.ERR_SUCCESS;
    }

    /// <summary>Puts a found item into the bag, or its materials if it is salvaged. The price is only taken if there is room for them.</summary>
    public static Protocol.ErrorCode Take(Hero hero, Goods find)
    {
        GameData data = hero.Zone.Data;
        if (!data.Items.TryGetValue(find.Index, out CGameTable.SItemData? row))
        {
            return hero.Bag.Give(find); // runes can't be salvaged
        }
        AutoDissolving mine = hero.Character.Dissolving;
        // The grade serves as index into these three switches. Other kinds of items get an empty
        // list, for which ElementAtOrDefault below yields false, so they go into the bag
        // unchanged.
        bool[] grades =
            row is CGameTable.SItemDataSoulStone ? mine.Stones
            : row is CGameTable.SItemDataEquip or CGameTable.SItemDataAccessory ? mine.Equipment
            : [];
        // A group without a price costs 0.
        long gold = (long)data.DissolvePrices.GetValueOrDefault(row.Dissolve_Group_Index) * find.Count;
        if (!mine.On
            || !row.Dissolve_onlyAuto
            || hero.Purse[EPropertType.GOLD] < gold
            || row.Grade > IG_RARE
            || !grades.ElementAtOrDefault((int)row.Grade))
        {
            return hero.Bag.Give(find);
        }
        Protocol.ErrorCode result = hero.Pay(EPropertType.GOLD, gold, () =>
            hero.Bag.Give([.. MakeRequests.Yield(row.Grade, find.Count)]));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Zone.World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_DISSOLVE, find.Index, find.Count);
        }
        return result;
    }

    [Request(Protocol.CS_AUTO_DISSOLVE_OPTION_REQ)]
    private static void Tell(Hero hero)
    {
        AutoDissolving mine = hero.Character.Dissolving;
        // Rounded up, so that a remainder of 0.2 seconds is shown as 1 and not as nothing.
        var option = new CNetData.CAutoDissolveOption { RemainTime = (long)Math.Ceiling(mine.Left) };
        option.SetOptionValue(mine.On, mine.Equipment[0], mine.Equipment[1],
            mine.Equipment[2], mine.Stones[0], mine.Stones[1], mine.Stones[2]);
        hero.Send(Answers.SC_AUTO_DISSOLVE_OPTION_ACK(option));
    }
}
