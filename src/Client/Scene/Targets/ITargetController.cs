using Emberhold.Client.Scene.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Targets;

/// <summary>A scene component that represents a location object.</summary>
public interface ILocationObjectTargetController
{
    ILocationObject? LocationObject { get; }
}

/// <summary>Something the player can target. It must be on the same object as its <see cref="Collider"/>.</summary>
public interface ITargetController : ILocationObjectTargetController
{
    /// <summary>Raised on disposal, so that target finders drop it.</summary>
    event Action<ITargetController>? OnDestroyObject;

    /// <summary>Whether the player may act on it now. Read every frame while it is in range.</summary>
    bool CheckUse { get; }

    /// <summary>True if acting on it would succeed, such as with the right tool. Ready targets are preferred.</summary>
    bool IsReady => true;

    /// <summary>Scale of the target ring.</summary>
    float Radius { get; }

    /// <summary>The kind of target, such as "resource".</summary>
    string ControllerTag { get; }

    /// <summary>The point that the ring follows.</summary>
    Transform Transform { get; }

    bool IsInitialized { get; }

    Collider Collider { get; }
}

public interface IUseTargetController : ITargetController;

public interface IEnemyTargetController : ITargetController
{
    CharacterController Controller { get; }
}
