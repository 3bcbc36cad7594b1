using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

/// <summary>The text of a quest task type.</summary>
public sealed class QuestTaskViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");
}

/// <summary>The player resources whose increase shows a HUD notification.</summary>
public sealed class QuestsCharacterUIViewDescription(DataNode node)
{
    [DslField("quests")]
    public List<QuestCharacterUIViewDescription> QuestsDescriptions { get; } =
        node.GetNodeList("quests").ConvertAll(quest => new QuestCharacterUIViewDescription(quest));
}

public sealed class QuestCharacterUIViewDescription(DataNode node)
{
    [DslField(type: "resources")]
    public string ResourceId { get; } = node.GetString("resource_id");

    [DslField(type: "terms")]
    public string Notification { get; } = node.GetString("notification");

    [DslField(type: "audio_views")]
    public string Sound { get; } = node.GetString("sound");
}
