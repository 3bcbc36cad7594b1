using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.CellGrid;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.DailySupply;

/// <summary>The calendar's widgets and animations. One animation runs at a time, in real time.</summary>
public sealed class DailyLoginSupplyDialogView : Component
{
    public const string TemplatePath = "Prefabs/Ui/DailyLoginDialog/DailyLoginSupplyDialog";

    const float DimmedAlpha = 130 / 255f;
    const float DimmedFadeDuration = 0.5f;
    const float SlideDuration = 1 / 3f;
    const float StartOffset = 100;
    const float Overshoot = 20;

    readonly Cleanup untilDisabled = new();

    Sequence? animation;

    /// <summary>Undoes the scaling of an interrupted claim animation.</summary>
    Action? restoreCell;

    public event Action? TakeRequested;

    public required Image DimmedBackground { get; init; }

    /// <summary>The panel, which rests at the centre of the screen.</summary>
    public required Group ModalCanvasGroup { get; init; }

    public required Button TakeButton { get; init; }

    public required CellGridView CellGrid { get; init; }

    public required TermText TitleLocalize { get; init; }

    /// <summary>Disabling also ends running presses, which hides their tooltips.</summary>
    public void SetInteractionEnabled(bool isEnabled)
    {
        ModalCanvasGroup.Interactable = ModalCanvasGroup.BlocksPointer = TakeButton.Interactable = isEnabled;
        for (var i = 0; i < CellGrid.Count && !isEnabled; i++)
            CellGrid.GetView(i).CancelPress();
    }

    /// <summary>Ends any animation and puts the dialog in its shown pose.</summary>
    public void StopVisuals()
    {
        if (animation.Exists())
            animation.Kill();
        restoreCell?.Invoke();
        (animation, restoreCell) = (null, null);
        SetDimming(DimmedAlpha);
        SetAlpha(1);
        SetHeight(0);
    }

    public Task PlayAppearAsync() =>
        StartAnimation("sounds_interfce_dialog_window")
            .Insert(0, Tween.Between(0, DimmedAlpha, DimmedFadeDuration, SetDimming))
            .Insert(0, Tween.Between(0, 1, SlideDuration, SetAlpha))
            .Insert(0, Slide(-StartOffset, Overshoot, Ease.OutCubic) with { ShowsStartAtOnce = true })
            .Insert(SlideDuration / 2, Slide(Overshoot, 0, Ease.InOutQuad))
            .Play()
            .Finished;

    public Task PlayHideAsync() =>
        StartAnimation(null)
            .Insert(0, Tween.Between(DimmedAlpha, 0, SlideDuration, SetDimming))
            .Insert(0, Tween.Between(1, 0, SlideDuration, SetAlpha))
            .Insert(0, Slide(0, Overshoot, Ease.OutCubic))
            .Insert(SlideDuration / 2, Slide(Overshoot, -StartOffset, Ease.InCubic))
            .Play()
            .Finished;

    /// <summary>Presses the cell in, calls back to change its look, then pops it out with its badge.</summary>
    public Task PlayClaimTransitionAsync(int index, Action applyClaimed)
    {
        const float Press = 0.08f;
        const float Reveal = 0.18f;
        const float Settle = 0.12f;
        if (CellGrid.GetView(index) is not { FeedbackPivot: { } pivot, StatusBadgeTransform: { } badge })
            throw new InvalidOperationException(
                $"Daily login supply cell at index {index} has no claim motion targets."
            );
        var sequence = StartAnimation(UiSounds.Coin)
            .Append(Scale(pivot, 1, 0.94f, Press, Ease.InQuad))
            .Call(applyClaimed)
            .Append(Scale(pivot, 0.94f, 1.06f, Reveal, Ease.OutQuad))
            .Join(Scale(badge, 0, 1.2f, Reveal / 2, Ease.OutBack))
            .Insert(Press + Reveal / 2, Scale(badge, 1.2f, 1, Reveal / 2, Ease.OutBack))
            .Append(Scale(pivot, 1.06f, 1, Settle, Ease.OutBack));
        restoreCell = () => pivot.LocalScale = badge.LocalScale = Vector3.One;
        return sequence.Play().Finished;
    }

    protected override void OnEnabled()
    {
        untilDisabled.OnClick(TakeButton, RequestTake);
        if (GameManager.Instance is { InputController.InputContext: var input })
            untilDisabled.OnSubmit(input, () => TakeButton.IsUsable, TrySubmit);
    }

    protected override void OnDisabled() => untilDisabled.Dispose();

    static Tween Scale(Transform target, float from, float to, float seconds, Func<float, float> ease) =>
        new(seconds, t => target.LocalScale = new Vector3(float.Lerp(from, to, t))) { Ease = ease };

    Tween Slide(float from, float to, Func<float, float> ease) =>
        new(SlideDuration / 2, t => SetHeight(float.Lerp(from, to, t))) { Ease = ease };

    Sequence StartAnimation(string? sound)
    {
        StopVisuals();
        if (sound is not null)
            GameManager.Instance?.PlaySound(sound);
        return animation = Object.AddComponent(new Sequence { UsesRealTime = true });
    }

    void SetDimming(float alpha) => DimmedBackground.Color = DimmedBackground.Color.WithAlpha(alpha);

    void SetAlpha(float alpha) => ModalCanvasGroup.Alpha = alpha;

    void SetHeight(float height) => ModalCanvasGroup.Object.Rect.AnchoredPosition = new Vector2(0, height);

    void RequestTake() => TakeRequested?.Invoke();

    bool TrySubmit()
    {
        if (!TakeButton.IsUsable)
            return false;
        RequestTake();
        return true;
    }
}
