using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model;

/// <summary>Owns and saves the local player.</summary>
public sealed class PlayersManager : IPlayerSaveManager
{
    /// <summary>Null until the game has loaded.</summary>
    public Player? Self { get; private set; }

    public string Uid => Self?.Uid ?? "";

    /// <summary>Builds the player from a save, replacing the previous one.</summary>
    /// <param name="created">Called before the player gets the rewards that are due, so that they can be tracked.</param>
    public void Init(EntityContext context, DataNode saved, string applicationVersion, Action? created = null)
    {
        Self?.Dispose();
        Self = null;
        var player = new Player("0", context, saved);
        player.Init();
        player.SetApplicationVersion(applicationVersion);
        player.Versions.Activated += version => GameRoot.Current.AnalyticsManager?.TrackVersion(version);
        Self = player;
        created?.Invoke();
        context.References.Rewards["reset_player_character"].Award(player.Character, Arguments.None);
        GiveGifts(player);
        FixQuests(player);
    }

    /// <summary>Offers the player every active version.</summary>
    public void OfferVersions()
    {
        foreach (var version in Self!.References.Versions.Values)
            if (version.Active)
                Self.Versions.Offer(Self, version);
    }

    public void OnUpdate() => Self?.UpdateTime();

    public void Serialize(ISerializeWriter writer) => Self?.Serialize(writer);

    /// <summary>A completion reward that throws is logged and retried on the next launch.</summary>
    static void FixQuests(Player player)
    {
        foreach (var quest in player.Quests.Values)
            try
            {
                quest.TryFixCompleted(player);
            }
            catch (Exception exception)
            {
                AnalyticsService.TrackExceptionWithLog(exception, $"The quest '{quest.Id}' could not be completed");
            }
    }

    /// <summary>A gift that throws is logged and retried on the next launch.</summary>
    static void GiveGifts(Player player)
    {
        foreach (var gift in player.References.Gifts.Values)
            try
            {
                if (player.Gifts.Check(player, gift))
                    player.Gifts.Make(player, gift);
            }
            catch (Exception exception)
            {
                AnalyticsService.TrackExceptionWithLog(exception, $"The gift '{gift.Id}' could not be given");
            }
    }
}
