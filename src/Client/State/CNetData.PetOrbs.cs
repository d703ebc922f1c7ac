/*
 * Stores which orbs each pet wears and works out which of their effects count. AddEquipInfo keeps
 * one entry for each pet, and RemovePetOrb empties a slot within it. The buff methods go through
 * ActiveOrbs, which takes the set that GetPossiblePetPartset names for the pet.
 */
namespace Tiv;

/// <summary>The pets' orbs.</summary>
internal sealed partial class CNetData
{
    public List<CPetEquipInfo> m_PetEquipInfo { get; } = [];

    /// <summary>The set of orbs in effect. The pet changes sets together with the character, if its second set is open and in use.</summary>
    public int GetPossiblePetPartset(uint pet) => FindMyPet(pet) switch
    {
        null => 0,
        { } found when m_MyPlayer.m_nSelectPartSet == 1 => found.m_bSlotUse ? 1 : 0,
        _ => m_MyPlayer.m_nSelectPartSet,
    };

    /// <summary>
    /// An unknown pet gets a blank entry that isn't put into the list, so changes to it are lost
    /// unless it is passed to AddEquipInfo.
    /// </summary>
    public CPetEquipInfo GetPetEquipInfo(uint pet) =>
        m_PetEquipInfo.Find(entry => entry.m_nPetIndex == pet) ?? new CPetEquipInfo { m_nPetIndex = pet };

    public void AddEquipInfo(CPetEquipInfo info)
    {
        int at = m_PetEquipInfo.FindIndex(entry => entry.m_nPetIndex == info.m_nPetIndex);
        if (at < 0)
        {
            m_PetEquipInfo.Add(info);
        }
        else
        {
            // Replaces both sets at once; nothing of the earlier entry is merged in.
            m_PetEquipInfo[at] = info;
        }
    }

    /// <summary>
    /// Does nothing if the pet has no entry or the set or slot is out of range.
    /// </summary>
    public void RemovePetOrb(int set, uint pet, byte slot) =>
        m_PetEquipInfo.Find(entry => entry.m_nPetIndex == pet)?.Slot(set, slot)?.Clear();

    public bool GetPetItemBuff(uint pet) => ActiveOrbs(pet).Any(orb => orb.HasEffect);

    /// <summary>
    /// Each orb gives its table row's UniqueEffectId first, then its own effects other than 0: a
    /// unique 5 with 7, 0, 9, 0, 0 gives 5, 7, 9. Orbs without a table row are skipped, and
    /// duplicates stay.
    /// </summary>
    public List<uint> GetPetItemBuffList(uint pet) =>
    [
        .. from orb in ActiveOrbs(pet)
           let row = CGameTable.ItemData.GetValueItemPetOrb(orb.m_ItemIdx)
           where row != null
           from effect in orb.m_EffectId.Where(effect => effect != 0).Prepend(row.UniqueEffectId)
           select effect,
    ];

    /// <summary>
    /// A set number other than 0 or 1 gives an empty array, so the callers simply find no effects.
    /// </summary>
    private CPetEquipOrbInfo[] ActiveOrbs(uint pet) => GetPetEquipInfo(pet).m_DicEquip.ElementAtOrDefault(GetPossiblePetPartset(pet)) ?? [];

    public sealed partial class CPetEquipOrbInfo(byte slot)
    {
        public const int Effects = 5;

        [Sent] public byte m_EquipSlotType = slot;

        /// <summary>0 means an empty slot.</summary>
        [Sent] public uint m_ItemIdx;
        [Sent] public readonly uint[] m_EffectId = new uint[Effects];

        public bool HasEffect => m_EffectId.Any(effect => effect != 0);

        /// <summary>
        /// Keeps m_EquipSlotType, since the orb object stays in its place in the set and is filled
        /// again later.
        /// </summary>
        public void Clear()
        {
            m_ItemIdx = 0;
            Array.Clear(m_EffectId);
        }
    }

    /// <summary>A pet's orbs: two sets of four.</summary>
    public sealed class CPetEquipInfo : IWireRecord
    {
        public uint m_nPetIndex;
        public readonly CPetEquipOrbInfo[][] m_DicEquip = [Empty(), Empty()];

        /// <summary>
        /// The slot is the position in the array; m_EquipSlotType isn't compared. Empty() numbers
        /// the orbs 0 to 3 so that both agree.
        /// </summary>
        public CPetEquipOrbInfo? Slot(int set, byte slot) => m_DicEquip.ElementAtOrDefault(set)?.ElementAtOrDefault(slot);
        public CPetEquipOrbInfo? GetItemSlot(byte slot) => Slot(s_Instance.GetPossiblePetPartset(m_nPetIndex), slot);

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPetIndex);
            // Set 0 goes first, then set 1, so this order is part of the message's layout.
            foreach (CPetEquipOrbInfo[] set in m_DicEquip)
            {
                wire.Records(set);
            }
        }

        private static CPetEquipOrbInfo[] Empty() => [new(0), new(1), new(2), new(3)];
    }
}
