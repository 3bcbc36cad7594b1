using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Customization;

/// <summary>One choice of a picker: the stat's value, shown as a colour or by a term.</summary>
public readonly record struct CustomizationOption(int Value, string Term = "", Color? Color = null);

/// <summary>Steps through the values of one appearance stat, wrapping at both ends.</summary>
public sealed class CustomizationStatController : ControllerBase
{
    IReadOnlyList<CustomizationOption> options = [];
    int index;
    int? current;

    public event Action? OnChanged;

    public required Button ButtonLast { get; init; }

    public required Button ButtonNext { get; init; }

    public required Image Swatch { get; init; }

    public required CustomText ValueLabel { get; init; }

    public required CustomText PositionLabel { get; init; }

    public required Group Group { get; init; }

    /// <summary>Shown beside the value that the character has now.</summary>
    public required SceneObject CurrentMark { get; init; }

    public int CurrentValue => options[index].Value;

    /// <summary>A start value that is not among the options selects the last one.</summary>
    /// <param name="marksStart">Whether to mark the start value as the character's current one.</param>
    public void Init(IReadOnlyList<CustomizationOption> choices, int startValue, bool marksStart)
    {
        options = choices;
        current = marksStart ? startValue : null;
        index = choices.Select(static option => option.Value).ToList().IndexOf(startValue) is var found and >= 0
            ? found
            : choices.Count - 1;
        Show();
        if (InitedController)
            return;
        UntilDisposed.OnClick(ButtonLast, Previous);
        UntilDisposed.OnClick(ButtonNext, Next);
        CallInited();
    }

    public void SetActive(bool active)
    {
        Group.Alpha = active ? 1 : 0.3f;
        ButtonLast.Interactable = ButtonNext.Interactable = active;
    }

    protected override void OnDispose() => OnChanged = null;

    void Previous() => Step(options.Count - 1);

    void Next() => Step(1);

    void Step(int steps)
    {
        GameManager.Instance?.PlaySound(UiSounds.Click);
        index = (index + steps) % options.Count;
        Show();
        OnChanged?.Invoke();
    }

    void Show()
    {
        var option = options[index];
        Swatch.Color = option.Color ?? Color.Clear;
        ValueLabel.Text = option.Term == "" ? "" : World.Texts.Translate(option.Term);
        // Colours are shown as a swatch, without a number.
        PositionLabel.Text = option.Color is null ? $"{index + 1} / {options.Count}" : "";
        CurrentMark.Active = option.Value == current;
    }
}
