using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Progression.Questing;
using Xunit;

namespace Emberhold.Art.Tests.Questing;

/// <summary>Base class of guidance tests: the real play scene, tasks to follow, and what the guidance marks.</summary>
public abstract class GuidanceFixture : IDisposable
{
    protected const string WayHome = """{"type": "errand", "location_id": "home"}""";

    QuestAssistService? service;

    private protected PlayFixture Play { get; private set; } = null!;

    protected BattleController Battle => Play.Battle;

    protected LocationModel Location => Battle.Location;

    protected LocationModel Home => Play.Game.LocationsManager.GetLocation("home", 0);

    protected Player Player => Play.Game.Player!;

    protected CharacterModel Hero => Battle.Character;

    protected IInventories Bag => Hero.Inventories;

    /// <summary>The service that <see cref="Guide(Quest[])"/> created, otherwise that of the quest chain.</summary>
    protected QuestAssistService Service => service ?? Play.Game.QuestAssistService!;

    /// <summary>The line below the guided task that says why the trail leads elsewhere.</summary>
    protected string? Reason => Service.Reason?.Translate(Play.World.Texts);

    protected QuestAssistView View => Battle.QuestAssistView;

    protected Vector3? MarkedPoint => View.MarkedPoint;

    protected string? MarkedWidget => Play.MarkedWidget;

    protected bool HasTrail => View.GlowingPath.Object.Active;

    public void Dispose()
    {
        Play.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <param name="prepare">Changes the game before the scene starts.</param>
    /// <param name="data">Changes to the content; see <see cref="StageGame.Begin"/>.</param>
    protected void Enter(
        string mapLocation = "home",
        int level = 0,
        Action<GameManager>? prepare = null,
        string? data = null
    ) =>
        Play = new PlayFixture(
            game =>
            {
                prepare?.Invoke(game);
                RaidStages.GoTo(game, mapLocation, level);
            },
            data
        );

    /// <summary>Starts quests and guides the player through them alone.</summary>
    protected void Guide(params Quest[] quests)
    {
        foreach (var quest in quests)
            quest.Activate();
        service = new QuestAssistService(Play.Game, quests);
        service.SwitchToLocationContext(Play.GuidanceContext);
    }

    protected void Guide(string assist) => Guide(Guided(assist));

    /// <summary>Creates a quest with this guidance, which completes when its counter reaches 1.</summary>
    protected static Quest Guided(string assist) =>
        new(
            new QuestDescription(
                "test",
                JsonReader.ReadNode(
                    $$"""{"task": {"autocomplete": true, "complete_amount": 1, "post_tutorial_guidance": true, "assist": {{assist}} } }"""
                )
            ),
            new DataNode()
        );

    protected static string Fetch(string item, int amount) =>
        $$"""{"type": "errand", "items": {"{{item}}": {{amount}}} }""";

    protected static string PointAt(float x, float z = -8, float y = 0) =>
        $$"""{"type": "world_point", "position": [{{x}}, {{y}}, {{z}}]}""";

    protected void Accept(string contract)
    {
        var contracts = Player.ContractBoardModels["ferry_landing"].ContractsCollection;
        contracts.Add(contract);
        contracts[^1].Activate(Player);
    }

    protected void LearnEverySkill()
    {
        foreach (var skill in Player.Researches.ResearchDictionary.Values)
            skill.Buy(Player);
    }

    protected IWorkbench AddStation(string name, LocationModel? location = null)
    {
        var station = (location ?? Location).AddFurniture(Player, $"furniture_{name}", 15, 14);
        return ((WorkbenchFurnitureBuilding)station).Workbench;
    }

    /// <summary>Empties the containers of this place and at home.</summary>
    protected void ClearContainers()
    {
        foreach (var loot in Location.LootObjects.Concat(Home.LootObjects))
            loot.Inventories.ClearCells();
    }

    /// <param name="items">Such as "plank 6,rope 2".</param>
    protected static void Give(IInventories receiver, string items)
    {
        foreach (var item in items.Split(',', StringSplitOptions.RemoveEmptyEntries))
            receiver.Give(item.Split(' ')[0], int.Parse(item.Split(' ')[1]));
    }

    protected void AssertTrailLeadsTo(Vector3 target)
    {
        Play.Run(1.5);
        Assert.Equal((target, true), (MarkedPoint, HasTrail));
    }
}
