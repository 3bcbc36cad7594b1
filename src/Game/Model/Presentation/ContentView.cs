using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

/// <summary>Generic display data for dialogs and notifications: texts, sprite, sound and parameters.</summary>
public sealed class ContentView(string id, DataNode node) : Description(id)
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    [DslField(type: "sprites")]
    public string Sprite { get; } = node.GetString("sprite");

    [DslField(type: "audio_views")]
    public string Sound { get; } = node.GetString("sound");

    public float Alpha { get; } = node.GetFloat("alpha", 1);

    /// <summary>Free-form parameters, interpreted by the consumer.</summary>
    [DslField("params")]
    public DataNode ParamsNode { get; } = node.TryGetNode("params");
}
