using System.Numerics;
using Emberhold.Art.Hud;
using Emberhold.Art.Kit;
using Emberhold.Art.Stages;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Ui.Hud.Minimap;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Hud;

public sealed class MinimapAndPointerTests : HudFixture
{
    [Fact]
    public void MinimapFollowsPlayerAndRendersOnlyWhileSeen()
    {
        var minimap = Hud.Container.MiniMapRenderer;
        World.Input.Press(Key.W);
        Run(0.5);
        Assert.Equal(Battle.PlayerView.Transform.Position, minimap.CameraStand.Position);
        Assert.True(minimap.Camera.IsOn);
        var zone = Battle.Object.Find("zone")!.GetComponent<MeshRenderer>()!;
        Assert.Equal(Battle.Location.Description.XRange + 100, zone.Bounds.Size.X, 0.01f);

        Hud.MiniMapEnabled(false);
        Run();
        Assert.False(minimap.Camera.IsOn);
    }

    [Theory]
    [InlineData(10, 10)]
    [InlineData(50, 26)]
    public void DroppedBagStaysOnTheMinimapAtAnyDistance(float distance, float shown)
    {
        var body = Battle.PlayerView;
        var star = body.CharacterContainer.MiniMapIconTombstone!;
        var minimap = Hud.Container.MiniMapRenderer;
        star.Active = true;
        (minimap.FollowCharacter, minimap.FollowPosition) = (false, body.Transform.Position - Vector3.UnitX * distance);
        Run();
        Assert.Equal(
            0,
            Vector3.Distance(minimap.FollowPosition + Vector3.UnitX * shown, star.Transform.Position),
            0.01f
        );
    }

    [Fact]
    public void FriendsHaveAFriendsMark()
    {
        var friends = ((string[])["keeper", "pedlar", "tinker", "herbwife", "wave_event_2_main_npc"])
            .Select(avatar => FightStages.Spawn(Battle, avatar, Battle.Character.Position + Vector3.UnitX * 4))
            .ToList();
        Run(0.1);
        Assert.All(
            friends,
            friend =>
            {
                var icon = Battle.Characters[friend].CharacterContainer.MiniMapIconLive!;
                Assert.Same(MinimapIcons.Friendly, icon.GetComponentInChildren<MeshRenderer>()!.Mesh);
            }
        );
    }

    [Fact]
    public void NearerResourceIconsLieOnTopWhateverTheirScale()
    {
        var heights = Battle
            .LocationController.ObjectsCollection.LocationResources.Values.OrderBy(static view =>
                view.Transform.Position.X + view.Transform.Position.Z
            )
            .Select(static view => view.Object.GetComponentInChildren<MinimapIconController>()!.Transform.Position.Y)
            .ToList();
        Assert.All(heights.Zip(heights.Skip(1)), static pair => Assert.True(pair.First >= pair.Second - 1e-4f));
        Assert.InRange(heights[0] - heights[^1], 0.1f, 1);
    }

    [Fact]
    public void EnemyIconsGetDistinctDepthsAcrossReactivation()
    {
        var icons = Enumerable
            .Range(0, 3)
            .Select(_ => MinimapIcons.Add(World.Scene.Create("wolf"), MinimapMark.Enemy))
            .ToList();
        Run();
        icons[0].Object.Parent!.Active = false;
        icons.Add(MinimapIcons.Add(World.Scene.Create("bear"), MinimapMark.Enemy));
        Run();
        icons[0].Object.Parent!.Active = true;
        Assert.Equal(4, icons.Select(static icon => icon.Transform.LocalPosition.Y).Distinct().Count());
    }

    [Theory]
    [InlineData(2, 2, null)]
    [InlineData(40, 40, 0f)]
    [InlineData(40, -40, 90f)]
    [InlineData(-40, -40, 180f)]
    public void PointerShowsOnBorderOnlyForOffscreenTargets(float x, float z, float? clockwise)
    {
        var (pointer, target) = (Hud.Container.FollowPointer, World.Scene.Create("target").Transform);
        pointer.Follow(target, hideIfVisible: true);
        target.Position = Hero.Position + new Vector3(x, 3, z);
        Run(0.1);
        Assert.Equal(clockwise is not null, pointer.PointerIcon.Enabled);
        if (clockwise is null)
            return;
        var up = pointer.RootTransform.Up;
        Assert.Equal(0, Angles.Difference(clockwise.Value, float.RadiansToDegrees(MathF.Atan2(up.X, up.Y))), 6f);
        var edge = Vector2.Abs(pointer.RootTransform.AnchoredPosition) / pointer.BorderRect.Max;
        Assert.Equal(1, Math.Max(edge.X, edge.Y), 0.01f);

        pointer.SetEnable(false);
        pointer.Follow(target, hideIfVisible: true);
        Assert.False(pointer.PointerIcon.Enabled);
    }

    [Fact]
    public void UiPointerFollowsWidgetUntilStopped()
    {
        var canvas = Hud.MainCanvas.Object;
        var (pointer, target) = (
            HudOverlays.Pointer(canvas, new FollowUiPointer(), Palette.Amber),
            SceneObject.Rectangle("target", canvas)
        );
        pointer.Init();
        pointer.Follow(target.Transform, hideIfVisible: true);
        Assert.False(pointer.PointerIcon.Enabled);
        target.Rect.AnchoredPosition = new Vector2(-5000, 0);
        Run();
        Assert.Equal(pointer.BorderRect.Min.X, pointer.RootTransform.AnchoredPosition.X, 0.1f);
        pointer.Stop();
        Run();
        Assert.False(pointer.PointerIcon.Enabled);
    }
}
