/*
 * Lays out the cards of one section of a shop page, with variants for a heading, a group with one
 * selected card and a banner carousel. The owner sets Description, asks CanAddPack and then calls
 * BuildPack, which leaves the making of the card to CreateCard. Variants override that method, or
 * hook into OnCardAdded to wire up each new card.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Shop.Cards;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop;

/// <summary>A row of pack cards.</summary>
public class ShopSectionController : Component
{
    int size;

    public ShopSectionViewDescription Description { get; set; } = null!;

    /// <summary>The parent of the cards.</summary>
    public SceneObject Content { get; set; } = null!;

    protected List<ShopPackController> Cards { get; } = [];

    /// <summary>
    /// With a maximum of 4 and 3 already used, a pack of size 1 fits and one of size 2 does not.
    /// BuildPack does not repeat this test.
    /// </summary>
    public bool CanAddPack(ShopPackViewDescription pack) =>
        pack.Section == Description.Id && size + pack.Size <= Description.MaxPacksSize;

    /// <summary>Returns null for a pack that has no card.</summary>
    public ShopPackController? BuildPack(GameManager manager, ShopDialogController shop, ShopPackViewDescription pack)
    {
        // The size is added only after CreateCard returns, so a card that throws takes up no room,
        // while a header pack counts although it yields no card.
        var card = CreateCard(manager, shop, pack);
        size += pack.Size;
        return card;
    }

    protected virtual ShopPackController? CreateCard(
        GameManager manager,
        ShopDialogController shop,
        ShopPackViewDescription pack
    )
    {
        var card = Content.Instantiate<ShopPackController>(pack.Template);
        try
        {
            card.Init(manager, shop, pack);
            OnCardAdded(card);
        }
        catch
        {
            // The card is not in any list yet, so nothing else would clean it up. The exception
            // then goes on to the caller.
            card.Dispose();
            card.Object.DestroyNow();
            throw;
        }
        Cards.Add(card);
        return card;
    }

    /// <summary>Called before the card joins <see cref="Cards"/>.</summary>
    protected virtual void OnCardAdded(ShopPackController card) { }
}

/// <summary>
/// Puts the pack's text into the section's own heading instead of making a card. A pack of another
/// type fails the cast.
/// </summary>
public sealed class ShopHeaderSectionController : ShopSectionController
{
    public TermText TextLocalize { get; set; } = null!;

    protected override ShopPackController? CreateCard(
        GameManager manager,
        ShopDialogController shop,
        ShopPackViewDescription pack
    )
    {
        TextLocalize.Term = ((ShopPackHeaderViewDescription)pack).HeaderText;
        return null;
    }
}

/// <summary>Keeps exactly one of its cards selected.</summary>
public sealed class ShopSelectableSectionController : ShopSectionController
{
    public ShopPackSelectableController? SelectedPack { get; private set; }

    protected override void OnCardAdded(ShopPackController card)
    {
        var selectable = (ShopPackSelectableController)card;
        selectable.OnSelected += Select;
        if (SelectedPack is null)
            Select(selectable);
    }

    void Select(ShopPackSelectableController card)
    {
        // The old card is switched off first, so selecting the same card again still leaves it
        // selected.
        SelectedPack?.SetSelectionStatus(false);
        (SelectedPack = card).SetSelectionStatus(true);
    }
}

/// <summary>A carousel that shows one banner at a time. It follows swipes, and otherwise moves back and forth by itself.</summary>
public sealed class ShopBannerSectionController : ShopSectionController, IUpdate
{
    const float SlotsPerSecond = 2.5f;

    readonly List<StateElementBase> points = [];
    /// <summary>
    /// Where the row stands, measured in banners: 1.5 is halfway between the second and the third.
    /// CurrentIndex is where it is heading.
    /// </summary>
    float position;
    float idleSeconds;
    int direction = 1;

    public SwipeControl SwipeControl { get; set; } = null!;
    public Button Button { get; set; } = null!;
    public SceneObject BannerPointsPlacer { get; set; } = null!;

    /// <summary>A page dot: state 0 marks the current banner, 1 the others.</summary>
    public Template BannerPoint { get; set; } = null!;

    public int CurrentIndex { get; private set; }

    public void Update()
    {
        if (position != CurrentIndex)
        {
            // At 2.5 slots per second a frame of 0.02 s moves the row by 0.05, and a whole slot
            // takes 0.4 s. The clamp makes the last step land exactly on CurrentIndex, which the
            // equality tests on position rely on.
            var step = SlotsPerSecond * World.Time.Delta;
            Slide(Math.Clamp(CurrentIndex, position - step, position + step));
        }
        idleSeconds += World.Time.Delta;
        if (Cards.Count < 2 || idleSeconds <= ((ShopBannerSectionViewDescription)Description).AutoScrollTime)
            return;
        // Turns round at the ends and otherwise keeps going: three banners are shown as 0, 1, 2,
        // 1, 0.
        direction =
            CurrentIndex == 0 ? 1
            : CurrentIndex == Cards.Count - 1 ? -1
            : direction;
        GoTo(CurrentIndex + direction);
    }

    protected override void OnAwake()
    {
        // Moves by one banner however long the swipe is. A negative X goes to the next one, a
        // positive X to the previous one.
        SwipeControl.Swiped += delta => GoTo(CurrentIndex - Math.Sign(delta.X));
        Button.Clicked += () =>
        {
            // Clicks are ignored while the row is still sliding.
            if (position == CurrentIndex && Cards.Count > 0)
                ((ShopPackMultiBannerController)Cards[CurrentIndex]).BannerClick();
        };
    }

    protected override void OnEnabled()
    {
        // Ends a slide that was cut short and restarts the wait for the automatic move.
        idleSeconds = 0;
        Slide(CurrentIndex);
    }

    protected override void OnCardAdded(ShopPackController card)
    {
        // The card has not joined Cards yet, so the count is its own index.
        var slot = Cards.Count;
        (card.Object.Rect.AnchorMin, card.Object.Rect.AnchorMax) = (new Vector2(slot, 0), new Vector2(slot + 1, 1));
        points.Add(BannerPoint.Create<StateElementBase>(BannerPointsPlacer));
        points[slot].State = slot == CurrentIndex ? 0 : 1;
        // A single banner shows no dots; they appear with the second.
        BannerPointsPlacer.Active = slot > 0;
    }

    void GoTo(int index)
    {
        // Reset even when the index is out of range, so a swipe past either end also postpones the
        // automatic move.
        idleSeconds = 0;
        if (index < 0 || index >= Cards.Count)
            return;
        points[CurrentIndex].State = 1;
        points[CurrentIndex = index].State = 0;
    }

    void Slide(float slot)
    {
        // At slot 2 the content starts at -2, which brings the card anchored from 2 to 3 into the
        // visible range from 0 to 1.
        position = slot;
        (Content.Rect.AnchorMin, Content.Rect.AnchorMax) = (new Vector2(-slot, 0), new Vector2(1 - slot, 1));
    }
}
