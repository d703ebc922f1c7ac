namespace Tiv;

/// <summary>Pet collections, and news about pets.</summary>
internal sealed partial class CNetData
{
    public List<uint> m_ListPetCollectIdx { get; } = [];

    // Pets and collections that are new since the player last looked.
    public List<uint> m_ListNewPetSignal { get; } = [];
    public List<uint> m_ListNetPetCollectSignal { get; } = [];

    /// <summary>Notices to be shown one after the other.</summary>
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

    /// <summary>How complete the collection is, in percent.</summary>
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

    public bool GetNewPetSignal(uint pet) => pet != 0 && m_ListNewPetSignal.Contains(pet);

    /// <summary>Type 1 is a complete collection, 2 a new pet.</summary>
    public record struct SPetNoticeInfo(int nType, uint nIndex);
}
