/*
 * Sends requests about pet adventures and keeps the stored list and the number of finished ones up
 * to date. Successful starts, cancellations and rewards go through TellAdventure, which tells
 * listeners and asks for the list again. The new list replaces the stored one and leads to
 * CountAdventures, which also sets a timer for the next adventure to end.
 */
namespace Tiv;

/// <summary>Pet adventures: pets are sent out to find items.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// The number of results in a resend answer.
    /// </summary>
    private const int Resent = 3;

    /// <summary>
    /// Value depends on What: the end time for Started, the area for Complete, the reward for
    /// Rewarded, the reward group for Confirmed, and 0 for the others.
    /// </summary>
    public Signal<(EAdventure What, long Value)> AdventureAnswered { get; } = new();
    public Signal<List<StPetAdventureResendResultData>> AdventuresResent { get; } = new();

    /// <summary>What has happened to an adventure.</summary>
    public enum EAdventure { Started, Cancelled, Complete, Rewarded, MileageRewarded, Confirmed }

    public partial struct StPetAdventureResendResultData
    {
        [Sent] public int m_nAreaIndex;
        [Sent] public bool m_isSuccess;
        [Sent] public int m_nRewardGroup;
    }

    public void cs_pet_adventure_list_req() => Ask(CS_PET_ADVENTURE_LIST_REQ());
    public void cs_pet_adventure_cancel_req(int nPetAdventureIndex) => Send(CS_PET_ADVENTURE_CANCEL_REQ(nPetAdventureIndex));
    public void cs_pet_adventure_mileage_reward_req(int nRewardIndex) => Send(CS_PET_ADVENTURE_MILEAGE_REWARD_REQ(nRewardIndex));
    /// <summary>
    /// Its answer raises Confirmed; Complete is raised by a notice from the server instead.
    /// </summary>
    public void cs_pet_adventure_complete_req(int nAdventurIndex) => SendAndWait(CS_PET_ADVENTURE_COMPLETE_REQ(nAdventurIndex));
    public void cs_pet_adventure_resend_req() => Send(CS_PET_ADVENTURE_RESEND_REQ());

    public void cs_pet_adventure_reward_req(int nAdventureIndex) => SendAndWait(CS_PET_ADVENTURE_REWARD_REQ(nAdventureIndex));

    public void cs_pet_adventure_req(int nPetAdvectureIndex, int nPetIndex1, int nPetIndex2, int nPetIndex3) =>
        SendAndWait(CS_PET_ADVENTURE_REQ(nPetAdvectureIndex, [nPetIndex1, nPetIndex2, nPetIndex3]));

    [Answer(Protocol.SC_PET_ADVENTURE_LIST_ACK)]
    private void sc_pet_adventure_list_ack(List<CNetData.stPetAdventureData> petAdventures)
    {
        // The list object is kept and refilled, then counted again, because the running timer
        // belongs to the old end times.
        NetData.m_listPetAdventureData.Clear();
        NetData.m_listPetAdventureData.AddRange(petAdventures);
        CountAdventures();
    }

    [Answer(Protocol.SC_PET_ADVENTURE_ACK)]
    private void sc_pet_adventure_ack(Protocol.ErrorCode result, long serverTime, long endTime)
    {
        if (!TellFailure(result))
        {
            // Done before listeners get the end time, so that the time left is worked out from the
            // server's latest clock.
            GameTimer.HearServerTime(serverTime); // they leave at this moment
            TellAdventure(EAdventure.Started, endTime);
        }
    }

    [Answer(Protocol.SC_PET_ADVENTURE_CANCEL_ACK)]
    private void sc_pet_adventure_cancel_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            CNotice.Log(CLocalization.GetValue("Text_Pet_Adventure_Pop_Cancel"));
            TellAdventure(EAdventure.Cancelled, 0);
        }
    }

    /// <summary>
    /// Doesn't ask for the list again; the count uses the end times already stored.
    /// </summary>
    [Answer(Protocol.SC_PET_ADVENTURE_COMPLETE_NOTI)]
    private void sc_pet_adventure_complete_noti(int area)
    {
        AdventureAnswered.Raise((EAdventure.Complete, area));
        CountAdventures();
    }

    [Answer(Protocol.SC_PET_ADVENTURE_REWARD_ACK)]
    private void sc_pet_adventure_reward_ack(Protocol.ErrorCode result, bool unused, int reward)
    {
        if (!TellFailure(result))
        {
            TellAdventure(EAdventure.Rewarded, reward);
        }
    }

    [Answer(Protocol.SC_PET_ADVENTURE_MILEAGE_REWARD_ACK)]
    private void sc_pet_adventure_mileage_reward_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            // Raised directly rather than through TellAdventure, so the list isn't asked for
            // again.
            AdventureAnswered.Raise((EAdventure.MileageRewarded, 0));
        }
    }

    [Answer(Protocol.SC_PET_ADVENTURE_FORCE_COMPLETE_NOTI)]
    private void sc_pet_adventure_force_complete_noti(Protocol.ErrorCode result, int area, long endTime)
    {
        if (!TellFailure(result))
        {
            // An area that isn't in the list is skipped. The count is made again either way, since
            // the timer may be set for the old end time.
            if (NetData.m_listPetAdventureData.Find(entry => entry.m_nAdvectureIndex == area) is { } adventure)
            {
                adventure.tEndTime = endTime;
            }
            CountAdventures();
        }
    }

    [Answer(Protocol.SC_PET_ADVENTURE_COMPLETE_ACK)]
    private void sc_pet_adventure_complete_ack(CNetData.stPetAdventureData petAdventure) =>
        AdventureAnswered.Raise((EAdventure.Confirmed, petAdventure.m_nRewardGroup));

    [Answer(Protocol.SC_PET_ADVENTURE_RESEND_ACK)]
    private void sc_pet_adventure_resend_ack(Protocol.ErrorCode result, [Sent(Resent)] StPetAdventureResendResultData[] results)
    {
        if (!TellFailure(result))
        {
            cs_pet_adventure_list_req();
            AdventuresResent.Raise([.. results]);
        }
    }

    /// <summary>
    /// Listeners are told first, while the stored list is still the old one; the new list arrives
    /// later with its own answer.
    /// </summary>
    private void TellAdventure(EAdventure what, long value)
    {
        AdventureAnswered.Raise((what, value));
        cs_pet_adventure_list_req();
    }

    /// <summary>Counts the finished adventures, and counts again when the next one ends.</summary>
    private void CountAdventures()
    {
        // Seconds left for each adventure. An end time of 0 is left out, so it counts neither as
        // finished nor as running.
        long[] left =
        [
            .. NetData.m_listPetAdventureData.Where(static adventure => adventure.tEndTime != 0)
                .Select(static adventure => GameTimer.GetEndRemainTime(adventure.tEndTime)),
        ];
        NetData.PetAdventureCoumpleteCount = left.Count(static seconds => seconds <= 0);
        // Drops the call set by an earlier count, so that only one is waiting however often this
        // runs.
        CancelCalls(CountAdventures);
        // With -5, 0, 40 and 90 seconds left, two are finished and the next count comes in 40
        // seconds. If none is running, DefaultIfEmpty gives 0, which keeps Min from throwing and
        // sets no timer.
        if (left.Where(static seconds => seconds > 0).DefaultIfEmpty().Min() is > 0 and var next)
        {
            CallAfter(next, CountAdventures);
        }
    }
}
