using static Tiv.CLocalization;

namespace Tiv;

/// <summary>A stall that sells cards with strong effects. The effects that are active now are shown beside the offers.</summary>
[Window(UI_UID.PremiumBuffWindow, "UI/PremiumBuffWindow", Layer.Full)]
internal sealed class CUIPremiumBuff : CUIWindow
{
    [Widget] private KeeperPanel m_Keeper = null!;
    [Widget] private PremiumBuffFace m_Running = null!;
    [Widget] private Label m_txtEffects = null!;
    [Widget] private List<Button> m_btnBuys = [];
    [Widget] private List<Picture> m_imgPrices = [];
    [Widget] private List<Label> m_txtPrices = [];
    [Widget] private List<Label> m_txtCards = [];

    public void SetBackground(CGameTable.SNpcData keeper) => m_Keeper.Show(keeper);

    public override void Open()
    {
        base.Open();
        CNetHandler.s_Instance.cs_premiumbuff_storage_req(false);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int at = 0; at < m_btnBuys.Count; at++)
        {
            (int Row, int Cards) offer = PremiumBuffOffers.All[at];
            m_btnBuys[at].Clicked.Add(() => PremiumBuffOffers.Begin(offer));
            m_imgPrices[at].Sprite = PremiumBuffOffers.Icon(offer.Row);
            m_txtCards[at].Text = CGameTable.LocalName.GetValue($"Text_PremiumBuff_Price_{offer.Cards:D2}");
        }
        m_txtEffects.Text = string.Join("\n", Enumerable.Range(1, CGameTable.GameConfig.PremiumBuff_Effect_Slot)
            .Select(static effect => CGameTable.LocalName.GetValue($"Text_PremiumBuff_Effect_{effect:D2}")));
        this.Hear(CNetHandler.s_Instance.PremiumBuffsDrawn, OnCards);
        // cards may have been drawn while the line was lost
    }

    protected override void OnDraw()
    {
        m_Running.ShowRunning();
        for (int at = 0; at < m_btnBuys.Count; at++)
        {
            (int Row, int Cards) offer = PremiumBuffOffers.All[at];
            bool isPaid = CGameUtility.ShowPrice(m_txtPrices[at], PremiumBuffOffers.Price(offer), PremiumBuffOffers.Held(offer.Row));
            CGameUtility.SetButtonActive(m_btnBuys[at], Needs.That(isPaid, "Text_Buy_NotEnoughMaterial"));
        }
    }

    private void OnCards(bool drawn)
    {
        CNetHandler net = CNetHandler.s_Instance;
        if (!IsVisible)
        {
            return;
        }
        if (drawn)
        {
            CUIPremiumBuffResult.Show(received: false);
        }
        else if (CUIManager.s_Instance.IsVisible(UI_UID.PremiumBuffResultPopup))
        {
            CUIPremiumBuffResult.Renew(); // the player is looking at the cards already, so the question about them isn't needed
        }
        else if (net.PremiumBuffList.Count > 0)
        {
            string question = GetValue("Text_PremiumBuff_Return");
            CMessageBox.ShowTwoButton(question, GetValue("Text_Confirm"), GetValue("Text_Cancel"), static answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    CUIPremiumBuffResult.Show(received: true);
                }
            });
        }
        else if (net.PremiumBuffProp.BuyState)
        {
            bool isFirst = CTimeContentManager.s_Instance.GetPremiumBuffIndexArray().Length == 0;
            PremiumBuffOffers.Confirm(PremiumBuffOffers.Again, isFirst ? "Buy" : "Rebuy");
        }
    }
}

/// <summary>The effects of a card, or those active now, and how long they last.</summary>
internal sealed class PremiumBuffFace : CUIBase
{
    private const float MAX_BUFF_TIME = 6 * 3600;

    [Widget] private Picture m_imgFrame = null!;
    [Widget] private Picture m_imgLamp = null!;
    [Widget] private Node _light = null!;
    [Widget] private Label m_txtTitle = null!;
    [Widget] private Label m_txtBuffs = null!;
    [Widget] private Node m_goTime = null!;
    [Widget] private Picture m_barTime = null!;
    [Widget] private Label m_txtTime = null!;

    public void Show(uint[] buffs)
    {
        uint[] effects = [.. buffs.Where(CGameTable.BuffData.IsKey)];
        m_txtTitle.Text = CGameTable.LocalName.GetValue($"Text_PremiumBuff_Amount_{effects.Length:D2}");
        m_imgFrame.Color = m_txtTitle.Color = effects.Length == 0
            ? Theme.Current.Color("text.soft")
            : CGameUtility.GetItemGradeColor((EItemGrade)(effects.Length - 1));
        _light.ActiveSelf = effects.Length > 0;
        m_imgLamp.Color = effects.Length > 0 ? Color.White : Theme.Current.Color("lacquer.line");
        m_txtBuffs.Text = string.Join("\n", effects.Select(static buff => CGameTable.BuffData.GetValue(buff).Buff_Disc));
        m_txtBuffs.Node.ActiveSelf = effects.Length > 0;
        SetTime(MAX_BUFF_TIME);
    }

    public void ShowRunning()
    {
        uint[] running = CTimeContentManager.s_Instance.GetPremiumBuffIndexArray();
        Show(running);
        CTimeContentManager.Content? last = running.Length == 0
            ? null
            : CTimeContentManager.s_Instance.DicBuff.GetValueOrDefault(running[^1]);
        m_goTime.ActiveSelf = last != null;
        SetTime(last?.RemainTime ?? 0);
    }

    private void SetTime(float seconds)
    {
        m_barTime.Fill = seconds / MAX_BUFF_TIME;
        m_txtTime.Text = StringHelper.TimeFormatString(Math.Max(0, seconds));
    }
}
