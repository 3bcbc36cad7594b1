using System.Runtime;
using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Desktop;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Checks;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Window;

NativeHeap.ReturnLargeBlocks();
var options = Options.Parse(args);
if (options.Error is not null || options.ShowHelp)
    return Print(options.Error ?? Options.Help, isError: options.Error is not null);

// A standalone server has no window, so it reports its address and activity on the terminal.
Log.TerminalLevels = options.LogLevels ?? (options.RunServer ? LogLevel.Info : LogLevel.Warning);
Log.MinLevels = Log.TerminalLevels.Including(LogLevel.Info);
if (options.CheckContent)
{
    FactoryManager.Init(typeof(GameManager).Assembly);
    using var headless = new World();
    AllAssets.Register(headless.Assets);
    return ContentCheck.Run(
        Console.Out,
        headless.Assets,
        () => AllAssets.FindDialogIds(headless),
        AllAssets.RequiredFiles
    );
}
if (options.RunServer)
    return LocalServerHost.Run(options.ServerAddress, options.ServerUrl);

var stage = options.Stage is null ? null : AllStages.Find(options.Stage);
if (options.Stage is not null && stage is null)
    return Print(
        $"Stages: {string.Join(' ', AllStages.List.Select(known => known.Name))}",
        isError: options.Stage != ""
    );

try
{
    if (options.Picture is { } file && stage is not null)
    {
        var (width, height) = options.Size ?? Options.DefaultSize;
        StageRun.Photograph(stage, width, height, options.After, options.Language).Save(file);
        return 0;
    }
    using var folder = stage is null ? new FolderLock(UserFolder.Path) : null;
    // Only the process that holds the folder lock may write the log file.
    using var logFile = Log.File = folder is null ? null : new LogFile(Options.LogPath);
    if (folder is not null)
    {
        // Multicore JIT: compiles in the background what the last start needed, while the boot screen waits.
        const string profile = "startup.profile";
        ProfileOptimization.SetProfileRoot(UserFolder.Path);
        ProfileOptimization.StartProfile(profile);
        // It has been read, and is written anew at the end. A damaged one ends the process, but only once.
        File.Delete(Path.Combine(UserFolder.Path, profile));
    }
    var preferences = new PreferenceStore(Path.Combine(UserFolder.Path, "preferences.json"));
    using var window = new GameWindow("Emberhold", WindowPreferences.Read(preferences, options.Size));
    using var world = new World { Preferences = preferences };
    window.Attach(world);
    if (options.Language is { } language)
        GameManager.PresetLanguage(world, language);
    world.Application.StartLink = options.Link;
    world.Sound.Open();
    AllAssets.Register(world.Assets);
    using var server = stage is null && options.StartUrl is null ? LocalServerHost.Start() : null;
    if (stage is null)
    {
        GameManager
            .Create(
                world,
                new GameBuild([options.StartUrl?.AbsoluteUri ?? server!.StartUrl])
                {
                    IsServerEmbedded = server is not null,
                },
                serverFolder: options.StartUrl is { } startUrl ? UserFolder.OfServer(startUrl) : null
            )
            .StartGame();
        world.Permanent.Create("links").AddComponent<LinkMailbox>();
    }
    else
    {
        stage.Build(world);
    }
    MainLoop.Run(world, window);
    if (stage is null)
        WindowPreferences.Write(preferences, window.Placement);
    world.Preferences.Save();
    world.Preferences.Saved.Wait();
    return 0;
}
catch (FolderInUseException) when (options.Link is { } link && LinkMailbox.TryPost(link))
{
    return 0;
}
catch (Exception exception)
    when (exception is NoWindowException or FolderInUseException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(exception.Message);
    if (exception.InnerException is { } cause)
        Console.Error.WriteLine(cause.Message);
    if (stage is null)
        GameWindow.ShowError("Emberhold", exception.Message);
    return 1;
}

static int Print(string text, bool isError)
{
    (isError ? Console.Error : Console.Out).WriteLine(text);
    return isError ? 2 : 0;
}
