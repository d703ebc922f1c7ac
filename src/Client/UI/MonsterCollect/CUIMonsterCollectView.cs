/*
 * Steers the card book: it switches between its pages, holds the selection that they share, and
 * talks to the server. SetCollectView is the one place that changes Page, and it empties the
 * selection with it. Taps on the bag arrive in SelectInvenItem, which opens a card's panel on the
 * list page and adds to the selection on the others. Registering goes through a gold check and a
 * question before the request is sent, and fusing asks if last copies would go. Answers return
 * through the signals heard in UIInitial, which refresh the list.
 */
using static Tiv.MONSTERVIEW_TYPE;

namespace Tiv;

/// <summary>The book of creature cards, and two pages on which many cards can be fused or registered at once.</summary>
internal sealed class CUIMonsterCollectView : CUIGroupView
{
    [Widget] private CUIMonsterCollectViewList m_UIViewList = null!;
    [Widget] private CUIMonsterCollectViewCompose m_UIViewCompose = null!;
    [Widget] private CUIMonsterCollectViewRegisterAll m_UIViewRegisterAll = null!;
    [Widget] private CUIMonsterCollectEffectView m_MonsterCollectEffectView = null!;

    public CardSelection Selection { get; } = new();
    public MONSTERVIEW_TYPE Page { get; private set; }

    /// <summary>The area selected in the list, which also limits the cards beside it; 0 for all areas.</summary>
    public int Area => Page == MONSTERVIEW_LIST ? m_UIViewList.SelectCategoryIdx : 0;

    /// <summary>0 for all grades, otherwise the grade plus 1.</summary>
    public int FusionTab => m_UIViewCompose.Tab;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private CUIItemCollect Window => Node.GetAbove<CUIItemCollect>()!;

    public override void Open()
    {
        base.Open();
        // Goes back to all areas, so that an area chosen on an earlier visit limits neither the
        // list nor the bag.
        m_UIViewList.SetCategoryData(0);
        SetCollectView(MONSTERVIEW_LIST);
    }

    /// <summary>Opens another page, which clears the selection.</summary>
    public void SetCollectView(MONSTERVIEW_TYPE page)
    {
        // Set before the rest, because Area and the bag list decide by Page what they show.
        Page = page;
        Selection.Clear();
        Window.Search.OfferFilter(page == MONSTERVIEW_LIST);
        m_UIViewList.ACTIVE = page == MONSTERVIEW_LIST;
        m_UIViewCompose.ACTIVE = page == MONSTERVIEW_COMPOSE;
        m_UIViewRegisterAll.ACTIVE = page == MONSTERVIEW_REGISTER_ALL;
        // With the selection empty, no card decides the grade, so the tab returns to all grades.
        m_UIViewCompose.Choose(0);
        m_MonsterCollectEffectView.SetMonsterCollectEffectData(page);
    }

    /// <summary>Called when the player touches a card in the bag.</summary>
    public void SelectInvenItem(uint card, ulong uid)
    {
        // The stack is looked up again by uid, as it may have gone since the slot was drawn. Taps
        // on a missing or locked stack, or on an item that is no creature card, are ignored
        // without a message.
        if (CNetData.s_Instance.m_dicInvenItem.GetValueOrDefault(uid) is not { m_blLock: false } item
            || !CGameTable.MonsterCollection.IsKey((int)card))
        {
            return;
        }
        if (Page == MONSTERVIEW_LIST)
        {
            m_UIViewList.SendRegistItem((int)card, uid);
            return;
        }
        // The result is the key of a text that says why the card was not added. Null or an empty
        // key stays quiet.
        string? refusal = Page == MONSTERVIEW_COMPOSE
            ? Selection.AddItemCompose(item, m_UIViewCompose.Tab)
            : Selection.AddItemRegister(item);
        if (refusal is { Length: > 0 })
        {
            CNotice.Refuse(CLocalization.GetValue(refusal));
        }
    }

    protected override void OnDraw()
    {
        // Has to come before the pages are shown, so that both draw the selection as this check
        // leaves it.
        Selection.KeepHeld();
        m_UIViewCompose.Show(Selection);
        m_UIViewRegisterAll.Show(Selection);
    }

    /// <summary>
    /// Undoes one step per press. With a fusion result open on the fusion page, the first press
    /// closes the result, the second returns to the list, and a third closes the card's panel if it
    /// is open. False means that nothing was left to close here.
    /// </summary>
    public override bool Escape()
    {
        if (CUIManager.s_Instance.GetWindow<CUIMonsterCollectFusionResultPopup>() is { IsVisible: true } result)
        {
            result.Close();
            return true;
        }
        if (Page != MONSTERVIEW_LIST)
        {
            SetCollectView(MONSTERVIEW_LIST);
            return true;
        }
        return m_UIViewList.IsEscape();
    }

