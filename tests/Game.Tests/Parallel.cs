// The type registry, static data and event bus are process-wide singletons.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
