using System.Collections;

namespace Tiv;

/// <summary>Moves a light around, slows it down and stops it at one slot. Sometimes it first runs one step too far or stops one too early.</summary>
internal sealed class ComposeRoulette(Random luck)
{
    private const float m_MinDelay = 0.04f;
    private const float m_MaxDelay = 0.4f;
    private const float m_LastRandomMoveDelay = 0.1f;
    private const float m_SpeedChangePoint = 0.5f;
    private const float m_HighGradeEffectPoint = 0.9f;
    private const int m_MinCycle = 6;
    private const int m_MaxCycle = 8;
    private const int m_BackMovePercent = 10;
    private const int m_FrontMovePercent = 45;
    private const int m_NoMovePercent = 45;

    /// <param name="goal">The slot at which the light stops.</param>
    /// <param name="places">The number of slots.</param>
    /// <param name="best">Called shortly before the end if the result is the best possible one. The light then begins anew.</param>
    public IEnumerator Run(int goal, int places, Action? best, Action<int> show, Action end)
    {
        int correction = GetRandomMovePoint();
        int moves = goal + (places * luck.Next(m_MinCycle, m_MaxCycle + 1)) + correction;
        float slowFrom = MathF.Round(moves * m_SpeedChangePoint);
        int at = 0;
        while (at < moves)
        {
            if (best != null && at >= moves * m_HighGradeEffectPoint)
            {
                best();
                (best, at) = (null, 0);
            }
            float slow = Math.Clamp((at + 1 - slowFrom) / (moves - slowFrom), 0, 1);
            yield return Wait.Seconds(m_MinDelay + ((m_MaxDelay - m_MinDelay) * slow));
            show(++at % places);
        }
        yield return Wait.Seconds(m_MaxDelay);
        if (correction != 0)
        {
            yield return Wait.Seconds(m_LastRandomMoveDelay);
            show(goal);
        }
        end();
    }

    /// <summary>1 lets the light run past the goal, -1 lets it stop before it.</summary>
    private int GetRandomMovePoint() => luck.Next(m_BackMovePercent + m_FrontMovePercent + m_NoMovePercent + 1) switch
    {
        <= m_BackMovePercent => 1,
        <= m_BackMovePercent + m_FrontMovePercent => -1,
        _ => 0,
    };
}
