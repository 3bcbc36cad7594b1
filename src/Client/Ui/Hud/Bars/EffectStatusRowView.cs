using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Bars;

/// <summary>One slot of the status effect row.</summary>
public sealed class EffectStatusIconView : Component
{
    public SceneObject Root { get; set; } = null!;

    public Image Plate { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    /// <summary>The ring behind the arc.</summary>
    public Image Track { get; set; } = null!;

    /// <summary>Radial fill for the remaining time.</summary>
    public Image Arc { get; set; } = null!;

    public SceneObject CountRoot { get; set; } = null!;

    public CustomText CountLabel { get; set; } = null!;

    /// <summary>The displayed entry; null while hidden.</summary>
    internal EffectStatusEntry? Entry { get; set; }

    /// <summary>Frame time at which the slot last became visible.</summary>
    internal double ShownAt { get; set; }
}

/// <summary>Draws status effects into a fixed set of slots. Disables itself while nothing changes or animates.</summary>
public sealed class EffectStatusRowView : Component, ILateUpdate
{
    EffectStatusRowModel? model;
    EffectStatusRowSettings settings = null!;

    /// <summary>As wide as the shown slots. Hidden while there are none.</summary>
    public required SceneObject Root { get; init; }

    public List<EffectStatusIconView> Slots { get; set; } = [];

    public void Bind(EffectStatusRowModel model, EffectStatusRowSettings settings)
    {
        Unbind();
        (this.model, this.settings) = (model, settings);
        foreach (var slot in Slots)
            slot.Track.Color = settings.TrackColor;
        MarkDirty();
    }

    public void Unbind()
    {
        model = null;
        Slots.ForEach(Hide);
        Root.Active = false;
    }

    public void MarkDirty() => Enabled = true;

    public void LateUpdate()
    {
        var isAnimating = false;
        for (var i = 0; i < Slots.Count; i++)
            if (i < model?.Entries.Count)
                isAnimating |= Show(Slots[i], model.Entries[i]);
            else
                Hide(Slots[i]);
        Root.Active = model?.Entries.Count > 0;
        Enabled = isAnimating;
    }

    static void Hide(EffectStatusIconView slot)
    {
        slot.Entry = null;
        slot.Root.Active = false;
    }

    /// <summary>Returns true while the slot needs another frame.</summary>
    bool Show(EffectStatusIconView slot, in EffectStatusEntry entry)
    {
        if (slot.Entry is null)
            slot.ShownAt = World.Time.Now;
        if (slot.Entry != entry)
            Fill(slot, entry);

        var progress = entry.Progress is { HasProgress: true, TotalSeconds: > 0 } timed ? timed : null;
        var age = (float)(World.Time.Now - slot.ShownAt);
        var scale = settings.PopScale(age) * (progress is null ? 1 : settings.PulseScale(progress.RemainingSeconds));
        slot.Arc.FillAmount = progress is null ? 1 : (float)(progress.RemainingSeconds / progress.TotalSeconds);
        slot.Root.Transform.LocalScale = new Vector3(scale, scale, 1);
        return progress is not null || age < settings.AppearSeconds;
    }

    void Fill(EffectStatusIconView slot, in EffectStatusEntry entry)
    {
        slot.Entry = entry;
        slot.Root.Active = true;
        slot.Icon.Sprite = World.Assets.FindOrPlaceholder<Sprite>(entry.IconId);
        slot.Icon.Color = EffectStatusRowSettings.ParseColor(entry.ColorHex) ?? Color.White;
        slot.Plate.Color = entry.IsBuff ? settings.BuffPlate : settings.DebuffPlate;
        slot.CountRoot.Active = entry.ShowCount;
        slot.CountLabel.Text = $"{entry.Count}";
    }
}
