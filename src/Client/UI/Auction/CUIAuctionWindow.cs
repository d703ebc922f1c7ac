/*
 * Holds the list, sell and record pages and the market they share, Data.AuctionType: 0 is the
 * server market, anything else the world market. Other windows come in through Search, SearchItem,
 * OpenCurCategoryList or OpenRegistWindow, which open a tab first and then speak to its page only
 * if the window is visible. The two toggles lead to ChangeAuctionType, which either completes the
 * switch and shows the list or puts the former market back. SetMarket brings toggles, fee money
 * and backgrounds in line with the type.
 */
using static Tiv.CLocalization;
using static Tiv.ContentDefine;

namespace Tiv;

/// <summary>The window for both auction markets, with pages to buy items, to sell them, and to see past sales.</summary>
[Window(UI_UID.Auction, "UI/AuctionWindow", Layer.Full, Button = "Btn_Exchange",
    Content = [ContentDefine.CONTENT_AUCTION], NotIn = Places.Any)]
internal sealed class CUIAuctionWindow : CUIGroupWindow
{
    [Widget] private UIToggle m_tglAuction_Server = null!;
    [Widget] private UIToggle m_tglAuction_World = null!;
    [Widget(Optional = true)] private Node? m_Object_BG_Server = null;
    [Widget(Optional = true)] private Node? m_Object_BG_World = null;
    [Widget] private Node m_goTakeAlart = null!;
    [Widget] private PropertyComponent m_propOther = null!;

    /// <summary>
    /// The numbers serve as view ids in GetView, OpenView and OpenGroupWindow, so reordering the
    /// names changes which page is meant.
    /// </summary>
    public enum ETab { None, List, Sell, Record }

    /// <summary>True if the list loads something by itself when its page opens. A caller that asks for a certain list sets it to false for this one time.</summary>
    public bool m_blReqList { get; set; } = true;

    private static CNetData Data => CNetData.s_Instance;
    private CUIAuctionViewList? ListView => GetView<CUIAuctionViewList>((int)ETab.List);
    private CUIAuctionViewSell? SellView => GetView<CUIAuctionViewSell>((int)ETab.Sell);

    /// <summary>Returns whether the auction can be opened, and tells the player if not.</summary>
    public static bool OpenPossibleCheck()
    {
        // The tests run in this order and stop at the first failure, so the player gets one
        // refusal at a time. The level is tested here for the server market only; Open tests it
        // for both.
        if (!ProjectSetting.IsOnContentDefine(CONTENT_AUCTION, showMsg: true))
        {
            return false;
        }
        if (CMapManager.Rules.Menu != Places.None)
        {
            CNotice.Refuse(GetValue(CMapManager.Rules.WhyNot));
            return false;
        }
        return AuctionMarket.IsOfAllWorlds || IsOldEnough();
    }

    /// <summary>For other windows: lists the offers of an item. Returns false if the auction can't be opened.</summary>
    public static bool Search(uint item)
    {
        // The item is looked up first, so an unknown one returns false without a notice. True
        // means only that these checks passed.
        if (CGameTable.ItemData.GetValue(item) is not { } row || !OpenPossibleCheck())
        {
            return false;
        }
        CUIManager.s_Instance.GetCreateWindow<CUIAuctionWindow>()?.SearchItem(row);
        return true;
    }

    public void SearchItem(CGameTable.SItemData _itemTableData)
    {
        // Coming from another page, the flag is false while the tab opens, so the list doesn't
        // load its own content just before the search. If the list is showing already, the flag
        // stays true.
        m_blReqList = IsVisible && SelectViewID == (int)ETab.List;
        OpenTab(ETab.List);
        if (IsVisible)
        {
            ListView?.SetSearchAuctionList(_itemTableData.m_Index, _itemTableData.m_Name);
        }
        m_blReqList = true;
    }

