using System.Collections;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The cards that were drawn. The player can choose one, which replaces the effects that are active now.</summary>
[Window(UI_UID.PremiumBuffResultPopup, "UI/Result_PremiumBuff", Layer.Highest)]
internal sealed class CUIPremiumBuffResult : CUIPopup, IResultShow
{
    private const int Columns = 5;

    /// <summary>Seconds for which a single card is shown before the player is asked about it.</summary>
    private const float Admired = 1.2f;

    [Widget] private Node _drawn = null!;
    [Widget] private CUIListView m_Cards = null!;
    [Widget] private Button m_btnFunction = null!;
    [Widget] private Label m_txtFunction = null!;
    [Widget] private Node m_goPrice = null!;
    [Widget] private Picture m_imgPrice = null!;
    [Widget] private Label m_txtPrice = null!;
    [Widget] private CUIPremiumBuffSelect m_Select = null!;
    private bool _received;
    private bool _plays;

    public bool KeepsSecret => _plays;

    /// <param name="received">True if the cards were drawn some time ago. They lie open then, and the player can't draw more here.</param>
    public static void Show(bool received) => CUIManager.s_Instance.OpenWindow<CUIPremiumBuffResult>()?.SetBuffList(received);

    /// <summary>Updates the cards that still wait for a choice. Without any, the popup closes.</summary>
    public static void Renew()
    {
        if (CNetHandler.s_Instance.PremiumBuffList.Count > 0)
        {
            Show(received: true);
        }
        else
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.PremiumBuffResultPopup);
        }
    }

    public void EndShow() => _plays = false;

    public override bool Escape()
    {
        if (m_Select.ACTIVE)
        {
            m_Select.ACTIVE = false;
            return true;
        }
        return base.Escape();
    }

    /// <summary>A single card is hidden while the question about it is open, as it is shown there.</summary>
    protected override void OnFrame() => _drawn.ActiveSelf = !m_Select.ACTIVE || m_Cards.ListCount > 1;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnFunction.Clicked.Add(() =>
        {
            if (_plays)
            {
                EndShow();
            }
            else
            {
                PremiumBuffOffers.Confirm(PremiumBuffOffers.Again, "Repurchase");
            }
        });
        this.Hear(CNetHandler.s_Instance.PremiumBuffChosen, _ => Close());
    }

    private void SetBuffList(bool received)
    {
        _received = received;
        m_Select.ACTIVE = false;
        m_Cards.ReleaseAllObject();
        m_Cards.Columns = Math.Min(Columns, CNetHandler.s_Instance.PremiumBuffList.Count); // centres a small number of cards
        foreach (CNetData.PremiumBuffStorage card in CNetHandler.s_Instance.PremiumBuffList)
        {
            m_Cards.AddObject<CUIPremiumBuffCard>().SetData(card, () => m_Select.Show(card));
        }
        StopRoutines();
        StartRoutine(Reveal());
    }

    private IEnumerator Reveal()
    {
        _plays = !_received;
        foreach (Node card in m_Cards.List)
        {
            card.Get<CUIPremiumBuffCard>()!.Turn(open: !_plays);
        }
        double next = Clock.Now + CUIPremiumBuffCard.TurnTime;
        foreach (Node card in m_Cards.List)
        {
            while (_plays && Clock.Now < next)
            {
                yield return null;
            }
            card.Get<CUIPremiumBuffCard>()!.Turn(open: true, seen: _plays);
            next += CUIPremiumBuffCard.TurnTime;
        }
        bool single = CNetHandler.s_Instance.PremiumBuffList.Count == 1;
        next += single ? Admired : 0;
        while (_plays && Clock.Now < next)
        {
            yield return null;
        }
        _plays = false;
        Redraw.Ask();
        if (single)
        {
            m_Select.Show(CNetHandler.s_Instance.PremiumBuffList[0]); // a single card needs no choice
        }
    }

    protected override void OnDraw()
    {
        (int Row, int Cards) again = PremiumBuffOffers.Again;
        m_btnFunction.Node.ActiveSelf = !_received;
        m_txtFunction.Text = _plays ? GetValue("Text_PremiumBuff_SkipAll") : Format("Text_Retry", again.Cards);
        m_goPrice.ActiveSelf = !_plays;
        bool affordable = false;
        if (!_received)
        {
            m_imgPrice.Sprite = PremiumBuffOffers.Icon(again.Row);
            affordable = CGameUtility.ShowPrice(m_txtPrice, PremiumBuffOffers.Price(again), PremiumBuffOffers.Held(again.Row));
        }
        CGameUtility.SetButtonActive(m_btnFunction, Needs.That(_plays || affordable, "Text_Buy_NotEnoughMaterial"));
    }
}

