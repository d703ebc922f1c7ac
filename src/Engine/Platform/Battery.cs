/*
 * Asks SDL for the power state at each read and passes on its percentage only in the three states
 * that imply a battery; a full battery on mains power counts as not charging.
 */
using SDL;

namespace Tiv.Engine;

/// <summary>The state of the computer's battery.</summary>
/// <param name="Percent">-1 if there is no battery.</param>
public readonly record struct Battery(int Percent, bool Charging)
{
    public static unsafe Battery Present
    {
        get
        {
            int percent;
            SDL_PowerState state = SDL3.SDL_GetPowerInfo(null, &percent);
            return state is SDL_PowerState.SDL_POWERSTATE_ON_BATTERY
                or SDL_PowerState.SDL_POWERSTATE_CHARGING
                or SDL_PowerState.SDL_POWERSTATE_CHARGED
                ? new Battery(percent, state == SDL_PowerState.SDL_POWERSTATE_CHARGING)
                : new Battery(-1, false);
        }
    }
}
