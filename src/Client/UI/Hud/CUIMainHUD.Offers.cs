namespace Tiv;

/// <summary>Offers to put on a new item if it is stronger than the one in use, and a replacement if equipment breaks. Shows one offer after another.</summary>
internal sealed partial class CUIMainHUD
{
    /// <summary>Seconds until an offer ends. If a quest is being done automatically, the item is then put on; otherwise the offer is dropped.</summary>
    private const float OfferTime = 10;

    /// <summary>The card fades during the last second, and can be pressed for a moment longer: a press that comes too late would make the character walk.</summary>
    private const float OfferFade = 1, TooLate = 1.2f;

    /// <summary>Seconds in which a press on the empty place still belongs to the card, since the player may have been reading it.</summary>
    private const double Missed = 5;

    /// <summary>Opacity at which the card is invisible, but can still be pressed.</summary>
    private const float Unseen = 0.004f;

    /// <summary>If the mouse is this near to the card, in units of the screen, it counts as moving towards it.</summary>
    private const float Reach = 60;

    private readonly List<SEquipItemSlot> m_listEquipItemSlot = [];

    /// <summary>Seconds in which the offer can still be pressed.</summary>
    private float _offerLeft;
    private double _offeredAt;

    [Widget] private Node m_EquipItemObj = null!;
    [Widget] private Label m_EquipItemPowerText = null!;
    [Widget] private Node m_EquipItemSlotRespawn = null!;
    [Widget] private Node m_EquipItemCloseAll = null!;
    private CUIEquipSlot m_EquipItemSlot = null!;

    private readonly record struct SEquipItemSlot(CNetData.CItemData m_ItemData, EItemEquipSlot m_eEquipSlot)
    {
        public ulong m_EquipItemUID => m_ItemData.m_item_uid;

        /// <summary>Battle power that the character would gain; 0 if the item is already worn or gone.</summary>
        public int Gain =>
            Data.m_dicInvenItem.ContainsKey(m_EquipItemUID) && !Data.m_MyPlayer.EquipItemList.Contains(m_EquipItemUID)
                ? Data.ItemEquipPowerCompare(m_eEquipSlot, m_ItemData)
                : 0;
    }

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>The card with the offer, or null if there is none.</summary>
    public UIBox? Offer => m_EquipItemObj.Active ? m_EquipItemObj.Get<UIBox>() : null;

    public void SetEquipItem(CNetData.CItemData item)
    {
        if (CGameTable.ItemData.GetValue(item.m_item_index) is not { Equip_Slot: not EItemEquipSlot.IES_NONE } row || !row.IsUseClass())
        {
            return;
        }
        var offer = new SEquipItemSlot(item, row.Equip_Slot);
        if (offer.Gain > 0
            && !m_listEquipItemSlot.Exists(other => other.m_ItemData.m_item_index == item.m_item_index && other.Gain == offer.Gain))
        {
            m_listEquipItemSlot.Add(offer);
        }
    }

    /// <summary>Puts on the offered item.</summary>
    public void OnEquipItem()
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.States.Items)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_state_item_use_block"));
        }
        else if (m_listEquipItemSlot is [{ Gain: > 0 } offer, ..])
        {
            CNetHandler.s_Instance.cs_item_equip_req((int)offer.m_eEquipSlot, offer.m_EquipItemUID);
        }
        OnEquipItemClose();
    }

    public void OnEquipItemClose()
    {
        m_EquipItemObj.ActiveSelf = false;
        if (m_listEquipItemSlot.Count > 0)
        {
            m_listEquipItemSlot.RemoveAt(0);
        }
    }

    /// <summary>Drops all offers.</summary>
    public void OnEquipItemCloseAll()
    {
        m_listEquipItemSlot.Clear();
        OnEquipItemClose();
    }

    protected override void OnDraw()
    {
        if (m_EquipItemObj.ActiveSelf && m_listEquipItemSlot is [{ Gain: > 0 } offer, ..])
        {
            m_EquipItemPowerText.Text = $"+{StringHelper.GroupSeparator(offer.Gain)}";
        }
    }

    private void InitOffers()
    {
        m_EquipItemSlot = CUIUtile.AddChildGetComponent<CUIEquipSlot>(m_EquipItemSlotRespawn, "UI/EquipSlot")!;
        m_EquipItemSlot.Initialize();
        m_EquipItemSlot.ActiveClickEvent(false);
        m_EquipItemObj.AllBelow<Control>().ForEach(static button => button.Missed = Missed);
        m_EquipItemObj.ActiveSelf = false;
        this.Hear(CNetHandler.s_Instance.EquipmentChanged, _ => Withdraw());
        this.Hear(Data.ItemRemoved, ReplaceWorn);
        this.Hear(Data.ItemRemoved, _ => Withdraw());
    }

    /// <summary>Offers the best replacement from the bag when equipment breaks. Otherwise the player may fight on without a weapon.</summary>
    private void ReplaceWorn(CNetData.CItemData lost)
    {
        int slot = Array.IndexOf(Data.m_MyPlayer.EquipItemList, lost.m_item_uid);
        CNetData.CItemData? next = slot < 0 ? null : Data.m_dicInvenItem.Values
            .Where(item => CGameTable.ItemData.GetValue(item.m_item_index) is { } row && (int)row.Equip_Slot == slot && row.IsUseClass())
            .MaxBy(item => Data.ItemEquipPowerCompare((EItemEquipSlot)slot, item));
        if (next != null)
        {
            SetEquipItem(next);
        }
    }

    /// <summary>Removes the card if its item was put on elsewhere, sold or dismantled.</summary>
    private void Withdraw()
    {
        if (m_EquipItemObj.ActiveSelf && m_listEquipItemSlot is [{ Gain: < 1 }, ..])
        {
            OnEquipItemClose();
        }
    }

    private void WatchOffers()
    {
        if (m_listEquipItemSlot.Count == 0)
        {
            return;
        }
        if (m_EquipItemObj.ActiveSelf)
        {
            AwaitAnswer();
            return;
        }
        if (!IsVisible || !Turns.MaySay(NewsKind.Gain) || CNetHandler.s_Instance.IsOnStartMap || CQuestManager.IsGuideQuest)
        {
            return;
        }
        SEquipItemSlot offer = m_listEquipItemSlot[0];
        if (offer.Gain < 1)
        {
            OnEquipItemClose();
            return;
        }
        m_EquipItemSlot.SetItem(offer.m_ItemData);
        m_EquipItemCloseAll.ActiveSelf = m_listEquipItemSlot.Count > 1;
        m_EquipItemObj.ActiveSelf = true;
        m_EquipItemObj.Get<UIGroup>()!.Alpha = 1;
        (_offerLeft, _offeredAt) = (OfferTime, Clock.RealNow);
    }

    private void AwaitAnswer()
    {
        bool decides = CQuestManager.Pursued != null;
        // while the screen is dark, offers only go on during automatic quests
        bool covered = CUIManager.s_Instance.IsCovered && (CUIManager.s_Instance.IsDrawn || !decides);
        bool reads = !decides && Input.LastUsed < _offeredAt; // the player hasn't touched anything since the offer appeared
        // the time begins anew after a window has covered the card
        _offerLeft = covered || reads ? OfferTime : Reaching.CountDown(_offerLeft, m_EquipItemObj, Reach);
        m_EquipItemObj.Get<UIGroup>()!.Alpha = Math.Clamp(_offerLeft / OfferFade, Unseen, 1);
        if (_offerLeft > -TooLate)
        {
            return;
        }
        if (decides)
        {
            OnEquipItem();
        }
        else
        {
            OnEquipItemClose();
        }
    }
}
