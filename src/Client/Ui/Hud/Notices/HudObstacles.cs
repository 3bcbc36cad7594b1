using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud.Bars;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>The HUD's panels, buttons and notices, which names and speech bubbles must not cover.</summary>
public sealed class HudObstacles
{
    readonly NotificationController notices;
    readonly ExperienceController experience;
    readonly SceneObject[] panels;

    public HudObstacles(BattleUiContainer hud)
    {
        var widgets = hud.MainUiController.Container;
        notices = hud.NotificationController;
        experience = widgets.ExperienceController;
        panels =
        [
            hud.QuestPanelView.Object,
            hud.QuestPanelView.QuestListRoot,
            widgets.Minimap,
            widgets.HealthController.Container.RootGo,
            widgets.EnemyHealthController.Container.RootGo,
            widgets.DurabilityController.Container.RootGo,
            hud.EmotionsController.Container.Root,
            hud.ConnectionController.Root,
            widgets.OffersPanelController.Root,
            ((UseContainer)widgets.UseController.Container).TargetLabel.Object.Parent!,
            .. widgets
                .RootGo.GetComponentsInChildren<PushButtonContainer>(includeInactive: true)
                .Select(static button => button.Root),
            .. widgets
                .RootGo.GetComponentsInChildren<EffectStatusRowView>(includeInactive: true)
                .Select(static row => row.Root),
        ];
    }

    /// <summary>Adds the areas of those that are visible.</summary>
    public void AddShownAreas(List<WidgetBox> areas)
    {
        notices.AddShownAreas(areas);
        if (experience.TitleArea is { } title)
            areas.Add(title);
        foreach (var panel in panels)
            if (panel.ActiveInHierarchy)
                areas.Add(WidgetBox.Of(panel.Rect));
    }
}
