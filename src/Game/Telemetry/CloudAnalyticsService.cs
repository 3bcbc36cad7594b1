/*
 * Writes analytics events as single lines of the form "event name field=value ..." to the
 * analytics log channel. The public methods fix the event name, the field names and their order,
 * and pass them, some through a small shared helper, to Send, which formats the values and escapes
 * them. The class holds no state of its own, and callers reach it through CloudServicesAdapter.
 * Names of events and fields act as the contract with whatever reads the log, so renaming one
 * changes the output format.
 */
using System.Text;
using System.Text.Json;
using Emberhold.Framework.Diagnostics;

namespace Emberhold.Game.Telemetry;

/// <summary>Trigger of a platform sign-in attempt.</summary>
public enum AuthAttemptSource
{
    /// <summary>
    /// Being first, this is the zero value that an unset variable holds. AuthGpgsInitAttempt also
    /// reports members missing from its switch as "unknown", so a new member needs a case there.
    /// </summary>
    Unknown,
    OnAppOpen,
    ManualLogin,
}

/// <summary>Outcome of recovering progress from another device.</summary>
public enum AuthRecoveryMethod
{
    /// <summary>
    /// Also the zero value, and the fallback text of the switch in AuthRecoveryResult, which needs
    /// a case for each new member.
    /// </summary>
    Unknown,
    ServerRecovered,
    UserDeclined,
}

/// <summary>
/// Analytics event catalogue. An event is a name and ordered fields, usually starting with "action", written as one log
/// line. Thread-safe.
/// </summary>
public sealed class CloudAnalyticsService
{
    /// <summary>
    /// Counted in UTF-16 characters before escaping, so a quoted text can take up more than this in
    /// the log.
    /// </summary>
    const int MaxTextLength = 100;

    /// <summary>
    /// Writes its own line and does not go through Send. Only the value is escaped, so the key must
    /// be a plain name without spaces or "=". The value must not be null, because Escape enumerates
    /// its characters.
    /// </summary>
    public void SetUserProperty(string key, string value) =>
        Log.Info($"user_property {key}={Escape(value)}", LogChannel.Analytics);

    // Shop.

    public void IapInitFailed(string reason) => Send("shop", ("action", "iap_init_failed"), ("reason", reason));

    /// <summary>Reports a failed purchase.</summary>
    /// <param name="action">The step that failed.</param>
    public void PurchaseFailure(
        string action,
        string? productId,
        string? transactionId,
        string? reason,
        string? message
    ) =>
        Send(
            "shop",
            ("action", action),
            ("item_id", productId),
            ("transaction_id", transactionId),
            ("reason", reason),
            ("message", Truncate(message))
        );

    /// <summary>
    /// Uses the same item_id and transaction_id fields as PurchaseFailure, so a failure and a later
    /// use of one transaction can be matched in the log.
    /// </summary>
    public void UseTransaction(string productId, string orderId, long time) =>
        Send(
            "shop",
            ("action", "use_transaction"),
            ("item_id", productId),
            ("transaction_id", orderId),
            ("time", time)
        );

    public void GrantOffer(string offerId) => Send("shop", ("action", "offer_grant"), ("item_id", offerId));

    public void ClaimOffer(string offerId) => Send("shop", ("action", "offer_claim"), ("item_id", offerId));

    // Boot.

    public void InitTrack(string action, params ReadOnlySpan<(string Name, object? Value)> fields) =>
        Send("init", [("action", action), .. fields]);

    /// <summary>Sends a performance event. The fields must include "action".</summary>
    public void PerfTrack(params ReadOnlySpan<(string Name, object? Value)> fields)
    {
        // A read-only span cannot be written to, so the fields are copied and the caller's values
        // stay as they were.
        var shortened = fields.ToArray();
        // The ref variable makes the assignment change the array element itself. Only strings are
        // shortened; numbers, booleans and nulls pass unchanged.
        foreach (ref var field in shortened.AsSpan())
            if (field.Value is string text)
                field.Value = Truncate(text);
        Send("perf", shortened);
    }

    // Ads and currency. Most of these events have no "action" field.

    public void AdLoad(string actionId) => Send("ads", ("action", "ad_load"), ("ad_unit_name", actionId));

