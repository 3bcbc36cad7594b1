/*
 * Builds the panels of a vehicle workshop: a description, a row of paint prices and a bar that
 * swells when an upgrade is shown. Each method adds children to the caller's panel and returns a
 * controller for the caller to fill with Init or Play. The description and the prices start
 * hidden.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Ui.Vehicles;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Vehicles;

/// <summary>Layouts of the panels for painting and upgrading a vehicle.</summary>
public static class VehiclePanels
{
    /// <summary>
    /// Ties the clip to its target: Swell poses the part of this name and UpgradeBar gives the name
    /// to the bar's object.
    /// </summary>
    const string Bar = "bar";

    /// <summary>
    /// Starts with the bar at 1.8 times its height and ends in the rest pose, so the bar is left at
    /// its own size.
    /// </summary>
    static readonly AnimationClip Swell = new ClipBuilder("swell", 0.4f)
        .Pose(0, new KeyPose { { Bar, PartPose.Rest with { Scale = new Vector3(1.02f, 1.8f, 1) } } })
        .Pose(1, new KeyPose { { Bar, PartPose.Rest } })
        .Build();

    public static DescriptionController Description(SceneObject panel)
    {
        var root = panel.AddColumn().Hidden();
        return panel.AddComponent(
            new DescriptionController
            {
                Root = root,
                Title = root.AddText(TextStyle.Heading),
                Description = root.AddText(TextStyle.Paragraph),
            }
        );
    }

    public static PaintingPricesPanelController Prices(SceneObject panel, int maxPaints)
    {
        // The places are made once, so maxPaints limits how many paints the row can show; zero
        // gives an empty row and a negative number throws.
        var row = panel.AddRow(24);
        return row.AddComponent(
            new PaintingPricesPanelController
            {
                PriceControllers = [.. Enumerable.Range(0, maxPaints).Select(_ => AddPrice())],
            }
        );

        PaintingPricePanelController AddPrice()
        {
            var root = row.AddRow().Hidden();
            // All the price controllers sit on the shared row, not on their own hidden roots; Root
            // tells them apart.
            return row.AddComponent(
                new PaintingPricePanelController
                {
                    Root = root,
                    Icon = root.AddIcon(null, 64),
                    Amount = root.AddText(TextStyle.Number),
                }
            );
        }
    }

    public static ProgressBarUpgradeAnimation UpgradeBar(SceneObject panel)
    {
        var holder = panel.AddColumn();
        var fill = holder.AddBar(Palette.Amber, 16);
        // Relies on the bar being the first child of the new column, so nothing may be added to
        // the holder before it.
        holder.Children[0].Name = Bar;
        return holder.AddComponent(
            new ProgressBarUpgradeAnimation
            {
                ProgressBarAnimation = fill,
                EffectAnimation = holder.AddComponent(new ClipPlayer(Swell)),
            }
        );
    }
}
