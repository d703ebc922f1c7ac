/*
 * Runs the roulette's steps by hand and checks where its light stops and which callbacks it
 * raises.
 */
using System.Collections;

namespace Tiv;

public sealed class ComposeRouletteTests
{
    [Fact]
    public void TheLightRestsOnWhatCameOut()
    {
        for (int seed = 0; seed < 60; seed++)
        {
            int goal = seed % 8;
            int last = -1;
            int better = 0;
            bool ended = false;
            IEnumerator run = new ComposeRoulette(new Random(seed))
                .Run(goal, 8, seed % 2 == 0 ? () => better++ : null, at => last = at, () => ended = true);
            int moves = 0;
            // The limit of 200 steps turns a run that never ends into a failure. Even seeds pass a
            // callback for better results, which must come exactly once.
            while (run.MoveNext() && moves < 200)
            {
                moves++;
            }
            Assert.Equal((goal, true, seed % 2 == 0 ? 1 : 0), (last, ended, better));
        }
    }
}
