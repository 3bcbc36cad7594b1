using Emberhold.Client.App;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Dialogs;

public class DialogLayoutTests
{
    /// <summary>The filler logs every reference that needed a placeholder.</summary>
    [Theory]
    [InlineData(ModalDialogsManager.TemplatePath)]
    [InlineData(OverlayDialogsController.TemplatePath)]
    public void DialogsNeedNoPlaceholderWidgets(string path)
    {
        var assets = new AssetLibrary();
        AllAssets.Register(assets);
        using var world = new World();
        var missing = new List<string>();
        Log.Written += Listen;
        assets.Find<Template>(path)!.Create(world.Scene.Create("top"));
        Log.Written -= Listen;
        Assert.Empty(missing);

        void Listen(LogLevel level, string text)
        {
            if (text.Contains("is not laid out"))
                missing.Add(text);
        }
    }
}
