using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Events;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>
/// The Stampede is a map event that comes home: the herd arrives when the event's countdown ends. The map announces one on the
/// player's way out if "player_requirement" passes, and a task can spawn one. While the player is away the countdown waits at
/// <see cref="HomeNotice"/>, and every visit home starts with at least that. The arrival waits for open windows.
/// </summary>
/// <remarks>"complete_player_reward" is also awarded when the countdown starts again.</remarks>
public sealed class StampedeDescription(string id, DataNode node) : GlobalMapEventDescription(id, node)
{
    /// <summary>Seconds from the announcement to the arrival.</summary>
    public int Notice { get; } = node.GetInt("notice");

    public int HomeNotice { get; } = node.GetInt("home_notice");

    /// <summary>In the order of time; the last one is given on arrival.</summary>
    public List<StampedeWarning> Warnings { get; } =
        node.GetNodeList("warnings").ConvertAll(static warning => new StampedeWarning(warning));

    /// <summary>Places the animals.</summary>
    public LocationEventActionDescription Herd { get; } = node.GetDescription<LocationEventActionDescription>("herd");

    /// <summary>Seconds that the player has to hold out, unless all animals die. Checked once a second.</summary>
    public int Duration { get; } = node.GetInt("duration");

    /// <summary>Seconds in which the animals then run off.</summary>
    public int Retreat { get; } = node.GetInt("retreat");

    /// <summary>Awarded to the location once they are gone.</summary>
    [DslEntityScope(EntityScope.Location)]
    public IReward RetreatReward { get; } = node.GetDescription<IReward>("retreat_reward");

    /// <summary>Awarded for outlasting it.</summary>
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    /// <summary>Without it, the herd shies away on arrival.</summary>
    public IRequirement AttackRequirement { get; } = node.GetDescription<IRequirement>("attack_requirement");

    public IReward ShyReward { get; } = node.GetDescription<IReward>("shy_reward");

    /// <summary>Passes while another herd follows the one that has killed the player.</summary>
    public IRequirement RepeatRequirement { get; } = node.GetDescription<IRequirement>("repeat_requirement");

    /// <summary>While it passes no herd comes, and one that is announced turns away.</summary>
    public IRequirement PeaceRequirement { get; } = node.GetDescription<IRequirement>("peace_requirement");

    public IReward PeaceReward { get; } = node.GetDescription<IReward>("peace_reward");

    public override bool Check(IEntity player) => base.Check(player) && !PeaceRequirement.Check(player);

    public override double CalculateEventTime(IEntity player, int eventPointId) => Notice;

    /// <summary>Only <see cref="Stampede"/> ends the countdown.</summary>
    public override void Update(GlobalMapEvent mapEvent, IEntity player)
    {
        if (mapEvent.SecondsLeft >= HomeNotice || player.GlobalMapMovement().InsideHomeLocation)
            return;
        mapEvent.SetTs(HomeNotice);
        mapEvent.Pause();
    }
}

public sealed class StampedeWarning(DataNode node)
{
    /// <summary>Seconds before the arrival.</summary>
    public int Seconds { get; } = node.GetInt("seconds");

    [DslField(type: "terms")]
    public string Text { get; } = node.GetString("text");

    [DslField(type: "location_actions")]
    public string Alarm { get; } = node.GetString("alarm");
}

public sealed class StampedeVisitDescription(string id, DataNode node) : LocationEventDescription(id, node);

/// <summary>
/// The Stampede during one visit home. The herd is announced while its map event runs, then here, then over. The last two states
/// are location triggers, by which a visit finds a herd that was interrupted by leaving or quitting: it is announced again.
/// </summary>
public sealed class Stampede(StampedeVisitDescription description) : LocationEvent
{
    const string Here = "stampede";
    const string Over = "stampede_over";

    /// <summary>The resource that every death at home sets.</summary>
    const string Death = "died_in_stampede";

    const double FirstWarningDelay = 2;

    Player player = null!;
    LocationModel location = null!;
    GlobalMapEvent? herd;
    double sinceCheck;

    /// <summary>Seconds since the visit or the current state began.</summary>
    double elapsed;

    int warningsGiven;

    StampedeDescription Rules => (StampedeDescription)herd!.Description;

    /// <summary>Returns the seconds until the arrival, or null if no herd is announced.</summary>
    public static double? GetSecondsLeft(IEntity player) =>
        Find(player) is { Ts: > 0 } herd ? Math.Max(0, herd.SecondsLeft) : null;

    public override string ToString() => description.Id;

