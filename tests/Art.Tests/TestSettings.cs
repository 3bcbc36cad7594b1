using Xunit.Sdk;
using Xunit.v3;

// A process holds one running game at a time.
[assembly: Parallelization(Mode = ParallelMode.None)]
