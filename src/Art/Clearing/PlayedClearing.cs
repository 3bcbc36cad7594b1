using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Client.Scene.Sounds;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Clearing;

/// <summary>The clearing as a gameplay scene: restores the player's position and runs hunger and thirst.</summary>
public sealed class PlayedClearing : SceneControllerBase, IMainSceneController
{
    const string LocationId = "home";
    const string Day = "day";
    const string Night = "night";

    CharacterModel character = null!;
    ExperienceResource experience = null!;

    public IUiController? UiController => null;

    public bool IsHome => true;

    SceneObject Survivor => Object.Scene!.Find("survivor")!;

    internal static void Register(AssetLibrary assets) =>
        assets.Add("Scenes/clearing", static () => new SceneTemplate(Build));

    public void SetEnableFog(bool enable) => World.Graphics.Fog.Enabled = enable;

    public void Stop() => Survivor.GetComponent<CampScene.Controls>()!.Enabled = false;

    public override void Init(GameManager manager)
    {
        base.Init(manager);
        character = manager.Player!.Character;
        experience = (ExperienceResource)manager.Player.Resources["experience"];
        experience.LevelChanged += OnLevelChanged;
        manager.AnalyticsManager.EnterLocation(LocationId);
        Survivor.AddComponent(new Body(character));
        var clock = manager.DayNightTimeManager;
        Object.Scene!.Find("sun")!.GetComponent<CampScene.DayCycle>()!.Clock = clock;
        var panel = SurvivorPanel.Build(manager);
        panel.SetParent(Object);
        // Only some servers measure ping.
        if (manager.Context.ConnectionInfo.EnableStatistics)
            AddPing(panel);
        foreach (var player in Object.GetComponentsInChildren<SoundPlayerControllerBase>())
        {
            player.Init(manager.SoundManager!);
            player.StartSound();
        }
        clock.OnChangeDay += SwitchAmbience;
        SwitchAmbience(clock.CurrentState != DayNightState.Night);
        character.SwitchConsumable(true);
        manager.Player.RegularReward();
        CallInited();
        CallInitCompleted();
    }

    public override void Dispose()
    {
        character.SwitchConsumable(false);
        experience.LevelChanged -= OnLevelChanged;
        Manager.DayNightTimeManager.OnChangeDay -= SwitchAmbience;
        Manager.AnalyticsManager.EndFrameMeasurement();
        CallDispose();
    }

    void OnLevelChanged(IResource resource, int oldLevel, int newLevel) =>
        Manager.AnalyticsManager.LevelUp(oldLevel, newLevel, LocationId);

    /// <summary>Switches between day and night ambience.</summary>
    void SwitchAmbience(bool isDay)
    {
        Object.Find(Day)!.Active = isDay;
        Object.Find(Night)!.Active = !isDay;
    }

    void AddPing(SceneObject panel)
    {
        var ping = Widgets.Text(panel, "", 18);
        ping.Alignment = TextAlignment.MiddleRight;
        ping.Rect.Pin(Vector2.One, new Vector2(-24, -92), new Vector2(160, 24));
        ping.Object.AddComponent(new PingCounter(Manager, ping));
    }

    static IEnumerable<float> Build(Scene scene)
    {
        foreach (var progress in CampScene.Build(scene))
            yield return progress;
        var clearing = scene.Create("clearing controller");
        clearing.AddComponent<PlayedClearing>();
        clearing.AddComponent(new MusicPlayerController { SoundId = "music_home", FadeTime = 2 });
        foreach (var time in (ReadOnlySpan<string>)[Day, Night])
            new SceneObject(time, clearing).AddComponent(
                new SoundPlayerController { SoundId = $"sounds_ambient_forest_{time}", FadeTime = 2 }
            );
    }

    /// <summary>Syncs the transform to the character model.</summary>
    sealed class Body(CharacterModel character) : Component, ILateUpdate
    {
        protected override void OnAwake()
        {
            if (character.InitedPosition)
                (Transform.Position, Transform.Yaw) = (character.Position, character.Rotation.Y);
            // The layout may have changed since the save.
            var navigation = World.Navigation;
            if (
                !navigation.TryFindNearest(Transform.Position, 1, out _)
                && navigation.TryFindNearest(Transform.Position, float.PositiveInfinity, out var nearest)
            )
                Transform.Position = nearest;
            character.InitPosition();
        }

        public void LateUpdate()
        {
            if (character.Position == Transform.Position)
                return;
            character.SyncPositionFromTransform(Transform.Position);
            character.SetRotation(new Vector3(0, Transform.Yaw, 0), sendEvent: false);
            CryptoManager.BumpVersion();
        }
    }
}
