using System.Numerics;
using Emberhold.Art.Questing;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Questing;

/// <summary>The list of tasks on the HUD.</summary>
public sealed class QuestPanelTests
{
    [Fact]
    public void PanelShowsFourEntriesAndOverlappingRemovalsBringUpTheRightOnes()
    {
        using var play = new PlayFixture();
        var (player, view) = (play.Game.Player!, play.Battle.BattleUiController.Container.QuestPanelView);
        var quests = player.Quests.Values.Where(static quest => quest.Description.IsGuided).Take(6).ToList();
        quests.ForEach(static quest => quest.Activate());
        Assert.Equal([3, 2, 1, 0], Shown());

        quests[0].IncCounter(player, 99);
        play.Run(0.3);
        quests[4].IncCounter(player, 99);
        play.Run(2.5);
        Assert.Equal([5, 3, 2, 1], Shown());

        quests.ForEach(static quest => quest.Reset());
        play.Run(1);
        Assert.Empty(Shown());
        Assert.True(view.EmptyPanelFiller.ActiveInHierarchy);

        IEnumerable<int> Shown() =>
            view
                .Object.GetComponentsInChildren<QuestSimpleViewController>()
                .Select(line => quests.FindIndex(quest => line.QuestDescriptionLocalize.Term == $"ui_{quest.Id}"));
    }

    /// <summary>These tasks stay open for hours after the ending.</summary>
    [Fact]
    public void AcceptedContractsTakeThePlacesOfLongTasksInAFullPanel()
    {
        using var play = new PlayFixture();
        var player = play.Game.Player!;
        play.Game.StartQuests();
        foreach (var id in (string[])["long_table", "deep_seed", "quiet_herds"])
            player.Quests[id].Activate();
        play.Run(1);
        var board = player.ContractBoardModels["ferry_landing"];
        var accepted = new List<string>();
        for (var i = 0; i < 3; i++)
        {
            var contract = board.InstantiateContract()!;
            contract.Activate(player);
            accepted.Insert(0, contract.Id);
            play.Run(0.5);
        }

        Assert.Equal(
            [.. accepted, play.Game.QuestAssistService!.GuidedQuest!.Id],
            play.Battle.Object.GetComponentsInChildren<QuestListItemController>()
                .Select(static entry => entry.QuestViewController.Quest!.Id)
        );
    }

    [Fact]
    public void UrgentTaskStaysFirstAndTakesThePlaceOfTheOldestInAFullPanel()
    {
        using var play = new PlayFixture();
        var (player, thirst) = (play.Game.Player!, play.Game.Player!.Character.Stats["thirst"]);
        play.Game.StartQuests();
        foreach (var id in (string[])["quiet_herds", "deep_seed", "long_table"])
            player.Quests[id].Activate();
        play.Run(1);
        Assert.Equal(["quest_tutorial_step_01_wood", "long_table", "deep_seed", "quiet_herds"], Shown());

        thirst.SetAmount(85);
        play.Run(1);
        Assert.Equal(["quest_thirst", "quest_tutorial_step_01_wood", "long_table", "deep_seed"], Shown());

        player.Quests["deep_seed"].Reset();
        player.Quests["quiet_herds"].Reset();
        play.Run(3);
        player.Quests["quest_17"].Activate();
        play.Run(1);
        Assert.Equal(["quest_thirst", "quest_17", "quest_tutorial_step_01_wood", "long_table"], Shown());

        // Nothing is guided to this one.
        player.Quests["stampede_clock"].Activate();
        play.Run(1);
        Assert.Equal(["quest_thirst", "stampede_clock", "quest_17", "quest_tutorial_step_01_wood"], Shown());

        player.Quests["stampede_clock"].Reset();
        thirst.SetAmount(50);
        play.Run(3);
        Assert.Equal(["quest_17", "quest_tutorial_step_01_wood", "long_table"], Shown());

        IEnumerable<string> Shown() =>
            [
                .. play
                    .Battle.Object.GetComponentsInChildren<QuestListItemController>()
                    .Select(static entry => entry.QuestViewController.Quest!.Id),
            ];
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(2560, 1080)]
    public void FourLongTasksOverlapNeitherEachOtherNorTheHudBelow(int width, int height)
    {
        using var play = new PlayFixture();
        play.World.Screen.Resize(new Vector2(width, height));
        play.World.Texts.Language = "German";
        play.Game.StartQuests();
        play.Game.Player!.Character.Inventories.Give("club", 40);
        foreach (var id in (string[])["long_table", "deep_seed", "quiet_herds", "stampede_clock"])
            play.Game.Player!.Quests[id].Activate();
        play.Run(2);
        var hud = play.Battle.BattleUiController.Container;
        var entries = play.Battle.Object.GetComponentsInChildren<QuestListItemController>().ToList();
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
        using var play = new PlayFixture();
        var (player, view) = (play.Game.Player!, play.Battle.BattleUiController.Container.QuestPanelView);
        var board = player.ContractBoardModels["ferry_landing"];
        var contract = board.InstantiateContract()!;
        view.SetPanelMode(isOpened: true);
        contract.Activate(player);
        play.Run(2);
        var entry = view.Object.GetComponentsInChildren<QuestListItemController>(includeInactive: true).First();
        Assert.False(entry.PayHint.Active);

        player.Quests[contract.Description.QuestsId[0]].IncCounter(player, 99);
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
        using var play = new PlayFixture();
        var (battle, view) = (play.Battle, play.Battle.BattleUiController.Container.QuestPanelView);
        foreach (var quest in play.Game.Player!.Quests.Values.Where(static quest => quest.Description.IsGuided).Take(2))
            quest.Activate();
        play.Run(2);
        var lines = view.Object.GetComponentsInChildren<QuestListItemController>().ToList();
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
        using var play = new PlayFixture();
        QuestStages.StartAt(play.Game, "01_wood");
        play.RestartGuidance();
        play.Game.Player!.ContractBoardModels["ferry_landing"].InstantiateContract()!.Activate(play.Game.Player);
        play.Run(0.1);
        var entries =
            play.Battle.BattleUiController.Container.QuestPanelView.Object.GetComponentsInChildren<QuestListItemController>();
        Assert.Equal(2, entries.Count);
        Assert.Equal(
            "quest_tutorial_step_01_wood",
            Assert.Single(entries, static entry => entry.GuidedMark.Active).QuestViewController.Quest!.Id
        );
    }
}
