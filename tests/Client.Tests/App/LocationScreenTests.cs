/*
 * Drives a LocationScreenController inside a small test scene and reads back what its labels and
 * skull images show. The constructor creates a manager with local references, a clock and a
 * player, then attaches the screen and its parameter controller to one hand-made object and
 * initialises it. Each screen test changes the player, the references or IsLocation, calls Show,
 * and compares the result. One test skips the screen and only checks that two sets of reference
 * data agree. Dispose releases the test world.
 */
using Emberhold.Client.App;
using Emberhold.Client.App.Loading;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.App;

public sealed class LocationScreenTests : IDisposable
{
    readonly TestWorld test = new();
    readonly GameManager manager;
    /// <summary>
    /// Highlighting is detected by comparing a label's colour with BadColor, so it gets a known
    /// value that an ordinary label doesn't have.
    /// </summary>
    readonly LocationScreenController screen = new() { PlayerParamsController = new() { BadColor = Color.Black } };

    public LocationScreenTests()
    {
        FactoryManager.Init(typeof(GameManager).Assembly);
        manager = TestGame.CreateManager(test.World);
        // References and TsNow have to be on the context before the players are initialised,
        // because the EntityContext built for them takes both.
        var references = manager.Context.References = References.LoadLocally();
        manager.Context.TsNow = new TsNow(0, 0);
        manager.PlayersManager.Init(new EntityContext(references, manager.ModelView, manager.TsNow), [], "");
        var root = SceneObject.Rectangle("screen");
        root.AddComponent(screen);
        root.AddComponent(screen.PlayerParamsController);
        // Three images, as the expected text for difficulty 2 lists three opacities.
        for (var i = 0; i < 3; i++)
            screen.ThreatLevelList.Add(SceneObject.Rectangle("skull", root).AddComponent<Image>());
        Filler.Fill(root);
        root.MoveTo(test.World.Scene);
        screen.Init(manager);
    }

    public void Dispose() => test.Dispose();

    /// <summary>
    /// Difficulty 2 leaves two skulls opaque and fades the third to 0.5. Difficulty 0 hides the
    /// whole panel, so the skulls' opacities don't matter and aren't compared.
    /// </summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(2, "1 1 0.5")]
    public void ShowsLocationThreatLevel(int difficulty, string skulls)
    {
        // Overwriting the difficulty in a node read for this test, and registering a new
        // description under "home", makes the result independent of the difficulty in the game
        // data.
        var view = ReferencesTree
            .Read(Path.Combine(Content.Folder, "references"))
            .GetNode("locations_view")
            .GetNode("home");
        view["difficulty"] = difficulty;
        manager.References.LocationsView["home"] = new LocationViewDescription("home", view);
        screen.IsLocation = true;
        screen.Show();
        Assert.Equal(test.World.Texts.Translate("ui_place_clearing"), screen.LocationNameLabel.Text);
        Assert.Equal(skulls != "", screen.ThreatLevelPanelGo.Active);
        if (skulls != "")
            Assert.Equal(skulls, string.Join(' ', screen.ThreatLevelList.Select(static skull => skull.Color.A)));

        // The same screen is shown again outside a location, so a panel left visible by the first
        // Show would be caught.
        screen.IsLocation = false;
        screen.Show();
        Assert.False(screen.ThreatLevelPanelGo.Active);
        Assert.False(screen.LocationParametersGo.Active);
    }

    [Fact]
    public void ThreatLevelsMatchTheMap()
    {
        var map = manager.References.GlobalMaps[GlobalMapDescription.DefaultId];
        foreach (var (id, place) in manager.References.GlobalMapsView[map.Id].Locations)
        foreach (var level in map.Locations[id].Levels.Where(static level => level != "home"))
            Assert.Equal(
                (id, place.Stats.Threat.Count(static skull => skull == "threat_on")),
                (id, manager.References.LocationsView[level].Difficulty)
            );
    }

    /// <summary>
    /// Both rows use the same location, so the differing names must come from the level.
    /// </summary>
    [Theory]
    [InlineData(0, "Seed Vault")]
    [InlineData(2, "Nursery")]
    public void NamesTheFloorThatIsEntered(int level, string name)
    {
        var movement = manager.Player!.GlobalMapMovement;
        movement.SetLocation(movement.GlobalMapDescription.Locations["seed_vault"], level, "");
        screen.IsLocation = true;
        screen.Show();
        Assert.Equal(name, screen.LocationNameLabel.Text);
    }

    /// <param name="shown">Label text. A dead character shows the health with which it will revive.</param>
    [Theory]
    [InlineData("health", 0, "80", false)]
    [InlineData("health", 20, "20", true)]
    [InlineData("hunger", 79, "21", false)]
    [InlineData("thirst", 80.5, "19", true)]
    public void ShowsStatsAndHighlightsLowValues(string stat, double amount, string shown, bool isBad)
    {
        // Hunger and thirst count upwards while their labels show what is left: 79 gives 100 - 79
        // = 21, and 80.5 leaves 19.5, shown as 19. Health is shown directly, so 20 stays 20 and is
        // already highlighted, whereas 21 left of hunger is not.
        manager.Player!.Character.Stats[stat].SetAmount(amount);
        screen.Show();
        var needs = screen.PlayerParamsController;
        var label =
            stat == "health" ? needs.HealthLabel
            : stat == "hunger" ? needs.HungerLabel
            : needs.ThirstLabel;
        Assert.Equal((shown, isBad), (label.Text, label.Color == needs.BadColor));
    }

    [Fact]
    public void ShowsTheNeedsWithWhichADeadCharacterWillRevive()
    {
        var (player, needs) = (manager.Player!, screen.PlayerParamsController);
        player.Character.Stats["health"].SetAmount(0);
        screen.Show();
        player.ReviveCharacter();
        // Read before the second Show, which writes the labels anew from the revived character.
        var (hunger, thirst) = (needs.HungerLabel.Text, needs.ThirstLabel.Text);
        screen.Show();
        Assert.Equal((hunger, thirst), (needs.HungerLabel.Text, needs.ThirstLabel.Text));
    }
}
