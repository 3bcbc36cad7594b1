using System.Collections;
using System.Numerics;
using Emberhold.Client.Scene.Effects;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Death;

/// <summary>Turns a character's view into a corpse: the fall, the lootable body, and the fade-out of horde members.</summary>
sealed class CharacterDeath : IDisposable
{
    const float VerticalTolerance = 0.05f;
    const float DissolveDelay = 5;
    const float DissolveSeconds = 2;

    /// <summary>Seen from above, a lying body may seem to sit or crawl.</summary>
    static readonly Color DeadTint = new(0.6f, 0.6f, 0.65f);

    readonly CharacterController view;
    Vector3 deathPosition;
    bool isDissolving;

    public CharacterDeath(CharacterController view)
    {
        this.view = view;
        Ragdoll.OnRagdollFreezed += OnRagdollFrozen;
        Model.Inventories.InventoryChanged += OnInventoryChanged;
    }

    public bool IsDead { get; private set; }

    /// <summary>Darkens the dead, except the player's own bodies, which hold the lost bags.</summary>
    public Color Tint => IsDead && !Model.IsPlayerCreated ? DeadTint : Color.White;

    CharacterModel Model => view.Model;

    CharacterContainer Container => view.CharacterContainer;

    CharacterRagdoll Ragdoll => view.AnimatorController.Ragdoll;

    public void Dispose()
    {
        Ragdoll.OnRagdollFreezed -= OnRagdollFrozen;
        Model.Inventories.InventoryChanged -= OnInventoryChanged;
    }

    /// <param name="direction">The direction of the killing blow.</param>
    public void Kill(Vector3 direction, WeaponDescription? weapon, int hitState)
    {
        if (IsDead)
            return;
        Die();
        view.PlaySound(view.AvatarView.DeathSound);
        view.StartRoutine(FallNextFrame(PickDeathAnimation(direction, weapon, hitState)));
    }

    /// <summary>Shows a body that was dead before its view was built as it lay at the end of its fall.</summary>
    public void LieDown()
    {
        Die();
        view.AnimatorController.PoseDead();
        // The position that was saved is the corpse's, which lies beside the character's own.
        view.Transform.Position += (deathPosition - Container.DeathTransfrom.Position).OnGround();
        MoveMarkersToCorpse();
        view.StartRoutine(FreezeNextFrame());
    }

    public void Revive()
    {
        if (!IsDead || !Model.AvatarDescription.IsRevive)
            return;
        IsDead = false;
        SetLivingParts(true);
        Container.UseMarckController.Transform.LocalPosition = Vector3.Zero;
        Container.ContactShadow?.LocalPosition = Vector3.Zero;
        view.AnimatorController.Revive();
        view.SetStartPosition();
        view.UpdateCurrentWeapon();
    }

    /// <summary>Keeps the use target, the contact shadow and the saved position at the falling body.</summary>
    public void FollowCorpse()
    {
        if (view.AvatarView.FollowDeathPoint && Ragdoll.Phase != RagdollPhase.Frozen)
            MoveMarkersToCorpse();
    }

    public void CallOnUseless()
    {
        if (!IsDead)
            return;
        if (!isDissolving && Model.Inventories.IsEmpty && Model.AvatarDescription.IsHorde)
            view.StartRoutine(Dissolve());
        OnInventoryChanged(Model.Inventories);
    }

    void Die()
    {
        if (!view.IsPlaced)
            view.SetStartPosition();
        IsDead = true;
        deathPosition = Model.Position;
        SetLivingParts(false);
        if (!Model.AvatarDescription.IsRevive)
            view.CallOnDead();
        if (view.IsPlayer)
        {
            view.UseTargetChecker.HideController();
            view.EnemyTargetChecker.HideController();
        }
        Model.States.Activate(StateIds.CancelAction);
        // The use button shows whether it talks to a character or searches its body.
        view.Manager.Player!.Character.UseTarget.Refresh(Model);
    }

