namespace Tiv;

/// <summary>Who is listed, in which order.</summary>
internal sealed partial class CUIPetListView
{
    /// <summary>A kind of pet, whether anybody has it or not.</summary>
    public sealed class PetData(uint index)
    {
        public uint m_nIndex { get; } = index;
        public CGameTable.SPetData m_PetTable { get; } = CGameTable.PetData.GetValue(index);

        /// <summary>Null while the player doesn't own it.</summary>
        public CNetData.CPetDataNet? m_NetPetData => CNetData.s_Instance.FindMyPet(m_nIndex);

        public int Spare => (m_NetPetData?.m_nCnt ?? 0) - 1;

        public EPetTranscendState IsTranscendState(int _index) => (EPetTranscendState)(m_NetPetData?.m_ListTranscend.ElementAtOrDefault(_index) ?? 0);

        /// <summary>The next step beyond; -1 for none.</summary>
        public int GetTranscendSlot() => m_NetPetData == null ? -1 : PetRules.NextTranscendence(m_NetPetData.m_ListTranscend);

        /// <summary>Every step was taken once: the next goes far beyond.</summary>
        public bool GetFullTranscendSlot() => m_NetPetData?.m_ListTranscend.All(static step => step != 0) == true;
    }

    /// <summary>Owned ones first. All together go down by grade, those of one grade by their number.</summary>
    public static List<PetData> Listed(EPatGrade grade) =>
    [
        .. from index in CGameTable.PetData.GetKeyList()
           let pet = new PetData(index)
           where !pet.m_PetTable.EventType && (grade == EPatGrade.EP_MAX || pet.m_PetTable.Grade == grade)
           orderby pet.m_NetPetData == null, grade == EPatGrade.EP_MAX ? -(int)pet.m_PetTable.Grade : 0, index
           select pet,
    ];

    /// <summary>Fusion takes spare pets that aren't locked, favourites have to be owned.</summary>
    public static List<PetData> Listed(EPatGrade grade, EPViewList view) => Listed(grade).FindAll(pet => view switch
    {
        EPViewList.EP_FUSIONVIEW => pet is { Spare: > 0, m_NetPetData.m_nLock: CNetData.CPetDataNet.Unlocked },
        EPViewList.EP_BOOKMARKVIEW => pet.m_NetPetData is { m_nCnt: > 0 },
        _ => true,
    });
}
