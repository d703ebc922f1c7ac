namespace Tiv;

/// <summary>
/// The client's copy of what the servers announced, one file a subject. Answers write it, windows observe it and keep
/// no copy of their own.
/// </summary>
internal sealed partial class CNetData : Component
{
    public static CNetData s_Instance => CNetHandler.s_Instance.NetData;
    public static bool HasInstance => CNetHandler.HasInstance;

    /// <summary>Forgets the session. The list of characters stays: the choice of one is read from it.</summary>
    public void Clear()
    {
        m_ServerList.Clear();
        Clear_SelectPlayer();
        MonarchWar.Clear();
        WorldSiegeWar.Clear();
    }

    /// <summary>Forgets everything of the character that was played last.</summary>
    public void Clear_SelectPlayer()
    {
        COption.InitAlramVibrateAndSound();
        m_PropertyData.Reset();
        m_MyPlayer.Reset();
        Clear_Chat();
        Clear_Char();
        Clear_Guild();
        Clear_Item();
        Clear_Friend();
        m_CompleteQuestData.Clear();
        CQuestManager.Present?.Clear();
        m_BankData.ClearData();
        m_cTowerChallengeClearInfo.Clear();
        CrossWorldBossData.ClearData();
        Clear_Zone();
        Clear_Pet();
        Clear_MonsterCollect();
        m_dicPartyInvite.Clear();
        m_dicGuildRaidState.Clear();
        m_dicProcessingGuildRaidRemainTime.Clear();
        m_listRestoreItem.Clear();
        m_listRestorePet.Clear();
        ClearAllDomainInfo();
        Party.Clear();
        m_listChatEmoticon.Clear();
        m_listReportPlayer.Clear();
        MonsterBuff.m_listMonsterBuffId.Clear();
        UISignal.SignalClear();
        Forces.Clear();
        StyleDungeonData.Clear();
        ClearMercenaryFlag();
        OccupyWar.Clear();
        WorldBoss.Clear();
        Clear_GuildRaceInfo();
    }

    private void Clear_Char()
    {
        m_MyPlayer.Reset();
        ClearRankData();
        ClearSeasonRankData();
        m_ListClassPower.Clear();
        m_dicSkillList.Clear();
        m_dicWantedCountInfo.Clear();
    }

    /// <summary>Runs before the character's guild number falls to 0: only a character that had a guild leaves one behind.</summary>
    public void Clear_Guild()
    {
        if (m_MyPlayer.m_nGuildUID != 0)
        {
            m_GuildMyData = new CGuildMyData();
        }
    }

    private void Clear_Item()
    {
        ClearInventory();
        RuneInventory.Clear();
        m_RegisterItemCount = m_ClearItemCollectCount = 0;
        m_ItemCollectIndices.Clear();
        ClearEmblemData();
    }

    private void Clear_Zone()
    {
        m_dicMapLimitList.Clear();
        SiegeWarDestroyClear();
        SetColosseumRanks(new(), []);
        m_ColosseumResult = false;
        m_colosseumInfo = null;
        ClearDomainInfo();
        ClearDomainResult();
        ClearSiegeWarInfo();
        ClearSiegeWarResult();
        DeathTower_ResetData();
    }
}
