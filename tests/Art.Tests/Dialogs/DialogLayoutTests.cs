using System.Reflection;
using Emberhold.Client.App;
using Emberhold.Client.App.Loading;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Dialogs;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Art.Tests.Dialogs;

public class DialogLayoutTests
{
    /// <summary>Catches a widget that a controller declares as non-nullable and its layout forgets.</summary>
    [Theory]
    [InlineData(ModalDialogsManager.TemplatePath)]
    [InlineData(OverlayDialogsController.TemplatePath)]
    [InlineData(DialogsManager.TemplatePath)]
    [InlineData(LoadManager.TemplatePath)]
    [InlineData(TooltipManager.TemplatePath)]
    [InlineData("Prefabs/Ui/LiftDialog")]
    public void LayoutAssignsEveryRequiredWidget(string path)
    {
        using var test = new TestWorld();
        var world = test.World;
        AllAssets.Register(world.Assets);
        var nullability = new NullabilityInfoContext();

        var root = world.Assets.Find<Template>(path)!.Create(world.Scene.Create("top"));

        Assert.Empty(
            from part in root.GetComponentsInChildren<Component>(includeInactive: true)
            from property in part.GetType().GetProperties()
            where property.SetMethod is { IsPublic: true }
            where
                property.PropertyType == typeof(SceneObject) || property.PropertyType.IsAssignableTo(typeof(Component))
            where nullability.Create(property).WriteState == NullabilityState.NotNull && property.GetValue(part) is null
            select $"{part.GetType().Name}.{property.Name}"
        );
    }

    /// <summary>An action whose dialog is missing completes at once, and the player sees nothing.</summary>
    [Fact]
    public void SceneHasTheDialogOfEveryAction()
    {
        using var test = new TestWorld();
        var world = test.World;
        AllAssets.Register(world.Assets);

        var root = world.Assets.Find<Template>(OverlayDialogsController.TemplatePath)!.Create();

        var dialogs = root.GetComponentsInChildren<ModalDialogController>(includeInactive: true);
        var needed =
            from action in typeof(ILocationAction).Assembly.GetTypes()
            let parent = action.BaseType
            where
                parent is { IsGenericType: true }
                && parent.GetGenericTypeDefinition() == typeof(OverlayDialogLocationActionBase<,>)
            select parent.GetGenericArguments()[1];
        Assert.NotEmpty(needed);
        Assert.DoesNotContain(needed, dialog => !dialogs.Any(dialog.IsInstanceOfType));
    }

    [Theory]
    [InlineData(ModalDialogsManager.TemplatePath)]
    [InlineData(OverlayDialogsController.TemplatePath)]
    public void DialogHasAtMostOneAmberButton(string path)
    {
        using var test = new TestWorld();
        var world = test.World;
        AllAssets.Register(world.Assets);

        var root = world.Assets.Find<Template>(path)!.Create(world.Scene.Create("top"));

        var dialogs = root.GetComponentsInChildren<ModalDialogController>(includeInactive: true);
        Assert.NotEmpty(dialogs);
        Assert.Empty(
            from dialog in dialogs
            where
                dialog
                    .Object.GetComponentsInChildren<Button>(includeInactive: true)
                    .Count(static button => button.GetComponent<Image>()?.Color == Palette.Amber) > 1
            select dialog.GetType().Name
        );
    }

    [Fact]
    public void ButtonShowsNoKeyThatTheDialogIgnores()
    {
        using var test = new TestWorld();
        var world = test.World;
        AllAssets.Register(world.Assets);

        var root = world.Assets.Find<Template>(ModalDialogsManager.TemplatePath)!.Create(world.Scene.Create("top"));

        var quit = root.GetComponentsInChildren<CloseAppDialogController>(includeInactive: true).Single();
        Assert.Contains(Key.F, quit.IgnoredSubmitKeys);
        Assert.Empty(quit.Object.GetComponentsInChildren<KeyTip>(includeInactive: true));
    }
}
