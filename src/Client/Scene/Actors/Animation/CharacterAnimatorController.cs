/*
 * Turns calls such as Attack, Gather or SetSneakMode into triggers, numbers and layer weights of a
 * character's animator. Actions pass through StartAction, often by way of StartBareHanded, and
 * StopActionStance ends them; both depend on currentAction, the trigger started last. Lasting
 * modes are kept in fields, from which UpdateMovementMode picks a single movement mode. Held
 * items, IK and lean, body displacement and the fall belong to Hands, Aim, Shift and Ragdoll.
 * CharacterContainer has to be assigned before Init, since the animator is reached through it.
 */
using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Actors.Death;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;
using P = Emberhold.Client.Scene.Actors.Animation.CharacterParameters;

namespace Emberhold.Client.Scene.Actors.Animation;

/// <summary>Drives one character's state machine: movement mode, actions, and the items in its hands.</summary>
public class CharacterAnimatorController : Component, ILateUpdate, IDisposable
{
    public const int ColdMoveMode = 9;

    /// <summary>Carries a bowl in both hands.</summary>
    public const int EmberMoveMode = 10;

    /// <summary>At speed 1, every attack and tool clip strikes this long after it starts.</summary>
    public const float ImpactSeconds = 0.5f;
    const int LookOutEmotion = 4;
    const float SimplePissSeconds = 3;

    /// <summary>
    /// Trigger hash of the action started last, or 0 when there is none to stop.
    /// StopAnyAttackAnimation stores ActionStop here as a marker that the stance still needs its
    /// cleanup.
    /// </summary>
    int currentAction;
    /// <summary>
    /// The trigger last sent to the weapon's own animator, which runs apart from the body's. It is
    /// kept so that StartWeaponAction can withdraw it.
    /// </summary>
    int currentWeaponAction;
    /// <summary>
    /// This and the sneaking mode below count only while no weapon is held, as a weapon brings its
    /// own pair.
    /// </summary>
    int moveModeNormal = (int)WeaponMovementAnimation.Free;
    int moveModeSneak = (int)WeaponMovementAnimation.SneakFree;
    bool pissMode;
    bool sneakMode;
    bool coldMode;
    bool isBlueprintOpen;
    /// <summary>
    /// The delayed hiding of a closed plan, kept so that Build can call it off.
    /// </summary>
    Routine? blueprintHiding;

    /// <summary>
    /// The helpers receive a controller whose CharacterContainer and hand transforms are still
    /// unset, so their constructors must not read them.
    /// </summary>
    public CharacterAnimatorController()
    {
        Aim = new CharacterAim(this);
        Shift = new BodyShift(this);
        Hands = new CharacterHands(this);
        Ragdoll = new CharacterRagdoll(this);
    }

    public CharacterContainer CharacterContainer { get; set; } = null!;

    public Transform? SpineTransform { get; set; }

    /// <summary>Attachment point of right-handed items.</summary>
    public Transform? RightHandTransform { get; set; }

    public Transform? LeftHandTransform { get; set; }

    public Transform? BackTransform { get; set; }

    public Animator Animator => CharacterContainer.Animator;

    public CharacterAim Aim { get; }

    public BodyShift Shift { get; }

    public CharacterHands Hands { get; }

    public CharacterRagdoll Ragdoll { get; }

    public WeaponContainer? WeaponContainer => Hands.Weapon?.WeaponContainer;

    /// <summary>Null on a figure without a game, whose hands stay empty.</summary>
    public GameManager? Manager { get; private set; }

    /// <summary>A freezing character hugs itself, so its weapon and tool stay hidden.</summary>
    public bool IsCold => coldMode;

    /// <summary>Playback speed of the next attack.</summary>
    public float AttackSpeed { get; set; } = 1;