    /// <summary>Registers the card shown in the panel. If its effect has the highest grade already, this is refused, as it could only get worse.</summary>
    public void Register(int card, ulong uid, bool keeps)
    {
        if (CNetData.s_Instance.GetEffectGrade((uint)card) == MONSTERREGISTER_GRADE.MONSTERREGISTER_LEGEND)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_MonsterCollect_Highest"));
            return;
        }
        CGameTable.SMonsterCollect row = CGameTable.MonsterCollection.GetValue(card);
        string question = keeps
            ? CLocalization.GetValue("Text_MonsterCollect_ProtectionPopup")
            : CLocalization.Format("Text_ItemCollect_RegisterText", row.MonsterName);
        // The pins are passed even if the player does not want to keep the effect, because Ask
        // tells from them whether something better may be lost. The request waits in the lambda
        // until the question is settled.
        Ask(question, row.CostGold, CardSelection.PinsFor(card), keeps,
            () => Net.cs_monster_card_regist_req(0, (int)MONSTERREGISTER_GRADE.MONSTERREGISTER_LEGEND + 1, keeps, [uid]));
    }

    /// <summary>Registers all selected cards.</summary>
    public void RegisterAll(bool keeps) =>
        Ask(CLocalization.GetValue(keeps ? "Mon_Register_Shield_All_Dec" : "Mon_Register_All_Dec"), Selection.Gold, Selection.Pins, keeps,
            () => Net.cs_monster_card_multiple_regist_req(keeps, Selection.Uids));

    public void AutoComposeSlot(bool all)
    {
        Selection.AutoComposeSlot(FusionTab, all);
        TellIfNoneFits();
    }

    /// <summary>Called after cards were selected automatically.</summary>
    public void TellIfNoneFits()
    {
        // Looks at the whole selection, so there is no message if cards chosen earlier are still
        // in it.
        if (Selection.Count == 0)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_MonsterCollect_NoneFits"));
        }
    }

    public void SendComposeData()
    {
        // Missing gold is announced by HasGold. An empty or odd selection, such as 3 cards,
        // returns quietly, since the button already shows that pairs are needed.
        if (!HasGold(Selection.FusionGold) || Selection.Count == 0 || Selection.Count % 2 != 0)
        {
            return;
        }
        string lost = string.Join(", ", Selection.LastOnes.Select(static card => CGameTable.ItemData.GetValue(card)?.Name));
        if (lost == "")
        {
            Compose();
            return;
        }
        // The selection can change while the box is open, for example when a signal clears it. The
        // answer therefore counts only if the same uids are still there in the same order.
        List<ulong> asked = Selection.Uids;
        CMessageBox.Show(CLocalization.Format("Text_MonsterCollect_LastOnes", lost), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok && Selection.Uids.SequenceEqual(asked))
            {
                Compose();
            }
        });

        void Compose()
        {
            Net.cs_monster_card_compose_req(Selection.Uids);
            // Emptied as soon as the request is made, so that a second tap finds a count of 0 and
            // sends nothing.
            Selection.Clear();
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Changed cards sort the list anew, while a lock or a registration goes through
        // ShowAnswered, which leaves the rows in place on the list page.
        this.Hear(Net.MonsterCardsChanged, AllUpdateMonsterCollectSort);
        this.Hear(Net.MonsterCardLocked, ShowAnswered);
        this.Hear(Net.MonsterCardsRegistered, OnRegistered);
        this.Hear(Net.MonsterCardsComposed, OnComposed);
        this.Hear(Net.ChoiceLost, Selection.Clear);
    }

    /// <summary>
    /// Exactly the price is enough: 500 gold pays for 500. The notice is shown here, so callers can
    /// simply stop on false.
    /// </summary>
    private static bool HasGold(long gold)
    {
        bool enough = CNetData.s_Instance.m_PropertyData.Gold >= gold;
        if (!enough)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_Buy_NotEnoughGold"));
        }
        return enough;
    }

    /// <param name="pins">How many pins it costs to keep the better effects; 0 if no effect can be lost.</param>
    private void Ask(string question, long gold, int pins, bool keeps, Action register)
    {
        if (HasGold(gold))
        {
            // A price in pins above 0 means that a better effect is at stake. With pins at 3 and
            // keeps false, the question carries the warning, shows no pins, and appears even if
            // the player switched such questions off. With keeps true it shows 3 pins and no
            // warning.
            bool mayLose = !keeps && pins > 0;
            string warning = mayLose ? $"\n{CLocalization.GetValue("Text_MonsterCollect_MayLose")}" : "";
            int own = CNetData.s_Instance.GetItemCountFromSubType(EItemSubType.ICT_MONSTERCOLLECT_PROTECT_TOKEN);
            var cost = new CUIMonsterCollectProtectionNonePopup.Cost(gold, keeps ? pins : 0, own);
            Window.CollectPopup.OpenMonsterRegistPopup(question + warning, cost, mayLose, register);
        }
    }

    private void AllUpdateMonsterCollectSort() => m_UIViewList.Renew();

    /// <summary>Updates the cards without moving them, so that the next tap hits the card that the player means.</summary>
    private void ShowAnswered()
    {
        // Sorting is put off only while the list is in view. On the other pages nobody is about to
        // tap a row, so it can be sorted at once.
        if (Page == MONSTERVIEW_LIST)
        {
            m_UIViewList.RefreshRows();
        }
        else
        {
            AllUpdateMonsterCollectSort();
        }
    }

    private void OnRegistered(CNetHandler.CardsRegistered cards)
    {
        Window.CollectPopup.SetMonsterRegister(cards);
        m_UIViewList.SetCategoryAlarm(cards.Newest);
        // Matches a single registration with exactly one result. A batch does not match, even if
        // it contains one card.
        if (cards is { Many: false, Results: [var only] })
        {
            m_UIViewList.KeepMonsterCardInfoUI(only.m_nCardID);
        }
        Selection.Clear();
        ShowAnswered();
    }

    private void OnComposed(List<uint> cards)
    {
        // If the window can't be opened, the result is skipped but the list is still refreshed.
        CUIManager.s_Instance.OpenWindow<CUIMonsterCollectFusionResultPopup>()?.SetData(cards);
        ShowAnswered();
    }
}
