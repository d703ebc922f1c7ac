/*
 * Turns queued news in CNetData into banners, chat lines and signals. A call of ShowNext takes at
 * most one pet notice and one mission notice from their queues, so it has to be called repeatedly
 * to empty them. What is taken out isn't put back: a notice that its method doesn't accept is
 * dropped.
 */
namespace Tiv;

/// <summary>Announces new pets, completed collections and missions one after another, once the game's display is visible.</summary>
internal static class WaitingNotices
{
    private const int CollectionDone = 1;
    private const int NewPet = 2;
    private const uint CollectionBuff = 10101;
    private const float CollectionBuffTime = 20;

    /// <summary>A window is still turning over cards, so their pets aren't announced yet.</summary>
    private static bool ShowsCards =>
        CUIManager.s_Instance.IsVisible(UI_UID.PetFusion_ResultPopup) || CUIManager.s_Instance.IsVisible(UI_UID.RestorePetPopup);

    public static void ShowNext()
    {
        // ShowsCards is tested before TryDequeue, so that a pet notice stays in the queue while
        // cards are turned over. Missions below don't wait for the cards.
        if (!ShowsCards && CNetData.s_Instance.m_quePetNoticeInfo.TryDequeue(out CNetData.SPetNoticeInfo pet))
        {
            ShowPetNotice(pet);
        }
        if (CNetData.s_Instance.m_qMissionAchieveNoticeInfo.TryDequeue(out CNetData.SMissionNoticeInfo done))
        {
            ShowMissionAchieveNotice(done);
        }
    }

    private static void ShowMissionAchieveNotice(CNetData.SMissionNoticeInfo notice)
    {
        // Season pass and dice missions are only announced if AreKnown is true; other types are
        // announced either way.
        if (EventUIUtility.AreKnown
            || notice._Type is not (EPopupMissionType.PMT_SeasonPassAchieve
                or EPopupMissionType.PMT_SeasonPassMission or EPopupMissionType.PMT_DiceMission))
        {
            CUIManager.s_Instance.Tell<CUIMissionAchievePopup>(NewsKind.Banner,
                banner => banner.SetCompleteText(notice._Type, notice._Idx));
        }
    }

    private static void ShowPetNotice(CNetData.SPetNoticeInfo notice)
    {
        if (notice.nType == NewPet && CGameTable.PetData.IsKey(notice.nIndex))
        {
            string text = CLocalization.Format("Pet_AddNetPet", CGameTable.PetData.GetValue(notice.nIndex).Name);
            if (CNetData.s_Instance.m_listPetIndexForRedBullet.Contains(notice.nIndex)) // otherwise the player has just seen the pet
            {
                CNotice.Show(text);
            }
            // The chat line and the signal follow even if the notice above was skipped.
            ChattingHelper.SystemChat(CUIChatting.EChatType.CT_SYSTEM_ITEM, text);
            CNetData.s_Instance.m_ListNewPetSignal.Add(notice.nIndex);
        }
        else if (notice.nType == CollectionDone && CGameTable.PetCollection.TryGet((int)notice.nIndex, out var collection))
        {
            // Effects without a row are left out of the list, so GetValue is only asked for known
            // ones.
            string effects = string.Join(", ", collection.ListPetEffect
                .Where(CGameTable.EffectData.IsKey)
                .Select(static effect => CGameTable.EffectData.GetValue(effect).GetEffectDisc()));
            // Inside this lambda, notice is the popup and hides the method's parameter of the same
            // name; the lines after it mean the parameter again.
            CUIManager.s_Instance.Tell<CUICompletePopup>(NewsKind.Banner, notice =>
                notice.SetCompleteText(collection.strCollectionName, effects));
            CNetData.s_Instance.AddPetCollectidx(notice.nIndex);
            CNetData.s_Instance.m_ListNetPetCollectSignal.Add(notice.nIndex);
            CTimeContentManager.s_Instance.AddBuff(CollectionBuff, CollectionBuffTime);
        }
    }
}
