using System.Collections;
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Stats;

/// <summary>A number that pulses in a highlight colour when it changes.</summary>
public abstract class PulsingLabel : Component
{
    Color restColor = Color.White;

    public CustomText AmountStat { get; set; } = null!;

    /// <summary>Its clips scale the number.</summary>
    public ClipPlayer AnimationStat { get; set; } = null!;

    public Color IncreaseColor { get; set; } = Color.White;

    /// <summary>Stops the animation and restores the resting appearance.</summary>
    public void Reset()
    {
        StopRoutines();
        AnimationStat.Stop();
        AmountStat.Transform.LocalScale = Vector3.One;
        AmountStat.Color = restColor;
    }

    protected void Show(string text, Color color)
    {
        (AmountStat.Text, restColor) = (text, color);
        Reset();
    }

    protected void Pulse(string clip, Color color)
    {
        if (Object.ActiveInHierarchy)
            StartRoutine(Animate(clip, color));
    }

    protected override void OnDisabled() => Reset();

    IEnumerator Animate(string clip, Color color)
    {
        AmountStat.Color = color;
        AnimationStat.Play(clip);
        while (AnimationStat.IsPlaying)
            yield return null;
        Reset();
    }
}

/// <summary>A combat stat, highlighted in one colour when it rises and in another when it falls.</summary>
public sealed class StatLabelComponent : PulsingLabel
{
    public const string Clip = "Stats_Show";

    float shown;

    public Color DefaultColor { get; set; } = Color.White;

    public Color DecreaseColor { get; set; } = Color.White;

    /// <summary>A numeric format string.</summary>
    public string Format { get; set; } = "F0";

    public void SetAmount(float amount, bool animate)
    {
        if (animate && amount == shown)
            return;
        Show(TextHelper.FormatNumber(amount, Format), DefaultColor);
        if (animate)
            Pulse(Clip, amount > shown ? IncreaseColor : DecreaseColor);
        shown = amount;
    }
}

/// <summary>A need's level, coloured by thresholds and highlighted when it rises.</summary>
public sealed class HungryLabelComponent : PulsingLabel
{
    public const string Clip = "Stats_Low";

    /// <summary>Ascending; each colour applies from its count upwards.</summary>
    public IReadOnlyList<(int Count, Color Color)> Colors { get; set; } = [];

    public void SetAmount(int amount, bool isIncrease)
    {
        Show($"{amount}", GetColor(amount));
        if (isIncrease)
            Pulse(Clip, IncreaseColor);
    }

    public Color GetColor(int amount) =>
        Colors.LastOrDefault(step => step.Count <= amount, (Count: 0, Color: Color.White)).Color;
}
