using System.Collections;
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Actors.Death;
using Emberhold.Client.Scene.Actors.Extensions;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Targets;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors;

/// <summary>The scene view of a character. It follows the model and writes back where collisions let it move.</summary>
public class CharacterController : ControllerBase, ILocationObjectTargetController, IUpdate, ILateUpdate
{
    const float MaxLookAngle = 60;
    const float ShakeRange = 25;
    const float FlashSeconds = 0.06f;

    /// <summary>Height of the name anchor above the chest, which names and markers follow when a character sits down.</summary>
    const float NameHeight = 1.3f;

    static readonly Color HitFlash = new(1.8f, 1.75f, 1.7f);

    readonly Cleanup untilStripped = new();
    UiHpHudManager hudsManager = null!;
    CharacterBody body = null!;
    CharacterWeapon weapon = null!;
    CharacterDeath death = null!;
    CharacterTargeting targeting = null!;
    ILocationObject? targetWall;
    ILocationAction? battering;
    Routine? flash;

    /// <summary>Not raised for characters that can be revived.</summary>
    public event Action<CharacterController>? OnDead;

    public CharacterContainer CharacterContainer { get; set; } = null!;

    public CharacterAnimatorController AnimatorController => CharacterContainer.AnimatorController;

    public GameManager Manager { get; private set; } = null!;

    public BattleController BattleController { get; private set; } = null!;

    public LocationController LocationController { get; private set; } = null!;

    public CharacterModel Model { get; private set; } = null!;

    public CharacterModelView ModelView { get; private set; } = null!;

    public AvatarViewDescription AvatarView { get; private set; } = null!;

    public CharacterSounds Sounds { get; private set; } = null!;

    public TargetCheckerController<IUseTargetController> UseTargetChecker => targeting.Use;

    public TargetCheckerController<IEnemyTargetController> EnemyTargetChecker => targeting.Enemy;

    /// <summary>The character under attack; attack views set it and weapon effects aim at it.</summary>
    public Selection<CharacterController> Target { get; } = new();

    public ILocationObject LocationObject => Model;

    public IState StealthState => Model.States[StateIds.Stealth];

    public bool IsPlayer => Model == BattleController.Character;

    public bool IsDead => death is { IsDead: true };

    public bool IsHome => BattleController.IsHome;

    /// <summary>Radius in metres of the explosion after a hit; 0 if there is none.</summary>
    public virtual float BlastRadius => 0;

    /// <summary>Stops the view from turning and from animating its speed.</summary>
    public bool IsCinematic { get; set; }

    /// <summary>Whether the player has opened this body.</summary>
    public bool IsSearched { get; set; }

    /// <summary>False until the first placement; position changes do not move the body before it.</summary>
    public bool IsPlaced => body.IsPlaced;

    public bool IsExistOnBattle => InitedController && BattleController.Characters.ContainsKey(Model);

    /// <summary>The smoothed move blend that the animator shows, from 0 to 1.</summary>
    public float CurrentSpeed => body.Speed;

    /// <summary>A given name, or the translated name of the avatar. The player's corpse has the latter.</summary>
    public string DisplayName =>
        Model.Name == "" || Model.Name == AvatarView.Name || Model is { IsPlayerCreated: true, IsDead: true }
            ? World.Texts.Translate(AvatarView.Name)
            : Model.Name;

