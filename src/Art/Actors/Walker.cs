/*
 * Drives a character from one of two sources: a steered direction, or the corners of a path found
 * by GoTo. Update picks the direction, with steering first, then eases speed and yaw towards it
 * and moves the CharacterMover. Start must run before Update, because it fetches the mover and the
 * animator.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Moves a survivor on a stage, either by steering or along a navigation path.</summary>
sealed class Walker : Component, IStart, IUpdate
{
    const float ArrivalDistance = 0.15f;
    static readonly int MoveSpeed = TextHash.Of("MoveSpeed");

    readonly NavigationPath path = new();
    CharacterMover mover = null!;
    Animator animator = null!;
    Vector3 steered;
    /// <summary>
    /// Index of the next corner to reach; int.MaxValue means that there is no path to follow.
    /// </summary>
    int corner = int.MaxValue;
    float speed;

    public float Speed { get; set; } = HumanGaits.RunSpeed;

    public bool HasArrived => steered == Vector3.Zero && corner >= path.Corners.Count;

    /// <summary>Creates a walking survivor in the active scene.</summary>
    public static Walker Create(World world, Vector3 position, float yaw)
    {
        var survivor = world.Assets.Find<Template>("Characters/survivor")!.Create(position, Angles.FromYaw(yaw));
        survivor.Layer = Layers.Character;
        survivor.AddComponent(
            new CharacterMover
            {
                Center = new Vector3(0, 0.9f, 0),
                Radius = 0.3f,
                Height = 1.8f,
            }
        );
        return survivor.AddComponent<Walker>();
    }

    /// <summary>Keeps moving in this direction; zero stops.</summary>
    public void Steer(Vector3 direction)
    {
        // A nonzero direction also drops the current path, while zero leaves a path in place to be
        // followed.
        steered = direction;
        if (direction != Vector3.Zero)
            corner = int.MaxValue;
    }

    public void GoTo(Vector3 destination)
    {
        World.Navigation.FindPath(Transform.Position, destination, path);
        // Corner 0 is where the walker already stands. A path with fewer than two corners counts
        // as arrived at once.
        corner = 1;
    }

    public void Start()
    {
        mover = GetComponent<CharacterMover>()!;
        animator = GetComponent<Animator>()!;
    }

    public void Update()
    {
        var direction = steered != Vector3.Zero ? steered : AlongPath();
        speed += ((direction == Vector3.Zero ? 0 : Speed) - speed) * DampingFactor(9);
        animator.SetFloat(MoveSpeed, speed / HumanGaits.RunSpeed);
        // The animation speed still eases out above, but the mover is no longer driven.
        if (direction == Vector3.Zero)
            return;
        Transform.Yaw += Angles.Difference(Transform.Yaw, Angles.YawOf(direction)) * DampingFactor(12);
        mover.Walk(direction * speed);
    }

    /// <summary>
    /// Share of the remaining gap to close in this frame, independent of frame rate: rate 9 at 1/60
    /// s gives 1 - e^-0.15, about 0.14.
    /// </summary>
    float DampingFactor(float rate) => 1 - MathF.Exp(-rate * World.Time.Delta);

    Vector3 AlongPath()
    {
        for (; corner < path.Corners.Count; corner++)
        {
            var offset = path.Corners[corner] - Transform.Position;
            // Height is ignored, so a corner above or below the feet can still be reached.
            offset.Y = 0;
            if (offset.Length() > ArrivalDistance)
                return Vector3.Normalize(offset);
        }
        return Vector3.Zero;
    }
}
