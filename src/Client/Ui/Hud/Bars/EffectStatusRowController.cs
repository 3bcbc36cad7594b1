using Emberhold.Client.App;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Bars;

/// <summary>Look of the status effect row, from the parameters of the content view "effect_status_row".</summary>
public sealed class EffectStatusRowSettings(DataNode node)
{
    readonly float warningSeconds = node.GetFloat("warning_seconds", 1.5f);
    readonly float pulseHertz = node.GetFloat("pulse_hertz", 3);
    readonly float pulseAmplitude = node.GetFloat("pulse_amplitude", 0.12f);
    readonly float appearFrom = node.GetFloat("appear_pop_from", 0.8f);

    public float AppearSeconds { get; } = node.GetFloat("appear_pop_seconds", 0.14f);

    public Color DebuffPlate { get; } = ParseColor(node.GetString("debuff_plate_color")) ?? Color.FromHex("#38161A");

    public Color BuffPlate { get; } = ParseColor(node.GetString("buff_plate_color")) ?? Color.FromHex("#2F6B2A");

    public Color TrackColor { get; } = Color.White.WithAlpha(Math.Clamp(node.GetFloat("track_alpha", 0.22f), 0, 1));

    /// <summary>Returns null unless the text is a hex colour.</summary>
    public static Color? ParseColor(string text) =>
        Color32.TryParseHex(text.AsSpan().TrimStart('#'), out var color) ? color : null;

    /// <summary>Scale of an icon that appeared this many seconds ago.</summary>
    public float PopScale(float age) =>
        age < AppearSeconds ? float.Lerp(appearFrom, 1, Ease.OutBack(age / AppearSeconds)) : 1;

    /// <summary>Scale of an icon whose effect is about to run out.</summary>
    public float PulseScale(double remainingSeconds)
    {
        var warned = Math.Max(warningSeconds - (float)remainingSeconds, 0);
        return 1 + pulseAmplitude * (1 - MathF.Cos(warned * pulseHertz * MathF.Tau)) / 2;
    }
}

/// <summary>Connects a character's effects to a row of status icons.</summary>
public sealed class EffectStatusRowController : IDisposable
{
    const string SettingsId = "effect_status_row";

    readonly EffectStatusRowView view;
    readonly EffectStatusRowModel model;
    bool isDisposed;

    public EffectStatusRowController(EffectStatusRowView view, GameManager manager)
    {
        ArgumentNullException.ThrowIfNull(view);
        ArgumentNullException.ThrowIfNull(manager);
        if (view.Slots.Count == 0)
            throw new ArgumentException("Row has no authored slots.", nameof(view));
        this.view = view;
        var references = manager.References;
        model = new EffectStatusRowModel(view.Slots.Count, references.EffectViews);
        model.Changed += view.MarkDirty;
        view.Bind(
            model,
            new EffectStatusRowSettings(references.ContentViews.GetValueOrDefault(SettingsId)?.ParamsNode ?? [])
        );
    }

    public void Attach(CharacterModel character)
    {
        if (!isDisposed)
            model.Attach(character.Effects);
    }

    public void Detach() => model.Detach();

    public void Dispose()
    {
        isDisposed = true;
        model.Changed -= view.MarkDirty;
        model.Dispose();
        if (view.Exists())
            view.Unbind();
    }
}
