using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>
/// Marks a widget that quest guidance can highlight. It is registered while it has an id and pressing it would do something.
/// </summary>
/// <param name="id">The widget's name in guidance records; empty if it is set at run time.</param>
public sealed class UiAssistTarget(string id = "") : Component, IUpdate
{
    UiAssistScope? scope;
    IInventoryStack? stack;
    GameManager? manager;
    Control? control;
    bool isOffered;
    int completedBefore;

    /// <summary>Offers the widget only once a task has been completed since it appeared, like the button that closes a window.</summary>
    public bool AfterTask { get; init; }

    /// <summary>Withdraws the widget while pressing it would be refused. Optional.</summary>
    public Func<bool>? Condition { get; set; }

    public string Id => id;

    /// <summary>The highlight's parent, if not the widget itself.</summary>
    public SceneObject? HighlightAnchor { get; init; }

    /// <summary>Offset of the highlight from the anchor.</summary>
    public Vector2 HighlightPadding { get; init; }

    /// <summary>A child that is shown instead when the shared highlight is in use elsewhere.</summary>
    public SceneObject? AssistVisual { get; init; }

    AssistTargetRegistry<UiAssistTarget>? Registry =>
        scope is { } stackScope
            ? manager?.UiAssistRegistry.StackTargets(stackScope)
            : manager?.UiAssistRegistry.UiTargets;

    int CompletedTasks => manager?.QuestAssistService?.CompletedTasks ?? 0;

    bool CanBeOffered =>
        control?.Interactable != false
        && Condition?.Invoke() != false
        && (!AfterTask || CompletedTasks > completedBefore)
        && !IsOtherStackOffered;

    int Amount => stack?.GetAmount() ?? 0;

    /// <summary>Of several stacks of an item, the largest is offered; of equal ones, the first until it is gone.</summary>
    bool IsOtherStackOffered =>
        scope is not null && Registry?.Find(id) is { } offered && offered != this && offered.Amount >= Amount;

    public void SetUiTargetId(string targetId) => SetId(targetId, null);

    /// <summary>Registers the widget as showing a stack, a recipe or an inbox item; an empty id withdraws it.</summary>
    /// <param name="shownStack">Null for a recipe or an inbox item.</param>
    public void SetStack(string stackId, UiAssistScope stackScope, IInventoryStack? shownStack = null)
    {
        stack = shownStack;
        SetId(stackId, stackScope);
    }

    /// <summary>Registers again, so that guidance reconsiders the widget.</summary>
    public void Refresh()
    {
        Registry?.UnregisterTarget(id, this);
        Register();
    }

    public void Update()
    {
        if (CanBeOffered != isOffered)
            Refresh();
    }

    public void SetHighlighted(bool isHighlighted)
    {
        var highlighter = manager?.UiAssistHighlighter;
        var isShared = isHighlighted ? highlighter?.Show(this) : highlighter?.Hide(this);
        AssistVisual?.Active = isHighlighted && isShared != true;
    }

    protected override void OnEnabled()
    {
        (manager, control) = (GameManager.Instance, GetComponent<Control>());
        completedBefore = CompletedTasks;
        AssistVisual?.Active = false;
        Register();
    }

    protected override void OnDisabled()
    {
        SetHighlighted(false);
        Registry?.UnregisterTarget(id, this);
        manager = null;
    }

    void SetId(string newId, UiAssistScope? newScope)
    {
        if ((id, scope) == (newId, newScope))
            return;
        Registry?.UnregisterTarget(id, this);
        (id, scope) = (newId, newScope);
        Register();
    }

    void Register()
    {
        isOffered = CanBeOffered;
        if (isOffered)
            Registry?.RegisterTarget(id, this);
    }
}
