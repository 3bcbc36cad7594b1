/*
 * Drives the description text, the paint prices and the refill of the upgrade bar. The controllers
 * turn their root object on in Init and off in OnDispose; the prices panel has no root and passes
 * both steps on to its sub-panels. The bar animation runs apart from them as routines that advance
 * once per frame.
 */
using System.Collections;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Prices;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Presentation;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Vehicles;

/// <summary>A title and a text, hidden unless initialised.</summary>
public sealed class DescriptionController : ControllerBase
{
    public required SceneObject Root { get; init; }

    public required CustomText Title { get; init; }

    public required CustomText Description { get; init; }

    public void Init(string titleTerm, string descriptionTerm)
    {
        Root.Active = true;
        (Title.Text, Description.Text) = (World.Texts.Translate(titleTerm), World.Texts.Translate(descriptionTerm));
        CallInited();
    }

    protected override void OnDispose() => Root.Active = false;
}

/// <summary>One paint of a pattern: how many the player carries, and how many it takes.</summary>
public sealed class PaintingPricePanelController : ControllerBase
{
    public required SceneObject Root { get; init; }

    public required Image Icon { get; init; }

    public required CustomText Amount { get; init; }

    public void Init(PaintAmount paint, Player player)
    {
        var owned = player.Character.Inventories.StackAmount(paint.Id);
        Amount.HasMarkup = true;
        Amount.Text = ActionStackPayItemController.FormatProgress(owned, paint.Count);
        Icon.Sprite = ItemIcons.Of(paint.Id);
        Root.Active = true;
        CallInited();
    }

    protected override void OnDispose() => Root.Active = false;
}

/// <summary>All paints of a pattern. Throws if there are more paints than panels.</summary>
public sealed class PaintingPricesPanelController : ControllerBase
{
    public required List<PaintingPricePanelController> PriceControllers { get; init; }

    public void Init(PaintPatternView pattern, Player player)
    {
        // Panels past the last paint are not touched here. Going from a pattern of four paints to
        // one of two needs a Dispose in between, or the last two panels keep showing old prices.
        foreach (var (index, paint) in pattern.Paints.Index())
            PriceControllers[index].Init(paint, player);
        CallInited();
    }

    protected override void OnDispose() => PriceControllers.ForEach(static panel => panel.Dispose());
}

/// <summary>Empties the upgrade bar and refills it to the new progress; at the last grade, fills it up.</summary>
public sealed class ProgressBarUpgradeAnimation : Component, IDisposable
{
    public required ClipPlayer EffectAnimation { get; init; }

    public required Image ProgressBarAnimation { get; init; }

    /// <summary>Seconds.</summary>
    public float ClearDelay { get; init; } = 1;

    /// <summary>Seconds.</summary>
    public float FillDelay { get; init; } = 2;

    public void Play(IResource level, int max, bool isMaxLevel)
    {
        // An earlier run would otherwise go on moving the same bar.
        StopRoutines();
        // The target is a function, so the amount is read anew each frame and a change during the
        // animation is followed. An amount of 30 with a max of 120 gives 0.25; a max of 0 counts
        // as full and avoids the division.
        StartRoutine(isMaxLevel ? Fill(() => 1) : NextLevel(() => max > 0 ? (float)level.GetAmount() / max : 1));
    }

    public void Dispose() => StopRoutines();

    IEnumerator NextLevel(Func<float> target)
    {
        ProgressBarAnimation.FillAmount = 1;
        yield return StartRoutine(Move(ClearDelay, () => 0));
        // Move ends by time and not on arrival, so a ClearDelay of 0.5 would stop about halfway
        // without this.
        ProgressBarAnimation.FillAmount = 0;
        yield return StartRoutine(Fill(target));
    }

    /// <summary>
    /// Not an iterator itself, so the effect starts as soon as it is called.
    /// </summary>
    IEnumerator Fill(Func<float> target)
    {
        EffectAnimation.Play();
        return Move(FillDelay, target);
    }

    /// <summary>Moves at one whole bar a second.</summary>
    IEnumerator Move(float seconds, Func<float> target)
    {
        // Runs its full time even when the target is reached early; the bar then rests there.
        for (var elapsed = 0f; elapsed < seconds; elapsed += World.Time.Delta)
        {
            yield return null;
            var (fill, step) = (ProgressBarAnimation.FillAmount, World.Time.Delta);
            // Limits the move to one step either way without overshooting. From 0.50 towards 1, a
            // frame of 0.02 seconds gives 0.52.
            ProgressBarAnimation.FillAmount = Math.Clamp(target(), fill - step, fill + step);
        }
    }
}