    public override void Update(Player player, LocationModel location, double deltaTime)
    {
        (this.player, this.location) = (player, location);
        (elapsed, sinceCheck) = (elapsed + deltaTime, sinceCheck + deltaTime);
        if (herd is null)
        {
            herd = Find(player)!;
            Resume();
        }
        else if (sinceCheck >= 1)
        {
            sinceCheck = 0;
            if (location.CheckTrigger(Here))
                Attack();
            else if (location.CheckTrigger(Over) && elapsed >= Rules.Retreat)
                Clear();
            else if (herd.Ts > 0)
                Approach();
        }
    }

    /// <summary>Clears away what the last visit has left. A herd that has killed the player has won, and does not return.</summary>
    void Resume()
    {
        var isInterrupted = location.CheckTrigger(Here) && player.Resources[Death].GetAmount() == 0;
        if (location.CheckTrigger(Here) || location.CheckTrigger(Over) || FindAnimals().Count > 0)
            Clear();
        if (Rules.PeaceRequirement.Check(player))
            return;
        if (isInterrupted || herd!.IsPaused || herd.Ts > 0 && herd.SecondsLeft <= Rules.HomeNotice)
            Announce(Rules.HomeNotice);
        else if (herd.Ts <= 0 && Rules.RepeatRequirement.Check(player))
            Announce(Rules.Notice);
    }

    void Announce(double seconds)
    {
        if (!herd!.IsVisible)
            player.GlobalMapMovement.TrySpawnEvent(herd.Id);
        if (herd.IsPaused)
            herd.Resume();
        herd.SetTs(seconds);
        Rules.CompletePlayerReward.Award(player);
    }

    void Approach()
    {
        if (Rules.PeaceRequirement.Check(player))
        {
            herd!.End();
            Rules.PeaceReward.Award(player);
        }
        else if (herd!.SecondsLeft > 0)
        {
            if (elapsed >= FirstWarningDelay)
                Warn(Rules.Warnings.Count(warning => herd.SecondsLeft <= warning.Seconds));
        }
        else if (!location.BattleContext.ManagerModelView.IsAnyDialogOpen)
        {
            herd.End();
            if (Rules.AttackRequirement.Check(player))
                Arrive();
            else
                Rules.ShyReward.Award(player);
        }
    }

    void Arrive()
    {
        Rules.Herd.Make(player, location, new Arguments { ["player"] = player, ["location"] = location });
        location.SetTrigger(Here, true);
        player.Resources[Death].SetAmount(0);
        Warn(Rules.Warnings.Count);
        (elapsed, warningsGiven) = (0, 0);
    }

    void Attack()
    {
        if (elapsed < Rules.Duration && FindAnimals().Count > 0)
            return;
        location.SetTrigger(Here, false);
        location.SetTrigger(Over, true);
        elapsed = 0;
        Rules.Reward.Award(player);
    }

    /// <summary>Removes the living animals and mends what they have damaged.</summary>
    void Clear()
    {
        FindAnimals().ForEach(location.Characters.RemoveItem);
        Rules.RetreatReward.Award(location);
        foreach (var state in (string[])[Here, Over])
            if (location.CheckTrigger(state))
                location.SetTrigger(state, false);
    }

    void Warn(int count)
    {
        if (count <= warningsGiven)
            return;
        warningsGiven = count;
        var warning = Rules.Warnings[count - 1];
        player.ShowNotificationMessage(NotifyHudType.Bad, warning.Text);
        if (warning.Alarm != "")
            location.BattleContext.AddAction(warning.Alarm, player.Character);
    }

    static GlobalMapEvent? Find(IEntity player) =>
        player
            .GlobalMapMovement()
            .Events.Values.FirstOrDefault(static mapEvent => mapEvent.Description is StampedeDescription);

    List<CharacterModel> FindAnimals() =>
        [.. location.Characters.Where(static npc => npc.AvatarDescription.IsHorde && !npc.IsDead)];
}

/// <summary>Passes while a herd is announced and arrives within the seconds.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class StampedeRequirement(DataNode node) : Requirement(node)
{
    readonly int within = node.GetInt("within", int.MaxValue);

    public override bool Check(IEntity entity, IArguments arguments) => Stampede.GetSecondsLeft(entity) <= within;
}

/// <summary>Seconds until the announced herd arrives.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class StampedeAmount(DataNode node) : Amount(node)
{
    public override double Generate(IEntity entity, IArguments arguments) => Stampede.GetSecondsLeft(entity) ?? 0;
}

sealed class StampedeVisitTypes : TypeTable<LocationEvent, LocationEventDescription>
{
    public StampedeVisitTypes() => Add<Stampede, StampedeVisitDescription>("stampede");
}
