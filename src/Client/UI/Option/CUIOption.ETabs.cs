/*
 * Numbers the option pages and the parts inside them; ShowDirectViewTab turns 52 into part 1,
 * because the parts of that page begin at 51.
 */
namespace Tiv;

internal sealed partial class CUIOption
{
    internal enum EOptionTap
    {
        None, Hunting, Target, Environment, Arlam, Output, GameInfo, EventMeeting,
    }

    internal enum ESubTap
    {
        MainTapHunting = 0, EHuntingTap_SubAutoHunting, EHuntingTap_SubTapHuntingControl, EHuntingTap_SubTapHuntingGain,
        MainTapTargt = 50, ETargetTap_SubTargetAttack, ETargetTap_SubSelectTaret,
        MainTapGame = 100, EGameTap_SubAlram, EGameTap_SubOutput,
    }
}
