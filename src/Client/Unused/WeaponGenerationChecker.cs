/*
 * Builds a weapon by hand from an id and a set of modules, to look at it and hear its effects.
 * Generate writes the result into the view given to the constructor, and PlaySfx reads the effects
 * back from that view's containers, so Generate normally comes first. Changes to the properties
 * show only after the next Generate.
 */
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Developer tool: assembles a weapon from chosen modules into one view and plays its effects.</summary>
public sealed class WeaponGenerationChecker(WeaponGenerationView view) : Component
{
    public bool GenerateSfx { get; set; } = true;

    public string WeaponId { get; set; } = "";

    /// <summary>Slot id to module id.</summary>
    public Dictionary<string, string> Modules { get; } = [];

    public void Generate()
    {
        WeaponGenerationController.GenerateWeapon([(view, GenerateSfx)], new WeaponGenerationData(WeaponId, Modules));
        Log.Info("Generation complete!");
    }

    public void PlaySfx()
    {
        var (weapon, tool) = (view.WeaponContainer, view.ToolContainer);
        // Collected anew on each call, so effects from the latest generation are used. The tool
        // container may be null, and the loop skips effects that do not exist; the rest are
        // activated together, without waiting for one another.
        SfxController?[] effects =
        [
            weapon.WeaponAttackSfx,
            weapon.WeaponBulletShellSfx,
            weapon.WeaponStartAttackSfx,
            weapon.WeaponSpellSfx,
            weapon.WeaponHitSfx,
            weapon.WeaponBreakSfx,
            tool?.ToolBreakSfx,
            tool?.ToolWorkSfx,
        ];
        foreach (var effect in effects)
            if (effect.Exists())
                effect.Activate();
    }
}
