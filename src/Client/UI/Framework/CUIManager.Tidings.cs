namespace Tiv;

/// <summary>Small windows that open by themselves when the server tells something.</summary>
internal sealed partial class CUIManager
{
    private void ListenToTidings()
    {
        CNetHandler.s_Instance.SkillLearnt.Add(ShowSkillGain);
        CNetHandler.s_Instance.DiamondsWithdrawn.Add(CUICashWithDrawPopup.CashWithDrawOpen);
        CNetHandler.s_Instance.ReportReady.Add(OpenReport);
        CNetHandler.s_Instance.MissionsListed.Add(OnMissions);
        CNetHandler.s_Instance.MissionChanged.Add(OnMission);
        CNetHandler.s_Instance.MissionRewarded.Add(OnMissionRewarded);
        SeasonPassHelper.Begin();
        SeasonPassHelper.s_Instance.Changed.Add(EventUIUtility.SetAlarms);
    }

    private void LeaveTidings()
    {
        CNetHandler.s_Instance.SkillLearnt.Remove(ShowSkillGain);
        CNetHandler.s_Instance.DiamondsWithdrawn.Remove(CUICashWithDrawPopup.CashWithDrawOpen);
        CNetHandler.s_Instance.ReportReady.Remove(OpenReport);
        CNetHandler.s_Instance.MissionsListed.Remove(OnMissions);
        CNetHandler.s_Instance.MissionChanged.Remove(OnMission);
        CNetHandler.s_Instance.MissionRewarded.Remove(OnMissionRewarded);
        SeasonPassHelper.End();
    }

    private void OnMissions((int, List<CNetData.CMissionData>) _) => EventUIUtility.SetAlarms();
    private void OnMission(CNetData.CMissionData _) => EventUIUtility.SetAlarms();
    private void OnMissionRewarded((int, uint) _) => EventUIUtility.SetAlarms();

    private void ShowSkillGain(uint skill) => GetCreateWindow<CUISkillGain>(UI_UID.SkillGain)?.Show(skill);

    private void OpenReport()
    {
        OpenWindow(UI_UID.ReportPopup);
        CloseWindow(UI_UID.DeclarationPopup);
    }
}
