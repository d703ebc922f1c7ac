/*
 * Takes a stone as _target and a scroll as _material, sends them to the server and then holds the
 * page until the player picks old or new effects. State goes from NONE to ACK_WAIT, to
 * AFTER_REGRANT_REQ when ResRegrant finds an offer, and through ACK_WAIT again once Confirm has
 * sent the choice. The offer is read from the player data, so Open can bring an unanswered one
 * back.
 */
namespace Tiv;

/// <summary>Rerolls the extra effects of the best stones, a limited number of times. The player then keeps the old effects or takes the new ones.</summary>
internal sealed class CUISoulStoneViewRegrant : CUISoulStoneBench
{
    private const float NoticeTime = 1.5f;

    [Widget] private Button btnCancel = null!;
    [Widget] private Button btnChange = null!;
    [Widget] private Node _choice = null!;
    [Widget] private Node _offer = null!;
    [Widget] private AbilityList trBeforeOptionContent = null!;
    [Widget] private AbilityList trAfterOption = null!;
    [Widget] private Node txtUnknownOption = null!;
    [Widget] private Label txtBeforeRegrantCount = null!;
    [Widget] private Label txtAfterRegrantCount = null!;

    protected override string? WhyNot => Needs.Choice(_target.Item != null && _material.Item != null)
        ?? Needs.That(CSoulStoneHelper.CanRegrantItemData(_target.Item!), "ERR_STONE_CANNOT_REGRANT") ?? Needs.Gold(Gold >= Price);
    protected override long Price => CSoulStoneHelper.Row(_target.Item)?.m_RegrantGold ?? 0;

    /// <summary>
    /// Scrolls are listed whatever the grade and kind filters say, as the filters are asked for
    /// stones alone.
    /// </summary>
    public override bool VisibleCheck(CNetData.CItemData item) =>
        IsScroll(item, EItemSubType.ICT_RENEWALSCROLL_SOULSTONE) || (PassesFilters(item) && CSoulStoneHelper.CanRegrantItemData(item));

    protected override void OnDraw()
    {
        base.OnDraw();
        bool chooses = State == EState.AFTER_REGRANT_REQ;
        _choice.ActiveSelf = chooses;
        _offer.ActiveSelf = !chooses;
        trAfterOption.ACTIVE = chooses;
        txtUnknownOption.ActiveSelf = !chooses;
        txtBeforeRegrantCount.Node.Parent!.ActiveSelf = !chooses; // choosing doesn't use up an attempt
    }

    public override void Open()
    {
        base.Open();
        // Run after base.Open because it returns at once while the page isn't visible.
        ResRegrant();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // The server is sent 0 to keep the old effects and 1 to take the new ones.
        btnCancel.Clicked.Add(() => Confirm(0));
        btnChange.Clicked.Add(() => Confirm(1));
        this.Hear(Net.StoneRegranted, ResRegrant);
        this.Hear(Net.StoneRegrantConfirmed, ResRegrantConfirm);
    }

    protected override void Send(ulong stone, ulong material) => Net.cs_stone_regrant_req(stone, material);

    protected override void Show(CNetData.CItemData stone, CGameTable.SItemDataSoulStone row)
    {
        int left = CSoulStoneHelper.MAX_REGRANT_COUNT - stone.m_cRegrant;
        txtBeforeRegrantCount.Text = $"{left}";
        // With three attempts left the labels read 3 and 2. With none left both read 0, as Max
        // stops the second at zero.
        txtAfterRegrantCount.Text = $"{Math.Max(0, left - 1)}";
        trBeforeOptionContent.Show(stone.m_nEffectIDX);
    }

    /// <summary>Lets the player choose between the old effects and the new ones, also later, if they left the page or lost the connection before choosing.</summary>
    private void ResRegrant()
    {
        // A choice that is already open is left alone, as AFTER_REGRANT_REQ isn't among the
        // accepted states.
        if (!IsVisible || State is not (EState.ACK_WAIT or EState.NONE))
        {
            return;
        }
        // Ends the wait even if no offer follows, for example after a refused request, so the page
        // can be used again.
        SetState(EState.NONE);
        if (Data.StoneOffered is { } offer && Data.GetInvenItemFromUID(offer.Stone) != null)
        {
            // After reopening the page the place may be empty, and Confirm takes the uid from it.
            _target.Put(offer.Stone);
            SetState(EState.AFTER_REGRANT_REQ);
            trAfterOption.Show(offer.Effects);
        }
    }

    private void Confirm(int change)
    {
        if (State == EState.AFTER_REGRANT_REQ)
        {
            Await(() => Net.cs_stone_regrant_confirm_req(_target.Uid, change));
        }
    }

    private void ResRegrantConfirm((Protocol.ErrorCode Result, ulong Stone, int[] Effects) answer)
    {
        if (State != EState.ACK_WAIT)
        {
            return;
        }
        SetState(EState.NONE);
        // The notice and the lights need effects in the answer; without them the page just returns
        // to NONE.
        if (answer is { Result: 0, Effects.Length: > 0 })
        {
            Lights.Tell(CLocalization.GetValue("Msg_SoulStone_Regrant_Success"), good: true, NoticeTime);
            Lights.PlayEffectSuccessEnchant();
        }
        // A stone that can be rerolled again stays for the next attempt, any other is removed.
        if (_target.Item is { } stone && !CSoulStoneHelper.CanRegrantItemData(stone))
        {
            _target.Put(0);
        }
    }
}
