using System.Collections;
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Actors.Pets;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>The animals in the kennel's pen. Purely visual.</summary>
public sealed class PetEnclosureViewController : Component
{
    readonly List<PetEnclosureViewInstance> animals = [];

    /// <summary>Builds an adult or a young animal, not yet parented.</summary>
    public required Func<bool, PetEnclosureViewInstance> CreateAnimal { get; init; }

    /// <summary>Like the other points, these are children of this object. Animals beyond their number share them.</summary>
    public required IReadOnlyList<Transform> DogsSpawnPoints { get; init; }

    public required IReadOnlyList<Transform> PuppiesSpawnPoints { get; init; }

    public required IReadOnlyList<Transform> PuppiesFoodPoints { get; init; }

    public IReadOnlyList<PetEnclosureViewInstance> Animals => animals;

    /// <summary>Replaces the animals.</summary>
    public void Init(GameManager manager, IEnumerable<PetLook> looks)
    {
        Clear();
        foreach (var group in looks.GroupBy(static look => look.IsYoung))
        foreach (var (look, point) in group.Zip(Deal(group.Key ? PuppiesSpawnPoints : DogsSpawnPoints)))
        {
            var animal = CreateAnimal(look.IsYoung);
            animal.Transform.SetLocalPose(point.LocalPosition, point.LocalRotation);
            animal.Object.SetParent(Object);
            animal.Init(manager, look);
            animals.Add(animal);
        }
    }

    public void Clear()
    {
        animals.ForEach(static animal => animal.Object.Destroy());
        animals.Clear();
    }

    public void FeedPuppies()
    {
        foreach (var (puppy, point) in animals.Where(static animal => animal.Look.IsYoung).Zip(Deal(PuppiesFoodPoints)))
            puppy.FeedPuppy(point);
    }

    /// <summary>Enumerates the points endlessly, from a random one on.</summary>
    static IEnumerable<Transform> Deal(IReadOnlyList<Transform> points)
    {
        for (var i = RandomSource.Cosmetic.Range(0, points.Count); ; i++)
            yield return points[i % points.Count];
    }
}

/// <summary>An animal in the pen. Adults lie, look around and groom; puppies sit, play and run to their food.</summary>
public sealed class PetEnclosureViewInstance : Component
{
    const float RunSpeed = 1.1f;
    const float DegreesPerSecond = 420;

    static readonly int MoveSpeed = TextHash.Of(nameof(MoveSpeed));

    GameManager manager = null!;
    Vector3? playground;
    Transform? foodPoint;
    ISoundUnit? voice;

    public required Animator Animator { get; init; }

    public required SkinnedRenderer Renderer { get; init; }

    public PetLook Look { get; private set; }

    public void Init(GameManager gameManager, PetLook look)
    {
        (manager, Look) = (gameManager, look);
        PetAppearanceSO.Default.Apply(Renderer, look);
        if (IsOn)
            OnEnabled();
    }

    /// <summary>Sends it to a place at the trough as soon as its current action has ended.</summary>
    public void FeedPuppy(Transform point) => foodPoint = point;

    protected override void OnEnabled()
    {
        if (manager is not null)
            StartRoutine(Look.IsYoung ? LiveAsPuppy() : LiveAsDog());
    }

    protected override void OnDisabled()
    {
        voice?.Stop();
        // The routine may end in the middle of a run.
        Animator.SetFloat(MoveSpeed, 0);
    }

    static int Draw(int min, int max) => RandomSource.Cosmetic.Range(min, max + 1);

    IEnumerator LiveAsDog()
    {
        Animator.Play("lie");
        while (true)
            yield return StartRoutine(
                Draw(0, 1) == 1
                    ? Act(Draw(5, 29), "LickStart", Draw(10, 19), "LickEnd", 5)
                    : Act(Draw(5, 29), "Look", 5)
            );
    }

    IEnumerator LiveAsPuppy()
    {
        // Picking up the kennel may have ended the last routine on the way.
        var home = playground ??= Transform.LocalPosition;
        Transform.LocalPosition = home;
        while (true)
        {
            if (foodPoint is { } point)
            {
                foodPoint = null;
                yield return StartRoutine(RunTo(point.LocalPosition, Angles.FromRotation(point.LocalRotation).Y));
                yield return StartRoutine(Act(1, "EatStart", Draw(10, 19), "EatEnd", 1));
                // Back to where there is room to play.
                yield return StartRoutine(RunTo(home, Draw(120, 240)));
                continue;
            }
            var choice = Draw(0, 4);
            yield return StartRoutine(
                choice switch
                {
                    3 => Act(Draw(1, 3), "ToyPlay0", Draw(11, 13)),
                    4 => Act(Draw(1, 3), "ToyPlay1", Draw(13, 15)),
                    _ => Act(
                        Draw(1, 3),
                        "SitStart",
                        Draw(5, 19),
                        "SitEnd",
                        Draw(1, 3),
                        $"sounds_puppy_voice{choice + 1}"
                    ),
                }
            );
        }
    }

    IEnumerator Act(float before, string start, float seconds, string end = "", float after = 0, string sound = "")
    {
        yield return Wait.Seconds(before);
        Animator.SetTrigger(start);
        if (sound != "")
            voice = manager.SoundManager?.PlaySound(sound, Transform);
        yield return Wait.Seconds(seconds);
        if (end != "")
            Animator.SetTrigger(end);
        yield return Wait.Seconds(after);
    }

    IEnumerator RunTo(Vector3 goal, float finalYaw)
    {
        Animator.SetFloat(MoveSpeed, 1);
        while (Transform.LocalPosition != goal)
        {
            if (TurnTowards(Angles.YawOf(goal - Transform.LocalPosition)) < 60)
                Transform.LocalPosition = Transform.LocalPosition.MoveTowards(goal, RunSpeed * World.Time.Delta);
            yield return null;
        }
        while (TurnTowards(finalYaw) > 1)
            yield return null;
        Animator.SetFloat(MoveSpeed, 0);
    }

    /// <summary>Turns for one frame and returns the degrees that were left before.</summary>
    float TurnTowards(float target)
    {
        var yaw = Angles.FromRotation(Transform.LocalRotation).Y;
        var left = Angles.Difference(yaw, target);
        Transform.LocalRotation = Angles.FromYaw(yaw + 0f.MoveTowards(left, DegreesPerSecond * World.Time.Delta));
        return Math.Abs(left);
    }
}
