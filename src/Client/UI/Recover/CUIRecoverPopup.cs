/*
 * Lists what the player can recover and sends the request for the chosen loss, either through a
 * person or from afar. Open asks for the list; ResRecoverList stores the answer, and OnDraw builds
 * the rows and buttons from it. The recover button leads through Ask and a message box to Recover,
 * and the server's answer arrives in OnRecovered, which updates the stored offer without fetching
 * the whole list again. The cost type, the offer and the selection are shared by all these steps.
 */
namespace Tiv;

/// <summary>Recovers what the player has lost in a fall: a few times a day for free, partly for gold, or fully for diamonds.</summary>
[Window(UI_UID.RecoverPopup, "UI/RecoverPopup", Layer.Popup, Content = [ContentDefine.CONTENT_NPC_RESTORE])]
internal sealed class CUIRecoverPopup : CUIPopup
{
    private const int ListSize = 20;

    [Widget] private Label m_txtRecoverListCount = null!;
    [Widget] private CUIListView m_srList = null!;
    [Widget] private UIButton m_btnChageType = null!;
    [Widget] private UIButton m_btnRecover = null!;
    [Widget] private Node m_trGuideMsg = null!;
    [Widget] private Label m_txtRemoteRecover = null!;
    [Widget] private Label m_txtEmpty = null!;
    private RecoverCostType m_nCostType = RecoverCostType.Cash;
    private CNetData.CRecoverInfo _offer = new();
    private CNetData.CRecoverElement? _selected;
    /// <summary>
    /// Server time in seconds at which the offer arrived. The remaining seconds of the losses count
    /// from this moment.
    /// </summary>
    private long _listedAt;
    /// <summary>
    /// Must be set before Open, which chooses its request by this value.
    /// </summary>
    private uint m_nBatchIndex;

    /// <summary>
    /// The cast to long lets the difference fall below zero before it is cut off: 3 allowed and 4
    /// used gives 0, while 5 allowed and 2 used gives 3.
    /// </summary>
    private long FreeLeft => Math.Max(0, (long)_offer.nFreeRestoreCntMax - _offer.nFreeRestoreCnt);
    /// <summary>
    /// Free recoveries apply in diamond mode. After switching to gold, the player pays even if free
    /// ones are left.
    /// </summary>
    private bool IsFree => m_nCostType == RecoverCostType.Cash && FreeLeft > 0;

    /// <summary>The person to whom the player talks about this; 0 to recover from afar.</summary>
    public void SetBatchIndex(uint batchIndex) => m_nBatchIndex = batchIndex;

    public override void Open()
    {
        base.Open();
        ReqList();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Lets the player switch off the selected row, which Select turns into no selection.
        m_srList.Node.Get<ToggleGroup>()!.AllowNone = true;
        m_btnChageType.Clicked.Add(() =>
        {
            m_nCostType = m_nCostType == RecoverCostType.Cash ? RecoverCostType.Gold : RecoverCostType.Cash;
        });
        m_btnRecover.Clicked.Add(Ask);
        this.Hear(CNetHandler.s_Instance.RecoveryListed, ResRecoverList);
        this.Hear(CNetHandler.s_Instance.Recovered, OnRecovered);
        this.HearMissedNews(ReqList);
    }

    private void ReqList()
    {
        bool remote = m_nBatchIndex == 0;
        m_trGuideMsg.Child(0).ActiveSelf = !remote;
        m_trGuideMsg.Child(1).ActiveSelf = remote;
        if (remote)
        {
            CNetHandler.s_Instance.cs_player_restore_expitem_list_remotre_req();
        }
        else
        {
            CNetHandler.s_Instance.cs_player_restore_expitem_list_req(m_nBatchIndex);
        }
    }

    private void ResRecoverList(CNetData.CRecoverInfo info)
    {
        _offer = info;
        // The old selection belongs to the previous list, so it is replaced even when the new list
        // has several entries and nothing is selected.
        _selected = OnlyOne(info);
        _listedAt = GameTimer.GetServerTime();
    }

    /// <summary>A single entry is selected automatically.</summary>
    private static CNetData.CRecoverElement? OnlyOne(CNetData.CRecoverInfo info) =>
        info.listRecover.Count == 1 ? info.listRecover[0] : null;

    /// <summary>
    /// Switching a row off clears the selection only if that row still holds it. When the player
    /// goes from A to B, the result is B whether A's "off" or B's "on" is reported first.
    /// </summary>
    private void Select(CNetData.CRecoverElement loss, bool on) => _selected = on ? loss : _selected == loss ? null : _selected;

