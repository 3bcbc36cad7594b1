/*
 * Drives a list of state elements as if they were one, and may itself be an element of another
 * group. Writing State pushes one index to the elements, while the calls by name or explicit index
 * are forwarded and leave the group's index alone. Destroyed elements are skipped throughout.
 */
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.States;

/// <summary>Sets the state of many elements at once. Elements with fewer states stay at their last one.</summary>
public class StateGroup : StateElementBase
{
    int state;

    public List<StateElementBase> Elements { get; set; } = [];

    public override int State
    {
        get => state;
        set
        {
            // The range comes from the element with the most states. With maximum indexes 1 and 3,
            // writing 5 gives 3 for the group, and the first element clamps that to 1.
            value = Math.Clamp(value, 0, MaxState);
            foreach (var element in Elements)
                if (element.Exists())
                    element.State = value;
            state = value;
        }
    }

    public override int MaxState
    {
        get
        {
            var max = 0;
            foreach (var element in Elements)
                if (element.Exists())
                    max = Math.Max(max, element.MaxState);
            return max;
        }
    }

    public override string StateName => Elements.Count > 0 ? Elements[0].StateName : "";

    /// <summary>Forwards the name to each element; the group's own index is unchanged.</summary>
    public override void SetState(string name) => Each(element => element.SetState(name));

    /// <summary>
    /// The group has no names of its own, so no name maps to an index.
    /// </summary>
    public override int GetStateIndex(string name) => -1;

    public override void ApplyStateToTarget(int index) => Each(element => element.ApplyStateToTarget(index));

    public override void ApplyStateToTarget(string name) => Each(element => element.ApplyStateToTarget(name));

    public override void TakeTargetToState(int index) => Each(element => element.TakeTargetToState(index));

    public override void TakeTargetToState(string name) => Each(element => element.TakeTargetToState(name));

    void Each(Action<StateElementBase> act)
    {
        foreach (var element in Elements)
            if (element.Exists())
                act(element);
    }
}