    public void Init(
        GameManager manager,
        BattleController battleController,
        LocationController locationController,
        CharacterModel model
    )
    {
        (Manager, BattleController, LocationController, Model) = (manager, battleController, locationController, model);
        AvatarView = manager.References.AvatarsView[model.AvatarDescription.Id];
        body = new CharacterBody(this);
        ModelView = UntilDisposed.Add(new CharacterModelView(model));
        hudsManager = UntilDisposed.Add(new UiHpHudManager(manager));
        Sounds = new CharacterSounds(this);
        UntilDisposed.Add(AnimatorController).Init(manager);
        weapon = untilStripped.Add(new CharacterWeapon(this));
        death = UntilDisposed.Add(new CharacterDeath(this));
        FollowBody();
        FollowPresentation();
        targeting = new CharacterTargeting(this, UntilDisposed, untilStripped);
        CharacterContainer.DoorTriggerController?.Init(this);
        InitAppearance();
        body.UpdateBounds();
        if (model.IsDead)
            death.LieDown();
        OnInit();
        if (!IsDead)
            Sounds.StartIdleSounds();
        untilStripped.Add(new CharacterStatusController(this));
        untilStripped.Add(new CharacterControllerEffects(this));
        foreach (var key in AvatarView.ExtensionControllers)
            UntilDisposed
                .Add(FactoryManager.Factory.Build<CharacterExtensionBase>(key, manager, battleController, this))
                .Init();
        CallInited();
    }

    protected override void OnDispose()
    {
        CallDispose();
        StopRoutines();
        untilStripped.Dispose();
    }

    /// <inheritdoc cref="CharacterBody.SetStartPosition"/>
    public void SetStartPosition() => body.SetStartPosition();

    /// <summary>Places the body two frames later, when the colliders around it exist.</summary>
    public void DelayedSetStartPosition() => StartRoutine(PlaceLater());

    /// <inheritdoc cref="CharacterBody.Move"/>
    public void Move(Vector3 velocity) => body.Move(velocity);

    public void InstantSetRotation(Quaternion rotation) => body.SetRotation(rotation);

    /// <inheritdoc cref="CharacterBody.UpdateSpeed"/>
    public void UpdateSpeed() => body.UpdateSpeed();

    /// <param name="urgentWeaponSet">Interrupts the current action to show the weapon at once.</param>
    public void UpdateCurrentWeapon(bool broken = false, bool urgentWeaponSet = true)
    {
        if (!IsDead)
            weapon.Update(broken, urgentWeaponSet);
    }

    /// <summary>Plays a sound that follows the body. An empty id plays nothing.</summary>
    public ISoundUnit? PlaySound(string name) => name == "" ? null : Manager.SoundManager?.PlaySound(name, Transform);

    public void PlaySoundStep(int moveMode) => Sounds?.PlayStep(moveMode);

    public void ShakeCamera(float shakePower)
    {
        if (AvatarView is not { Shake: true })
            return;
        var falloff = 1 - Vector3.Distance(Transform.Position, BattleController.Character.Position) / ShakeRange;
        BattleController.CameraSystemController.Shake(
            Math.Clamp(falloff, 0, 1) * shakePower,
            amplitude: 0.15f,
            frequency: 10
        );
    }

    public void SetTarget(CharacterController? target) => Target.Item = target;

    /// <summary>Sprays blood from the side of the body that faces <paramref name="source"/>.</summary>
    public void Bleed(Vector3 source)
    {
        var centre = CharacterContainer.HitTransfrom.Position;
        var wound = centre + (source - centre).OnGround().Normalized() * CharacterContainer.EnemyMarckController.Radius;
        CharacterContainer.BloodSfx?.Play(wound, source with { Y = wound.Y });
    }

    public void TargetHit(int hitState, bool blankShot) =>
        AnimatorController.Hands.PlayWeaponSfx(hitState, Target.Item, blankShot);

    public void ResourceGather(bool toolIsBroken)
    {
        AnimatorController.Hands.PlayToolSfx();
        if (!toolIsBroken)
            return;
        AnimatorController.Hands.BreakTool();
        AnimatorController.SetTool(null);
    }

    public void PlayEmotion(string emotionId)
    {
        var emotion = Manager.References.ContentViews[emotionId];
        AnimatorController.ShowEmotion(emotion.ParamsNode.GetInt("emotion_index"));
        LocationController.PlaySound(emotion.Sound);
    }

    public bool CheckStealth() => StealthState.Activated;

    /// <summary>Runs the configured switch action, if its requirement and price allow it.</summary>
    public void SetStealthState(bool value)
    {
        var action = Manager.References.Actions[value ? "stealth_switch_on" : "stealth_switch_off"];
        if (action.Check(Model, Arguments.None))
            action.Make(Model, Arguments.None);
    }

