using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Desktop;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Checks;
using Emberhold.Game.Core;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;

var options = Options.Read(args);
if (options.Trouble is not null || options.ShowHelp)
    return Tell(options.Trouble ?? Options.Help, isTrouble: options.Trouble is not null);

Log.Lowest = options.LogLevels;
if (options.CheckContent)
{
    var assets = new AssetLibrary();
    AllAssets.Register(assets);
    return ContentCheck.Run(Console.Out, assets);
}
if (options.RunServer)
    return OwnServer.Run(options.ServerAddress, options.ServerUrl);

var stage = options.Stage is null ? null : AllStages.Find(options.Stage);
if (options.Stage is not null && stage is null)
    return Tell(
        $"Stages: {string.Join(' ', AllStages.List.Select(known => known.Name))}",
        isTrouble: options.Stage != ""
    );

try
{
    if (options.Picture is { } file && stage is not null)
    {
        StageRun.Photograph(stage, options.Size.Width, options.Size.Height, options.After).Save(file);
        return 0;
    }
    using var folder = stage is null ? new FolderLock(UserFolder.Path) : null;
    using var window = new GameWindow("Emberhold", options.Size.Width, options.Size.Height);
    using var world = new World();
    window.Attach(world);
    world.Preferences = new PreferenceStore(Path.Combine(UserFolder.Path, "preferences.json"));
    world.Application.StartLink = options.Link;
    world.Sound.Open();
    AllAssets.Register(world.Assets);
    using var server = stage is null && options.StartUrl is null ? OwnServer.Start() : null;
    if (stage is null)
    {
        GameManager.Create(world, new GameBuild([options.StartUrl ?? server!.StartUrl])).StartGame();
        world.Permanent.Create("links").AddComponent<LinkBox>();
    }
    else
    {
        stage.Build(world);
    }
    MainLoop.Run(world, window);
    world.Preferences.Save();
    world.Preferences.Saved.Wait();
    return 0;
}
catch (FolderInUseException) when (options.Link is { } link && LinkBox.TryLeave(link))
{
    return 0;
}
catch (Exception trouble) when (trouble is NoWindowException or FolderInUseException or IOException)
{
    Console.Error.WriteLine(trouble.Message);
    return 1;
}

static int Tell(string text, bool isTrouble)
{
    (isTrouble ? Console.Error : Console.Out).WriteLine(text);
    return isTrouble ? 2 : 0;
}