    /// <summary>
    /// Playback speed for Gather and GatherHands, read when the clip starts and kept until it is
    /// set again. A blow due after 0.25 seconds needs 0.5 / 0.25 = 2, as SpeedToStrikeAfter
    /// computes.
    /// </summary>
    public float GatherSpeed { get; set; } = 1;

    public bool SitOnBike
    {
        get;
        set
        {
            // A container that lacks the wanted machine keeps the one in use. The movement mode is
            // sent after the swap, so that it reaches the machine that is now running.
            field = value;
            Animator.Machine =
                (value ? CharacterContainer.BikeAnimatorController : CharacterContainer.CommonAnimatorController)
                ?? Animator.Machine;
            UpdateMovementMode();
        }
    }

    /// <summary>
    /// Asks the animator's state, not currentAction. Just after StartAction it can still be false,
    /// because a trigger takes effect only when the animator next updates.
    /// </summary>
    bool IsInAction => Animator.HasTag(P.ActionIdle) || Animator.HasTag(P.ActionProcess);

    /// <summary>The playback speed at which an attack or tool clip strikes after the given time.</summary>
    public static float SpeedToStrikeAfter(double seconds) => seconds > 0 ? (float)(ImpactSeconds / seconds) : 1;

    public void Init(GameManager? manager)
    {
        Manager = manager;
        Ragdoll.Init();
        Animator.Enabled = true;
        CharacterContainer.BlueprintObject?.Active = false;
        UpdateMovementMode();
    }

    /// <summary>
    /// Revive calls this too, on a controller that lives on, so it may release only what can be
    /// taken again later.
    /// </summary>
    public void Dispose() => Hands.Empty();

    /// <summary>
    /// Lean and shift are added to the pose of the current frame, so they have to come after the
    /// clips. Once the ragdoll is active it moves the body alone, and neither is applied.
    /// </summary>
    public void LateUpdate()
    {
        if (Ragdoll.Phase == RagdollPhase.Inactive)
        {
            Aim.UpdateLean(World.Time.Delta);
            Shift.Apply(World.Time.Delta);
        }
        else
            Ragdoll.Update(World.Time.Delta);
    }

    /// <summary>Plays the record's lead-in clip, if it has one, and then falls as a ragdoll.</summary>
    public virtual void PlayDeath(DeathAnimationView? view)
    {
        // A null view or a delay of zero fails this pattern, and the ragdoll then starts within
        // this call.
        if (view is { DeathAnimationDelay: > 0 })
            StartRoutine(PlayDeathDelay(view));
        else
            FallAsRagdoll(view);
    }

    /// <summary>Shows the end of the death clip at once, with empty hands.</summary>
    public void PoseDead()
    {
        Hands.Empty();
        // Time 1 is the end of the clip. Animate evaluates it right away, so the body does not
        // stand for a frame.
        Animator.Play(P.Die, time: 1);
        Animator.Animate();
    }

    /// <summary>Undoes <see cref="PlayDeath"/>.</summary>
    public void Revive()
    {
        // Comes first, because a PlayDeathDelay still waiting would otherwise start the ragdoll
        // after the revival.
        StopRoutines();
        Ragdoll.Stop();
        // The items were dropped; the next SetWeapon or SetTool takes new views.
        Dispose();
        Animator.Play(P.Stand);
    }

    /// <summary>Marks a rare creature with a coloured rim light.</summary>
    public void SetAsElite(Color rimColor)
    {
        var material = CharacterContainer.MeshRenderer.OwnMaterial();
        material.SetKeyword("RIM", true);
        material.Values.Set("_RimColor", rimColor);
    }

    public void SetVisible(bool value) => Hands.SetVisible(value);

    public void SetMoveSpeed(float speed) => Animator.SetFloat(P.MoveSpeed, speed);

    public void SetBootsSpeed(float speed) => Animator.SetFloat(P.BootsSpeed, speed);

    public void SetMoveModes(int normal, int sneak)
    {
        (moveModeNormal, moveModeSneak) = (normal, sneak);
        UpdateMovementMode();
    }

