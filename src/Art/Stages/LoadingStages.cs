/*
 * Puts the game's LoadManager on show with the progress pinned at 21 of 34 steps, about 62%; each
 * entry supplies a delegate that picks the screen between Init and Show.
 */
using Emberhold.Client.App.Loading;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>One stage per loading screen, part-way through loading.</summary>
static class LoadingStages
{
    public static IReadOnlyList<Stage> List { get; } =
    [
        new Loading("start", static _ => { }),
        new Loading("tutorial", static screens => screens.SetTutorialScreen()),
        new Loading("place", static screens => screens.SetLocationScreen(isLocation: true)),
        new Loading("map", static screens => screens.SetLocationScreen(isLocation: false)),
    ];

    sealed class Loading(string name, Action<LoadManager> choose) : Stage
    {
        public override string Name => $"loading_{name}";

        public override void Build(World world)
        {
            var game = StageGame.Begin(world);
            game.DayNightTimeManager.SetCurrentTime(7.2f);
            game.LoadManager.Init(game);
            // The start entry passes an empty delegate, so it shows whichever screen Init leaves
            // selected.
            choose(game.LoadManager);
            game.LoadManager.Show();
            game.LoadManager.SetLoadStepProgress(21, 34);
        }
    }
}
