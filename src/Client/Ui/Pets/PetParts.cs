using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.Actors.Pets;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Pets;

/// <summary>The parameters of the content view "pets_dialog".</summary>
public sealed class PetsDialogViewDescription(DataNode node)
{
    public string PetsWalkAroundInventory { get; } = node.GetString("pets_walk_around_inventory");

    public string PetsWithYouInventory { get; } = node.GetString("pets_with_you_inventory");

    public string DismissCaption { get; } = node.GetString("dismiss_caption");

    public string DismissDescription { get; } = node.GetString("dismiss_description");

    public string DismissConfirm { get; } = node.GetString("dismiss_confirm");

    public string RankLabel { get; } = node.GetString("rank_label");

    /// <summary>The requirement that is met while the pets are fed.</summary>
    public string FoodRequirementId { get; } = node.GetString("food_requirement_id");

    /// <summary>Actions that move newly obtained adult pets into the kennel.</summary>
    public List<string> NewPetsTransferActions { get; } = node.GetStringList("new_pets_transfer_actions");

    public string AdultPetDialogCaption { get; } = node.GetString("adult_pet_dialog_caption");
}

static class PetNames
{
    /// <summary>Returns a random name in the current language.</summary>
    public static string Draw(GameManager manager, int gender)
    {
        var names = manager.References.PetNamesView;
        return manager.World.Texts.Translate(
            (gender == 0 ? names.MaleNames : names.FemaleNames).Random(RandomSource.Cosmetic)
        );
    }
}

/// <summary>Shows how long the pets' food lasts.</summary>
public sealed record FoodTimer(CustomText Caption, CustomText Value)
{
    public const string NoTime = "- - -";

    readonly Color regularColor = Value.Color;

    public static string Format(double seconds) => TextHelper.ParsTime(seconds, minutesRequired: true).TrimEnd();

    /// <param name="dialogId">The content view that holds the text for food that has run out.</param>
    public void Redraw(Player player, string dialogId)
    {
        var settings = player.References.ContentViews["feeding_dialog"].ParamsNode;
        var endTs = player.Resources[settings.GetString("last_food_resource")].GetAmount();
        var (left, isCounting) = (endTs - player.TsNow.Now, endTs != 0 && double.IsFinite(endTs));
        var hasRunOut = isCounting && left < 1;
        var expiredTerm = player.References.ContentViews[dialogId].ParamsNode.GetString("food_expired_message");
        Caption.Object.Active = !hasRunOut;
        Value.Color = hasRunOut ? PetGrowthTimerText.PausedColor : regularColor;
        Value.Text =
            hasRunOut && expiredTerm == "" ? "Food Expired"
            : hasRunOut ? TextHelper.Translate(expiredTerm)
            : isCounting ? Format(left)
            : NoTime;
    }
}

/// <summary>A live model of a pet in a dialog. It follows the pet's colour.</summary>
public sealed class PetUiController : ControllerBase
{
    Animator? model;

    public IPetInventoryStackBase? Stack { get; private set; }

    /// <summary>Builds an adult or a young model under this object.</summary>
    public required Func<bool, Animator> CreateModel { get; init; }

    public void Init(IPetInventoryStackBase pet)
    {
        Dispose();
        Stack = pet;
        pet.OnColorChanged += OnColorChanged;
        model = CreateModel(pet is ChildPetInventoryStack);
        Paint("Init");
        model.Play(pet is ChildPetInventoryStack ? "shop_sit1" : "idle");
    }

    protected override void OnDispose()
    {
        Stack?.OnColorChanged -= OnColorChanged;
        if (model.Exists())
            model.Object.DestroyNow();
        (Stack, model) = (null, null);
    }

    void OnColorChanged(IPetInventoryStackBase pet, string oldColor, string newColor) => Paint("OnColorChanged");

    void Paint(string operation) =>
        PetAppearanceSO.Default.Apply(
            model!.GetComponent<SkinnedRenderer>()!,
            PetLook.Of(
                GameRoot.Current.References,
                Stack!,
                $"{(Stack is ChildPetInventoryStack ? "Puppy" : "PetAdult")}UiController.{operation}"
            )
        );
}

/// <summary>The pair of gender symbols of which one is shown.</summary>
public sealed record GenderIcons(SceneObject Male, SceneObject Female)
{
    public void Show(int gender) => (Male.Active, Female.Active) = (gender == 0, gender != 0);
}
