using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>Display data of a map and its locations.</summary>
public sealed class GlobalMapViewDescription(string id, DataNode node) : Description(id)
{
    public Descriptions<GlobalMapEventViewDescription> Events { get; } =
        CreateDescriptions<GlobalMapEventViewDescription>(node.GetNode("events"));

    public List<GlobalMapSiegeViewDescription> Sieges { get; } =
    [.. node.GetNodeList("sieges").Select(siege => new GlobalMapSiegeViewDescription(siege))];

    public Descriptions<GlobalMapLocationViewDescription> Locations { get; } =
        CreateDescriptions<GlobalMapLocationViewDescription>(node.GetNode("locations"));
}

public sealed class GlobalMapEventViewDescription(string id, DataNode node) : Description(id)
{
    /// <summary>The page that announces the event; empty for none.</summary>
    [DslField(type: "content_view")]
    public string EmergenceDialog { get; } = node.GetString("emergence_dialog");
}

public sealed class GlobalMapSiegeViewDescription(DataNode node)
{
    [DslField(type: "global_map_events")]
    public string Event { get; } = node.GetString("event");

    [DslField(type: "global_map_locations")]
    public string Location { get; } = node.GetString("location");

    [DslField(type: "resources")]
    public string Resource { get; } = node.GetString("resource");
}

[DslEntityScope(EntityScope.Player)]
public sealed class GlobalMapLocationViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    /// <summary>Shown while travelling to the location.</summary>
    [DslField(type: "sprites")]
    public string LargeIcon { get; } = node.GetString("large_icon");

    /// <summary>Daily minimum and maximum, in degrees.</summary>
    public List<int> Temperature { get; } = node.GetIntList("temperature") is { Count: > 1 } range ? range : [5, 26];

    public string TipsCategory { get; } = node.GetString("tips_category", "default");

    /// <summary>Icon of the map marker.</summary>
    [DslField(type: "sprites")]
    public string Icon { get; } = node.GetString("icon");

    /// <summary>The map event that it stands for; empty for a fixed location.</summary>
    [DslField(type: "global_map_events")]
    public string Event { get; } = node.GetString("event");

    /// <summary>Pool key of the model at an event's point.</summary>
    [DslField("event_3d_model")]
    public string Event3dModel { get; } = node.GetString("event_3d_model");

    /// <summary>Index of the map region that a fixed location belongs to.</summary>
    public int TierLevel { get; } = node.GetInt("tier_level");

    /// <summary>Offered by the trip dialog when a vehicle is missing.</summary>
    public string RequiredRecipe { get; } = node.GetString("required_recipe");

    public string RequiredPerk { get; } = node.GetString("required_perk");

    [DslField(type: "terms")]
    public string CustomDescriptionText { get; } = node.GetString("custom_description_text");

    public bool Enemy { get; } = node.GetBool("enemy");

    public bool HideTimer { get; } = node.GetBool("hide_timer");

    /// <summary>The event's marker counts down to <see cref="CustomTimeAmountId"/> instead of the event's end.</summary>
    public bool IsCustomTimer { get; } = node.GetBool("is_custom_timer");

    [DslField(type: "amounts")]
    public string CustomTimeAmountId { get; } = node.GetString("custom_time_amount_id");

    /// <summary>The most lines that the player's character says during one visit.</summary>
    public int SpeechMax { get; } = node.GetInt("speech_max");

    public float SpeechInterval { get; } = node.GetFloat("speech_interval");

    public List<LocationSpeechDescription> Speeches { get; } =
    [.. node.GetNodeList("speeches").Select(speech => new LocationSpeechDescription(speech))];

    public GlobalMapLocationStatsViewDescription Stats { get; } = new(node.TryGetNode("stats"));

    [DslField("analitics_id")]
    public string AnalyticsId { get; } = node.GetString("analitics_id", id);

    /// <summary>A player resource that holds the time to which the marker counts down.</summary>
    [DslField(type: "resources")]
    public string CooldownTimerResource { get; } = node.GetString("cooldown_timer_resource");

    /// <summary>By level index. A level that is not listed or has no name uses the location's name.</summary>
    public List<GlobalMapLocationLevelViewDescription> Levels { get; } =
    [.. node.GetNodeList("levels").Select(level => new GlobalMapLocationLevelViewDescription(level))];

    /// <summary>Warnings before travelling on from here; the first that applies is shown.</summary>
    public List<GlobalMapLocationExitNotifiesViewDescription> ExitNotifies { get; } =
    [.. node.GetNodeList("exit_notifies").Select(notice => new GlobalMapLocationExitNotifiesViewDescription(notice))];

    [DslField("visible_requirement")]
    public IRequirement IsVisibleRequirement { get; } = node.TryGetDescription<IRequirement>("visible_requirement");

    [DslField(type: "content_view")]
    public string TutorialPointContentId { get; } = node.GetString("tutorial_point_content_id");

    [DslField("overlay_icons")]
    public List<GlobalMapLocationIconsOverlayViewDescription> IconOverlays { get; } =
    [.. node.GetNodeList("overlay_icons").Select(icon => new GlobalMapLocationIconsOverlayViewDescription(icon))];
}

/// <summary>A remark of the player's character about a place.</summary>
public sealed class LocationSpeechDescription(DataNode node)
{
    [DslField(type: "terms")]
    public string Text { get; } = node.GetString("text");

    public float Duration { get; } = node.GetFloat("duration", 4);

    public int Weight { get; } = node.GetInt("weight", 1);

    [DslEntityScope(EntityScope.Player)]
    [DslGivesArgument("player", "location")]
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}

/// <summary>Content views, one icon each.</summary>
public sealed class GlobalMapLocationStatsViewDescription(DataNode node)
{
    [DslField(type: "content_view")]
    public List<string> Threat { get; } = node.GetStringList("threat");

    [DslField(type: "content_view")]
    public List<string> Loot { get; } = node.GetStringList("loot");
}

public sealed class GlobalMapLocationLevelViewDescription(DataNode node)
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    [DslField(type: "sprites")]
    public string LargeIcon { get; } = node.GetString("large_icon");
}

public sealed class GlobalMapLocationExitNotifiesViewDescription(DataNode node)
{
    [DslField(type: "requirements")]
    public string RequirementId { get; } = node.GetString("requirement_id");

    [DslField(type: "content_view")]
    public string ContentId { get; } = node.GetString("content_id");
}

/// <summary>An icon over a marker, shown while the requirement holds.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class GlobalMapLocationIconsOverlayViewDescription(DataNode node)
{
    public SpriteElementViewDescription SpriteElement { get; } = new(node.TryGetNode("sprite_element"));

    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}
