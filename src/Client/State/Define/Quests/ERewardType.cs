/*
 * Kinds of reward, numbered up to ITEM (100) as in EPropertType, which has no TITLE (200).
 */
namespace Tiv;

internal enum ERewardType
{
    NONE,
    GOLD,
    DIA,
    HONOR_COIN,
    GUILD_COIN,
    MILEAGE,
    NORMAL_SOUL,
    NATURE_SOUL,
    GUILDRACE_COIN = 12,
    RT_TIV_PASS_POINT = 97,
    GUILD_EXP,
    EXP,
    ITEM,
    TITLE = 200,
}
