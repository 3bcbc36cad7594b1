/*
 * Gives checkers one way to tell the player why an action was refused. The extension methods pack
 * a refusal into a reason id, a priority and arguments, and pass it to the reasoner. Those that
 * build arguments do nothing for the empty reasoner.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Checkers;

/// <summary>The refusal reasons that checkers add. The lowest priority number is the one shown.</summary>
public static class Reasons
{
    public const string SimpleNotify = "simple_notify";
    public const string SimpleSpeech = "simple_speech";
    public const string RequiredTool = "required_tool";
    public const string InventoryIsFull = "inventory_is_full";
    public const string BreakWallsNotifyDialog = "break_walls_notify_dialog";

    /// <summary>
    /// If a full inventory (100) and a speech (1000) are both added, the full inventory is shown,
    /// as the lower number wins.
    /// </summary>
    public const int HighPriority = 1;
    public const int NormalPriority = 100;
    public const int LowPriority = 1000;

    const long SpeechSeconds = 3;

    // The HUD checks every frame with the empty reasoner, so these return before they allocate.
    public static void AddNotification(this IReasoner reasoner, string term, int priority = NormalPriority)
    {
        // The test also spares the translation, which is part of building the arguments.
        if (reasoner is not EmptyReasoner)
            reasoner.AddReason(
                priority,
                SimpleNotify,
                new Arguments { ["message"] = World.Current.Texts.Translate(term), ["type"] = "bad" }
            );
    }

    public static void AddSpeech(
        this IReasoner reasoner,
        string term,
        ILocationObject? speaker,
        string type = "neutral"
    )
    {
        // Low priority lets a notification or a more specific reason from the same check win over
        // the speech.
        if (reasoner is not EmptyReasoner)
            reasoner.AddReason(
                LowPriority,
                SimpleSpeech,
                new Arguments
                {
                    ["speech"] = World.Current.Texts.Translate(term),
                    ["type"] = type,
                    ["duration"] = SpeechSeconds,
                    ["speaker"] = speaker,
                }
            );
    }

    public static void AddRequiredTool(this IReasoner reasoner, string? toolId)
    {
        if (reasoner is not EmptyReasoner)
            reasoner.AddReason(LowPriority, RequiredTool, new Arguments { ["tool"] = toolId });
    }

    /// <summary>Returns <paramref name="hasRoom"/>, adding the "inventory is full" reason if it is false.</summary>
    public static bool RequireRoom(this IReasoner reasoner, bool hasRoom)
    {
        // Needs no test for the empty reasoner, because no arguments are built for this reason.
        if (!hasRoom)
            reasoner.AddReason(NormalPriority, InventoryIsFull);
        return hasRoom;
    }
}
