namespace Tiv;

/// <summary>An invitation: the player who was invited, or who waits for an answer.</summary>
internal sealed class CUIPartyHUDSlotAccept : CUIBase
{
    [Widget] private Label m_NameText = null!;
    [Widget] private Label m_uITimeText = null!;
    [Widget] private UIButton m_OkButton = null!;
    [Widget] private UIButton m_CancelButton = null!;
    private CUIPartyHUD.Invitation? _invitation;
    private Action<uint, bool> _answer = static (_, _) => { };

    public void Show(CUIPartyHUD.Invitation invitation, Action<uint, bool> answer)
    {
        (_invitation, _answer) = (invitation, answer);
        m_NameText.Text = invitation.Who.Name;
        m_OkButton.Node.ActiveSelf = m_CancelButton.Node.ActiveSelf = !invitation.Mine;
        OnFrame(); // shows the time at once: a row that changes right after it has appeared takes no tap
    }

    protected override void OnCreate()
    {
        m_OkButton.Clicked.Add(() => _answer(_invitation!.Who.PlayerUID, true));
        m_CancelButton.Clicked.Add(() => _answer(_invitation!.Who.PlayerUID, false));
    }

    protected override void OnFrame() => m_uITimeText.Text = StringHelper.TimeFormatString(_invitation?.Seconds ?? 0);
}
