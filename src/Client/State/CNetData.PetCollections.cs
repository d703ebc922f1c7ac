namespace Tiv;

/// <summary>Collections of pets, and what is new about pets.</summary>
internal sealed partial class CNetData
{
    public List<uint> m_ListPetCollectIdx { get; } = [];

    // What came since the player looked last.
    public List<uint> m_ListNewPetSignal { get; } = [];
    public List<uint> m_ListNetPetCollectSignal { get; } = [];

    /// <summary>Notices that wait to be shown, one after the other.</summary>
    public Queue<SPetNoticeInfo> m_quePetNoticeInfo { get; } = [];

    public bool PetCollectBuff() => m_ListPetCollectIdx.Count > 0;

    public void AddPetCollectList(List<uint> complete)
    {
        m_ListPetCollectIdx.Clear();
        m_ListPetCollectIdx.AddRange(complete);
    }

    public void AddPetCollectidx(uint collection)
    {
        if (!m_ListPetCollectIdx.Contains(collection))
        {
            m_ListPetCollectIdx.Add(collection);
        }
    }

    /// <summary>In percent.</summary>
    public int GetCollectionProgress(uint collection)
    {
        if (!CGameTable.PetCollection.IsKey((int)collection))
        {
            return 0;
        }
        List<uint> pets = CGameTable.PetCollection.GetValue((int)collection).ListPetIdx;
        return pets.Count == 0 ? 0 : pets.Count(pet => FindMyPet(pet) != null) * 100 / pets.Count;
    }

    public List<uint> GetPetCollect_EffectList() =>
    [
        .. from collection in m_ListPetCollectIdx
           where CGameTable.PetCollection.IsKey((int)collection)
           from effect in CGameTable.PetCollection.GetValue((int)collection).ListPetEffect
           where CGameTable.EffectData.IsKey(effect)
           select effect,
    ];

    public void SetNewPetSignal(uint pet) => Light(UISignal.ESignalType.Tap_PetNew, m_ListNewPetSignal, pet);
    public void SetNewPetCollectSignal(uint collection) => Light(UISignal.ESignalType.Tap_PetCollect, m_ListNetPetCollectSignal, collection);
    public bool GetNewPetSignal(uint pet) => pet != 0 && m_ListNewPetSignal.Contains(pet);
    public void ClearNewPetSignal() => PutOut(UISignal.ESignalType.Tap_PetNew, m_ListNewPetSignal);
    public void ClearNewPetCollectSignal() => PutOut(UISignal.ESignalType.Tap_PetCollect, m_ListNetPetCollectSignal);

    /// <summary>A dot that was out has been looked at: what it stood for is no longer new.</summary>
    private static void Light(UISignal.ESignalType type, List<uint> list, uint index)
    {
        if (!UISignal.IsSignal(type))
        {
            UISignal.SetSignal(type, true);
            list.Clear();
        }
        list.Add(index);
    }

    private static void PutOut(UISignal.ESignalType type, List<uint> list)
    {
        if (UISignal.IsSignal(type))
        {
            UISignal.SetSignal(type, false);
            list.Clear();
        }
    }

    /// <summary>Type 1: a collection is complete; 2: a new pet.</summary>
    public record struct SPetNoticeInfo(int nType, uint nIndex);
}
