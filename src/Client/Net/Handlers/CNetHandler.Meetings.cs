/*
 * Sends a player's name and phone number to sign up for a meeting; success raises MeetingSignedUp,
 * and any error shows the same refusal text.
 */
namespace Tiv;

/// <summary>Registration for meetings outside the game.</summary>
internal sealed partial class CNetHandler
{
    private const uint PhoneLength = 11;
    private const uint MeetingNameLength = 20;

    public Signal MeetingSignedUp { get; } = new();

    /// <summary>
    /// The message takes the phone number first, unlike this method.
    /// </summary>
    public void cs_user_meeting_application_req(string strName, string strPhone) =>
        Send(CS_USER_MEETING_APPLICATION_REQ(strPhone, strName));

    [Answer(Protocol.SC_USER_MEETING_APPLICATION_ACK)]
    private void sc_user_meeting_application_ack(Protocol.ErrorCode result)
    {
        if (result != 0)
        {
            CNotice.Refuse(CLocalization.GetValue("Opt_Signup_Failed"));
        }
        else
        {
            MeetingSignedUp.Raise();
        }
    }
}