    public void OpenCurCategoryList(int _nMainCategoryIdx, int _nSubCategoryIdx)
    {
        m_blReqList = false;
        OpenTab(ETab.List);
        // Opening can be refused, for example by the level test in Open, and then there is no page
        // to speak to.
        if (IsVisible)
        {
            ListView?.ChooseCategory(_nMainCategoryIdx, _nSubCategoryIdx);
        }
        m_blReqList = true;
    }

    /// <summary>Called from the card of an item in the bag: puts this item on offer.</summary>
    public void OpenRegistWindow(ulong _litemUID, int _auctionType)
    {
        // Set before the tab opens, so that the sell page starts in the market the caller asked
        // for.
        SetMarket(_auctionType);
        OpenTab(ETab.Sell);
        // Below the seller level the sell page still opens, but it is given no item.
        if (IsVisible && Data.GetMyPlayerLevel() >= AuctionMarket.Rules.SellerLevel)
        {
            SellView?.OfferLater(_litemUID);
        }
    }

    public override void Open()
    {
        // Tested before base.Open, so a refused player triggers none of the base opening.
        if (!IsOldEnough())
        {
            IsOpen = false;
            return;
        }
        base.Open();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetMarket(0);
        m_tglAuction_Server.Changed.Add(on => ChangeAuctionType(on, 0));
        m_tglAuction_World.Changed.Add(on => ChangeAuctionType(on, 1));
        this.Hear(CNetHandler.s_Instance.AuctionTimedOut, Close);
    }

    protected override void OnDraw() => m_goTakeAlart.ActiveSelf = AuctionMarket.WaitingSales > 0;

    /// <summary>
    /// Not a silent question: each false answer also shows a notice. A level equal to OpenLevel
    /// passes, so with OpenLevel 30 a player of level 30 gets in and one of 29 doesn't.
    /// </summary>
    private static bool IsOldEnough()
    {
        int level = AuctionMarket.Rules.OpenLevel;
        bool old = Data.GetMyPlayerLevel() >= level;
        if (!old)
        {
            string refusal = AuctionMarket.IsOfAllWorlds ? "msg_InterAuction_Disable_Level" : "msg_err_auction_open_level_low";
            CNotice.Refuse(Format(refusal, level));
        }
        return old;
    }

    private void OpenTab(ETab tab) => CUIManager.s_Instance.OpenGroupWindow(UI_UID.Auction, (int)tab);

    private void ChangeAuctionType(bool on, int type)
    {
        // The toggle that goes off reports too, with on false; only the one that goes on may
        // switch the market.
        if (!on || !IsVisible || type == Data.AuctionType)
        {
            return;
        }
        int before = Data.AuctionType;
        // Switched before the tests because IsOldEnough judges the current market and words its
        // refusal for it. If a test fails, SetMarket(before) restores both the type and the
        // toggles.
        Data.AuctionType = type;
        if ((type != 0 && !ProjectSetting.IsOnContentDefine(CONTENT_WORLD_AUCTION, showMsg: true)) || !IsOldEnough())
        {
            SetMarket(before);
            return;
        }
        SetMarket(type);
        // Reached only when the switch is certain, so a refused one leaves the player's own data
        // in place.
        AuctionMarket.ForgetMine();
        CNetHandler.s_Instance.cs_auction_level_info_req();
        if (SelectViewID == (int)ETab.List)
        {
            ListView?.ShowMarket();
        }
        else
        {
            OpenView((int)ETab.List);
        }
    }

    private void SetMarket(int type)
    {
        // Written first, so that whatever is read below, FeeMoney included, already meets the new
        // type.
        Data.AuctionType = type;
        m_tglAuction_Server.SetQuietly(type == 0);
        m_tglAuction_World.SetQuietly(type != 0);
        m_propOther.SetProperty(AuctionMarket.FeeMoney);
        if (m_Object_BG_Server != null)
        {
            m_Object_BG_Server.ActiveSelf = type == 0;
        }
        if (m_Object_BG_World != null)
        {
            m_Object_BG_World.ActiveSelf = type != 0;
        }
    }
}
