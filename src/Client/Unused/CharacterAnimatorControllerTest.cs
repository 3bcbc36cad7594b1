/*
 * Drives a character's animator from the keyboard, so that its poses can be tried without any game
 * action. Update passes each key pressed to Handle, which turns it into one call on the animator,
 * its hands or its aim. The only state kept here is the weapon list; the ragdoll's phase is read
 * from the animator.
 */
using System.Numerics;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Actors.Death;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>
/// Keyboard bench for a character's animator. 1 to 9 pick a weapon and A attacks; Q, W and E pick a tool and S gathers; D builds;
/// Space stops; the arrows hit; Tab toggles the ragdoll.
/// </summary>
public sealed class CharacterAnimatorControllerTest(CharacterAnimatorController animator) : Component, IUpdate
{
    static readonly string[] Weapons =
    [
        "",
        "knife",
        "club",
        "iron_axe",
        "signal_pistol",
        "arbalest",
        "scattergun",
        "hatchet",
        "pickaxe",
    ];

    public void Update()
    {
        foreach (var key in World.Input.Pressed)
            Handle(key);
    }

    void Handle(Key key)
    {
        switch (key)
        {
            case >= Key.Digit1 and <= Key.Digit9:
                // The key's distance from Digit1 is the index, so 4 picks index 3, "iron_axe". The
                // list needs an entry for each of the nine keys.
                animator.Hands.SetWeapon(Weapons[key - Key.Digit1], null, null, isUi: false, updateActionStance: true);
                break;
            case Key.A:
                animator.Attack(1);
                break;
            case Key.Q or Key.W or Key.E:
                // Q matches neither comparison and passes null as the tool.
                animator.SetTool(
                    key == Key.W ? "hatchet"
                    : key == Key.E ? "pickaxe"
                    : null
                );
                break;
            case Key.S:
                animator.Gather();
                break;
            case Key.D:
                animator.Build();
                break;
            case Key.Space:
                animator.StopActionStance();
                break;
            case Key.Up or Key.Down:
                animator.Aim.StartHitReaction(key == Key.Up ? Vector3.UnitZ : -Vector3.UnitZ);
                break;
            case Key.Left or Key.Right:
                animator.Aim.StartHitReaction(key == Key.Right ? Vector3.UnitX : -Vector3.UnitX);
                break;
            // The guarded case must stand before the plain Tab case, which catches every other
            // ragdoll phase and revives the character.
            case Key.Tab when animator.Ragdoll.Phase == RagdollPhase.Inactive:
                animator.PlayDeath(null);
                break;
            case Key.Tab:
                animator.Revive();
                break;
        }
    }
}
