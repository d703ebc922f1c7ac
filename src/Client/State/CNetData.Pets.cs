namespace Tiv;

/// <summary>The player's pets.</summary>
internal sealed partial class CNetData
{
    public List<CPetDataNet> m_listMyPetInfo { get; } = [];
    public List<CPetFavorite> m_PetFavoriteData { get; } = [];
    public List<SPetTransActiveInfo> m_listPetTansActive { get; } = [];
    public CPetData m_MyPetData { get; } = new();

    /// <summary>The server time when a pet can be called again.</summary>
    public long m_RePetSummonTime { get; set; }
    public int[] m_nArrPetComposeFailPoint { get; set; } = new int[3];
    public uint MyPetIndex { get => m_MyPetData.m_nIndex; set => m_MyPetData.m_nIndex = value; }

    public int GetPetTransformActiveIndex() => m_listPetTansActive.FindLast(form => form.blActive)?.nIndex ?? 0;
    public bool GetPetTransformActiveState(int form) => m_listPetTansActive.FindLast(entry => entry.nIndex == form)?.blActive ?? false;

    public uint GetPetTransformActiveSkillIndex(int form) =>
        m_listPetTansActive.Exists(entry => entry.nIndex == form) && CGameTable.PetTransForm.TryGet((uint)form, out var row)
            ? row.nRewardSkillIndex : 0;

    public CPetDataNet? FindMyPet(uint pet) => m_listMyPetInfo.Find(entry => entry.m_nPetIdx == pet);

    /// <summary>Sets the number of pets of a kind. A new kind begins at the first level.</summary>
    public void SetPetCount(uint pet, int count)
    {
        CPetDataNet? mine = FindMyPet(pet);
        if (mine == null)
        {
            m_listMyPetInfo.Add(mine = new CPetDataNet { m_nPetIdx = pet });
        }
        mine.m_nCnt = count;
    }

    /// <summary>Puts a pet into a favourite slot. If the slot is taken, the two pets change places.</summary>
    public void SetFavoritePet(uint pet, int slot)
    {
        (CPetFavorite? before, CPetFavorite? other) = (GetPetData(pet), GetSlotPetData(slot));
        ClearPetData(pet);
        if (slot < 0)
        {
            return;
        }
        if (other != null && other != before)
        {
            ClearPetSlotData(slot);
            if (before != null)
            {
                other.m_nSlot = before.m_nSlot;
                m_PetFavoriteData.Add(other);
            }
        }
        CPetDataNet? mine = FindMyPet(pet);
        m_PetFavoriteData.Add(new CPetFavorite
        {
            m_nPetIdx = pet,
            m_nSlot = slot,
            m_nSkillId = mine?.m_nSkillID ?? 0,
            m_nLevel = mine?.m_nLevel ?? 1,
            m_nExp = mine?.m_nExp ?? 0,
        });
    }

    /// <summary>The favourite slot of this pet.</summary>
    public CPetFavorite? GetPetData(uint pet) => m_PetFavoriteData.Find(entry => entry.m_nPetIdx == pet);
    public CPetFavorite? GetSlotPetData(int slot) => m_PetFavoriteData.Find(entry => entry.m_nSlot == slot);

    public void ClearPetData(uint pet)
    {
        if (GetPetData(pet) is { } entry)
        {
            m_PetFavoriteData.Remove(entry);
        }
    }

    public void ClearPetSlotData(int slot)
    {
        if (GetSlotPetData(slot) is { } entry)
        {
            m_PetFavoriteData.Remove(entry);
        }
    }

    /// <summary>Counts the transcendences of all pets of a grade. A super transcendence counts in both numbers.</summary>
    public (int Transcends, int Supers) GetPetTranscendBuff(EPatGrade grade)
    {
        const uint Super = 2;
        uint[] steps =
        [
            .. from pet in m_listMyPetInfo
               where grade != EPatGrade.EP_NONE && CGameTable.PetData.IsKey(pet.m_nPetIdx)
                   && CGameTable.PetData.GetValue(pet.m_nPetIdx).Grade == grade
               from step in pet.m_ListTranscend
               where step != 0
               select step,
        ];
        return (steps.Length, steps.Count(step => step == Super));
    }

    public bool CheckPetTranscendBuff(EPatGrade grade) =>
        grade is EPatGrade.EP_MYTH or EPatGrade.EP_ANCIENT or EPatGrade.EP_PRIMORDIAL
        && GetPetTranscendBuff(grade) is not (0, 0) && ReachedTranscends(grade).Any();

    /// <summary>The effects for transcended pets of a grade.</summary>
    public List<uint> GetPetTranscendBuffList(EPatGrade grade) =>
    [
        .. from row in ReachedTranscends(grade)
           where CGameTable.BuffData.IsKey(row.Buff_Id)
           from effect in CGameTable.BuffData.GetValue(row.Buff_Id).Effect_Id
           where CGameTable.EffectData.IsKey(effect)
           select effect,
    ];

    private IEnumerable<CGameTable.SPetTranscendAchieve> ReachedTranscends(EPatGrade grade)
    {
        const int CountsSupers = 2;
        (int transcends, int supers) = GetPetTranscendBuff(grade);
        return CGameTable.PetTranscendAchieve.GetKeyList().Select(CGameTable.PetTranscendAchieve.GetValue)
            .Where(row => row.PetGrade == grade && row.TargetCount <= (row.ByoundType == CountsSupers ? supers : transcends));
    }

    /// <summary>A kind of pet that the player knows.</summary>
    public sealed partial class CPetDataNet
    {
        public const int Locked = 1;
        public const int Unlocked = 2;
        public const int Steps = 3;

        [Sent] public uint m_nPetIdx;
        [Sent] public int m_nLevel = 1;
        [Sent] public uint m_nExp;
        [Sent] public int m_nSkillID;
        [Sent] public int m_nLock = Unlocked;

        /// <summary>0 if the player knows this pet but doesn't own it.</summary>
        [Sent] public int m_nCnt;

        // Whether the second set of orbs is available, and in use.
        [Sent] public bool m_bSlotOpen;
        [Sent] public bool m_bSlotUse;
        [Sent] public int m_nAwakenStep;
        [Sent] public int m_nUniqueAbilityBuff;

        /// <summary>0 is not transcended, 1 transcended, 2 super transcended.</summary>
        [Sent] public readonly uint[] m_ListTranscend = new uint[Steps];
        [Sent] public int m_nFailTranscendRevise;
    }

    /// <summary>A pet in a favourite slot, from which it can be called quickly.</summary>
    public sealed partial class CPetFavorite
    {
        [Sent] public uint m_nPetIdx;
        [Sent] public int m_nSlot;
        [Sent] public int m_nSkillId;
        [Sent] public int m_nLevel;
        [Sent] public uint m_nExp;
    }

    public sealed partial class SPetTransActiveInfo
    {
        [Sent] public int nIndex;
        [Sent] public bool blActive;
    }

    /// <summary>A called pet that follows its owner.</summary>
    public sealed class CPetData
    {
        public uint m_nOID;
        public uint m_nIndex;
        public uint m_nOwnerOID;
        public int m_nLevel;

        /// <summary>1 if the pet has just been called.</summary>
        public byte m_bAppearType;

        public void Reset()
        {
            m_nOID = m_nIndex = m_nOwnerOID = 0;
            m_nLevel = m_bAppearType = 0;
        }
    }
}
