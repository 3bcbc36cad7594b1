using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Targets;

/// <summary>Makes a plain scene object a use target, and publishes its use point to the model.</summary>
public sealed class UseLocationObjectController : ControllerBase, IUseTargetController
{
    BattleContext context = null!;
    LocationObjectModel? model;

    public event Action<ITargetController>? OnDestroyObject;

    public float UseRadius { get; set; } = 0.7f;

    public Collider UseCollider { get; set; } = null!;

    public Transform UseTransform { get; set; } = null!;

    /// <summary>The user's position, as an offset from <see cref="UseTransform"/> in the object's local space.</summary>
    public Vector3 UsePoint { get; set; }

    public ILocationObject? LocationObject => model;

    public bool IsInitialized => InitedController;

    public bool CheckUse => model!.CheckToSelect(context, context.Player.Character);

    public float Radius => UseRadius;

    public string ControllerTag => model!.LocationObjectId;

    public Collider Collider => UseCollider;

    Transform ITargetController.Transform => UseTransform;

    public void Init(BattleContext battleContext, LocationObjectModel objectModel)
    {
        context = battleContext;
        model = objectModel;
        var usePoint = new ActualProperty<Vector3>(GetUsePoint());
        usePoint.UpdateProperty += GetUsePoint;
        // The model outlives the scene and keeps the last value.
        UntilDisposed.Add(() => usePoint.UpdateProperty -= GetUsePoint);
        model.SetProperty("use_point", usePoint);
        CallInited();
    }

    public override void Dispose()
    {
        if (!InitedController)
            return;
        base.Dispose();
        model = null;
        OnDestroyObject?.Invoke(this);
    }

    Vector3 GetUsePoint() => UseTransform.Position + Transform.DirectionToWorld(UsePoint);
}
