/*
 * Checks how GameSceneManager loads, replaces and unloads scenes behind the loading screen, and
 * how it recovers from failures. The constructor starts a real GameManager in a test world, adds
 * made-up scene views and matching templates, and initialises the managers by hand. TestScene
 * components and two manager events write to one list, so the order of loading, beginning, ending
 * and unloading can be compared. Requests are queued by SwitchLevel or UnloadScene and carried out
 * while the world runs, which is why tests call Run, mostly through Go, before they assert.
 */
using Emberhold.Client.App;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Start;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.App;

public sealed class GameSceneManagerTests : IDisposable
{
    readonly TestWorld test = new();
    readonly List<string> events = [];
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("emberhold");
    readonly GameManager manager;
    /// <summary>
    /// Read when the map scene is created, not when its template is registered, so a test can set
    /// it after the constructor.
    /// </summary>
    bool isMapBroken;

    public GameSceneManagerTests()
    {
        FactoryManager.Init(typeof(GameManager).Assembly);
        manager = TestGame.CreateManager(test.World, serverFolder: folder.FullName);
        // Only the managers are needed, not the boot sequence.
        manager.StartGame();
        manager.GameLoader.Abort();
        var references = manager.Context.References = References.LoadLocally();
        // The extra scenes have to be in the references before the managers below are initialised.
        AddScenes(references);
        AddTemplates(test.World.Assets);
        manager.Context.ConnectionInfo = new ConnectionInfo([], "android", new ConnectionParams());
        manager.Context.TsNow = new TsNow(0, 0);
        manager.PlayersManager.Init(new EntityContext(references, manager.ModelView, manager.TsNow), [], "");
        manager.LoadManager.Init(manager);
        manager.GameSceneManager.Init(manager);
        manager.GameSceneManager.OnSceneLoaded += () => events.Add("there");
        manager.GameSceneManager.OnUnloadScene += () => events.Add("nowhere");
    }

    GameSceneManager Scenes => manager.GameSceneManager;

    bool IsCovered => manager.LoadManager.DefaultScreen.IsShow;

    public void Dispose()
    {
        // The world is disposed before its folder goes, because the manager running in it was
        // given that folder as server folder.
        test.Dispose();
        folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData("simple", "camp, shop, bag", "cave, shop, bag")]
    [InlineData("not_unload_same_scene", "camp", "cave")]
    [InlineData("not_unload_same_scene_except_selected", "camp, shop", "cave, shop")]
    public void ResolverDecidesWhichSharedScenesStayLoaded(string resolver, string unloaded, string loaded)
    {
        // Camp's own resolver decides what stays, since cave has "simple" in all three cases. Both
        // views share shop (trade) and bag (inventory): "simple" reloads both, the second resolver
        // keeps both, and the third lists trade as one to unload, so just bag stays.
        Go($"camp {resolver}");
        events.Clear();
        Go("cave");
        Assert.Equal(
            [
                "camp ends",
                .. unloaded.Split(", ").Select(scene => $"{scene} is unloaded"),
                .. loaded.Split(", ").Select(scene => $"{scene} is loaded"),
                "cave begins with trade, inventory",
                "there",
            ],
            events
        );
        // Camp or cave plus the two shared scenes; a kept scene that was loaded a second time
        // would make it four or more.
        Assert.Equal(3, test.World.Scenes.Count);
    }

    [Fact]
    public void SwitchesRunSequentiallyBehindLoadingScreen()
    {
        Scenes.SwitchLevel("shop", new Dictionary<string, object?> { ["tab"] = 3 });
        Scenes.SwitchLevel("shop");
        Assert.Null(Scenes.CurrentScene);
        test.Run(0.4);
        // The screen is already up after 0.4 seconds, but the scene work has not begun.
        Assert.Equal((0, true), (events.Count, IsCovered));
        test.Run(0.3);
        string[] first = ["shop is loaded", "shop begins", "there"];
        Assert.Equal(first, events);
        test.Run(0.7);
        // Asking for the scene that is already current is not skipped: shop ends, is unloaded and
        // goes through the whole start again.
        Assert.Equal([.. first, "shop ends", "shop is unloaded", .. first], events);
        Assert.False(IsCovered);
    }

