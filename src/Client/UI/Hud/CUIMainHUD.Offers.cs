namespace Tiv;

/// <summary>Offers to put on what has just been won, if it is stronger than what is worn, and what is left when something worn breaks. One thing after another.</summary>
internal sealed partial class CUIMainHUD
{
    /// <summary>Then quests that run by themselves put it on; otherwise the player doesn't want it.</summary>
    private const float OfferTime = 10;

    /// <summary>It goes before the player's eyes, and whoever has pressed a moment too late still gets it instead of walking off.</summary>
    private const float OfferFade = 1, TooLate = 1.2f;

    /// <summary>Whoever reads what it offers while it is put on presses on its empty place.</summary>
    private const double Missed = 5;

    /// <summary>Nobody sees it, but it can still be pressed.</summary>
    private const float Unseen = 0.004f;

    /// <summary>In units of the screen: so near to the card the mouse is on its way there.</summary>
    private const float Reach = 60;

    private readonly List<SEquipItemSlot> m_listEquipItemSlot = [];

    /// <summary>Of the time in which the offer can be pressed.</summary>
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

        /// <summary>What the character gains; nothing once it is worn or gone.</summary>
        public int Gain => Data.m_dicInvenItem.ContainsKey(m_EquipItemUID) && !Data.m_MyPlayer.EquipItemList.Contains(m_EquipItemUID) ? Data.ItemEquipPowerCompare(m_eEquipSlot, m_ItemData) : 0;
    }

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>The card, while there is one.</summary>
    public UIBox? Offer => m_EquipItemObj.Active ? m_EquipItemObj.Get<UIBox>() : null;

    public void SetEquipItem(CNetData.CItemData item)
    {
        if (CGameTable.ItemData.GetValue(item.m_item_index) is not { Equip_Slot: not EItemEquipSlot.IES_NONE } row || !row.IsUseClass())
        {
            return;
        }
        var offer = new SEquipItemSlot(item, row.Equip_Slot);
        if (offer.Gain > 0 && !m_listEquipItemSlot.Exists(other => other.m_ItemData.m_item_index == item.m_item_index && other.Gain == offer.Gain))
        {
            m_listEquipItemSlot.Add(offer);
        }
    }

    /// <summary>The player takes the offer.</summary>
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

    /// <summary>The player wants none of them.</summary>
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

    /// <summary>Whoever broke the weapon in hand went on with bare hands, a good one in the bag.</summary>
    private void ReplaceWorn(CNetData.CItemData lost)
    {
        int slot = Array.IndexOf(Data.m_MyPlayer.EquipItemList, lost.m_item_uid);
        if (slot >= 0 && Data.m_dicInvenItem.Values.Where(item => CGameTable.ItemData.GetValue(item.m_item_index) is { } row && (int)row.Equip_Slot == slot && row.IsUseClass())
            .MaxBy(item => Data.ItemEquipPowerCompare((EItemEquipSlot)slot, item)) is { } next)
        {
            SetEquipItem(next);
        }
    }

    /// <summary>It was put on elsewhere, sold or taken apart.</summary>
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
        if (!IsVisible || !Turns.MaySay(Kind.Gain) || CNetHandler.s_Instance.IsOnStartMap || CQuestManager.IsGuideQuest)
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
        bool covered = CUIManager.s_Instance.IsCovered && (CUIManager.s_Instance.IsDrawn || !decides); // asleep, only quests that run by themselves go on
        bool reads = !decides && Input.LastUsed < _offeredAt; // nothing has been touched since
        _offerLeft = covered || reads ? OfferTime : Reaching.CountDown(_offerLeft, m_EquipItemObj, Reach); // a tap on it may only have closed what lay above, and the next one has to reach it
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
