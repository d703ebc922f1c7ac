/*
 * Shows emotes in a list and either plays the one touched or opens one of two questions lying over
 * the list. OnDraw fills the list and marks each slot as owned, for sale or sold out; the slots
 * call OnChosen, which decides again from the player's data what the touch does. Buying runs
 * through CUIEmoticonChatBuyPopup, which must get its emote by SetData before it is opened, and
 * which sends the request itself. IsBarred holds the ban that the class emote popup uses as well.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Lists emotes, which everybody nearby sees above the player's head, and those that can be bought.</summary>
[Window(UI_UID.EmoticonPopup, "UI/EmoticonChatPopup", Layer.Popup)]
internal sealed class CUIEmoticonChat : CUIPopup
{
    private const int SaleEnded = 2;

    [Widget] private CUIEmoticonChatBuyPopup m_cEmoticonChatBuyPopup = null!;
    [Widget] private CUIEmoticonChatCantBuyPopup m_cCantBuyEmotiocnPopup = null!;
    [Widget] private CUIListView m_listViewEmoticon = null!;
    [Widget] private EmoteCoolTime m_CoolTime = null!;

    public CUIEmoticonChat() => m_blCloseDestroy = false;

    public override void Open()
    {
        if (IsBarred())
        {
            CNotice.Refuse(GetValue("Text_Not_Chat"));
            Close();
            return;
        }
        // A question left open at the last visit would otherwise come back together with the list.
        m_cEmoticonChatBuyPopup.Close();
        m_cCantBuyEmotiocnPopup.Close();
        base.Open();
    }

    public override bool Escape()
    {
        // Closes just the question in front and reports the key as used. With no question visible,
        // the base class decides what Escape does to the window itself.
        CUIPopup? question = m_cEmoticonChatBuyPopup.IsVisible ? m_cEmoticonChatBuyPopup
            : m_cCantBuyEmotiocnPopup.IsVisible ? m_cCantBuyEmotiocnPopup
            : null;
        question?.Close();
        return question is not null || base.Escape();
    }

    /// <summary>Emotes aren't allowed where players are anonymous, or in the middle of a war.</summary>
    public static bool IsBarred() => CMapManager.HasInstance && (CMapManager.s_Instance.IsNotPlayerInfo || CMapManager.Rules.IsLeague
        || (CMapManager.IsSiegeWarMap
            && CNetData.s_Instance.SiegeWarManager.ETeamBattleState
                is ETeamBattleState.E_TEAM_BATTLE_PLAY or ETeamBattleState.E_TEAM_BATTLE_DELAY));

    /// <summary>The player's own emotes come first.</summary>
    protected override void OnDraw()
    {
        m_listViewEmoticon.ReleaseAllObject();
        // A set drops duplicate ids, so an emote known twice still gets one slot, and it serves
        // the ownership tests below.
        HashSet<int> owned = [.. CNetData.s_Instance.m_listChatEmoticon.Select(static known => known.m_nEmoticonId)];
        foreach (CGameTable.SEmoticon row in owned.Select(CGameTable.Emoticon.GetValue).Concat(
            (CGameTable.Emoticon.DicClass.GetValueOrDefault(EPlayerClass.PC_COMMON) ?? []).Where(row => !owned.Contains(row.Index))))
        {
            (bool mine, bool ended) = (owned.Contains(row.Index), row.m_nOneSaleType == SaleEnded);
            // An owned emote gets neither mark, even when its sale has ended. One that isn't owned
            // is either locked or sold out, never both.
            m_listViewEmoticon.AddObject<EmoteSlot>().SetData(row.Index, row.m_strImageName, OnChosen, !mine && !ended, !mine && ended);
        }
    }

    private void OnChosen(int emoticon)
    {
        // Ownership is read again at the touch instead of from the slot's marks, so an emote
        // gained since the list was drawn is played and not offered for sale.
        if (CNetData.s_Instance.m_listChatEmoticon.Exists(known => known.m_nEmoticonId == emoticon))
        {
            m_CoolTime.Emote(emoticon);
            OnCloseButton();
        }
        else if (CGameTable.Emoticon.GetValue(emoticon).m_nOneSaleType == SaleEnded)
        {
            m_cCantBuyEmotiocnPopup.Open();
        }
        else
        {
            m_cEmoticonChatBuyPopup.SetData(emoticon);
            m_cEmoticonChatBuyPopup.Open();
        }
    }
}

/// <summary>Says that an emote isn't sold any more.</summary>
internal sealed class CUIEmoticonChatCantBuyPopup : CUIPopup
{
    /// <summary>
    /// Escape is left to CUIEmoticonChat.Escape, which closes this popup before the window below
    /// it.
    /// </summary>
    public CUIEmoticonChatCantBuyPopup() => m_blUseEscape = m_blCloseDestroy = false;
}

/// <summary>Asks whether to buy an emote, and shows its price.</summary>
internal sealed class CUIEmoticonChatBuyPopup : CUIPopup
{
    [Widget] private Picture m_imgEmoticonSprite = null!;
    [Widget] private Label m_txtAskBuyEmoticon = null!;
    [Widget] private UIPropertyView m_propertyView = null!;
    [Widget] private PropertyComponent _purse = null!;
    [Widget] private UIButton m_btnCancel = null!;
    [Widget] private UIButton m_btnAccept = null!;
    /// <summary>
    /// The row on offer. The drawing, the price check and the request all read it, so SetData has
    /// to run before Open.
    /// </summary>
    private CGameTable.SEmoticon _asked;

    public CUIEmoticonChatBuyPopup() => m_blUseEscape = m_blCloseDestroy = false;

    private EPropertType Money => (EPropertType)_asked.m_nMoneyType;

    public void SetData(int emoticon)
    {
        _asked = CGameTable.Emoticon.GetValue(emoticon);
        _purse.SetProperty(Money);
    }

    protected override void OnDraw()
    {
        m_imgEmoticonSprite.Sprite = CSpriteAtlas.GetIconSprite(_asked.m_strImageName);
        m_txtAskBuyEmoticon.Text = Format("Text_AskBuyEmoticon", _asked.m_strName);
        m_propertyView.SetProperty(Money, _asked.m_nMoneyValue, check: true);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnCancel.Clicked.Add(Close);
        // Added once and reading _asked at the moment of the click, so the same handler serves
        // whichever emote was set last.
        m_btnAccept.Clicked.Add(() =>
        {
            // Closing leaves _asked as it is, so the check and the request below still use the
            // price and id that were shown.
            Close();
            if (CNetData.s_Instance.m_PropertyData.PropertyCheck(Money, _asked.m_nMoneyValue))
            {
                CNetHandler.s_Instance.cs_buy_emoticon_req(_asked.Index);
            }
            else
            {
                // Any currency other than gold gets the second text.
                CMessageBox.Show(GetValue(Money == EPropertType.GOLD ? "Text_Buy_NotEnoughGold" : "Text_Storage_Expasion_NotEnoughDia"));
            }
        });
    }
}
