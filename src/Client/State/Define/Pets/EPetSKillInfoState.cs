/*
 * Numbers the parts of a pet skill's description: rate, cooldown and two effects.
 */
namespace Tiv;

internal enum EPetSKillInfoState
{
    ESKILLRATE,
    ESKILLCOOLTIME,
    ESKILLEFFECT_FIRST,
    ESKILLEFFECT_NEXT,
    ESKILLEFFECT_MAX,
}
