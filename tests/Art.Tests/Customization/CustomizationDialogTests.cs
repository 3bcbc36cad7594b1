using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Common;
using Emberhold.Client.Ui.Customization;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Customization;

public sealed class CustomizationDialogTests : ScreenFixture
{
    CustomizationDialogContainer Widgets =>
        Host.GetDialogController<CustomizationDialog>(CustomizationDialog.Id).Container;

    DialogsController Host => Scene.Game.DialogsManager.DialogsController;

    [Fact]
    public void ConfirmRedressesThePlayerInPlace()
    {
        var body = Scene.Battle.PlayerView.CharacterContainer.MeshRenderer;
        var before = body.Mesh;
        Host.ShowDialog(CustomizationDialog.Id, null);
        Run(0.1);
        Click(Widgets.FemaleGenderButton);
        Click(Widgets.SkinColor.ButtonLast);
        // From the first haircut back past "none" to the last one, which only women have.
        Click(Widgets.HairStyle.ButtonLast);
        Click(Widgets.HairStyle.ButtonLast);
        Click(Widgets.BeardStyle.ButtonNext);
        Assert.Equal(
            (CharacterGender.Male, false),
            (Player.Character.Gender, Scene.Battle.BattleUiController.IsUiEnabled)
        );

        Click(Widgets.ConfirmButton);

        Assert.Equal(
            [1, 4, 4, -1],
            ((string[])["gender", "skin_color", "hair", "beard"]).Select(stat =>
                Player.Character.Stats[stat].GetAmount()
            )
        );
        Assert.NotSame(before, body.Mesh);
        Assert.True(Scene.Battle.BattleUiController.IsUiEnabled);
    }

    [Fact]
    public void EscapeDoesNotOfferToQuit()
    {
        Host.ShowDialog(CustomizationDialog.Id, null);
        Run(1.5);
        Press(Key.Escape);
        Assert.Equal((true, false), (Widgets.Root.Active, Scene.Game.ModalDialogsManager!.CloseAppDialog.IsShow));
    }

    /// <summary>Enter ends the typing of a name; the same press must not confirm the looks as well.</summary>
    [Fact]
    public void SubmitKeyConfirmsOnlyTheTopmostWindow()
    {
        Host.ShowDialog(CustomizationDialog.Id, null);
        Run(0.1);
        Click(Widgets.RemameButton);
        Run(1);
        World.Input.Press(Key.Enter);
        Run(1);
        World.Input.Release(Key.Enter);
        Run(0.1);
        Assert.Equal((true, false), (Widgets.Root.Active, Scene.Game.ModalDialogsManager!.RenameDialog.IsShow));

        var passedOn = 0;
        using var other = new Cleanup();
        other.OnSubmit(Scene.Game.InputController.InputContext, static () => true, () => ++passedOn > 0);
        Press(Key.F);
        Assert.Equal((false, 0), (Widgets.Root.Active, passedOn));
    }

    /// <summary>The window for names lets clicks through before it has faded.</summary>
    [Fact]
    public void PenPressedWhileTheNameWindowClosesHasNoEffectOnTheNextName()
    {
        var (rename, name) = (Scene.Game.ModalDialogsManager!.RenameDialog, Player.Name);
        Host.ShowDialog(CustomizationDialog.Id, null);
        Widgets.RemameButton.Click();
        rename.Hide();
        Widgets.RemameButton.Click();
        Run(0.6);
        rename.SetName("Pip");
        rename.Show();
        Run(0.6);
        rename.InputText.Text = "Bramble";
        Click(rename.ConfirmButton!);
        Assert.Equal(name, Player.Name);
    }

    [Fact]
    public void SwitchingGenderRestoresTheStartingHaircut()
    {
        Host.ShowDialog(CustomizationDialog.Id, null);
        Run(0.1);
        Click(Widgets.FemaleGenderButton);
        Click(Widgets.HairStyle.ButtonLast);
        Click(Widgets.HairStyle.ButtonLast);
        Click(Widgets.MaleGenderButton);
        Assert.Equal(Player.Character.Stats["hair"].GetAmount(), Widgets.HairStyle.CurrentValue);
    }

    [Fact]
    public void ChoicesCanBeListedInData()
    {
        var view = new CustomizationViewDescription(
            JsonReader.ReadNode("""{"stat_gender": "sex", "stats": {"hair_man": {"stat": "hair", "list": [-1, 2]}}}""")
        );
        Assert.Equal(("sex", "hair"), (view.StatGender, view.Stats["hair_man"].Stat));
        Assert.Equal([-1, 2], view.Stats["hair_man"].Keys);
    }

    [Fact]
    public void DraftLeavesThePlayerAloneUntilItIsApplied()
    {
        var draft = new CustomizationDraft();
        Host.ShowDialog(
            CustomizationDialog.Id,
            new Dictionary<string, object?> { [CustomizationDraft.ParamKey] = draft }
        );
        Run(0.1);
        Assert.Equal(Player.Name, Widgets.NameLabel.Text);
        Click(Widgets.HairColor.ButtonNext);
        Click(Widgets.ConfirmButton);
        Assert.Equal(0, Player.Character.Stats["hair_color"].GetAmount());
        draft.ApplyTo(Player);
        Assert.Equal(1, Player.Character.Stats["hair_color"].GetAmount());
    }
}
