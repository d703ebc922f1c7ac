namespace Tiv;

/// <summary>Which pets are listed, and in which order.</summary>
internal sealed partial class CUIPetListView
{
    /// <summary>A kind of pet, which the player may own or not.</summary>
    public sealed class PetData(uint index)
    {
        public uint m_nIndex { get; } = index;
        public CGameTable.SPetData m_PetTable { get; } = CGameTable.PetData.GetValue(index);

        /// <summary>Null if the player doesn't own this pet.</summary>
        public CNetData.CPetDataNet? m_NetPetData => CNetData.s_Instance.FindMyPet(m_nIndex);

        public int Spare => (m_NetPetData?.m_nCnt ?? 0) - 1;

        public EPetTranscendState IsTranscendState(int _index) =>
            (EPetTranscendState)(m_NetPetData?.m_ListTranscend.ElementAtOrDefault(_index) ?? 0);

        /// <summary>The slot of the next transcendence; -1 if there is none.</summary>
        public int GetTranscendSlot() => m_NetPetData == null ? -1 : PetRules.NextTranscendence(m_NetPetData.m_ListTranscend);

        /// <summary>True if the pet has transcended in every slot: the next step is a super transcendence.</summary>
        public bool GetFullTranscendSlot() => m_NetPetData?.m_ListTranscend.All(static step => step != 0) == true;
    }

    /// <summary>Pets that the player owns come first. The full list is then sorted by grade, the highest first, and each grade by the number of the pet.</summary>
    public static List<PetData> Listed(EPatGrade grade) =>
    [
        .. from index in CGameTable.PetData.GetKeyList()
           let pet = new PetData(index)
           where !pet.m_PetTable.EventType && (grade == EPatGrade.EP_MAX || pet.m_PetTable.Grade == grade)
           orderby pet.m_NetPetData == null, grade == EPatGrade.EP_MAX ? -(int)pet.m_PetTable.Grade : 0, index
           select pet,
    ];

    /// <summary>Only spare pets that aren't locked can be fused, and only owned pets can be favourites.</summary>
    public static List<PetData> Listed(EPatGrade grade, EPViewList view) => Listed(grade).FindAll(pet => view switch
    {
        EPViewList.EP_FUSIONVIEW => pet is { Spare: > 0, m_NetPetData.m_nLock: CNetData.CPetDataNet.Unlocked },
        EPViewList.EP_BOOKMARKVIEW => pet.m_NetPetData is { m_nCnt: > 0 },
        _ => true,
    });
}
