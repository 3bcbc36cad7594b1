using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Questing;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Extensions;

/// <summary>An add-on behaviour of a character view, listed under "extension_controllers" in the avatar's view record.</summary>
public abstract class CharacterExtensionBase : IDisposable, IInjected
{
    protected GameManager Manager { get; private set; } = null!;

    protected BattleController BattleController { get; private set; } = null!;

    protected CharacterController Controller { get; private set; } = null!;

    protected CharacterContainer Container => Controller.CharacterContainer;

    protected CharacterModel Model => Controller.Model;

    protected Cleanup Cleanup { get; } = new();

    public bool Inject(ReadOnlySpan<object?> arguments)
    {
        if (arguments is not [GameManager manager, BattleController battleController, CharacterController controller])
            return false;
        (Manager, BattleController, Controller) = (manager, battleController, controller);
        return true;
    }

    public abstract void Init();

    public virtual void Dispose() => Cleanup.Dispose();

    /// <summary>Calls the handler now and on every change of a state, if the character has it.</summary>
    protected void FollowState(string stateId, Action<bool> handler)
    {
        if (!Model.States.TryGetValue(stateId, out var state))
            return;
        state.Changed += OnChanged;
        Cleanup.Add(() => state.Changed -= OnChanged);
        OnChanged(state);

        void OnChanged(IState changed) => handler(changed.Activated);
    }

    /// <summary>Calls the handler now and on every change of a stat, if the character has it.</summary>
    protected void FollowStat(string statId, Action<IResource> handler)
    {
        if (!Model.Stats.TryGetValue(statId, out var stat))
            return;
        stat.AmountChanged += OnChanged;
        Cleanup.Add(() => stat.AmountChanged -= OnChanged);
        handler(stat);

        void OnChanged(IResource changed, double oldValue, double newValue) => handler(changed);
    }

    protected void DisposeOnDeath()
    {
        Controller.OnDead += OnDead;
        Cleanup.Add(() => Controller.OnDead -= OnDead);
        if (Controller.IsDead)
            Dispose();

        void OnDead(CharacterController dead) => Dispose();
    }

    /// <summary>Switches a living character's minimap icon and collision.</summary>
    protected void SetPresent(bool present)
    {
        if (Controller.IsDead)
            return;
        Container.MiniMapIconLive?.Active = present;
        Container.CharacterMove?.Enabled = present;
    }
}

/// <summary>Hides the whole character while it is in the "hidden" state.</summary>
sealed class HiddenCharacterExtension : CharacterExtensionBase
{
    public override void Init() =>
        FollowState(
            "hidden",
            hidden =>
            {
                SetPresent(!hidden);
                Container.TextName?.Object.Active = !hidden && !Controller.IsDead;
                Container.Renderers.ForEach(renderer => renderer.Enabled = !hidden);
            }
        );
}

/// <summary>Removes a visible character from the minimap and from collisions while it is in the "hidden_icon" state.</summary>
sealed class HiddenIconCharacterExtension : CharacterExtensionBase
{
    public override void Init()
    {
        FollowState("hidden", _ => Apply());
        FollowState("hidden_icon", _ => Apply());
    }

    void Apply()
    {
        if (!IsActive("hidden"))
            SetPresent(!IsActive("hidden_icon"));
    }

    bool IsActive(string stateId) => Model.States.TryGetValue(stateId, out var state) && state.Activated;
}

/// <summary>Minimap marker meshes, indexed by <see cref="Attitude"/>.</summary>
public sealed class MinimapIconsSO : Component
{
    public IReadOnlyList<Mesh> EnemyMinimapMeshes { get; init; } = [];

    public IReadOnlyList<Mesh> EnemyMinimapCorpseMeshes { get; init; } = [];
}

/// <summary>Picks the minimap icons by the character's attitude.</summary>
sealed class SimpleAttitudeCharacterExtension : CharacterExtensionBase
{
    public override void Init()
    {
        if (Controller.GetComponent<MinimapIconsSO>() is not { } icons)
            return;
        FollowStat(
            "attitude",
            _ =>
            {
                Show(Container.MiniMapIconLive, icons.EnemyMinimapMeshes);
                Show(Container.MiniMapIconLoot, icons.EnemyMinimapCorpseMeshes);
            }
        );
    }

    void Show(SceneObject? icon, IReadOnlyList<Mesh> meshes)
    {
        if (meshes.ElementAtOrDefault((int)Model.Attitude) is { } mesh)
            icon?.GetComponentInChildren<MeshRenderer>(includeInactive: true)?.Mesh = mesh;
    }
}

sealed class CharacterExtensionTypes : TypeTable<CharacterExtensionBase>
{
    public CharacterExtensionTypes()
    {
        Add<SimpleAttitudeCharacterExtension>("simple_attitude");
        Add<FollowMarkerCharacterExtension>("follow_marker");
        Add<NotifyCharacterExtension>("notify");
        Add<HiddenCharacterExtension>("hidden");
        Add<HiddenIconCharacterExtension>("hidden_icon");
        Add<TutorialCharacterExtension>("tutorial");
        Add<TutorialPlayerCharacterExtension>("tutorial_target");
        Add<TutorialExitCharacterExtension>("tutorial_exit");
    }
}
