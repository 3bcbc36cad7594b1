using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Markers;

namespace Emberhold.Client.Scene.Actors.Extensions;

/// <summary>Points the HUD's screen-edge arrow at a living character while it is in the "nps_follow_marker" state.</summary>
sealed class FollowMarkerCharacterExtension : CharacterExtensionBase
{
    public override void Init()
    {
        var isMarked = false;
        Cleanup.Add(() => Controller.SetPointedAt(false));
        FollowState(
            "nps_follow_marker",
            marked =>
            {
                // The first call leaves the arrow to a healer who has taken it.
                if (marked != isMarked)
                    Controller.SetPointedAt(isMarked = marked);
            }
        );
        DisposeOnDeath();
    }
}

/// <summary>Shows an attention marker over a living character while it is in the "npc_notify" state.</summary>
sealed class NotifyCharacterExtension : CharacterExtensionBase
{
    NotifyMarkerController? marker;

    public override void Init()
    {
        Cleanup.Add(() => ShowNotify(false));
        FollowState("npc_notify", ShowNotify);
        DisposeOnDeath();
    }

    void ShowNotify(bool visible)
    {
        marker?.Dispose();
        marker = visible
            ? Manager.CacheManager.Take<NotifyMarkerController>(CacheType.Object, NotifyMarkerController.RadioKey)
            : null;
        marker?.Init(BattleController.LocationCamera);
        marker?.Show(Container.NameTransform, 1, new Vector3(0, 30, 0));
    }
}
