using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>A clickable member of a group in which one view is selected, such as a tab.</summary>
public abstract class UiSelectView : Component, IPointerClick
{
    public event Action<PointerEvent>? Clicked;

    public string Id { get; set; } = "";

    public virtual void PointerClick(PointerEvent e) => Clicked?.Invoke(e);

    public abstract void Select(bool isSelected);

    public abstract void Enable(bool isEnabled);
}

/// <summary>The members of one group of select views.</summary>
public sealed class UiGroupSelectView : Component
{
    public List<UiSelectView> Items { get; set; } = [];
}
