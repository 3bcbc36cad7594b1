using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Client.App;
using Emberhold.Client.App.Loading;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Ui.DailySupply;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>
/// Plays the game with keys and the mouse only. It may read models to decide what to do, but never changes them.
/// </summary>
sealed class ScriptedPlayer(GameSession session)
{
    /// <summary>Sine of 22.5 degrees: picks the nearest of the eight directions that two keys can give.</summary>
    const float KeyThreshold = 0.38f;

    public GameManager Game => session.Game;

    public World World => session.World;

    public BattleController Battle => (BattleController)Game.GameSceneManager.CurrentScene!.SceneController!;

    public CharacterModel Character => Game.Player!.Character;

    /// <summary>The screen dialog that is open, or null.</summary>
    public DialogController? Dialog => Game.ModelView.DialogsModel.Dialogs?.CurrentDialog as DialogController;

    public OverlayDialogsController Overlays =>
        (OverlayDialogsController)Game.ModelView.DialogsModel.OverlayDialogsController!;

    /// <summary>True once a scene is running and the loading screen has faded out.</summary>
    public bool IsInScene =>
        Game is { LoadCompleted: true, GameSceneManager.CurrentScene.IsShown: true }
        && Game.LoadManager.Object.GetComponentsInChildren<LoadingScreenController>()
            .TrueForAll(static screen => !screen.Root.Active);

    /// <summary>Items that must not be thrown away to make room; see <see cref="Reserve"/>.</summary>
    public List<string> Reserved { get; } =
    ["bandage", "poultice", "barbed_spear", "iron_axe", "masterwork_bow", "c4_explosive", "punched_card", "barley"];

    /// <summary>The ids of the furniture that stood at home when the player was last there.</summary>
    public HashSet<string> FurnitureAtHome { get; set; } = [];

    Controls Input => session.Controls;

    /// <summary>Keeps items in the bag until the result is disposed.</summary>
    public Reservation Reserve(IEnumerable<string> itemIds)
    {
        var reservation = new Reservation(Reserved, Reserved.Count);
        Reserved.AddRange(itemIds);
        return reservation;
    }

    public void Screenshot(string name) => session.Screenshot(name);

    public void Wait(double seconds)
    {
        // Game time stands still while minimised.
        for (var end = World.Time.RealNow + seconds; World.Time.RealNow < end; )
            session.Tick();
    }

    /// <param name="seconds">Game time after which the playthrough fails.</param>
    public void WaitUntil(
        Func<bool> isDone,
        double seconds = 30,
        [CallerArgumentExpression(nameof(isDone))] string what = ""
    )
    {
        for (var end = World.Time.Now + seconds; !isDone(); session.Tick())
            if (World.Time.Now > end)
            {
                Screenshot("failure");
                Assert.Fail($"Waited {seconds} s for: {what}");
            }
    }

    /// <summary>Also takes the daily supply if home opens with it, because it pauses the game.</summary>
    public void WaitForScene()
    {
        WaitUntil(() => !Game.GameSceneManager.IsSwitching && IsInScene, 120);
        if (FindAll<DailyLoginSupplyDialogView>() is not [var calendar])
            return;
        WaitUntil(() => calendar.TakeButton.IsUsable);
        Screenshot("daily_supply");
        Click(calendar.TakeButton);
        WaitUntil(() => !calendar.Exists(), 5);
    }

    public void WaitForQuest(string questId)
    {
        WaitUntil(() => Game.Player!.Quests[questId].Completed, 10, $"{questId} to be completed");
        Note($"{questId} completed");
        Screenshot(questId);
    }

    /// <summary>Adds a line to the sitting's journal, with the time played and the player's condition.</summary>
    public void Note(string text) =>
        File.AppendAllText(
            Path.Combine(UserFolder.Path, "journal.txt"),
            $"{TimeSpan.FromSeconds(World.Time.Now):h\\:mm\\:ss} xp {Game.Player!.Resources["experience"].GetAmount()} health {this.Health:0} hunger {this.Stat("hunger"):0} thirst {this.Stat("thirst"):0} cold {this.Stat("cold"):0}: {text}\n"
        );

    public void Press(Key key, double seconds = 0.1)
    {
        Input.Press(key);
        Wait(seconds);
        Input.Release(key);
        Wait(0.1);
    }

    public void HoldUntil(
        Key key,
        Func<bool> isDone,
        double seconds = 30,
        [CallerArgumentExpression(nameof(isDone))] string what = ""
    )
    {
        Input.Press(key);
        WaitUntil(isDone, seconds, what);
        Input.Release(key);
        Wait(0.1);
    }

    /// <summary>Walks around obstacles until it is within a distance of the goal, or the condition holds.</summary>
    public void WalkTo(Vector3 goal, float distance = 0.5f, Func<bool>? until = null)
    {
        if (TryWalkTo(goal, distance, until))
            return;
        Screenshot("failure");
        Assert.Fail($"Stuck at {Character.Position} on the way to {goal}");
    }

