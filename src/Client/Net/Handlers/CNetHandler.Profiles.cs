/*
 * Keeps the player's profile pictures and frames in NetData and changes the pair in use. The
 * answer to a change holds only a result, so picture and frame are read back from the request,
 * whose tuple must stay (int, int) in both places.
 */
namespace Tiv;

/// <summary>Profile pictures and their frames.</summary>
internal sealed partial class CNetHandler
{
    public void cs_profile_list_req() => Ask(CS_PROFILE_LIST_REQ());

    public void cs_profile_change_req(int icon, int frame) =>
        SendAndWait(CS_PROFILE_CHANGE_REQ(icon, frame), about: (icon, frame));

    [Answer(Protocol.SC_PROFILE_LIST_ACK)]
    private void sc_profile_list_ack(List<CNetData.StProfile> profiles)
    {
        // Cleared first, so that a repeated listing doesn't double the entries.
        NetData.Profiles.Clear();
        NetData.Profiles.AddRange(profiles);
    }

    [Answer(Protocol.SC_PROFILE_CHANGE_ACK)]
    private void sc_profile_change_ack(Protocol.ErrorCode result)
    {
        if (result != 0)
        {
            CNotice.Refuse(CLocalization.GetValue(result.ToString()));
        }
        else
        {
            (int icon, int frame) = Asked<(int, int)>();
            // Stored before the message is published, so that subscribers find the new picture.
            NetData.UpdateMyPlayerProfile(icon, frame);
            CNotice.Log(CLocalization.GetValue("Text_UI_Profile_Save_Done"));
            Broker.Publish(new UniRxMessage.ChangePlayerProfile());
        }
    }

    [Answer(Protocol.SC_PROFILE_NEW_ACK)]
    private void sc_profile_new_ack(CNetData.StProfile profile)
    {
        NetData.Profiles.Add(profile);
        NetData.NewProfiles.Add(profile);
    }
}
