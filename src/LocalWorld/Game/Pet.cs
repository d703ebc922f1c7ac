namespace Tiv.LocalWorld.Game;

/// <summary>One kind of pet that a character owns, with the number of copies.</summary>
internal sealed class Pet
{
    public const int Places = 4;
    public const int Steps = 3;

    public int Level { get; set; } = 1;
    public uint Exp { get; set; }
    public int Skill { get; set; }
    public bool Locked { get; set; }
    public int Count { get; set; }
    public bool HasSetB { get; set; }
    public bool UsesSetB { get; set; }
    public int Awakened { get; set; }

    /// <summary>Effect of the pet's own ability; 0 until it is unlocked.</summary>
    public int Ability { get; set; }

    /// <summary>State of each step: 0, 1 for transcended, or 2 for more than that.</summary>
    public uint[] Transcended { get; set; } = new uint[Steps];

    /// <summary>Bonus for the next chance because of earlier failures, in hundredths of a per cent.</summary>
    public int Patience { get; set; }

    /// <summary>Worn orbs: two sets of four places; null for an empty place.</summary>
    public WornOrb?[] Orbs { get; set; } = new WornOrb?[2 * Places];

    public int Spare => Locked ? 0 : Count - 1;

    public CNetData.CPetDataNet Entry(uint index)
    {
        var entry = new CNetData.CPetDataNet
        {
            m_nPetIdx = index,
            m_nLevel = Level,
            m_nExp = Exp,
            m_nSkillID = Skill,
            m_nLock = Locked ? CNetData.CPetDataNet.Locked : CNetData.CPetDataNet.Unlocked,
            m_nCnt = Count,
            m_bSlotOpen = HasSetB,
            m_bSlotUse = UsesSetB,
            m_nAwakenStep = Awakened,
            m_nUniqueAbilityBuff = Ability,
            m_nFailTranscendRevise = Patience,
        };
        Transcended.CopyTo(entry.m_ListTranscend, 0);
        return entry;
    }

    public CNetData.CPetEquipInfo OrbEntry(uint index)
    {
        var entry = new CNetData.CPetEquipInfo { m_nPetIndex = index };
        for (int place = 0; place < Orbs.Length; place++)
        {
            if (Orbs[place] is { } orb)
            {
                CNetData.CPetEquipOrbInfo slot = entry.m_DicEquip[place / Places][place % Places];
                slot.m_ItemIdx = orb.Index;
                orb.Effects.CopyTo(slot.m_EffectId, 0);
            }
        }
        return entry;
    }
}

internal sealed class WornOrb
{
    public uint Index { get; set; }

    /// <summary>Drawn when the orb is worn for the first time.</summary>
    public uint[] Effects { get; set; } = new uint[5];
}

/// <summary>A pet that was drawn. The player can keep it, or draw another one instead.</summary>
internal sealed class PetOffer
{
    public int Key { get; set; }
    public uint Pet { get; set; }
    public int Draws { get; set; }
    public long Until { get; set; }
}

/// <summary>Pets on an adventure, or back from it with a reward that wasn't collected yet.</summary>
internal sealed class PetJourney
{
    public int Area { get; set; }
    public int[] Pets { get; set; } = new int[3];

    /// <summary>The story that the pets bring back, which decides the reward.</summary>
    public int RewardGroup { get; set; }
    public long Start { get; set; }
    public long End { get; set; }

    /// <summary>The pet that was out until the adventure began; 0 for none.</summary>
    public uint Companion { get; set; }

    /// <summary>The player has been told that the pets are back.</summary>
    public bool IsTold { get; set; }

    public CNetData.stPetAdventureData Entry()
    {
        var entry = new CNetData.stPetAdventureData
        {
            m_nAdvectureIndex = Area,
            m_nRewardGroup = RewardGroup,
            tStartTime = Start,
            tEndTime = End,
        };
        Pets.CopyTo(entry.m_nPetIndex, 0);
        return entry;
    }
}
