namespace Tiv;

/// <summary>What the character owned at a moment, to say later what went and what came.</summary>
internal sealed class Belongings
{
    private static readonly EPropertType[] s_money =
    [
        EPropertType.GOLD, EPropertType.DIA, EPropertType.REDGEM, EPropertType.MILEAGE, EPropertType.HONOR_COIN, EPropertType.GUILD_COIN,
        EPropertType.WORLD_COIN, EPropertType.SEASON_COIN,
    ];

    private readonly Dictionary<Thing, long> _counts = [];

    private enum EKind { Money, ImprintPoints, Fund, Item, Rune, Emblem, Pet, Card, Letter, Purchase, BagSlot, StorageSlot, FairCard, Pass, Effect }

    /// <param name="Level">What is raised is another thing than before.</param>
    /// <param name="Soul">It has a soul, or a spirit.</param>
    private readonly record struct Thing(EKind Kind, uint Index = 0, int Level = 0, bool Soul = false);

    /// <summary>What a pass brings comes day by day.</summary>
    private static readonly (EStoreBuyType Goods, Func<bool> IsOwned)[] s_passes =
    [
        (EStoreBuyType.SBT_PREMIUM_ATTENDANCE, static () => AttendanceHelper.RecordOf(EAttendanceType.PREMIUM) != null),
        (EStoreBuyType.SBT_SEASONPASS, static () => CNetData.s_Instance.SeasonPass.m_bIsPremium),
    ];

    public static Belongings Now()
    {
        Belongings now = new();
        CNetData data = CNetData.s_Instance;
        Array.ForEach(s_money, kind => now.Add(new Thing(EKind.Money, (uint)kind), data.m_PropertyData.GetProperty(kind)));
        data.m_mySoulImprintPointInfoData.ForEach(points => now.Add(new Thing(EKind.ImprintPoints, (uint)points.m_nImprintType), points.m_nAvailablePoint));
        if (data.IsGuild() && data.m_GuildMyData.m_byGuildUserPosition <= CGameTable.GuildData.ViewGold)
        {
            now.Add(new Thing(EKind.Fund, data.GetGuildUID()), data.m_PropertyData.GuildFund);
        }
        foreach (CNetData.CItemData item in data.m_dicInvenItem.Values)
        {
            now.Add(new Thing(EKind.Item, item.m_item_index, item.m_cPower, item.m_bSoulEnchant != 0), item.m_cCnt);
        }
        foreach (CNetData.RuneItem rune in data.RuneInventory.Values)
        {
            now.Add(new Thing(EKind.Rune, rune.index), rune.amount);
        }
        foreach (CNetData.CEmblemData emblem in data.m_DicEmblemData.Values.SelectMany(static emblems => emblems))
        {
            now.Add(new Thing(EKind.Emblem, emblem.EmblemID, emblem.Level), emblem.Count);
        }
        data.m_listMyPetInfo.ForEach(pet => now.Add(new Thing(EKind.Pet, pet.m_nPetIdx, pet.m_nLevel), pet.m_nCnt));
        data.m_ListMonsterCollectData.ForEach(card => now.Add(new Thing(EKind.Card, (uint)card.m_nCardID), 1));
        now.Add(new Thing(EKind.Letter), data.PostCount);
        now.Add(new Thing(EKind.Purchase), CNetHandler.s_Instance.PurchasesWaiting);
        now.Add(new Thing(EKind.BagSlot), data.m_MyPlayer.m_byInvenMax);
        if (data.StorageMaxCount > 0)
        {
            now.Add(new Thing(EKind.StorageSlot), data.StorageMaxCount);
        }
        now.Add(new Thing(EKind.FairCard), CNetHandler.s_Instance.PremiumBuffList.Count);
        Array.ForEach(s_passes, pass => now.Add(new Thing(EKind.Pass, (uint)pass.Goods), pass.IsOwned() ? 1 : 0));
        foreach (uint effect in CGameTable.NpcRewardInfo.GetKeyList().Select(static reward => CGameTable.NpcRewardInfo.GetValue(reward).Reward_Buff).Concat(GuildPrices.Lamps(CGameTable.GuildData).Select(static lamp => lamp.Buff)))
        {
            now._counts[new Thing(EKind.Effect, effect)] = CTimeContentManager.s_Instance.DicBuff.ContainsKey(effect) ? 1 : 0;
        }
        return now;
    }

    /// <summary>In words; nothing when all is still there. Effects and passes end by themselves, and of several cards one is chosen.</summary>
    public string GoneIn(Belongings later) => MoreThan(later, static thing => thing.Kind is not (EKind.Effect or EKind.Pass or EKind.FairCard));

    public string NewSince(Belongings earlier) => MoreThan(earlier, static _ => true);

    private string MoreThan(Belongings other, Predicate<Thing> counts) => string.Join(", ", _counts.Select(had => (Thing: had.Key, More: had.Value - other._counts.GetValueOrDefault(had.Key)))
        .Where(difference => difference.More > 0 && counts(difference.Thing) && (difference.Thing.Kind is not (EKind.Fund or EKind.StorageSlot) || other._counts.ContainsKey(difference.Thing))) // whoever leaves a guild hasn't spent its fund, and a storage is known once it was seen
        .Select(static difference => Say(difference.Thing, difference.More)));

    private void Add(Thing thing, long count) => _counts[thing] = _counts.GetValueOrDefault(thing) + count;

    private static string Say(Thing thing, long count)
    {
        string name = thing.Kind switch
        {
            EKind.Fund => CLocalization.GetValue("GUILD_FUND"),
            EKind.Money => Propert.Name((EPropertType)thing.Index),
            EKind.ImprintPoints => CLocalization.GetValue("Deal_ImprintPoints"),
            EKind.Emblem => Levelled(CGameTable.EmblemData.TryGet(thing.Index, out var emblem) ? emblem.Name : "", thing.Level),
            EKind.Pet => Levelled(CGameTable.PetData.TryGet(thing.Index, out var pet) ? pet.Name : "", thing.Level),
            EKind.Card => CGameTable.MonsterCollection.TryGet((int)thing.Index, out var card) ? CLocalization.Format("Deal_Registered", card.MonsterName) : "",
            EKind.Letter => CLocalization.GetValue("Deal_Letter"),
            EKind.Purchase => CLocalization.GetValue("Deal_Purchase"),
            EKind.BagSlot => CLocalization.GetValue("Deal_BagSlot"),
            EKind.StorageSlot => CLocalization.GetValue("Deal_StorageSlot"),
            EKind.FairCard => CLocalization.GetValue("Deal_FairCard"),
            EKind.Pass => SeasonPassHelper.Goods((EStoreBuyType)thing.Index)?.Item_Name ?? "",
            EKind.Effect => CGameTable.BuffData.TryGet(thing.Index, out var effect) ? effect.Name : "",
            _ => ItemMake.NameOf(thing.Index, thing.Level, thing.Soul),
        };
        return thing.Kind == EKind.Fund ? $"{name} {count:N0}" : thing.Kind is EKind.Money or EKind.ImprintPoints ? $"{count:N0} {name}" : count > 1 ? $"{name} × {count:N0}" : name;
    }

    private static string Levelled(string name, int level) => level > 1 ? $"{name} ({CLocalization.Format("Force_Lv", level)})" : name;
}
