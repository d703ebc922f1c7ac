namespace Tiv;

/// <summary>Small windows that open by themselves when the server tells something.</summary>
internal sealed partial class CUIManager
{
    private void ListenToTidings()
    {
        CNetHandler.s_Instance.SkillLearnt.Add(ShowSkillGain);
        CNetHandler.s_Instance.DiamondsWithdrawn.Add(CUICashWithDrawPopup.CashWithDrawOpen);
        CNetHandler.s_Instance.ReportReady.Add(OpenReport);
    }

    private void LeaveTidings()
    {
        CNetHandler.s_Instance.SkillLearnt.Remove(ShowSkillGain);
        CNetHandler.s_Instance.DiamondsWithdrawn.Remove(CUICashWithDrawPopup.CashWithDrawOpen);
        CNetHandler.s_Instance.ReportReady.Remove(OpenReport);
    }

    private void ShowSkillGain(uint skill) => GetCreateWindow<CUISkillGain>(UI_UID.SkillGain)?.Show(skill);

    private void OpenReport()
    {
        OpenWindow(UI_UID.ReportPopup);
        CloseWindow(UI_UID.DeclarationPopup);
    }
}
