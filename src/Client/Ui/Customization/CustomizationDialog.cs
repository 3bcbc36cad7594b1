using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Customization;

public sealed class CustomizationDialogContainer
{
    public required SceneObject Root { get; init; }

    public required Canvas Canvas { get; init; }

    /// <summary>Parent of the 3D preview.</summary>
    public required SceneObject CharacterRoot { get; init; }

    /// <summary>Carried by the figure in both hands; parented to its chest.</summary>
    public required Template Ember { get; init; }

    public required Button MaleGenderButton { get; init; }

    public required Image MaleGenderSelectionImage { get; init; }

    public required Button FemaleGenderButton { get; init; }

    public required Image FemaleGenderSelectionImage { get; init; }

    public required CustomizationStatController SkinColor { get; init; }

    public required CustomizationStatController HairColor { get; init; }

    public required CustomizationStatController HairStyle { get; init; }

    public required CustomizationStatController BeardStyle { get; init; }

    public required Button ConfirmButton { get; init; }

    public required Button RemameButton { get; init; }

    public required CustomText NameLabel { get; init; }
}

/// <summary>Chooses the survivor's name and looks: into a draft at the first start, later on the live player.</summary>
public sealed class CustomizationDialog : DialogController
{
    public const string Id = "customization";

    /// <summary>Above the loading screen, which is still up at the first start, and below the system dialogs.</summary>
    const int FirstStartOrder = 95;

    /// <summary>Below the player's vitals.</summary>
    const int InSceneOrder = 30;

    readonly Cleanup whileShown = new();
    ICustomizationTarget target = null!;
    CustomizationViewDescription view = null!;
    CharacterPreview preview = null!;
    int gender;

    public required CustomizationDialogContainer Container { get; init; }

    public override string DialogId => Id;

    static CharacterGenerationContainerSO Catalogue => CharacterGenerationContainerSO.Default;

    /// <summary>The dialog's host has no scene of its own; this is the scene behind it.</summary>
    IMainSceneController? CurrentScene =>
        Manager.GameSceneManager.CurrentScene?.SceneController as IMainSceneController;

    protected override void OnInit() { }

    protected override SceneObject GetRoot() => Container.Root;

    protected override void OnShow()
    {
        Container.Root.Active = true;
        var draft = GetParam<CustomizationDraft?>(CustomizationDraft.ParamKey, null);
        target = draft is null
            ? new PlayerCustomizationTarget(Player)
            : new DraftCustomizationTarget(draft, Manager.Player?.Name);
        (Container.Canvas.Kind, Container.Canvas.Order) = draft is null
            ? (CanvasKind.Screen, InSceneOrder)
            : (CanvasKind.Overlay, FirstStartOrder);
        view = CustomizationViewDescription.FromGenerationContainer(Catalogue, "gender");
        gender = target.GetStartValue(view.StatGender) == 0 ? 0 : 1;
        preview = whileShown.Add(new CharacterPreview(gender, Container.CharacterRoot));
        var figure = preview.Container!;
        figure.AnimatorController.ChangeMovementMode(CharacterAnimatorController.EmberMoveMode);
        Container.Ember.Create(figure.HitTransfrom.Object);
        Bind(Container.SkinColor, Colors("skin_color", Catalogue.SkinColors), "skin_color");
        Bind(Container.HairColor, Colors("hair_color", Catalogue.HaircutColors), "hair_color");
        Bind(Container.HairStyle, Haircuts(), "hair");
        Bind(Container.BeardStyle, Parts("beard", BodyPartGroup.Beard), "beard");
        Bind(Container.MaleGenderButton, () => SetGender(0));
        Bind(Container.FemaleGenderButton, () => SetGender(1));
        Bind(Container.RemameButton, Rename);
        Bind(Container.ConfirmButton, Confirm);
        whileShown.OnSubmit(Input, () => HasFocus, PressConfirm);
        Container.NameLabel.Text = target.Name;
        Refresh();
        CurrentScene?.UiController?.EnableUi(false);
        Manager.ModelView.UiFrameModelView.SetFrameMode(drawOnlyUpperUi: true, setUiLightMode: true);
        if (draft is null && Player.ServerName != "")
            Manager.AnalyticsManager.SendOpenCustomizationDialogWindow();
    }

