using System.Numerics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Cells;

/// <summary>The item icon that follows the pointer during a drag. It must not be a pointer target.</summary>
public sealed class DragAndDropCellController : Component
{
    public SceneObject Root { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    /// <summary>Copies a slot's icon and starts at its position.</summary>
    public void Init(InventoryCellContainer source)
    {
        (Icon.Sprite, Icon.Color, Icon.Material) = (source.Icon.Sprite, source.Icon.Color, source.Icon.Material);
        Root.Transform.Position = source.Icon.Transform.Position;
    }

    public void SetActive(bool state) => Root.Active = state;

    public void MoveTo(Vector2 screenPosition) =>
        Root.Transform.Position = World.Interface.ScreenToWorld(screenPosition);
}
