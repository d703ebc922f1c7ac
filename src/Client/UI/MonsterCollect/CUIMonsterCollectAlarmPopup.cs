/*
 * Tells the player what came of registering or fusing creature cards. A single registration is
 * announced by a banner that starts itself, a batch by a list with one slot per card, and a fusion
 * by a list of the cards won. Each popup is filled by one call from outside and clears or
 * overwrites what the last call left, so the same instance can be used again. Names, effects and
 * colours are looked up from the ids in the results.
 */
namespace Tiv;

/// <summary>Announces the effect that was drawn for a creature card.</summary>
internal sealed class CUIMonsterCollectAlarmPopup : FadingBanner
{
    [Widget] private Label m_AlarmText = null!;

    /// <summary>Shown if the old effect was better and has been kept.</summary>
    [Widget] private Node m_Protected = null!;
    [Widget] private Effect m_ParticleHeroObj = null!;
    [Widget] private Effect m_ParticleLegendObj = null!;

    /// <summary>
    /// The text comes from the result, but the grade is looked up in CNetData by card. Colour and
    /// particles therefore fit the text only if CNetData already holds that effect when this is
    /// called.
    /// </summary>
    public void SetAlarmText(CNetHandler.CMonsterMultipleRegistResult card, bool kept)
    {
        MONSTERREGISTER_GRADE grade = CNetData.s_Instance.GetEffectGrade((uint)card.m_nCardID);
        m_AlarmText.Text = CGameUtility.EffectListtoString([(uint)card.m_nEffectID], "\n");
        m_AlarmText.Color = CGameUtility.GetEffectGradeTextColor(grade);
        m_Protected.ActiveSelf = kept;
        // Both go off first, so that the matching one changes from inactive to active even if the
        // banner before had the same grade.
        m_ParticleHeroObj.Node.ActiveSelf = m_ParticleLegendObj.Node.ActiveSelf = false;
        m_ParticleHeroObj.Node.ActiveSelf = grade == MONSTERREGISTER_GRADE.MONSTERREGISTER_HERO;
        m_ParticleLegendObj.Node.ActiveSelf = grade == MONSTERREGISTER_GRADE.MONSTERREGISTER_LEGEND;
        Begin();
    }
}

/// <summary>Lists the old and the new effect of each card, if many were registered at once.</summary>
internal sealed class CUIMonsterCollectMultipleRegistResultPopup : CUIBase
{
    [Widget] private CUIListView m_scrollViewGrid = null!;

    public void InitResult(List<CNetHandler.CMonsterMultipleRegistResult> results)
    {
        ACTIVE = true;
        m_scrollViewGrid.ReleaseAllObject();
        // A card that was registered several times gets one slot. GroupBy keeps the order of the
        // results, so Last is the latest one, and both effects in the slot come from it.
        foreach (IGrouping<int, CNetHandler.CMonsterMultipleRegistResult> card in results.GroupBy(static result => result.m_nCardID))
        {
            m_scrollViewGrid.AddObject<CUIMonsterCollectMultipleRegistResultPopupSlot>().SetData(card.Last());
        }
    }

    public void Close() => ACTIVE = false;
}

internal sealed class CUIMonsterCollectMultipleRegistResultPopupSlot : CUIBase
{
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Label m_txtLevel = null!;
    [Widget] private Label m_txtPrevEffect = null!;
    [Widget] private Label m_txtCurEffect = null!;

    public void SetData(CNetHandler.CMonsterMultipleRegistResult result)
    {
        CGameTable.SMonsterCollect row = CGameTable.MonsterCollection.GetValue(result.m_nCardID);
        m_ItemSlot.SetIcon((uint)result.m_nCardID, EEquipType.ET_None, 1, 0, false, false);
        m_txtLevel.Text = row.MonsterOnlyName;
        Show(m_txtPrevEffect, result.m_prevEffectID);
        Show(m_txtCurEffect, result.m_nEffectID);

        // Effect 0 means that there is none. The grade is looked up in the card's own row, so the
        // old and the new effect each get their own colour.
        void Show(Label text, int effect)
        {
            text.Text = effect == 0
                ? CLocalization.GetValue("Text_ItemCollect_NotRegister")
                : CGameUtility.EffectListtoString([(uint)effect], "\n");
            text.Color = effect == 0
                ? Theme.Current.Color("text.soft")
                : CGameUtility.GetEffectGradeTextColor(row.GetEffectGrade((uint)effect));
        }
    }
}

/// <summary>The creature cards won by fusing pairs.</summary>
[Window(UI_UID.MonsterCollect_ComposePopup, "UI/Result_MonsterCompose", Layer.Popup)]
internal sealed class CUIMonsterCollectFusionResultPopup : CUIPopup
{
    [Widget] private CUIListView m_SlotParentObj = null!;
    [Widget] private Effect m_ParticleObj = null!;

    /// <summary>
    /// CUIMonsterCollectView.Escape closes this popup itself, before it leaves the page below.
    /// </summary>
    public CUIMonsterCollectFusionResultPopup() => m_blUseEscape = false;

    public void SetData(List<uint> cards)
    {
        // Switched off and on, so that the particles are activated anew if the popup was already
        // showing.
        m_ParticleObj.Node.ActiveSelf = false;
        m_ParticleObj.Node.ActiveSelf = true;
        m_SlotParentObj.ReleaseAllObject();
        foreach (uint card in cards)
        {
            m_SlotParentObj.AddObject<RewardSlot>()
                .Show(new CGameTable.SDungeonReward_DataItem { rewardType = ERewardType.ITEM, itemId = card, count = 1 });
        }
    }
}
