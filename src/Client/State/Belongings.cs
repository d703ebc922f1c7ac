/*
 * Records how much of each thing the character has at one moment and words the difference between
 * two such records. Now reads the live game data and adds up amounts under Thing keys, with the
 * storage's contents kept in a dictionary of their own. GoneIn and NewSince run the same
 * comparison with the roles swapped, and Say turns each surplus into a phrase. One record
 * therefore has to be taken before an action and another after it, since nothing in a record
 * follows later changes.
 */
namespace Tiv;

/// <summary>What the character owned at a certain moment. Two of these are compared to tell the player what was spent and gained.</summary>
internal sealed class Belongings
{
    /// <summary>
    /// A currency that isn't listed here is never compared; the guild's fund has a kind of its own.
    /// </summary>
    private static readonly EPropertType[] s_money =
    [
        EPropertType.GOLD, EPropertType.DIA, EPropertType.REDGEM, EPropertType.MILEAGE, EPropertType.HONOR_COIN, EPropertType.GUILD_COIN,
        EPropertType.WORLD_COIN, EPropertType.SEASON_COIN,
    ];

    /// <summary>
    /// A key with the amount 0 differs from a missing key: for the kinds in s_seen, the bare key
    /// with no index shows that the amount was known.
    /// </summary>
    private readonly Dictionary<Thing, long> _counts = [];

    /// <summary>What lies in the storage. Whoever puts something there still has it.</summary>
    private readonly Dictionary<Thing, long> _stored = [];

    /// <summary>Everything from FairCard on ends by itself or is replaced by others. It is reported as a gain but never as a loss.</summary>
    private enum EKind
    {
        /// <summary>
        /// The order matters, because GoneIn compares kinds by their number. A new kind whose loss
        /// players should be told of belongs before FairCard. It also needs a case in Say, unless
        /// it can be named like an item.
        /// </summary>
        Money, Level, ImprintPoints, PassPoints, Fund, Item, Rune, Emblem, Pet, Card, Letter, Purchase,
        BagSlot, StorageSlot, Savings, Collected, FairCard, Pass, Effect, Bounty, Shirt, Washing, OrbSet, WornOrb, SlotEffect,
        Engraving, Force, Emote, Transcendence,
    }

    /// <summary>Kinds whose amounts are only known after a window has asked for them. Unknown amounts can't be compared.</summary>
    private static readonly EKind[] s_seen =
        [EKind.Fund, EKind.StorageSlot, EKind.Savings, EKind.Bounty, EKind.Shirt, EKind.Washing, EKind.SlotEffect];

    /// <param name="Level">Part of the identity, so that an upgraded item counts as another one.</param>
    /// <param name="Soul">The grade of its soul or spirit enchant; 0 if it has none.</param>
    /// <param name="On">The pet or slot that it belongs to, or the second effect of an engraved line.</param>
    private readonly record struct Thing(EKind Kind, uint Index = 0, int Level = 0, int Soul = 0, uint On = 0);

    /// <summary>Passes, whose rewards arrive day by day.</summary>
    private static readonly (EStoreBuyType Goods, Func<bool> IsOwned)[] s_passes =
    [
        (EStoreBuyType.SBT_PREMIUM_ATTENDANCE, static () => AttendanceHelper.RecordOf(EAttendanceType.PREMIUM) != null),
        (EStoreBuyType.SBT_SEASONPASS, static () => CNetData.s_Instance.SeasonPass.m_bIsPremium),
    ];

