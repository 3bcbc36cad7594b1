using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Routines;

/// <summary>All routines of a world, in the order in which they were started.</summary>
sealed class RoutineRunner(World world)
{
    readonly List<Routine> routines = [];

    public void Start(Routine routine)
    {
        routine.Advance(world);
        if (!routine.HasEnded)
            routines.Add(routine);
    }

    /// <summary>Those whose wait is over. One that is started meanwhile has had its first step and waits its turn.</summary>
    public void Run(bool endOfFrame)
    {
        var count = routines.Count;
        for (var i = 0; i < count; i++)
            if (!routines[i].HasEnded && routines[i].WaitsForEndOfFrame == endOfFrame)
                routines[i].Continue(world);
        routines.RemoveAll(static routine => routine.HasEnded);
    }
}
