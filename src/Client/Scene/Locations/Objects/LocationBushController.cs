/*
 * Registers characters with a bush model while they stand in the bush's trigger volume, and places
 * the bush in the world. Init has to run first, because the other methods reach the model that it
 * binds. Enter and exit events then keep a set of occupants in step with the characters, and
 * disposal uses that set to release whoever is still inside.
 */
using System.Numerics;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Bushes;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Objects;

public sealed class LocationBushContainer : SceneObjectContainer
{
    /// <summary>Carries the rotation and scale of the placement.</summary>
    public required Transform MeshTransform { get; init; }

    /// <summary>The trigger volume in which characters hide.</summary>
    public required Collider Collider { get; init; }

    public required Material BushMaterial { get; init; }
}

/// <summary>Tells characters when they are inside a bush.</summary>
public sealed class LocationBushController : SceneObjectController, ITriggerReceiver
{
    readonly HashSet<CharacterModel> inBush = [];

    public required LocationBushContainer Container { get; init; }

    public BushObjectModel BushModel => (BushObjectModel)LocationObject;

    public void Init(LocationController location, BushObjectModel model)
    {
        Bind(location, model);
        UntilDisposed.Add(() =>
        {
            foreach (var character in inBush)
                character.RemoveFromBush(model);
            inBush.Clear();
        });
    }

    public void SetPosition(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Transform.Position = position;
        (Container.MeshTransform.Rotation, Container.MeshTransform.LocalScale) = (rotation, scale);
        BushModel.SetPosition(position);
        BushModel.SetBounds(Container.Collider.Bounds);
    }

    public void TriggerEntered(Collider trigger, Collider other)
    {
        // Add returns false for a character already in the set, so a repeated enter event does not
        // append it twice.
        if (IsInitialized && CharacterOf(other) is { IsDead: false } character && inBush.Add(character))
            character.AppendToBush(BushModel);
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        // Has no death check, unlike entering, so a character that died inside is still released.
        if (CharacterOf(other) is { } character && inBush.Remove(character))
            character.RemoveFromBush(BushModel);
    }
}