    public void SetSpeedTrapState(bool state, float slowSpeed)
    {
        if (state)
            Model.IncSpeedTrapState(slowSpeed);
        else
            Model.DecSpeedTrapState();
    }

    public void AttackWall(ILocationObject wall)
    {
        if (targetWall is not null)
            return;
        targetWall = wall;
        CancelActions();
        var context = BattleController.BattleContext;
        battering = context.BuildAction("attack_wall", Model, wall);
        context.LocationModel.Actions.AddAction(battering);
    }

    public void StopAttackWall(ILocationObject wall)
    {
        if (targetWall != wall)
            return;
        targetWall = null;
        // Otherwise it has turned away by itself, and a cancel would end its walk at once.
        if (battering is { CurrentStatus: LocationActionStatus.Running })
            CancelActions();
    }

    public void CancelActions()
    {
        BattleController.BattleContext.CancelActions(Model);
        if (IsPlayer)
            BattleController.BattleContext.AddAction("disable_actions", Model);
    }

    /// <summary>Takes or releases the HUD's screen-edge arrow, which all NPCs share.</summary>
    public void SetPointedAt(bool value)
    {
        var pointer = BattleController.BattleUiController.Container.HealerFollowPointer;
        if (value)
            pointer.Follow(Transform, hideIfVisible: true);
        else if (pointer.Target == Transform)
            pointer.Stop();
    }

    public void DropCharacterFromLocation() => OnCharacterLeaveLocation();

    /// <summary>Call when a corpse may have been emptied.</summary>
    public void CallOnUseless() => death.CallOnUseless();

    public string GetLocationId() => BattleController?.Location?.Description.Id ?? "";

    /// <inheritdoc cref="CharacterTargeting.ExplainMissingTarget"/>
    public string? ExplainMissingTarget() => targeting.ExplainMissingTarget();

    public virtual Transform GetUseTransform() => IsDead ? CharacterContainer.DeathTransfrom : Transform;

    public virtual Bounds GetBounds() =>
        CharacterContainer.CharacterMove is { } mover
            ? mover.Bounds with
            {
                Center = (IsDead ? GetUseTransform().Position : mover.Bounds.Center) with { Y = 0 },
            }
            : CharacterContainer.UseCollider.Bounds;

    /// <param name="index">-3 the weapon's muzzle, -2 the left hand, -1 the right hand, otherwise a ragdoll bone.</param>
    public Vector3 GetPartPosition(int index) => GetPart(index).Position;

    public Vector3 GetPartRotation(int index) => Angles.FromRotation(GetPart(index).Rotation);

    public void Update()
    {
        if (!InitedController)
            return;
        if (IsDead)
            death.FollowCorpse();
        else
        {
            targeting.Update();
            if (CharacterContainer.MuzzleDistance > 0 && Target.Item is { IsDead: false } target)
                body.BackOutOf(target);
        }
        OnUpdate();
    }

    public void LateUpdate()
    {
        if (!InitedController)
            return;
        if (!IsDead && !IsCinematic)
            body.SmoothMotion(World.Time.Delta);
        if (CharacterContainer.TextName is { IsOn: true })
            CharacterContainer.NameTransform.SetWorldPose(
                CharacterContainer.HitTransfrom.Position + new Vector3(0, NameHeight, 0),
                BattleController.LocationCamera.Transform.Rotation
            );
        if (!IsCinematic)
            OnLateUpdate();
    }

    /// <summary>Whether a point is on the border of the walkable area or beyond it.</summary>
    public static bool CheckBorderPosition(LocationDescription description, float x, float z) =>
        Math.Abs(x) >= description.MaxBorderX || Math.Abs(z) >= description.MaxBorderZ;

