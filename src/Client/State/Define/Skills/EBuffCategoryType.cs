/*
 * Sources of buffs; 8 is left out, so BCT_MAX (17) is one above the highest value but not the
 * count, which is 16.
 */
namespace Tiv;

internal enum EBuffCategoryType
{
    BCT_NORMAL,
    BCT_GUILD,
    BCT_PREMIUM,
    BCT_DOMAIN,
    BCT_TITLE,
    BCT_RANK,
    BCT_QUEST,
    BCT_PET,
    BCT_BANK = 9,
    BCT_GUILD_CASTLE,
    BCT_MAP,
    BCT_MONSTER,
    BCT_EQUIP,
    BCT_GRADE_CHECK,
    BCT_SERVER_EVENT,
    BC_PREMIUM_BUFF,
    BCT_MAX,
}
