using System.Collections;
using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Locations.Traps;
using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Client.Scene.Questing;
using Emberhold.Client.Scene.Targets;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Generation;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Unused;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>A door that takes time to open, such as one with a wheel lock.</summary>
public sealed class FeedbackDoorContainer : SimpleDoorContainer, IUseFeedbackContainer
{
    public string DoorOpenSound { get; init; } = "sounds_cellars_hermetic_door_loop";

    public void PlayFeedback()
    {
        Animator?.SetTrigger("opening");
        PlaySound(DoorOpenSound);
    }

    public void StopFeedback()
    {
        Animator?.SetTrigger("ActionStop");
        if (!IsOpen)
            PlaySound("");
    }
}

/// <summary>A machine that runs while "open", and is heard from load on.</summary>
public sealed class TownTowerGenerator : SimpleDoorContainer
{
    public override void InitTrigger(bool state)
    {
        base.InitTrigger(state);
        if (state)
            PlaySound(OpenSound);
    }
}

/// <summary>A gate with separate opening and closing tweens and a delayed sound.</summary>
public sealed class QuestBoxEventGate : TwoStateContainer
{
    public List<TweenVector3Animation> OpenAnimations { get; } = [];

    public List<TweenVector3Animation> CloseAnimations { get; } = [];

    public float OpenDelay { get; init; }

    public float CloseDelay { get; init; }

    public string OpenSound { get; init; } = "sounds_builder_door_open";

    public string CloseSound { get; init; } = "sounds_builder_door_open";

    public override void InitTrigger(bool state)
    {
        if (state)
            Show(open: true, immediately: true);
    }

    public override void UpdateTrigger(bool state)
    {
        Show(state, immediately: false);
        this.After(state ? OpenDelay : CloseDelay, () => Location.PlaySound(state ? OpenSound : CloseSound, Transform));
    }

    void Show(bool open, bool immediately)
    {
        foreach (var tween in open ? OpenAnimations : CloseAnimations)
            tween.Play(immediately);
        SetOpened(open);
    }
}

/// <summary>Additive fog that fades to black, and so vanishes, once the requirement "witch_zombie_kill" is met.</summary>
public sealed class ToxicFogController : LocationDecorController
{
    const float FadeSeconds = 10;

    bool isFading;

    public required Renderer FogRenderer { get; init; }

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        base.Init(location, view);
        var observer = location
            .Manager.References.Requirements["witch_zombie_kill"]
            .Observe(location.BattleContext.Player);
        observer.Attach();
        observer.Completed += _ => Fade(0);
        UntilDisposed.Add(observer.Detach);
        if (observer.Check())
            Fade(1);
    }

    void Fade(float from)
    {
        if (!isFading)
            StartRoutine(Run());

        IEnumerator Run()
        {
            isFading = true;
            for (var t = from; t < 1; t += World.Time.Delta / FadeSeconds)
            {
                FogRenderer.Tint = Color.Lerp(Color.White, Color.Black, t);
                yield return null;
            }
            FogRenderer.Tint = Color.Black;
        }
    }
}

/// <summary>Plays one of several animations at random intervals.</summary>
public sealed class RandomAnimatedDecorController : LocationDecorController, IStart
{
    static readonly int ActionIndex = TextHash.Of("ActionIndex");

    public required Animator Animator { get; init; }

    /// <summary>Seconds.</summary>
    public Between TimeBetweenAnimations { get; init; } = (5, 10);

    public int AnimationsCount { get; init; } = 3;

    public void Start() => StartRoutine(Animate());

    IEnumerator Animate()
    {
        while (true)
        {
            yield return Wait.Seconds(TimeBetweenAnimations.Sample());
            Animator.SetInt(ActionIndex, RandomSource.Cosmetic.Range(0, AnimationsCount));
            Animator.SetTrigger("Action");
        }
    }
}

/// <summary>An object in a bunker room, with the ids of the requirements on the location and on the player that it depends on.</summary>
public sealed record BunkerSceneObjectController(
    string Id,
    ControllerBase Controller,
    int CoordsKey,
    string RequirementId,
    string PlayerRequirementId
);

/// <summary>Marks an entrance of a bunker.</summary>
public sealed class BunkerSceneMarkerController : ControllerBase
{
    public required string EntrancePointId { get; init; }

