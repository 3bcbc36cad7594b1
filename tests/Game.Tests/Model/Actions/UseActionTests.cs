using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Checkers;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actions;

public sealed class UseActionTests() : ActionFixture(StaticData)
{
    const string StaticData = """
        {
            "rewards": {"take_bow": {"type": "entity_durability_inventory_stack", "stack": "bow", "durability": 5} },
            "actions": {
                "buy_rope": {"requirement": {}, "price": {"type": "inventory_stacks", "stacks": {"wood": 2} },
                    "reward": {"type": "limited_inventory_stack", "stack": "rope", "amount": 1} },
                "use_cleanliness": {"requirement": {}, "price": {"type": "inventory_stacks", "stacks": {"wood": 2} }, "reward": {} }
            },
            "builder_furnitures": {"heap": {"type": "junk", "size_x": 1, "size_z": 1, "foundament_checker": {"type": "any"},
                "remove_reward": {"type": "limited_inventory_stack", "stack": "wood", "amount": 3} } },
            "location_objects": {"gun": {"type": "lying"} }
        }
        """;

    const string BuyRope = """{"type": "action_stacks_pay", "action_id": "buy_rope"}""";

    [Theory]
    [InlineData("", true)]
    [InlineData("blow", false)]
    [InlineData("trap", false)]
    [InlineData("cancel", false)]
    [InlineData("sneak", false)]
    [InlineData("frost", true)]
    [InlineData("salve", true)]
    [InlineData("press", true)]
    public void ChestUnlocksAfterItsDurationUnlessInterrupted(string interruption, bool isUnlocked)
    {
        LeaveHome();
        var chest = AddChest("old_chest", 4, 0);
        Press("use_target", chest);
        RunUntil(() => Hero.States[StateIds.SoftLock].Activated);
        Run(1);
        var work = Location.Actions.Current[^1];
        var harm = CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, null, default);
        if (interruption == "blow")
            Hero.Harm(0, harm with { PresentationWeapon = Game.References.Weapons["fist"] });
        else if (interruption == "trap")
            Hero.Harm(1, harm);
        else if (interruption == "frost")
            Hero.Harm(1, harm with { Ailment = "cold" });
        else if (interruption == "salve")
            Hero.Stats["health"].SetAmount(Hero.Stats["health"].GetAmount() + 1);
        else if (interruption == "cancel")
            Context.CancelActions(Hero);
        else if (interruption == "sneak")
            Hero.States.Activate(StateIds.Stealth);
        else if (interruption == "press")
            Press("use_target", chest);
        Assert.Equal(isUnlocked, work.CurrentStatus == LocationActionStatus.Running);
        RunUntil(() => IsIdle);
        Assert.Equal((isUnlocked, true), (chest.UnlockModel.IsUnlocked, Hero.States[StateIds.Default].Activated));
    }

    [Fact]
    public void CampfireIsLitOnConfirmOnlyWhileThePriceCanBePaid()
    {
        var campfire = AddCampfire(4, 0);
        Use(campfire);
        Assert.False(Dialog.ShowsConfirmButton);
        Dialog.Answer(true);
        Assert.False(campfire.Check());

        Hero.Inventories.Give("wood", 5);
        Use(campfire);
        Dialog.Answer(true);
        Assert.Equal((true, 3), (campfire.Check(), Hero.Inventories.StackAmount("wood")));
        Assert.Equal((Reasons.SimpleNotify, false), (Use(campfire), Dialog.IsShow));

        var reloaded = new LocationModel(
            "meadow",
            Game.Context,
            JsonReader.ReadNode(Location.ToSavedText())
        ).Campfires.Single();
        Assert.True(reloaded.Check());
        Tick(campfire.Description.Duration);
        Assert.False(reloaded.Check());
        reloaded.Enable(Player);
        Assert.True(reloaded.Check());
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("cancel_action", true)]
    [InlineData("disable_actions", false)]
    public void RelievingIsBrokenOffOnlyByDanger(string signal, bool lasts)
    {
        var need = Hero.Stats["defecate"];
        need.SetAmount(90);
        Press("use_defecate");
        Press("release_use");
        Run(3);
        Assert.True(Hero.States["defecating"].Activated);
        if (signal != "")
            Hero.States.Activate(signal);
        Run(3);
        Assert.Equal(lasts, Hero.States["defecating"].Activated);
        Run(2);
        Assert.Equal((lasts, "default"), (need.GetAmount() < 5, ActiveStates(Hero)));
    }

    [Fact]
    public void SecondActionDoesNotDisturbAnOpenDialog()
    {
        Hero.Inventories.Give("wood", 4);
        Start(BuyRope);
        Start(BuyRope);
        Run(1);
        Assert.Equal((true, "busy"), (Dialog.IsShow, ActiveStates(Hero)));
        Dialog.Answer(true);
        RunUntil(() => IsIdle);
        Assert.Equal(
            (2, 1, "default"),
            (Hero.Inventories.StackAmount("wood"), Hero.Inventories.StackAmount("rope"), ActiveStates(Hero))
        );
    }

    [Theory]
    [InlineData("price gone")]
    [InlineData("hidden")]
    [InlineData("cancelled")]
    public void UnpaidDialogGivesNothingAndFreesTheCharacter(string ending)
    {
        Hero.Inventories.Give("wood", 2);
        Start(BuyRope);
        if (ending == "hidden")
            Dialog.Hide();
        else if (ending == "cancelled")
            Context.CancelActions(Hero);
        else
        {
            Hero.Inventories.ClearCells();
            Dialog.Answer(true);
        }
        RunUntil(() => IsIdle);
        Assert.Equal((0, false, "default"), (Hero.Inventories.StackAmount("rope"), Dialog.IsShow, ActiveStates(Hero)));
    }

    [Theory]
    [InlineData(true, false, 0, 0)]
    [InlineData(false, false, 2, 70)]
    [InlineData(true, true, 0, 70)]
    public void ShowerCleansOnlyWhenPaid(bool confirmed, bool isPriceGone, int wood, double dirt)
    {
        Hero.Inventories.Give("wood", 2);
        Hero.Stats["cleanliness"].SetAmount(70);
        Start("""{"type": "furniture_shower"}""", AddCampfire(1, 0));
        if (isPriceGone)
            Hero.Inventories.ClearCells();
        Dialog.Answer(confirmed);
        RunUntil(() => IsIdle);
        Assert.Equal((wood, dirt), (Hero.Inventories.StackAmount("wood"), Hero.Stats["cleanliness"].GetAmount()));
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void LyingWeaponIsTakenOnceAndNeverDestroysTheHeldOne(bool isBagFull, int bows)
    {
        if (isBagFull)
            Hero.Inventories.Give("stone", 1000);
        var gun = Location.LocationObjects.GetItem(Location.LocationObjects.AddItem("gun")!)!;
        for (var i = 0; i < 2; i++)
            Start("""{"type": "use_lying_minigun", "take_reward_id": "take_bow"}""", gun);
        RunUntil(() => IsIdle);
        Assert.Equal((bows, 1, 1 - bows), (Owned("bow"), Owned("knife"), Location.LocationObjects.Count));

        int Owned(string item) => Hero.Inventories.StackAmount(item) + Hero.Equip.StackAmount(item);
    }

    [Fact]
    public void QuickSlotUsesItsLastItemAndSwapsWeapons()
    {
        var used = new List<UseItemEvent>();
        GameEventBus.Instance!.Subscribe<UseItemEvent>(used.Add);
        var slot = Hero.TaggedEquip["quick"];
        slot.Clear();
        slot.Add(Game.References.InventoryStacks["berries"].CreateStack(1));
        Press("quick_use_default");
        Tick();
        Assert.Equal(("berries", true), (Assert.Single(used).ItemId, slot.IsEmpty));

        slot.Add(Game.References.InventoryStacks["torch"].CreateStack());
        Press("quick_use_default");
        Tick();
        Assert.Equal(("torch", "knife"), (Hero.WeaponStack?.Id, slot.Stack?.Id));
    }

    [Fact]
    public void DisassemblyRemovesTheStructureAndPaysOnce()
    {
        var heap = Location.Builder.BuildFurniture(
            Player,
            Location,
            3,
            3,
            0,
            Game.References.BuilderFurnitures["heap"],
            false
        );
        for (var i = 0; i < 2; i++)
            Start("""{"type": "disassemble_building", "duration": 1}""", heap);
        RunUntil(() => IsIdle);
        Assert.Equal((3, null), (Hero.Inventories.StackAmount("wood"), Location.Builder.GetFurnitureModel(3, 3)));
    }

    [Fact]
    public void HealingTicksOncePerIntervalPlusOnceAtTheStart()
    {
        Hero.Stats["health"].SetAmount(10);
        Start("""{"type": "character_healing", "health_amount": 5, "healing_count": 3, "healing_interval": 1}""");
        RunUntil(() => IsIdle);
        Assert.Equal(30, Hero.Stats["health"].GetAmount());
    }

    [Fact]
    public void RollWithoutDurationEndsOnATickWithoutTime()
    {
        Start("""{"type": "character_roll"}""");
        Tick(0);
        Assert.Equal("default", ActiveStates(Hero));
    }

    [Fact]
    public void SuspendedAiResumesWhenTheLocationIsLeft()
    {
        var wolf = AddNpc("wolf", 3, 0);
        Start("""{"type": "temporary_disable_character_behaviour", "delay": 9}""", wolf);
        Assert.False(wolf.IsAiDriven.Value);
        Location.Actions.DisposeActions();
        Assert.True(wolf.IsAiDriven.Value);
    }

    [Fact]
    public void ItemStartsItsActionOnlyInARunningLocation()
    {
        var behaviour = Description.BuildTypedDescription<IInventoryItemBehaviour>(
            new DataNode { ["type"] = "make_location_action", ["action"] = "character_sneak_activate" }
        );
        var use = new ItemUse(Player, Location, Hero, Hero.Equip, Hero.WeaponStack!);
        Assert.True(behaviour.Check(use));
        behaviour.Use(use);
        Assert.True(Hero.States[StateIds.Stealth].Activated);
        Location.Leave();
        Assert.False(behaviour.Check(use));
    }
}
