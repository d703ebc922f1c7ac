using Xunit.Sdk;
using Xunit.v3;

// Tests can't run in parallel, because the whole process shares one scene, as in the game.
[assembly: Parallelization(Mode = ParallelMode.None)]
