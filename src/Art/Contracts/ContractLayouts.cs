/*
 * Builds the widgets of the contract board and of its reward list, and hands them to the
 * controllers that fill them. Board puts the level panel, the row of cards and the refresh row
 * into one frame, while Card serves as the template for the contracts in that row. RewardsList
 * makes the separate dialog. The stages open both with sample progress, so the layouts can be seen
 * with content.
 */
using Emberhold.Art.Kit;
using Emberhold.Art.Questing;
using Emberhold.Art.Shop;
using Emberhold.Art.Stages;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Contracts;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Contracts;

/// <summary>The contract board's screen and its list of level rewards.</summary>
static class ContractLayouts
{
    const float CardWidth = 448;
    const float CardHeight = 600;
    const float CardSpacing = 16;

    static readonly Color CardColor = Color.FromHex("#39414A");
    static readonly Color Done = Color.FromHex("#A9C47F");

    /// <summary>
    /// The index is the difficulty level, and the length is also the number of pips. Hardness
    /// passes exactly three flags to ShownIn, so a fourth entry would need a fourth flag there.
    /// </summary>
    static readonly (string Term, Color Color)[] Difficulties =
    [
        ("contract_hardness_easy", Done),
        ("contract_hardness_fair", Palette.Amber),
        ("contract_hardness_hard", KitColors.Warning),
    ];

    public static IReadOnlyList<Stage> Stages { get; } =
    [
        new ScreenStage("contract_board", OpenBoard),
        new ScreenStage(
            "contract_board_rewards",
            static scene =>
            {
                // The board is opened first, and the reward list is then set up and shown over it.
                OpenBoard(scene);
                var dialog = scene.Overlays.ContractBoardRewardsDialog!;
                dialog.Setup(scene.Game.References.ContractBoardDescriptions["ferry_landing"]);
                dialog.Show();
            }
        ),
    ];

    public static ContractBoardDialog Board(SceneObject canvas)
    {
        var frame = new ScreenFrame(canvas, "contract board", "notices");
        var title = frame.AddTitle("contract_board_caption");
        // Wide enough for three cards with two gaps, 3 * 448 + 2 * 16 = 1376, plus the padding on
        // both sides.
        var panel = frame.AddPanel("contracts", 3 * CardWidth + 2 * CardSpacing + 2 * ScreenFrame.PanelPadding);
        // The order of creation is the order in the panel: level, cards, then the refresh row,
        // which is only added inside the initializer below.
        var level = LevelPanel(panel);
        var cards = panel.AddRow(CardSpacing, align: 0.5f).FillHeight();
        return SceneObject
            .Rectangle("contract board dialog", canvas)
            .AddComponent(
                new ContractBoardDialog
                {
                    Frame = frame.Container,
                    Caption = title.GetComponent<TermText>()!,
                    LevelPanelController = level,
                    ContractsPanelController = cards.AddComponent(
                        new ContractsPanelController { CardTemplate = new Template("contract card", Card) }
                    ),
                    RefreshPanel = RefreshPanel(panel),
                }
            );
    }

    public static ContractBoardRewardsDialog RewardsList()
    {
        // The dialog comes first because the window is built around it. The grid has 4 * 2 = 8
        // places.
        var dialog = new ContractBoardRewardsDialog();
        var window = new DialogWindow(dialog, KitIcons.Star, DialogWindow.Medium);
        window.AddTitle("contract_board_list_all_rewards_caption");
        dialog.RewardItems = window.Panel.AddRewardGrid(columns: 4, rows: 2, size: 104);
        window.AddConfirm("ui_button_ok");
        return dialog;
    }

    /// <summary>
    /// Prepares the player's state before the screen opens: some board experience, one active
    /// contract with a quest count of 1, and a second one just activated. Both contracts must
    /// exist, or the calls on them fail.
    /// </summary>
    static void OpenBoard(PlayScreens scene)
    {
        var player = scene.Game.Player!;
        var board = player.ContractBoardModels["ferry_landing"];
        board.Resources["board_experience"].SetAmount(10);
        var hunt = board.InstantiateContract()!;
        hunt.Activate(player);
        player.Quests[hunt.Description.MainQuestId].IncCounter(player, 1);
        board.InstantiateContract()!.Activate(player);
        scene.Open(ContractBoardDialog.Id, ("board_id", board.Id));
    }

    static ContractsBoardLevelPanelController LevelPanel(SceneObject panel)
    {
        var row = panel.AddRow(24).Sized(height: 96);
        row.GetComponent<Row>()!.Padding = new Edges(24, 0, 20, 0);
        row.Paint(Widgets.Sunken.WithAlpha(0.4f));
        // The progress bar takes the width that the caption, the reward and the 240 wide button
        // leave over.
        var progress = row.AddLevelProgress();
        progress.Object.FillWidth();
        row.AddText(TextStyle.Caption with { Size = 20 }, "contract_board_next_reward");
        var reward = row.AddRewards(1, 76);
        return row.AddComponent(
            new ContractsBoardLevelPanelController
            {
                Progress = progress,
                Reward = reward,
                CurrentReward = reward.Object.AddComponent(new Button { Tints = ControlTints.None }),
                ShowAllReward = Fixed(row.AddButton("contract_board_all_rewards"), 240),
            }
        );
    }