    public void SetSneakMode(bool value) => SetMode(ref sneakMode, value);

    public void SetPissMode(bool value) => SetMode(ref pissMode, value);

    public void SetColdMode(bool value)
    {
        // Entering the mode ends the running action, which puts the weapon back in hand, so the
        // hiding below has to follow. On leaving, the weapon returns unless the character is on a
        // bike, and the tool only if there is no weapon.
        SetMode(ref coldMode, value);
        ActivateWeapon(!value && !SitOnBike);
        ActivateTool(!value && Hands.Weapon is null);
    }

    public void Stink(bool value)
    {
        if (value)
            CharacterContainer.StinkSfx?.Play();
        else
            CharacterContainer.StinkSfx?.Stop();
    }

    /// <summary>Overrides the movement mode until the next <see cref="UpdateMovementMode"/>.</summary>
    public void ChangeMovementMode(int moveMode) => Animator.SetInt(P.MoveMode, moveMode);

    /// <summary>
    /// The first match wins: a freezing character that sneaks with a weapon gets ColdMoveMode,
    /// whatever the weapon asks for. Call this after a change to any of the values read here, since
    /// nothing else sends them to the animator.
    /// </summary>
    public void UpdateMovementMode() =>
        ChangeMovementMode(
            pissMode ? (int)WeaponMovementAnimation.Piss
            : coldMode ? ColdMoveMode
            : WeaponContainer is { } weapon ? (int)(sneakMode ? weapon.SneakAnimation : weapon.MovementAnimation)
            : sneakMode ? moveModeSneak
            : moveModeNormal
        );

    /// <summary>Starts an action, or restarts it if it is already running.</summary>
    /// <param name="trigger">Hash of the action's trigger.</param>
    /// <param name="index">Selects a variant of the clip.</param>
    public void StartAction(int trigger, int index = 0, float speed = 1)
    {
        // A stop left over from the previous action would end the new one as soon as it began.
        Animator.ResetTrigger(P.ActionStop);
        Animator.ResetTrigger(P.ActionProcessStop);
        if (trigger != currentAction || !IsInAction)
            Animator.SetTrigger(trigger);
        // Withdraws the replaced action's trigger, in case it was not used up yet. If the same
        // action is already in its process state, the process is stopped instead, so that the
        // trigger below starts it over.
        if (trigger != currentAction)
            Animator.ResetTrigger(currentAction);
        else if (Animator.HasTag(P.ActionProcess))
            Animator.SetTrigger(P.ActionProcessStop);
        Animator.SetTrigger(P.ActionProcess);
        Animator.SetFloat(P.ActionSpeed, speed);
        Animator.SetInt(P.ActionIndex, index);
        // Assigned last, as the comparisons above need the previous action.
        currentAction = trigger;
    }

    /// <summary>Ends the action pose and puts the weapon back in hand.</summary>
    /// <param name="force">Also stops a pose that was not started through <see cref="StartAction"/>.</param>
    public void StopActionStance(bool force = false)
    {
        // With nothing started, an unforced call leaves weapon, IK and blueprint alone, so it can
        // be repeated freely.
        if (!force && currentAction == 0)
            return;
        // An action that is started and stopped within one frame must not begin afterwards.
        Animator.ResetTrigger(currentAction);
        currentAction = 0;
        Hands.SwitchTool(useTool: false);
        // Set only if there is something to stop: a stop raised while idle would stay pending and
        // cut off a later action. Writing false also clears one that is already waiting.
        Animator.SetBool(P.ActionStop, force || IsInAction);
        SetThrowingLayerWeight(0);
        Hands.SetWeaponIK();
        CloseBlueprint();
        WeaponContainer?.StopTrail();
    }

    public void SetActionStopTrigger() => Animator.SetTrigger(P.ActionStop);

