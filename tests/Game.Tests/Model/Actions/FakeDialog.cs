using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actions;

/// <summary>One dialog that fills every overlay slot.</summary>
public sealed class FakeDialog
    : IOverlayDialogs,
        IContentDialog,
        IMessageDialog,
        ICleanlinessDialog,
        ICampfireDialog,
        IStacksPayDialog
{
    Action<bool>? onAnswer;

    public event Action? DialogHidden;

    public bool IsShow { get; private set; }

    public bool CanBeUsed => !IsShow;

    public bool CanBeDismissedExternally => true;

    public bool ShowsConfirmButton { get; set; } = true;

    public SceneObject? DialogsCanvas => null;

    public IContentDialog CustomNotifyDialog => this;

    public IMessageDialog ShowMessageNotifyDialog => this;

    T? IOverlayDialogs.Find<T>()
        where T : class => this as T;

    public void Answer(bool confirmed)
    {
        Assert.True(IsShow);
        var handler = onAnswer;
        Hide();
        handler?.Invoke(confirmed);
    }

    public void Show() => IsShow = true;

    public void Hide()
    {
        (IsShow, onAnswer) = (false, null);
        DialogHidden?.Invoke();
    }

    public void NativeReturn() => Answer(false);

    public void AddOnConfirm(Action<bool> handler) => onAnswer += handler;

    public void Setup(string contentId) { }

    public void Setup(string viewId, bool pauseGame) { }

    public void ShowWhenFree(string viewId, bool pauseGame) => Show();

    public void Setup(CharacterModel character, IPrice price, string contentId, bool requirementCheck) { }

    public void SetText(string header, string body) { }

    public void SetAmount(CharacterModel character, ActionDescription action, string stackId) { }

    public void SetPrice(CharacterModel character, string stackId, int needed) { }
}
