namespace Tiv;

/// <summary>The season pass: each step needs a number of points, and has a free reward and one for buyers of the pass. Rewards are collected in order.</summary>
internal sealed class SeasonPassHelper : Singleton<SeasonPassHelper>
{
    private readonly Queue<uint> m_AutoRequestAchieveQueue = [];
    private OpenRequest? _firstOfAll;
    private uint m_CurrentAchieveIndex_Normal;
    private uint m_CurrentAchieveIndex_Premium;
    private int _season;

    public enum SeasonPassOpenState { Error, Progress, Reward, Closed, End }

    /// <summary>Raised when the points, the steps or the collected rewards have changed.</summary>
    public Signal Changed { get; } = new();

    /// <summary>The steps of the present season in order.</summary>
    public List<CSeasonPassData> Steps { get; } = [];

    public SeasonPassOpenState PassState => (SeasonPassOpenState)Server.m_nTivPassState;
    public bool IsPurchasedPremium => Server.m_bIsPremium;

    /// <summary>The highest step reached, the points collected since then, and the points that the next step needs in all; 0 after the last step.</summary>
    public (int Step, int Point, int NeedPoint) Progress
    {
        get
        {
            int before = 0;
            foreach (CSeasonPassData step in Steps)
            {
                if (Server.m_nTivPassPoint < step.Point)
                {
                    return (step.Step - 1, Server.m_nTivPassPoint - before, step.Point - before);
                }
                before = step.Point;
            }
            return (Steps.Count, 0, 0);
        }
    }

    private static CNetData.CSeasonPassData Server => CNetData.s_Instance.SeasonPass;

    public static CGameTable.SStoreBase? Goods(EStoreBuyType type) =>
        CGameTable.StoreData.m_dicStoreList.Values.SelectMany(static goods => goods).FirstOrDefault(goods => goods.Buy_Type == type);

    /// <summary>True if the pass or its points can't be sold any more, because nothing more can be earned.</summary>
    public static bool IsOver(CGameTable.SStoreBase goods) =>
        goods.Buy_Type is EStoreBuyType.SBT_SEASONPASS or EStoreBuyType.SBT_SEASONPASS_POINT
        && s_Instance.PassState != SeasonPassOpenState.Progress;

    /// <summary>Called before the server tells the progress of the character, so that no message is missed.</summary>
    public static void Begin()
    {
        CNetHandler net = CNetHandler.s_Instance;
        net.SeasonPassChanged.Add(s_Instance.SetSeasonPassServerData);
        net.AchievementsListed.Add(s_Instance.UpdateAchieveDataList);
        net.AchievementChanged.Add(s_Instance.UpdateAchieveData);
        net.AchievementRewarded.Add(s_Instance.SetRewardAchieveData);
    }

    public static void End()
    {
        CNetHandler net = CNetHandler.s_Instance;
        net.SeasonPassChanged.Remove(s_Instance.SetSeasonPassServerData);
        net.AchievementsListed.Remove(s_Instance.UpdateAchieveDataList);
        net.AchievementChanged.Remove(s_Instance.UpdateAchieveData);
        net.AchievementRewarded.Remove(s_Instance.SetRewardAchieveData);
    }

    public static void InitSeasonPassHelper()
    {
        CNetHandler.s_Instance.cs_player_tiv_pass_info_req();
        CNetHandler.s_Instance.cs_achieve_list_req();
    }

    public EQuestState GetAchieveState(uint achievement)
    {
        if (!CGameTable.SeasonpassAchieve.TryGet(achievement, out var row))
        {
            return EQuestState.QS_NONE;
        }
        bool premium = row.Achieve_Category == EAchieveCategory.AT_SEASONPASS_SPECIAL;
        uint current = premium ? m_CurrentAchieveIndex_Premium : m_CurrentAchieveIndex_Normal;
        return premium && !IsPurchasedPremium ? EQuestState.QS_NONE
            : current == 0 || row.Achieve_Step < CGameTable.SeasonpassAchieve.GetValue(current).Achieve_Step ? EQuestState.QS_DONE
            : Server.m_nTivPassPoint >= row.Required_Point ? EQuestState.QS_COMPLETE : EQuestState.QS_ING;
    }

    /// <summary>True if this reward is the next one of its track.</summary>
    public bool IsCurrent(uint achievement) =>
        achievement != 0 && (achievement == m_CurrentAchieveIndex_Normal || achievement == m_CurrentAchieveIndex_Premium);

    public bool GetReceiveAllButtonState() =>
        GetAchieveState(m_CurrentAchieveIndex_Normal) == EQuestState.QS_COMPLETE
        || GetAchieveState(m_CurrentAchieveIndex_Premium) == EQuestState.QS_COMPLETE;

    public void SendRewardRequest(uint achievement)
    {
        if (m_AutoRequestAchieveQueue.Count > 0 || GetAchieveState(achievement) != EQuestState.QS_COMPLETE)
        {
            return;
        }
        if (IsCurrent(achievement))
        {
            CNetHandler.s_Instance.cs_achieve_reward_req(achievement);
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_TivPass_cant_get_reward"));
        }
    }