    /// <summary>
    /// Without a weapon the fists are used. The weapon's start effect is activated before the clip
    /// is chosen, so it also plays for an attack animation that has no case here.
    /// </summary>
    public void Attack(int hitState)
    {
        Hands.SwitchTool(useTool: false);
        WeaponContainer?.WeaponStartAttackSfx?.Activate();
        var (trigger, ikTargets) = (WeaponContainer?.AttackAnimation ?? WeaponAttackAnimation.Fists) switch
        {
            WeaponAttackAnimation.Fists => (P.ActionAttackMeleeFists, 0),
            WeaponAttackAnimation.OneHand => (P.ActionAttackMeleeOneHand, 0),
            WeaponAttackAnimation.TwoHands => (P.ActionAttackMeleeTwoHands, 1),
            WeaponAttackAnimation.Pistol => (P.ActionAttackRangePistol, 0),
            WeaponAttackAnimation.TwoHandPistols => (P.ActionAttackRangePistol, 1),
            WeaponAttackAnimation.DualPistols => (P.ActionAttackRangeDual, 0),
            WeaponAttackAnimation.ScoutRifle or WeaponAttackAnimation.AutoRifle => (P.ActionAttackRangeRifle, 2),
            WeaponAttackAnimation.Shotgun => (P.ActionAttackRangeShotgun, 2),
            WeaponAttackAnimation.Winchester => (P.ActionAttackRangeWinchester, 2),
            WeaponAttackAnimation.Heavy => (P.ActionAttackHeavy, 1),
            WeaponAttackAnimation.Minigun => (P.ActionAttackMinigun, 1),
            WeaponAttackAnimation.Bow => (P.ActionAttackBowStart, 1),
            _ => (0, 0),
        };
        if (trigger == 0)
            return;
        // A bow has moving parts of its own, so its animator gets the same trigger as the body.
        if (trigger == P.ActionAttackBowStart)
            StartWeaponAction(trigger);
        StartAction(trigger, hitState, AttackSpeed);
        Hands.UseWeaponIK(ikTargets);
    }

    public void SpecialAttack(int index, bool useIk)
    {
        StartAction(P.AttackSpecial, index, AttackSpeed);
        Hands.UseWeaponIK(useIk ? 2 : 0);
    }

    public void FireRangeAttackAnimation(int hitState) =>
        StartBowAction(P.ActionAttackBowFire, P.ActionAttackBowOvercharged, hitState);

    public void StartOverchargeAnimation(int hitState) =>
        StartBowAction(P.ActionAttackBowOvercharged, P.ActionAttackBowFire, hitState);

    /// <summary>
    /// Withdraws a shot that the animator has not begun yet; a clip already playing goes on.
    /// </summary>
    public void StopRangeAttackAnimation() => Animator.ResetTrigger(P.ActionAttackBowFire);

    public void StopOverchargedRangeAttackAnimation() => Animator.ResetTrigger(P.ActionAttackBowOvercharged);

    /// <summary>
    /// Stops only the weapon's animator. The body's pose is ended by FullStopRangeAttackAnimation
    /// or StopActionStance.
    /// </summary>
    public void StopBowAttackAnimation() => StartWeaponAction(P.ActionStop);

    /// <summary>
    /// Clears the three bow triggers as well as stopping both animators, so that no queued draw or
    /// shot begins after the stop. It leaves currentAction set, which lets a later StopActionStance
    /// do the rest of the cleanup.
    /// </summary>
    public void FullStopRangeAttackAnimation()
    {
        StopBowAttackAnimation();
        Animator.ResetTrigger(P.ActionAttackBowStart);
        StopOverchargedRangeAttackAnimation();
        StopRangeAttackAnimation();
        SetActionStopTrigger();
    }

    /// <summary>
    /// Breaks off the clip without restoring the hands: tool, IK and blueprint remain as they are
    /// until StopActionStance.
    /// </summary>
    public void StopAnyAttackAnimation()
    {
        WeaponContainer?.StopTrail();
        StopBowAttackAnimation();
        Animator.ResetTrigger(currentAction);
        SetActionStopTrigger();
        // Non-zero, so that the next StopActionStance still runs.
        currentAction = P.ActionStop;
    }

