using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.States;

/// <summary>
/// Switches many elements at once: a whole card goes from locked to unlocked. Those with fewer states stay at their last.
/// </summary>
public class StateGroup : StateElementBase
{
    int state;

    public List<StateElementBase> Elements { get; set; } = [];

    public override int State
    {
        get => state;
        set
        {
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
            var most = 0;
            foreach (var element in Elements)
                if (element.Exists())
                    most = Math.Max(most, element.MaxState);
            return most;
        }
    }

    public override string StateName => Elements.Count > 0 ? Elements[0].StateName : "";

    /// <summary>Each element goes over to the state of that name if it has one. The group keeps its number.</summary>
    public override void SetState(string name) => Each(element => element.SetState(name));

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

/// <summary>Lays things out anew for screens that are much wider than high: state 0 is theirs, 1 is for all others.</summary>
public sealed class StateGroupIphoneX : StateGroup, IStart
{
    const float LongScreen = 1.8f;

    bool isInited;

    public void Start()
    {
        if (!isInited)
            InitState();
    }

    public void InitState()
    {
        var size = World.Screen.Size;
        State = size.X / size.Y > LongScreen ? 0 : 1;
        isInited = true;
    }
}
