/*
 * Connects the net handler's news to FBAnalytics and AppsFlyerManager. Attach registers the
 * handlers, and from then on the net handler drives everything: created characters, level-ups,
 * accepted quests and rewarded quests. The quest handlers look the quest up in the game table
 * first and report nothing if it isn't there.
 */
namespace Tiv;

/// <summary>Decides which steps of a player's progress are reported, and when.</summary>
internal static class ProgressReports
{
    private const int FirstChapter = 1;

    public static void Attach(CNetHandler net)
    {
        net.CharacterCreated.Add(OnCreated);
        net.LevelUp.Add(static level =>
        {
            FBAnalytics.EventLevelUp(level);
            AppsFlyerManager.EventLevelup(level);
        });
        net.QuestChanged.Add(OnQuest);
        net.QuestRewarded.Add(static reward => OnReward(reward.Quest));
    }

    private static void OnCreated(CharacterAnswer answer)
    {
        // Result 0 alone isn't enough: the new character must already be in CNetData, because its
        // number and class are read from there.
        if (CNetData.s_Instance.FIndMyPlayerByUID(answer.PlayerUID) is { } player && answer.Result == 0)
        {
            FBAnalytics.EventCreateCharacter(player.m_nPlayerUID, player.m_bClass);
            AppsFlyerManager.EventCreateCharacter();
        }
    }

    private static void OnQuest(CNetHandler.QuestNews news)
    {
        if (news.What == CNetHandler.EQuestNews.Accepted && CGameTable.QuestData.TryGet(news.Quest, out var quest))
        {
            FBAnalytics.EventQuestAccept(quest.Main_Category, quest.Sub_Category, quest.Sub_Category_Name);
        }
    }

    private static void OnReward(uint index)
    {
        if (!CGameTable.QuestData.TryGet(index, out var quest))
        {
            return;
        }
        FBAnalytics.EventQuestComplete(quest.Main_Category, quest.Sub_Category, quest.Sub_Category_Name);
        // Only a main quest's first part marks the chapter: rewarding main quest 4-1 also sends
        // NUX_MainQuest_4, rewarding 4-2 doesn't.
        if (quest is { QuestType: EQuestType.QT_MAIN, Sub_Category: FirstChapter })
        {
            FBAnalytics.EventMainQuest(quest.Main_Category);
        }
        AppsFlyerManager.EventQuest(quest.Main_Category, quest.Sub_Category);
    }
}