    public override void Dispose() { }
}

/// <summary>Keeps its trigger set while any listed character is in any of its boxes. Writes at most once per frame.</summary>
public sealed class LocationMultiTriggerController : LocationAreaTriggerController, IUpdate
{
    int activeColliders;
    bool lastState;

    public void Update()
    {
        if (IsInitialized && activeColliders > 0 != lastState)
            LocationModel.SetTrigger(View.TriggerId, lastState = !lastState);
    }

    protected override void SetupCollider()
    {
        foreach (var box in ((LocationMultiTriggerView)View).Colliders)
            Object.AddComponent(
                new BoxCollider
                {
                    Center = box.Center,
                    Size = box.Size,
                    IsTrigger = true,
                }
            );
    }

    protected override void TriggerEnter(CharacterModel character) => activeColliders++;

    protected override void TriggerExit(CharacterModel character) => activeColliders = Math.Max(activeColliders - 1, 0);
}

/// <summary>Keeps characters in a state while they are inside. The trap record with the decor's id configures it.</summary>
public sealed class LocationStateActivatorController : LocationDecorController, ITriggerReceiver
{
    readonly Dictionary<Collider, CharacterModel> inside = [];
    StateActivatorDescription description = null!;

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        description = location.Manager.References.Traps.Get<StateActivatorDescription>(view.Id);
        base.Init(location, view);
        UntilDisposed.Add(() => inside.Keys.ToList().ForEach(Release));
    }

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (
            IsInitialized
            && CharacterOf(other) is { } character
            && description.AvatarsFilter.Contains(character.AvatarDescription.Id)
        )
            (inside[other] = character).States.Activate(description.State);
    }

    public void TriggerExited(Collider trigger, Collider other) => Release(other);

    void Release(Collider collider)
    {
        if (inside.Remove(collider, out var character))
            character.States.Deactivate(description.State);
    }
}

/// <summary>Hides objects while the record's trigger is set.</summary>
public sealed class OnOffLocationDecorController : LocationDecorController
{
    public List<SceneObject> OnOffObjects { get; init; } = [];

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        base.Init(location, view);
        FollowTrigger(view.TriggerId, state => OnOffObjects.SetActive(!state));
        OnOffObjects.SetActive(!LocationModel.CheckTrigger(view.TriggerId));
    }
}

/// <summary>Base of decor that runs a configured action once, until its trigger is set.</summary>
public abstract class QuestDecorControllerBase : UseDecorControllerBase
{
    public override float Radius => 0.6f;

    public override string ControllerTag => "location_quest";

    public override bool CheckUse => !LocationModel.CheckTrigger(View.TriggerId);

    /// <summary>The content view whose parameters name the action and the sound.</summary>
    protected abstract string ContentId { get; }

    DataNode Parameters => Location.Manager.References.ContentViews[ContentId].ParamsNode;

    ActionDescription Action => Location.Manager.References.Actions[Parameters.GetString("action_id")];

    Arguments ActionArguments => new() { ["location"] = LocationModel };

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        base.Init(location, view);
        SetText("content_id", ContentId);
        FollowTrigger(view.TriggerId, OnLocationTriggerChanged);
        OnLocationTriggerChanged(LocationModel.CheckTrigger(view.TriggerId));
    }

    public bool CheckActivate() => Action.Check(Location.BattleContext.Player, ActionArguments);

    public void Activate()
    {
        if (!CheckActivate())
            return;
        Action.Make(Location.BattleContext.Player, ActionArguments);
        Location.PlaySound(Parameters.GetString("sound_quest_complete"));
    }

    protected abstract void OnLocationTriggerChanged(bool state);
}

/// <summary>Activates a state on the listed characters when they enter. The state stays after they leave.</summary>
public sealed class StateActivatorController : TrapController<StateActivatorDescription>
{
    protected override bool Affects(CharacterModel character) =>
        Description.AvatarsFilter.Contains(character.AvatarDescription.Id);

    protected override void TriggerEnter(CharacterModel character) => character.States.Activate(Description.State);
}

/// <summary>Lists the characters inside its volume.</summary>
public sealed class AccumulativeLocationTriggerController : LocationTriggerController, ITriggerReceiver
{
    readonly List<CharacterModel> characters = [];

    public IReadOnlyList<CharacterModel> Characters => characters;

