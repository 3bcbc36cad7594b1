using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Questing;

/// <summary>The list of tasks on the HUD.</summary>
public sealed class QuestPanelTests : IDisposable
{
    readonly PlayFixture play = new();

    Player Player => play.Game.Player!;

    QuestPanelView Panel => play.Battle.BattleUiController.Container.QuestPanelView;

    List<QuestListItemController> Entries => Panel.Object.GetComponentsInChildren<QuestListItemController>();

    IEnumerable<string> ShownTasks => Entries.Select(static entry => entry.QuestViewController.Quest!.Id);

    public void Dispose() => play.Dispose();

    [Fact]
    public void PanelShowsFourEntriesAndOverlappingRemovalsBringUpTheRightOnes()
    {
        var quests = Player.Quests.Values.Where(static quest => quest.Description.IsGuided).Take(6).ToList();
        quests.ForEach(static quest => quest.Activate());
        Assert.Equal([3, 2, 1, 0], Shown());

        quests[0].IncCounter(Player, 99);
        play.Run(0.3);
        quests[4].IncCounter(Player, 99);
        play.Run(2.5);
        Assert.Equal([5, 3, 2, 1], Shown());

        quests.ForEach(static quest => quest.Reset());
        play.Run(1);
        Assert.Empty(Shown());
        Assert.True(Panel.EmptyPanelFiller.ActiveInHierarchy);

        IEnumerable<int> Shown() =>
            Panel
                .Object.GetComponentsInChildren<QuestSimpleViewController>()
                .Select(line => quests.FindIndex(quest => line.QuestDescriptionLocalize.Term == $"ui_{quest.Id}"));
    }

    /// <summary>These tasks stay open for hours after the ending.</summary>
    [Fact]
    public void AcceptedContractsTakeThePlacesOfLongTasksInAFullPanel()
    {
        play.StartQuests("long_table", "deep_seed", "quiet_herds");
        play.Run(1);
        var accepted = new List<string>();
        for (var i = 0; i < 3; i++)
        {
            accepted.Insert(0, AcceptContract().Id);
            play.Run(0.5);
        }

        Assert.Equal([.. accepted, play.Game.QuestAssistService!.GuidedQuest!.Id], ShownTasks);
    }

    [Fact]
    public void UrgentTaskStaysFirstAndTakesThePlaceOfTheOldestInAFullPanel()
    {
        var thirst = Player.Character.Stats["thirst"];
        play.StartQuests("quiet_herds", "deep_seed", "long_table");
        play.Run(1);
        Assert.Equal(["quest_tutorial_step_01_wood", "long_table", "deep_seed", "quiet_herds"], ShownTasks);

        thirst.SetAmount(85);
        play.Run(1);
        Assert.Equal(["quest_thirst", "quest_tutorial_step_01_wood", "long_table", "deep_seed"], ShownTasks);

        Player.Quests["deep_seed"].Reset();
        Player.Quests["quiet_herds"].Reset();
        play.Run(3);
        Player.Quests["quest_17"].Activate();
        play.Run(1);
        Assert.Equal(["quest_thirst", "quest_17", "quest_tutorial_step_01_wood", "long_table"], ShownTasks);

        // Nothing is guided to this one.
        Player.Quests["stampede_clock"].Activate();
        play.Run(1);
        Assert.Equal(["quest_thirst", "stampede_clock", "quest_17", "quest_tutorial_step_01_wood"], ShownTasks);

        Player.Quests["stampede_clock"].Reset();
        thirst.SetAmount(50);
        play.Run(3);
        Assert.Equal(["quest_17", "quest_tutorial_step_01_wood", "long_table"], ShownTasks);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(2560, 1080)]
    public void FourLongTasksOverlapNeitherEachOtherNorTheHudBelow(int width, int height)
    {
        play.World.Screen.Resize(new Vector2(width, height));
        play.World.Texts.Language = "German";
        Player.Character.Inventories.Give("club", 40);
        play.StartQuests("long_table", "deep_seed", "quiet_herds", "stampede_clock");
        play.Run(2);
        var hud = play.Battle.BattleUiController.Container;
        var entries = Entries;
        Assert.Equal(4, entries.Count);
        Assert.Contains(entries, static entry => entry.DetourHint.Object.Active);
        Assert.All(
            entries,
            static entry => Assert.Equal(entry.Card.Size.Y + entry.Spacing, entry.Slot.Object.Rect.Size.Y, 1f)
        );
        AssertFree(hud.EmotionsController.Container.Root);

        hud.BuilderUiController.Open();
        play.Run(1);
        AssertFree(hud.BuilderUiController.Container.BuildTab.Button.Object);

        void AssertFree(SceneObject widget) =>
            Assert.DoesNotContain(entries, entry => WidgetBox.Of(entry.Card).Overlaps(WidgetBox.Of(widget.Rect)));
    }