    [Fact]
    public void UnloadDiscardsRequestsAndKeepsLoadingScreen()
    {
        Scenes.SwitchLevel("camp simple");
        // One frame lets the camp switch begin, so it is under way and no longer a waiting request
        // when the next two calls arrive.
        test.Tick();
        Scenes.SwitchLevel("shop");
        Scenes.UnloadScene();
        test.Run(3);
        // The camp switch is finished and then undone, while the waiting shop request is dropped.
        // Otherwise shop events would follow "nowhere".
        Assert.Equal(["camp ends", "camp is unloaded", "shop is unloaded", "bag is unloaded", "nowhere"], events[^5..]);
        Assert.Equal((0, true), (test.World.Scenes.Count, IsCovered));
        Assert.Null(Scenes.CurrentScene);

        // An unload leaves the screen up for whatever comes next, and the following switch takes
        // it down.
        Go("shop");
        Assert.Equal(("there", false), (events[^1], IsCovered));
    }

    [Theory]
    [InlineData("unknown")]
    [InlineData("missing")]
    [InlineData("empty")]
    [InlineData("broken")]
    [InlineData("slow")]
    public void FailedSwitchFallsBackToMap(string target)
    {
        // Starting from a loaded camp shows that the fallback also removes the scenes of the level
        // left behind. The targets fail at different stages: "unknown" has no view, "missing" has
        // no template, "empty" holds an object of another name, "broken" reports failure and
        // "slow" does not complete its init.
        Go("camp simple");
        // A hanging switch times out after a minute; its task resumes from another thread a few frames late.
        Go(target, seconds: 120);
        Assert.Equal(("global_map", false), (Scenes.CurrentScene!.View.Id, IsCovered));
        Assert.Equal(["global_map"], test.World.Scenes.Select(static scene => scene.Name));
    }

    [Fact]
    public void FailedSwitchRunsNextRequest()
    {
        Scenes.SwitchLevel("broken");
        test.Tick();
        // Queued while the broken switch is under way. The failure must not swallow it, so the run
        // ends with no scene and the screen still up.
        Scenes.UnloadScene();
        test.Run(3);
        Assert.Equal(("nowhere", 0, true), (events[^1], test.World.Scenes.Count, IsCovered));
    }

    [Fact]
    public void ThrowingHandlerDoesNotUndoSwitch()
    {
        // Added after the handler from the constructor, so "there" is recorded before this one
        // throws.
        Scenes.OnSceneLoaded += static () => throw new InvalidOperationException("told to fail");
        // A second failure, this time from writing the log line about the scene load. The switch
        // has to survive both.
        Log.Written += Fail;
        Go("shop");
        Log.Written -= Fail;
        Assert.Equal(("shop", "there"), (Scenes.CurrentScene!.View.Id, events[^1]));

        static void Fail(LogLevel level, string text)
        {
            if (text.StartsWith("event map action=scene_load"))
                throw new IOException("The disk is full");
        }
    }

    [Fact]
    public void FailedFallbackShowsErrorDialog()
    {
        // With the map failing as well, the fallback has nowhere left to go and the player gets
        // the dialog.
        isMapBroken = true;
        manager.BaseRawData = JsonReader.ReadNode(Content.ReadText("base", ".json")!);
        manager.ModalDialogsManager!.Init(manager);
        Go("broken");
        var dialog = manager.ModalDialogsManager.NotifyAndQuitDialog;
        Assert.True(dialog.IsShow);
        Assert.EndsWith("#17", dialog.Body.Text);
    }

