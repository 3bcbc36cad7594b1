using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

/// <summary>A sprite with its placement and draw order.</summary>
public sealed class SpriteElementViewDescription(DataNode node)
{
    [DslField(type: "sprites")]
    public string Sprite { get; } = node.GetString("sprite");

    public int Order { get; } = node.GetInt("order");

    [DslField("transform2d")]
    public Transform2dViewDescription Transform2d { get; } = new(node.TryGetNode("transform2d"));
}

public sealed class Transform2dViewDescription(DataNode node)
{
    public Vector2 Position { get; } = node.GetVector2("position");

    public Vector2 Scale { get; } = node.GetVector2("scale", Vector2.One);

    [DslField("rotation")]
    public float RotationDeg { get; } = node.GetFloat("rotation");
}
