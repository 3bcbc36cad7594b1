using System.Numerics;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Equipment;

public enum WeaponGenerationModuleSfxType
{
    None,
    AttackSfx,
    StartAttackSfx,
    SpellSfx,
    BulletShellSfx,
    HitSfx,
    BreakSfx,
    TrailSfx,
    LightSfx,
    WorkSfx,
}

/// <summary>An effect that a module adds, at a local position and Euler rotation.</summary>
public sealed record WeaponGenerationModuleSfx(
    WeaponGenerationModuleSfxType Type,
    Template Object,
    Vector3 Position,
    Vector3 Rotation = default
);

public sealed record WeaponGenerationModule(
    string ModuleId,
    Mesh? Mesh,
    params WeaponGenerationModuleSfx[] ModulesSfxs
);

/// <summary>A choice between modules.</summary>
public sealed record WeaponGenerationSlot(string SlotId, params WeaponGenerationModule[] Modules)
{
    /// <summary>The chosen module is drawn on the second weapon of a pair.</summary>
    public bool SecondWeapon { get; init; }

    public WeaponGenerationModule? GetModule(string moduleId) =>
        Array.Find(Modules, module => module.ModuleId == moduleId);
}

/// <summary>The modules of one weapon, registered under <see cref="Folder"/> plus its id.</summary>
public sealed record WeaponGenerationWeaponAsset(string WeaponId, params WeaponGenerationModule[] DefaultModules)
{
    public const string Folder = "Prefabs/LocationScreen/Characters/Equipment/WeaponConfig/";

    public bool IsSkinnedMeshRenderer { get; init; }

    public WeaponGenerationSlot[] Slots { get; init; } = [];

    public WeaponGenerationSlot GetSlot(string slotId) =>
        Array.FindLast(Slots, slot => slot.SlotId == slotId)
        ?? throw new KeyNotFoundException($"Weapon '{WeaponId}' has no slot '{slotId}'");
}

/// <param name="Modules">Slot id to module id; <see cref="EmptySlot"/> leaves a slot empty.</param>
public readonly record struct WeaponGenerationData(string WeaponId, IReadOnlyDictionary<string, string>? Modules = null)
{
    public const string EmptySlot = "null";

    public WeaponGenerationData(IInventoryStack stack)
        : this(stack.Id) { }
}

/// <summary>The renderers and containers that receive a generated weapon.</summary>
public sealed class WeaponGenerationView : Component
{
    public WeaponContainer WeaponContainer { get; set; } = null!;

    public ToolContainer? ToolContainer { get; set; }

    public SkinnedRenderer? SkinnedMeshRenderer { get; set; }

    public MeshRenderer? MeshFilter { get; set; }

    public MeshRenderer? SecondWeaponMeshFilter { get; set; }

    /// <summary>Parent of the generated effects.</summary>
    public SceneObject SfxContainer { get; set; } = null!;

    public List<SceneObject> SfxInstances { get; } = [];

    /// <summary>The weapon that is shown.</summary>
    public WeaponGenerationData Data { get; set; }
}
