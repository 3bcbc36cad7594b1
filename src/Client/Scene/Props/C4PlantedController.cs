using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Common.Sounds;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Props;

/// <summary>A pooled blasting charge on a wall. Its model hangs in front of the origin, towards -z.</summary>
public sealed class C4PlantedController : PoolItemController
{
    public const string PoolKey = "c4_planted";

    ISoundUnit? fuse;

    public required SceneObject ModelGo { get; init; }

    /// <summary>Hangs the charge on the face of the wall that its owner stands at, and lights the fuse.</summary>
    /// <param name="ownerRotation">Euler angles in degrees.</param>
    public void Init(GameManager manager, Vector3 position, float wallAngle, Vector3 ownerRotation)
    {
        ModelGo.Active = true;
        var facesWallForward = Math.Abs(Angles.Difference(wallAngle, ownerRotation.Y)) <= 90;
        Transform.SetWorldPose(position, Angles.FromYaw(facesWallForward ? wallAngle : wallAngle + 180));
        fuse = manager.SoundManager?.PlaySound("sounds_weapons_c4_timer", Transform);
    }

    /// <summary>Hides the charge and stops the sound of its fuse.</summary>
    public override void Prepare()
    {
        ModelGo.Active = false;
        fuse?.Stop(fadeTime: 0);
        fuse = null;
    }
}
