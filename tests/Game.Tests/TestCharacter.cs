using Emberhold.Framework.Data;
using Emberhold.Game.Model.Characters;
using Emberhold.Game.Model.Inventories;
using Emberhold.Game.Model.Resources;
using Emberhold.Game.Model.Tools;

namespace Emberhold.Game.Tests;

/// <summary>Somebody with the stats of the data, a bag of one part and something to wear, who notes his death.</summary>
public sealed class TestCharacter : TestEntity, ICharacter
{
    readonly TestGame game;

    public TestCharacter(TestGame game, string bag, string equipment, string stats = "{}")
        : base("hunter", game.Context)
    {
        this.game = game;
        Add("stats", new ResourceCollection(game.References.Stats, JsonReader.ReadNode(stats)));
        Bag = Add<IInventories>("inventories", new Inventories(this, JsonReader.ReadNode(bag)));
        Equipment = Add<IInventories>("equip", new Inventories(this, JsonReader.ReadNode(equipment)));
    }

    public IInventories Bag { get; }

    public IInventories Equipment { get; }

    public bool IsDead => this.Stat("health").GetAmount() <= 0;

    public ToolDescription DefaultToolDescription => game.References.Tools["hands"];

    public void CheckAndMakeDrop()
    {
        if (IsDead)
            Note("dies");
    }

    /// <summary>The same character after the game was closed and opened again.</summary>
    public TestCharacter SaveAndLoad() =>
        new(game, Bag.ToSavedText(), Equipment.ToSavedText(), Get<IResourceCollection>("stats").ToSavedText());
}
