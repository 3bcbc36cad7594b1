namespace Emberhold.Game.Net.Social;

/// <summary>Prompts shown when the sign-in is linked to other progress. Dismissing one means no.</summary>
public interface ISocialDialogs
{
    Task<bool> AskToLoadProgress();

    /// <summary>Second confirmation, because the current progress will be replaced.</summary>
    Task<bool> ConfirmRestore(string playerName, string uid);
}
