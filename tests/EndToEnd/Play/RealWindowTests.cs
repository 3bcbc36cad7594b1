using Emberhold.EndToEnd.Playthrough;
using Xunit;

namespace Emberhold.EndToEnd.Play;

[Collection(nameof(PlaythroughTests))]
public sealed class RealWindowTests
{
    /// <summary>
    /// The first fire, the walls of the hut and a trip to Birch Hollow, with a restart after each sitting. Explicit,
    /// because it takes over the keyboard and mouse: tools/run-tests gives it a virtual screen of its own.
    /// </summary>
    [Fact(Explicit = true)]
    public void TutorialIsPlayedThroughTheWindow() =>
        PlaythroughTests.Play(
            inRealWindow: true,
            new ArrivalChapter { Name = "window_arrival" },
            new GuidedChapter("quest_tutorial_step_02", timeLimit: 300) { Name = "window_fire" },
            new GuidedChapter("quest_tutorial_step_08", timeLimit: 900) { Name = "window_trip" }
        );
}