    /// <summary>
    /// The hint fills the row and pushes the button to its end. The price icon and number are added
    /// to the button's own root, after its label, and start without a picture or value for the
    /// controller to fill in.
    /// </summary>
    static RefreshPanelController RefreshPanel(SceneObject panel)
    {
        var row = panel.AddRow(16).Sized(height: Widgets.Height);
        row.AddText(TextStyle.Caption with { Size = 20 }, "contract_board_hint").Object.FillWidth();
        var button = row.AddButton("contract_board_refresh");
        return row.AddComponent(
            new RefreshPanelController
            {
                RefreshButton = Fixed(button, 320),
                PriceImage = button.Root.AddIcon(null, 32),
                PriceValueText = button.Root.AddText(TextStyle.Number),
            }
        );
    }

    /// <summary>
    /// The width belongs to the root, which takes part in the layout, while the controllers want
    /// the Button inside it. Setting one and returning the other lets callers do both within an
    /// initializer.
    /// </summary>
    static Button Fixed(ButtonContainer button, float width)
    {
        button.Root.Sized(width);
        return button.Button;
    }

    /// <summary>
    /// Builds one card from top to bottom: difficulty and timer, caption, description, quests,
    /// reward, footer. The controller is added last, with a container that already holds every
    /// widget.
    /// </summary>
    static SceneObject Card()
    {
        var card = SceneObject.Rectangle("contract").AsColumn(14, padding: 24).Sized(CardWidth, CardHeight);
        card.Paint(CardColor, 12);
        var header = card.AddRow(8).Sized(height: 32);
        var hardness = Hardness(header);
        header.AddIcon(KitIcons.Hourglass, 22, Palette.Stone * 1.3f);
        var timer = header.AddText(TextStyle.Label);
        // A long caption shrinks within a fixed height of 44, so it does not move the rows below
        // it.
        var caption = card.AddText(TextStyle.Heading with { Size = 32 }).Shrinking(20);
        caption.Object.Sized(height: 44);
        var description = card.AddText(TextStyle.Paragraph with { Size = 22 });
        // The description takes the height left over in the 600 high card, which keeps the quests,
        // reward and footer at the bottom whatever the length of the text.
        description.Object.FillHeight();
        var quests = QuestLines(card);
        card.AddText(TextStyle.Caption, "contract_board_reward");
        var payment = card.AddRow();
        var rewards = payment.AddRewards(3, 88, align: 0);
        // The rewards fill the row, so the points stand at its right end.
        rewards.Object.FillWidth();
        var points = payment.AddPoints();
        var footer = card.AddRow(0).Sized(height: Widgets.Height);
        // All three buttons share the footer with the two status plates, which are appended later,
        // while the container is being filled.
        var (accept, give, claim) = (
            footer.AddButton("contract_accept"),
            footer.AddButton("contract_give"),
            footer.AddButton("contract_claim", isPrimary: true)
        );
        // ButtonStates goes by position: 0 accept, 1 in progress, 2 claim, 3 paid, 4 give. This
        // differs from the order in the footer, where give comes before claim and the plates come
        // last. Inserting an entry shifts the ones after it, so add or move entries only together
        // with the code that picks them.
        var container = new ContractItemContainer
        {
            CanvasGroup = card.AddComponent<Group>(),
            Hardness = hardness,
            Timer = timer,
            Points = points,
            Caption = caption,
            Description = description,
            Quests = quests,
            Rewards = rewards,
            AcceptButton = accept.Button,
            GiveButton = give.Button,
            RewardButton = claim.Button,
            ButtonStates =
            [
                accept.Root,
                Status("contract_in_progress", Palette.Bone),
                claim.Root,
                Status("contract_paid", Done),
                give.Root,
            ],
        };
        return card.AddComponent(new ContractItemController { Container = container }).Object;

        // Makes a plate that stands in the footer where a button would. It has the same height as
        // the buttons and fills the width, so the card keeps its shape when one replaces the
        // other.
        SceneObject Status(string term, Color color)
        {
            var plate = footer.AddRow(align: 0.5f).FillWidth().Sized(height: Widgets.Height);
            plate.Paint(Shapes.Frame(8, 2), color.WithAlpha(0.35f));
            plate.AddText(TextStyle.Label with { Color = color }, term);
            return plate;
        }
    }

    /// <summary>
    /// Creates exactly two quest lines, which the controller reuses for the contract's quests. More
    /// lines would take height from the description.
    /// </summary>
    static ContractQuestsController QuestLines(SceneObject card)
    {
        var column = card.AddColumn(0);
        column.GetComponent<Column>()!.Padding = new Edges(16, 6, 16, 6);
        column.Paint(Widgets.Sunken.WithAlpha(0.5f));
        return column.AddComponent(
            new ContractQuestsController
            {
                QuestViewControllers = [QuestWidgets.Line(column), QuestWidgets.Line(column)],
            }
        );
    }

    /// <summary>One to three pips and the difficulty's name.</summary>
    static StateGroup Hardness(SceneObject header)
    {
        // Holds one complete row per difficulty, and the state group shows the one that fits the
        // contract.
        var host = header.AddRow().FillWidth();
        var states = host.AddComponent<StateGroup>();
        foreach (var (level, (term, color)) in Difficulties.Index())
        {
            var row = host.AddRow(4);
            // Pips up to the level take its colour and the rest look empty: level 1 has two amber
            // pips and one sunken.
            for (var pip = 0; pip < Difficulties.Length; pip++)
                row.AddIcon(Shapes.Disc, 14, pip <= level ? color : Widgets.Sunken);
            SceneObject.Rectangle("gap", row).Sized(4);
            row.AddText(TextStyle.Label with { Color = color }, term);
            // Only the flag at the row's own level is true, so level 1 passes false, true, false
            // and no two rows share a state.
            states.Elements.Add(row.ShownIn(host, level == 0, level == 1, level == 2));
        }
        return states;
    }
}
