/*
 * Reads the looks of perks and ranks from content and shows them in tiles. ShowAll disposes each
 * tile and gives it a perk through Init, which reveals it at once. Animate then covers it again,
 * runs through random perks and ends with the one from Init, so the outcome is settled before the
 * roulette begins. The flag isRevealed ties this together: tooltips appear only while it is set.
 * Disposing a tile stops its roulette and drops its listeners.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Pets;

public sealed class PerkViewDescription(DataNode node)
{
    public string Title { get; } = node.GetString("title");

    public string Description { get; } = node.GetString("description");

    public string RarityDescription { get; } = node.GetString("rarity_description");

    /// <summary>
    /// A key of RarityColorSets. A name without a set there makes the tile's lookup throw.
    /// </summary>
    public string RarityColorSetName { get; } = node.GetString("color_set_name");

    public string IconName { get; } = node.GetString("icon");
}

public sealed class DogRarityColorsViewDescription(DataNode node)
{
    public Color Title { get; } = node.GetColor32("title");

    public Color Ring { get; } = node.GetColor32("ring");

    public Color Background { get; } = node.GetColor32("background");

    public Color Icon { get; } = node.GetColor32("icon");
}

/// <summary>The looks of all perks, from the content views "pet_perks" and "pet_perk_rarity_color_sets".</summary>
public sealed class PetPerksViewDescription(References references)
{
    /// <summary>
    /// The set for a tile without a perk, so the content must contain it. It also decides which
    /// sound ends the roulette.
    /// </summary>
    public const string CommonRarity = "common";

    /// <summary>
    /// Looked up by id for the tiles and by position for the roulette, which needs the order that
    /// this kind of dictionary keeps.
    /// </summary>
    public OrderedDictionary<string, PerkViewDescription> PerkDescriptions { get; } =
        references
            .ContentViews["pet_perks"]
            .ParamsNode.GetNode("perks")
            .ToMap(static (perks, id) => new PerkViewDescription(perks.GetNode(id)));

    public OrderedDictionary<string, DogRarityColorsViewDescription> RarityColorSets { get; } =
        references
            .ContentViews["pet_perk_rarity_color_sets"]
            .ParamsNode.GetNode("rarity_colors")
            .ToMap(static (sets, id) => new DogRarityColorsViewDescription(sets.GetNode(id)));
}

public sealed class DogRankViewDescription(DataNode node)
{
    public string RankTitle { get; } = node.GetString("title");

    /// <summary>
    /// Keys of PerkDescriptions; ShowAll looks them up directly and throws on an unknown one.
    /// </summary>
    public List<string> PerkDescriptionIds { get; } = node.GetStringList("perks");
}

public sealed class DogRanksViewDescription(DataNode node)
{
    /// <summary>
    /// Follows the order of the keys in the node. The keys themselves are not kept, so a rank is
    /// known only by its position.
    /// </summary>
    public List<DogRankViewDescription> RanksDescriptions { get; } =
    [.. node.GetNode("ranks").Keys.Select(key => new DogRankViewDescription(node.GetNode("ranks").GetNode(key)))];
}

/// <summary>A perk tile with a tooltip. It can reveal its perk after a roulette of random ones, which is only a show.</summary>
public sealed class PetPerkViewController : ControllerBase, IPointerEnter, IPointerExit
{
    const float ChosenSeconds = 0.35f;

    GameManager manager = null!;
    PetPerksViewDescription views = null!;
    /// <summary>
    /// The perk that the tile stands for, even while the roulette shows others; null after
    /// disposal.
    /// </summary>
    PerkViewDescription? perk;
    /// <summary>
    /// True only while the perk is set and visible, which is why the pointer handlers may use it
    /// without a null check.
    /// </summary>
    bool isRevealed;

    /// <summary>
    /// Raised after the final pulse, and not at all if the tile is disposed before that. Disposal
    /// also clears the listeners, so they have to be added after ShowAll and not before.
    /// </summary>
    public event Action<PetPerkViewController>? OnAnimationFinished;

    public required SceneObject Root { get; init; }

    public required Image BorderRing { get; init; }

    public required Image Background { get; init; }

    public required Image Icon { get; init; }

    public required Sprite EmptySprite { get; init; }

    public required CustomText TitleLabel { get; init; }

    public CustomText? RarityLabel { get; init; }

    public CustomText? DescriptionLabel { get; init; }

    /// <summary>Shown while the perk is in effect.</summary>
    public SceneObject? Highlight { get; init; }

    /// <summary>The number of roulette steps.</summary>
    public int ChoosePerksCount { get; init; } = 12;

    ITooltipService? Tooltips => manager.ViewContext.UiController?.TooltipService;

    /// <summary>Shows the perks in the tiles and hides the other tiles. Perks beyond the tiles are left out.</summary>
    public static void ShowAll(GameManager manager, List<PetPerkViewController> tiles, IReadOnlyList<string> perkIds)
    {
        // Built once for each call and shared by the tiles, as it reads both content views in
        // full.
        var views = new PetPerksViewDescription(manager.References);
        foreach (var (index, tile) in tiles.Index())
        {
            // Clears what the tile showed before, including a running roulette. With 3 tiles and 2
            // perks, the third is only disposed and gets no Init.
            tile.Dispose();
            if (index < perkIds.Count)
                tile.Init(manager, views.PerkDescriptions[perkIds[index]], views);
        }
    }

    public void Init(GameManager gameManager, PerkViewDescription view, PetPerksViewDescription allViews)
    {
        (manager, perk, views) = (gameManager, view, allViews);
        Root.Active = true;
        CallInited();
        Reveal();
    }

    /// <param name="sounds">Holds the ids of the roulette's sounds.</param>
    public void Animate(float delay, DataNode sounds) => StartRoutine(Roulette(delay, sounds));

    public void PointerEnter(PointerEvent e)
    {
        // Silent during the roulette, or the tooltip would give the result away. The offset is
        // half the ring's height plus 8: 58 for a ring of 100.
        if (isRevealed)
            Tooltips?.ShowTooltip(
                perk!.Title,
                perk.Description,
                Icon.Transform.Position,
                new Vector3(0, BorderRing.Object.Rect.Size.Y / 2 + 8, 0),
                showDelay: 0.2f,
                views.RarityColorSets[perk.RarityColorSetName].Title
            );
    }

    public void PointerExit(PointerEvent e)
    {
        if (isRevealed)
            Tooltips?.HideTooltip();
    }

    protected override void OnDispose()
    {
        // Stops the roulette before the perk is cleared, since its last part reads the perk and
        // would fail on null.
        StopRoutines();
        (perk, isRevealed, OnAnimationFinished) = (null, false, null);
        // Init does not light it again; that is left to whoever knows whether the perk is in
        // effect.
        Highlight?.Active = false;
        Root.Active = false;
    }

    void Reveal()
    {
        isRevealed = true;
        ShowIcon(perk);
        ShowTexts(perk);
        // A roulette that was stopped in its final pulse can leave the icon enlarged.
        Icon.Transform.LocalScale = Vector3.One;
    }

    void ShowIcon(PerkViewDescription? view)
    {
        // Without a perk the tile takes the common colours and the empty sprite, which is how it
        // looks while the roulette's delay runs.
        var colors = views.RarityColorSets[view?.RarityColorSetName ?? PetPerksViewDescription.CommonRarity];
        (BorderRing.Color, Background.Color, Icon.Color) = (colors.Ring, colors.Background, colors.Icon);
        RarityLabel?.Color = colors.Title;
        Icon.Sprite = view is null ? EmptySprite : manager.World.Assets.Find<Sprite>(view.IconName);
    }

    void ShowTexts(PerkViewDescription? view)
    {
        TitleLabel.Text = Translate(view?.Title);
        RarityLabel?.Text = Translate(view?.RarityDescription);
        DescriptionLabel?.Text = Translate(view?.Description);

        string Translate(string? term) => term is null ? "" : manager.World.Texts.Translate(term);
    }

    IEnumerator Roulette(float delay, DataNode sounds)
    {
        // Init has already revealed the perk, so it is hidden again here, before the first wait.
        isRevealed = false;
        ShowIcon(null);
        ShowTexts(null);
        yield return Wait.Seconds(delay);
        // The index starts at 0 though nothing is shown yet, so with several perks the first step
        // never shows the one at position 0. From index 4 of 5, a move of 2 gives 6 % 5 = 1.
        var (perks, index) = (views.PerkDescriptions, 0);
        for (var step = 0; step < ChoosePerksCount; step++)
        {
            // Any perk but the previous one, unless it is the only one.
            index = (index + RandomSource.Cosmetic.Range(1, Math.Max(perks.Count, 2))) % perks.Count;
            ShowIcon(perks.GetAt(index).Value);
            manager.PlaySound(sounds.GetString("sound_change_perk"));
            // The steps slow down: with 12 of them the first waits 0.05 seconds, the seventh 0.125
            // and the last 0.1875, about 1.4 in all.
            yield return Wait.Seconds(float.Lerp(0.05f, 0.2f, (float)step / ChoosePerksCount));
        }
        // Replaces the last random perk with the real one and allows tooltips again, even before
        // the pulse is over.
        Reveal();
        var isCommon = perk!.RarityColorSetName == PetPerksViewDescription.CommonRarity;
        manager.PlaySound(sounds.GetString(isCommon ? "sound_common_perk_choosed" : "sound_rare_perk_choosed"));
        for (float spent = 0; spent < ChosenSeconds; spent += World.Time.Delta)
        {
            // Half a sine wave: the scale goes from 1 to 1.4 at 0.175 seconds and back towards 1
            // at 0.35.
            Icon.Transform.LocalScale = new Vector3(1 + 0.4f * MathF.Sin(MathF.PI * spent / ChosenSeconds));
            yield return null;
        }
        // The loop ends by frame time, so the last scale it set is usually a little above 1.
        Icon.Transform.LocalScale = Vector3.One;
        OnAnimationFinished?.Invoke(this);
    }
}

/// <summary>Lists the perks of one rank.</summary>
public sealed class DogPerksRankController : ControllerBase
{
    public required SceneObject Root { get; init; }

    public required CustomText TitleLabel { get; init; }

    public required List<PetPerkViewController> PerkDescriptionControllers { get; init; }

    public void Init(GameManager manager, DogRankViewDescription rank)
    {
        TitleLabel.Text = manager.World.Texts.Translate(rank.RankTitle);
        // Disposes the tiles before filling them, so another rank can be shown by calling Init
        // again.
        PetPerkViewController.ShowAll(manager, PerkDescriptionControllers, rank.PerkDescriptionIds);
        Root.Active = true;
    }

    protected override void OnDispose()
    {
        // The tiles are controllers of their own, so each has to be disposed here to stop its
        // routines and drop its listeners.
        PerkDescriptionControllers.ForEach(static tile => tile.Dispose());
        Root.Active = false;
    }
}
