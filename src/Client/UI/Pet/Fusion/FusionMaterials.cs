/*
 * Holds the pets chosen for fusion as pairs of pet and count, and keeps the limits on them. Add is
 * the only way in and checks each limit, so KeepSpare and Fill empty the list and rebuild it
 * through Add. Set sizes come from the table of draws and depend on the grade.
 */
namespace Tiv;

/// <summary>The spare pets chosen for fusion: all of one grade, up to six kinds of pets, and up to ten sets.</summary>
internal sealed class FusionMaterials
{
    public const int MostKinds = 6;
    public const int MostSets = 10;

    private readonly List<CNetData.CPetCnt> _pets = [];

    public List<CNetData.CPetCnt> Pets => [.. _pets];
    public int Total => _pets.Sum(static pet => pet.m_nCnt);
    /// <summary>
    /// The first entry speaks for all, because Add refuses a pet of another grade.
    /// </summary>
    public EPatGrade Grade => _pets.Count == 0 ? EPatGrade.EP_NONE : CGameTable.PetData.GetValue(_pets[0].m_nPetIdx).Grade;

    /// <summary>True if the pets make whole sets, without any left over.</summary>
    public bool IsReady => Total > 0 && SetOf(Grade) is > 0 and var set && Total % set == 0;

    public static int SetOf(EPatGrade grade) => CGameTable.PetPickData.GetPetPickCntData(grade, PetPickType.Fusion);

    /// <summary>
    /// A pet that isn't chosen gives 0, as Find then returns a default entry.
    /// </summary>
    public int CountOf(uint pet) => _pets.Find(entry => entry.m_nPetIdx == pet).m_nCnt;
    public void Clear() => _pets.Clear();

    public bool Add(uint pet, int count = 1)
    {
        EPatGrade grade = CGameTable.PetData.GetValue(pet).Grade;
        int at = _pets.FindIndex(entry => entry.m_nPetIdx == pet);
        // The limit on kinds only concerns a pet that isn't in the list yet. With sets of 4 the
        // total may reach 40; a count that would exceed it is refused whole, not cut down.
        if ((_pets.Count > 0 && grade != Grade) || (at < 0 && _pets.Count >= MostKinds) || Total + count > SetOf(grade) * MostSets)
        {
            return false;
        }
        var entry = new CNetData.CPetCnt { m_nPetIdx = pet, m_nCnt = CountOf(pet) + count };
        if (at < 0)
        {
            _pets.Add(entry);
        }
        else
        {
            _pets[at] = entry;
        }
        return true;
    }

    public void Remove(uint pet)
    {
        int at = _pets.FindIndex(entry => entry.m_nPetIdx == pet);
        if (at >= 0)
        {
            _pets[at] = new CNetData.CPetCnt { m_nPetIdx = pet, m_nCnt = _pets[at].m_nCnt - 1 };
            // An entry without copies would still take up one of the six kinds.
            _pets.RemoveAll(static entry => entry.m_nCnt < 1);
        }
    }

    /// <summary>Removes pets that the player no longer has to spare.</summary>
    public void KeepSpare()
    {
        // Pets is a copy, so the loop can still read it after Clear.
        List<CNetData.CPetCnt> chosen = Pets;
        Clear();
        foreach (CNetData.CPetCnt pet in chosen)
        {
            int left = Math.Min(pet.m_nCnt, new CUIPetListView.PetData(pet.m_nPetIdx).Spare);
            if (left > 0)
            {
                Add(pet.m_nPetIdx, left);
            }
        }
    }

    /// <summary>Chooses as many whole sets as possible, from the lowest grade that has one. Returns false if there is none.</summary>
    public bool Fill(EPatGrade category)
    {
        for (EPatGrade grade = EPatGrade.EP_NORMAL; grade < EPatGrade.EP_MAX; grade++)
        {
            if (category != EPatGrade.EP_MAX && category != grade)
            {
                continue;
            }
            int set = SetOf(grade);
            // Taking more kinds than Add accepts would make the sum below too high.
            List<CUIPetListView.PetData> spare = [.. CUIPetListView.Listed(grade, EPViewList.EP_FUSIONVIEW).Take(MostKinds)];
            int left = Math.Min(spare.Sum(static pet => pet.Spare), set * MostSets);
            // Tested before Clear, so the earlier choice survives if no grade has a whole set.
            if (set < 1 || left < set)
            {
                continue;
            }
            Clear();
            // With sets of 4 and spares of 3, 5 and 2, left falls from 10 to 8, and the loop takes
            // 3, 5 and 0.
            left -= left % set;
            foreach (CUIPetListView.PetData pet in spare)
            {
                int taken = Math.Min(left, pet.Spare);
                if (taken > 0)
                {
                    Add(pet.m_nIndex, taken);
                    left -= taken;
                }
            }
            return true;
        }
        return false;
    }
}
