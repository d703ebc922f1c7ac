using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The names of titles, whether the player owns them, and how they are earned.</summary>
internal static class TitleHelper
{
    private static CNetData Data => CNetData.s_Instance;

    public enum ETitleState { TITLE_STATE_ALL, TITLE_STATE_EQUIPED, TITLE_STATE_EQUIP_ABLE, TITLE_STATE_NOT_HAVE }

    public static IEnumerable<CGameTable.STitle> GetAllTitleData => CGameTable.TitleData.GetKeyList().Select(CGameTable.TitleData.GetValue);

    public static bool HasTitle(uint title) => Data.TitleData.m_dicTitle.ContainsKey(title);
    public static bool IsEquiped(uint title) => Data.m_MyPlayer.m_nTitleIdx == title;

    public static ETitleState GetTitleState(uint title) =>
        !HasTitle(title) ? ETitleState.TITLE_STATE_NOT_HAVE
        : IsEquiped(title) ? ETitleState.TITLE_STATE_EQUIPED
        : ETitleState.TITLE_STATE_EQUIP_ABLE;

    public static string TitleStateToString(ETitleState state) => state switch
    {
        ETitleState.TITLE_STATE_EQUIPED => $"<color=#32a8ff>{GetValue(state)}</color>",
        ETitleState.TITLE_STATE_EQUIP_ABLE => $"<color=#4dd2b9>{GetValue(state)}</color>",
        ETitleState.TITLE_STATE_NOT_HAVE => $"<color=#ffa200>{GetValue(state)}</color>",
        _ => GetValue(state),
    };

    /// <summary>The name in the colour of the title's grade; empty if the title doesn't exist.</summary>
    public static string GetTitleNameWithColor(uint title)
    {
        if (!CGameTable.TitleData.IsKey(title))
        {
            return "";
        }
        CGameTable.STitle row = CGameTable.TitleData.GetValue(title);
        return $"<color=#{CGameUtility.GetItemGradeNameColorByGrade(row.Grade)}>{row.Name}</color>";
    }

    /// <summary>How the title is earned.</summary>
    public static string GetTitlePathString(in CGameTable.STitle title)
    {
        if (title.Get_Link_Desc.Length > 0)
        {
            return title.Get_Link_Desc;
        }
        (string way, string what) = title.Get_Type switch
        {
            ETitleGetType.TGT_ACHIEVEMENT => (GetValue("Text_Achieve"), Achievement(title.Get_Link_ID)),
            ETitleGetType.TGT_QUEST => (GetValue("IT_QUEST"), Quest(title.Get_Link_ID)),
            _ => ("", ""),
        };
        return Format("Text_Pair", way, what);
    }

    /// <summary>The effects of all titles that the player owns.</summary>
    public static List<uint> GetTitleCollect_EffectList() => [.. Data.TitleData.m_dicTitle.Keys.SelectMany(EffectsOf)];

    public static IEnumerable<CGameTable.SEffectData> GetTitleEffectDatas(uint title) => CGameUtility.EffectRows(EffectsOf(title));

    /// <summary>The next reward for collecting titles; the last one if the player has them all, 0 if there are none.</summary>
    public static uint GetCurrentTitleRegisterKey(int owned)
    {
        uint[] steps = [.. CGameTable.TitleRegisterData.GetKeyList()];
        return steps.FirstOrDefault(step => CGameTable.TitleRegisterData.GetValue(step).TitleRegister_Count > owned, steps.LastOrDefault());
    }

    /// <summary>Shows a banner when the player has earned a title.</summary>
    public static void Announce(uint title)
    {
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.Tell<CUICompletePopup>(NewsKind.Banner,
                notice => notice.SetCompleteText(Format("msg_title_got", GetTitleNameWithColor(title)), Options(title)));
        }
    }

    /// <summary>The effects of a title, one on each line.</summary>
    public static string Options(uint title) =>
        string.Join('\n', GetTitleEffectDatas(title).Select(static effect => effect.GetEffectDisc()));

    private static IEnumerable<uint> EffectsOf(uint title) =>
        CGameTable.TitleEffectData.TryGet(title, out var row) ? row.List_Title_Effect ?? [] : [];

    private static string Achievement(uint index)
    {
        if (!CGameTable.AchievementData.TryGet(index, out var row))
        {
            return "";
        }
        return row.Achieve_Step_Client >= 2
            ? Format("Text_AchieveStep", GetValue(row.InfoText), row.Achieve_Step_Client)
            : GetValue(row.InfoText);
    }

    private static string Quest(uint index)
    {
        if (!CGameTable.QuestData.TryGet(index, out var row))
        {
            return "";
        }
        return $"({row.Main_Category}-{row.Sub_Category}) {row.Sub_Category_Name}";
    }
}
