using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Art.Construction;
using Emberhold.Art.Tests.Play;
using Emberhold.Art.WorldMap;
using Emberhold.Client.App;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Client.Ui.Questing;
using Emberhold.Client.Ui.WorldMap;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.WorldMap;

public sealed class MapSceneTests : IDisposable
{
    readonly PlayFixture play = new(static game =>
    {
        game.Context.TsNow!.Update(100_000);
        game.Player!.Resources["map_visits"].SetAmount(2);
    });

    public MapSceneTests() => Switch(() => play.Game.GameSceneManager.SwitchLevel(GameSceneManager.MapScene));

    GlobalMapController Map => (GlobalMapController)play.Game.GameSceneManager.CurrentScene!.SceneController!;

    GlobalMapMovement Movement => play.Game.Player!.GlobalMapMovement;

    public void Dispose() => play.Dispose();

    [Theory]
    [InlineData(1, 10)]
    [InlineData(11, 20)]
    public void RefillIsPaidOnlyIfTheWalkIsStillUnderWay(double hesitation, double amberLeft)
    {
        var amber = play.Game.Player!.Resources["donut"];
        amber.SetAmount(20);
        Movement.Energy.SetAmount(0);
        Movement.MoveToPoint(Place("Trees_01_1"));
        Map.GlobalMapUiController.Container.SpeedUpButtonController.Button.Click();
        play.Run(hesitation);

        Map.Overlays.BuyEnergyDialog.ConfirmButton!.Click();

        Assert.Equal((amberLeft, Movement.IsMoving), (amber.GetAmount(), Movement.IsBoosted));
    }

