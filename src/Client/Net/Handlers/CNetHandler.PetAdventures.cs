namespace Tiv;

/// <summary>Pets sent out to find things.</summary>
internal sealed partial class CNetHandler
{
    private const int Resent = 3;

    public Signal<(EAdventure What, long Value)> AdventureAnswered { get; } = new();
    public Signal<List<StPetAdventureResendResultData>> AdventuresResent { get; } = new();

    /// <summary>With the end of it, the area, or the reward.</summary>
    public enum EAdventure { Started, Cancelled, Complete, Rewarded, MileageRewarded, Confirmed }

    public partial struct StPetAdventureResendResultData
    {
        [Sent] public int m_nAreaIndex;
        [Sent] public bool m_isSuccess;
        [Sent] public int m_nRewardGroup;
    }

    public void cs_pet_adventure_list_req() => Ask(Protocol.CS_PET_ADVENTURE_LIST_REQ);
    public void cs_pet_adventure_cancel_req(int nPetAdventureIndex) => Send(Protocol.CS_PET_ADVENTURE_CANCEL_REQ, nPetAdventureIndex);
    public void cs_pet_adventure_mileage_reward_req(int nRewardIndex) => Send(Protocol.CS_PET_ADVENTURE_MILEAGE_REWARD_REQ, nRewardIndex);
    public void cs_pet_adventure_complete_req(int nAdventurIndex) => SendAndWait(Protocol.CS_PET_ADVENTURE_COMPLETE_REQ, nAdventurIndex);
    public void cs_pet_adventure_resend_req() => Send(Protocol.CS_PET_ADVENTURE_RESEND_REQ);

    public void cs_pet_adventure_reward_req(int nAdventureIndex) => SendAndWait(Protocol.CS_PET_ADVENTURE_REWARD_REQ, nAdventureIndex);

    public void cs_pet_adventure_req(int nPetAdvectureIndex, int nPetIndex1, int nPetIndex2, int nPetIndex3)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_PET_ADVENTURE_REQ);
        msg.Add(nPetAdvectureIndex);
        msg.Add(nPetIndex1);
        msg.Add(nPetIndex2);
        msg.Add(nPetIndex3);
        SendAndWait(msg);
    }

    [Answer(Protocol.SC_PET_ADVENTURE_LIST_ACK)]
    private void sc_pet_adventure_list_ack(CNetMsg msg)
    {
        NetData.m_listPetAdventureData.Clear();
        NetData.m_listPetAdventureData.AddRange(msg.GetList<CNetData.stPetAdventureData>());
        CountAdventures();
    }

    [Answer(Protocol.SC_PET_ADVENTURE_ACK)]
    private void sc_pet_adventure_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            GameTimer.HearServerTime(msg.GetLong()); // they leave now
            TellAdventure(EAdventure.Started, msg.GetLong());
        }
    }

    [Answer(Protocol.SC_PET_ADVENTURE_CANCEL_ACK)]
    private void sc_pet_adventure_cancel_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            CNotice.Log(CLocalization.GetValue("Text_Pet_Adventure_Pop_Cancel"));
            TellAdventure(EAdventure.Cancelled, 0);
        }
    }

    [Answer(Protocol.SC_PET_ADVENTURE_COMPLETE_NOTI)]
    private void sc_pet_adventure_complete_noti(CNetMsg msg)
    {
        AdventureAnswered.Raise((EAdventure.Complete, msg.GetInt()));
        CountAdventures();
    }

    [Answer(Protocol.SC_PET_ADVENTURE_REWARD_ACK)]
    private void sc_pet_adventure_reward_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            msg.GetBool();
            TellAdventure(EAdventure.Rewarded, msg.GetInt());
        }
    }

    [Answer(Protocol.SC_PET_ADVENTURE_MILEAGE_REWARD_ACK)]
    private void sc_pet_adventure_mileage_reward_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            AdventureAnswered.Raise((EAdventure.MileageRewarded, 0));
        }
    }

    [Answer(Protocol.SC_PET_ADVENTURE_FORCE_COMPLETE_NOTI)]
    private void sc_pet_adventure_force_complete_noti(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            int area = msg.GetInt();
            if (NetData.m_listPetAdventureData.Find(entry => entry.m_nAdvectureIndex == area) is { } adventure)
            {
                adventure.tEndTime = msg.GetLong();
            }
            CountAdventures();
        }
    }

    [Answer(Protocol.SC_PET_ADVENTURE_COMPLETE_ACK)]
    private void sc_pet_adventure_complete_ack(CNetMsg msg) => AdventureAnswered.Raise((EAdventure.Confirmed, msg.Get<CNetData.stPetAdventureData>().m_nRewardGroup));

    [Answer(Protocol.SC_PET_ADVENTURE_RESEND_ACK)]
    private void sc_pet_adventure_resend_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            List<StPetAdventureResendResultData> results = [];
            msg.GetRecords(Resent, results);
            cs_pet_adventure_list_req();
            AdventuresResent.Raise(results);
        }
    }

    private void TellAdventure(EAdventure what, long value)
    {
        AdventureAnswered.Raise((what, value));
        cs_pet_adventure_list_req();
    }

    /// <summary>Counts again when the next pets are back: whoever waits for them hears it then.</summary>
    private void CountAdventures()
    {
        long[] left = [.. NetData.m_listPetAdventureData.Where(static adventure => adventure.tEndTime != 0).Select(static adventure => GameTimer.GetEndRemainTime(adventure.tEndTime))];
        NetData.PetAdventureCoumpleteCount = left.Count(static seconds => seconds <= 0);
        UISignal.SetSignal(UISignal.ESignalType.Tap_PetAdventure, NetData.PetAdventureCoumpleteCount > 0);
        CancelCalls(CountAdventures);
        if (left.Where(static seconds => seconds > 0).DefaultIfEmpty().Min() is > 0 and var next)
        {
            CallAfter(next, CountAdventures);
        }
    }
}
