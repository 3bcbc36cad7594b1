using System.Diagnostics.CodeAnalysis;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Triggers;

/// <summary>Makes a part of a decor template a use target. Its tag is also the id of its location object.</summary>
public class UseObject : SceneObjectController, IUseTargetController, ILocationPart
{
    public required string ControllerTag { get; init; }

    public float Radius { get; init; } = 0.7f;

    public required Collider Collider { get; init; }

    public virtual bool CheckUse => true;

    public virtual void Init(LocationController location)
    {
        Bind(location, new SimpleLocationObject(ControllerTag));
        UntilDisposed.Provide(LocationObject, PropertyKeys.Position, () => Transform.Position);
        UntilDisposed.Provide(LocationObject, PropertyKeys.Bounds, () => Collider.Bounds);
    }
}

/// <summary>The keypad of the code-locked location that it stands in. It can be used while the location is locked.</summary>
public sealed class BunkerComputerController : UseObject
{
    [SetsRequiredMembers]
    public BunkerComputerController(Collider collider) => (ControllerTag, Collider) = ("bunker_computer", collider);

    public CodeLocation CodeLocation { get; private set; } = null!;

    /// <summary>Optional, like the lamp and the sparks: the scene may drive them, the keypad does not.</summary>
    public SceneObject? ScreenBlocker { get; init; }

    public SceneObject? Lamp { get; init; }

    public Particles? TerminalSfx { get; init; }

    public override bool CheckUse => IsInitialized && !CodeLocation.CheckUnlocked();

    public override void Init(LocationController location)
    {
        var movement = location.BattleContext.Player.GlobalMapMovement;
        var place = movement.GlobalMapDescription.FindPlace(location.LocationModel.Id);
        CodeLocation = movement.CodeLocationsCollection[place.CodeLocation];
        base.Init(location);
        var computer = (SimpleLocationObject)LocationObject;
        computer.SetAsPrimitiveProperty("unlocked", CodeLocation.CheckUnlocked());
        computer.SetProperty("code_location", CodeLocation);
    }
}
