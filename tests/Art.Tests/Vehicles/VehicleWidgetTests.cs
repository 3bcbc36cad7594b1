using System.Numerics;
using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Art.Vehicles;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Scene.Vehicles;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Presentation;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Vehicles;

public sealed class VehicleWidgetTests : ScreenFixture
{
    SceneObject Canvas => field ??= VehicleStages.AddCanvas(Scene.Battle);

    [Fact]
    public void ButtonsSumTheirDirectionsAndReleaseWhenThePointerLeaves()
    {
        var producer = new Producer();
        using var panel = VehicleControls.Buttons(Canvas);
        panel.Init(Scene.Game, Scene.Battle, producer);
        panel.Show();
        Tick();
        var (left, right) = (
            PositionOf(panel.ButtonsControllers[0].Controller),
            PositionOf(panel.ButtonsControllers[1].Controller)
        );
        Move(left);
        Assert.Equal(Vector2.Zero, producer.Direction);

        World.Input.Press(Key.W);
        Press(left);
        Tick();
        Assert.Equal(new Vector2(-1, 1), producer.Direction);

        Move(right);
        Assert.Equal(new Vector2(1, 1), producer.Direction);
        Move(right + new Vector2(0, 200));
        Assert.Equal(Vector2.UnitY, producer.Direction);
    }

    [Theory]
    [InlineData(0, 10, 0)]
    [InlineData(0, -20, -1)]
    [InlineData(0, 90, 1)]
    [InlineData(300, -90, 0)]
    public void KnobSnapsADragThatStartsInItsZone(float startOffset, float drag, int steps)
    {
        using var knob = VehicleControls.SteeringKnob(Canvas);
        knob.Init(Scene.Game);
        Tick();
        var start = PositionOf(knob) + new Vector2(startOffset, 0);

        Press(start);
        Move(start + new Vector2(0, 30));
        Move(start + new Vector2(drag, 30));
        Assert.Equal((steps, 0), knob.State);

        Release(start);
        Assert.Equal(((0, 0), Vector2.Zero), (knob.State, knob.Knob.AnchoredPosition));
    }

    [Fact]
    public void PaintPriceSumsStacksAndMarksWhatIsShort()
    {
        Fill(Bag, "berry_dye:2 berry_dye:3 resin:3");
        var prices = VehiclePanels.Prices(Canvas, 3);

        prices.Init(
            new PaintPatternView(
                "red",
                JsonReader.ReadNode(
                    """{"paints": [{"paint_id": "berry_dye", "count": 5}, {"paint_id": "resin", "count": 5}]}"""
                )
            ),
            Player
        );

        Assert.Equal(
            ["<color=#FFFFFF>5</color>/5", "<color=#E88A6A>3</color>/5"],
            prices.PriceControllers.Where(price => price.Root.Active).Select(price => price.Amount.Text)
        );
    }

    [Fact]
    public void UpgradeBarRestartsEmptiesAndEndsAtTheLevel()
    {
        var (bar, level) = (VehiclePanels.UpgradeBar(Canvas), Player.Resources["donut"]);
        level.SetAmount(3);
        bar.Play(level, 10, isMaxLevel: true);
        Run(0.2);

        bar.Play(level, 10, isMaxLevel: false);
        Run(0.9);
        Assert.InRange(bar.ProgressBarAnimation.FillAmount, 0, 0.2);
        Run(2.5);

        Assert.Equal(0.3, bar.ProgressBarAnimation.FillAmount, 0.001);
    }

    [Theory]
    [InlineData(4, 4, 3)]
    [InlineData(10, 0, 3)]
    [InlineData(30, 0, 0)]
    public void CutterUndoesSuddenGainsButNotStops(float speed, float speedAfter, float spinAfter)
    {
        var body = World.Scene.Create("bike").AddComponent<Body>();
        var cutter = new HighDeltaImpulseCutter(body) { ImpulseDeltaTrigger = 5 };
        (body.Velocity, body.AngularVelocity) = (Vector3.UnitX * speed, Vector3.UnitY * 3);
        cutter.FixedStep(0.02f);
        Assert.Equal((speedAfter, spinAfter), (body.Velocity.X, body.AngularVelocity.Y));

        body.Velocity = Vector3.UnitX * -speedAfter / 2;
        cutter.FixedStep(0.02f);

        Assert.Equal(-speedAfter / 2, body.Velocity.X);
    }

    sealed class Producer : IDpadProducer
    {
        public Vector2 Direction { get; private set; }

        public void Add(Vector2 direction, float speed) => Direction = direction;

        public void Reset() => Direction = default;

        public void Stop() => Reset();
    }
}