    /// <summary>Sets a trigger on the held weapon's own animator.</summary>
    public void RunWeaponAnimation(string trigger)
    {
        // Does not touch currentWeaponAction, so a trigger sent this way is not withdrawn by the
        // next StartWeaponAction.
        if (WeaponContainer?.WeaponAnimator is { } animator)
            animator.SetTrigger(trigger);
        else
            Log.Error("Equiped weapon has no animator!");
    }

    public void Gather(int animationIndex = 0)
    {
        // Falls back to bare hands, where animationIndex is dropped because that action always
        // uses variant 0.
        if (Hands.Tool?.ToolContainer is not { } held)
        {
            GatherHands();
            return;
        }
        Hands.SwitchTool(useTool: true);
        var trigger = held.WorkAnimation switch
        {
            ToolWorkAnimation.Hatchet => P.ActionGatherHatchet,
            ToolWorkAnimation.Pickaxe => P.ActionGatherPickaxe,
            ToolWorkAnimation.C4 => P.ActionPlantC4,
            ToolWorkAnimation.Drill => P.ActionDrill,
            ToolWorkAnimation.Shovel => P.ActionDig,
            _ => 0,
        };
        // A tool whose animation has no case above is still taken in hand and gripped, but no clip
        // starts.
        if (trigger != 0)
            StartAction(trigger, animationIndex, GatherSpeed);
        Aim.SetLeftHandTransformIK(held.LeftHand0TargetIK);
    }

    public void GatherHands() => StartBareHanded(P.ActionGatherHands, 0, GatherSpeed);

    public void DigOut()
    {
        // The tool must be set before Gather, which picks the digging clip from the tool in hand.
        // The speed is reset because one left from earlier gathering would otherwise apply.
        SetTool("shovel");
        GatherSpeed = 1;
        Gather();
    }

    public void UseContainer() => StartBareHanded(P.ActionUseContainer);

    public void PlaceTankHeart() => StartBareHanded(P.ActionHordeHeart);

    public void TakeShower() => StartBareHanded(P.ActionTakeShower);

    public void UseTerminal() => StartBareHanded(P.ActionTerminal);

    /// <summary>
    /// Hides only the tool. Unlike StartBareHanded, it leaves the weapon and the left hand's IK
    /// target as they are.
    /// </summary>
    public void UseCrossbow()
    {
        ActivateTool(false);
        StartAction(P.ActionArbalet);
    }

    public void Roll() => StartAction(P.ActionRoll);

    public void LookOut() => StartBareHanded(P.ActionEmotion, LookOutEmotion);

    /// <summary>
    /// Only withdraws the trigger if it is still waiting; ending the pose takes StopActionStance.
    /// </summary>
    public void StopLookOut() => Animator.ResetTrigger(P.ActionEmotion);

    public void ShowEmotion(int index)
    {
        // Clears currentAction, so that showing the same emotion again counts as a new action. It
        // also puts the weapon back and may raise a stop, which is why the bare-handed start,
        // undoing both, has to come second.
        StopActionStance();
        StartBareHanded(P.ActionEmotion, index);
    }

    /// <summary>Hides weapon and tool and starts an action.</summary>
    public void StartBareHanded(int trigger, int index = 0, float speed = 1)
    {
        ActivateWeapon(false);
        ActivateTool(false);
        Aim.SetLeftHandTransformIK(null);
        StartAction(trigger, index, speed);
    }

    /// <summary>
    /// Plays the clip and the effect but does not set the movement mode. Calling SetPissMode(true)
    /// afterwards would end this action, so the mode goes first.
    /// </summary>
    public void Piss()
    {
        StartBareHanded(P.ActionPiss);
        CharacterContainer.UrineSfx?.Play();
    }

