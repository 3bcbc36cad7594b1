using System.Collections;
using System.Numerics;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Client.Scene.Targets;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Objects;

public sealed class LocationResourceContainer : SceneObjectContainer
{
    /// <summary>Carries the rotation and scale of the placement.</summary>
    public required Transform MeshTransform { get; init; }

    public NavigationObstacle? Obstacle { get; set; }

    /// <summary>Blocks walkers; null for resources that can be walked through.</summary>
    public Collider? Collider { get; set; }

    /// <summary>Its bounds are the resource's bounds. It need not be enabled.</summary>
    public required Collider ColliderDistance { get; init; }

    public required SphereCollider UseCollider { get; init; }

    /// <summary>The part that shakes and falls. Other meshes of the template stay behind as remains.</summary>
    public required MeshRenderer ResourceRenderer { get; init; }

    /// <summary>Inactive until the resource falls.</summary>
    public Body? ResourceRigidbody { get; set; }

    public required Material ResourceMaterial { get; init; }

    /// <summary>Pieces that replace the mesh during the break-down. Inactive until then.</summary>
    public SceneObject? FractureObject { get; set; }

    /// <summary>Played once the resource lies on the ground, at a height of its mesh.</summary>
    public (ParticleLook Look, float Height)? FallEffect { get; set; }

    /// <summary>Dissolve progress per second.</summary>
    public float DissolveSpeed { get; set; } = 1;

    /// <summary>Minimum and maximum yaw of the fall axis. It falls away from the player as far as they allow.</summary>
    public Vector2 RigidbodyFallDirection { get; set; } = new(0, 360);

    /// <summary>Peak sway after a hit, in degrees.</summary>
    public float ShakeAngle { get; set; }

    /// <summary>One-shot bursts played on every hit, with their height above the ground.</summary>
    public List<(ParticleLook Look, float Height)> HitEffects { get; } = [];
}

/// <summary>A gatherable object. Its chunk's batch draws it until it is first hit.</summary>
public sealed class LocationResourceController : SceneObjectController, IUseTargetController
{
    const float ShakeTime = 0.55f;
    const float FallTorque = 0.5f;

    /// <summary>How far a fall can deviate from straight away from the player, in degrees.</summary>
    const float FallSpread = 50;

    ChunkBatch batch = null!;
    Particles[]? effects;
    bool isGathered;

    public event Action<LocationResourceController>? OnGathered;

    public required LocationResourceContainer Container { get; init; }

    public ResourceObjectModel ResourceModel => (ResourceObjectModel)LocationObject;

    public ResourceObjectView ResourceView =>
        Location.Manager.References.ResourceObjectViews[ResourceModel.LocationObjectId];

    public bool CheckUse => ResourceModel.CanUse;

    public bool IsReady => ResourceModel.Description.ToolFinder.CheckTool(Location.BattleContext.Player.Character);

    public float Radius => Container.UseCollider.Radius;

    public string ControllerTag => "resource";

    public Collider Collider => Container.ColliderDistance;

    Transform Part => Container.ResourceRenderer.Transform;

    public void Init(LocationController location, ChunkBatch batch, ResourceObjectModel model)
    {
        this.batch = batch;
        Bind(location, model);
        UntilDisposed.ForwardContacts(model, Container.PhysicalCollisionControllers);
        model.OnAmountChanged += OnAmountChanged;
        model.OnBoundsUpdate += UpdateBounds;
        UntilDisposed.Add(() =>
        {
            model.OnAmountChanged -= OnAmountChanged;
            model.OnBoundsUpdate -= UpdateBounds;
        });
    }

    public void SetPosition(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Transform.Position = position;
        (Container.MeshTransform.Rotation, Container.MeshTransform.LocalScale) = (rotation, scale);
        ResourceModel.SetPosition(position);
        UpdateBounds();
    }

    void UpdateBounds() => ResourceModel.Bounds = Collider.Bounds;