    /// <summary>Raises <see cref="OnDead"/> and turns off the parts that only the living need.</summary>
    protected internal virtual void CallOnDead()
    {
        OnDead?.Invoke(this);
        CharacterContainer.MiniMapIconLive?.Active = false;
        CharacterContainer.CharacterMove?.Enabled = false;
        CallOnUseless();
        targetWall = null;
        CancelActions();
    }

    /// <summary>Releases everything that a settled corpse no longer needs. It stays a use target.</summary>
    internal void StripLivingParts() => untilStripped.Dispose();

    protected virtual void OnInit() { }

    protected virtual void OnUpdate() { }

    protected virtual void OnLateUpdate() { }

    protected virtual void OnCharacterLeaveLocation() { }

    protected virtual void OnChangeRotation(Vector3 rotation)
    {
        body.TurnTo(Angles.ToRotation(rotation));
        AnimatorController.Aim.ResetGlobalLoogAngle();
    }

    protected virtual void OnHealthChanged(IResource resource, double oldValue, double newValue)
    {
        if (newValue <= 0)
            death.Kill(Model.Position - Model.LastHitPosition, Model.LastWeapon, Model.LastHitState);
        else if (oldValue <= 0)
            death.Revive();
        var damage = oldValue - newValue;
        if (damage == 0)
            return;
        ShowHud(
            $"{Math.Max(Math.Round(Math.Abs(damage)), 1)}",
            damage < 0 ? HpHudType.Heal
                : IsPlayer ? HpHudType.Damage
                : HpHudType.DamageSelf
        );
        if (damage > 0)
            Sounds.PlayHurt();
    }

    /// <summary>Floats a number or a word above the character.</summary>
    public void ShowHud(string text, HpHudType type) =>
        hudsManager.ShowHud(text, type, Transform, BattleController.LocationCamera);

    /// <summary>Shows a speech bubble with the translated term.</summary>
    public void Say(
        string term,
        NotifyHudType type,
        float duration,
        NotifyHudPriority priority = NotifyHudPriority.Normal,
        float offset = 2
    ) =>
        BattleController.BattleUiController.Container.SpeechController.ShowSpeech(
            Transform,
            type,
            priority,
            term,
            duration,
            offset,
            isTermTranslate: true
        );

    void FollowBody()
    {
        var health = Model.Stats[StatIds.Health];
        health.AmountChanged += OnHealthChanged;
        Model.OnChangePosition += body.OnChangePosition;
        Model.OnChangeRotation += OnChangeRotation;
        Model.PartPosition.AddUpdater(GetPartPosition);
        Model.PartRotation.AddUpdater(GetPartRotation);
        UntilDisposed.Add(() =>
        {
            health.AmountChanged -= OnHealthChanged;
            Model.OnChangePosition -= body.OnChangePosition;
            Model.OnChangeRotation -= OnChangeRotation;
            Model.PartPosition.RemoveUpdater(GetPartPosition);
            Model.PartRotation.RemoveUpdater(GetPartRotation);
        });
        untilStripped.ForwardContacts(Model, CharacterContainer.PhysicalCollisionControllers);
        CharacterContainer.CharacterMove?.SlopeLimit = LocationController.ViewDescription.GroundSlopeLimit;
    }

    void FollowPresentation()
    {
        Model.Animated += OnAnimated;
        Model.AnimatedWithHash += OnAnimatedWithHash;
        Model.AnimatorSetInteger += OnAnimatorSetInteger;
        Model.ToolSet += OnToolSet;
        Model.Talk += OnTalk;
        Model.SpeechCancelled += OnSpeechCancelled;
        Model.OnHit += OnHit;
        Model.OnCharacterLookAngleChange += OnLookAngleChanged;
        StealthState.Changed += OnStealthStateChanged;
        untilStripped.Add(() =>
        {
            Model.Animated -= OnAnimated;
            Model.AnimatedWithHash -= OnAnimatedWithHash;
            Model.AnimatorSetInteger -= OnAnimatorSetInteger;
            Model.ToolSet -= OnToolSet;
            Model.Talk -= OnTalk;
            Model.SpeechCancelled -= OnSpeechCancelled;
            Model.OnHit -= OnHit;
            Model.OnCharacterLookAngleChange -= OnLookAngleChanged;
            StealthState.Changed -= OnStealthStateChanged;
        });
        OnStealthStateChanged(StealthState);
    }

