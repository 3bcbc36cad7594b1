using Emberhold.Game.Model.Entities.Events;
using Xunit;

namespace Emberhold.Game.Tests.Model;

public class GameEventBusTests
{
    readonly GameEventBus bus = new();
    readonly List<string> log = [];

    [Fact]
    public void SubscriptionChangesDuringPublishApplyToTheNextEvent()
    {
        bus.Publish(new CraftEvent("unheard"));
        bus.Subscribe<CraftEvent>(First);
        bus.Subscribe<CraftEvent>(Second);
        bus.Subscribe<UseItemEvent>(used => log.Add($"used {used.ItemId}"));

        bus.Publish(new CraftEvent("axe"));
        Assert.Equal(["first axe", "used axe", "second axe"], log);
        log.Clear();
        bus.Publish(new CraftEvent("bow"));
        Assert.Equal(["first bow", "used bow", "third bow"], log);

        void First(CraftEvent craft)
        {
            log.Add($"first {craft.RecipeId}");
            bus.Publish(new UseItemEvent(craft.RecipeId));
            bus.Unsubscribe<CraftEvent>(Second);
            bus.Unsubscribe<CraftEvent>(Third);
            bus.Subscribe<CraftEvent>(Third);
        }
    }

    void Second(CraftEvent craft) => log.Add($"second {craft.RecipeId}");

    void Third(CraftEvent craft) => log.Add($"third {craft.RecipeId}");
}