    /// <summary>Walks up to an object until it is the use target.</summary>
    public void Approach(ILocationObject target, Vector3 position)
    {
        if (TryApproach(target, position))
            return;
        Screenshot("failure");
        Assert.Fail(
            $"{target.LocationObjectId} at {position} does not become the use target from {Character.Position}"
        );
    }

    /// <summary>Walks to the nearest resource of a kind that can be targeted; one that hugs a tree may not be.</summary>
    public ResourceObjectModel ApproachNearest(string objectId) =>
        Battle
            .Location.ResourceObjects.Where(item => item.CanUse && item.LocationObjectId == objectId)
            .OrderBy(item => GroundDistance(item.Position))
            .Take(5)
            .FirstOrDefault(item => TryApproach(item, item.Position))
        ?? throw new InvalidOperationException($"No {objectId} can be reached from {Character.Position}");

    /// <summary>Gathers from the nearest resources of a kind until the player owns the given amount of an item.</summary>
    public void Gather(string objectId, string itemId, int amount)
    {
        while (Count(itemId) < amount)
        {
            var source = ApproachNearest(objectId);
            HoldUntil(Key.E, () => !source.CanUse, what: $"the {objectId} at {source.Position} to be gathered");
            Wait(0.5);
        }
    }

    /// <summary>Returns the amount of an item in the bag and the equipment.</summary>
    public int Count(string itemId) => Character.OwnedAmount(itemId);

    public float GroundDistance(Vector3 point) => ((point - Character.Position) with { Y = 0 }).Length();

    /// <summary>Returns the visible components of a type anywhere on the screen.</summary>
    public List<T> FindAll<T>()
        where T : Component =>
        [
            .. World
                .Scenes.Append(World.Permanent)
                .SelectMany(static scene => scene.Objects)
                .SelectMany(static root => root.GetComponentsInChildren<T>()),
        ];

    /// <summary>Clicks with a small movement, as with a real mouse.</summary>
    public void Click(Component widget, PointerButton button = PointerButton.Primary)
    {
        PointAt(widget);
        Input.Press(button);
        Wait(0.05);
        Input.Move(Input.Position + Vector2.One);
        Input.Release(button);
        Wait(0.05);
    }

    /// <summary>Clicks the ground at a point, or within a metre of it if a widget is in the way.</summary>
    public void ClickAt(Vector3 point)
    {
        for (var yaw = 0; yaw <= 360; yaw += 45)
        {
            var aim = yaw == 0 ? point : point + Angles.Direction(yaw) * 0.9f;
            Input.Move(Battle.LocationCamera.WorldToScreen(aim).AsVector2());
            session.Tick();
            if (!World.Interface.IsPointerOver(Platform.Hosting.Input.Mouse))
                break;
        }
        Input.Press(PointerButton.Primary);
        Wait(0.05);
        Input.Release(PointerButton.Primary);
        Wait(0.5);
    }

    public void Drag(Component from, Component to)
    {
        ScrollTo(to);
        PointAt(from);
        Input.Press(PointerButton.Primary);
        session.Tick();
        // A drag that starts vertically would scroll the list instead.
        var start = Input.Position + Vector2.UnitX * 30;
        Input.Move(start);
        for (var step = 1; step <= 10; step++)
        {
            session.Tick();
            Input.Move(Vector2.Lerp(start, CenterOf(to), step / 10f));
        }
        Wait(0.05);
        Input.Release(PointerButton.Primary);
        Wait(0.1);
    }

    /// <summary>Presses a key and waits for the screen dialog that it opens.</summary>
    public T Open<T>(Key key)
        where T : DialogController
    {
        Press(key);
        return WaitFor<T>();
    }

    public T WaitFor<T>()
        where T : DialogController
    {
        WaitUntil(() => Dialog is T, what: $"the {typeof(T).Name} to open");
        Wait(0.3);
        return (T)Dialog!;
    }

    /// <summary>Closes the screen dialog, unless it has closed by itself.</summary>
    public void CloseDialog()
    {
        if (Dialog is not null)
            Press(Key.Escape);
        WaitUntil(() => Dialog is null, 5);
    }

    /// <summary>Waits for a modal dialog to finish opening, clicks its confirm button and waits for it to close.</summary>
    public void Confirm(ModalDialogController dialog)
    {
        WaitUntil(() => dialog is { IsShow: true, IsAnimate: false }, what: $"{dialog.GetType().Name} to open");
        Click(dialog.ConfirmButton!);
        WaitUntil(() => dialog is { IsShow: false, IsAnimate: false }, what: $"{dialog.GetType().Name} to close");
    }