    void SetLivingParts(bool alive)
    {
        Container.TextName?.Object.Active = alive;
        Container.DecorPhysicsCollider?.Enabled = alive;
        foreach (var renderer in Container.Renderers)
        {
            renderer.Tint = Tint;
            if (alive)
                renderer.OwnMaterial().SetTag(XRayReplacement.Tag, XRayReplacement.CharacterTag);
            else
                renderer.OwnMaterial().RemoveTag(XRayReplacement.Tag);
        }
    }

    DeathAnimationView? PickDeathAnimation(Vector3 direction, WeaponDescription? weapon, int hitState)
    {
        var references = view.Manager.References;
        var names = references
            .AvatarDeathAnimationViews.GetValueOrDefault(view.AvatarView.DeathAnimations)
            ?.GetDeathAnimations(weapon?.Id ?? "");
        if (weapon is null || names is not { Count: > 0 })
            return null;
        var side = Vector3.Dot(direction, view.Transform.Forward) > 0 ? "b" : hitState.ToString();
        return references.DeathAnimationViews.GetValueOrDefault($"{names.Random(RandomSource.Cosmetic)}_{side}");
    }

    void OnInventoryChanged(IInventories inventories)
    {
        if (IsDead)
            (Model.IsPlayerCreated ? Container.MiniMapIconTombstone : Container.MiniMapIconLoot)?.Active =
                !inventories.IsEmpty;
    }

    void OnRagdollFrozen()
    {
        var root = view.Transform;
        var ground = GroundProjectionHelper.TryProject(root.Position, out var grounded) ? grounded : deathPosition;
        if (Math.Abs(ground.Y - root.Position.Y) > VerticalTolerance)
            root.Position = root.Position with { Y = ground.Y };
        MoveMarkersToCorpse();
        if (!Model.AvatarDescription.IsRevive)
            StripDeadCharacterComponents();
    }

    void MoveMarkersToCorpse()
    {
        var position = Container.DeathTransfrom.Position;
        if (!float.IsFinite(position.LengthSquared()))
            return;
        Container.UseMarckController.Transform.Position = position with { Y = view.Transform.Position.Y };
        Model.SyncPositionFromTransform(position with { Y = view.Transform.Position.Y });
        Model.Bounds = view.GetBounds();
        MoveAlongGround(Container.MiniMapIconLoot?.Transform, position);
        MoveAlongGround(Container.ContactShadow, position);
    }

    static void MoveAlongGround(Transform? part, Vector3 position) =>
        part?.Position = position with { Y = part.Position.Y };

    void StripDeadCharacterComponents()
    {
        Ragdoll.StripRagdollPhysics();
        view.AnimatorController.Dispose();
        Container.DecorPhysicsCollider?.Destroy();
        foreach (var effect in view.Object.GetComponentsInChildren<SfxInstanceController>())
            effect.Stop();
        view.StripLivingParts();
    }

    IEnumerator FallNextFrame(DeathAnimationView? animation)
    {
        yield return null;
        if (!IsDead)
            yield break;
        Container.BreathSfx?.Stop();
        view.AnimatorController.PlayDeath(animation);
    }

    /// <summary>Waits until the view is complete, because freezing strips it.</summary>
    IEnumerator FreezeNextFrame()
    {
        yield return null;
        if (IsDead)
            Ragdoll.Freeze();
    }

    IEnumerator Dissolve()
    {
        isDissolving = true;
        yield return Wait.Seconds(DissolveDelay);
        var material = Container.MeshRenderer.OwnMaterial();
        material.SetKeyword("DISSOLVE", true);
        for (var elapsed = 0f; elapsed < DissolveSeconds; elapsed += view.World.Time.Delta)
        {
            material.Values.Set("_Dissolve", elapsed / DissolveSeconds);
            yield return Wait.EndOfFrame;
        }
        view.BattleController.CharacterLeaveLocation(Model);
    }
}