    /// <summary>
    /// Ends the effect only; the pose lasts until StopActionStance.
    /// </summary>
    public void StopPiss() => CharacterContainer.UrineSfx?.Stop();

    /// <summary>Plays only the effect, for a few seconds.</summary>
    public void PissSimple()
    {
        CharacterContainer.UrineSfx?.Play();
        CharacterContainer.UrineSfx?.Stop(SimplePissSeconds);
    }

    /// <summary>Unrolls the building plan.</summary>
    public void Build()
    {
        StartBareHanded(P.ActionUseScheme);
        if (CharacterContainer.BlueprintObject is not { } blueprint)
            return;
        // A plan closed a moment ago is still waiting to be hidden, and that routine would switch
        // off the one being opened now.
        blueprintHiding?.Stop();
        blueprint.Active = isBlueprintOpen = true;
        CharacterContainer.BlueprintAnimator?.SetTrigger("Open");
    }

    /// <summary>
    /// Ends the pose and the plan but neither returns the weapon nor clears currentAction, so
    /// StopActionStance still has work to do afterwards.
    /// </summary>
    public void StopBuild()
    {
        Animator.SetBool(P.ActionStop, IsInAction);
        CloseBlueprint();
    }

    /// <summary>Puts a throwable item into the right hand.</summary>
    public void SetThrowItem(SceneObject item)
    {
        StopAnyAttackAnimation();
        ActivateWeapon(false);
        ActivateTool(false);
        // Without a right hand the item hangs on the character itself. The trigger resets below
        // keep an earlier throw or cancel from firing with the new item.
        item.SetParent((RightHandTransform ?? Transform).Object);
        Animator.ResetTrigger(P.ThrowItem);
        Animator.ResetTrigger(P.SneakThrowItem);
        Animator.ResetTrigger(P.CancelThrowItem);
    }

    public void PrepareToThrowItem() => StartThrowAction(P.PrepareToThrowItem, isFinal: false);

    public void ReadyToThrowItem() => StartAction(P.ReadyToThrowItem);

    public void ThrowItem() => StartThrowAction(P.ThrowItem, isFinal: true);

    public void SneakThrowItem() => StartAction(P.SneakThrowItem);

    public void CancelThrowItem()
    {
        // Takes the throwing layer out first, so that an aim set through SetThrowDistance does not
        // linger over the cancel clip.
        SetThrowingLayerWeight(0);
        StartThrowAction(P.CancelThrowItem, isFinal: true);
    }

    public void SetThrowDistance(float distance, float layerWeight)
    {
        SetThrowingLayerWeight(layerWeight);
        Animator.SetFloat(P.ThrowDistance, distance);
    }

    public float GetThrowingLayerWeight() => Animator.GetLayerWeight(Animator.GetLayerIndex("Throwing"));

    public void SetThrowingLayerWeight(float weight) =>
        Animator.SetLayerWeight(Animator.GetLayerIndex("Throwing"), weight);

    public void SetRotationParameter(float value) => Animator.SetFloat(P.Rotation, value);

    public void SetBikeWeaponAimingWeight(float weight) =>
        Animator.SetLayerWeight(Animator.GetLayerIndex("WeaponAiming"), weight);

    public void SetAimAngle(float angle) => Animator.SetFloat(P.AimAngle, angle);

    /// <inheritdoc cref="CharacterHands.SetTool"/>
    public void SetTool(string? key, CharacterController? holder = null) => Hands.SetTool(key, holder);

    public void ActivateWeapon(bool active) => Hands.ActivateWeapon(active);

    public void ActivateTool(bool active) => Hands.ActivateTool(active);

    public void EnableTrail() => Hands.CanDrawTrail = true;

    /// <summary>Also ends a ribbon whose clip is broken off before its own end of the trail.</summary>
    public void DisableTrail()
    {
        Hands.CanDrawTrail = false;
        WeaponContainer?.StopTrail(fade: true);
    }

