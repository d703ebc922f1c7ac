namespace Tiv;

/// <summary>The paw of the display. It also tells of pets that have come, and shows the cards of those that were drawn.</summary>
internal sealed class PetQuickSummon : CUIBase
{
    private const int NewPet = 2;

    [Widget] private UIButton m_PetQuickSummon = null!;

    protected override void OnCreate()
    {
        m_PetQuickSummon.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.PetQuickHUD));
        CNetHandler.s_Instance.PetsDrawn.Add(ShowCards);
    }

    protected override void OnDestroyed() => CNetHandler.s_Instance.PetsDrawn.Remove(ShowCards);

    /// <summary>Not before the cards are closed: the notice would give them away.</summary>
    protected override void OnFrame()
    {
        CUIManager windows = CUIManager.s_Instance;
        if (!windows.IsVisible(UI_UID.PetFusion_ResultPopup) && !windows.IsVisible(UI_UID.RestorePetPopup) && CNetData.s_Instance.m_quePetNoticeInfo.TryDequeue(out CNetData.SPetNoticeInfo news))
        {
            Tell(news);
        }
    }

    private static void ShowCards(CNetHandler.PetDraw draw)
    {
        if (!CUIManager.s_Instance.IsVisible(UI_UID.RestorePetPopup))
        {
            CUIManager.s_Instance.OpenWindow<CUIPetFusionResultPopup>(UI_UID.PetFusion_ResultPopup)?.SetPetFusionResultData(draw);
        }
    }

    private static void Tell(CNetData.SPetNoticeInfo news)
    {
        CNetData data = CNetData.s_Instance;
        if (news.nType == NewPet && CGameTable.PetData.IsKey(news.nIndex))
        {
            string text = CLocalization.Format("Pet_AddNetPet", CGameTable.PetData.GetValue(news.nIndex).Name);
            CNotice.Show(text);
            ChattingHelper.SystemChat(CUIChatting.EChatType.CT_SYSTEM_ITEM, text);
            data.SetNewPetSignal(news.nIndex);
        }
        else if (news.nType != NewPet && CGameTable.PetCollection.IsKey((int)news.nIndex))
        {
            CGameTable.SPetCollection row = CGameTable.PetCollection.GetValue((int)news.nIndex);
            CNotice.Show($"{row.strCollectionName} : {CGameUtility.AddEffectOptionListtoString(row.ListPetEffect, ", ", floatConvert: false)}");
            data.SetNewPetCollectSignal(news.nIndex);
        }
    }
}
