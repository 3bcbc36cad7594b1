namespace Emberhold.Platform.Scenes;

/// <summary>Runs a world's coroutines in start order.</summary>
sealed class RoutineRunner(World world)
{
    readonly List<Routine> routines = [];

    public void Start(Routine routine)
    {
        routine.Advance(world);
        if (!routine.HasEnded)
            routines.Add(routine);
    }

    /// <summary>Resumes the routines that are due. Those started during this pass wait for the next one.</summary>
    public void Run(bool endOfFrame)
    {
        var count = routines.Count;
        for (var i = 0; i < count; i++)
            if (!routines[i].HasEnded && routines[i].WaitsForEndOfFrame == endOfFrame)
                if (routines[i].Owner.IsPaused)
                    routines[i].Postpone(world.Time);
                else
                    routines[i].Continue(world);
        routines.RemoveAll(static routine => routine.HasEnded);
    }
}
