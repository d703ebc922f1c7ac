/*
 * Asks the server for the pets of the last fusion, shows them as cards and lets the player fuse
 * them again. SetOpen runs on PetRecordTold, lays out the cards and starts Appear, which releases
 * the button at its end. The button sends the request, and PetsDrawn then leads to StartFusion,
 * which hands the draw to the result popup. Lost is the list held in CNetData; when it is empty,
 * StartFusion takes a draw as not its own.
 */
using System.Collections;

namespace Tiv;

/// <summary>Restores the last pets that were fused, to fuse them once more.</summary>
[Window(UI_UID.RestorePetPopup, "UI/DimensionSoulWindow", Layer.Popup)]
internal sealed class CUIRestorePetPopup : CUIPopup
{
    private const float m_fStartEffectTime = 3;
    private const float m_fSlotMoveTime = 1;
    private const float BetweenCards = 0.5f;

    [Widget] private Node m_Effect_Fusion = null!;
    [Widget] private PetFace[] m_PetSlots = [];
    [Widget] private UIGroup[] m_Alpha_Slot = [];
    [Widget] private Label m_txtMore = null!;
    [Widget] private Node m_Text_NoPet = null!;
    [Widget] private UIButton m_btnRestorePet = null!;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static List<uint> Lost => CNetData.s_Instance.m_listRestorePet;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Text_NoPet.ActiveSelf = false;
        CGameUtility.SetButtonActive(m_btnRestorePet, Needs.AMoment);
        Array.ForEach(m_Alpha_Slot, static card => card.Alpha = 0);
        m_btnRestorePet.Clicked.Add(Net.cs_pet_compose_from_record_req);
        this.Hear(Net.PetRecordTold, SetOpen);
        this.Hear(Net.PetsDrawn, StartFusion);
        // Sent last, so that both handlers are listening before an answer can come.
        Net.cs_pet_compose_record_last_req();
    }

    private void SetOpen()
    {
        EPatGrade grade = CGameTable.PetData.TryGet(Lost[0], out var row) ? row.Grade : EPatGrade.EP_NONE;
        int set = FusionMaterials.SetOf(grade);
        int count = Math.Min(set, Lost.Count);
        // A 0 among the first entries counts as a missing pet, and then nothing is offered: Appear
        // doesn't start and the button stays locked.
        bool none = count == 0 || Lost.Take(count).Contains(0u);
        m_Text_NoPet.ActiveSelf = none;
        m_Effect_Fusion.ActiveSelf = !none;
        for (int i = 0; i < m_PetSlots.Length; i++)
        {
            m_Alpha_Slot[i].Node.ActiveSelf = !none && i < count;
            m_PetSlots[i].Show(Lost[i]);
        }
        // With a set of 5 and 4 pets listed, this reads +1 and the last group is shown too.
        m_txtMore.Text = $"+{set - count}"; // only some of the pets are remembered
        m_Alpha_Slot[^1].Node.ActiveSelf = !none && set > count;
        if (!none)
        {
            StartRoutine(Appear());
        }
    }

    private IEnumerator Appear()
    {
        yield return Wait.Seconds(m_fStartEffectTime);
        m_Effect_Fusion.ActiveSelf = false;
        foreach (UIGroup card in m_Alpha_Slot.Where(static card => card.Node.Active))
        {
            Tween.Run(card.Node, 1, Ease.Out, share => card.Alpha = share);
            // The fades overlap, since each takes 1 s and the next starts after 0.5 s. With four
            // cards it takes 3 + 4 × 0.5 = 5 s until the button is released.
            yield return Wait.Seconds(BetweenCards);
        }
        CGameUtility.SetButtonActive(m_btnRestorePet, null);
    }

    /// <summary>Moves the cards together, then shows the result.</summary>
    private void StartFusion(CNetHandler.PetDraw draw)
    {
        if (Lost.Count == 0)
        {
            return; // another fusion, which wasn't started here
        }
        // Looked up before Lost is cleared, because the grade comes from its first pet.
        uint source = CUIPetFusionResultPopup.DrawOf(PetPickType.Fusion, CGameTable.PetData.GetValue(Lost[0]).Grade);
        // Emptying the list makes a further PetsDrawn return at the check above.
        Lost.Clear();
        CGameUtility.SetButtonActive(m_btnRestorePet, Needs.AMoment);
        m_Effect_Fusion.ActiveSelf = true;
        foreach (UIGroup card in m_Alpha_Slot)
        {
            Tween.Run(card.Node, m_fSlotMoveTime, Ease.In, share => card.Node.LocalScale = new Vector3(1 - share, 1 - share, 1));
        }
        CUIManager.s_Instance.CallAfter(m_fSlotMoveTime, () => // the result is shown even if this popup has been closed
        {
            if (this != null)
            {
                Close();
            }
            CUIManager.s_Instance.OpenWindow<CUIPetFusionResultPopup>()
                ?.SetPetFusionResultData(draw with { Source = source }, restored: true);
        });
    }
}
