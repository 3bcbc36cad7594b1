using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public sealed class CharacterControllerTests : IDisposable
{
    readonly PlayFixture play = new();

    CharacterController Player => play.Battle.PlayerView;

    public void Dispose() => play.Dispose();

    [Fact]
    public void WallStopsTheBodyAndTheModelFollowsIt()
    {
        var start = Player.Model.Position;
        var wall = play.World.Scene.Create("wall");
        wall.Layer = Layers.Obstacle;
        wall.Transform.Position = start + new Vector3(1.5f, 1, 0);
        wall.AddComponent(new BoxCollider { Size = new Vector3(1, 2, 10) });

        Player.Model.SetPosition(start + new Vector3(3, 0, 0), sendEvent: true, strictConfirm: false);

        Assert.Equal(start.X + 0.7f, Player.Model.Position.X, 0.01f);
        Assert.Equal(Player.Transform.Position, Player.Model.Position);
        Assert.Equal(Player.Model.Position.X, Player.Model.Bounds.Center.X, 0.01f);
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(1e6f)]
    public void PositionOffTheTerrainIsNeverSaved(float x)
    {
        Player.Model.SetPosition(new Vector3(x, -500, 0), sendEvent: true, strictConfirm: true);
        Assert.InRange(Player.Model.Position.Length(), 0, 100);
        Assert.InRange(Player.Model.Position.Y, -1, 1);
    }

    [Theory]
    [InlineData(0.99f, -0.99f, false)]
    [InlineData(1, 0, true)]
    [InlineData(0, -1, true)]
    public void BorderBelongsToTheOutside(float x, float z, bool isOutside)
    {
        var place = play.Battle.Location.Description;
        Assert.Equal(
            isOutside,
            CharacterController.CheckBorderPosition(place, x * place.MaxBorderX, z * place.MaxBorderZ)
        );
    }

    [Fact]
    public void SpawnedCharacterHasItsBoundsBeforeItIsPlaced()
    {
        var wolf = play.Battle.Location.SpawnNpcModel("wolf", new Vector3(9, 0, -7), 0, play.Game.Player!)!;
        Assert.Equal(new Vector3(9, 0, -7), wolf.Bounds.Center);
        Assert.True(wolf.Bounds.Size.X > 0.3f);
    }

    [Fact]
    public void CrankGunSlowsItsBearer()
    {
        Player.Model.Equip.ClearCells();
        var free = Player.Model.GetMaximumMoveBlend();
        Player.Model.Wear("crank_gun");
        Assert.Equal(free * 0.8f, Player.Model.GetMaximumMoveBlend(), 0.001f);
        Player.Model.WeaponCell!.Clear();
        Assert.Equal(free, Player.Model.GetMaximumMoveBlend());
    }

    [Fact]
    public void DiggingPutsAShovelInHand()
    {
        Player.AnimatorController.DigOut();
        play.Run(0.3);
        Assert.Equal(("shovel", true), (Player.Holding(), Player.IsWorking()));
    }

    [Theory]
    [InlineData(-90)]
    [InlineData(60)]
    public void RiderPointsTheWeaponAtTheAimAngle(float angle)
    {
        var animator = Player.AnimatorController;
        animator.SitOnBike = true;
        animator.SetBikeWeaponAimingWeight(1);
        animator.SetAimAngle(angle);
        play.Run(0.3);
        Assert.Equal(
            angle,
            Angles.Difference(Player.Transform.Yaw, Angles.YawOf(animator.RightHandTransform!.Forward)),
            12f
        );
        animator.SitOnBike = false;
        Assert.Same(HumanMachines.Survivor, animator.Animator.Machine);
    }

    [Fact]
    public void RepeatedActionPlaysEveryTime()
    {
        // Restarting mid-swing, while blending out, and after the swing has ended.
        foreach (var pause in (double[])[0.2, 0.7, 0.74, 0.78, 1.5, 0.02, 0.3])
        {
            Player.AnimatorController.Attack(0);
            play.Run(0.15);
            Assert.True(Player.IsWorking(), $"No swing before the pause of {pause} s");
            play.Run(Math.Max(pause - 0.15, 0));
        }
        Player.AnimatorController.StopActionStance();
        play.Run(0.4);
        Assert.False(Player.IsInAction());
    }

    [Fact]
    public void EquippedWeaponIsHeldUntilItBreaks()
    {
        var torch = (IDurabilityInventoryStack)Player.Model.Wear("torch");
        Assert.Equal("torch", Player.Holding());
        Assert.NotNull(Player.Object.GetComponentInChildren<PointLight>());
        torch.AddDurability(-torch.Durability);
        Assert.Equal("", Player.Holding());
    }

    [Fact]
    public void EveryWeaponAndToolWithAPoolKeyCanBeHeld()
    {
        var references = play.Game.References;
        foreach (var key in references.WeaponViews.Values.Select(view => view.PoolId).Where(key => key != ""))
        {
            Player.AnimatorController.Hands.SetWeapon(key, Player, null, isUi: false, updateActionStance: true);
            Assert.Equal(key, Player.Holding());
        }
        foreach (var tool in references.ToolsView.Values.Where(view => view.SetTool))
        {
            Player.AnimatorController.SetTool(tool.Id);
            Player.AnimatorController.Gather();
            Assert.Equal(tool.PoolId, Player.Holding());
        }
    }

    [Fact]
    public void UnknownWeaponKeyIsReportedAndLeavesTheHandEmpty()
    {
        Player.AnimatorController.Hands.SetWeapon(
            "no_such_weapon",
            Player,
            null,
            isUi: false,
            updateActionStance: true
        );
        Assert.Null(Player.AnimatorController.Hands.Weapon);
        Assert.Contains("error_id_56_null_weapon_key_no_such_weapon", Assert.Single(play.Errors));
        play.Errors.Clear();
    }

    [Fact]
    public void FreezingHidesTheWeaponUntilTheCharacterThaws()
    {
        Player.Model.Wear("spear");
        Player.Model.Stats["cold"].SetAmount(100);
        Assert.Equal(
            ("", CharacterAnimatorController.ColdMoveMode),
            (Player.Holding(), Player.AnimatorController.Animator.GetInt(CharacterParameters.MoveMode))
        );
        Player.Model.Stats["cold"].SetAmount(99);
        Assert.Equal("spear", Player.Holding());
    }

    [Fact]
    public void WornClothesChangeTheBody()
    {
        var renderer = Player.CharacterContainer.MeshRenderer;
        var before = renderer.Mesh!.VertexCount;
        var backpack = Player.Model.Wear("backpack");
        Assert.True(renderer.Mesh.VertexCount > before);
        Player.Model.Equip.RemoveStack(backpack);
        Assert.Equal(before, renderer.Mesh.VertexCount);
    }

    [Fact]
    public void KilledHumanDropsItsWeaponAndSettlesAsAStrippedCorpse()
    {
        var raider = play.Spawn("raider");
        if (raider.Model.WeaponStack is null)
            raider.Model.Wear("club");
        var weapon = raider.AnimatorController.Hands.Weapon!;
        var deaths = 0;
        raider.OnDead += _ => deaths++;

        raider.Model.Stats["health"].SetAmount(0);
        play.Run(3);
        Assert.InRange(weapon.WeaponContainer.WeaponObject.Transform.Position.Y, -0.1f, 0.5f);
        play.Run(1.5);

        Assert.Equal(1, deaths);
        Assert.InRange(raider.Object.Find("Head")!.Transform.Position.Y, 0, 0.6f);
        Assert.Empty(raider.Object.GetComponentsInChildren<Body>());
        Assert.False(weapon.Inited);
        Assert.False(raider.CharacterContainer.EnemyMarckController.IsInitialized);
        Assert.True(raider.CharacterContainer.UseMarckController.IsInitialized);
        Assert.Equal(raider.GetUseTransform().Position.X, raider.Model.Position.X, 0.01f);
        var place = raider.Transform.Position;
        raider.Move(Vector3.UnitX * 5);
        Assert.Equal(place, raider.Transform.Position);
    }

    [Fact]
    public void CorpseFromAnEarlierVisitKeepsItsSavedPosition()
    {
        var place = new Vector3(3, 0, 4);
        using var visit = new PlayFixture(game =>
            game.LocationsManager.GetPlayerLocation()
                .Characters.CreateDeadAvatar("player", place, game.Player!)!
                .Inventories.Give("wood", 1)
        );
        visit.Run(5);
        var corpse = visit.Battle.Characters.Values.Single(static character => character.IsDead);
        Assert.InRange(Vector3.Distance(corpse.Model.Position, place), 0, 0.1f);
    }

    [Theory]
    [InlineData("raider")]
    [InlineData("player")]
    [InlineData("wolf")]
    [InlineData("deer")]
    [InlineData("hare")]
    [InlineData("spitcap")]
    [InlineData("mother_stump")]
    public void CorpseFromAnEarlierVisitLiesStillAndSilentFromTheFirstFrame(string avatarId)
    {
        var model = play.Spawn(avatarId).Model;
        model.Inventories.Give("wood", 1);
        model.Stats["health"].SetAmount(0);
        play.Run(5);
        var place = play.Battle.Characters[model].CharacterContainer.DeathTransfrom.Position;
        var sounds = SoundRecorder.Attach(play.Game).Sounds;

        play.Revisit();
        var corpse = play.Battle.Characters[model];
        play.Tick(1 / 60.0);
        var pose = Pose();
        play.Run(5);

        Assert.InRange(Vector3.Distance(pose[0].OnGround(), place.OnGround()), 0, 0.1f);
        Assert.All(
            pose.Zip(Pose()),
            static part => Assert.InRange(Vector3.Distance(part.First, part.Second), 0, 0.05f)
        );
        Assert.DoesNotContain(corpse.AvatarView.DeathSound, sounds);

        List<Vector3> Pose() =>
            [
                corpse.CharacterContainer.DeathTransfrom.Position,
                .. corpse.Object.Find("Hips")!.Children.Select(static bone => bone.Transform.Position),
                corpse.Object.Find("Head")?.Transform.Position ?? default,
            ];
    }

    [Fact]
    public void EmptyHordeCorpseDissolvesAndLeaves()
    {
        play.Game.References.Avatars["wolf"].Tags.Add("horde");
        var wolf = play.Spawn("wolf");
        foreach (
            var stack in wolf.Model.Inventories.Cells.Select(cell => cell.Stack).OfType<IInventoryStack>().ToList()
        )
            wolf.Model.Inventories.RemoveStack(stack);
        wolf.Model.Stats["health"].SetAmount(0);
        play.Run(6.5);
        Assert.True(wolf.IsExistOnBattle);
        play.Run(1);
        Assert.DoesNotContain(wolf.Model, play.Battle.Location.Characters);
        Assert.False(wolf.Exists());
    }

    [Fact]
    public void HiddenStateHidesBodyAndCollision()
    {
        var wolf = play.Spawn("wolf");
        var parts = wolf.CharacterContainer;
        wolf.Model.States.Activate("hidden_icon");
        Assert.Equal((true, false), (parts.MeshRenderer.Enabled, parts.CharacterMove!.Enabled));
        wolf.Model.States.Activate("hidden");
        wolf.Model.States.Deactivate("hidden_icon");
        Assert.Equal((false, false), (parts.MeshRenderer.Enabled, parts.CharacterMove.Enabled));
        wolf.Model.States.Deactivate("hidden");
        Assert.Equal((true, true), (parts.MeshRenderer.Enabled, parts.CharacterMove.Enabled));
    }
}
