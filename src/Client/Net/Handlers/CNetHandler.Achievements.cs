/*
 * Requests achievement lists and rewards, separates season pass records from the others, and
 * passes them on through signals. The tables in CGameTable decide which kind an index belongs to.
 * An achievement of category AT_STOREPOPUP opens a store offer instead of raising the usual reward
 * signal; IsOffered checks it, and NetData.StoreOffers keeps it. A reward answer adds to that
 * list, while the list of completion times rebuilds it, guided by the two flags that went with the
 * request.
 */
namespace Tiv;

/// <summary>Achievements, including those of the season pass.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>True while a reward is being requested; only one at a time.</summary>
    public bool IsRewardPacketSended => IsAsked(Protocol.CS_ACHIEVE_REWARD_REQ);

    public Signal<Achievements> AchievementsListed { get; } = new();
    public Signal<CNetData.CAcheiveData> AchievementChanged { get; } = new();
    public Signal<AchieveReward> AchievementRewarded { get; } = new();

    /// <summary>Raised with the current offers that achievements have unlocked.</summary>
    public Signal<List<CNetData.CAchieveCompleteData>> StoreOffersOpened { get; } = new();

    /// <summary>The same, if the player has asked to see them.</summary>
    public Signal<List<CNetData.CAchieveCompleteData>> StoreOffersWanted { get; } = new();

    /// <summary>
    /// sc_achieve_list_ack sets OfSeasonPass for the pass records it splits off; the handlers for
    /// seasonal achievements and tiers pass false, so the flag stands for the pass and not for the
    /// season.
    /// </summary>
    public readonly record struct Achievements(bool OfSeasonPass, List<CNetData.CAcheiveData> Records);

    /// <param name="Failed">True if the request failed, and windows can send it again.</param>
    public readonly record struct AchieveReward(bool Failed, uint Index, uint Next, long NextCount);

    public void cs_achieve_list_req() => Ask(CS_ACHIEVE_LIST_REQ());
    public void cs_achieve_client_complete_req(uint nAchieveIdx) => Send(CS_ACHIEVE_CLIENT_COMPLETE_REQ(nAchieveIdx));

    /// <param name="onlyNew">True to leave out offers that have been shown before.</param>
    /// <param name="wanted">True if the player has asked for the offers, so that they are shown at once.</param>
    public void cs_achieve_complete_time_list_req(bool onlyNew = false, bool wanted = false) =>
        Ask(CS_ACHIEVE_COMPLETE_TIME_LIST_REQ(), about: (onlyNew, wanted));
    public void cs_season_achieve_list_req() => Ask(CS_SEASON_ACHIEVE_LIST_REQ());
    public void cs_season_tier_list_req() => Ask(CS_SEASON_TIER_LIST_REQ());

    public void cs_achieve_reward_req(uint nAcheiveIdx) => Send(CS_ACHIEVE_REWARD_REQ(nAcheiveIdx));

    [Answer(Protocol.SC_ACHIEVE_LIST_ACK)]
    private void sc_achieve_list_ack(List<CNetData.CAcheiveData> acheives)
    {
        // One answer mixes both kinds, but a signal carries one. A kind without records yields an
        // empty group here, which TellAchievements then drops.
        ILookup<bool, CNetData.CAcheiveData> kinds = acheives.ToLookup(static record => IsOfSeasonPass(record.m_nIdx));
        TellAchievements(ofSeasonPass: true, [.. kinds[true]]);
        TellAchievements(ofSeasonPass: false, [.. kinds[false]]);
    }

    [Answer(Protocol.SC_ACHIEVE_COMPL_LIST_ACK)]
    private void sc_achieve_compl_list_ack(List<uint> indices)
    {
        List<CNetData.CAcheiveData> rewarded = [];
        foreach (uint index in indices)
        {
            // The answer holds bare indices, so a record is made for each and SetReward fills it
            // in before its index is checked against the pass.
            var record = new CNetData.CAcheiveData();
            record.SetReward(index);
            if (!IsOfSeasonPass(record.m_nIdx))
            {
                rewarded.Add(record);
            }
        }
        TellAchievements(ofSeasonPass: false, rewarded);
    }

    [Answer(Protocol.SC_SEASON_ACHIEVE_LIST_ACK)]
    private void sc_season_achieve_list_ack(List<CNetData.CAcheiveData> records) => TellAchievements(ofSeasonPass: false, records);

    [Answer(Protocol.SC_SEASON_TIER_LIST_ACK)]
    private void sc_season_tier_list_ack(List<CNetData.CAcheiveData> records) => TellAchievements(ofSeasonPass: false, records);

    [Answer(Protocol.SC_ACHIEVE_CHANGE_ACK)]
    private void sc_achieve_change_ack(uint unused, CNetData.CAcheiveData record)
    {
        const int Complete = 3;
        bool ofPass = IsOfSeasonPass(record.m_nIdx);
        if (!ofPass && CGameTable.AchievementData.IsKey(record.m_nIdx))
        {
            // the achievement's notice may come after its reward was collected
            Light(record.m_nState == Complete, DotOf(CGameTable.AchievementData.GetValue(record.m_nIdx).CategoryIndex));
        }
        AchievementChanged.Raise(record);
        // Completion alone is enough for ordinary achievements. Those of the pass must also be in
        // AT_SEASONPASS_COMMON, and testing ofPass first keeps other indices from being looked up
        // in the pass table.
        bool isTold = record.m_nState == Complete
            && (!ofPass || CGameTable.SeasonpassAchieve.GetValue(record.m_nIdx).Achieve_Category == EAchieveCategory.AT_SEASONPASS_COMMON);
        Announce(isTold, ofPass ? EPopupMissionType.PMT_SeasonPassAchieve : EPopupMissionType.PMT_Achievement, record.m_nIdx);
    }

    /// <summary>
    /// The ranges rely on the numeric order of EAchieveCategory: a member inserted between two
    /// bounds gets that range's dot without any change here. Categories outside the arms get
    /// ST_None.
    /// </summary>
    private static UISignal.ESignalType DotOf(EAchieveCategory category) => category switch
    {
        >= EAchieveCategory.AT_CHARACTER and <= EAchieveCategory.AT_EVENT => UISignal.ESignalType.Tap_Achieve,
        >= EAchieveCategory.AT_SEASON_BATTLE and <= EAchieveCategory.AT_SEASON_SOCIAL => UISignal.ESignalType.Tab_SeasonAchievement,
        EAchieveCategory.AT_SEASON_TIER => UISignal.ESignalType.Tab_SeasonTier,
        _ => UISignal.ESignalType.ST_None,
    };

    [Answer(Protocol.SC_ACHIEVE_REWARD_ACK)]
    private void sc_achieve_reward_ack(Protocol.ErrorCode result, uint index, uint next, long count, long time)
    {
        bool failed = TellFailure(result);
        // An opened offer ends the handler before AchievementRewarded is raised. A failed request
        // skips this branch even for an offer's achievement, so that windows learn of the failure.
        if (!failed && OpensOffer(index))
        {
            var offer = new CNetData.CAchieveCompleteData { index = index, tCompleteTime = time };
            if (IsOffered(offer)) // another character of the account may have bought it
            {
                NetData.StoreOffers.Add(offer);
                StoreOffersOpened.Raise([offer]);
            }
            return;
        }
        AchievementRewarded.Raise(new AchieveReward(failed, index, next, count));
    }

    [Answer(Protocol.SC_ACHIEVE_COMPLETE_TIME_LIST_ACK)]
    private void sc_achieve_complete_time_list_ack(List<(short Unused, CNetData.CAchieveCompleteData Complete)> completed)
    {
        List<CNetData.CAchieveCompleteData> offers = [];
        bool any = false;
        foreach ((_, CNetData.CAchieveCompleteData complete) in completed)
        {
            if (OpensOffer(complete.index))
            {
                // Set before the offer is checked, so it also counts offers that are sold out or
                // over. This lets the code below tell "none left" from "none ever unlocked".
                any = true;
                if (IsOffered(complete))
                {
                    offers.Add(complete);
                }
            }
        }
        (bool onlyNew, bool wanted) = Asked<(bool, bool)>();
        // Must be filled before StoreOffers is cleared, as it remembers which offers were there.
        // Without onlyNew it stays empty, and every current offer counts as new.
        HashSet<uint> known = onlyNew ? [.. NetData.StoreOffers.Select(static offer => offer.index)] : [];
        NetData.StoreOffers.Clear();
        NetData.StoreOffers.AddRange(offers);
        // With offers 1 and 2 known, an answer of 1, 2 and 3 raises the signal with 3 alone, and
        // an answer of 1 and 2 raises nothing. If offers were unlocked but none is still open, the
        // signal carries an empty list.
        if (any && !(offers.Count > 0 && offers.TrueForAll(offer => known.Contains(offer.index))))
        {
            (wanted ? StoreOffersWanted : StoreOffersOpened).Raise(offers.FindAll(offer => !known.Contains(offer.index)));
        }
    }

    /// <summary>
    /// An offer needs a table row, goods for the current store type, purchases left and time left.
    /// No purchase record counts as 0 bought. Completed at 1000 with a holding time of one hour, it
    /// is open at server time 4599 and over at 4600.
    /// </summary>
    private bool IsOffered(CNetData.CAchieveCompleteData complete) => CGameTable.StorePopupData.GetValue(complete.index) is { } row
        && row.DicStoreDatas.TryGetValue((int)ProjectSetting.MaketType, out CGameTable.SStoreBase? goods)
        && (NetData.m_dicStoreItemCountInfo.GetValueOrDefault(goods.Index)?.nCount ?? 0) < goods.Max_Buy_Count
        && complete.tCompleteTime + (long)row.HoldingTime.TotalSeconds > GameTimer.GetServerTime();

    private void TellAchievements(bool ofSeasonPass, List<CNetData.CAcheiveData> records)
    {
        // Listeners can rely on at least one record, but they are not told when a list came back
        // empty.
        if (records.Count > 0)
        {
            AchievementsListed.Raise(new Achievements(ofSeasonPass, records));
        }
    }

    private static bool IsOfSeasonPass(uint achievement) => CGameTable.SeasonpassAchieve.IsKey(achievement);

    /// <summary>
    /// The pass is ruled out first, so an index found in both tables counts as a pass achievement.
    /// IsKey guards the lookup, and an unknown index simply opens no offer.
    /// </summary>
    private static bool OpensOffer(uint achievement) => !IsOfSeasonPass(achievement) && CGameTable.AchievementData.IsKey(achievement)
        && CGameTable.AchievementData.GetValue(achievement).CategoryIndex == EAchieveCategory.AT_STOREPOPUP;
}
