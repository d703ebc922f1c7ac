/*
 * Lets a hero turn tracks into points and spend these on imprints. Tracks store the points ever
 * gained per kind, and each imprint stores what was spent on it; the available points are never
 * stored but worked out in Points as the difference. Follow therefore only raises the total, Press
 * only raises the spent part, and Reset returns points by removing the imprint. Press and Reset
 * refresh the hero so that the changed values take effect.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Imprints. Items with tracks give points, and points are spent on imprints that raise a character's values.</summary>
internal sealed partial class ImprintRequests(World world) : Requests(world)
{
    private const int PointsOfTrack = 10;

    /// <summary>
    /// Sends points for every kind in the tables, including those at 0, but only the imprints the
    /// hero has pressed.
    /// </summary>
    public static void Tell(Hero hero)
    {
        Growth growth = hero.Character.Growth;
        int[] kinds = [.. Kinds(hero)];
        hero.Send(Answers.SC_SOUL_IMPRINT_NOTI([.. kinds.Select(kind => Points(hero, kind))],
            [.. growth.Imprints.Keys.Select(index => Record(hero, index))]));
    }

    /// <summary>Uses an item with a track, which gives points of its kind.</summary>
    public static Protocol.ErrorCode Follow(Hero hero, int kind, int count)
    {
        // A kind exists only if some imprint uses it; points of another kind could never be spent.
        if (!Kinds(hero).Contains(kind))
        {
            return ERR_NO_USE_ITEM;
        }
        // Three items add 30 points. This total is not lowered when points are spent.
        hero.Character.Growth.Tracks[kind] = hero.Character.Growth.Tracks.GetValueOrDefault(kind) + PointsOfTrack * count;
        hero.Send(Answers.SC_SOUL_IMPRINT_POINT_NOTI(0, Points(hero, kind)));
        return ERR_SUCCESS;
    }

    [Request(Protocol.CS_SOUL_IMPRINT_REQ)]
    private void Press(Hero hero, int index)
    {
        GrowthTables tables = hero.Zone.Data.Growth;
        CGameTable.SSoulImprintData? row = tables.Imprints.GetValueOrDefault(index);
        // A first press works on a blank imprint, which is stored only on success, so a refused
        // request leaves no empty entry behind.
        Imprint imprint = hero.Character.Growth.Imprints.GetValueOrDefault(index) ?? new Imprint();
        // Looks up the step about to be taken: an imprint pressed twice needs the entry for 3.
        // Without a row the key is meaningless, but the row is checked first below.
        CGameTable.SPointConsumptionData? step = tables.ImprintSteps.GetValueOrDefault((row?.PointConsumption ?? 0, imprint.Count + 1));
        // An imprint is complete when its Max_Count is reached or when the table has no further
        // step.
        Protocol.ErrorCode result = row == null ? ERR_WRONG_PARAMETER
            : imprint.Locked ? ERR_IS_SAFELOCK_ITEM
            : step == null || imprint.Count >= row.Max_Count ? ERR_MAX_IMPRINT
            : Points(hero, row.ItemSub_Type).m_nAvailablePoint < step.Point ? ERR_NOT_ENOUGH_IMPRINT_POINT : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            imprint.Count++;
            imprint.Points += step!.Point;
            // The upper bound is exclusive, hence the + 1: a step from 5 to 8 can add 5, 6, 7 or
            // 8. Each press adds to the value rolled so far.
            imprint.Value += hero.Zone.Luck.Next(step.Status_Min, step.Status_Max + 1);
            hero.Character.Growth.Imprints[index] = imprint;
        }
        // Record and Points are read after the change, so the answer shows the new state.
        hero.Send(result == ERR_SUCCESS
            ? Answers.SC_SOUL_IMPRINT_ACK(result, Record(hero, index), Points(hero, row!.ItemSub_Type))
            : Answers.SC_SOUL_IMPRINT_ACK(result));
        hero.Refresh();
    }

    /// <summary>Resets an imprint and returns all its points.</summary>
    [Request(Protocol.CS_SOUL_IMPRINT_RESET_REQ)]
    private void Reset(Hero hero, int index, bool diamonds)
    {
        GrowthTables tables = hero.Zone.Data.Growth;
        Imprint? imprint = hero.Character.Growth.Imprints.GetValueOrDefault(index);
        // Unlike in Press, the step is the one already reached, as its entry holds the price of
        // the reset. An imprint that was never pressed has none and is refused.
        CGameTable.SPointConsumptionData? step = imprint == null
            ? null
            : tables.ImprintSteps.GetValueOrDefault((tables.Imprints[index].PointConsumption, imprint.Count));
        uint broom = tables.ImprintConfig.SoulImprintResetItem;
        // The lock is checked before Pay, so a locked imprint costs nothing.
        Protocol.ErrorCode result = step == null ? ERR_WRONG_PARAMETER
            : imprint!.Locked ? ERR_IS_SAFELOCK_ITEM
            : hero.Pay([diamonds ? new Cost(EPropertType.DIA, step.Reset_Cash_Value) : new Cost(broom, step.Reset_Item_Count)]);
        if (result == ERR_SUCCESS)
        {
            // This alone returns the points, because Points sums what the remaining imprints have
            // used. With 100 gained and 40 spent here, the available points rise from 60 to 100.
            hero.Character.Growth.Imprints.Remove(index);
            hero.Refresh();
        }
        int kind = tables.Imprints.GetValueOrDefault(index)?.ItemSub_Type ?? 0;
        hero.Send(Answers.SC_SOUL_IMPRINT_RESET_ACK(result, index, Points(hero, kind)));
    }

    [Request(Protocol.CS_SOUL_IMPRINT_LOCK_REQ)]
    private void Lock(Hero hero, int index, bool locked)
    {
        // Only a pressed imprint can be locked. The lock stops both Press and Reset until it is
        // taken off.
        Imprint? imprint = hero.Character.Growth.Imprints.GetValueOrDefault(index);
        if (imprint != null)
        {
            imprint.Locked = locked;
        }
        hero.Send(Answers.SC_SOUL_IMPRINT_LOCK_ACK(imprint != null ? ERR_SUCCESS : ERR_WRONG_PARAMETER, index, locked));
    }

    private static IEnumerable<int> Kinds(Hero hero) =>
        hero.Zone.Data.Growth.Imprints.Values.Select(static row => row.ItemSub_Type).Distinct();

    private static CNetData.CSoulImprintPointInfo Points(Hero hero, int kind)
    {
        Growth growth = hero.Character.Growth;
        int total = growth.Tracks.GetValueOrDefault(kind);
        // With 50 points gained and two imprints of this kind that used 10 and 15, 25 are
        // available. Imprints of other kinds don't count.
        int spent = growth.Imprints
            .Where(entry => hero.Zone.Data.Growth.Imprints[entry.Key].ItemSub_Type == kind)
            .Sum(static entry => entry.Value.Points);
        return new CNetData.CSoulImprintPointInfo { m_nImprintType = kind, m_nTotalPoint = total, m_nAvailablePoint = total - spent };
    }

    private static CNetData.CSoulImprintInfo Record(Hero hero, int index)
    {
        // An imprint that isn't pressed is reported with the values of a blank one.
        Imprint imprint = hero.Character.Growth.Imprints.GetValueOrDefault(index) ?? new Imprint();
        return new CNetData.CSoulImprintInfo
        {
            m_nIndex = index,
            m_nImprintCount = imprint.Count,
            m_nUsedPoint = imprint.Points,
            m_nImprintValue = imprint.Value,
            isLock = imprint.Locked,
        };
    }
}
