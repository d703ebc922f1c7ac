using static Tiv.EPropertType;
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>
/// The server announces what the character owns now. What that is more than before stands in the chat, floats up after a
/// kill and lies in the reward popup after a quest.
/// </summary>
internal sealed partial class CUIManager
{
    /// <summary>These windows have numbers of their own.</summary>
    private static bool ShowRewardFX => s_Instance.VisibleFullWindow is not (UI_UID.Enchant or UI_UID.Store or UI_UID.LuckyWheelPopup);

    /// <summary>Totals are kept whether or not there is a window to show them.</summary>
    public static void SetReward(ExpMoneyAddType reason, EPropertType type, long total)
    {
        long gain = UpdateReward(type, total, reason);
        if (gain <= 0 || !HasInstance)
        {
            return;
        }
        if (reason == ExpMoneyAddType.ET_QUEST_REWARD)
        {
            s_Instance.GetCreateWindow<CUIRewardPopup>(UI_UID.RewardPopup)?.SetReward(type, gain);
        }
        else if (reason == ExpMoneyAddType.ET_MONSTER_DEAD)
        {
            Float(type, gain);
        }
    }

    public static void SetReward(ExpMoneyAddType reason, IReadOnlyList<CUIRewardPopup.SReward> totals)
    {
        (long exp, long gold) = (0, 0);
        bool killed = reason == ExpMoneyAddType.ET_MONSTER_DEAD;
        foreach (CUIRewardPopup.SReward total in totals)
        {
            long gain = UpdateReward(total.m_ePropertType, total.m_nCount, reason);
            if (gain <= 0 || !killed)
            {
                continue;
            }
            exp += total.m_ePropertType == EXP ? gain : 0;
            gold += total.m_ePropertType == GOLD ? gain : 0;
            if (HasInstance)
            {
                Float(total.m_ePropertType, gain);
            }
        }
        if (exp + gold > 0)
        {
            CPerformanceChecker.Present?.UpdateMyPlayerExpGold(exp, gold);
        }
    }

    private static void Float(EPropertType type, long gain)
    {
        if (COption.OutputExperienceEffect && ShowRewardFX)
        {
            s_Instance.GetCreateWindow<CUIRewardFX>(UI_UID.RewardFX)?.SetReward(type, gain);
        }
    }

    private static long UpdateReward(EPropertType type, long total, ExpMoneyAddType reason)
    {
        if (type is not ((>= GOLD and <= NATURE_SOUL) or (>= ADVENTURE_MILEAGE and <= SEASON_COIN) or REDGEM or EXP))
        {
            return 0;
        }
        long gain = Math.Max(0, CNetData.s_Instance.m_PropertyData.UpdateProperty(type, total, add: false));
        if (type == DIA)
        {
            UISignal.SetSignal(Btn_DiaWithDraw, reason == ExpMoneyAddType.ET_CASH_WITHDRAW || total < 0);
        }
        if (reason != ExpMoneyAddType.ET_SVR && gain > 0 && GainText(type) is { Length: > 0 } text)
        {
            ChattingHelper.SystemChat(type is GOLD or EXP ? CUIChatting.EChatType.CT_SYSTEM_GOLD : CUIChatting.EChatType.CT_SYSTEM_DEFAULT,
                CLocalization.Format(text, StringHelper.GroupSeparator(gain)));
        }
        return gain;
    }

    private static string GainText(EPropertType type) => type switch
    {
        GOLD => "msg_get_gold",
        EXP => "msg_get_exp",
        DIA => "msg_get_dia",
        HONOR_COIN => "msg_get_honor_coin",
        GUILD_COIN => "msg_get_guild_coin",
        MILEAGE => "msg_get_mileage",
        NORMAL_SOUL => "msg_get_soul",
        NATURE_SOUL => "msg_get_recoverysoul",
        WORLD_COIN => "msg_get_world_coin",
        SEASON_COIN => "msg_get_season_coin",
        REDGEM => "msg_get_redgem",
        _ => "",
    };

    private static void ShowQuestReward((uint Quest, CNetData.CQuestData Next) done)
    {
        if (CGameTable.s_QuestData.IsKey(done.Quest))
        {
            s_Instance.GetCreateWindow<CUIRewardPopup>(UI_UID.RewardPopup)?.SetReward(CGameTable.s_QuestData.GetValue(done.Quest).ToRewardPopupStruct());
        }
    }
}
