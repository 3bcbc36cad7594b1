using System.Numerics;
using Emberhold.Art.Hud;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Client.App;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Client.Ui.WorldMap;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.WorldMap;

/// <summary>Stages the map's views for attackers: a marching horde, a raided base, a revenge trail and the ambush button.</summary>
public sealed record MapThreats(
    GlobalMapHordePointContainer Horde,
    RevengeEventPoint3DController Revenge,
    MapFollowUiPointer HordePointer,
    AmbushButtonController AmbushButton
)
{
    static readonly Vector3 Camp = new(10, 0, -2);

    public static MapThreats Add(GlobalMapController map)
    {
        var (movement, canvas) = (map.Movement, map.GlobalMapUiController.MainCanvas.Object);
        var places = map.Container.PlayerPoint.Object.Parent!.Find("places")!;
        map.CameraDrag.Focus(new Vector3(16, 0, -7));

        movement.TrySpawnEvent("reaver_stockade");
        map.Object.GetComponentsInChildren<StartRaidEventPoint3DController>()[0].SetStarted(true);

        var revenge = map.Manager.CacheManager.Take<RevengeEventPoint3DController>(CacheType.Object, "event_revenge");
        revenge.Init(map.Manager, Camp);
        AddLabel(map, places, "ui_place_reaver_stockade");

        var herd = map.Object.AddMesh(MapLandmarks.Get("event_herd"), scale: 0.6f).Transform;
        var horde = MapMarkers.Horde(places, herd, MapScene.AddLine(map.Object, "route", KitColors.Danger));
        movement.TrySpawnEvent("lost_sledge");
        // The march stands for the event, whose own marker would show its name twice.
        var calm = places
            .GetComponentsInChildren<GlobalMapEventPointContainer>()
            .Last(marker => marker != horde && marker.Root.Active);
        calm.SetActive(false);
        new March(map, movement.Events["lost_sledge"].MapLocation!, horde).Attach();

        var pointer = MapHud.WidgetPointer(
            canvas.AddPinned("horde pointer", Anchors.Center),
            map.GlobalMapUiController.Container.MapPointersController.HomePointer.BorderRect
        );
        pointer.CameraDrag = map.CameraDrag;
        pointer.Init();
        pointer.Follow(horde.Transform, hideIfVisible: true);

        var ambush = HudButtons.Menu(
            HudButtons.MenuRow(canvas.AddPinned("ambush", Anchors.BottomRight, 0, 88)),
            new AmbushButtonController(),
            "Searching"
        );
        ambush.Init(map.Manager);
        return new(horde, revenge, pointer, ambush);
    }

    static void AddLabel(GlobalMapController map, SceneObject places, string term)
    {
        var label = MapMarkers.Event(places);
        label.Init(map.UiController.MainCamera);
        (label.Icon.Sprite, label.NameLabel.Text) = (MapIcons.Get("stockade"), map.World.Texts.Translate(term));
        label.SetHostile(true);
        label.Follow(Camp);
        label.SetActive(true);
    }

    sealed class March(
        GlobalMapController map,
        GlobalMapLocationDescription location,
        GlobalMapHordePointContainer horde
    ) : CommingToHomeEventPointController(map, location, horde)
    {
        protected override MapFollowPointer GetPointer() => Pointers.ZombiePointer;
    }
}