    void InitAppearance()
    {
        CharacterContainer.MiniMapIconLoot?.Active = false;
        CharacterContainer.MiniMapIconTombstone?.Active = false;
        if (CharacterContainer.TextName is { } label)
        {
            label.Enabled = !AvatarView.HideName;
            ShowName();
            World.Texts.LanguageChanged += ShowName;
            UntilDisposed.Add(() => Manager.World.Texts.LanguageChanged -= ShowName);

            void ShowName() => label.Text = DisplayName;
        }
        if (AvatarView.MovementMode.Count > 0)
            AnimatorController.SetMoveModes(
                AvatarView.MovementMode.Random(RandomSource.Cosmetic),
                (int)WeaponMovementAnimation.SneakFree
            );
        if (AvatarView.IsRare)
            AnimatorController.SetAsElite(Manager.References.RareAvatarColors.GetRimColor(Model.AvatarDescription.Id));
    }

    internal Transform GetPart(int index) =>
        index switch
        {
            -3 => AnimatorController.WeaponContainer?.ShootTransform,
            -2 => AnimatorController.LeftHandTransform,
            -1 => AnimatorController.RightHandTransform,
            _ => AnimatorController.Ragdoll.Bones.ElementAtOrDefault(index)?.Transform,
        } ?? CharacterContainer.DeathTransfrom;

    void OnAnimated(string animation, int index, string soundId, int effect) =>
        OnAnimatedWithHash(TextHash.Of(animation), index, soundId, effect);

    void OnAnimatedWithHash(int hash, int index, string soundId, int effect)
    {
        if (hash != 0)
            AnimatorController.StartAction(hash, index);
        if (effect < 0)
            CharacterContainer.FxPlaces.ForEach(static place => place.Stop());
        else
            CharacterContainer.FxPlaces.ElementAtOrDefault(effect)?.Play();
        PlaySound(soundId ?? "");
    }

    void OnSpeechCancelled() => BattleController.BattleUiController.Container.SpeechController.Cancel(Transform);

    void OnAnimatorSetInteger(int parameterHash, int value) => AnimatorController.Animator.SetInt(parameterHash, value);

    void OnToolSet(string toolId) => AnimatorController.SetTool(toolId, this);

    void OnTalk(string phrase, NotifyHudType type, float duration) => Say(phrase, type, duration);

    void OnHit(
        CharacterModel character,
        int damage,
        Vector3 sourcePosition,
        WeaponDescription? source,
        int hitState,
        string avatarId
    )
    {
        if (string.IsNullOrEmpty(avatarId))
            return;
        var direction = Model.Position - sourcePosition;
        AnimatorController.Aim.StartHitReaction(direction);
        if (!Model.AvatarDescription.Tags.Contains("boss"))
            AnimatorController.Shift.Recoil(direction);
        flash?.Stop();
        flash = StartRoutine(Flash());
    }

    void OnLookAngleChanged(Vector3 angles) =>
        AnimatorController.Aim.SetGlobalLookAngle(
            Math.Abs(Angles.Difference(Model.Rotation.Y, angles.Y)) < MaxLookAngle ? angles : Model.Rotation
        );

    void OnStealthStateChanged(IState state) => AnimatorController.SetSneakMode(state.Activated);

    /// <summary>Lights up the body for a moment.</summary>
    IEnumerator Flash()
    {
        CharacterContainer.Renderers.ForEach(static renderer => renderer.Tint = HitFlash);
        yield return Wait.Seconds(FlashSeconds);
        CharacterContainer.Renderers.ForEach(renderer => renderer.Tint = death.Tint);
    }

    IEnumerator PlaceLater()
    {
        yield return Wait.EndOfFrame;
        yield return Wait.EndOfFrame;
        if (!IsPlaced)
            SetStartPosition();
    }
}