    public void AdImpression(string actionId) => Send("ad_impression", ("ad_unit_name", actionId));

    public void EarnVirtualCurrency(string currency, long value) =>
        Send("earn_virtual_currency", ("virtual_currency_name", currency), ("value", value));

    public void SpendVirtualCurrency(string itemName, string currency, long value) =>
        Send("spend_virtual_currency", ("item_name", itemName), ("virtual_currency_name", currency), ("value", value));

    /// <summary>
    /// The map supplies every field, in its enumeration order, and null gives an event without
    /// fields.
    /// </summary>
    public void TutorialBegin(IReadOnlyDictionary<string, string>? fields) => SendMap("tutorial_begin", fields);

    public void TutorialComplete(IReadOnlyDictionary<string, string>? fields) => SendMap("tutorial_complete", fields);

    public void LevelUp(int level) => Send("level_up", ("level", level));

    // Network.

    public void Ping(double ping, double loss) => Send("network", ("action", "ping"), ("ping", ping), ("loss", loss));

    /// <summary>
    /// The last argument is written as the "mid" field.
    /// </summary>
    public void Disconnect(string reason, string phase, string messageId) =>
        Send("network", ("action", "disconnect"), ("reason", reason), ("phase", phase), ("mid", messageId));

    // Player.

    public void CharacterDied(string location, string cause) =>
        Send("character", ("action", "death"), ("location", location), ("death_cause", cause));

    public void CustomizationUse(string gender) => Send("character", ("action", "customization"), ("gender", gender));

    public void SetName(string name) => Send("character", ("action", "set_name"), ("name", name));

    public void CombatKill(
        string killerType,
        string? killerAvatar,
        string? weaponId,
        string? enemyType,
        string? locationType,
        string? locationId
    )
    {
        // These fields are written even when null, in which case the value after "=" is empty. The
        // two added below are left out instead, so a reader must not expect a fixed number of
        // fields.
        var fields = new List<(string, object?)>
        {
            ("action", "kill"),
            ("killer_type", killerType),
            ("killer_avatar", killerAvatar),
            ("enemy_type", enemyType),
            ("location_id", locationId),
        };
        // A kill without a weapon has no weapon_id at all, which keeps it apart from a field with
        // an empty value.
        if (!string.IsNullOrEmpty(weaponId))
            fields.Add(("weapon_id", weaponId));
        if (!string.IsNullOrEmpty(locationType))
            fields.Add(("location_type", locationType));
        Send("combat", [.. fields]);
    }

    // Building, crafting and pets.

    public void CollectionFinalize(string id) => Send("builder", ("action", "collection_finalize"), ("id", id));

    /// <summary>
    /// Placing, upgrading and removing share LogBuilder, so the three lines differ only in their
    /// action and can be compared field by field.
    /// </summary>
    public void BuilderPlace(string id, string category, int tier, string location) =>
        LogBuilder("place", id, category, tier, location);

    public void BuilderUpgrade(string id, string category, int tier, string location) =>
        LogBuilder("upgrade", id, category, tier, location);

    public void BuilderRemove(string id, string category, int tier, string location) =>
        LogBuilder("remove", id, category, tier, location);

    public void CraftItem(string recipeId) => Send("craft", ("id", recipeId));

    /// <summary>
    /// A perks text that contains spaces, "=" or quotes is written as one quoted value, so it still
    /// counts as a single field.
    /// </summary>
    public void PetsTrack(string action, int rank, string perks) =>
        Send("pet", ("action", action), ("rank", rank), ("perks", perks));

    // Locations and travel.

    public void LocationEnter(string location) => Send("map", ("action", "location_enter"), ("location", location));

    /// <summary>Reports leaving a location.</summary>
    /// <param name="sample">Frame statistics of the visit.</param>
    public void LocationLeave(string location, string reason, string sample) =>
        Send("map", ("action", "location_leave"), ("location", location), ("reason", reason), ("perf_dist", sample));

    /// <summary>Reports leaving a location.</summary>
    /// <param name="skipReason">The reason for missing frame statistics.</param>
    public void LocationLeaveWithoutSample(string location, string reason, string skipReason) =>
        Send(
            "map",
            ("action", "location_leave"),
            ("location", location),
            ("reason", reason),
            ("perf_dist_skip", skipReason)
        );

