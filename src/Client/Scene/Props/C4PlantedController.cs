using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.App.Pools;
using Emberhold.Client.Scene.Effects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Props;

/// <summary>A pooled blasting charge on a wall.</summary>
public sealed class C4PlantedController : PoolItemController
{
    public const string PoolKey = "c4_planted";

    GameManager manager = null!;

    public required SceneObject ModelGo { get; init; }

    public required SfxInstanceController Sfx { get; init; }

    /// <summary>Lays the charge flat on the face of the wall that its owner stands at, and starts the ticking.</summary>
    /// <param name="ownerRotation">Euler angles in degrees.</param>
    public void Init(GameManager gameManager, Vector3 position, float wallAngle, Vector3 ownerRotation)
    {
        manager = gameManager;
        ModelGo.Active = true;
        var facesWallForward = Math.Abs(Angles.Difference(wallAngle, ownerRotation.Y)) <= 90;
        Transform.SetWorldPose(position, Angles.ToRotation(90, facesWallForward ? wallAngle + 180 : wallAngle, 0));
        manager.SoundManager?.PlaySound("sounds_weapons_c4_timer", Transform);
    }

    /// <summary>Explodes.</summary>
    public void Play()
    {
        Sfx.Play();
        ModelGo.Active = false;
        manager.SoundManager?.PlaySound("sounds_weapons_c4_impact", Transform);
    }

    public override void Prepare() => ModelGo.Active = false;
}
