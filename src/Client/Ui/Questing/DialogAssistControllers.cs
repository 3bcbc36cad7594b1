using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>Scrolls an open dialog's list to the guided row. Create it when the dialog opens and dispose it on close.</summary>
public abstract class DialogAssistController(ListAssistRegistry registry, Action<string> scrollTo) : IDisposable
{
    bool isOpen;

    protected ListAssistRegistry Registry => registry;

    public void AttachDialogAssist()
    {
        isOpen = true;
        registry.ActiveChanged += OnActiveChanged;
        OnActiveChanged(registry.ActiveId);
    }

    public virtual void Dispose()
    {
        isOpen = false;
        registry.ActiveChanged -= OnActiveChanged;
    }

    protected virtual void OnActiveChanged(string? id)
    {
        if (id is not null)
            ScrollAfterLayout(id).Forget();
    }

    protected async Task ScrollAfterLayout(string id)
    {
        await Frame.Next();
        if (isOpen && registry.ActiveId == id && registry.IsEligible(id))
            scrollTo(id);
    }
}

public sealed class InboxDialogAssistController(GameManager manager, Action<string> scrollToInboxItem)
    : DialogAssistController(manager.InboxAssistRegistry, scrollToInboxItem);

/// <summary>Also follows the guided recipe's research, so that its card is highlighted once it comes within reach.</summary>
public sealed class CraftDialogAssistController(GameManager manager, Action<RecipeDescription> scrollToRecipe)
    : DialogAssistController(manager.CraftAssistRegistry, id => scrollToRecipe(manager.References.Recipes[id]))
{
    readonly Cleanup watchers = new();
    bool wasEligible;

    public override void Dispose()
    {
        base.Dispose();
        watchers.Dispose();
    }

    protected override void OnActiveChanged(string? id)
    {
        watchers.Dispose();
        var player = manager.Player!;
        if (id is null || !player.Researches.TryGetResearchByRecipeId(id, out var research))
            return;
        research.OnBuy += OnResearchChanged;
        research.OnClear += OnResearchChanged;
        research.OnDiscover += OnResearchChanged;
        watchers.Add(() =>
        {
            research.OnBuy -= OnResearchChanged;
            research.OnClear -= OnResearchChanged;
            research.OnDiscover -= OnResearchChanged;
        });
        Watch(research.Description.Price.Observe(player));
        Watch(research.Description.Requirement.Observe(player));
        wasEligible = Registry.IsEligible(id);
        base.OnActiveChanged(id);
    }

    void Watch(IRuleObserver observer)
    {
        observer.Completed += _ => Reconsider();
        observer.Incompleted += _ => Reconsider();
        observer.Attach();
        watchers.Add(observer.Detach);
    }

    void OnResearchChanged(Research research) => Reconsider();

    void Reconsider()
    {
        if (Registry.ActiveId is not { } id || Registry.IsEligible(id) == wasEligible)
            return;
        wasEligible = !wasEligible;
        manager.UiAssistRegistry.StackTargets(UiAssistScope.Craft).Find(id)?.Refresh();
        ScrollAfterLayout(id).Forget();
    }
}
