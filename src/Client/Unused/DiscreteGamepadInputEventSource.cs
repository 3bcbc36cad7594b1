/*
 * Fills an input source with a fixed table of bindings, all made once in the constructor. Each row
 * joins a polling mode, an input name and a tip to the press and release events of the input
 * context. Those events are read from the context at construction, so it must already hold them.
 */
using Emberhold.Client.Common.Controls;

namespace Emberhold.Client.Unused;

/// <summary>Bindings for play without a pointer, keyed by input name. HUD buttons find no key tips in it.</summary>
public sealed class DiscreteGamepadInputEventSource : AbstractInputEventsSource
{
    public DiscreteGamepadInputEventSource(InputContext c, InputMap map)
        : base(c, map)
    {
        RequiredAlternativeInterfaceNavigation = true;
        Add(Polling.Never, "Fire", "Space", c.FireButtonDown, c.FireButtonUp);
        Add(Polling.InPlay, "Use", "E", c.UseButtonDown, c.UseButtonUp);
        Add(Polling.InPlay, "Sneak", "Ctrl", c.RightPerkButtonDown, c.RightPerkButtonUp);
        Add(Polling.InPlay, "Inventory", "Tab", c.InventoryButtonDown, c.InventoryButtonUp);
        Add(Polling.InPlay, "Auto", "P", c.LeftPerkButtonDown, c.LeftPerkButtonUp);
        Add(Polling.InPlay, "Recipes", "V", c.RecipesButtonDown, c.RecipesButtonUp);
        Add(Polling.InPlay, "Shop", "Z", c.ShopButtonDown, c.ShopButtonUp);
        Add(Polling.InPlay, "Builder", "B", c.BuilderButtonDown, c.BuilderButtonUp);
        // A null press event leaves the row with its release event alone. The tip "Tab" also
        // appears on "Inventory", but the two rows differ in input name and polling mode.
        Add(Polling.Always, "Tabulate", "Tab", null, c.TabulateButtonClick);
        Add(Polling.Always, "Delete", "Del", null, c.DeleteButtonClick);
        Add(Polling.Always, "QuickSlot", "Q", c.QuickSlotButtonDown, c.QuickSlotButtonUp);
        Add(Polling.Always, InputMap.Submit, "F", c.SubmitButtonDown, c.SubmitButtonUp);
        Add(Polling.Always, InputMap.Cancel, "Back", null, c.Cancel);
        Add(Polling.Always, "Split", "S", null, c.SplitButtonClick);
    }

    /// <summary>
    /// Passes the input name to Bind twice, so a row cannot give the two arguments different
    /// values.
    /// </summary>
    void Add(
        Polling polling,
        string input,
        string tip,
        KeyboardUiButtonEventSource? down,
        KeyboardUiButtonEventSource up
    ) => Bind(polling, input, tip, input, down, up);
}