    /// <summary>
    /// Amounts under the same key are summed, so stacks of 3 and 4 equal potions become one entry
    /// of 7.
    /// </summary>
    public static Belongings Now()
    {
        Belongings now = new();
        CNetData data = CNetData.s_Instance;
        Array.ForEach(s_money, kind => now.Add(new Thing(EKind.Money, (uint)kind), data.m_PropertyData.GetProperty(kind)));
        now.Add(new Thing(EKind.Level), data.GetMyPlayerLevel());
        data.m_mySoulImprintPointInfoData.ForEach(points =>
            now.Add(new Thing(EKind.ImprintPoints, (uint)points.m_nImprintType), points.m_nAvailablePoint));
        // Without this entry the fund counts as unknown rather than 0, so a member who gains the
        // right to see it isn't told of the whole fund as a gain.
        if (data.IsGuild() && data.m_GuildMyData.m_byGuildUserPosition <= CGameTable.GuildData.ViewGold)
        {
            now.Add(new Thing(EKind.Fund), data.m_PropertyData.GuildFund);
        }
        foreach (CNetData.CItemData item in data.m_dicInvenItem.Values)
        {
            now.Add(ThingOf(item), item.m_cCnt);
            // Runes set into items share the key of loose ones. Setting one of 3 loose runes gives
            // 2 + 1, still 3, and nothing is reported. An index of 0 is an empty socket.
            Array.ForEach(Array.FindAll(item.runeIndexArray, static rune => rune != 0), rune => now.Add(new Thing(EKind.Rune, rune), 1));
        }
        foreach (CNetData.RuneItem rune in data.RuneInventory.Values)
        {
            now.Add(new Thing(EKind.Rune, rune.index), rune.amount);
        }
        // The level is part of the key, so a raised emblem shows up as one of the old level gone
        // and one of the new level gained. Pets below work the same way.
        foreach (CNetData.CEmblemData emblem in data.m_DicEmblemData.Values.SelectMany(static emblems => emblems))
        {
            now.Add(new Thing(EKind.Emblem, emblem.EmblemID, emblem.Level), emblem.Count);
        }
        data.m_listMyPetInfo.ForEach(pet => now.Add(new Thing(EKind.Pet, pet.m_nPetIdx, pet.m_nLevel), pet.m_nCnt));
        data.m_ListMonsterCollectData.ForEach(card => now.Add(new Thing(EKind.Card, (uint)card.m_nCardID), 1));
        now.Add(new Thing(EKind.Letter), data.PostCount);
        now.Add(new Thing(EKind.Purchase), CNetHandler.s_Instance.PurchasesWaiting);
        now.Add(new Thing(EKind.BagSlot), data.m_MyPlayer.m_byInvenMax);
        // The slot count doubles as the sign that the storage's contents are known. They go to
        // _stored, so that merely learning what lies there doesn't look like a gain.
        if (data.StorageMaxCount > 0)
        {
            now.Add(new Thing(EKind.StorageSlot), data.StorageMaxCount);
            foreach (CNetData.CItemData item in data.m_dicStorageItem.Values)
            {
                Add(now._stored, ThingOf(item), item.m_cCnt);
            }
        }
        now.Add(new Thing(EKind.FairCard), CNetHandler.s_Instance.PremiumBuffList.Count);
        Array.ForEach(s_passes, pass => now.Add(new Thing(EKind.Pass, (uint)pass.Goods), pass.IsOwned() ? 1 : 0));
        foreach (uint effect in CGameTable.NpcRewardInfo.GetKeyList()
            .Select(static reward => CGameTable.NpcRewardInfo.GetValue(reward).Reward_Buff)
            .Concat(GuildPrices.Lamps(CGameTable.GuildData).Select(static lamp => lamp.Buff)))
        {
            // Sets the amount instead of adding to it, because several rewards or lamps may give
            // the same effect, which would then be counted more than once.
            now._counts[new Thing(EKind.Effect, effect)] = CTimeContentManager.s_Instance.DicBuff.ContainsKey(effect) ? 1 : 0;
        }
        now.AddGains(data);
        return now;
    }

