/*
 * Runs a kennel's care screen, where stacks dropped from the backpack go into the kennel's stores.
 * The dialog keeps one current tab, picked first by the "tab_id" parameter and then by the tab
 * bar, and a routine redraws it every quarter of a second. A tab's Show stores the manager, kennel
 * and controller, binds the slots and draws; Hide disposes UntilHidden, which undoes that showing.
 * A drop passes through the tab's Feed into the kennel and ends in a redraw. Redraw also brings
 * the kennel's state up to date, so it does more than paint.
 */
using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Client.Ui.Pets;
using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Incubator;

/// <summary>The kennel's care screen: one tab for the food and one for the egg.</summary>
public sealed class CompositeIncubatorDialog : InventoryDialog
{
    static readonly Wait RedrawInterval = Wait.Seconds(0.25);

    /// <summary>
    /// Null before the first ShowTab and again after closing, so the redraw routine has to allow
    /// for null.
    /// </summary>
    IncubatorTab? current;

    public override string DialogId => "composite_incubator";

    public TabBar Tabs { get; set; } = null!;

    public EggIncubatorTab EggTab { get; set; } = null!;

    public FeedIncubatorTab FeedTab { get; set; } = null!;

    protected override InventoryButtonsHandler Bind()
    {
        // Reads the field only on closing, so it hides whichever tab is open by then. Without it
        // that tab's bindings would outlast the dialog.
        UntilClosed.Add(() =>
        {
            current?.Hide();
            current = null;
        });
        ShowTab(GetParam("tab_id", "feed"));
        Tabs.Requested += ShowTab;
        UntilClosed.Add(() => Tabs.Requested -= ShowTab);
        StartRoutine(RedrawRoutine());
        // Without loot inventories double-click moves stay off, and without a main button OnSubmit
        // falls back to the selected stack.
        return CreateHandler();
    }

    /// <summary>
    /// Any id other than "egg" opens the feed tab and is written to the bar as "feed", so an
    /// unknown id cannot leave bar and content apart.
    /// </summary>
    void ShowTab(string id)
    {
        // The old tab must release its bindings first. Choosing the tab that is already open
        // therefore rebinds it once instead of binding it twice.
        current?.Hide();
        (current, Tabs.SelectedId) = id == "egg" ? (EggTab, id) : ((IncubatorTab)FeedTab, "feed");
        current.Show(Manager, RequireParam<PetWorkbench>("workbench"), InventoryUiController);
    }

    IEnumerator RedrawRoutine()
    {
        while (true)
        {
            // Waits first, because Show has already drawn the tab.
            yield return RedrawInterval;
            current?.Redraw();
        }
    }
}

/// <summary>A tab with slots that consume food for the kennel.</summary>
/// <param name="viewId">The content view with the title and the accepted "price_stack_ids".</param>
/// <param name="hintId">The content view of the help message.</param>
public abstract class IncubatorTab(string viewId, string hintId) : Component
{
    public SceneObject Root { get; set; } = null!;

    public CustomText TitleLabel { get; set; } = null!;

    public Button HintButton { get; set; } = null!;

    /// <summary>Each shows one kind of food and accepts all of them.</summary>
    public List<AnimatedStackDropController> FoodSlots { get; set; } = [];

    /// <summary>Released when the tab is hidden.</summary>
    protected Cleanup UntilHidden { get; } = new();

    protected GameManager Manager { get; private set; } = null!;

    protected Player Player => Manager.Player!;

    protected PetWorkbench Kennel { get; private set; } = null!;

    protected InventoryUiController Ui { get; private set; } = null!;

    protected DataNode Settings => Manager.References.ContentViews[viewId].ParamsNode;

    /// <summary>
    /// Has to run before Redraw or a drop, since Manager, Kennel and Ui are null until then.
    /// </summary>
    public void Show(GameManager manager, PetWorkbench kennel, InventoryUiController ui)
    {
        (Manager, Kennel, Ui) = (manager, kennel, ui);
        Root.Active = true;
        UntilHidden.Add(() => Root.Active = false);
        TitleLabel.Text = Translate(manager.References.ContentViews[viewId].Name);
        UntilHidden.OnClick(HintButton, ShowHint);
        var foods = Settings.GetStringList("price_stack_ids");
        foreach (var (index, slot) in FoodSlots.Index())
        {
            // With three slots and two foods, slots 0 and 1 show one food each and slot 2 is
            // switched off. With more foods than slots, the surplus is not pictured but can still
            // be dropped, as Init gets the whole list.
            slot.Object.Active = index < foods.Count;
            if (index >= foods.Count)
                continue;
            slot.ShowItem(foods[index]);
            UntilHidden.Add(slot).Init(ui, foods);
            slot.OnDropRefused += _ => Refuse(Settings.GetString("refusal_message"));
            slot.OnDropStack += cell =>
            {
                // Feeding comes before the redraw below, so that the timers already count the new
                // food.
                Feed(cell);
                manager.PlaySound(UiSounds.TakeLoot);
                slot.PlayTaken();
                Redraw();
            };
        }
        // Subclasses bind their own slots here, ahead of the first Redraw, which writes to them.
        OnShow();
        Redraw();
    }

    public void Hide() => UntilHidden.Dispose();

    public abstract void Redraw();

    /// <summary>Moves the whole stack of a backpack cell into a food store.</summary>
    protected abstract void Feed(IInventoryCell source);

    protected virtual void OnShow() { }

    /// <summary>
    /// The source must hold a stack. It is cleared only if the target accepted the stack, so
    /// refused food stays in the backpack; the IsEmpty test skips the clearing when the add has
    /// already emptied the cell.
    /// </summary>
    protected static void Move(IInventoryCell source, IInventories target)
    {
        if (target.Add(source.Stack!).Result && !source.IsEmpty)
            source.Clear();
    }

    protected string Translate(string term) => Manager.World.Texts.Translate(term);

    protected void Refuse(string term)
    {
        Manager.PlaySound(UiSounds.Refused);
        Ui.Container.Frame.Notice.Show(Translate(term));
    }

    void ShowHint() => Manager.ShowMessage(hintId);
}

public sealed class FeedIncubatorTab() : IncubatorTab("feeding_dialog", "incubator_feed_message_box")
{
    public FoodTimer Timer { get; set; } = null!;

    /// <summary>Shown while there is food in store.</summary>
    public SceneObject FoodIcon { get; set; } = null!;

    public override void Redraw()
    {
        // Updated before the timer and Working are read, or both would lag behind by one redraw.
        Kennel.Update(Player);
        Timer.Redraw(Player, "feeding_dialog");
        FoodIcon.Active = Kennel.Working;
    }

    protected override void Feed(IInventoryCell source)
    {
        Move(source, Kennel.InputInventories);
        Kennel.Feed(Player);
        if (!Kennel.IsEmpty())
            Manager.PlaySound("sounds_puppy_voice2");
    }
}
