using Emberhold.Client.Common.Kit;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Tooltips;

/// <summary>Shows an item's icon, name, description and stats.</summary>
public sealed class ItemDetailsPanel : Component
{
    public SceneObject Content { get; set; } = null!;

    /// <summary>Shown instead of the content while there is no item.</summary>
    public SceneObject? EmptyHint { get; set; }

    public Image Icon { get; set; } = null!;

    public CustomText TitleLabel { get; set; } = null!;

    public CustomText TextLabel { get; set; } = null!;

    public CustomText StatsLabel { get; set; } = null!;

    /// <param name="stack">Null describes a new item.</param>
    public void Show(Player player, string itemId, IInventoryStack? stack = null)
    {
        if (!player.References.InventoryStackViews.TryGetValue(itemId, out var view))
        {
            Clear();
            return;
        }
        EmptyHint?.Active = false;
        Content.Active = true;
        Icon.Sprite = ItemIcons.Of(itemId);
        TitleLabel.Text = World.Texts.Translate(view.Name);
        // Only the full description says what making the item takes.
        TextLabel.Text = World.Texts.Translate(stack is null ? view.FullDescription : view.Description);
        StatsLabel.Text = ItemStats.Describe(player, itemId, stack);
        StatsLabel.Object.Active = StatsLabel.Text != "";
    }

    public void Clear()
    {
        Content.Active = false;
        EmptyHint?.Active = true;
    }
}