    [Fact]
    public void FinishedContractSaysWhereToCollectItsPay()
    {
        Panel.SetPanelMode(isOpened: true);
        var contract = AcceptContract();
        play.Run(2);
        var entry = Panel.Object.GetComponentsInChildren<QuestListItemController>(includeInactive: true).First();
        Assert.False(entry.PayHint.Active);

        Player.Quests[contract.Description.QuestsId[0]].IncCounter(Player, 99);
        Assert.True(entry.PayHint.Active);
        play.Run(0.1);
        Assert.Equal(entry.Card.Size.Y + entry.Spacing, entry.Slot.Object.Rect.Size.Y);
    }

    [Theory]
    [InlineData("hare", false)]
    [InlineData("prey", true)]
    [InlineData("attacker", true)]
    [InlineData("tinker", false)]
    [InlineData("goal", false)]
    public void OnlyTheLineInFrontOfAFightFadesAndNoNewLine(string hidden, bool fades)
    {
        const float arrowHeight = 2;
        var battle = play.Battle;
        foreach (var quest in Player.Quests.Values.Where(static quest => quest.Description.IsGuided).Take(2))
            quest.Activate();
        play.Run(2);
        var lines = Entries;
        var card = lines[1].Card;
        var pixel = play.World.Interface.WorldToScreen(card.PointToWorld(new Vector3((card.Min + card.Max) / 2, 0)));
        var (origin, direction) = battle.BattleUiController.MainCamera.ScreenToRay(pixel);

        if (hidden == "goal")
        {
            battle.QuestAssistView.SetMarkerAnimationParams(arrowHeight, arrowHeight);
            battle.QuestAssistView.SetMarkerPosition(Behind(arrowHeight) with { Y = 0 }, isVisible: true);
        }
        else
        {
            var avatar = hidden == "tinker" ? hidden : "hare";
            var creature = FightStages.Spawn(battle, avatar, Behind(0.5f));
            creature.SetBehaviour(battle.Character.Behaviour.Description);
            if (hidden == "prey")
                creature.Hit(
                    1,
                    CharacterDamageHit.FromCharacter(
                        battle.Character,
                        battle.Character,
                        DamageDeliveryKind.Ability,
                        null,
                        default,
                        null,
                        0
                    )
                );
            if (hidden == "attacker")
                creature.States.Activate(StateIds.Fighting);
        }
        play.Run(0.5);
        Assert.All(lines, static line => Assert.Equal(1, Alpha(line)));

        play.Run(10);
        Assert.Equal((1, fades), (Alpha(lines[0]), Alpha(lines[1]) < 0.5f));

        static float Alpha(QuestListItemController line) => line.Object.GetComponent<Group>()!.Alpha;

        Vector3 Behind(float height) => origin + direction * ((height - origin.Y) / direction.Y);
    }

    [Fact]
    public void PanelMarksTheTaskThatTheArrowFollows()
    {
        play.StartTutorialAt("01_wood");
        AcceptContract();
        play.Run(0.1);
        Assert.Equal(2, Entries.Count);
        Assert.Equal(
            "quest_tutorial_step_01_wood",
            Assert.Single(Entries, static entry => entry.GuidedMark.Active).QuestViewController.Quest!.Id
        );
    }

    ContractModel AcceptContract()
    {
        var contract = Player.ContractBoardModels["ferry_landing"].InstantiateContract()!;
        contract.Activate(Player);
        return contract;
    }
}
