/*
 * Adds a card with unassigned references to a test game and checks what AddWithPlaceholders fills
 * in: button and text placeholders show the name of their property, and a nested component is
 * filled in the same way.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.Ui;

public sealed class FillerTests : IDisposable
{
    readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    sealed class Card : Component
    {
        public Button Buy { get; set; } = null!;

        public StateGroup Rarity { get; set; } = null!;

        public Price Price { get; set; } = null!;

        public CustomText Designed { get; set; } = null!;

        public Image? Glow { get; set; }
    }

    public sealed class Price : Component
    {
        public CustomText Amount { get; set; } = null!;
    }

    [Fact]
    public void UnassignedReferencesGetPlaceholders()
    {
        var designed = new CustomText();
        // Only Designed is assigned, so it must come back as the same object, while the nullable
        // Glow must stay null.
        var card = game.AddWithPlaceholders(new Card { Designed = designed });
        Assert.Same(designed, card.Designed);
        Assert.Null(card.Glow);
        Assert.Equal(nameof(Card.Buy), card.Buy.Object.GetComponentInChildren<Label>()!.Text);
        Assert.Equal(nameof(Price.Amount), card.Price.Amount.Text);
        // No states were set up, yet the placeholder group must accept an index such as 4.
        card.Rarity.State = 4;
        Assert.Equal(4, card.Rarity.State);
    }
}