    void OnAmountChanged(int oldAmount, int amount)
    {
        if (isGathered || amount >= oldAmount)
            return;
        LeaveBatch();
        foreach (var effect in effects ??= [.. Container.HitEffects.Select(CreateEffect)])
            effect.Play();
        StopRoutines();
        Part.LocalRotation = Quaternion.Identity;
        StartRoutine(amount > 0 ? Shake() : BreakDown());
    }

    void LeaveBatch()
    {
        var renderer = Container.ResourceRenderer;
        if (renderer.Object.Tag == ProceduralMeshHelper.IgnoreMeshCombine)
            return;
        renderer.Object.Tag = ProceduralMeshHelper.IgnoreMeshCombine;
        batch.Combine();
        renderer.Enabled = true;
    }

    Particles CreateEffect((ParticleLook Look, float Height) effect)
    {
        var holder = new SceneObject("hit effect", Object);
        holder.Transform.LocalPosition = new Vector3(0, effect.Height * Container.MeshTransform.LocalScale.Y, 0);
        return holder.AddComponent(new Particles(effect.Look) { PlayOnEnable = false });
    }

    IEnumerator Shake()
    {
        var axis = Angles.Direction(RandomSource.Cosmetic.Range(0f, 360f));
        for (var t = 0f; t < 1; t += World.Time.Delta / ShakeTime)
        {
            var angle = Container.ShakeAngle * MathF.Sin(t * 16) * (1 - t) * (1 - t);
            Part.LocalRotation = Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(angle));
            yield return null;
        }
        Part.LocalRotation = Quaternion.Identity;
    }

    IEnumerator BreakDown()
    {
        isGathered = true;
        Location.PlaySound(ResourceView.DissolveSound, Transform);
        OnGathered?.Invoke(this);
        Container.MiniMapIconLive?.Active = false;
        Container.MiniMapIconLoot?.Active = true;
        Location.BlockedSlots.RemoveSlots(this);
        Container.Collider?.Enabled = false;
        Container.Obstacle?.Enabled = false;

        var shown = Container.FractureObject ?? Part.Object;
        Part.Object.Active = false;
        shown.Active = true;
        var material = Container.ResourceMaterial.Copy();
        material.SetKeyword("DISSOLVE", true);
        foreach (var renderer in shown.GetComponentsInChildren<MeshRenderer>())
            (renderer.Material, renderer.Object.Tag) = (material, ProceduralMeshHelper.IgnoreMeshCombine);
        Topple();

        var fallEffect = Container.FallEffect;
        for (var t = 0f; t < 1; t += Container.DissolveSpeed * World.Time.Delta)
        {
            if (fallEffect is { } effect && Part.Up.Y < 0.3f)
            {
                var particles = CreateEffect(effect);
                particles.Transform.Position = Part.PointToWorld(new Vector3(0, effect.Height, 0));
                particles.Play();
                fallEffect = null;
            }
            // Stays at 0 for the first two thirds, so the fall is seen whole.
            material.Values.Set("_Dissolve", Math.Max(1 - 2 * MathF.Cos(t * MathF.PI / 2), 0));
            yield return null;
        }
        shown.Active = false;
    }

    void Topple()
    {
        if (Container.ResourceRigidbody is not { } body)
            return;
        foreach (var collider in body.Object.Components.OfType<Collider>())
            collider.Enabled = true;
        (body.Enabled, body.IsKinematic) = (true, false);
        body.AddAngularImpulse(Angles.Direction(GetFallAxis()) * FallTorque);
    }

    float GetFallAxis()
    {
        var away = Angles.YawOf(Transform.Position - Location.BattleContext.Player.Character.Position);
        // It topples towards the left of its axis.
        var axis = away + 90 + RandomSource.Cosmetic.Range(-FallSpread, FallSpread);
        var range = Container.RigidbodyFallDirection;
        return Math.Clamp(axis % 360, range.X, range.Y);
    }
}