/// <summary>A card that lies face down until it is turned.</summary>
internal sealed class CUIPremiumBuffCard : CUIBase
{
    public const float TurnTime = 0.4f;
    private const float ShineTime = 0.6f;

    [Widget] private Node m_Card = null!;
    [Widget] private PremiumBuffFace m_Face = null!;
    [Widget] private Node m_Back = null!;
    [Widget] private Button m_btnPick = null!;
    [Widget] private Node m_fxTurned = null!;
    [Widget] private Node m_fxFull = null!;
    private bool _full;
    private Action? _picked;
    private Tween? _turn;

    public void SetData(CNetData.PremiumBuffStorage card, Action picked)
    {
        _picked = picked;
        _full = card.Count == card.m_nBuff.Length;
        m_fxFull.ActiveSelf = false;
        m_Face.Show(card.m_nBuff);
    }

    /// <param name="open">True to turn it face up.</param>
    /// <param name="seen">True to show how it turns, with an effect; false to turn it at once.</param>
    public void Turn(bool open, bool seen = false)
    {
        if (_turn != null)
        {
            Destroy(_turn); // the window was closed while the card was turning
        }
        if (!seen)
        {
            m_Card.LocalScale = Vector3.One;
            Lie(open);
            return;
        }
        _turn = Tween.Run(Node, TurnTime, Ease.InOut, share =>
        {
            // becomes narrower until it is seen from the edge, then shows its other side
            m_Card.LocalScale = new Vector3(Math.Abs(1 - 2 * share), 1, 1);
            if (share >= 0.5f && m_Back.ActiveSelf == open)
            {
                Lie(open);
                // the card has all possible effects
                m_fxTurned.ActiveSelf = true;
                m_fxFull.ActiveSelf = _full;
                CallAfter(ShineTime, () => m_fxTurned.ActiveSelf = false);
            }
        });
    }

    private void Lie(bool open) => (m_Back.ActiveSelf, m_btnPick.Node.ActiveSelf) = (!open, open);

    protected override void OnCreate()
    {
        m_fxTurned.ActiveSelf = false;
        m_btnPick.Clicked.Add(() => _picked?.Invoke());
    }
}

/// <summary>Compares the active effects with those of the card, and lets the player choose.</summary>
internal sealed class CUIPremiumBuffSelect : CUIBase
{
    [Widget] private Label m_txtQuestion = null!;
    [Widget] private Node m_goStay = null!;
    [Widget] private PremiumBuffFace m_BuffStay = null!;
    [Widget] private PremiumBuffFace m_BuffNew = null!;
    [Widget] private Button m_btnStay = null!;
    [Widget] private Button m_btnNew = null!;
    [Widget] private Button m_btnClose = null!;
    private CNetData.PremiumBuffStorage _card = new();

    public void Show(CNetData.PremiumBuffStorage card)
    {
        ACTIVE = true;
        _card = card;
    }

    protected override void OnCreate()
    {
        m_btnStay.Clicked.Add(() => CNetHandler.s_Instance.cs_select_premiumbuff_req(_card.m_nSlot, true));
        m_btnNew.Clicked.Add(() => CNetHandler.s_Instance.cs_select_premiumbuff_req(_card.m_nSlot, false));
        m_btnClose.Clicked.Add(() => ACTIVE = false);
    }

    /// <summary>If no effects are active, the button to keep them is hidden, so that nobody gives up a card for nothing.</summary>
    protected override void OnDraw()
    {
        m_BuffNew.Show(_card.m_nBuff);
        m_goStay.ActiveSelf = CTimeContentManager.s_Instance.GetPremiumBuffIndexArray().Length > 0;
        m_txtQuestion.Text = GetValue(m_goStay.ActiveSelf ? "Text_PremiumBuff_Choose" : "Text_PremiumBuff_Only");
        m_BuffStay.ShowRunning();
    }
}
