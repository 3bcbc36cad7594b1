using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Ui.Shop;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Shop.Payments;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Languages;
using Xunit;

namespace Emberhold.Art.Tests.Stages;

/// <summary>A stage shows one record of a kind; these show all of them, in every language.</summary>
public sealed class ContentTextTests : ScreenFixture
{
    public static TheoryData<string> Languages => [.. TextService.Languages];

    [Theory]
    [MemberData(nameof(Languages))]
    public void NoOpponentIsNamedLikeAHound(string language)
    {
        World.Texts.Language = language;
        var hounds =
            from gender in (string[])["male", "female"]
            from index in Enumerable.Range(0, 8)
            select World.Texts.Translate($"pet_name_{gender}_{index}");

        Assert.Empty(hounds.Intersect(Player.References.Names));
    }

    [Theory]
    [MemberData(nameof(Languages))]
    public void EveryItemFitsTheBackpackDetails(string language)
    {
        Open("stats");
        CheckEach(
            language,
            Player.References.InventoryStacks.Values.Where(static item =>
                item is not (PetInventoryStackDescription or ChildPetInventoryStackDescription)
            ),
            item =>
            {
                ViewModel.CurrentSelected.Item = null;
                Bag.ClearCells();
                Bag.Cells[0].Add(item.CreateStack());
                ViewModel.CurrentSelected.Item = Bag.Cells[0];
            }
        );
    }

    [Theory]
    [MemberData(nameof(Languages))]
    public void EveryRecipeFitsTheCraftScreen(string language) =>
        CheckEach(
            language,
            Player.References.RecipesView.Keys,
            id =>
            {
                Scene.Game.ModelView.DialogsModel.Selection.Item = null;
                Open("craft", ("recipe_id", id));
            }
        );

    [Theory]
    [MemberData(nameof(Languages))]
    public void EveryShopPackFitsItsDialog(string language)
    {
        Scene.Game.PaymentsManager.Init(new LocalStore(Scene.Game, Scene.Game.TransactionManager, World.Preferences));
        Player.Resource("experience").SetAmount(5000);
        CheckEach(
            language,
            ShopUtility
                .GetActiveShopViewDescription(Scene.Game)
                .PacksViewDescriptions.Values.Where(static pack => pack.DialogType != "")
                .Select(static pack => pack.Id),
            id =>
            {
                Press(Key.Escape);
                Run(0.6);
                Scene.Game.ModelView.DialogsModel.Selection.Item = null;
                Open(ShopDialogController.Id, ("pack_id", id));
                Run(0.6);
            }
        );
    }

    void CheckEach<T>(string language, IEnumerable<T> records, Action<T> show)
    {
        World.Texts.Language = language;
        using var texts = new TextFaults();
        foreach (var record in records)
        {
            show(record);
            Tick();
            texts.Check(World);
        }
        texts.AssertNone();
    }
}
