namespace Tiv;

public sealed partial class DisplayTests
{
    /// <summary>The second yes would be paid for, too.</summary>
    [Fact]
    public void AJourneyForAQuestIsAskedForOnce()
    {
        const uint AnHourAtTheMill = 1000012; // behind no portal
        Begin();
        _data.m_PropertyData.Gold = 1000;
        CQuestManager quests = CQuestManager.s_Instance;
        quests.AddMainQuest(new CNetData.CQuestData { m_nQuestIdx = AnHourAtTheMill, m_nState = (uint)EQuestState.QS_ING }, isNew: false);
        quests.QuestMoveWarp(AnHourAtTheMill, (uint)EQuestState.QS_ING);
        Assert.True(CMessageBox.isVisible);
        Press(CUIResources.s_Instance.MessageBox, "m_YesButton");
        Assert.False(CMessageBox.isVisible);
        Assert.Empty(FreshStateAttribute.Errors);
    }
}
