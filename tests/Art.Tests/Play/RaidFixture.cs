using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Client.Common.Sounds;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Events;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Tests.Play;

/// <summary>The play scene at a map location, with a hero who has no needs and carries nothing.</summary>
public abstract class RaidFixture : IDisposable
{
    private protected PlayFixture Play { get; private set; } = null!;

    protected BattleController Battle => Play.Battle;

    protected CharacterModel Hero => Battle.Character;

    protected LocationModel Location => Battle.Location;

    protected Input Input => Play.World.Input;

    public void Dispose() => Play.Dispose();

    /// <param name="prepare">Changes the player before the location is generated.</param>
    protected void Enter(string mapLocation = "home", bool keepCharacters = false, Action<Player>? prepare = null)
    {
        Play = new PlayFixture(game =>
        {
            // The play clock lags behind as after a pause, so that rules which confuse it with the game clock fail.
            ((TsNow)game.TsNow).Sync(game.TsNow.Now + 3600);
            prepare?.Invoke(game.Player!);
            RaidStages.GoTo(game, mapLocation);
        });
        if (!keepCharacters)
            Play.RemoveCharacters();
        Hero.SwitchConsumable(false);
        Hero.Equip.ClearCells();
        Hero.Inventories.ClearCells();
        Hero.Stats["warm_modifier"].SetAmount(5);
    }

    /// <summary>Builds a pen of logs with another kind of wall one metre west of the middle of its north side.</summary>
    protected Vector3 BuildHut(string opening, out IBuilding wall)
    {
        var hut = FightStages.BuildPen(Battle, 18, 14);
        var builder = Location.Builder;
        builder.RemoveWall(37, 32, sendEvent: true, useFx: false);
        builder.BuildGradeWall(Play.Game.Player!, 37, 32, Play.Game.References.BuilderWalls[opening], 1, true);
        wall = builder.Walls.Last();
        return hut;
    }

    protected void Give(string item, int amount = 1) =>
        Hero.Inventories.Add(RaidStages.CreateStack(Battle, item, amount));

    /// <summary>Starts the location's events again, as every visit does.</summary>
    protected void RestartEvents() => new LocationEventSystem(Battle.BattleContext).Update(0.1);

    protected IResource Resource(string id) => Play.Game.Player!.Resources[id];

    protected bool IsShown(string text) => Play.IsShown(text);

    protected List<AudioSource> Playing(string clipPath) =>
        [
            .. ((SoundManager)Play.Game.SoundManager!)
                .Object.GetComponentsInChildren<AudioSource>()
                .Where(source => source.IsPlaying && source.Clip == Play.World.Assets.Find<AudioClip>(clipPath)),
        ];

    protected List<CharacterModel> Living(string avatar) =>
        [.. Location.Characters.Where(npc => !npc.IsDead && npc.AvatarDescription.Id == avatar)];

    protected void Press(Key key, double seconds = 0.1)
    {
        Play.Press(key, seconds);
        Play.Run(0.05);
    }
}
