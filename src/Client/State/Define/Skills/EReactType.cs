/*
 * How a target reacts to a hit; 0 means that it doesn't.
 */
namespace Tiv;

internal enum EReactType
{
    RT_NONE,
    RT_KNOCK_BACK,
    RT_KNOCK_DOWN,
    RT_KNOCK_HIT,
}
