/*
 * Holds at most one waiting tooltip request and passes it to the TooltipController once its delay
 * has run out. Every way of showing ends in the overload that takes TooltipParams, which stores
 * the request; Update counts down and shows it. A newer request replaces the waiting one and
 * starts the delay again, while a box already on screen stays until then. Init must run first,
 * since it supplies the manager that the lookups use.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Tooltips;

/// <summary>The tooltip service of a scene.</summary>
public sealed class TooltipManager : ControllerBase, ITooltipService, IUpdate
{
    public const string TemplatePath = "Ui/Tooltips";
    public const float ShowDelay = 0.2f;

    GameManager manager = null!;
    TooltipParams? pending;
    float remainingDelay;

    public TooltipController TooltipController { get; set; } = null!;

    public void Init(GameManager manager)
    {
        this.manager = manager;
        TooltipController.Init();
        CallInited();
    }

    protected override void OnDispose() => HideTooltip();

    public void ShowTooltip(
        string caption,
        string text,
        Vector3 position,
        Vector3 offset,
        float showDelay = ShowDelay,
        Color? captionColor = null,
        Color? textColor = null,
        string? stackIdForDurability = null
    )
    {
        ShowTooltip(
            new TooltipParams(World.Texts.Translate(caption), World.Texts.Translate(text), position, offset)
            {
                CaptionColor = captionColor,
                TextColor = textColor,
                StackId = stackIdForDurability,
            }
        );
        // Must follow the call above, which sets the standard delay.
        remainingDelay = showDelay;
    }

    public void ShowTooltip(TooltipParams param)
    {
        // Durability is that of a new item, hence no stack. It gets a line of its own, or becomes
        // the whole text if there was none.
        if (param.StackId is { } id && ItemStats.Durability(manager.References, id, null) is { Length: > 0 } line)
            param = param with { Text = param.Text == "" ? line : $"{param.Text}\n{line}" };
        (pending, remainingDelay) = (param, ShowDelay);
    }

    public void ShowTooltip(string stackId, Vector3 position, Vector3 offset) =>
        ShowItem(stackId, ItemStats.Durability(manager.References, stackId, null), position, offset);

    /// <summary>
    /// Needs a player to be present, because attack speed depends on the character.
    /// </summary>
    public void ShowTooltip(IInventoryStack stack, Vector3 position, Vector3 offset) =>
        ShowItem(stack.Id, ItemStats.Describe(manager.Player!, stack.Id, stack), position, offset);

    public void ShowItemTooltip(string itemId, Vector3 position, Vector3 offset) =>
        ShowItem(itemId, ItemStats.Describe(manager.Player!, itemId, null), position, offset);

    public void HideTooltip()
    {
        pending = null;
        TooltipController.Hide();
    }

    public void Update()
    {
        // Time counts down only while a request waits. Even a delay of 0 waits for an Update in
        // which time has passed.
        if (pending is null || (remainingDelay -= World.Time.Delta) >= 0)
            return;
        TooltipController.Show(pending);
        pending = null;
    }

    void ShowItem(string stackId, string stats, Vector3 position, Vector3 offset)
    {
        if (!manager.References.InventoryStackViews.TryGetValue(stackId, out var view))
        {
            // An unknown item must not leave the previous tooltip standing or waiting.
            HideTooltip();
            return;
        }
        // StackId stays unset because the stats already contain the durability, which would
        // otherwise appear twice.
        ShowTooltip(
            new TooltipParams(
                World.Texts.Translate(view.Name),
                World.Texts.Translate(view.Description),
                position,
                offset
            )
            {
                AdditionalText = stats,
                ShowSeparator = stats != "",
            }
        );
    }
}
