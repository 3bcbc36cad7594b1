/*
 * Fills the table of default bindings once, in the constructor, and leaves the polling to its base
 * class. InputController creates it on awake if no other source is set, then updates it each frame
 * after InputMap.Update and before its own attack check. Each binding joins a button id, a key
 * tip, an input name and the InputContext sources for press and release. The name must exist in
 * InputMap, whose dictionary lookup throws on an unknown one. The tip is separate text, so a key
 * changed in InputMap needs its tip changed here.
 */
namespace Emberhold.Client.Common.Controls;

/// <summary>The default bindings, keyed by HUD button id so that each button finds its key and key tip.</summary>
public sealed class KeyboardMouseInputEventsSource : AbstractInputEventsSource
{
    public KeyboardMouseInputEventsSource(InputContext c, InputMap map)
        : base(c, map)
    {
        // InputController raises the sources of the attack button.
        Bind(Polling.Never, "attack_button", "Space", "Fire", c.FireButtonDown, c.FireButtonUp);

        Bind(Polling.InPlay, "use_button", "E", "Use", c.UseButtonDown, c.UseButtonUp);
        Bind(
            Polling.InPlay,
            "right_perk_button",
            "Ctrl",
            "Sneak",
            c.RightPerkButtonDown,
            c.RightPerkButtonUp,
            "sneak_button"
        );
        // Tab also drives tabulate_button below, which is not limited to play.
        Bind(Polling.InPlay, "inventory_button", "Tab", "Inventory", c.InventoryButtonDown, c.InventoryButtonUp);
        Bind(Polling.InPlay, "left_perk_button", "P", "Auto", c.LeftPerkButtonDown, c.LeftPerkButtonUp, "auto_button");
        Bind(Polling.InPlay, "recipes_button", "V", "Recipes", c.RecipesButtonDown, c.RecipesButtonUp);
        Bind(Polling.InPlay, "shop_button", "Z", "Shop", c.ShopButtonDown, c.ShopButtonUp);
        Bind(Polling.InPlay, "builder_button", "B", "Builder", c.BuilderButtonDown, c.BuilderButtonUp);
        Bind(
            Polling.Always,
            "second_quick_button",
            "T",
            "SecondQuickSlot",
            c.SecondQuickSlotButtonDown,
            c.SecondQuickSlotButtonUp
        );
        // Shares R with "Spell 1", as "SecondQuickSlot" shares T with "Spell 2"; moving one of
        // these keys in InputMap does not move the other.
        Bind(Polling.InPlay, "crossbow_button", "R", "Crossbow", c.CrossbowButtonDown, c.CrossbowButtonUp);

        // The null leaves out the press, so only the second edge has a source.
        Bind(Polling.Always, "tabulate_button", "Tab", "Tabulate", null, c.TabulateButtonClick);
        Bind(Polling.Always, "delete_button", "Del", "Delete", null, c.DeleteButtonClick);
        Bind(Polling.Always, "quick_button", "Q", "QuickSlot", c.QuickSlotButtonDown, c.QuickSlotButtonUp);
        // InputMap also accepts Enter, keypad Enter, Space and the south pad button. An F pressed
        // in play stays ignored until it is pressed again, so holding it cannot submit in a window
        // that opens meanwhile.
        Bind(Polling.Always, "submit_button", "F", InputMap.Submit, c.SubmitButtonDown, c.SubmitButtonUp);
        Bind(Polling.Always, "cancel_button", "Back", InputMap.Cancel, null, c.Cancel);
        Bind(Polling.Always, "split_button", "S", "Split", null, c.SplitButtonClick);
        Bind(Polling.Always, "map_chat_button", "C", "Chat", c.ChatButtonDown, c.ChatButtonUp);
        // Second binding of "Fire"; it has its own sources, so its listeners are separate from
        // those of attack_button.
        Bind(Polling.Always, "sync_attack_button", "Space", "Fire", c.SyncFireButtonDown, c.SyncFireButtonUp);
        Bind(Polling.Always, "sync_use_button", "E", "Use", c.SyncUseButtonDown, c.SyncUseButtonUp);
        Bind(
            Polling.Always,
            "sync_spell_button_1",
            "R",
            "Spell 1",
            c.SyncFirstSpellButtonDown,
            c.SyncFirstSpellButtonUp
        );
        Bind(
            Polling.Always,
            "sync_spell_button_2",
            "T",
            "Spell 2",
            c.SyncSecondSpellButtonDown,
            c.SyncSecondSpellButtonUp
        );
        Bind(
            Polling.Always,
            "sync_spell_button_3",
            "Y",
            "Spell 3",
            c.SyncThirdSpellButtonDown,
            c.SyncThirdSpellButtonUp
        );
        Bind(Polling.Always, "transport_steer_left", "A", "Left", c.LeftSteerButtonDown, c.LeftSteerButtonUp);
        Bind(Polling.Always, "transport_steer_right", "D", "Right", c.RightSteerButtonDown, c.RightSteerButtonUp);
        Bind(Polling.Always, "transport_gas", "W", "Forward", c.GasButtonDown, c.GasButtonUp);
        // S also serves "Split", so one press can reach both bindings.
        Bind(Polling.Always, "transport_break", "S", "Break", c.BreakButtonDown, c.BreakButtonUp);
        Bind(Polling.Always, "speed_limit", "Ctrl", "Sneak", c.SpeedLimitButtonDown, c.SpeedLimitButtonUp);
    }
}
