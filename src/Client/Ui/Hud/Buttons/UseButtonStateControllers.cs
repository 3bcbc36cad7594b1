using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.ModelViews.Buttons;

namespace Emberhold.Client.Ui.Hud.Buttons;

/// <summary>Highlights the use button while something is in reach, and shows that object's icon.</summary>
public class UseButtonStateController(ButtonBinding binding) : ButtonStateController(binding)
{
    public override void Init()
    {
        Character.UseTarget.Selected += OnTargetSelected;
        OnTargetSelected(Character.UseTarget, null, Character.UseTarget.Item);
    }

    protected override void OnDispose() => Character.UseTarget.Selected -= OnTargetSelected;

    /// <summary>Returns the path of the icon, or null if there is nothing to use.</summary>
    protected virtual string? GetIcon(ILocationObject? target) =>
        target is null
            ? null
            : Context
                .References.LocationObjectsViews.GetValueOrDefault(target.LocationObjectId)
                ?.GetUseIcon(Context, target)
                ?? "";

    protected virtual void ShowAvailable(bool isAvailable) => Container.SetHighlighted(isAvailable);

    void OnTargetSelected(Selection<ILocationObject> selection, ILocationObject? oldTarget, ILocationObject? target)
    {
        if (IsDisposed)
            return;
        var icon = GetIcon(target);
        Container.Icon.Sprite = GetSprite(icon ?? "") ?? ((UseContainer)Container).DefaultSprite;
        ShowAvailable(icon is not null);
        var label = ((UseContainer)Container).TargetLabel;
        label.Text = icon is not null && State.GetTarget(Character) is { } used ? GetName(used) : "";
        label.Object.Parent!.Active = label.Text != "";
    }

    /// <summary>Objects that have no name in their view records can be given one by the term "ui_target_" + id.</summary>
    string GetName(ILocationObject target)
    {
        var (references, texts) = (Context.References, Container.World.Texts);
        return target switch
        {
            CharacterModel character => Scene.Characters.GetValueOrDefault(character)?.DisplayName ?? "",
            IBuilding { Description.Id: var id } => texts.Translate(
                (references.FurnitureViews.GetValueOrDefault(id) ?? references.GradesViews.GetValueOrDefault(id))?.Name
                    ?? ""
            ),
            LootObjectModel => texts.Translate(
                references.LootObjectViews.GetValueOrDefault(target.LocationObjectId)?.Name ?? ""
            ),
            _ => texts.TryTranslate($"ui_target_{target.LocationObjectId}") ?? "",
        };
    }
}

/// <summary>Offers to relieve oneself; in red once nothing else can be used.</summary>
public sealed class UseDefecateButtonStateController(ButtonBinding binding) : UseButtonStateController(binding)
{
    bool IsCritical => State is UseDefecateCriticalButtonModelState;

    protected override string? GetIcon(ILocationObject? target) =>
        target is null || IsCritical ? ((UseDefecateNormalButtonModelState)State).Icon : base.GetIcon(target);

    protected override void ShowAvailable(bool isAvailable) =>
        Container.Highlight.SetState(IsCritical ? "ShowRed" : "Show");
}

/// <summary>Shows the tool with which the targeted building would be broken.</summary>
public sealed class SiegeButtonStateController(ButtonBinding binding) : UseButtonStateController(binding)
{
    protected override string? GetIcon(ILocationObject? target)
    {
        if (!((UseSiegeButtonModelState)State).CheckTarget(Context, target) || target is not IBuilding building)
            return null;
        var tools = building.Description.DestructTools.Keys;
        var tool =
            building.FindDestructTool(Character, out var carried, out _) ? carried.Id
            : tools.Count == 1 ? tools.First()
            : "";
        return Context.References.ToolsView.GetValueOrDefault(tool)?.SiegeIcon is { Length: > 0 } icon ? icon
            : building is GradeableBuilding { NextGradeDescription: null } ? "UI/Icon_Use"
            : "UI/Icon_Axe";
    }
}
