using System.Collections;
using R3;

namespace Tiv;

/// <summary>Chooses what the player allows, grade by grade.</summary>
internal sealed partial class CUIDissolve
{
    [Widget] private Button m_btnAllDissolve = null!;
    [Widget] private Button m_btnConfig = null!;
    [Widget] private CUIDissolveConfig m_dissolveConfigPopup = null!;

    private readonly CDissolveConfigInfo m_dissolveSettingInfo = new();
    private bool m_blAllDissolving;

    private void InitialAutomatic()
    {
        m_dissolveSettingInfo.InitConfig();
        m_btnAllDissolve.Clicked.Add(() => StartRoutine(SetDissolve()));
        m_btnConfig.Clicked.Add(() => m_dissolveConfigPopup.Open(m_dissolveSettingInfo));
        Broker.Receive<UniRxMessage.ChangedInventoryTab>().Subscribe(this, static (message, window) =>
        {
            CGameUtility.SetButtonActive(window.m_btnAllDissolve, message.tab != CUIInven.TAB_RUNE);
            CGameUtility.SetButtonActive(window.m_btnConfig, message.tab != CUIInven.TAB_RUNE);
        }).EndWith(this);
    }

    private IEnumerator SetDissolve()
    {
        CGameUtility.SetButtonActive(m_btnAllDissolve, false);
        for (EItemGrade grade = EItemGrade.IG_NARMAL; grade <= EItemGrade.IG_EPIC; grade++)
        {
            for (EDissolvePriority kind = EDissolvePriority.ED_Equip; kind <= EDissolvePriority.ED_Material; kind++)
            {
                if (m_dissolveSettingInfo.GetDissolveGradeInfo(grade) && m_dissolveSettingInfo.GetDissolveItemInfo(kind))
                {
                    m_blAllDissolving = true;
                    CUIInven.Present?.SetDissolve(Room(forRune: false), grade, kind);
                    m_blAllDissolving = false;
                    yield return null;
                }
            }
        }
        CGameUtility.SetButtonActive(m_btnAllDissolve, true);
    }
}