    public void GlobalMapChangeLocation(string location, int moveType, int energyBefore, int energyCost) =>
        Send(
            "map",
            ("action", "location_change"),
            ("location", location),
            ("move_type", moveType),
            ("energy_before", energyBefore),
            ("energy_cost", energyCost)
        );

    public void GlobalMapSpeedUpMovement(string location, int energy) =>
        Send("map", ("action", "speed_up"), ("location", location), ("energy", energy));

    /// <summary>
    /// A null locationId keeps its place in the line as "location_id=".
    /// </summary>
    public void SceneLoad(string sceneId, string? locationId, long durationMs, long engineAliveMs) =>
        Send(
            "map",
            ("action", "scene_load"),
            ("scene_id", sceneId),
            ("location_id", locationId),
            ("duration_ms", durationMs),
            ("engine_alive_ms", engineAliveMs)
        );

    public void LocationEvent(string action, string location) =>
        Send("location", ("action", action), ("location", location));

    /// <summary>
    /// Shares the "inventory" event with InventoryFullLoot. The action tells them apart, and the
    /// fields between it and location_id differ.
    /// </summary>
    public void InventoryFullPickup(string stackType, string itemId, string locationId) =>
        Send(
            "inventory",
            ("action", "full_pickup"),
            ("stack_type", stackType),
            ("attempted_item_id", itemId),
            ("location_id", locationId)
        );

    public void InventoryFullLoot(string lootSource, int blockedItems, string locationId) =>
        Send(
            "inventory",
            ("action", "full_loot"),
            ("loot_source", lootSource),
            ("blocked_items_count", blockedItems),
            ("location_id", locationId)
        );

    // Quests and supplies.

    public void TakeQuestTrack(string questId) => QuestEvent("take", questId);

    public void CompleteQuestTrack(string questId) => QuestEvent("complete", questId);

    /// <summary>
    /// Take and complete go through here, and callers can pass further actions directly. The action
    /// text is not checked against a list.
    /// </summary>
    public void QuestEvent(string action, string questId) => Send("quest", ("action", action), ("id", questId));

    /// <summary>
    /// The claim, due and show variants pass their arguments on in the same order. The last three
    /// are all integers, so the compiler would not notice if two were swapped.
    /// </summary>
    public void DailyRewardClaim(string? source, string? calendarId, int day, int cycle, int days) =>
        DailyRewardEvent("claim", source, calendarId, day, cycle, days);

    public void DailyRewardDue(string? source, string? calendarId, int day, int cycle, int days) =>
        DailyRewardEvent("due", source, calendarId, day, cycle, days);

    public void DailyRewardShow(string? source, string? calendarId, int day, int cycle, int days) =>
        DailyRewardEvent("show", source, calendarId, day, cycle, days);

    // Accounts and sessions.

    public void AuthGpgsInitAttempt(AuthAttemptSource source, string servicesAvailable) =>
        Send(
            "auth",
            ("action", "gpgs_init_attempt"),
            (
                "attempt_source",
                source switch
                {
                    AuthAttemptSource.OnAppOpen => "on_app_open",
                    AuthAttemptSource.ManualLogin => "manual_login",
                    _ => "unknown",
                }
            ),
            ("gms_available", servicesAvailable)
        );

    public void AuthGpgsInitResult(bool success, string? failureReason, long elapsedMs) =>
        Send(
            "auth",
            ("action", "gpgs_init_result"),
            ("success", success),
            ("failure_reason", failureReason),
            ("elapsed_ms", elapsedMs)
        );

    /// <summary>
    /// Writes sub_hash in full, unlike the client log line of AnalyticsManager, which has only its
    /// length.
    /// </summary>
    public void AuthIdtokenRetrieveResult(
        bool success,
        string? source,
        long elapsedMs,
        string? errorReason,
        string? subHash
    ) =>
        Send(
            "auth",
            ("action", "idtoken_retrieve_result"),
            ("success", success),
            ("source", source),
            ("elapsed_ms", elapsedMs),
            ("error_reason", errorReason),
            ("sub_hash", subHash)
        );

