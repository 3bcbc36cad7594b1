using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Game.Tests.ModelViews;

public sealed class DialogModelViewTests : IOverlayDialogs, IDisposable
{
    const string Lift = "lift_dialog";
    const string Supplies = "daily_login_supply_dialog";

    readonly TestWorld test = new();
    readonly DialogModelView dialogs = new();
    readonly List<string> events = [];
    readonly SceneObject canvas;

    public DialogModelViewTests()
    {
        test.World.Assets.AddTemplate("Prefabs/Ui/LiftDialog", Build);
        test.World.Assets.AddTemplate("Prefabs/Ui/DailyLoginDialog/DailyLoginSupplyDialog", Build);
        canvas = test.World.Scene.Create("canvas");
        dialogs.SetOverlayDialogs(this);

        static SceneObject Build()
        {
            var dialog = SceneObject.Rectangle("dialog");
            dialog.AddComponent<Image>();
            return dialog;
        }
    }

    SceneObject IOverlayDialogs.DialogsCanvas => canvas;

    public void Dispose() => test.Dispose();

    Image Make(string id) =>
        dialogs.InstantiateDialog<Image>(
            id,
            test.World.Permanent.Create("waiting"),
            () => events.Add($"{id} released")
        )!;

    [Fact]
    public void LastOpenedDialogConsumesBackKey()
    {
        var (lift, supplies) = (Make(Lift), Make(Supplies));
        Assert.Same(lift, Make(Lift));
        Assert.False(dialogs.TryHandleInstantiatedDialogBack());
        Assert.True(dialogs.ShowInstantiatedDialog(Lift, closeOnBack: true, () => events.Add("close lift")));
        Assert.True(dialogs.ShowInstantiatedDialog(Supplies, closeOnBack: false, () => events.Add("close supplies")));
        Assert.False(dialogs.ShowInstantiatedDialog(Lift, closeOnBack: true));
        Assert.Equal([lift.Object, supplies.Object], canvas.Children);
        Assert.True(dialogs.TryHandleInstantiatedDialogBack());
        Assert.Empty(events);

        dialogs.HideInstantiatedDialog(Supplies);
        Assert.Equal((true, false), (lift.Object.Active, supplies.Object.Active));
        Assert.True(dialogs.TryHandleInstantiatedDialogBack());
        Assert.Equal(["close lift"], events);
    }

    [Fact]
    public void DialogIsReleasedExactlyOnce()
    {
        var lift = Make(Lift);
        lift.Object.DestroyNow();
        Assert.False(dialogs.HasInstantiatedDialog(Lift));
        Make(Lift);
        var supplies = Make(Supplies);
        dialogs.ShowInstantiatedDialog(Supplies, closeOnBack: true);
        dialogs.SetOverlayDialogs(this);
        Assert.Equal([$"{Lift} released"], events);
        dialogs.SetOverlayDialogs(null);
        test.Tick();
        Assert.Equal([$"{Lift} released", $"{Lift} released", $"{Supplies} released"], events);
        Assert.Equal((false, false), (supplies.Exists(), dialogs.HasOpenInstantiatedDialog));
    }

    [Fact]
    public void InstantiateRejectsWrongTypeAndUnknownId()
    {
        Make(Lift);
        var parent = test.World.Permanent.Create("waiting");
        var exception = Assert.Throws<InvalidOperationException>(() => dialogs.InstantiateDialog<Label>(Lift, parent));
        Assert.Contains("is owned as 'Image', not 'Label'", exception.Message);
        Assert.Null(dialogs.InstantiateDialog<Label>(Supplies, parent));
        Assert.Null(dialogs.InstantiateDialog<Image>("no_such_dialog", parent));
        Assert.False(dialogs.HasInstantiatedDialog(Supplies));
    }
}
