using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Markers;
using Xunit;

namespace Emberhold.Art.Tests.Locations;

public sealed class BrittleIceTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DangerZoneIsVisibleOnIce(bool isBroken)
    {
        BattleController battle = null!;
        DecorDestruction ice = null!;
        Vector3 pixel = default;
        var picture = StageRun.Photograph(
            new PlayStage("ice", MarkIce, static game => RaidStages.GoTo(game, "wolf_fell")),
            320,
            180,
            after: 0.5,
            inspect: _ => pixel = battle.CameraSystemController.LocationCamera.WorldToScreen(ice.Transform.Position)
        );
        Assert.Equal(isBroken, ice.IsBroken);
        var color = picture[(int)pixel.X, (int)pixel.Y];
        Assert.True(color.R > color.B, $"{color}");

        void MarkIce(BattleController scene)
        {
            battle = scene;
            ice = battle.Object.GetComponentInChildren<DecorDestruction>()!;
            var position = ice.Transform.Position;
            battle.Character.SetPosition(position + Vector3.UnitX * 2.5f, sendEvent: true, strictConfirm: true);
            battle
                .Manager.CacheManager.Take<CircleAreaFieldController>(
                    CacheType.Object,
                    CircleAreaFieldController.PoolKey
                )
                .Init(position, rotation: default, seconds: 1, radius: 2, angle: 360, follow: null);
            if (isBroken)
                ice.Break();
        }
    }
}
