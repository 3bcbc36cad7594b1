using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>Widgets that the contract board and the battle pass share.</summary>
static class ProgressWidgets
{
    public static LevelProgressView AddLevelProgress(this SceneObject parent)
    {
        var column = parent.AddColumn(10);
        var row = column.AddRow();
        var level = row.AddText(TextStyle.Heading);
        level.Object.FillWidth();
        return column.AddComponent(
            new LevelProgressView
            {
                LevelLabel = level,
                ProgressLabel = row.AddText(TextStyle.Label),
                Fill = column.AddBar(Palette.Amber, 12),
            }
        );
    }

    /// <summary>Adds a star with a number after it and returns the number's label.</summary>
    public static CustomText AddPoints(this SceneObject parent)
    {
        var row = parent.AddRow(8);
        row.AddIcon(KitIcons.Star, 26, Palette.Amber);
        return row.AddText(TextStyle.Number);
    }

    /// <summary>Returns a state element that shows the object in the states flagged true.</summary>
    public static StateSceneObject ShownIn(this SceneObject target, SceneObject host, params bool[] states) =>
        host.AddComponent(
            new StateSceneObject
            {
                Target = target,
                States = [.. states.Select(isShown => new StateSceneObjectInfo { Active = isShown })],
            }
        );
}
