using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Customization;
using Emberhold.Client.Ui.DailySupply;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.EndToEnd.Playthrough;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.EndToEnd.Soak;

/// <summary>Monkey tester: random keys, clicks, drags, gamepad input and window events, biased towards visible widgets.</summary>
sealed class Monkey(ScriptedPlayer player, Random random)
{
    static readonly Key[] WalkKeys = [Key.W, Key.A, Key.S, Key.D];
    static readonly Key[] CommonKeys = [Key.E, Key.Space, Key.Tab, Key.V, Key.B, Key.F, Key.Escape, Key.Q, Key.P];
    static readonly Vector2[] ScreenSizes = [new(1280, 720), new(1920, 1080), new(2560, 1080), new(1024, 768)];

    readonly List<SceneObject> hits = [];

    /// <summary>Locations and dialogs that it has reached.</summary>
    public SortedSet<string> Seen { get; } = [];

    Input Input => player.World.Input;

    bool HasQuit => player.World.Application.HasQuit;

    BattleController? Battle =>
        player.IsInScene && !player.Game.GameSceneManager.IsSwitching
            ? player.Game.GameSceneManager.CurrentScene!.SceneController as BattleController
            : null;

    /// <summary>The topmost screen dialog. The appearance dialog covers the scene's own and has a separate host.</summary>
    DialogController? Dialog => player.Game.DialogsManager.DialogsController.CurrentDialog ?? player.Dialog;

    /// <summary>Plays until the time is up or it has quit the game.</summary>
    public void Play(double seconds)
    {
        // Menus offer most of the widgets and would take all the time, so half of the rounds keep to the world.
        var isRoaming = random.Next(2) == 0;
        (int Weight, Action Act)[] moves =
        [
            (30, isRoaming ? Roam : ClickWidget),
            (4, () => Click(RandomPoint())),
            (6, Drag),
            (12, () => Tap(Pick(CommonKeys))),
            (4, () => Tap(Pick(Enum.GetValues<Key>()))),
            (6, Walk),
            (4, UseSomething),
            (2, () => Input.Scroll(new Vector2(0, random.Next(-5, 6)))),
            (1, () => Input.Type(Pick(["a", "Zoë ", "<b>", "{0}", "\"", "雪"]))),
            (2, UseGamepad),
            (2, Input.ReleaseAll),
            (1, DisturbWindow),
        ];
        Action[] weighted = [.. moves.SelectMany(static move => Enumerable.Repeat(move.Act, move.Weight))];
        for (var end = player.World.Time.Now + seconds; player.World.Time.Now < end && !HasQuit; )
        {
            Pick(weighted)();
            Pause();
            var overlay = player.Game.ModelView.DialogsModel.CurrentOverlayDialogs.LastOrDefault();
            Seen.Add(overlay?.GetType().Name ?? Dialog?.GetType().Name ?? Battle?.Location.Id ?? "map");
        }
        Input.ReleaseAll();
    }

    /// <summary>Backs out of whatever is open, and fails unless the player can then walk or use the map.</summary>
    public void AssertControlsWork()
    {
        var dialogs = player.Game.ModelView.DialogsModel;
        for (var attempt = 0; attempt < 60 && !HasQuit; attempt++)
        {
            player.Wait(1);
            if (dialogs.CurrentOverlayDialogs is [] && FindOnlyExit() is { } exit)
                player.Click(exit);
            else if (dialogs.CurrentOverlayDialogs is not [] || Dialog is not null || IsBuilding())
                BackOut(attempt);
            else if (Battle is { Character.IsDead: true })
                ClickWidget();
            else if (Battle is not null ? CanWalk() : player.IsInScene && FindWidgets().Count > 0)
                return;
            else if (player.IsInScene)
                BackOut(attempt);
        }
        player.Screenshot("failure");
        Assert.True(
            HasQuit,
            $"The controls are dead. Scene: {player.Game.GameSceneManager.CurrentScene?.SceneController}, "
                + $"shown: {player.IsInScene}, paused: {player.Game.PauseService.IsPaused}, dialog: {Dialog}, "
                + $"run-time dialog: {dialogs.HasOpenInstantiatedDialog}, "
                + $"overlays: {string.Join(' ', dialogs.CurrentOverlayDialogs)}, position: {player.Character.Position}"
        );

        bool IsBuilding() => player.Game.ModelView.BuilderModeModelView.IsBuilderMode;
    }

    /// <summary>These dialogs ignore the back key, and random clicks can miss their one exit among many widgets.</summary>
    Component? FindOnlyExit() =>
        Dialog is CustomizationDialog appearance ? appearance.Container.ConfirmButton
        : player.FindAll<DailyLoginSupplyDialogView>() is [{ TakeButton: { IsUsable: true } take }] ? take
        : null;

    /// <summary>Some dialogs ignore the back key and demand a choice.</summary>
    void BackOut(int attempt)
    {
        if (attempt % 3 == 2)
            ClickWidget();
        else
            player.Press(Key.Escape);
    }