    /// <summary>Adds purchases that aren't kept in the bag.</summary>
    private void AddGains(CNetData data)
    {
        if (data.IsBankKnown)
        {
            Add(new Thing(EKind.Savings), data.m_BankData.m_lCurrentDeposit);
        }
        Add(new Thing(EKind.Collected), data.m_RegisterItemCount);
        Add(new Thing(EKind.PassPoints), data.SeasonPass.m_nTivPassPoint);
        // A maximum of 0 leaves the bounty count out, so that it is treated as unknown.
        if (data.m_myPkWantedData.nMyTodayMaxCnt > 0)
        {
            Add(new Thing(EKind.Bounty), data.m_myPkWantedData.nMyTodayCnt);
        }
        if (data.Washing is { } line)
        {
            Add(new Thing(EKind.Shirt), line.Turned);
            // Adds 0 only to create the bare key that IsKnown looks for, since the next entry is
            // filed under its board.
            Add(new Thing(EKind.Washing), 0);
            // The board counts as 1 only while nothing on it is turned, so reaching a fresh board
            // is a gain, and its drop to 0 later isn't reported as a loss.
            Add(new Thing(EKind.Washing, line.Board), line.Turned == 0 ? 1 : 0);
        }
        foreach (CNetData.CPetDataNet pet in data.m_listMyPetInfo)
        {
            Add(new Thing(EKind.OrbSet, pet.m_nPetIdx), pet.m_bSlotOpen ? 1 : 0);
            for (int step = 0; step < pet.m_ListTranscend.Length; step++)
            {
                uint reached = pet.m_ListTranscend[step];
                // Here Level holds the step and Soul the state reached. A step that goes from
                // state 1 to 2 gets a new key with the amount 1, and so is reported as a gain.
                Add(new Thing(EKind.Transcendence, pet.m_nPetIdx, step, (int)reached), reached == 0 ? 0 : 1);
            }
        }
        foreach (CNetData.CPetEquipInfo worn in data.m_PetEquipInfo)
        {
            foreach (CNetData.CPetEquipOrbInfo orb in worn.m_DicEquip.SelectMany(static set => set).Where(static orb => orb.m_ItemIdx != 0))
            {
                // The pet is part of the key, so an orb moved to another pet is new there.
                Add(new Thing(EKind.WornOrb, orb.m_ItemIdx, On: worn.m_nPetIndex), 1);
            }
        }
        foreach (CNetData.StStoneEngrave engraved in data.StoneEngrave.GetValues())
        {
            // Both effects form the key, so a line whose second effect changes counts as a new
            // engraving.
            Add(new Thing(EKind.Engraving, (uint)engraved.m_nStoneEffectIdx, On: (uint)engraved.m_nEngraveEffectIdx), 1);
        }
        foreach (CNetData.ForceData force in data.Forces.Data.Values)
        {
            Add(new Thing(EKind.Force, (uint)force.ForceType, force.Level), 1);
        }
        data.m_listChatEmoticon.ForEach(emote => Add(new Thing(EKind.Emote, (uint)emote.m_nEmoticonId), 1));
        if (data.SlotEffects is { } crafted)
        {
            // Marks slot effects as known even when no slot has one; otherwise the first effect
            // crafted would be left out of the comparison.
            Add(new Thing(EKind.SlotEffect), 0);
            foreach ((int slot, int[] effects) in crafted)
            {
                Array.ForEach(Array.FindAll(effects, static effect => effect != 0),
                    effect => Add(new Thing(EKind.SlotEffect, (uint)effect, On: (uint)slot), 1));
            }
        }
    }

    /// <summary>What is missing in the later state, as a text; empty if nothing.</summary>
    public string GoneIn(Belongings later) => MoreThan(later, static thing => thing.Kind < EKind.FairCard);

    /// <summary>
    /// Accepts every kind, but those in s_seen still need their bare key in the earlier record.
    /// </summary>
    public string NewSince(Belongings earlier) => MoreThan(earlier, static _ => true);

    /// <summary>
    /// Lists what this record holds more of than the other: 10 here and 7 there gives 3. A key
    /// missing from the other counts as 0, and smaller or equal amounts are dropped, as they belong
    /// to the opposite comparison.
    /// </summary>
    private string MoreThan(Belongings other, Predicate<Thing> counts)
    {
        // leaving a guild doesn't spend its fund
        bool IsKnown(EKind kind) => !s_seen.Contains(kind) || other._counts.ContainsKey(new Thing(kind));
        // Stored amounts count only if both records know the storage. Moving 5 potions from the
        // bag to 20 stored ones then compares 5 + 20 with 0 + 25, so nothing is reported. If just
        // one record knew it, the 20 would appear as a difference.
        bool shelves = _counts.ContainsKey(new Thing(EKind.StorageSlot)) && IsKnown(EKind.StorageSlot);
        long Held(Belongings at, Thing thing) =>
            at._counts.GetValueOrDefault(thing) + (shelves ? at._stored.GetValueOrDefault(thing) : 0);
        return string.Join(", ", _counts.Keys.Select(thing => (Thing: thing, More: Held(this, thing) - Held(other, thing)))
            .Where(difference => difference.More > 0 && counts(difference.Thing) && IsKnown(difference.Thing.Kind))
            .Select(static difference => Say(difference.Thing, difference.More)));
    }

    /// <summary>
    /// Power and soul grade belong to the key, so an item raised from 3 to 4 is reported as one
    /// gone and one gained.
    /// </summary>
    private static Thing ThingOf(CNetData.CItemData item) => new(EKind.Item, item.m_item_index, item.m_cPower, item.m_bSoulEnchant);

    private void Add(Thing thing, long count) => Add(_counts, thing, count);
    /// <summary>
    /// Adding 0 still creates the key, which the bare keys for known kinds rely on.
    /// </summary>
    private static void Add(Dictionary<Thing, long> to, Thing thing, long count) => to[thing] = to.GetValueOrDefault(thing) + count;

