/*
 * Builds the two on-screen ways to drive a vehicle, a group of push buttons and a sliding knob.
 * Each method adds its objects under the canvas it is given and returns the controller, which the
 * caller then has to start with Init, as VehicleStages does. The buttons and the knob name the
 * same two steering inputs, so either can do the turning. The pedals exist only among the buttons.
 */
using System.Numerics;
using Emberhold.Art.Hud;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Client.Ui.Vehicles;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Vehicles;

/// <summary>Layouts of the driving controls.</summary>
public static class VehicleControls
{
    /// <summary>
    /// Distance between neighbouring slots, counted from the middle of the panel: slot -2 lies at
    /// -248 and slot 1 at 124.
    /// </summary>
    const float Spacing = 124;

    /// <summary>Layout 0 steers with the buttons; layout 1 hides the two for turning, for use with a knob.</summary>
    public static TransportControlButtonsController Buttons(SceneObject canvas)
    {
        var panel = canvas.AddArea("driving");
        // The turning buttons get an area of their own so that one switch can hide both, while the
        // pedals and the speed limit, children of the panel itself, stay.
        var turning = panel.AddArea("turning");
        var turningStates = new StateSceneObject
        {
            Target = turning,
            States = [new() { Active = true }, new() { Active = false }],
        };
        // Takes slot 0, the gap left between the turning buttons at -2 and -1 and the pedals at 1
        // and 2.
        var speedLimit = HudButtons.Round(
            panel,
            0,
            HudButtons.Small,
            new SpeedLimitController(),
            new PushButtonContainer()
        );
        speedLimit.Container.Icon.Sprite = HudIcons.Get("speed");
        return panel.AddComponent(
            new TransportControlButtonsController
            {
                ButtonsControllers =
                [
                    Add(turning, -2, "transport_steer_left", -Vector2.UnitX),
                    Add(turning, -1, "transport_steer_right", Vector2.UnitX),
                    Add(panel, 1, "transport_break", -Vector2.UnitY),
                    Add(panel, 2, "transport_gas", Vector2.UnitY),
                ],
                SpeedLimitController = speedLimit,
                State = panel.AddComponent(new StateGroup { Elements = [panel.AddComponent(turningStates)] }),
            }
        );

        static ControlButtonGroup Add(SceneObject parent, int position, string key, Vector2 direction)
        {
            var button = HudButtons.Round(
                parent,
                position * Spacing,
                HudButtons.Large,
                new TransportControlButtonController(key),
                new PushButtonContainer()
            );
            button.Container.Icon.Sprite = KitIcons.Right;
            // The sprite points right, so it is turned by the angle of the direction: (0, 1) gives
            // 90 degrees, (0, -1) gives -90 and (-1, 0) half a turn.
            button.Container.Icon.Transform.LocalAngles = new Vector3(
                0,
                0,
                float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X))
            );
            return new ControlButtonGroup(direction, button);
        }
    }

    public static DynamicTransportControlElementController SteeringKnob(SceneObject canvas)
    {
        var zone = canvas.AddPinned("steering", Vector2.Zero, 120, 160, 360, 120);
        zone.Backing(60);
        // Only the horizontal axis is set, which is why one positive and one negative input are
        // enough.
        return zone.AddComponent(
            new DynamicTransportControlElementController
            {
                Knob = zone.AddIcon(Shapes.Disc, 88, Palette.Bone.WithAlpha(0.7f)).Rect,
                ReactionZone = zone.Rect,
                Axes = Vector2.UnitX,
                PositiveInput = "transport_steer_right",
                NegativeInput = "transport_steer_left",
            }
        );
    }
}
