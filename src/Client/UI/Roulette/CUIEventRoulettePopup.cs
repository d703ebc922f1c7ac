/*
 * Lets the player choose how many spins to buy at once and sends the request for them.
 * SetRouletteData opens the window if the wheel's period is running, and Begin hands the row to
 * the base class. The plus, minus and number pad buttons change m_nMaxSpinCount, OnDraw multiplies
 * the prices by it, and Start checks inventory space, tokens and money before it sends the
 * request. The base class plays the answer, and SetBusy then puts the count back to 1.
 */
using System.Globalization;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>A wheel that is spun for tokens and money.</summary>
[Window(UI_UID.EventRoulettePopup, "UI/RouletteWindow", Layer.Full)]
internal sealed class CUIEventRoulettePopup : RouletteWindow
{
    private const int m_nLimitSpinCount = 10;

    [Widget] private Picture m_Image_Item = null!;
    [Widget] private Label m_Text_ItemCount = null!;
    [Widget] private Node m_NeedMoney = null!;
    [Widget] private Picture m_Image_NeedMoney = null!;
    [Widget] private Label m_Text_NeedMoneyCount = null!;
    [Widget] private Label m_Text_SpinCount = null!;
    [Widget] private Button m_btnRotateCount_Plus = null!;
    [Widget] private Button m_btnRotateCount_Minus = null!;
    [Widget] private Button m_btnRotateCount_Manual = null!;
    [Widget] private Button m_btnRouletteStart = null!;
    private int m_nMaxSpinCount = 1;

    /// <summary>Uses a token. The server answers with the wheel that the token is for.</summary>
    public static void SetRuletteUseItem(CNetData.CItemData token)
    {
        // A token doesn't say which wheel it is for, so the table is searched for a row that names
        // its item. Without a match, no request is sent.
        if (CGameTable.RouletteData.GetKeyList().Exists(key => CGameTable.RouletteData.GetValue(key)?.Item_index == token.m_item_index))
        {
            CNetHandler.s_Instance.cs_roulette_item_use_req(token.m_item_uid);
        }
        else
        {
            CMessageBox.Show(GetValue("msg_cannot_use_item"));
        }
    }

