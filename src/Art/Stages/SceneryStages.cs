/*
 * The stages set up here show mechanisms, felled resources and camera effects inside a running
 * battle. Yard is data passed to the two mechanism stages, which differ only in whether the
 * "power" trigger is set, so they show the same yard in both states. The other two pass no data
 * and act on the battle through Fell and ShowCameraEffects. Within Yard, sections refer to each
 * other by id: a loot object needs its count and place under home, a type in location_objects, an
 * inventory in loot_objects and a prefab in loot_object_views.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Unused;

namespace Emberhold.Art.Stages;

/// <summary>Scene objects and camera effects at work in the play scene.</summary>
public static class SceneryStages
{
    /// <summary>Turns home into a bare yard with one of each mechanism. The trigger "power" switches all of them.</summary>
    public const string Yard = """
        {
          "locations": {"home": {
            "resource_objects": {}, "bush_objects": {}, "campfires": {}, "avatars": {}, "buildings": {},
            "loot_objects": {"yard_locked_chest": 1, "yard_event_chest": 1, "yard_conveyor": 1, "yard_dig_spot": 1},
            "location_objects": {
              "yard_door": {"type": "trigger_door", "items": [{"trigger_id": "power", "position": [-1, 45, 5]}]},
              "yard_locked_door": {"amount": 1, "places": [[2, 45, 2]]},
              "yard_barricade": {"amount": 1, "places": [[5, 45, -1]]},
              "yard_steam": {"type": "trap_lo_generator", "items": [
                {"trigger_id": "power", "trap_id": "yard_steam", "position": [-6, 0, 3], "collider": [2, 2], "effect": [1.5, 1.5]}
              ]}
            }
          }},
          "locations_view": {"home": {
            "entrance_slots": {"player_spawn": [0, 45, 0]},
            "foundament_tutorial_start_position": [0, 0, 0],
            "decor_objects": {"yard_gate": 1, "yard_area": 1},
            "decor_places": {"yard_gate": [[-4, 45, 8]], "yard_area": [[12, 0, 12]]},
            "loot_objects_places": {
              "yard_locked_chest": [[-4, 45, 0]], "yard_event_chest": [[-2, 45, -2]],
              "yard_dig_spot": [[0, 45, -4]], "yard_conveyor": [[3.5, 45, -6.5]]
            }
          }},
          "location_decor_object_views": {
            "yard_gate": {"type": "door", "prefab": "Locations/Mechanisms/gate", "trigger_id": "power", "use_rule": "only_closed"},
            "yard_area": {
              "prefab": "Locations/Mechanisms/trigger_area", "trigger_id": "occupied",
              "trigger_size": [3, 3, 3], "trigger_avatars": ["player"]
            }
          },
          "traps": {"yard_steam": {"type": "period", "damage": 7, "delay": 1}},
          "location_object_components": {
            "yard_power": {"type": "location_trigger", "trigger_id": "power"},
            "yard_lock": {"type": "location_sbyte", "item_id": "lock", "amount": 1},
            "yard_health": {"type": "object_health", "item_id": "health", "amount": 3}
          },
          "location_objects": {
            "yard_door": {"type": "lying", "model_type": "trigger_door", "controller_type": "trigger_door"},
            "yard_locked_door": {"type": "lying", "components": {"location_trigger": "yard_power", "lock": "yard_lock"}},
            "yard_barricade": {"type": "lying", "components": {"location_trigger": "yard_power", "health": "yard_health"}},
            "yard_steam": {"type": "lying", "model_type": "trap_model", "controller_type": "trap_controller"},
            "yard_locked_chest": {"type": "loot", "components": {"lock": "yard_lock"}},
            "yard_event_chest": {"type": "loot"}, "yard_conveyor": {"type": "loot"}, "yard_dig_spot": {"type": "loot"}
          },
          "location_objects_view": {
            "yard_door": {"type": "lying", "prefab": "Locations/Mechanisms/door"},
            "yard_locked_door": {"type": "lying", "prefab": "Locations/Mechanisms/locked_door"},
            "yard_barricade": {"type": "lying", "prefab": "Locations/Mechanisms/barricade"},
            "yard_steam": {"type": "lying", "prefab": "Locations/Mechanisms/steam_jet"}
          },
          "loot_objects": {
            "yard_locked_chest": {"inventory": "loot_16"},
            "yard_dig_spot": {"inventory": "loot_16"},
            "yard_event_chest": {
              "inventory": "loot_16", "unlock_duration": 5, "unlock_start_trigger_id": "power", "unlock_end_trigger_id": "drilled"
            },
            "yard_conveyor": {"inventory": "loot_16", "unlock_requirement": {"type": "trigger_location", "trigger_id": "power"}}
          },
          "loot_object_views": {
            "yard_locked_chest": {"prefabs": ["Locations/Mechanisms/locked_chest"]},
            "yard_event_chest": {"prefabs": ["Locations/Mechanisms/event_chest"]},
            "yard_conveyor": {"prefabs": ["Locations/Mechanisms/conveyor"]},
            "yard_dig_spot": {"prefabs": ["Locations/Mechanisms/dig_spot"]}
          }
        }
        """;

    /// <summary>
    /// Both mechanism stages must share Yard for their comparison to hold. In it, "power" is read
    /// by the trigger door, the gate, the steam trap, the event chest and the conveyor, and through
    /// the yard_power component by the locked door and the barricade. The locked chest depends on
    /// its lock instead, the dig spot names no trigger, and the area uses "occupied". Rename the
    /// trigger in the data and in the callback together. Fell is given no Yard data, because that
    /// yard lists no resource objects and would leave nothing to use up.
    /// </summary>
    public static IReadOnlyList<Stage> List { get; } =
    [
        new PlayStage("play_mechanisms", data: Yard),
        new PlayStage("play_mechanisms_on", static battle => battle.Location.SetTrigger("power", true), data: Yard),
        new PlayStage("play_felling", Fell),
        new PlayStage("play_camera_effects", ShowCameraEffects),
    ];

    /// <summary>Uses up every resource near the player at once.</summary>
    static void Fell(BattleController battle)
    {
        // Distance is measured in all three axes and the limit is exclusive: a resource 10.9 away
        // drops to zero, while one at exactly 11 keeps its amount. Setting Amount in a single pass
        // makes every affected resource run out in the same call, without the player working on
        // any of them.
        foreach (var resource in battle.Location.ResourceObjects)
            if (Vector3.Distance(resource.Position, battle.Character.Position) < 11)
                resource.Amount = 0;
    }

    static void ShowCameraEffects(BattleController battle)
    {
        // The anchor is a child of the player's view, 0.9 above its origin, so it moves with the
        // player and the effect that reads it needs no update of its own.
        var hips = battle.PlayerView.Object.AddChild("hips", new Vector3(0, 0.9f, 0));
        // GenTransform is assigned in the initializer, before Init receives the camera, so the
        // effect already has its anchor when it is tied to the view.
        hips.AddComponent(new CommandBufferPixelate { GenTransform = hips.Transform }).Init(battle.LocationCamera);
        // This effect sits on the camera's own object, unlike the pixelation, which lives on the
        // player and is only handed the camera.
        battle.LocationCamera.Object.AddComponent(new EffectsController { DrunkEffectStrength = 1 });
    }
}
