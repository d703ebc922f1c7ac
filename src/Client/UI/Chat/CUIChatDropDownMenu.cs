namespace Tiv;

/// <summary>The menu in which the player chooses the channel to write in.</summary>
internal sealed class CUIChatDropDownMenu : CUIBase
{
    /// <summary>One button for each channel, in the order of <see cref="CUIChatting.EChatType"/>.</summary>
    [Widget] private UIButton[] m_listChatBtnText = [];
    [Widget] private UIButton m_btnDisable = null!;

    public Signal<CUIChatting.EChatType> Chosen { get; } = new();

    /// <summary>Raised when the menu opens (true) or closes (false).</summary>
    public Signal<bool> Changed { get; } = new();

    public void Toggle()
    {
        if (ACTIVE)
        {
            Close();
            return;
        }
        // hired helpers can't choose a channel in a siege
        if (!(CMapManager.IsSiegeWarMap && CNetData.s_Instance.SiegeWarMercenarySoldierManager.IsMercenary))
        {
            OnVisible();
        }
    }

    /// <summary>Closes the menu. False if it wasn't open.</summary>
    public bool Close()
    {
        bool open = ACTIVE;
        if (open)
        {
            ACTIVE = false;
            Changed.Raise(false);
        }
        return open;
    }

    protected override void OnCreate()
    {
        m_btnDisable.Clicked.Add(() => Close());
        for (int at = 0; at < m_listChatBtnText.Length; at++)
        {
            var channel = (CUIChatting.EChatType)at;
            m_listChatBtnText[at].Clicked.Add(() =>
            {
                Close();
                Chosen.Raise(channel);
            });
        }
    }

    private void OnVisible()
    {
        ACTIVE = true;
        ChatPlace place = ChatPlace.Here;
        for (int at = 0; at < m_listChatBtnText.Length; at++)
        {
            var channel = (CUIChatting.EChatType)at;
            UIButton button = m_listChatBtnText[at];
            button.Node.ActiveSelf = place.Has(channel);
            bool isOpen = channel == CUIChatting.EChatType.CT_UNIONCHAT || place.IsOpen(channel);
            CGameUtility.SetButtonActive(button, isOpen ? null : place.WhyClosed(channel));
            button.Node.GetBelow<Label>()!.Text = CUIChatting.LabelText(channel, place);
        }
        Changed.Raise(true);
    }
}
