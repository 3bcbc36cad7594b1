/*
 * Keeps shared sound ids as compile-time constants, so callers such as the tab bar's click handler
 * need no string literals.
 */
namespace Emberhold.Client.Common.Kit;

/// <summary>Ids of the sounds that several screens play.</summary>
public static class UiSounds
{
    public const string Click = "sounds_interface_main_click";
    public const string Window = "sounds_interfce_dialog_window";
    public const string Refused = "sounds_interface_refused";
    public const string Coin = "sounds_other_coin";
    public const string TakeLoot = "sounds_other_take_loot";
}
