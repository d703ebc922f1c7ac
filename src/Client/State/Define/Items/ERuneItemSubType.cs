/*
 * Numbers item subtypes in three separate ranges: 119 to 122, 148 to 149 and 157 to 159.
 */
namespace Tiv;

internal enum ERuneItemSubType
{
    ICT_NONE,
    ICT_ATK_RUNE = 119,
    ICT_MATK_RUNE,
    ICT_DEF_RUNE,
    ICT_MDEF_RUNE,
    ICT_DISOLVE_CHARGE = 148,
    ICT_DICE_ADD,
    ICT_JEWEL_RUNE = 157,
    ICT_TIARA_RUNE,
    ICT_TALISMAN_RUNE,
}
