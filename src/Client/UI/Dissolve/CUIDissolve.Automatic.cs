/*
 * Fills the list of chosen items from the bag, using the saved settings. SetDissolve runs as a
 * routine through each pair of grade and kind, lowest grade first, and lets the bag choose items
 * for the allowed pairs. While m_blAllDissolving is set, AskCount takes whole stacks without
 * opening the number pad.
 */
using System.Collections;

namespace Tiv;

/// <summary>The button that chooses all items allowed by the player, grade by grade.</summary>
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
        m_btnConfig.Clicked.Add(OpenSettings);
    }

    private void OpenSettings() => m_dissolveConfigPopup.Open(m_dissolveSettingInfo);

    private IEnumerator SetDissolve()
    {
        m_blAllDissolving = true;
        int before = _chosen.Count;
        for (EItemGrade grade = EItemGrade.IG_NARMAL; grade <= EItemGrade.IG_EPIC; grade++)
        {
            for (EDissolvePriority kind = EDissolvePriority.ED_Equip; kind <= EDissolvePriority.ED_Material; kind++)
            {
                if (m_dissolveSettingInfo.GetDissolveGradeInfo(grade) && m_dissolveSettingInfo.GetDissolveItemInfo(kind))
                {
                    // The room is worked out again for each pair, because earlier pairs may have
                    // used some of it.
                    CUIInven.Present?.SetDissolve(Room(forRune: false), grade, kind);
                    yield return null;
                }
            }
        }
        m_blAllDissolving = false;
        // The settings open only if nothing was added although there was room; a full list isn't a
        // reason to change them.
        if (_chosen.Count == before && Room(forRune: false) > 0)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_NothingToSelect"));
            OpenSettings();
        }
        Redraw.Ask();
    }
}
