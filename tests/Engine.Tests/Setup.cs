using Xunit.Sdk;
using Xunit.v3;

// The world is one for the whole process, as in the game.
[assembly: Parallelization(Mode = ParallelMode.None)]
