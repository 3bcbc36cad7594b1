using Emberhold.Client.App;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Reasons;

/// <summary>Shows one refusal reason. The reason id is the type key of its view.</summary>
public abstract class ReasonView(IArguments arguments, BattleContext context)
{
    protected IArguments Arguments => arguments;

    protected BattleContext Context => context;

    protected NotifyHudType Tone =>
        arguments.GetString("type") switch
        {
            "good" => NotifyHudType.Good,
            "neutral" => NotifyHudType.Neutral,
            _ => NotifyHudType.Bad,
        };

    /// <summary>Shows the most urgent reason that has a view. Without one, a reason whose id is a term is shown as a notice.</summary>
    public static void ShowPriorityReason(IReasoner reasoner, BattleContext context, BattleController battle)
    {
        if (!reasoner.HasReasons)
            return;
        var texts = battle.World.Texts;
        if (reasoner.FirstOrDefault(FactoryManager.Factory.HasVariant<ReasonView>) is { } id)
            FactoryManager
                .Factory.Build<ReasonView>(id, reasoner.GetReasonArguments(id) ?? Game.Core.Arguments.None, context)
                .Show(battle);
        else if (reasoner.FirstOrDefault(texts.Has) is { } term)
            battle.BattleUiController.FollowNotify(texts.Translate(term), NotifyHudType.Bad, isLimited: true);
    }

    public abstract void Show(BattleController battle);

    protected void Notify(BattleController battle, string text) =>
        battle.BattleUiController.FollowNotify(text, Tone, isLimited: true);
}

public sealed class SimpleNotificationReasonView(IArguments arguments, BattleContext context)
    : ReasonView(arguments, context)
{
    public override void Show(BattleController battle) => Notify(battle, Arguments.GetString("message"));
}

public sealed class InventoryIsFullReasonView(IArguments arguments, BattleContext context)
    : ReasonView(arguments, context)
{
    public override void Show(BattleController battle) =>
        Notify(battle, World.Current.Texts.Translate("ui_notify_inventory_is_full"));
}

public sealed class RequiredToolReasonView(IArguments arguments, BattleContext context) : ReasonView(arguments, context)
{
    public override void Show(BattleController battle)
    {
        var texts = World.Current.Texts;
        Notify(
            battle,
            Context.References.InventoryStackViews.TryGetValue(Arguments.GetString("tool"), out var tool)
                ? texts.Translate("ui_notify_required_tool", texts.Translate(tool.Name))
                : texts.Translate("ui_notify_need_to_craft_tool")
        );
    }
}

public sealed class BreakWallsNotifyReasonView(IArguments arguments, BattleContext context)
    : ReasonView(arguments, context)
{
    public override void Show(BattleController battle)
    {
        if (Context.DialogModelView.OverlayDialogsController?.CustomNotifyDialog is not { CanBeUsed: true } dialog)
            return;
        dialog.Setup("break_walls_notify_dialog");
        dialog.Show();
    }
}

public sealed class SimplesSpeechReasonView(IArguments arguments, BattleContext context)
    : ReasonView(arguments, context)
{
    const float BubbleHeight = 2;

    // Game time during which the previous bubble is visible; speech reasons are dropped meanwhile.
    [ThreadStatic]
    static (double From, double To) speaking;

    public override void Show(BattleController battle)
    {
        var now = Context.PlayClock.Now;
        if (now >= speaking.From && now < speaking.To)
            return;
        if (
            Arguments.GetObject("speaker") is not CharacterModel model
            || !battle.Characters.TryGetValue(model, out var speaker)
        )
            return;
        var duration = Arguments.GetLong("duration");
        speaking = (now, now + duration);
        var priority = Arguments.GetString("priority") switch
        {
            "low" => NotifyHudPriority.Low,
            "great" => NotifyHudPriority.Great,
            _ => NotifyHudPriority.Normal,
        };
        battle.BattleUiController.Speech(
            speaker.Transform,
            Tone,
            priority,
            Arguments.GetString("speech"),
            duration,
            BubbleHeight,
            isTermTranslate: false
        );
    }
}

sealed class ReasonViewTypes : TypeTable<ReasonView>
{
    public ReasonViewTypes()
    {
        Add<SimpleNotificationReasonView>("simple_notify");
        Add<InventoryIsFullReasonView>("inventory_is_full");
        Add<RequiredToolReasonView>("required_tool");
        Add<BreakWallsNotifyReasonView>("break_walls_notify_dialog");
        Add<SimplesSpeechReasonView>("simple_speech");
    }
}