    [Fact]
    public void SledgeAndHerbwifeRestBetweenVisitsAndEventsAreAnnouncedOneAtATime()
    {
        const int Step = 90;
        var player = play.Game.Player!;
        player.Resource<ExperienceResource>("experience").LevelUp(player, 9, Arguments.None);
        player.Resources["stampedes_survived"].SetAmount(1);
        List<(string Id, int Time)> placed = [];
        foreach (var mapEvent in Movement.Events.Values)
            mapEvent.Started += started => placed.Add((started.Id, (int)play.Game.TsNow.Now));

        for (var departures = 0; departures < 120; departures++)
        {
            Movement.Energy.SetAmount(100);
            Movement.Update();
            play.Game.LocationsManager.LeaveLocations();
            play.Game.Context.TsNow!.Update(Step);
        }

        Assert.InRange(ShortestPause("lost_sledge"), 600, 720 + Step);
        Assert.InRange(ShortestPause("herbwife_tent"), 1500, 1800 + Step);
        Assert.InRange(ShortestPause("horde", "stranded_miller", "herbwife_tent", "lost_sledge"), 120, 3600);

        int ShortestPause(params string[] ids)
        {
            var times = placed.Where(entry => ids.Contains(entry.Id)).Select(static entry => entry.Time).ToList();
            return times.Zip(times.Skip(1), static (first, second) => second - first).Min();
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WarningEntersOnlyWhenConfirmed(bool isConfirmed)
    {
        Arrive("wolf_fell");
        Map.EnterLocation();
        play.Run(0.6);
        var warning = Map.Overlays.CustomNotifyWarningDialog!;

        (isConfirmed ? warning.ConfirmButton : warning.BackgroundButton)!.Click();

        Assert.Equal(isConfirmed, play.Game.GameSceneManager.IsSwitching);
    }

    [Theory]
    [InlineData("Trees_01_1", false)]
    [InlineData("wolf_fell", true)]
    public void CameraFollowsOnlyAnArrivalNearTheScreenEdge(string place, bool follows)
    {
        var start = Map.CameraDrag.Transform.Position;
        Arrive(place);
        play.Run(1);
        Assert.Equal(follows, Map.CameraDrag.Transform.Position != start);
    }

    [Fact]
    public void CurrencyPanelOpensTheShopFromTheStart()
    {
        var buy = Map.GlobalMapUiController.Container.MainUiController.CurrencyController.Container.BuyButton;
        Assert.True(buy.Object.ActiveInHierarchy);
        buy.Click();
        play.Run(0.6);
        Assert.Equal("shop", play.Game.ModelView.DialogsModel.Selection.Item?.IdDialog);
    }

    [Fact]
    public void EventShowsUntilItEndsAndCanThenNoLongerBeChosen()
    {
        Movement.TrySpawnEvent("lost_sledge");
        var marker = Assert.Single(EventMarkers());
        marker.Button.Click();
        Movement.Events["lost_sledge"].SetTs(1);
        play.Run(1.1);
        Assert.Empty(EventMarkers());

        Map.Overlays.GoToDialog.MovementControllers[0].MoveButton.Click();
        Assert.False(Movement.IsMoving);

        Movement.TrySpawnEvent("herbwife_tent");
        Assert.Same(marker, Assert.Single(EventMarkers()));

        List<GlobalMapEventPointContainer> EventMarkers() =>
            Map.Object.GetComponentsInChildren<GlobalMapEventPointContainer>().FindAll(view => view.Root.Active);
    }

    [Fact]
    public void EventShowsTheTimeThatIsLeftAfterAPause()
    {
        play.Game.Context.TsNow!.Update(600, isPaused: true);
        Movement.TrySpawnEvent("lost_sledge");
        Movement.Events["lost_sledge"].SetTs(90);
        play.Run(0.1);
        var marker = Map.Object.GetComponentsInChildren<GlobalMapEventPointContainer>().Find(view => view.Root.Active)!;
        Assert.Equal("1m 30s", marker.Plate.Timer.Text);
    }

    /// <summary>German labels are the longest. The view is moved over the whole map.</summary>
    [Theory]
    [InlineData(1280, 720, "English", false)]
    [InlineData(1920, 1080, "German", true)]
    [InlineData(2560, 1080, "German", true)]
    public void LabelsStayApartClearOfPanelsAndInsideTheScreen(int width, int height, string language, bool hasOffer)
    {
        play.World.Texts.Language = language;
        var panels = ShowAllPlaces(width, height, hasOffer);
        for (var x = -20; x <= 30; x += 5)
        for (var z = -20; z <= 30; z += 4)
        {
            Map.CameraDrag.Transform.Position = new Vector3(x, 0, z);
            play.Run(0.1);
            var pointers = Map
                .Object.GetComponentsInChildren<MapFollowPointer>()
                .Select(static pointer => pointer.Button.Object)
                .Where(static pointer => pointer.ActiveInHierarchy)
                .Select(static pointer => pointer.Rect);
            var labels = Map
                .Object.GetComponentsInChildren<GlobalMapPointContainer>()
                .Where(static marker => marker.Root.ActiveInHierarchy)
                .Select(static marker => marker.Button.Object.Rect)
                .Where(label => Corners(label) is var (min, max) && (IsOnScreen(min) || IsOnScreen(max)))
                .ToList();
            var player = Map.Container.PlayerPoint;
            if (IsOnScreen(player.Transform.Position))
                labels.Insert(0, player.GoInButtonController.Button.Object.Rect);
            foreach (var (index, label) in labels.Index())
            {
                var (min, max) = Corners(label);
                Assert.True(
                    IsOnScreen(min) && IsOnScreen(max),
                    $"{label.Object.Parent!.Parent!.Name} is cut at {x}, {z}"
                );
                foreach (var other in labels.Take(index).Concat(panels).Concat(pointers))
                {
                    var (otherMin, otherMax) = Corners(other);
                    var isApart =
                        max.X <= otherMin.X || otherMax.X <= min.X || max.Y <= otherMin.Y || otherMax.Y <= min.Y;
                    Assert.True(
                        isApart,
                        $"{label.Object.Parent!.Parent!.Name} and {other.Object.Parent!.Parent!.Name} at {x}, {z}"
                    );
                }
            }
        }

        bool IsOnScreen(Vector3 at) =>
            play.World.Interface.WorldToScreen(at) is var point
            && point.X >= 0
            && point.Y >= 0
            && point.X <= play.World.Screen.Size.X
            && point.Y <= play.World.Screen.Size.Y;

        static (Vector3 Min, Vector3 Max) Corners(RectTransform rect)
        {
            var corners = new Vector3[4];
            rect.GetWorldCorners(corners);
            return (corners[0], corners[2]);
        }
    }

    /// <summary>Guides to each place in turn, with the view moved over the whole map.</summary>
    [Theory]
    [InlineData(1280, 720, false)]
    [InlineData(1280, 720, true)]
    [InlineData(1920, 1080, false)]
    [InlineData(1920, 1080, true)]
    [InlineData(2560, 1080, false)]
    [InlineData(2560, 1080, true)]
    public void GuidanceShowsNoMarkerOverAPanelOrLabelButAClearEdgePointer(int width, int height, bool hasOffer)
    {
        var panels = ShowAllPlaces(width, height, hasOffer);
        var labels = Map.Object.GetComponentsInChildren<GlobalMapPointContainer>().FindAll(place => place.Root.Active);
        var screen = new WidgetBox(default, play.World.Interface.ScreenToWorld(play.World.Screen.Size).AsVector2());
        var (marker, places) = (play.Game.MapAssistHighlighter, FindGuidedPlaces());
        for (var x = -20; x <= 30; x += 5)
        for (var z = -20; z <= 30; z += 5)
        {
            Map.CameraDrag.Transform.Position = new Vector3(x, 0, z);
            foreach (var id in places)
            {
                var place = play.Game.MapAssistRegistry.Find(id)!;
                marker.Show(place);
                play.Run(0.05);
                var arrow = marker.Instance!.GetComponentsInChildren<MeshRenderer>(includeInactive: true)[0].Object;
                var pointer = Map
                    .Object.GetComponentsInChildren<MapFollowPointer>()
                    .Find(pointer => pointer.Target == place && pointer.Button.Object.ActiveInHierarchy);
                Assert.True(arrow.ActiveInHierarchy || pointer is not null, $"Nothing leads to {id} at {x}, {z}");
                if (arrow.ActiveInHierarchy)
                {
                    var pointed = BoxOf(arrow.Transform.Position, place.Position);
                    AssertClear("marker", pointed);
                    var label = labels.Find(label => WidgetBox.Of(label.Button.Object.Rect).Overlaps(pointed));
                    Assert.True(
                        label is null || !screen.Overlaps(pointed),
                        $"The marker of {id} points at {label?.Object.Name} at {x}, {z}"
                    );
                }
                if (pointer is not null)
                    AssertClear("pointer", WidgetBox.Of(pointer.Button.Object.Rect));

                void AssertClear(string name, WidgetBox area) =>
                    Assert.False(
                        panels.Exists(panel => WidgetBox.Of(panel).Overlaps(area)),
                        $"The {name} of {id} meets a panel at {x}, {z}"
                    );
            }
        }

        WidgetBox BoxOf(Vector3 tip, Vector3 ground)
        {
            var (a, b) = (ToInterface(tip), ToInterface(ground));
            return new WidgetBox(Vector2.Min(a, b), Vector2.Max(a, b));
        }
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1920, 1080)]
    [InlineData(2560, 1080)]
    public void MapOpensWithTheGuidedPlaceAndThePlayerInViewIfBothFit(int width, int height)
    {
        ShowAllPlaces(width, height);
        var (registry, marker, guided) = (play.Game.MapAssistRegistry, play.Game.MapAssistHighlighter, "");
        registry.TargetChanged += (id, place) =>
        {
            if (place is null)
                marker.HideAll();
            else if (id == guided)
                marker.Show(place);
        };
        List<string> outside = [];
        foreach (var id in FindGuidedPlaces())
        {
            guided = id;
            Switch(() => play.Game.GameSceneManager.SwitchLevel(GameSceneManager.MapScene));
            Assert.True(IsClear("home"), id);
            if (!IsClear(id))
                outside.Add(id);
        }
        Assert.Equal(["seed_vault"], outside);

        bool IsClear(string id) =>
            Map.CameraDrag.Camera.WorldToScreen(registry.Find(id)!.Position) / new Vector3(width, height, 1)
                is { X: > 0.17f and < 0.83f, Y: > 0.17f and < 0.75f };
    }

    [Fact]
    public void LabelStaysBesideItsPlace()
    {
        foreach (var id in (string[])["lost_sledge", "herbwife_tent", "stranded_miller"])
            Movement.TrySpawnEvent(id);
        var places = Map.Object.GetComponentsInChildren<GlobalMapPointContainer>().FindAll(place => place.Root.Active);
        var screen = new WidgetBox(default, new Vector2(1920, 1080));
        for (var x = -10; x <= 10; x += 5)
        for (var z = -20; z <= 20; z += 5)
        {
            Map.CameraDrag.Transform.Position = new Vector3(x, 0, z);
            play.Run(0.1);
            foreach (var place in places)
            {
                var (at, label) = (place.Transform.Position.AsVector2(), WidgetBox.Of(place.Button.Object.Rect));
                var distance = Vector2.Distance(at, Vector2.Clamp(at, label.Min, label.Max));
                Assert.True(
                    distance < 110 || !screen.Contains(new WidgetBox(at, at)),
                    $"{place.Object.Name} at {x}, {z}"
                );
            }
        }
    }

    [Fact]
    public void PlaceWithALostBagIsMarkedAndSaysSo()
    {
        var player = play.Game.Player!;
        var fell = play.Game.LocationsManager.GlobalMap.GetLocation(player, "wolf_fell", 0);
        var thief = fell.Characters.CreateAvatar("thief", Vector3.Zero, player)!;
        thief.Inventories.Give("rope", 1);
        thief.States.Activate(StateIds.HasRobbedPlayer);
        Switch(() => play.Game.GameSceneManager.SwitchLevel(GameSceneManager.MapScene));

        Assert.Equal((true, false), (IsMarked("wolf_fell"), IsMarked("Trees_01_1")));
        Assert.Equal((true, false), (IsTold("wolf_fell"), IsTold("Trees_01_1")));

        bool IsMarked(string place) => Map.Container.LocationPoints.Get(place).Plate.BagMark.Active;

        bool IsTold(string place)
        {
            Map.Overlays.GoToDialog.SetValues(Place(place));
            return Map.Overlays.GoToDialog.DescriptionText.Text.StartsWith("What you lost is still there.\n");
        }
    }

    [Fact]
    public void GuidedPlaceSaysWhatIsToBeFetchedThere()
    {
        var player = play.Game.Player!;
        play.Game.LocationsManager.GetLocation("home", 0).AddFurniture(player, "furniture_bloomery", 2, 2);
        player.Character.Inventories.Give("pickaxe", 1);
        play.Game.StartQuests();
        player.Quests["quest_11"].Activate();
        play.Run(0.5);
        Assert.Equal(("First: 6 Bog Ore, for Iron", ""), (FindHint("black_mire"), FindHint("Trees_01_1")));

        string FindHint(string place)
        {
            Map.Overlays.GoToDialog.SetValues(Place(place));
            return Map.Overlays.GoToDialog.DetourHint.Text;
        }
    }

    [Fact]
    public void RaidThatHasExpiredCanNoLongerBeTravelledTo()
    {
        Movement.TrySpawnEvent("reaver_stockade");
        Assert.True(Movement.CheckMoveToPoint(Place("reaver_stockade")));
        Movement.Events["reaver_stockade"].Resume();
        Movement.Events["reaver_stockade"].SetTs(1);
        play.Run(1.1);
        Assert.False(Movement.CheckMoveToPoint(Place("reaver_stockade")));
    }

    [Fact]
    public void StockadeBurnsOnTheMapOnceItsRaidHasBegun()
    {
        Movement.TrySpawnEvent("reaver_stockade");
        Assert.False(IsBurning());
        Arrive("reaver_stockade");
        Switch(Map.EnterLocation);
        Movement.Events["reaver_stockade"].SetTs(600);
        Switch(() => play.Battle.BattleContext.AddAction("player_leave_location", play.Battle.Character));
        Assert.True(IsBurning());

        bool IsBurning() => Map.Object.GetComponentsInChildren<StartRaidEventPoint3DController>()[0].RaidedGo.Active;
    }

    [Theory]
    [InlineData(false, 840)]
    [InlineData(true, 60)]
    public void LeavingTheStockadeAliveGivesTimeToReturn(bool hasDied, double expected)
    {
        Movement.TrySpawnEvent("reaver_stockade");
        Arrive("reaver_stockade");
        Switch(Map.EnterLocation);
        var raid = Movement.Events["reaver_stockade"];
        raid.SetTs(60);
        play.Game.Player!.Resources["woke_hungry"].SetAmount(hasDied ? 1 : 0);
        Switch(() => play.Battle.BattleContext.AddAction("player_leave_location", play.Battle.Character));
        Assert.Equal(expected, raid.SecondsLeft, 5.0);
    }

    [Fact]
    public void HordeReachesHomeWhenItsCountdownEndsAndItsPointersLeadThere()
    {
        var threats = MapThreats.Add(Map);
        var (herd, home) = (threats.Horde.Point3d, Movement.MapPoints.GetV3Position(Place("home")));
        var (arrival, clock) = (Movement.Events["lost_sledge"].Ts, play.Game.TsNow.PlayClock);
        clock.Set(arrival - 20);
        play.Run(0.1);
        var distance = Vector3.Distance(herd.Position, home);
        clock.Set(arrival - 10);
        play.Run(0.1);
        Assert.Equal(distance / 2, Vector3.Distance(herd.Position, home), 0.1f);

        clock.Set(arrival);
        Map.CameraDrag.Focus(new Vector3(32, 0, 31));
        play.Run(1);
        Assert.Equal((home, false), (herd.Position, threats.Horde.Line.Enabled));
        Assert.True(Map.GlobalMapUiController.Container.MapPointersController.ZombiePointer.Button.Object.Active);
        threats.HordePointer.Button.Click();
        play.Run(1);
        Assert.True(Vector3.Distance(Map.CameraDrag.Transform.Position, home) < 1);
    }

    [Theory]
    [InlineData("seed_vault", false)]
    [InlineData("home", true)]
    public void EdgePointerIsAmberWhileAQuestLeadsThere(string place, bool hasPointerOtherwise)
    {
        var goal = play.Game.MapAssistRegistry.Find(place)!;
        Map.CameraDrag.Focus(play.Game.MapAssistRegistry.Find(place == "home" ? "seed_vault" : "home")!.Position);
        play.Run(1);
        Assert.Equal(hasPointerOtherwise ? [Palette.Bone] : [], FindColors());

        play.Game.MapAssistHighlighter.Show(goal);
        play.Run(0.1);
        Assert.Equal([Palette.Amber], FindColors());

        play.Game.MapAssistHighlighter.HideAll();
        play.Run(0.1);
        Assert.Equal(hasPointerOtherwise ? [Palette.Bone] : [], FindColors());

        Color[] FindColors() =>
            [
                .. Map
                    .Object.GetComponentsInChildren<MapFollowPointer>()
                    .Where(pointer => pointer.Target == goal && pointer.Button.Object.ActiveInHierarchy)
                    .Select(static pointer => pointer.Icon.Color),
            ];
    }

    [Fact]
    public void AmbushButtonLeadsToTheSledgeRecipe()
    {
        var button = MapThreats.Add(Map).AmbushButton;
        button.OnPointerDown(null);
        button.OnPointerUp(null);
        play.Run(0.6);
        Map.Overlays.CustomNotifyDialog!.ConfirmButton!.Click();
        play.Run(0.6);
        Assert.Equal("craft", Map.DialogsController.CurrentDialog?.DialogId);
    }

    [Fact]
    public void MovingTurnsOneTutorialPageAtATime()
    {
        var tutorial = Map.Overlays.TutorialDialog;
        tutorial.Process(
            Map.CameraDrag,
            ["tutorial_dialog_1", "tutorial_dialog_2", "tutorial_dialog_3"],
            enableSound: false
        );
        play.Run(0.6);
        var camera = Map.CameraDrag.Transform.Position;
        // A movement key within the grace period does not turn the page.
        play.World.Input.Press(Key.W);
        play.Run(0.5);
        Assert.Equal(play.World.Texts.Translate("ui_map_tutorial_1_caption"), tutorial.Title.Text);
        play.World.Input.Release(Key.W);
        play.Run(0.1);
        play.World.Input.Press(Key.W);
        play.Run(0.1);
        Assert.Equal(play.World.Texts.Translate("ui_map_tutorial_2_caption"), tutorial.Title.Text);
        play.Run(0.5);
        Assert.Equal(camera, Map.CameraDrag.Transform.Position);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void UseKeyEntersOnlyWhileStanding(bool isTravelling)
    {
        if (isTravelling)
            Movement.MoveToPoint(Place("Trees_01_1"));
        play.Run(0.2);
        play.World.Input.Press(Key.E);
        play.Tick(1.0 / 60);
        Assert.Equal(!isTravelling, play.Game.GameSceneManager.IsSwitching);
    }

    [Theory]
    [InlineData("Trees_01_1", 0.1, 10, true)]
    [InlineData("Trees_01_1", 0.1, 40, false)]
    [InlineData("Trees_01_1", 0.6, 0, true)]
    [InlineData("Trees_01_1", 0.6, 20, false)]
    [InlineData("reaver_stockade", 0.6, 0, true)]
    public void ModelOnTheMapTakesShortAndLongClicksButNoDrags(string place, double seconds, float pixels, bool opens)
    {
        Movement.TrySpawnEvent("reaver_stockade");
        var model =
            place == "reaver_stockade"
                ? Map.Object.GetComponentInChildren<StartRaidEventPoint3DController>()!.ColliderButton
                : Map.Container.LocationPoints.Get(place).ColliderButton;
        var e = new PointerEvent(0) { Position = new Vector2(300, 200) };
        model.PointerDown(e);
        play.Run(seconds);
        e.Position += new Vector2(pixels, 0);
        model.PointerUp(e);
        Assert.Equal(opens, Map.Overlays.GoToDialog.IsShow);
    }

    [Fact]
    public void SubmitKeyRunsToTheOpenPlace()
    {
        Map.Overlays.GoToDialog.SetValues(Place("Trees_01_1"));
        Map.Overlays.GoToDialog.Show();
        play.Run(0.6);
        play.Press(Key.F);
        play.Run(0.6);
        Assert.Equal((false, true), (Map.Overlays.GoToDialog.IsShow, Movement.IsBoosted));
    }

    [Fact]
    public void ClickOnTheGuidingArrowIsOneOnItsPlace()
    {
        var (place, arrow) = (Map.Container.LocationPoints.Get("Trees_01_1"), play.Game.MapAssistHighlighter);
        arrow.Show(place.RootTransform);
        var touched = arrow.Instance!.GetComponentInChildren<SphereCollider>()!.Object;
        Assert.Same(place.ColliderButton.Object, UserInterface.FindHandler<IPointerDown>(touched));
    }

    [Fact]
    public void GuidingArrowStandsAboveTheWidgetsOfThePlaceOnArrival()
    {
        var place = Map.Container.LocationPoints.Get("Trees_01_1");
        var note = place.TutorialPointContainer.NotifyGo;
        note.Active = true;
        Arrive("Trees_01_1");
        var description = new MapLocationAssistDescription(new DataNode { ["location_id"] = "Trees_01_1" });
        var guidance = new MapLocationQuestAssistHandler(new QuestAssistContext(play.Game), description);
        Assert.True(guidance.TryActivateQuest());
        guidance.Update(0);
        var tip = play.Game.MapAssistHighlighter.Instance!.GetComponentInChildren<ArrowMarkerView>()!.Transform;
        // One bob up and down.
        for (var time = 0.0; time < 1.4; time += 0.1)
        {
            play.Run(0.1);
            var top = play.World.Interface.WorldToScreen(note.Rect.PointToWorld(new Vector3(note.Rect.Max, 0)));
            Assert.InRange(Map.CameraDrag.Camera.WorldToScreen(tip.Position).Y - top.Y, 0, 40);
            var arrow = tip.Object.GetComponentInChildren<MeshRenderer>()!;
            var label = WidgetBox.Of(Map.Container.LocationPoints.Get("wolf_fell").Button.Object.Rect);
            var (min, max) = (arrow.Mesh!.Bounds.Min, arrow.Mesh.Bounds.Max);
            var area = new WidgetBox(
                ToInterface(arrow.Transform.PointToWorld(min)),
                ToInterface(arrow.Transform.PointToWorld(max))
            );
            Assert.False(label.Overlaps(area));
        }
    }

    [Fact]
    public void KeyHeldSinceArrivalPansOnlyWhenPressedAgain()
    {
        var input = play.World.Input;
        input.Press(Key.A);
        Switch(() => play.Game.GameSceneManager.SwitchLevel(GameSceneManager.MapScene));
        var start = Map.CameraDrag.Transform.Position;
        play.Run(0.5);
        Assert.Equal(start, Map.CameraDrag.Transform.Position);

        input.Release(Key.A);
        play.Run(0.1);
        input.Press(Key.A);
        play.Run(0.5);
        Assert.True(Map.CameraDrag.Transform.Position.X < start.X - 1);
    }

    [Fact]
    public void KeysNeitherPanNorEnterBehindTheLiftPanel()
    {
        var dialogs = play.Game.ModelView.DialogsModel;
        dialogs.InstantiateDialog<Component>("lift_dialog", dialogs.InstantiatedDialogParent!);
        Assert.True(dialogs.ShowInstantiatedDialog("lift_dialog", closeOnBack: true));
        play.Run(0.2);
        var start = Map.CameraDrag.Transform.Position;
        play.World.Input.Press(Key.A);
        play.World.Input.Press(Key.E);
        play.Run(0.5);
        Assert.Equal((start, false), (Map.CameraDrag.Transform.Position, play.Game.GameSceneManager.IsSwitching));
    }

    [Fact]
    public void DragKeepsTheGroundUnderThePointerAndFocusEndsAtTheBounds()
    {
        var (drag, input) = (Map.CameraDrag, play.World.Input);
        var grabbed = new Vector3(5, 0, -6);
        var start = drag.Camera.WorldToScreen(grabbed).AsVector2();
        input.Move(start);
        input.Press(PointerButton.Primary);
        play.Run(0.05);
        input.Move(start + new Vector2(-120, 60));
        play.Run(0.05);
        Assert.Equal(0, Vector2.Distance(input.Position, drag.Camera.WorldToScreen(grabbed).AsVector2()), 0.5f);
        input.Release(PointerButton.Primary);

        drag.Focus(new Vector3(500, 0, 0));
        play.Run(1);
        Assert.Equal((false, drag.ClampX.Y), (drag.IsFocusing, drag.Transform.Position.X));
    }

    [Fact]
    public void SlideEndsWhenTheShopOpens()
    {
        var (drag, input) = (Map.CameraDrag, play.World.Input);
        var start = drag.Camera.WorldToScreen(new Vector3(5, 0, -6)).AsVector2();
        input.Move(start);
        input.Press(PointerButton.Primary);
        play.Run(0.05);
        input.Move(start + new Vector2(-15, 0));
        play.Tick(1.0 / 60);
        input.Release(PointerButton.Primary);
        var released = drag.Transform.Position;
        play.Run(0.05);
        Assert.NotEqual(released, drag.Transform.Position);

        play.Game.ModelView.DialogsModel.Open("shop", null);
        var opened = drag.Transform.Position;
        play.Run(0.5);
        Assert.Equal(opened, drag.Transform.Position);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(0.5f, 1)]
    [InlineData(1.01f, 4)]
    [InlineData(30, 2)]
    public void RoadEndsAtItsGoalWhetherShortOrOffTheBorder(float length, int positions)
    {
        var roads = Map.Container.RoadController;
        var goal = new Vector3(length, RoadController.Height, 0);
        roads.Generate(Vector3.Zero, goal with { Y = 0 }, 1, -1, isRun: false);
        Assert.Equal(positions, roads.Positions.Length);
        Assert.Equal(goal, new GlobalMapRoad(roads.Positions).GetPosition(1.5f));
        Assert.True(float.IsFinite(new GlobalMapRoad(roads.Positions).GetPosition(0.3f).X));
    }

    [Theory]
    [InlineData("home", "reaver_stockade")]
    [InlineData("seed_vault", "black_mire")]
    [InlineData("old_quarry", "ferry_landing")]
    public void RoadToTheOtherShoreCrossesTheRiverOnTheFerry(string from, string to)
    {
        var roads = Map.Container.RoadController;
        roads.Init(static _ => true);
        roads.Generate(PointOf(from), PointOf(to), 1, -1, isRun: false);

        var road = new GlobalMapRoad(roads.Positions);
        var crossing = Enumerable
            .Range(0, 1000)
            .Select(i => road.GetPosition(i / 1000f))
            .Where(static at => Math.Abs(at.X - MapTerrain.RiverAt(at.Z)) < 2)
            .ToList();
        Assert.NotEmpty(crossing);
        Assert.All(crossing, static at => Assert.InRange(at.Z, 6, 10));

        Vector3 PointOf(string place) => Movement.MapPoints.GetV3Position(Place(place));
    }

    [Theory]
    [InlineData(7, -19, true)]
    [InlineData(4, 18, true)]
    [InlineData(-7, 8, false)]
    public void CameraThatShowsAnEventKeepsThePlayersPlaceClearOfTheHud(float x, float z, bool isMovedLess)
    {
        var (drag, home) = (Map.CameraDrag, Movement.MapPoints.GetV3Position(Place("home")));
        drag.Focus(new Vector3(x, 0, z), kept: home);
        play.Run(1);

        Assert.Equal(isMovedLess, Math.Abs(drag.Transform.Position.Z - z) > 0.1f);
        foreach (var point in (Vector3[])[home, new(x, 0, z)])
            Assert.InRange(drag.Camera.WorldToScreen(point).Y / drag.Camera.PixelSize.Y, 0.17f, 0.75f);
    }

    [Fact]
    public void TinkerTakesIronOnceThenOpensBench()
    {
        var player = play.Game.Player!;
        Arrive("ferry_landing");
        Switch(Map.EnterLocation);
        var order = play.Game.OverlayDialogs!.ActionStacksPayDialog!;
        var tinker = play.Battle.Location.Characters.First(npc => npc.AvatarDescription.Id == "tinker");
        player.Character.Inventories.Give("iron", 4);
        play.Teleport(tinker.Position + tinker.Forward);

        Talk();
        order.ConfirmButton!.Click();
        play.Run(1);
        var message = play.Game.OverlayDialogs.ShowMessageNotifyDialog!;
        Assert.True(message.IsShow);
        message.ConfirmButton!.Click();
        play.Run(0.6);
        Talk();

        Assert.Equal("mechanic", play.Battle.DialogsController.CurrentDialog?.DialogId);
        Assert.True(player.BoolFlags["mechanic_quest_end"].IsActive);
        Assert.Equal(1, player.Character.Inventories.StackAmount("iron"));
        Assert.Equal(8, player.PlayerInventories.Get("mechanic_reward").StackAmount("bolt"));

        void Talk()
        {
            play.Press(Key.E);
            play.Run(1.5);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void BrewIsGivenOnceEvenIfThePlayerLeavesDuringTheDarkScreen(bool leaves)
    {
        var player = play.Game.Player!;
        Movement.TrySpawnEvent("herbwife_tent");
        Arrive("herbwife_tent");
        Switch(Map.EnterLocation);
        var dialogs = play.Battle.BattleUiController.Container.OverlayDialogsController;
        Assert.True(player.References.Requirements["healer_check_use"].Check(player));
        var armour = player.Character.Stats["armor"].GetAmount();

        player.Character.SetPosition(new Vector3(0.3f, 0, 0.6f), sendEvent: true, strictConfirm: true);
        play.Run(0.5);
        play.Press(Key.E);
        play.Run(2);
        dialogs.HealerDialog!.Items[player.Healer.Indices.ToList().IndexOf(2)].Button.Click();
        dialogs.HealerDialog.ConfirmButton!.Click();
        play.Run(leaves ? 2 : 7);
        if (leaves)
            Switch(() => play.Battle.BattleContext.AddAction("player_leave_location", player.Character));
        else
            Assert.True(dialogs.HealerItemRewardDialog!.IsShow);

        Assert.Equal(armour + 6, player.Character.Stats["armor"].GetAmount());
        Assert.False(player.References.Requirements["healer_check_use"].Check(player));

        // A second cup on a later visit does not add to the first.
        player.Healer.Generate();
        player.References.Actions["drink_brew_armour"].Make(player, Arguments.None);
        play.Run(0.1);
        Assert.Equal(armour + 6, player.Character.Stats["armor"].GetAmount());
    }

    [Fact]
    public void MireKeepsItsLayoutUntilTheNextTripAndDrawsBoth()
    {
        HashSet<int> layouts = [];
        RandomSource.World.Seed(1);
        for (var trip = 0; trip < 12; trip++)
        {
            Movement.MoveToPoint(Place("black_mire"));
            var enter = new RandomLevelEnterAction(play.Game);
            enter.Do();
            var level = Movement.CurrentLevel;
            layouts.Add(level);
            Movement.LeaveCurrentLocation();
            enter.Do();
            Assert.Equal(level, Movement.CurrentLevel);
            // Drops the queued scene switches.
            play.Game.GameSceneManager.UnloadScene();
        }
        Assert.Equal([0, 1], layouts.Order());
    }

    /// <summary>The map shows both levels as one place, so a lost bag must be reachable from there.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void BagLostInTheMireIsThereOnEveryTrip(int level)
    {
        var (places, player, mire) = (play.Game.LocationsManager.GlobalMap, play.Game.Player!, Place("black_mire"));
        places
            .GetLocation(player, mire.Id, level)
            .Characters.CreateDeadAvatar("player", Vector3.Zero, player)!
            .Inventories.Give("stone", 1);
        RandomSource.World.Seed(1);
        List<int> missed = [];
        for (var trip = 0; trip < 12; trip++)
        {
            Movement.MoveToPoint(mire);
            Assert.True(places.HasLostBag(player, mire));
            new RandomLevelEnterAction(play.Game).Do();
            if (!places.GetLocation(player, mire.Id, Movement.CurrentLevel).PlayerBags.Any())
                missed.Add(trip);
            Movement.LeaveCurrentLocation();
            // Drops the queued scene switches.
            play.Game.GameSceneManager.UnloadScene();
        }
        Assert.Empty(missed);
    }

    /// <summary>A subscription, system or pooled object that outlives its scene keeps the scene's controller reachable.</summary>
    [Fact]
    public void TwentyTripsLeaveNoSceneBehind()
    {
        List<WeakReference> scenes = [];
        for (var trip = 0; trip < 20; trip++)
            Visit(trip % 2 == 0 ? "Trees_01_1" : "home", scenes);
        GC.Collect();
        // Models keep the last view of each of the two places until the next visit.
        Assert.DoesNotContain(scenes.SkipLast(4), scene => scene.IsAlive);
    }

    /// <summary>A controller that stays subscribed keeps working for its closed scene, and every visit adds one.</summary>
    [Fact]
    public void ClosedScenesLeaveNoSubscriptionsOnThePlayer()
    {
        Assert.Equal(SubscribersAfterAVisit(), SubscribersAfterAVisit());

        List<string> SubscribersAfterAVisit()
        {
            Arrive("home");
            Switch(Map.EnterLocation);
            foreach (var screen in (string[])["stats", "craft", "shop", "settings"])
            {
                play.Game.ModelView.DialogsModel.Open(screen);
                play.Run(0.2);
            }
            play.Battle.DialogsController.HideDialog();
            Switch(() => play.Battle.BattleContext.AddAction("player_leave_location", play.Battle.Character));
            return Subscriptions.Of(play.Game.Player!, play.Game.ModelView);
        }
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    void Visit(string id, List<WeakReference> scenes)
    {
        scenes.Add(new WeakReference(Map));
        Arrive(id);
        Switch(Map.EnterLocation);
        scenes.Add(new WeakReference(play.Battle));
        Switch(() => play.Battle.BattleContext.AddAction("player_leave_location", play.Battle.Character));
    }

    Vector2 ToInterface(Vector3 point) => play.World.Interface.FromScene(Map.CameraDrag.Camera, point).AsVector2();

    /// <summary>Opens the map with all events on it, and returns the panels that lie over it.</summary>
    List<RectTransform> ShowAllPlaces(int width, int height, bool hasOffer = false)
    {
        play.World.Screen.Resize(new Vector2(width, height));
        if (hasOffer)
            play.Game.Player!.Offers.GrantOffer("half_price_kit");
        play.Game.Player!.Resources["tier"].SetAmount(1);
        foreach (var id in (string[])["lost_sledge", "herbwife_tent", "stranded_miller", "horde", "reaver_stockade"])
            Movement.TrySpawnEvent(id);
        Switch(() => play.Game.GameSceneManager.SwitchLevel(GameSceneManager.MapScene));
        var hud = Map.GlobalMapUiController;
        Assert.Equal(hasOffer, hud.Container.MainUiController.OffersPanelController.Root.Active);
        return [.. MapHud.GetPanels(hud).Where(static panel => panel.Object.ActiveInHierarchy)];
    }

    List<string> FindGuidedPlaces()
    {
        var places = Movement.GlobalMapDescription.Locations.Keys;
        return [.. places.Where(id => play.Game.MapAssistRegistry.Find(id) is not null)];
    }

    GlobalMapLocationDescription Place(string id) => Movement.GlobalMapDescription.Locations[id];

    void Arrive(string id)
    {
        Movement.MoveToPoint(Place(id));
        play.Game.Context.TsNow!.Update(Movement.TsLast);
        play.Run(0.1);
    }

    void Switch(Action start)
    {
        start();
        play.Run(0.1);
        for (var frame = 0; frame < 600 && play.Game.GameSceneManager.IsSwitching; frame++)
            play.Tick(0.1);
        play.Run(1);
    }
}
