using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

/// <summary>A tutorial of numbered steps, each done once its player flag is set. The lists are indexed by step.</summary>
public sealed class TutorialDescription(DataNode node)
{
    readonly DataNode notifications = node.TryGetNode("notification");

    /// <summary>The player resource that holds the current step.</summary>
    public string ResourceId { get; } = node.GetString("tutorial_resource_id");

    public int EndAmount { get; } = node.GetInt("end_amount");

    public List<string> StepText { get; } = node.GetStringList("steps_text");

    public List<string> TutorFlagIds { get; } = node.GetStringList("flags");

    /// <summary>The location object ids that can be a step's target.</summary>
    public List<HashSet<string>> ObjectIds { get; } =
    [
        .. (node.TryGetValue("object_ids", out var steps) ? (List<object?>)steps! : []).Select(static ids =>
            ((List<object?>)ids!).Select(RawValue.ToText).ToHashSet()
        ),
    ];

    /// <summary>Steps whose goal is to leave the location.</summary>
    public List<int> ExitSteps { get; } = node.GetIntList("exit_steps");

    public List<int> ArrowSteps { get; } = node.GetIntList("arrow_steps");

    /// <summary>Arrow steps use the HUD's edge pointer instead of the arrow on the ground.</summary>
    public bool IsUiArrow { get; } = node.GetBool("is_ui_arrow");

    public string ForestExperienceFlag { get; } = node.GetString("forest_experience_flag");

    public int ForestExperienceAmount { get; } = node.GetInt("forest_experience_amount");

    public string LocationExitTerm { get; } = node.GetString("location_exit_term");

    /// <summary>Speech by the id of the flag whose change triggers it.</summary>
    public Descriptions<TutorialSpeechDescription> TutorSpeech { get; } =
        Description.CreateDescriptions<TutorialSpeechDescription>(node.TryGetNode("speech"));

    public TutorialMarkerDescription GetDescription(string objectId) => new(notifications.TryGetNode(objectId));
}

public sealed class TutorialSpeechDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Waits for a screen dialog to open and close, then picks a line by what the player wears.</summary>
    public bool IsAfterDialog { get; } = node.GetString("type") == "dialog";

    public List<string> SpeechItems { get; } = node.GetStringList("speech_items");

    public float Duration { get; } = node.GetFloat("duration", 2);
}

public sealed class TutorialMarkerDescription(DataNode node)
{
    public Vector2 Offset { get; } = node.GetVector2("offset");

    public bool Arrow { get; } = node.GetBool("arrow");

    public Color Color { get; } = node.ContainsKey("color") ? node.GetColor("color") : Color.FromHex("#AEAEAE");
}
