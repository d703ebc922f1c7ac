/*
 * Collects a name, a telephone number and two agreements and sends them to the server. Each change
 * runs CheckButton, which decides whether the button can be used, and Send then checks the form of
 * the number and the name. MeetingSignedUp leads to ClearAcceptBtn, and ChoiceLost empties the
 * form.
 */
namespace Tiv;

/// <summary>Registers the player for a meeting, with name and telephone number. Neither is saved on this computer.</summary>
internal sealed class CUIOptionMeetingView : CUIGroupView
{
    [Widget] private TextInput m_InputFieldName = null!;
    [Widget] private TextInput m_InputFieldPhone = null!;
    [Widget] private CPhonePrefix m_SortType = null!;
    [Widget] private Toggle m_InfoAgreeBtn = null!;
    [Widget] private Toggle m_ConsignmentAgreeBtn = null!;
    [Widget] private UIButton m_AcceptButton = null!;

    private bool Agreed => m_InfoAgreeBtn.On && m_ConsignmentAgreeBtn.On;

    public override void Open()
    {
        base.Open();
        Empty();
    }

    private void Empty()
    {
        m_InputFieldName.Value = m_InputFieldPhone.Value = "";
        m_InfoAgreeBtn.On = m_ConsignmentAgreeBtn.On = false;
        m_SortType.Refresh(anew: true);
        // This comes last, so that the button is judged by the emptied fields.
        CheckButton();
    }

    /// <summary>
    /// Runs when MeetingSignedUp is raised and not on the click, so sending alone doesn't lock the
    /// button.
    /// </summary>
    private void ClearAcceptBtn()
    {
        CGameUtility.SetButtonActive(m_AcceptButton, CLocalization.GetValue("ERR_ALREADY_REGISTERED"));
        CMessageBox.Show(CLocalization.GetValue("Opt_Signup_Done"));
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_InputFieldPhone.Digits = true;
        m_InputFieldName.Changed.Add(_ => CheckButton());
        m_InputFieldPhone.Changed.Add(_ => CheckButton());
        m_InfoAgreeBtn.Changed.Add(_ => CheckButton());
        m_ConsignmentAgreeBtn.Changed.Add(_ => CheckButton());
        m_AcceptButton.Clicked.Add(Send);
        this.Hear(CNetHandler.s_Instance.MeetingSignedUp, ClearAcceptBtn);
        this.Hear(CNetHandler.s_Instance.ChoiceLost, Empty);
    }

    private void CheckButton()
    {
        bool isFilled = m_InputFieldName.Value.Length > 0 && m_InputFieldPhone.Value.Length > 0;
        // Consent comes first: its reason is used even if the fields are empty too. Needs.Words is
        // asked only if both agreements are given.
        CGameUtility.SetButtonActive(m_AcceptButton, Needs.Consent(Agreed) ?? Needs.Words(isFilled));
    }

    private void Send()
    {
        string name = m_InputFieldName.Value;
        // The number is checked before the name, so if both are wrong the player reads about the
        // number. What is sent is the number that IsAllowPhone returns, not the raw input.
        string? fault = PreemptCharHelper.IsAllowPhone(m_SortType.Caption, m_InputFieldPhone.Value, out string phone)
            ? LobbyHelper.Fault(name)
            : CLocalization.GetValue("Msg_Login_Phone_Auth_Wrong_Tel_Num");
        if (fault != null)
        {
            CMessageBox.Show(fault);
        }
        else
        {
            CNetHandler.s_Instance.cs_user_meeting_application_req(name, phone);
        }
    }
}
