/*
 * Takes new totals, works out what was gained, and passes the gains on. SetReward goes through the
 * totals, and UpdateReward stores each one, writes the chat line and returns the gain. Gains above
 * 0 raise Gained; those of experience and gold are also summed for the performance display.
 */
using static Tiv.EPropertType;
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>Takes over the character's new totals. Gains are written into the chat and announced to windows.</summary>
internal sealed partial class CNetHandler
{
    public Signal<(ExpMoneyAddType Reason, EPropertType Type, long Gain)> Gained { get; } = new();

    internal void SetReward(ExpMoneyAddType reason, IReadOnlyList<(EPropertType Type, long Total)> totals)
    {
        (long exp, long gold) = (0, 0);
        foreach ((EPropertType type, long total) in totals)
        {
            long gain = UpdateReward(type, total, reason);
            if (gain > 0)
            {
                exp += type == EXP ? gain : 0;
                gold += type == GOLD ? gain : 0;
                Gained.Raise((reason, type, gain));
            }
        }
        // Only gains from killed monsters count for the performance display. Present may be null,
        // and then the sums are dropped.
        if (reason == ExpMoneyAddType.ET_MONSTER_DEAD && exp + gold > 0)
        {
            CPerformanceChecker.Present?.UpdateMyPlayerExpGold(exp, gold);
        }
    }

    private long UpdateReward(EPropertType type, long total, ExpMoneyAddType reason)
    {
        // The ranges rely on the order of the enum's values: a type inserted between the bounds is
        // accepted automatically. Others are not stored and give 0.
        if (type is not ((>= GOLD and <= NATURE_SOUL) or (>= ADVENTURE_MILEAGE and <= SEASON_COIN) or REDGEM or EXP))
        {
            return 0;
        }
        // The value is the new total, not an addition. A loss counts as a gain of 0, so spending
        // is stored but not announced.
        long gain = Math.Max(0, NetData.m_PropertyData.UpdateProperty(type, total, add: false));
        if (type == DIA)
        {
            UISignal.SetSignal(Btn_DiaWithDraw, reason == ExpMoneyAddType.ET_CASH_WITHDRAW || total < 0);
        }
        // ET_SVR keeps a gain out of the chat, but SetReward still raises Gained for it. The same
        // goes for types whose text key is empty.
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
}
