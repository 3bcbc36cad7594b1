/*
 * Turns a category's pack ids into sections and cards on its page, and owns those cards until the
 * next Rebuild or Dispose. IsNeedToRebuild compares the packs available now with those recorded by
 * the last Rebuild, and OnUpdate drops cards that fail later.
 */
using Emberhold.Client.App;
using Emberhold.Client.Ui.Shop.Cards;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop;

/// <summary>
/// Fills a tab's page. Consecutive cards with the same section id share a section until it is full. A card that throws is
/// reported and left out.
/// </summary>
public sealed class ShopSectionsBuilder(
    GameManager manager,
    ShopDialogController shop,
    ShopCategoryViewDescription category,
    SceneObject page
) : IDisposable
{
    readonly List<ShopPackController> cards = [];
    List<ShopPackViewDescription> built = [];

    public IReadOnlyList<ShopPackController> Cards => cards;

    IEnumerable<ShopPackViewDescription> Packs =>
        category
            .PacksId.Select(shop.ViewDescription.PacksViewDescriptions.GetValueOrDefault)
            .OfType<ShopPackViewDescription>();

    IEnumerable<ShopPackViewDescription> Available => Packs.Where(pack => pack.BuildRequirement.Check(manager.Player!));

    public bool IsNeedToRebuild()
    {
        // A pack counts as changed when it has become available or ceased to be, or when its own
        // rebuild requirement is met.
        var changed = Packs.FirstOrDefault(pack =>
            pack.BuildRequirement.Check(manager.Player!) != built.Contains(pack)
            || (pack.IsCustomRebuild && pack.RebuildRequirement.Check(manager.Player!))
        );
        if (changed is not null && built.Count > 0)
            Log.Info($"pack rebuilded {changed.Id}");
        return changed is not null;
    }

    public void Rebuild()
    {
        Dispose();
        foreach (var child in page.Children.ToList())
            child.DestroyNow();
        // Records all available packs, including those whose card then throws, so that a broken
        // card does not ask for a rebuild each time.
        built = [.. Available];
        ShopSectionController? section = null;
        foreach (var pack in built)
            ShopUtility.Isolate(() =>
            {
                // Only the latest section is tried, so section ids A, A, B, A give three sections.
                // A pack larger than the maximum still gets into a new section.
                if (section?.CanAddPack(pack) != true)
                {
                    var description = shop.ViewDescription.Sections[pack.Section];
                    section = page.Instantiate<ShopSectionController>(description.Template);
                    section.Description = description;
                }
                if (section.BuildPack(manager, shop, pack) is { } card)
                    cards.Add(card);
            });
    }

    public void OnUpdate()
    {
        // Runs backwards, so that removing a card does not shift those still to be updated.
        for (var i = cards.Count - 1; i >= 0; i--)
            if (!ShopUtility.Isolate(cards[i].OnUpdate))
            {
                cards[i].Object.Active = false;
                cards[i].Dispose();
                cards.RemoveAt(i);
            }
    }

    public void Dispose()
    {
        cards.ForEach(static card => card.Dispose());
        cards.Clear();
    }
}
