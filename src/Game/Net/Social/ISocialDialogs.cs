namespace Emberhold.Game.Net.Social;

/// <summary>What the player is asked when his sign-in has progress of its own. Left without an answer means no.</summary>
public interface ISocialDialogs
{
    Task<bool> AskToLoadProgress();

    /// <summary>The present progress gives way: nobody says yes to this by mistake.</summary>
    Task<bool> ConfirmRestore(string playerName, string uid);
}