    /// <summary>
    /// The fields of a Thing have to be read here as they were filled for its kind in Now and
    /// AddGains.
    /// </summary>
    private static string Say(Thing thing, long count)
    {
        // The last case names items and runes; runes have level and soul 0 and so get no addition.
        string name = thing.Kind switch
        {
            EKind.Fund => CLocalization.GetValue("GUILD_FUND"),
            EKind.Money => Propert.Name((EPropertType)thing.Index),
            EKind.ImprintPoints => CLocalization.GetValue("Deal_ImprintPoints"),
            EKind.PassPoints => CLocalization.GetValue("Deal_PassPoints"),
            EKind.Emblem => Levelled(CGameTable.EmblemData.TryGet(thing.Index, out var emblem) ? emblem.Name : "", thing.Level),
            EKind.Pet => Levelled(PetName(thing.Index), thing.Level),
            EKind.Card =>
                CGameTable.MonsterCollection.TryGet((int)thing.Index, out var card)
                    ? CLocalization.Format("Deal_Registered", card.MonsterName) : "",
            EKind.Letter => CLocalization.GetValue("Deal_Letter"),
            EKind.Purchase => CLocalization.GetValue("Deal_Purchase"),
            EKind.BagSlot => CLocalization.GetValue("Deal_BagSlot"),
            EKind.StorageSlot => CLocalization.GetValue("Deal_StorageSlot"),
            EKind.FairCard => CLocalization.GetValue("Deal_FairCard"),
            EKind.Pass => SeasonPassHelper.Goods((EStoreBuyType)thing.Index)?.Item_Name ?? "",
            EKind.Effect => CGameTable.BuffData.TryGet(thing.Index, out var effect) ? effect.Name : "",
            EKind.Savings => CLocalization.GetValue("Deal_Savings"),
            EKind.Collected => CLocalization.GetValue("Deal_Collected"),
            EKind.Bounty => CLocalization.GetValue("Deal_Bounty"),
            EKind.Shirt => CLocalization.GetValue("Deal_Shirt"),
            EKind.Washing => CLocalization.GetValue("Deal_Washing"),
            EKind.OrbSet => $"{CLocalization.GetValue("Deal_OrbSet")} ({PetName(thing.Index)})",
            EKind.WornOrb => $"{ItemMake.NameOf(thing.Index, 0, soul: false)} ({PetName(thing.On)})",
            EKind.SlotEffect => $"{SlotCraftModel.FormatEffectText((int)thing.Index)} "
                + $"({CLocalization.GetValue(CGameTable.SlotCraft.GetValue(thing.On).Slot_Name)})",
            EKind.Engraving =>
                CLocalization.Format("Deal_Engraved", CSoulStoneHelper.LineText((int)thing.Index, (int)thing.On)),
            EKind.Force => Levelled(CNetData.ForceContainer.NameOf((EForceType)thing.Index), thing.Level),
            EKind.Transcendence =>
                $"{PetTexts.Beyond(CGameTable.PetData.GetValue(thing.Index), thing.Level, super: thing.Soul > 1).FirstOrDefault()} "
                    + $"({PetName(thing.Index)})",
            EKind.Emote => CGameTable.Emoticon.GetValue((int)thing.Index).m_strName,
            EKind.Level => CLocalization.Format("Deal_Levels", count),
            _ => ItemMake.NameOf(thing.Index, thing.Level, thing.Soul > 0)
                + (thing.Soul > 0 ? $" ({CLocalization.Format("Deal_Soul", thing.Soul)})" : ""),
        };
        // A level's name already contains the count. Things outside the first three cases show a
        // number only from 2 on.
        return thing.Kind switch
        {
            EKind.Level => name,
            EKind.Fund or EKind.Savings => $"{name} {count:N0}",
            EKind.Money or EKind.ImprintPoints or EKind.PassPoints => $"{count:N0} {name}",
            _ => count > 1 ? CLocalization.Format("msg_item_buy_notice_2params", name, StringHelper.GroupSeparator(count)) : name,
        };
    }

    private static string PetName(uint pet) => CGameTable.PetData.TryGet(pet, out var row) ? row.Name : "";
    /// <summary>
    /// Levels 0 and 1 are left out, so only raised things show one.
    /// </summary>
    private static string Levelled(string name, int level) => level > 1 ? $"{name} ({CLocalization.Format("Force_Lv", level)})" : name;
}
