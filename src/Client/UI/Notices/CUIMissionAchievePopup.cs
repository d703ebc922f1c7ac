/*
 * Turns a mission type and a table index into a title and a line of text, then announces them
 * through the base class. Texts picks the table by type and returns null if the index isn't in it.
 * SetCompleteText chooses one of two pictures to match and passes the texts to Announce, which
 * also opens the notice.
 */
namespace Tiv;

/// <summary>Announces that a mission, an achievement or a quest is done.</summary>
[Window(UI_UID.MissionAchievePopup, "UI/RewardPopup_Mission_Achieve", Layer.EdgeNotice)]
internal sealed class CUIMissionAchievePopup : CUIBanner
{
    [Widget] private Picture m_MissionImage = null!;
    [Widget] private Picture m_AchievementImage = null!;

    /// <summary>Key of the title, and the text that says what was done. Null if the table doesn't contain it.</summary>
    public static (string Title, string Info)? Texts(EPopupMissionType type, uint idx) => type switch
    {
        EPopupMissionType.PMT_Mission when CGameTable.MissionData.IsKey(idx) =>
            ("MissionCompletePopup",
                Counted(CGameTable.MissionData.GetValue(idx).TitleText, CGameTable.MissionData.GetValue(idx).ContentsCount)),
        EPopupMissionType.PMT_Mission when CGameTable.SeasonDungeonMissionData.IsKey(idx) =>
            ("MissionCompletePopup",
                Counted(CGameTable.SeasonDungeonMissionData.GetValue(idx).TitleText,
                    CGameTable.SeasonDungeonMissionData.GetValue(idx).ContentsCount)),
        EPopupMissionType.PMT_GuildMission when CGameTable.GuildMissionData.IsKey(idx) =>
            ("GuildMissionCompletePopup",
                Counted(CGameTable.GuildMissionData.GetValue(idx).Title, CGameTable.GuildMissionData.GetValue(idx).TargetCount)),
        EPopupMissionType.PMT_Achievement when CGameTable.AchievementData.IsKey(idx) =>
            ("AchieveCompletePopup",
                Stepped(CGameTable.AchievementData.GetValue(idx).InfoText, CGameTable.AchievementData.GetValue(idx).Achieve_Step_Client)),
        EPopupMissionType.PMT_SubQuest when CGameTable.QuestData.IsKey(idx) =>
            ("QuestCompletePopup", CGameTable.QuestData.GetValue(idx).Mission_Title),
        EPopupMissionType.PMT_SeasonPassAchieve when CGameTable.SeasonpassAchieve.IsKey(idx) =>
            ("SeasonpassCompletePopup",
                Stepped(CGameTable.SeasonpassAchieve.GetValue(idx).Achieve_name, CGameTable.SeasonpassAchieve.GetValue(idx).Achieve_Step)),
        EPopupMissionType.PMT_SeasonPassMission when CGameTable.SeasonpassMission.IsKey(idx) =>
            ("SeasonpassMissionCompletePopup",
                Counted(CGameTable.SeasonpassMission.GetValue(idx).Name, CGameTable.SeasonpassMission.GetValue(idx).Contents_count)),
        EPopupMissionType.PMT_DiceMission when CGameTable.DiceMission.IsKey(idx) =>
            ("DiceGameMissionCompletePopup", CGameTable.DiceMission.GetValue(idx).MissionNameKey),
        _ => null,
    };

    /// <summary>
    /// An unknown type or index still opens the notice, but with empty texts and neither picture.
    /// </summary>
    public void SetCompleteText(EPopupMissionType type, uint idx)
    {
        (string Title, string Info)? texts = Texts(type, idx);
        // Other types, such as sub-quests and dice missions, get the achievement picture.
        bool mission = type is EPopupMissionType.PMT_Mission or EPopupMissionType.PMT_GuildMission
            or EPopupMissionType.PMT_SeasonPassMission;
        m_MissionImage.Node.ActiveSelf = texts != null && mission;
        m_AchievementImage.Node.ActiveSelf = texts != null && !mission;
        // The title is still a key here and is looked up in LocalName; the info is already
        // finished text and is shown as it stands.
        Announce(texts == null ? "" : CGameTable.LocalName.GetValue(texts.Value.Title), texts?.Info ?? "");
    }

    /// <summary>
    /// The goal stands on both sides because the mission is done: a count of 10 gives "name
    /// (10/10)". The name is used as given, without a lookup.
    /// </summary>
    private static string Counted(string name, long count)
    {
        string amount = StringHelper.GroupSeparator(count);
        return $"{name} ({amount}/{amount})";
    }

    /// <summary>
    /// Unlike Counted, this takes a localization key, which is resolved before it is put into the
    /// sentence with the step.
    /// </summary>
    private static string Stepped(string key, int step) => CLocalization.Format("Text_AchieveStep", CLocalization.GetValue(key), step);
}
