using System.Collections;
using Emberhold.Client.Scene.Props;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Traps;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Traps;

/// <summary>Alternates between working and resting, and hurts the player in steps while it works. A full set of gear protects, and wears.</summary>
public sealed class PeriodTrapDamageController : TrapController<PeriodTrapDescription>
{
    CharacterModel? inside;

    /// <summary>A requirement on the location that disarms the trap while it holds; empty for none.</summary>
    public string RequirementId { get; init; } = "";

    public bool IsWorking { get; private set; }

    bool IsDisarmed =>
        RequirementId != "" && Location.Manager.References.Requirements[RequirementId].Check(Location.LocationModel);

    public override void Init(LocationController location)
    {
        base.Init(location);
        if (Description.Time > 0)
            StartRoutine(Cycle());
    }

    protected override void TriggerEnter(CharacterModel character) => inside = character;

    protected override void TriggerExit(CharacterModel character) => inside = null;

    IEnumerator Cycle()
    {
        var delay = Description.Delay > 0 ? Description.Delay : 1;
        while (true)
        {
            var hits = 0;
            // In double precision, eight steps of 0.4 s end just before 3.2 s, and a ninth follows.
            for (var elapsed = 0f; elapsed < Description.Time; )
            {
                SetWorking(!IsDisarmed);
                yield return Wait.Seconds(delay);
                elapsed += (float)delay;
                var canHurt =
                    elapsed >= Description.Warning && (Description.MaxHits == 0 || hits < Description.MaxHits);
                if (!canHurt || !IsWorking || inside is not { IsDead: false } character || WearProtection(character))
                    continue;
                CharacterReceiveDamage(character);
                hits++;
            }

            if (Description.Cooldown <= 0)
                continue;
            SetWorking(false);
            yield return Wait.Seconds(Description.Cooldown);
        }
    }

    void SetWorking(bool working)
    {
        if (working == IsWorking)
            return;
        IsWorking = working;
        if (working)
            StartWork();
        else
            StopWork();
    }

    /// <summary>Wears the protective items that are worn, up to the first that breaks. Returns whether the set is still complete.</summary>
    bool WearProtection(CharacterModel character)
    {
        foreach (var piece in Description.Equip.Select(FindWorn).OfType<IDurabilityInventoryStack>())
        {
            piece.AddDurability(-Description.EquipReceiveDamage);
            if (piece.Durability > 0)
                continue;
            character.Equip.RemoveStack(piece);
            break;
        }

        return Description.Equip.Count > 0 && Description.Equip.TrueForAll(id => FindWorn(id) is not null);

        IInventoryStack? FindWorn(string id) =>
            character
                .Equip.GetStacksById<IInventoryStack>(id)
                .FirstOrDefault(static stack => stack is not IDurabilityInventoryStack { Durability: <= 0 });
    }
}

/// <summary>Slows the player while they are inside.</summary>
public sealed class SpeedTrapController : TrapController<SpeedTrapDescription>
{
    public override void Init(LocationController location)
    {
        base.Init(location);
        StartWork();
    }

    protected override void TriggerEnter(CharacterModel character) =>
        character.IncSpeedTrapState((float)Description.SlowSpeed.Generate(Player));

    protected override void TriggerExit(CharacterModel character) => character.DecSpeedTrapState();
}

/// <summary>Awards the record's rewards to any character that enters or leaves, and plays its effects on entry.</summary>
public class TriggerTrapController : TrapController<TriggerTrapDescription>
{
    protected override bool Affects(CharacterModel character) => true;

    protected sealed override void TriggerEnter(CharacterModel character)
    {
        var arguments = Location.BattleContext.CreateArguments();
        if (character.IsDead || !Description.TargetEnterRequirement.Check(character, arguments))
            return;
        Description.TargetEnterReward.Award(character, arguments);
        OnSprung(character);
    }

    protected sealed override void TriggerExit(CharacterModel character)
    {
        var arguments = Location.BattleContext.CreateArguments();
        if (Description.TargetExitRequirement.Check(character, arguments))
            Description.TargetExitReward.Award(character, arguments);
    }

    protected virtual void OnSprung(CharacterModel character) => Effects.Start(Location, Transform);
}

/// <summary>A trigger trap that hurts only the player. Any character sets it swinging, with the sound of its view record.</summary>
/// <param name="meat">Owns the trigger collider, on another object.</param>
public sealed class HangedMeatTrapController(HangedMeatController meat) : TriggerTrapController
{
    public override void Init(LocationController location)
    {
        base.Init(location);
        meat.OnEnter += OnEnter;
        UntilDisposed.Add(() => meat.OnEnter -= OnEnter);
        meat.OnExit += OnExit;
        UntilDisposed.Add(() => meat.OnExit -= OnExit);
    }

    protected override bool Affects(CharacterModel character) => character == Player.Character;

    protected override void OnSprung(CharacterModel character) => CharacterReceiveDamage(character);

    void OnEnter(Collider other)
    {
        Location.PlaySound(Location.Manager.References.TrapsView[TrapId].SoundId, Transform);
        TriggerEntered(meat.Trigger, other);
    }

    void OnExit(Collider other) => TriggerExited(meat.Trigger, other);
}
