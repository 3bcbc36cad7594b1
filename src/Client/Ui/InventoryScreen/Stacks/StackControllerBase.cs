using Emberhold.Client.App;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.InventoryScreen.Stacks;

/// <summary>Draws one stack in a slot. Built by the stack's type from a game manager, view model, slot and stack.</summary>
public interface IStackController : IDisposable
{
    /// <summary>The slot's background while it is not selected.</summary>
    Sprite? BackgroundSprite { get; }

    bool IsEnabled { get; }

    void Init();

    /// <summary>False hides the stack while it is being dragged.</summary>
    void SetEnabled(bool state);

    /// <summary>Called once per second.</summary>
    void UpdateStack();
}

public abstract class StackControllerBase<T>(
    GameManager manager,
    InventoryViewModel viewModel,
    InventoryCellContainer container,
    T stack
) : IStackController
    where T : IInventoryStack
{
    readonly InventoryStackView view = manager.References.InventoryStackViews[stack.Id];

    public Sprite? BackgroundSprite => view.IsBuilderItem ? container.InactiveSpecialSprite : container.InactiveSprite;

    public bool IsEnabled { get; private set; }

    protected GameManager Manager => manager;

    protected InventoryCellContainer Container => container;

    protected T Stack => stack;

    protected virtual string IconPath => view.Sprite;

    public virtual void Init()
    {
        LoadIcon();
        stack.Changed += OnChanged;
        viewModel.ResourceChanged.Item = stack;
    }

    public void SetEnabled(bool state)
    {
        IsEnabled = container.Icon.Object.Active = state;
        Refresh();
    }

    public virtual void UpdateStack() { }

    public virtual void Dispose()
    {
        stack.Changed -= OnChanged;
        SetEnabled(false);
        viewModel.ResourceChanged.Item = stack;
    }

    /// <summary>Updates the kind's own widgets; they are hidden unless <see cref="IsEnabled"/>.</summary>
    protected virtual void Refresh() { }

    protected void LoadIcon() =>
        container.Icon.Sprite = manager.World.Assets.Find<Sprite>(
            view.CustomSprites.GetValueOrDefault(IconPath, IconPath)
        );

    void OnChanged(IInventoryStack changed)
    {
        Refresh();
        viewModel.ResourceChanged.Item = stack;
    }
}

sealed class StackControllerTypes : TypeTable<IStackController>
{
    public StackControllerTypes()
    {
        Add<SingleStackController>("single", "pet_box");
        Add<LimitedStackController>("limited", "crossbow_arrow");
        Add<DurabilityStackController>("durability", "use_durability", "overheat_durability", "weapon");
        Add<PetStackController>("pet");
        Add<ChildPetStackController>("child_pet");
    }
}
