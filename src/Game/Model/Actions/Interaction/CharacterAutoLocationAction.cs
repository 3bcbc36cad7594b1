using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players;

namespace Emberhold.Game.Model.Actions.Interaction;

/// <summary>
/// Auto mode: whenever the character is idle, it attacks an aggressive enemy target or uses the nearest resource.
/// It runs until the player takes over, uses a perk or is blocked from acting.
/// </summary>
public sealed class CharacterAutoLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    // A resource is skipped after this many uses without any gathering, because it cannot be reached.
    const int MaxFruitlessAttempts = 3;

    readonly string[] resourceIds = [.. context.References.ResourceObjectViews.Keys];
    readonly Dictionary<ResourceObjectModel, int> attempts = [];
    readonly HashSet<ResourceObjectModel> unreachable = [];
    readonly Reasoner reasoner = new();
    int amountWhenChosen;
    bool hasSearched;

    /// <summary>Raised when the target marker should be hidden.</summary>
    public event Action? OnQuietUseTargetSelected;

    public event Action<ResourceObjectModel>? OnVisibleTargetSelected;

    /// <summary>Raised on every idle tick on which nothing can be gathered.</summary>
    public event Action<ResourceSearch>? OnResourceUnavailable;

    /// <summary>Raised when the chosen resource's resolvers all refuse.</summary>
    public event Action<IReasoner>? OnReasonerFailed;

    public CharacterModel CharacterModel => Character;

    /// <summary>The resource chosen last.</summary>
    public ResourceObjectModel? ResourceModel { get; private set; }

    public override void Update(double deltaTime)
    {
        if (IsActive(StateIds.Default))
        {
            OnQuietUseTargetSelected?.Invoke();
            if (Character.EnemyTarget.Item is CharacterModel { Attitude: Attitude.Aggressive, IsDead: false } enemy)
            {
                // Uses that a fight interrupted do not make a resource unreachable.
                attempts.Clear();
                enemy.Events.CallAttack(Character);
            }
            else
                Gather();
        }
        if (ResourceModel is { CanUse: false })
            OnQuietUseTargetSelected?.Invoke();
    }

    protected override void OnInit()
    {
        Activate(StateIds.Auto);
        Deactivate(StateIds.Stealth);
        Observe(Character.States[StateIds.Auto], OnAutoSwitchedOff);
        CompleteOnChange(StateIds.DisableActions);
        Observe(Character.States[StateIds.Freezing], () => CompleteIf(!hasSearched && IsActive(StateIds.Freezing)));
        Observe(Character.Stats[StatIds.Defecate], () => CompleteIf(Character.IsDefecateMaximum()));
        Observe(Character.Stats[StatIds.Health], () => CompleteIf(Character.IsDead));
        var slots = Context.Player.PerkSlots;
        slots.Left.Used += OnPerkUsed;
        slots.Right.Used += OnPerkUsed;
        Character.EnemyTarget.Selected += OnEnemySelected;
    }

    protected override void Completed()
    {
        var slots = Context.Player.PerkSlots;
        slots.Left.Used -= OnPerkUsed;
        slots.Right.Used -= OnPerkUsed;
        Character.EnemyTarget.Selected -= OnEnemySelected;
        Deactivate(StateIds.Auto);
    }

    void Gather()
    {
        if (ResourceModel?.Amount < amountWhenChosen)
            attempts.Clear();
        var result = Context.LocationModel.FindNearResource(
            out var resource,
            resourceIds,
            Character.Position,
            Character,
            unreachable
        );
        (ResourceModel, hasSearched) = (resource, true);
        if (resource is null)
        {
            OnResourceUnavailable?.Invoke(result);
            return;
        }
        amountWhenChosen = resource.Amount;
        reasoner.Clear();
        if (Context.FindResolver(Context.GetDescription(resource).UseResolverIds, Owner, resource, reasoner) is null)
            OnReasonerFailed?.Invoke(reasoner);
        else if ((attempts[resource] = attempts.GetValueOrDefault(resource) + 1) > MaxFruitlessAttempts)
            unreachable.Add(resource);
        else
        {
            OnVisibleTargetSelected?.Invoke(resource);
            resource.Events.CallUse(Character);
        }
    }

    void OnAutoSwitchedOff()
    {
        Context.CancelActions(Character);
        Complete();
    }

    void OnPerkUsed(PlayerPerkSlot slot) => Complete();

    void OnEnemySelected(Selection<ILocationObject> selection, ILocationObject? oldEnemy, ILocationObject? enemy)
    {
        if (enemy is null)
            Deactivate(StateIds.HasTarget);
        else
            Activate(StateIds.HasTarget);
        Deactivate(StateIds.AttackPressed);
    }
}