    protected override void OnHide()
    {
        whileShown.Dispose();
        Container.Root.Active = false;
        Manager.ModelView.UiFrameModelView.ResetFrameMode();
        CurrentScene?.UiController?.EnableUi(true);
    }

    protected override void OnNativeReturn() { }

    protected override void OnDispose() => whileShown.Dispose();

    List<CustomizationOption> Colors(string name, IReadOnlyList<Color> colors) =>
        view.Stats[name].Keys.ConvertAll(index => new CustomizationOption(index, Color: colors[index]));

    List<CustomizationOption> Haircuts() => Parts(gender == 0 ? "hair_man" : "hair_woman", BodyPartGroup.Haircut);

    List<CustomizationOption> Parts(string name, BodyPartGroup group) =>
        view.Stats[name]
            .Keys.ConvertAll(index => new CustomizationOption(
                index,
                $"ui_customization_{(index < 0 ? "none" : Catalogue[group].Bodyparts[index].BodypartId)}"
            ));

    void Bind(CustomizationStatController picker, List<CustomizationOption> options, string statKey)
    {
        whileShown.Add(picker).Init(options, target.GetStartValue(statKey), target.HasCurrentLook);
        picker.OnChanged += Refresh;
    }

    void Bind(Button button, Action handler)
    {
        button.Clicked += OnClick;
        whileShown.Add(() => button.Clicked -= OnClick);

        void OnClick()
        {
            Manager.PlaySound(UiSounds.Click);
            handler();
        }
    }

    void SetGender(int value)
    {
        if (gender == value)
            return;
        gender = value;
        Container.HairStyle.Init(Haircuts(), target.GetStartValue("hair"), target.HasCurrentLook);
        Refresh();
    }

    void Refresh()
    {
        Container.MaleGenderSelectionImage.Enabled = gender == 0;
        Container.FemaleGenderSelectionImage.Enabled = gender == 1;
        Container.BeardStyle.SetActive(gender == 0);
        preview.GenerateBody(
            new CharacterGenerationData(
                gender,
                Container.SkinColor.CurrentValue,
                Container.HairColor.CurrentValue,
                Container.HairStyle.CurrentValue,
                Container.BeardStyle.CurrentValue,
                ClothesSlots.Naked
            )
        );
    }

    void Rename()
    {
        if (Manager.ModalDialogsManager!.RenameDialog is not { CanBeUsed: true } dialog)
            return;
        dialog.SetName(target.Name);
        dialog.OnConfirm += name => Container.NameLabel.Text = target.Name = name;
        dialog.Show();
    }

    bool PressConfirm()
    {
        if (!HasFocus)
            return false;
        Container.ConfirmButton.Click();
        return true;
    }

    void Confirm()
    {
        Dictionary<string, int> picks = new()
        {
            [view.StatGender] = gender,
            ["skin_color"] = Container.SkinColor.CurrentValue,
            ["hair_color"] = Container.HairColor.CurrentValue,
            ["hair"] = Container.HairStyle.CurrentValue,
            ["beard"] = Container.BeardStyle.CurrentValue,
        };
        if (picks.Any(pick => pick.Value != target.GetStartValue(pick.Key) && (pick.Key != "beard" || gender == 0)))
            Manager.AnalyticsManager.CustomizationUse(gender == 0 ? "male" : "female");
        target.CommitStats(picks);
        (CurrentScene as BattleController)?.PlayerView.ModelView.OnUpdateBodyParts();
        DialogsController!.HideDialog();
    }
}
