/*
 * Builds a weapon's look from its default modules plus the modules chosen for its slots, and puts
 * it on one or more views. GenerateWeapon picks the modules and combines their meshes once, then
 * gives each view the meshes, removes its old effects and, where asked, creates new ones. Effects
 * are created per view and listed in its SfxInstances, which is how the next call finds what to
 * remove.
 */
using System.Numerics;
using Emberhold.Client.Scene.Effects;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Equipment;

/// <summary>Assembles a weapon's mesh and effects from its modules.</summary>
/// <remarks>Stateless: the asset library caches the modules, and a mesh is freed with its last renderer.</remarks>
public static class WeaponGenerationController
{
    /// <summary>Replaces what the views show. They share one mesh.</summary>
    public static void GenerateWeapon(
        ReadOnlySpan<(WeaponGenerationView View, bool CreateSfx)> views,
        WeaponGenerationData data
    )
    {
        var path = WeaponGenerationWeaponAsset.Folder + data.WeaponId;
        var assets = World.Current.Assets;
        // An unknown weapon id leaves the views as they were, with their old mesh, effects and
        // data.
        if (!assets.Has<WeaponGenerationWeaponAsset>(path))
        {
            Log.Warning($"Weapon id '{data.WeaponId}' does not exist in WeaponGenerationContainer SO!");
            return;
        }
        var asset = assets.Find<WeaponGenerationWeaponAsset>(path)!;
        var modules = PickModules(asset, data);
        var mesh = CombineMesh(
            asset,
            [.. modules.Where(static pick => !pick.IsSecond).Select(static pick => pick.Module.Mesh).OfType<Mesh>()]
        );
        // With no second-weapon pick, FindLast returns a default tuple whose Module is null, hence
        // the null check. Second-weapon meshes are not combined: the last pick wins.
        var secondMesh = modules.FindLast(static pick => pick.IsSecond).Module?.Mesh;
        foreach (var (view, createSfx) in views)
        {
            if (asset.IsSkinnedMeshRenderer)
                view.SkinnedMeshRenderer!.Mesh = mesh;
            else
                view.MeshFilter!.Mesh = mesh;
            // Assigned even when null, so a second weapon from an earlier call does not stay
            // visible.
            if (view.SecondWeaponMeshFilter is { } second)
                second.Mesh = secondMesh;
            view.Data = data;
            // Old effects go even when no new ones are wanted, since they belong to the previous
            // weapon.
            RemoveEffects(view);
            if (createSfx)
                foreach (var sfx in modules.SelectMany(static pick => pick.Module.ModulesSfxs))
                    CreateEffect(view, sfx);
        }
    }

    /// <summary>
    /// Lists the default modules first, then the slot choices. Default A with choices scope: X and
    /// stock: "null" gives A, X. "null" is tested before the slot lookup, so it never throws; any
    /// other choice for an unknown slot does, before a view has changed. An unknown module id is
    /// skipped.
    /// </summary>
    static List<(WeaponGenerationModule Module, bool IsSecond)> PickModules(
        WeaponGenerationWeaponAsset asset,
        WeaponGenerationData data
    )
    {
        var picked = asset.DefaultModules.Select(static module => (module, false)).ToList();
        foreach (var (slotId, moduleId) in data.Modules ?? new Dictionary<string, string>())
            if (
                moduleId != WeaponGenerationData.EmptySlot
                && asset.GetSlot(slotId) is var slot
                && slot.GetModule(moduleId) is { } module
            )
                picked.Add((module, slot.SecondWeapon));
        return picked;
    }

    static Mesh? CombineMesh(WeaponGenerationWeaponAsset asset, Mesh[] meshes)
    {
        // A single module is shared as it is, so that its copies are drawn instanced.
        if (meshes.Length <= 1)
            return meshes.FirstOrDefault();
        var combined = Mesh.Combine(
            asset.WeaponId,
            Array.ConvertAll(meshes, static mesh => (mesh, Matrix4x4.Identity))
        );
        // The result takes the bind poses of the first mesh, so the modules of a skinned weapon
        // must share one skeleton.
        combined.BindPoses = meshes[0].BindPoses;
        return combined;
    }

    static void RemoveEffects(WeaponGenerationView view)
    {
        foreach (var effect in view.SfxInstances)
            view.WeaponContainer.RemoveDestroySFX(effect);
        view.SfxInstances.Clear();
    }

    /// <summary>
    /// Creates an effect and hands it to the container member for its type. If several modules
    /// bring the same type, the last one is referenced, so a slot's effect takes over from a
    /// default one; the others stay in SfxInstances and are still removed later.
    /// </summary>
    static void CreateEffect(WeaponGenerationView view, WeaponGenerationModuleSfx sfx)
    {
        var effect = sfx.Object.Create(sfx.Position, Angles.ToRotation(sfx.Rotation), view.SfxContainer);
        view.SfxInstances.Add(effect);
        var (weapon, particles) = (view.WeaponContainer, effect.GetComponent<SfxController>());
        switch (sfx.Type)
        {
            case WeaponGenerationModuleSfxType.AttackSfx:
                weapon.WeaponAttackSfx = particles;
                break;
            case WeaponGenerationModuleSfxType.StartAttackSfx:
                weapon.WeaponStartAttackSfx = particles;
                break;
            case WeaponGenerationModuleSfxType.SpellSfx:
                weapon.WeaponSpellSfx = particles;
                break;
            case WeaponGenerationModuleSfxType.BulletShellSfx:
                weapon.WeaponBulletShellSfx = particles;
                break;
            case WeaponGenerationModuleSfxType.HitSfx:
                weapon.WeaponHitSfx = particles;
                break;
            case WeaponGenerationModuleSfxType.BreakSfx:
                weapon.WeaponBreakSfx = particles;
                view.ToolContainer?.ToolBreakSfx = particles;
                break;
            case WeaponGenerationModuleSfxType.TrailSfx:
                weapon.WeaponTrail = effect.GetComponent<Trail>();
                break;
            case WeaponGenerationModuleSfxType.LightSfx:
                // Passes the object itself, not a particle controller; the base container ignores
                // it, and subclasses may override that.
                weapon.AddEffect(effect);
                break;
            case WeaponGenerationModuleSfxType.WorkSfx:
                view.ToolContainer?.ToolWorkSfx = particles;
                break;
        }
    }
}
