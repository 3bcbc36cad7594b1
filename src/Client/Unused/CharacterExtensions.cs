/*
 * Adds optional looks and reactions to characters: chests that open, damage stages, a shield that
 * deflects hits and weapon animations tied to an effect. The extensions subscribe to the model in
 * Init and take their scene objects from container components, doing without those that are
 * absent. Subscriptions to model events are undone through Cleanup. The two type tables at the end
 * register the effect view and the extensions under string keys.
 */
using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Actors.Extensions;
using Emberhold.Client.Scene.Effects;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Unused;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>A character that is a chest: it looks open once it is empty.</summary>
public sealed class CharacterChestContainer : CharacterContainer
{
    public Transform? ChestLidTransform { get; set; }

    /// <summary>Euler angles.</summary>
    public Vector3 ChestLidOpenRotation { get; set; }

    public SceneObject? OpenedGo { get; set; }

    public SceneObject? ClosedGo { get; set; }
}

/// <summary>Triggers the held weapon's own animator when the effect starts and ends.</summary>
sealed class WeaponAnimationEffectView : IEffectView
{
    readonly WeaponAnimationEffectViewDescription record;
    readonly CharacterAnimatorController animator;

    public WeaponAnimationEffectView(
        WeaponAnimationEffectViewDescription record,
        CharacterController character,
        IEffect _
    )
    {
        (this.record, animator) = (record, character.AnimatorController);
        // Creating the view is what starts the animation; Dispose sends the end trigger to the
        // same animator.
        animator.RunWeaponAnimation(record.WeaponAnimationStartTrigger);
    }

    public void Dispose() => animator.RunWeaponAnimation(record.WeaponAnimationEndTrigger);
}

/// <summary>Opens a chest character once it is empty.</summary>
sealed class ChestCharacterExtension : CharacterExtensionBase
{
    public override void Init()
    {
        Model.Inventories.InventoryChanged += Show;
        Cleanup.Add(() => Model.Inventories.InventoryChanged -= Show);
        // The event reports only changes, so the first look has to be set by hand.
        Show(Model.Inventories);
    }

    void Show(IInventories contents)
    {
        if (Container is not CharacterChestContainer chest)
            return;
        // Runs on each inventory change, so a chest that is filled again closes: the lid returns
        // to zero angles and the two objects swap.
        chest.ChestLidTransform?.LocalAngles = contents.IsEmpty ? chest.ChestLidOpenRotation : Vector3.Zero;
        chest.OpenedGo?.Active = contents.IsEmpty;
        chest.ClosedGo?.Active = !contents.IsEmpty;
    }
}

/// <summary>The look of a character whose health is at most <c>Percent</c>.</summary>
public readonly record struct VisualState(int Percent, SceneObject StateRootGo);

public sealed class VisualStatesCharacterExtensionContainer : Component
{
    /// <summary>In ascending order of health.</summary>
    public List<VisualState> States { get; } = [];
}

/// <summary>Shows damage stages by remaining health.</summary>
sealed class VisualStatesCharacterExtension : CharacterExtensionBase
{
    public override void Init()
    {
        // The pattern asks for at least one state, which Show relies on when it falls back to the
        // last one. The "health" stat must be a LimitedResource, or the cast throws.
        if (Controller.GetComponent<VisualStatesCharacterExtensionContainer>() is { States: [_, ..] states })
            FollowStat("health", health => Show(states, (LimitedResource)health));
    }

    static void Show(List<VisualState> states, LimitedResource health)
    {
        // A maximum of zero counts as 0 percent, which avoids a division by zero.
        var percent = health.Maximum > 0 ? (health.GetAmount() / health.Maximum * 100).ToInt() : 0;
        // Takes the first state whose limit is not below the health, hence the ascending order.
        // With limits 25, 50 and 100, a health of 30 out of 100 picks 50. Health above the highest
        // limit falls back to the last state.
        var chosen = states.FirstOrDefault(state => state.Percent >= percent, states[^1]);
        foreach (var state in states)
            state.StateRootGo.Active = state == chosen;
    }
}

public sealed class ShieldCharacterExtensionContainer : Component
{
    public SfxInstanceController ReflectBulletSfx { get; set; } = null!;
}

/// <summary>Shows harmless hits from the front glancing off a shield.</summary>
sealed class ShieldArmedCharacterExtension : CharacterExtensionBase
{
    public override void Init()
    {
        Model.OnHit += OnHit;
        Cleanup.Add(() => Model.OnHit -= OnHit);
    }

    void OnHit(
        CharacterModel character,
        int damage,
        Vector3 sourcePosition,
        WeaponDescription? weapon,
        int hitState,
        string avatarId
    )
    {
        // The dot product is positive when the source lies in the half space ahead. For a
        // character at the origin facing +Z, a source at (0, 0, 5) gives 5 and counts; one exactly
        // to the side gives 0 and does not.
        var isFrontal = Vector3.Dot(sourcePosition - Model.Position, Model.Forward) > 0;
        // The null test comes first because the weapon's Id is needed for the lookup. Hits that
        // did damage, or whose weapon view has HitMarkFx off, get no shield reaction.
        if (weapon is null || damage > 0 || !isFrontal || !Manager.References.WeaponViews[weapon.Id].HitMarkFx)
            return;
        // Only the spark effect depends on the container; the sound plays without it.
        Controller.GetComponent<ShieldCharacterExtensionContainer>()?.ReflectBulletSfx.Play();
        Controller.PlaySound("sounds_police_station_shield_damage");
    }
}

sealed class UnusedEffectViewTypes : TypeTable<IEffectView>
{
    public UnusedEffectViewTypes()
    {
        Add<WeaponAnimationEffectView>("weapon_animation");
    }
}

sealed class UnusedCharacterExtensionTypes : TypeTable<CharacterExtensionBase>
{
    public UnusedCharacterExtensionTypes()
    {
        Add<ChestCharacterExtension>("character_chest");
        Add<VisualStatesCharacterExtension>("visual_states");
        Add<ShieldArmedCharacterExtension>("shield_armed");
        Add<TutorialSpeechCharacterExtension>("tutorial_speech");
        Add<TutorialProgressCharacterExtension>("tutorial_progress");
    }
}