    public override bool CheckUse => true;

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (CharacterOf(other) is { } character && !characters.Contains(character))
            characters.Add(character);
    }

    public void TriggerExited(Collider trigger, Collider other) => characters.Remove(CharacterOf(other)!);

    public override void Dispose()
    {
        characters.Clear();
        base.Dispose();
    }
}

/// <summary>Usable only while a location trigger is set.</summary>
public sealed class UseOnTriggerObject : UseObject
{
    public required string TriggerId { get; init; }

    public override bool CheckUse => IsInitialized && LocationModel.CheckTrigger(TriggerId);
}

/// <summary>Sets its trigger when a character leaves, unless its requirement fails.</summary>
public sealed class ExitTriggerController : TriggerController
{
    protected override void OnExit() => WriteIfMet(true);
}

/// <summary>Sets its trigger when a character enters and clears it when one leaves, regardless of its requirement.</summary>
public sealed class ColliderLocationTriggerController : PresenceTriggerController
{
    public bool IgnoresPlayer { get; init; }

    protected override void OnEnter() => LocationModel.SetTrigger(Trigger, true);

    protected override void OnExit() => LocationModel.SetTrigger(Trigger, false);

    protected override bool Accepts(CharacterModel character) =>
        !(IgnoresPlayer && character.AvatarDescription.Id == "player") && base.Accepts(character);
}

/// <summary>A pet chest that shows its closed look while it holds a given item.</summary>
public sealed class PetLocationItemChestController : PetLocationChestController
{
    public required string ItemStackId { get; init; }

    public override bool CheckUse => base.CheckUse && !LootModel.Inventories.IsEmpty;

    public override void Init(LocationController location, LootObjectModel loot)
    {
        base.Init(location, loot);
        FollowInventories(UpdateLook);
        UpdateLook();
    }

    public override void SetOpen(bool fromInit) { }

    void UpdateLook() =>
        Container.ClosedGo?.Active = LootModel.Inventories.GetStacksById<IInventoryStack>(ItemStackId).Count > 0;
}

/// <summary>A sealed door. Its two objects are the closed and the open look; it opens once the dialog has closed.</summary>
public sealed class BunkerStructureController : CollectionStructureController
{
    public override bool CheckUse => Collection is { IsCompleted: false };

    public override void CompleteFx(List<string> completedItems)
    {
        UpdateDoor();
        Manager.AnalyticsManager.BunkerDoorOpened();
        Manager.PlaySound("sounds_other_bunker_unlock");
    }

    protected override void OnAttach()
    {
        base.OnAttach();
        UpdateDoor();
    }

    protected override void UpdateView() { }

    void UpdateDoor() => (CollectionObjects[0].Active, CollectionObjects[1].Active) = (CheckUse, !CheckUse);
}

/// <summary>Points away from a fixed point.</summary>
public sealed class PointAngleRotator(Vector3 point) : IAngleRotator
{
    public float UpdateAngle(Vector3 position) => Angles.YawOf(position - point);

    public float GetDistance(Vector3 position) => Vector3.Distance(position, point);
}

/// <summary>A trigger that marks the other living characters inside it as visible.</summary>
public sealed class InBushVisibleMarckController : ControllerBase, ITriggerReceiver
{
    readonly HashSet<CharacterModel> visibles = [];

    public void Init() => CallInited();

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (
            InitedController
            && other.GetComponent<DoorTriggerController>()?.CharacterController
                is { IsPlayer: false, IsDead: false } view
        )
            view.Model.Visible = visibles.Add(view.Model) || view.Model.Visible;
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (other.GetComponent<DoorTriggerController>()?.CharacterModel is { } model && visibles.Remove(model))
            model.Visible = false;
    }

    protected override void OnDispose()
    {
        foreach (var model in visibles)
            model.Visible = false;
        visibles.Clear();
    }
}

/// <summary>Root of a hand-built location scene. Registers its floor as walkable while enabled.</summary>
public sealed class LocationSceneRoot(params Collider[] floor) : Component
{
    readonly WalkableSurface surface = new();

    protected override void OnAwake() => Object.AddComponent(surface);

    protected override void OnEnabled()
    {
        surface.Enabled = true;
        surface.Build(floor);
    }

    protected override void OnDisabled() => surface.Enabled = false;
}
