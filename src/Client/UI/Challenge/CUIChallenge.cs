namespace Tiv;

/// <summary>The player's goals, a tab for each kind.</summary>
[Window(UI_UID.Challenge, "UI/QuestWindow", Layer.Full, Button = "Btn_Quest", Content = [ContentDefine.CONTENT_QUEST])]
internal sealed class CUIChallenge : CUIGroupWindow
{
    public enum ETap
    {
        QuestMain = 1,
        QuestSub,
        MissionMain,
        AchieveMain,
        GuildMain,
        EventMain,
        Season,
    }
}