    void SetMode(ref bool mode, bool value)
    {
        // Only entering a mode ends the running action; leaving one does not. The movement mode is
        // sent again even if the value is unchanged, which also drops an override made by
        // ChangeMovementMode.
        if (value)
            StopActionStance();
        mode = value;
        UpdateMovementMode();
    }

    void StartThrowAction(int trigger, bool isFinal)
    {
        // Written before the trigger, so that the flag is already right when the machine acts on
        // it: false while preparing, true for a throw or a cancel.
        Animator.SetBool(P.ThrowStartedOrCancelled, isFinal);
        StartAction(trigger);
    }

    void StartBowAction(int trigger, int replacedTrigger, int hitState)
    {
        StartWeaponAction(trigger);
        Hands.UseWeaponIK(1);
        // Fire and overcharge exclude each other, so the one not chosen is withdrawn and cannot
        // follow the other.
        Animator.ResetTrigger(replacedTrigger);
        StartAction(trigger, hitState, AttackSpeed);
    }

    void StartWeaponAction(int trigger)
    {
        if (WeaponContainer?.WeaponAnimator is not { } animator)
            return;
        // The reset comes before the set, so repeating the same trigger still leaves it raised.
        // Weapons without an animator are passed over silently, which lets callers skip the check.
        animator.ResetTrigger(currentWeaponAction);
        animator.SetTrigger(currentWeaponAction = trigger);
    }

    void CloseBlueprint()
    {
        // StopBuild and StopActionStance may both arrive here for the same plan; the second call
        // must not trigger the closing or its routine again. The flag is set only when a blueprint
        // object exists, so HideBlueprint can rely on it.
        if (!isBlueprintOpen)
            return;
        isBlueprintOpen = false;
        CharacterContainer.BlueprintAnimator?.SetTrigger("Close");
        blueprintHiding = StartRoutine(HideBlueprint());
    }

    IEnumerator HideBlueprint()
    {
        // The object stays active for this time so that the closing animation can be seen.
        yield return Wait.Seconds(CharacterContainer.BlueprintDisableTime);
        CharacterContainer.BlueprintObject!.Active = false;
    }

    /// <summary>
    /// The ragdoll is inactive during the wait, so lean and shift continue and the items stay in
    /// hand until the fall.
    /// </summary>
    IEnumerator PlayDeathDelay(DeathAnimationView view)
    {
        Animator.SetTrigger(view.DeathAnimationTrigger);
        yield return Wait.Seconds(view.DeathAnimationDelay);
        FallAsRagdoll(view);
    }

    void FallAsRagdoll(DeathAnimationView? view)
    {
        // Frees the left arm from the grip on an item that is about to be dropped. The last line
        // drops one item: the weapon, or the tool if there is no weapon.
        Aim.SetLeftHandTransformIK(null);
        Ragdoll.Start(view?.ForcesViews ?? [], view?.CutLimbs ?? []);
        // Pairs each limb's flag with the sound at the same position, up to the end of the shorter
        // list. With flags true and false, only the first sound can play; without a manager the
        // fall is silent.
        foreach (var (isCut, sound) in view?.CutLimbs.Zip(view.CutLimbsSound) ?? [])
            if (isCut && sound != "")
                Manager?.SoundManager?.PlaySound(sound, Transform);
        (Hands.Weapon ?? Hands.Tool)?.DropPhysically();
    }
}

/// <summary>A character that dies by a clip instead of a ragdoll.</summary>
public sealed class CharacterDeathAnimatorController : CharacterAnimatorController
{
    public string DeathTrigger { get; init; } = "Death";

    /// <summary>
    /// Ignores the view, so there is no delay, cut limb or dropped item. The ragdoll is not started
    /// here, and LateUpdate goes on applying lean and shift over the death clip.
    /// </summary>
    public override void PlayDeath(DeathAnimationView? view) => Animator.SetTrigger(DeathTrigger);
}