    /// <summary>Moves the mouse onto a widget, waiting until nothing covers it.</summary>
    public void PointAt(Component widget)
    {
        ScrollTo(widget);
        var hits = new List<SceneObject>();
        WaitUntil(
            () =>
            {
                hits.Clear();
                World.Interface.FindAt(CenterOf(widget), hits);
                return hits.Count > 0 && hits[0].IsWithin(widget.Object);
            },
            5,
            $"{widget.Object.Path} to be reachable by the mouse"
        );
        Input.Move(CenterOf(widget));
        session.Tick();
    }

    bool TryApproach(ILocationObject target, Vector3 position)
    {
        TryWalkTo(position, 0.3f, () => Character.UseTarget.Item == target && GroundDistance(position) < 2);
        return TryTargetFromAnySide(target, position);
    }

    /// <summary>Circles an object until it is the use target, because a neighbour can be nearer on one side.</summary>
    public bool TryTargetFromAnySide(ILocationObject target, Vector3 position)
    {
        for (var yaw = 180; yaw < 540 && !IsTargeted() && GroundDistance(position) < 4; yaw += 45)
            TryWalkTo(position + Angles.Direction(yaw) * 0.9f, 0.3f, IsTargeted);
        return IsTargeted();

        bool IsTargeted() => Character.UseTarget.Item == target;
    }

    /// <returns>False if the player got stuck.</returns>
    public bool TryWalkTo(Vector3 goal, float distance, Func<bool>? until)
    {
        var path = new NavigationPath();
        var (lastPosition, lastProgress, start) = (Character.Position, World.Time.Now, World.Time.Now);
        var isStuck = false;
        while (!isStuck && until?.Invoke() != true && GroundDistance(goal) > distance)
        {
            World.Navigation.FindPath(Character.Position, goal, path);
            var end = path.Corners is [.., var last] ? last : Character.Position;
            var waypoint = end.GroundDistance(goal) > 0.7f ? this.ThroughDoor(goal, end) : goal;
            if (waypoint != goal)
                World.Navigation.FindPath(Character.Position, waypoint, path);
            var next = path
                .Corners.ToArray()
                .Skip(1)
                .FirstOrDefault(corner => GroundDistance(corner) > 0.25f, waypoint);
            // Paths ignore characters, so after a second without progress the player steps aside.
            var stalled = World.Time.Now - lastProgress;
            var turn = stalled switch
            {
                > 1.2 and < 1.7 => 90,
                > 2.1 and < 2.9 => -90,
                _ => 0,
            };
            Steer(Vector3.Transform((next - Character.Position) with { Y = 0 }, Angles.FromYaw(turn)));
            session.Tick();
            if (GroundDistance(lastPosition) > 1)
                (lastPosition, lastProgress) = (Character.Position, World.Time.Now);
            isStuck = World.Time.Now - lastProgress > 3 || World.Time.Now - start > 120;
        }
        Steer(Vector3.Zero);
        Wait(0.2);
        return !isStuck;
    }

    /// <summary>Turns the wheel over the widget's list, if it is in one, until the widget is in view.</summary>
    void ScrollTo(Component widget)
    {
        if (widget.Object.GetComponentInParents<ScrollView>() is not { } list)
            return;
        var rect = list.Object.Rect;
        var halfHeight =
            World.Interface.WorldToScreen(rect.PointToWorld(new Vector3(rect.Max, 0))).Y - CenterOf(list).Y;
        for (var notch = 0; notch < 100; notch++)
        {
            var offset = CenterOf(widget).Y - CenterOf(list).Y;
            if (Math.Abs(offset) < Math.Abs(halfHeight) * 0.95f)
                return;
            Input.Move(CenterOf(list));
            Input.Scroll(new Vector2(0, Math.Sign(offset)));
            Wait(0.2);
        }
    }

    Vector2 CenterOf(Component widget)
    {
        var rect = widget.Object.Rect;
        return World.Interface.WorldToScreen(rect.PointToWorld(new Vector3((rect.Min + rect.Max) / 2, 0)));
    }

    void Steer(Vector3 direction)
    {
        var screen = Vector3.Transform(direction.Normalized(), Angles.FromYaw(-CameraSystemController.Yaw));
        SetKey(Key.D, screen.X > KeyThreshold);
        SetKey(Key.A, screen.X < -KeyThreshold);
        SetKey(Key.W, screen.Z > KeyThreshold);
        SetKey(Key.S, screen.Z < -KeyThreshold);
    }

    void SetKey(Key key, bool isDown)
    {
        if (!isDown)
            Input.Release(key);
        else if (!Input.IsHeld(key))
            Input.Press(key);
    }
}

readonly struct Reservation(List<string> reserved, int start) : IDisposable
{
    public void Dispose() => reserved.RemoveRange(start, reserved.Count - start);
}