    public static void SetRouletteData(int rouletteIndex)
    {
        if (CGameTable.RouletteData.GetValue((uint)rouletteIndex) is { } row && IsOpenNow(row))
        {
            CUIManager.s_Instance.OpenWindow<CUIEventRoulettePopup>()?.Begin(row);
        }
        else
        {
            CMessageBox.Show(GetValue("msg_cannot_use_item"));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Both buttons go round in a circle: if 4 spins are affordable, plus leads from 4 back to
        // 1, and minus from 1 to 4.
        m_btnRotateCount_Plus.Clicked.Add(() => m_nMaxSpinCount = m_nMaxSpinCount + 1 > Affordable() ? 1 : m_nMaxSpinCount + 1);
        m_btnRotateCount_Minus.Clicked.Add(() => m_nMaxSpinCount = m_nMaxSpinCount > 1 ? m_nMaxSpinCount - 1 : Affordable());
        m_btnRotateCount_Manual.Clicked.Add(AskCount);
        m_btnRouletteStart.Clicked.Add(Start);
        // Letting go of the wheel after a drag does the same as the button, so Start has to make
        // all checks itself.
        m_Wheel.Thrown.Add(Start);
    }

    protected override void SetBusy(bool busy)
    {
        base.SetBusy(busy);
        m_Wheel.ByHand = !busy;
        // The count has to survive SetBusy(true), which AskForSpin calls before the request goes
        // out. The release resets it, so the count is 1 again after a refusal too.
        m_nMaxSpinCount = busy ? m_nMaxSpinCount : 1;
    }

    /// <summary>
    /// Both ends belong to the period. A date that can't be parsed counts as closed, because both
    /// must be read before the times are compared.
    /// </summary>
    private static bool IsOpenNow(CGameTable.SRouletteData row)
    {
        DateTime now = GameTimer.GetServerTimeToDateTime();
        return DateTime.TryParse(row.Open_Time, CultureInfo.InvariantCulture, out DateTime open)
            && DateTime.TryParse(row.Close_Time, CultureInfo.InvariantCulture, out DateTime close)
            && now >= open && now <= close;
    }

    private void Begin(CGameTable.SRouletteData row)
    {
        SetRoulette(row);
        m_nMaxSpinCount = 1;
        m_Wheel.ByHand = true;
    }

    private int Held => Roulette == null ? 0 : Data.GetItemTotleCount(Roulette.Item_index);
    /// <summary>
    /// A wheel without a money type costs no money, so the largest long keeps this side from
    /// limiting Affordable.
    /// </summary>
    private long Purse => Roulette == null || Roulette.Money_Type == 0
        ? long.MaxValue
        : Data.m_PropertyData.GetProperty((EPropertType)Roulette.Money_Type);

    /// <summary>How many spins the player can pay for, but at least one.</summary>
    private int Affordable()
    {
        if (Roulette == null)
        {
            return 1;
        }
        // The divisors are at least 1, so that a price of 0 in the table can't cause a division by
        // zero. With 7 tokens at 2 each and 1000 money at 500 each, 3 and 2 spins are possible,
        // and the result is 2. With no tokens it is still 1, and Start then says what is missing.
        long byTickets = Held / Math.Max(1, Roulette.Item_Value);
        long byMoney = Purse / Math.Max(1, Roulette.Money_Value);
        return (int)Math.Clamp(Math.Min(byTickets, byMoney), 1, m_nLimitSpinCount);
    }

    protected override void OnDraw()
    {
        int count = m_nMaxSpinCount;
        m_Text_SpinCount.Text = $"{count}";
        ReadOnlySpan<Button> buttons = [m_btnRouletteStart, m_btnRotateCount_Plus, m_btnRotateCount_Minus, m_btnRotateCount_Manual];
        foreach (Button button in buttons)
        {
            CGameUtility.SetButtonActive(button, Needs.Ready(!IsBusy));
        }
        if (Roulette is not { } row)
        {
            return;
        }
        CGameTable.SItemData? token = CGameTable.ItemData.GetValue(row.Item_index);
        m_Image_Item.Sprite = token == null ? null : CSpriteAtlas.GetItemSprite(token.m_Icon_Img);
        m_Text_ItemCount.Text = $"{Held} / {row.Item_Value * count}";
        m_Text_ItemCount.Color = Theme.Current.Color(Held < row.Item_Value * count ? "bad" : "text.strong");
        m_NeedMoney.ActiveSelf = row.Money_Type != 0;
        m_Image_NeedMoney.Sprite = Propert.Icon((EPropertType)row.Money_Type);
        CGameUtility.ShowPrice(m_Text_NeedMoneyCount, (long)row.Money_Value * count, Purse);
    }

    private void AskCount()
    {
        if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is { } pad)
        {
            // The limit goes to the pad as a function, so it is worked out when the pad asks for
            // it and not when it opens.
            pad.AttachObject(Node, null, () => Affordable(), null, count =>
            {
                pad.Close();
                // An entry of 0 leaves the old count in place, because the count must stay at 1 or
                // more.
                if (count > 0)
                {
                    m_nMaxSpinCount = (int)count;
                }
            }, "", "", blMinValueSkip: false, "Text_EnterNumber");
            pad.SetHolder(1);
        }
    }

    private void Start()
    {
        if (Roulette is not { } row || IsBusy)
        {
            return;
        }
        // The first thing that is lacking decides the message. The price is widened to long before
        // it is multiplied, so that a high price times the count can't overflow an int.
        string? lacks = Data.InventoryRemainingCount <= m_nMaxSpinCount ? "Text_Inven_NotEnoughSpace"
            : Held < row.Item_Value * m_nMaxSpinCount ? "Text_Storage_NotEnoughItem"
            : Purse < (long)row.Money_Value * m_nMaxSpinCount ? "Text_Buy_NotEnoughGold" : null;
        if (lacks != null)
        {
            CMessageBox.Show(GetValue(lacks));
            return;
        }
        int count = m_nMaxSpinCount;
        AskForSpin(() => CNetHandler.s_Instance.cs_roulette_turn_req((uint)row.Index, count));
    }
}
