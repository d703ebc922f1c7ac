/*
 * Holds the player's character as one record that messages fill, including two sets of worn
 * equipment. Fields passes the record through a Wire in one fixed order, whether reading or
 * writing, and leaves the equipment to the Equipment method. A set is kept in two halves that have
 * to agree: a list with the item number in each slot, and a dictionary with the items under those
 * numbers. ItemEquip, ItemUnEquip and Forget change both halves together. ItemEquip works on the
 * set chosen by m_nSelectPartSet, while ItemUnEquip is told which set to use.
 */
namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>
    /// The length of both slot lists, so slots run from 0 to 20. Equipment loops over that length,
    /// so another value would also change how many entries a message has.
    /// </summary>
    public const int MAX_PLAYER_EQUIP_PART = 21;
    /// <summary>
    /// The length of both soul stone arrays, which Fields hands over whole.
    /// </summary>
    public const int MAX_EQUIP_SOUL_STONE_SLOT = 7;

    /// <summary>The full record of the player's character. Currencies are only read from messages here; windows use <see cref="m_PropertyData"/>.</summary>
    public sealed class CPlayerGameData : IWireRecord
    {
        public uint m_nPlayerUID;
        public string m_strPlayerName = "";
        public byte m_bClass;
        public byte m_bHair;
        public long m_lGold;
        public byte m_bLevel;
        public long m_lExp;
        public byte m_bSlot;
        public uint m_nMapID;
        public uint m_nToTalPower;
        /// <summary>
        /// 0 chooses set A and any other value set B. The properties below look at it on each use,
        /// so changing it switches sets without moving any items.
        /// </summary>
        public int m_nSelectPartSet;
        public int m_nRealPower;
        public long m_tCreate;
        public long m_tLogOff;
        public uint m_nGuildUID;
        public string m_chGuildName = "";
        public byte m_bDel;
        public long m_lDel;
        public byte m_byNickNameAlterFlag;
        public uint m_nAccountUID;
        public uint m_nPartyID;
        public STZonePos m_ZonePos;
        public short m_cStr;
        public short m_cCon;
        public short m_cDex;
        public short m_cInt;
        public short m_cWiz;
        public short m_cAP;
        public int m_nHP;
        public int m_nMP;
        public byte m_bLogOn;
        public long m_lLogOn;
        public int m_nCash;
        public int m_nCashEvent;
        public int m_nMileage;
        public int m_nHonorCoin;
        public int m_nGuildCoin;
        public long m_lLastGuildLeaveDate;
        public int m_nPlayMin;
        public byte m_byInvenMax;
        public byte m_byStorageMax;
        public byte m_byFriendMax;
        public uint m_nPrevMapID;
        public STZonePos m_PrevZonePos;
        public byte m_bLevelMax;
        /// <summary>
        /// Unsigned, unlike m_lExp, so C# needs a cast before the two can be compared.
        /// </summary>
        public ulong m_lExpMax;
        public byte m_bAdmin;
        public byte m_byAlignment;
        public int m_nAlignmentPoint;
        public int m_nSessionPW;
        public int m_nNatureSoul;
        public int m_nNormalSoul;
        public int m_nNormalSoulLimit;
        public long m_tLastNormalSoulResetTime;
        public int m_nRestoreSoulLimit;
        public int m_nSoulExpBuffer;
        public uint m_nTitleIdx;
        public int m_nLastSummonPetIdx;
        public byte m_byHaveCastleMaster;
        public int m_nPetAdventureMileage;
        public int m_nWorldCoin;
        public int m_nSeasonCoin;
        public int m_nProfileImgIdx;
        public int m_nProfileFrameIdx;
        public int m_nGuildRaceCoin;
        public int m_nRedGem;
        /// <summary>
        /// Created with the record, as Fields passes the object itself rather than a ref to the
        /// field. Reading therefore needs an object here to fill.
        /// </summary>
        public CAbilityValueData m_Ability = new();
        public int m_nPetTransIndex;

        // These come from other messages.
        public int m_nNonameNum;
        public bool m_blMercenary;

        // Both sets of equipment: first the item in each slot (0 means none), then the items by their own numbers.
        public readonly ulong[] m_EquipItemListA = new ulong[MAX_PLAYER_EQUIP_PART];
        public readonly ulong[] m_EquipItemListB = new ulong[MAX_PLAYER_EQUIP_PART];
        /// <summary>
        /// The keys are the numbers found in the slot list. A slot can have a number without an
        /// entry here (see ItemEquip), so a lookup has to allow for a miss.
        /// </summary>
        public readonly Dictionary<ulong, EquipItem> m_EquipItemA = [];
        public readonly Dictionary<ulong, EquipItem> m_EquipItemB = [];
        public readonly EquipItem[] m_EquipSoulStoneA = Stones();
        public readonly EquipItem[] m_EquipSoulStoneB = Stones();

        public bool IsSetA => m_nSelectPartSet == 0;
        public ulong[] EquipItemList => GetEquipList(m_nSelectPartSet);
        /// <summary>
        /// The property has the same name as the type of its values. In ItemEquip, calls such as
        /// EquipItem.Remove go to this dictionary.
        /// </summary>
        public Dictionary<ulong, EquipItem> EquipItem => GetEquipItems(m_nSelectPartSet);
        public EquipItem[] EquipSoulStone => IsSetA ? m_EquipSoulStoneA : m_EquipSoulStoneB;

        /// <summary>
        /// Takes the set as an argument, so that both sets can be reached whichever one is
        /// selected. Forget depends on this.
        /// </summary>
        public ulong[] GetEquipList(int set) => set == 0 ? m_EquipItemListA : m_EquipItemListB;
        public Dictionary<ulong, EquipItem> GetEquipItems(int set) => set == 0 ? m_EquipItemA : m_EquipItemB;
        public bool IsContainEquipItemSetA(ulong uid) => m_EquipItemA.ContainsKey(uid);
        public bool IsContainEquipItemSetB(ulong uid) => m_EquipItemB.ContainsKey(uid);
        public bool IsContainEquipItemAllSet(ulong uid) => IsContainEquipItemSetA(uid) || IsContainEquipItemSetB(uid);
        /// <summary>
        /// Set A is searched first, so an item worn in both sets gives the record from A. The
        /// result is null if neither set has it.
        /// </summary>
        public EquipItem? GetEquipItem(ulong uid) => m_EquipItemA.GetValueOrDefault(uid) ?? m_EquipItemB.GetValueOrDefault(uid);

        /// <summary>
        /// The calls pass no names or tags, so a value is known only by its place. A call that is
        /// moved, added or left out shifts everything after it, in both directions.
        /// </summary>
        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPlayerUID);
            wire.Text(ref m_strPlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_bClass);
            wire.Field(ref m_bHair);
            wire.Field(ref m_lGold);
            wire.Field(ref m_bLevel);
            wire.Field(ref m_lExp);
            wire.Field(ref m_bSlot);
            wire.Field(ref m_nMapID);
            wire.Field(ref m_nToTalPower);
            wire.Field(ref m_nSelectPartSet);
            wire.Field(ref m_nRealPower);
            wire.Field(ref m_tCreate);
            wire.Field(ref m_tLogOff);
            wire.Field(ref m_nGuildUID);
            wire.Text(ref m_chGuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_bDel);
            wire.Field(ref m_lDel);
            wire.Field(ref m_byNickNameAlterFlag);
            wire.Field(ref m_nAccountUID);
            wire.Field(ref m_nPartyID);
            wire.Record(ref m_ZonePos);
            wire.Field(ref m_cStr);
            wire.Field(ref m_cCon);
            wire.Field(ref m_cDex);
            wire.Field(ref m_cInt);
            wire.Field(ref m_cWiz);
            wire.Field(ref m_cAP);
            wire.Field(ref m_nHP);
            wire.Field(ref m_nMP);
            wire.Field(ref m_bLogOn);
            wire.Field(ref m_lLogOn);
            wire.Field(ref m_nCash);
            wire.Field(ref m_nCashEvent);
            wire.Field(ref m_nMileage);
            wire.Field(ref m_nHonorCoin);
            wire.Field(ref m_nGuildCoin);
            wire.Field(ref m_lLastGuildLeaveDate);
            wire.Field(ref m_nPlayMin);
            wire.Field(ref m_byInvenMax);
            wire.Field(ref m_byStorageMax);
            wire.Field(ref m_byFriendMax);
            wire.Field(ref m_nPrevMapID);
            wire.Record(ref m_PrevZonePos);
            wire.Field(ref m_bLevelMax);
            wire.Field(ref m_lExpMax);
            wire.Field(ref m_bAdmin);
            wire.Field(ref m_byAlignment);
            wire.Field(ref m_nAlignmentPoint);
            wire.Field(ref m_nSessionPW);
            wire.Field(ref m_nNatureSoul);
            wire.Field(ref m_nNormalSoul);
            wire.Field(ref m_nNormalSoulLimit);
            wire.Field(ref m_tLastNormalSoulResetTime);
            wire.Field(ref m_nRestoreSoulLimit);
            wire.Field(ref m_nSoulExpBuffer);
            wire.Field(ref m_nTitleIdx);
            wire.Field(ref m_nLastSummonPetIdx);
            wire.Field(ref m_byHaveCastleMaster);
            wire.Field(ref m_nPetAdventureMileage);
            // Both sets are in the message, whichever is selected. They come before the soul
            // stones and the last currencies.
            Equipment(wire, m_EquipItemListA, m_EquipItemA);
            Equipment(wire, m_EquipItemListB, m_EquipItemB);
            wire.Records(m_EquipSoulStoneA);
            wire.Records(m_EquipSoulStoneB);
            wire.Field(ref m_nWorldCoin);
            wire.Field(ref m_nSeasonCoin);
            wire.Field(ref m_nProfileImgIdx);
            wire.Field(ref m_nProfileFrameIdx);
            wire.Field(ref m_nGuildRaceCoin);
            wire.Field(ref m_nRedGem);
            wire.Record(m_Ability);
            wire.Field(ref m_nPetTransIndex);
        }

        /// <summary>Resets the record when the player leaves the character. The guild's number is kept, to tell later whether a guild has to be left.</summary>
        public void Reset()
        {
            m_nPlayerUID = m_nAccountUID = 0;
            m_nPetTransIndex = 0;
            EquipItem.Clear();
            Array.Clear(EquipItemList);
        }

        /// <summary>Equips an item in the present set. Returns the item that was there before.</summary>
        public ulong ItemEquip(ulong uid, int slot, Dictionary<ulong, CItemData> inventory)
        {
            // Read before the slot is overwritten, because the old number is needed to drop its
            // item and is also the result. A slot outside the list throws here, before anything
            // has changed.
            ulong before = EquipItemList[slot];
            if (before != 0)
            {
                EquipItem.Remove(before);
            }
            // An item that is already in this set keeps its entry, and others are taken from the
            // inventory. If the inventory doesn't have it either, the slot still gets the number
            // below, but without an entry in the dictionary.
            if (!EquipItem.ContainsKey(uid) && inventory.TryGetValue(uid, out CItemData? item))
            {
                EquipItem.Add(uid, item);
            }
            if (EquipItem.TryGetValue(uid, out EquipItem? worn))
            {
                // An item that was already in the set still carries its earlier slot, so this is
                // set for old and new entries alike.
                worn.m_eEquipSlot = (EItemEquipSlot)slot;
            }
            EquipItemList[slot] = uid;
            return before;
        }

        /// <summary>
        /// Empties a slot of the given set and returns the number that was there. For an empty slot
        /// the result is 0, and removing a key that doesn't exist does nothing.
        /// </summary>
        public ulong ItemUnEquip(int set, int slot)
        {
            ulong[] list = GetEquipList(set);
            ulong before = list[slot];
            list[slot] = 0;
            GetEquipItems(set).Remove(before);
            return before;
        }

        /// <summary>Removes an item that no longer exists from both sets.</summary>
        public void Forget(ulong uid)
        {
            for (int set = 0; set < 2; set++)
            {
                // IndexOf gives -1 if the set doesn't have the item, and that set is then left
                // alone. The same item can be worn in both sets, so the loop goes on after a
                // match.
                int slot = Array.IndexOf(GetEquipList(set), uid);
                if (slot >= 0)
                {
                    ItemUnEquip(set, slot);
                }
            }
        }

        /// <summary>
        /// Select runs the lambda once per slot, so each slot has its own object. Enumerable.Repeat
        /// would put one shared object in all seven.
        /// </summary>
        private static EquipItem[] Stones() => [.. Enumerable.Range(0, MAX_EQUIP_SOUL_STONE_SLOT).Select(_ => new EquipItem())];

        /// <summary>
        /// Passes one set, slot by slot, as pairs of item kind and item number. Reading rebuilds
        /// both the list and the dictionary; writing changes neither.
        /// </summary>
        private static void Equipment(Wire wire, ulong[] list, Dictionary<ulong, EquipItem> items)
        {
            // Items from an earlier message would otherwise stay in the dictionary after their
            // slots were overwritten.
            if (wire.Reads)
            {
                items.Clear();
            }
            for (int slot = 0; slot < list.Length; slot++)
            {
                // When writing, an empty slot is sent as a blank item. It can't be skipped, as the
                // reader expects a pair for each slot.
                EquipItem item = wire.Reads ? new EquipItem() : items.GetValueOrDefault(list[slot]) ?? new EquipItem();
                // The copies let the same two calls serve both directions: they are sent when
                // writing and filled when reading.
                uint index = item.m_item_index;
                ulong uid = item.m_item_uid;
                wire.Field(ref index);
                wire.Field(ref uid);
                if (!wire.Reads)
                {
                    continue;
                }
                (item.m_item_index, item.m_item_uid) = (index, uid);
                list[slot] = uid;
                // Empty slots get no entry. If a number comes twice, say 500 in slots 3 and 7, the
                // list has it in both, but the dictionary keeps the first item, with slot 3.
                if (uid != 0 && items.TryAdd(uid, item))
                {
                    item.m_eEquipSlot = (EItemEquipSlot)slot;
                }
            }
        }
    }
}
