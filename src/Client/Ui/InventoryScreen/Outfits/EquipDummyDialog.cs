using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.InventoryScreen.Outfits;

/// <summary>Dresses and poses a mannequin, given as the "building" parameter.</summary>
public sealed class EquipDummyDialog : OutfitDialog
{
    const int Male = 0;
    const int Female = 1;

    List<(string Name, int Index)> poses = [];
    DummyBuilding dummy = null!;

    public override string DialogId => "equip_dummy";

    public CustomText TitleLabel { get; set; } = null!;

    public Image TitleImage { get; set; } = null!;

    public CustomText PoseNameText { get; set; } = null!;

    public ButtonContainer MaleButton { get; set; } = null!;

    public ButtonContainer FemaleButton { get; set; } = null!;

    public Button NextPoseButton { get; set; } = null!;

    public Button PrevPoseButton { get; set; } = null!;

    /// <summary>A saved pose that is no longer listed counts as the first.</summary>
    int PoseOrdinal => Math.Max(poses.FindIndex(pose => pose.Index == dummy.Pose), 0);

    protected override void OnInit()
    {
        MaleButton.Button.Clicked += () => Change(() => dummy.SetGender(Male));
        FemaleButton.Button.Clicked += () => Change(() => dummy.SetGender(Female));
        NextPoseButton.Clicked += () => Change(() => StepPose(1));
        PrevPoseButton.Clicked += () => Change(() => StepPose(-1));
    }

    protected override InventoryButtonsHandler Bind()
    {
        var view = Manager.References.ContentViews[DialogId];
        dummy = RequireParam<DummyBuilding>("building");
        poses = view.ParamsNode.GetNodeList("poses").ConvertAll(pose => (pose.GetString("name"), pose.GetInt("index")));
        TitleLabel.Text = World.Texts.Translate(view.Name);
        TitleImage.Sprite = World.Assets.Find<Sprite>(view.Sprite);
        UpdateControls();
        var handler = BindEquipment(dummy.Inventories);
        EquipSlots.Root.Active = SceneController!.IsHome;
        return handler;
    }

    void StepPose(int step) => dummy.SetPose(poses[(PoseOrdinal + step + poses.Count) % poses.Count].Index);

    void Change(Action change)
    {
        Manager.PlaySound(UiSounds.Click);
        change();
        UpdateControls();
    }

    void UpdateControls()
    {
        MaleButton.ChangeInteractable(dummy.Gender == Female);
        FemaleButton.ChangeInteractable(dummy.Gender == Male);
        PoseNameText.Text = World.Texts.Translate(poses[PoseOrdinal].Name);
    }
}
