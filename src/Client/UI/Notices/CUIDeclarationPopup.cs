/*
 * Lists the players in m_listReportPlayer, one slot each, and sends a report request when a slot's
 * button is pressed. The slots are built once, when the window is initialised.
 */
namespace Tiv;

/// <summary>The list of players who were selected last, in order to report one of them.</summary>
[Window(UI_UID.DeclarationPopup, "UI/DeclarationPopup", Layer.Effect, ByNumberOnly = true)]
internal sealed class CUIDeclarationPopup : CUIPopup
{
    [Widget] private CUIListView m_trSlotParent = null!;
    [Widget] private Label m_txtNoneMsg = null!;
    [Widget] private Label m_txtInfo1 = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        foreach (CNetData.stReportPlayer player in CNetData.s_Instance.m_listReportPlayer)
        {
            m_trSlotParent.AddObject<CUIDeclarationSlot>().SetSlot(player);
        }
        // Counted after the loop, so the message appears only if no slot was added.
        m_txtNoneMsg.Node.ActiveSelf = m_trSlotParent.ListCount == 0;
        // HasInstance is tested first, so that the map manager isn't touched when there is none.
        m_txtInfo1.Node.ActiveSelf = CMapManager.HasInstance && CMapManager.s_Instance.IsNotReport;
    }
}

internal sealed class CUIDeclarationSlot : CUIBase
{
    [Widget] private Picture m_imgPlayerClass = null!;
    [Widget] private Label m_txtPlayerName = null!;
    [Widget] private Label m_txtPlayerGuildName = null!;
    [Widget] private UIButton m_btnReport = null!;
    private ulong m_lPlayerId;

    public void SetSlot(CNetData.stReportPlayer player)
    {
        m_lPlayerId = player.m_uID;
        m_imgPlayerClass.Sprite = CGameUtility.GetClassSprite(player.m_ePlayerClass);
        m_txtPlayerName.Text = player.m_strName;
        m_txtPlayerGuildName.Text = player.m_strGuildName;
    }

    /// <summary>
    /// The id and name are read at the moment of the click, so the handler can be attached before
    /// SetSlot fills them in.
    /// </summary>
    protected override void OnCreate() =>
        m_btnReport.Clicked.Add(() => CNetHandler.s_Instance.cs_player_report_last_time_req(m_lPlayerId, m_txtPlayerName.Text));
}
