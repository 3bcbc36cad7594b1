using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actors.Avatars;

/// <summary>Rim light colours of rare characters.</summary>
public sealed class RareAvatarColorsViewDescription(DataNode node)
{
    public Color32 DefaultColor { get; } = node.GetColor32("default_color");

    [DslField(type: "avatars")]
    public IReadOnlyDictionary<string, Color32> Colors { get; } =
        node.GetNode("colors").ToMap(static (colors, avatar) => colors.GetColor32(avatar));

    public Color32 GetRimColor(string avatarId) => Colors.GetValueOrDefault(avatarId, DefaultColor);
}