    bool CanWalk()
    {
        var (character, start) = (player.Character, player.Character.Position);
        return Array.Exists(
            WalkKeys,
            key =>
            {
                player.Press(key, 0.4);
                return Vector3.Distance(character.Position, start) > 0.1f;
            }
        );
    }

    /// <summary>Walks, uses and attacks. A dialog gets a few clicks before it is left.</summary>
    void Roam()
    {
        if (Dialog is not null || player.Game.ModelView.DialogsModel.CurrentOverlayDialogs is not [])
            Pick<Action>([ClickWidget, ClickWidget, Drag, () => Tap(Key.Escape)])();
        else if (Battle is not { Character.IsDead: false })
            Pick<Action>([ClickWidget, () => Tap(Key.E)])();
        else
            Pick<Action>([Walk, UseSomething, UseSomething, () => Tap(Key.Space)])();
    }

    void ClickWidget()
    {
        if (FindWidgets() is not { Count: > 0 } widgets)
            return;
        var point = Pick(widgets);
        for (var clicks = random.Next(6) == 0 ? 2 : 1; clicks > 0; clicks--)
            Click(point);
    }

    void Click(Vector2 point)
    {
        var button = random.Next(12) == 0 ? PointerButton.Secondary : PointerButton.Primary;
        Input.Move(point);
        Input.Press(button);
        player.Wait(random.Next(15) == 0 ? 0.8 : 0.01);
        Input.Release(button);
        player.Wait(0.01);
    }

    /// <summary>Sometimes leaves the button down, so that later moves happen in mid-drag.</summary>
    void Drag()
    {
        List<Vector2> points = [.. FindWidgets(), RandomPoint()];
        var (from, to) = (Pick(points), Pick(points));
        Input.Move(from);
        Input.Press(PointerButton.Primary);
        for (var step = 1; step <= 5; step++)
        {
            player.Wait(0.01);
            Input.Move(Vector2.Lerp(from, to, step / 5f));
        }
        player.Wait(0.01);
        if (random.Next(5) > 0)
            Input.Release(PointerButton.Primary);
    }

    void Tap(Key key)
    {
        Input.Press(key);
        player.Wait(random.Next(6) == 0 ? 2 : 0.01);
        Input.Release(key);
    }

    /// <summary>Holds direction keys. They may stay down during the moves that follow.</summary>
    void Walk()
    {
        foreach (var key in WalkKeys)
            Input.Release(key);
        Input.Press(Pick(WalkKeys));
        Input.Press(Pick(WalkKeys));
        player.Wait(random.Next(12) == 0 ? 12 : random.NextDouble() * 2);
    }

    /// <summary>Wanders until something is the use target and uses it, which blind key presses rarely achieve.</summary>
    void UseSomething()
    {
        if (Battle is null || Dialog is not null)
            return;
        var (last, key) = (player.Character.UseTarget.Item, Pick(WalkKeys));
        Input.ReleaseAll();
        Input.Press(key);
        for (var step = 0; step < 30 && Battle is not null && !HasNewTarget(); step++)
            player.Wait(0.1);
        Input.Release(key);
        player.Press(Key.E, random.NextDouble() * 3);

        bool HasNewTarget() => player.Character.UseTarget.Item is { } target && target != last;
    }

    void UseGamepad()
    {
        var (button, axis) = (Pick(Enum.GetValues<PadButton>()), Pick(Enum.GetValues<PadAxis>()));
        Input.HasGamepad = true;
        Input.Press(button);
        Input.SetAxis(axis, random.Next(-1, 2));
        Pause();
        Input.ReleaseGamepad();
        Input.HasGamepad = random.Next(2) == 0;
    }

    void DisturbWindow()
    {
        var application = player.World.Application;
        player.World.Screen.Resize(Pick(ScreenSizes));
        Input.ReleaseAll();
        application.SetFocused(false);
        application.SetPaused(random.Next(3) == 0);
        Pause();
        application.SetPaused(false);
        application.SetFocused(true);
    }

    /// <summary>Mostly a frame or two, to provoke races with animations.</summary>
    void Pause() => player.Wait(random.Next(3) == 0 ? 0.01 : random.NextDouble() * 0.8);

    /// <summary>Returns the centres of the usable widgets that nothing covers.</summary>
    List<Vector2> FindWidgets()
    {
        var points = new List<Vector2>();
        foreach (var widget in player.FindAll<Component>())
        {
            if (widget is not (IPointerClick or IPointerDown) or Control { IsUsable: false })
                continue;
            if (widget.Object.Transform is not RectTransform rect)
                continue;
            var centre = player.World.Interface.WorldToScreen(
                rect.PointToWorld(new Vector3((rect.Min + rect.Max) / 2, 0))
            );
            hits.Clear();
            player.World.Interface.FindAt(centre, hits);
            if (hits is [var top, ..] && top.IsWithin(widget.Object))
                points.Add(centre);
        }
        return points;
    }

    Vector2 RandomPoint() => player.World.Screen.Size * new Vector2(random.NextSingle(), random.NextSingle());

    T Pick<T>(IReadOnlyList<T> options) => options[random.Next(options.Count)];
}