    /// <summary>
    /// The matched flag and the method are logged as given, with no check that they agree.
    /// </summary>
    public void AuthRecoveryResult(bool matched, AuthRecoveryMethod method, long elapsedMs, string? subHash) =>
        Send(
            "auth",
            ("action", "recovery_result"),
            ("matched", matched),
            (
                "recovery_method",
                method switch
                {
                    AuthRecoveryMethod.ServerRecovered => "server_recovered",
                    AuthRecoveryMethod.UserDeclined => "user_declined",
                    _ => "unknown",
                }
            ),
            ("elapsed_ms", elapsedMs),
            ("sub_hash", subHash)
        );

    public void AuthFallbackUserIdGenerated(string? trigger) =>
        Send("auth", ("action", "fallback_user_id_generated"), ("trigger", trigger));

    public void AuthGmsAvailability(string available, string status) =>
        Send("auth", ("action", "gms_availability"), ("gms_available", available), ("play_services_status", status));

    public void SessionEnd(SessionEndPayload end)
    {
        var fields = new List<(string, object?)>
        {
            ("action", "end"),
            ("reason", end.Reason),
            ("duration_ms", end.DurationMs),
            ("unconfirmed_saves_at_end", end.UnconfirmedSavesAtEnd),
        };
        // A negative idle time means that there is none to report. Zero is a real measurement and
        // is written, so 0 gives "idle_ms_before_quit=0" while -1 gives no field.
        if (end.IdleMsBeforeQuit >= 0)
            fields.Add(("idle_ms_before_quit", end.IdleMsBeforeQuit));
        if (end.IdleSubtype != "")
            fields.Add(("idle_subtype", end.IdleSubtype));
        Send("session", [.. fields]);
    }

    void LogBuilder(string action, string id, string category, int tier, string location) =>
        Send("builder", ("action", action), ("id", id), ("category", category), ("tier", tier), ("location", location));

    /// <summary>
    /// The names change on the way out: day becomes calendar_day and days becomes total_days.
    /// </summary>
    void DailyRewardEvent(string action, string? source, string? calendarId, int day, int cycle, int days) =>
        Send(
            "daily_reward",
            ("action", action),
            ("source", source),
            ("calendar_id", calendarId),
            ("calendar_day", day),
            ("cycle", cycle),
            ("total_days", days)
        );

    /// <summary>
    /// The minimum keeps the range valid for short texts: 40 characters are returned whole, 130 are
    /// cut to the first 100. Without it a text shorter than the limit would throw. Null stays null
    /// and is logged as an empty value.
    /// </summary>
    static string? Truncate(string? text) => text?[..Math.Min(text.Length, MaxTextLength)];

    /// <summary>
    /// The values are cast to object so that the pairs fit the field type of Send. Keys become
    /// field names and are not escaped, so they must be plain names.
    /// </summary>
    static void SendMap(string name, IReadOnlyDictionary<string, string>? fields) =>
        Send(
            name,
            [.. (fields ?? new Dictionary<string, string>()).Select(field => (field.Key, (object?)field.Value))]
        );

    /// <summary>
    /// With name "level_up" and a field level of 7 the line is "event level_up level=7". Neither
    /// the event name nor the field names are escaped, only the values.
    /// </summary>
    static void Send(string name, params ReadOnlySpan<(string Name, object? Value)> fields)
    {
        var line = new StringBuilder("event ").Append(name);
        // Booleans are handled apart because interpolation would give "True" and "False".
        // Everything else becomes text first, with null as an empty string, and is then escaped: a
        // reason of no ads is written as reason="no ads", so the space does not look like the
        // start of another field.
        foreach (var (field, value) in fields)
            line.Append(' ')
                .Append(field)
                .Append('=')
                .Append(
                    value is bool flag
                        ? flag
                            ? "true"
                            : "false"
                        : Escape($"{value}")
                );
        // The line is built in a local builder and logged with one call, so events sent from
        // several threads cannot mix their fields.
        Log.Info(line.ToString(), LogChannel.Analytics);
    }

    /// <summary>Quotes untrusted text so that it cannot inject a field or a line.</summary>
    static string Escape(string text) =>
        text.Any(character => char.IsWhiteSpace(character) || char.IsControl(character) || character is '=' or '"')
            ? JsonSerializer.Serialize(text)
            : text;
}