    protected override void OnDraw()
    {
        m_srList.ReleaseAllObject();
        foreach (CNetData.CRecoverElement loss in _offer.listRecover)
        {
            CUIRecoverSlot slot = m_srList.AddObject<CUIRecoverSlot>();
            // A loss listed at 1000 with 60 seconds left shows 15 at 1045, and 0 from 1060 on.
            slot.SetSlot(loss, _offer, m_nCostType, IsFree, Math.Max(0, _listedAt + loss.nRemainSec - GameTimer.GetServerTime()));
            // Old handlers go first, and the new one is added after the state is set. A handler
            // from an earlier draw would select a different loss.
            slot.Toggle.Changed.Clear();
            slot.Toggle.SetQuietly(loss == _selected);
            slot.Toggle.Changed.Add(on => Select(loss, on));
        }
        m_txtRemoteRecover.Node.ActiveSelf = _offer.blRemote;
        // The fee is in thousandths of a percent: 1500 is shown as 1.5. CUIRecoverSlot.Cost
        // divides the same number by 100,000.
        m_txtRemoteRecover.Text = CLocalization.Format("Text_Remote_Recover_Commission", StringHelper.DecimalPlace(_offer.nRemoteRestoreCommission * 0.001f, 3));
        m_txtRecoverListCount.Text = CLocalization.Format("Text_RestoreList", m_srList.ListCount, ListSize);
        m_txtEmpty.Node.ActiveSelf = m_srList.ListCount == 0;
        m_btnRecover.Node.GetBelow<Label>()!.Text = IsFree
            ? CLocalization.Format("Text_RestoreFree", FreeLeft)
            : CLocalization.GetValue("Text_Restore");
        string other = m_nCostType == RecoverCostType.Cash ? "Text_Recover_ForGold" : "Text_Recover_ForDiamonds";
        m_btnChageType.Node.GetBelow<Label>()!.Text = CLocalization.GetValue(other);
        CGameUtility.SetButtonActive(m_btnChageType, Needs.That(_offer.listRecover.Count > 0, "ERR_NO_RESTORE_TARGET"));
        CGameUtility.SetButtonActive(m_btnRecover,
            Needs.That(_offer.listRecover.Count > 0, "ERR_NO_RESTORE_TARGET")
            ?? Needs.Choice(_selected != null));
    }

    private void Ask()
    {
        if (_selected is not { } loss)
        {
            return;
        }
        if (IsFree)
        {
            string question = CLocalization.GetValue("msg_death_recover_confirm_free");
            // A free recovery is sent with type 0 in place of a cost type.
            CMessageBox.Show(question, CMessageBox.EButtonType.OkCancel, answer => Recover(answer, 0, loss));
        }
        else
        {
            // Copied so that the request uses the currency whose price was shown in the question,
            // even if m_nCostType changes before the answer.
            RecoverCostType type = m_nCostType;
            CMessageBox.CostShow(CLocalization.GetValue("msg_death_recover_confirm_cost"), CMessageBox.EButtonType.OkCancel,
                (uint)type, CUIRecoverSlot.Cost(loss, _offer, type), answer => Recover(answer, (int)type, loss));
        }
    }

    private void Recover(CMessageBox.EButtonResult answer, int type, CNetData.CRecoverElement loss)
    {
        if (answer != CMessageBox.EButtonResult.Ok)
        {
            return;
        }
        CNetHandler.s_Instance.AskAndWait(() =>
        {
            // The same test as in ReqList, so the recovery goes the same way as the list: 0 means
            // from afar.
            if (m_nBatchIndex == 0)
            {
                CNetHandler.s_Instance.cs_player_remote_restore_expitem_req(type, loss.lRestoreUID);
            }
            else
            {
                CNetHandler.s_Instance.cs_player_restore_expitem_req(m_nBatchIndex, type, loss.lRestoreUID);
            }
        });
    }

    /// <param name="freeUsed">How many of today's free recoveries are used. Null if the server has refused: the list may have changed.</param>
    private void OnRecovered(uint? freeUsed)
    {
        if (freeUsed is not { } used)
        {
            ReqList();
            return;
        }
        _offer.nFreeRestoreCnt = used;
        if (_selected is { } loss)
        {
            // Removes the recovered loss here, so the next draw is right without a new list. If
            // one loss remains, it becomes the selection.
            _offer.listRecover.Remove(loss);
            _selected = OnlyOne(_offer);
        }
        CNetHandler.s_Instance.cs_player_restore_expitem_list_simple_req();
        if (_offer.listRecover.Count == 0)
        {
            Close();
        }
    }
}