    [Fact]
    public void UnloadsLoadedVariantAfterRequirementChanges()
    {
        manager.Player!.Resources["donut"].SetAmount(0);
        Go("market");
        Assert.Equal("poor", test.World.Scenes[0].Name);
        // The requirement for "rich" now passes (1000 against 500), though "poor" is what was
        // loaded. Choosing the variant afresh at unload would look for "rich" and leave "poor" in
        // the world.
        manager.Player.Resources["donut"].SetAmount(1000);
        Go("shop");
        Assert.Equal(["shop"], test.World.Scenes.Select(static scene => scene.Name));
    }

    static void AddScenes(References references)
    {
        Add(references.SceneUnloadResolvers, "simple", "{}");
        Add(references.SceneUnloadResolvers, "not_unload_same_scene", "{}");
        Add(
            references.SceneUnloadResolvers,
            "not_unload_same_scene_except_selected",
            """{"always_unload_scene_ids": ["trade"]}"""
        );
        // Makes one camp view per resolver, such as "camp simple", so a test picks the resolver by
        // the id it switches to.
        foreach (var resolver in references.SceneUnloadResolvers.Keys.ToList())
            Add(references.SceneViews, $"camp {resolver}", Additive("camp", resolver), "additive");
        Add(references.SceneViews, "cave", Additive("cave", "simple"), "additive");
        foreach (var name in (string[])["shop", "bag", "global_map", "empty", "missing", "broken", "slow"])
            Add(references.SceneViews, name, $$"""{"name": "{{name}}", "controller_name": "{{name}}"}""");
        Add(
            references.SceneViews,
            "market",
            """
            {
                "controller_name": "market", "scene_names": [
                    {"name": "rich", "requirement": {"type": "resource", "resource": "donut", "amount": 500}},
                    {"name": "poor"}
                ]
            }
            """,
            "requirement_name"
        );

        static string Additive(string name, string resolver) =>
            $$"""
                {
                    "name": "{{name}}", "controller_name": "{{name}}", "resolver_id": "{{resolver}}",
                    "scenes": {"trade": "shop", "inventory": "bag"}
                }
                """;
    }

    static void Add<T>(Descriptions<T> family, string id, string json, string? type = null)
        where T : class
    {
        var node = JsonReader.ReadNode(json);
        // An explicit type wins. Otherwise a resolver takes its id as type and a scene view
        // becomes "simple".
        node["type"] = type ?? (typeof(T) == typeof(SceneUnloadResolver) ? id : "simple");
        // Fills in a resolver for views that name none and leaves the one set by Additive alone.
        node.TryAdd("resolver_id", "simple");
        family[id] = Description.BuildTypedDescription<T>(id, node);
    }

    void AddTemplates(AssetLibrary assets)
    {
        // "missing" is left out on purpose: it has a view but no template.
        foreach (var name in (string[])["camp", "cave", "shop", "bag", "empty", "broken", "slow"])
            Add(name, name, static () => true);
        Add("global_map", "global_map", () => !isMapBroken);
        Add("rich", "market", static () => true);
        Add("poor", "market", static () => true);

        void Add(string name, string controller, Func<bool> works) =>
            assets.Add(
                $"Scenes/{name}",
                () =>
                    new SceneTemplate(() =>
                    {
                        // The object name has to match the view's controller_name, so "rich" and
                        // "poor" are both called "market", and "nobody" leaves "empty" without a
                        // match.
                        var scene = new SceneObject(name == "empty" ? "nobody" : controller);
                        scene.AddComponent(
                            new TestScene
                            {
                                OnEvent = events.Add,
                                Fails = name == "broken" || !works(),
                                CompletesInit = name != "slow",
                            }
                        );
                        return scene;
                    })
            );
    }

    void Go(string id, double seconds = 2)
    {
        // This only queues the request; the switch happens during the run below, whose default of
        // 2 seconds is simulated time.
        Scenes.SwitchLevel(id);
        test.Run(seconds);
    }
}
