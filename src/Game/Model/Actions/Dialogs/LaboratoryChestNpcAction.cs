using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;

namespace Emberhold.Game.Model.Actions.Dialogs;

public sealed class LaboratoryChestNpcActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "actions", Required = true)]
    public List<string> ActionIds { get; } = node.GetStringList("action_ids");
}

/// <summary>Barters with a character. Each confirmation makes every available offer, and the dialog stays open.</summary>
public sealed class LaboratoryChestNpcAction(
    LaboratoryChestNpcActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
)
    : OverlayDialogLocationActionBase<LaboratoryChestNpcActionDescription, IBarterDialog>(
        description,
        context,
        owner,
        target
    )
{
    readonly List<ActionDescription> offers = description.ActionIds.ConvertAll(id => context.References.Actions[id]);

    protected override bool CompletesOnConfirm => false;

    protected override void SetupDialog(IBarterDialog dialog) => dialog.Setup(Character, offers, CreateRuleArguments());

    protected override void OnConfirmed()
    {
        var arguments = CreateRuleArguments();
        // Filtered first: an offer that this very trade unlocks was shown as locked, and must not be charged.
        foreach (var offer in offers.FindAll(offer => offer.Check(Context.Player, arguments)))
            offer.TryMake(Context.Player, arguments);
    }
}
