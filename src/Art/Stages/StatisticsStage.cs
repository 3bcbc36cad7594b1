/*
 * Puts fixed sample figures into the network overlay during a battle that PlayStage hands to Show.
 * Show builds the canvas and panel, then writes the string returned by Format straight into the
 * label.
 */
using Emberhold.Art.Kit;
using Emberhold.Client.App;
using Emberhold.Client.Unused;
using Emberhold.Game.Net.Udp;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Stages;

/// <summary>The network overlay with sample figures.</summary>
static class StatisticsStage
{
    public static Stage Stage { get; } = new PlayStage("network_statistics", Show);

    static void Show(BattleController battle)
    {
        var canvas = SceneObject.Rectangle("statistics", battle.Object);
        // Order 30 keeps this canvas below the tooltip canvas, which uses 60.
        canvas.AddComponent(new Canvas { Kind = CanvasKind.Overlay, Order = 30 });
        var root = canvas.AddPinned("network", Anchors.Left, 24, 0, 400, 260);
        root.Backing(12);
        var text = root.AddArea("text", 16).Write(TextStyle.Hud(22, TextAlignment.Top | TextAlignment.Left));
        var view = canvas.AddComponent(new NetworkStatisticView { Root = root, Text = text });
        view.Text.Text = NetworkStatisticView.Format(
            new NetworkStatisticParam(24, 310, 1288, 18_600, 77_280, 0, 0.004, 1.75)
        );
    }
}
