/*
 * Plays short scripts of trigger changes against a location's sound controller and compares the
 * names of the music it asks for. The controller takes its rules from the JSON description stored
 * under "home" in the loaded references. Time passes only in the numeric steps of a script.
 * TestGame acts as the sound manager, so each request lands in its Sounds list in order.
 */
using Emberhold.Client.App;
using Emberhold.Client.Scene.Sounds;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Presentation;
using Xunit;

namespace Emberhold.Client.Tests.Scene;

public sealed class LocationSoundsTests : IDisposable
{
    readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    /// <param name="script">Trigger edges, and seconds to wait.</param>
    [Theory]
    [InlineData("+boss +boss -boss +other", "home fight home")]
    [InlineData("+alarm 2 +boss +alarm 2", "home siren")]
    [InlineData("+alarm 2 +boss 4", "home siren fight")]
    [InlineData("-alarm +alarm -alarm 6", "home siren home")]
    [InlineData("+boss +alarm 2 -boss +alarm 2", "home fight home siren")]
    [InlineData("+wolf +danger 12 -wolf 4 +wolf 2 -wolf 4", "home drums")]
    [InlineData("+wolf +danger 12 -wolf 6", "home drums home")]
    [InlineData("+wolf +danger 12 +boss 6", "home drums fight")]
    public void TriggersSwitchTheMusic(string script, string expected)
    {
        FactoryManager.Init(typeof(GameManager).Assembly);
        var references = game.Manager.Context.References = References.LoadLocally();
        // A running shot holds back a change of the main music. In "+alarm 2 +boss 4" the siren
        // starts at 0 s and boss comes at 2 s, but "fight" follows only when the 5 s of the siren
        // are over. With "2" as the last step the script ends at 4 s, too early to hear it.
        references.LocationSoundDescriptions["home"] = new LocationSoundDescription(
            "home",
            JsonReader.ReadNode(
                """
                {
                  "boss": {"on_action": {"type": "start_music", "sound": "fight"}, "off_action": {"type": "reset_music"}},
                  "alarm": {"on_action": {"type": "start_music_shot", "sound": "siren", "duration": 5}, "off_action": {"type": "stop_music_shot"}},
                  "danger": {
                    "on_action": {
                      "type": "start_music_shot",
                      "sound": "drums",
                      "duration": 5,
                      "while": {"type": "trigger_location", "trigger_id": "wolf"}
                    },
                    "off_action": {"type": "empty"}
                  }
                }
                """
            )
        );
        var location = new LocationModel(
            "home",
            new EntityContext(references, game.Manager.ModelView, new TsNow(0, 0)),
            []
        );
        using var music = new LocationSoundsController();
        music.Init(game.Manager, location);
        music.SetDefaultMusic("home");
        // The "while" condition keeps the drums going past their 5 s, and the countdown runs from
        // the moment wolf goes off. Gaps of 4 s therefore leave them playing, while a gap of 6 s
        // brings "home" back.
        foreach (var step in script.Split(' '))
            if (step[0] is '+' or '-')
                location.SetTrigger(step[1..], step[0] == '+');
            else
                game.Run(int.Parse(step));
        Assert.Equal(expected, string.Join(' ', game.Sounds));
    }
}