    /// <summary>Requests all rewards that the points have reached, one after another.</summary>
    public void ReceiveAllReward()
    {
        if (m_AutoRequestAchieveQueue.Count > 0)
        {
            return;
        }
        foreach (CSeasonPassData step in Steps)
        {
            foreach (uint achievement in (uint[])[step.Normal.Achieve_id, step.Premium.Achieve_id])
            {
                if (GetAchieveState(achievement) == EQuestState.QS_COMPLETE)
                {
                    m_AutoRequestAchieveQueue.Enqueue(achievement);
                }
            }
        }
        _firstOfAll = null;
        AskNext();
    }

    /// <summary>Buys the points that are missing for the next step.</summary>
    public void BuySeasonPassPoint()
    {
        if (PassState == SeasonPassOpenState.Progress && Goods(EStoreBuyType.SBT_SEASONPASS_POINT) is { } goods)
        {
            string question = CLocalization.GetValue("Text_Tivpass_stagepurchase");
            CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)goods.Use_Money_Type, goods.Use_Money_Amount, answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    CNetHandler.s_Instance.cs_store_buy_req(goods.Index, 1);
                }
            }, checkCost: true);
        }
    }

    private void SetSeasonPassServerData(CNetData.CSeasonPassData server)
    {
        if (_season != server.m_nTivPassSeasonIndex)
        {
            if (_season != 0)
            {
                // these were steps of the previous season
                m_CurrentAchieveIndex_Normal = 0;
                m_CurrentAchieveIndex_Premium = 0;
                m_AutoRequestAchieveQueue.Clear();
                CNetHandler.s_Instance.cs_achieve_list_req();
            }
            _season = server.m_nTivPassSeasonIndex;
            Steps.Clear();
            Steps.AddRange(CGameTable.SeasonpassAchieve.DicContainer.Values
                .Where(row => row.Seasonpass_GroupID == _season)
                .GroupBy(static row => row.Achieve_Step)
                .OrderBy(static step => step.Key)
                .Select(static step =>
                    new CSeasonPassData(step.Key, step.First().Required_Point, step.First().Special_Flag,
                        step.FirstOrDefault(static row => row.Achieve_Category == EAchieveCategory.AT_SEASONPASS_COMMON),
                        step.FirstOrDefault(static row => row.Achieve_Category == EAchieveCategory.AT_SEASONPASS_SPECIAL))));
        }
        Changed.Raise();
    }

    /// <summary>The server names the next reward of each track. It sends them again after a lost line, when an answer may be missing.</summary>
    private void UpdateAchieveDataList(CNetHandler.Achievements listed)
    {
        if (!listed.OfSeasonPass)
        {
            return;
        }
        (m_CurrentAchieveIndex_Normal, m_CurrentAchieveIndex_Premium) = (0, 0);
        if (!CNetHandler.s_Instance.IsRewardPacketSended)
        {
            m_AutoRequestAchieveQueue.Clear(); // no request is under way whose answer would continue the queue
        }
        listed.Records.ForEach(UpdateAchieveData);
    }

    private void UpdateAchieveData(CNetData.CAcheiveData record)
    {
        if (!CGameTable.SeasonpassAchieve.IsKey(record.m_nIdx))
        {
            return;
        }
        if (CGameTable.SeasonpassAchieve.GetValue(record.m_nIdx).Achieve_Category == EAchieveCategory.AT_SEASONPASS_SPECIAL)
        {
            m_CurrentAchieveIndex_Premium = m_CurrentAchieveIndex_Premium == 0 ? record.m_nIdx : m_CurrentAchieveIndex_Premium;
        }
        else
        {
            m_CurrentAchieveIndex_Normal = m_CurrentAchieveIndex_Normal == 0 ? record.m_nIdx : m_CurrentAchieveIndex_Normal;
        }
        Changed.Raise();
    }

    private void SetRewardAchieveData(CNetHandler.AchieveReward reward)
    {
        if (reward.Failed)
        {
            m_AutoRequestAchieveQueue.Clear(); // the refusal may not name a reward
            return;
        }
        if (!CGameTable.SeasonpassAchieve.IsKey(reward.Index))
        {
            return;
        }
        if (reward.Index == m_CurrentAchieveIndex_Premium)
        {
            m_CurrentAchieveIndex_Premium = reward.Next;
        }
        else if (reward.Index == m_CurrentAchieveIndex_Normal)
        {
            m_CurrentAchieveIndex_Normal = reward.Next;
        }
        Changed.Raise();
        AskNext();
    }

    private void AskNext()
    {
        if (m_AutoRequestAchieveQueue.TryDequeue(out uint next))
        {
            CNetHandler.s_Instance.WatchNext(ref _firstOfAll, () => CNetHandler.s_Instance.cs_achieve_reward_req(next));
        }
    }
}

/// <summary>A step of the season pass. A track without a reward has an empty row.</summary>
internal sealed class CSeasonPassData(int step, int point, bool special,
    CGameTable.SSeasonpassAchieve normal, CGameTable.SSeasonpassAchieve premium)
    : CBaseScrollItem
{
    public int Step => step;

    /// <summary>The total of points at which this step is reached.</summary>
    public int Point => point;
    public bool IsSpecial => special;
    public CGameTable.SSeasonpassAchieve Normal => normal;
    public CGameTable.SSeasonpassAchieve Premium => premium;
}
