/*
 * Sets up a game manager that tests can drive by hand, and serves as its sound manager. The
 * constructor wires up the manager, the back key and a canvas. Add and AddWithPlaceholders then
 * put dialogs or components on that canvas, AddContent supplies their data, and Run, Pass and
 * Press move time and input. The static CreateManager and CreateWithPlayer are separate from this:
 * they build a manager through GameManager.Create in a world the caller owns and use no TestGame
 * instance.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.App.Loading;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Managers;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Presentation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;

namespace Emberhold.Client.Tests;

/// <summary>
/// A game manager in a headless world. Dialogs get placeholder layouts and played sounds are recorded.
/// </summary>
public sealed class TestGame : IGameRoot, ISoundManager, IDisposable
{
    readonly TestWorld test = new();

    public TestGame()
    {
        FactoryManager.Init(typeof(GameManager).Assembly);
        Manager = new GameManager
        {
            SoundManager = this,
            BaseRawData = JsonReader.ReadNode(Content.ReadText("base", ".json")!),
        };
        // The manager lives among the permanent objects, and the key listener sits on the same
        // object so that the world updates it every frame.
        World.Permanent.Create("game").AddComponent(Manager).Object.AddComponent(new BackKey(Manager));
        Canvas = SceneObject.Rectangle("canvas");
        Canvas.AddComponent<Canvas>();
        // The canvas is created without a parent and joins the scene only here.
        Canvas.MoveTo(World.Scene);
    }

    /// <summary>Runs the back key listener as an initialised game does.</summary>
    sealed class BackKey(GameManager manager) : Component, IUpdate
    {
        readonly InputKeyListener listener = new(manager);

        public void Update() => listener.Update();
    }

    public GameManager Manager { get; }

    public SceneObject Canvas { get; }

    /// <summary>
    /// Names of sounds and music alike, in the order in which they were requested.
    /// </summary>
    public List<string> Sounds { get; } = [];

    public World World => test.World;

    /// <summary>
    /// Starts out empty and is not what the manager uses until AddContent hands it over.
    /// </summary>
    public References References { get; } = new();

    /// <summary>
    /// Throws so that a test which reads the clock through this root fails visibly instead of
    /// getting a made-up time.
    /// </summary>
    ITsNow IGameRoot.TsNow => throw new NotSupportedException();

    public DayNightState DayState => DayNightState.Day;

    public string Platform => "android";

    IEntity? IGameRoot.Player => null;

    IEntity? IGameRoot.Location => null;

    public bool IsInited => true;

    bool ISoundManager.IsMute => false;

    bool ISoundManager.IsMuteBattle => false;

    float ISoundManager.MusicVolume => 0;

    /// <summary>
    /// Only the name is recorded. Callers receive null in place of a sound unit, so code under test
    /// has to cope with having no handle to the sound.
    /// </summary>
    public ISoundUnit? PlaySound(string name, Transform? follow = null, float fadeTime = 0)
    {
        Sounds.Add(name);
        return null;
    }

    ISoundUnit? ISoundManager.PlaySound(string name, Vector3 position, float fadeTime) => PlaySound(name);

    ISoundUnit? ISoundManager.PlayMusic(string name, Transform? follow, float fadeTime) => PlaySound(name);

    void ISoundManager.ChangeMusic(string name, float fadeTime) => PlaySound(name);

    void IManager.Init(IGameRoot game) { }

    void ISoundManager.StopAllSound(float fadeTime) { }

    void ISoundManager.StopAllMusic(float fadeTime) { }

    void ISoundManager.SetSoundMute(bool mute) { }

    void ISoundManager.SetMusicMute(bool mute) { }

    /// <summary>Creates the real game manager, with placeholder layouts for its permanent screens.</summary>
    public static GameManager CreateManager(
        World world,
        GameBuild? build = null,
        GameSystemInfo? system = null,
        string? serverFolder = null
    )
    {
        // The templates have to be registered before GameManager.Create runs, as it is meant to
        // find these screens in the world's assets.
        AddScreen<DialogsController>(DialogsManager.TemplatePath);
        AddScreen<LoadManager>(LoadManager.TemplatePath);
        AddScreen<ModalDialogsManager>(ModalDialogsManager.TemplatePath);
        return GameManager.Create(world, build ?? new GameBuild([]), system, serverFolder);

        void AddScreen<T>(string path)
            where T : Component, new()
        {
            // A template already present is kept, so a test can register its own layout first or
            // call this twice for one world.
            if (world.Assets.Has<Template>(path))
                return;
            world.Assets.AddTemplate(
                path,
                static () =>
                {
                    var screen = SceneObject.Rectangle(typeof(T).Name);
                    screen.AddComponent(new Canvas { Kind = CanvasKind.Overlay });
                    screen.AddComponent<T>();
                    // Filling comes after the component is added, since it is the component's
                    // references that get placeholders.
                    Filler.Fill(screen);
                    return screen;
                }
            );
        }
    }

    /// <summary>Creates the real game manager with the shipped content and a new player.</summary>
    public static GameManager CreateWithPlayer(World world)
    {
        FactoryManager.Init(typeof(GameManager).Assembly);
        var game = CreateManager(world);
        // The order matters: the entity context is built from the references and the clock, and
        // the player from that context.
        var references = game.Context.References = References.LoadLocally();
        game.Context.TsNow = new TsNow(1000, int.MaxValue);
        var context = game.Context.EntityContext = new EntityContext(references, game.ModelView, game.TsNow);
        // The new player is built from a copy, so the node in the references is not handed out
        // itself.
        game.PlayersManager.Init(context, references.NewPlayerNode.Copy().GetNode("player"), "");
        return game;
    }

    public T Add<T>()
        where T : ModalDialogController, new()
    {
        // The widgets are in place before Init, which may already use them.
        var dialog = AddWithPlaceholders(new T());
        dialog.Init(Manager);
        return dialog;
    }

    /// <summary>Adds a component to the canvas with placeholder widgets for its references.</summary>
    public T AddWithPlaceholders<T>(T part)
        where T : Component
    {
        var owner = SceneObject.Rectangle(typeof(T).Name);
        owner.AddComponent(part);
        // The references are filled while the object is still outside the canvas, so the component
        // joins the scene complete.
        Filler.Fill(owner);
        owner.SetParent(Canvas);
        return part;
    }

    /// <summary>Adds content views from JSON.</summary>
    public void AddContent(string views)
    {
        // The JSON is an object that maps each content id to its view, and every view must itself
        // be an object node.
        foreach (var (id, view) in JsonReader.ReadNode(views))
            References.ContentViews.Add(id, new ContentView(id, (DataNode)view!));
        // Makes this instance the global game root and replaces whatever references the manager
        // had, including any a test set before.
        GameRoot.Current = this;
        Manager.Context.References = References;
    }

    /// <summary>Returns and clears the exceptions that the test expected.</summary>
    public List<Exception> TakeExceptions() => test.TakeExceptions();

    public void Run(double seconds) => test.Run(seconds);

    /// <summary>Advances time in a single frame.</summary>
    public void Pass(double seconds) => test.Tick(seconds);

    /// <summary>
    /// Reaches the game through the listener that BackKey updates.
    /// </summary>
    public void GoBack() => Press(Key.Escape);

    public void StartMoving() => Press(Key.W);

    /// <summary>Presses and releases a key.</summary>
    public void Press(Key key)
    {
        // Press and release each get a frame of their own, so code that polls the keys once per
        // frame sees both states.
        World.Input.Press(key);
        test.Tick();
        World.Input.Release(key);
        test.Tick();
    }

    public void Dispose() => test.Dispose();
}
