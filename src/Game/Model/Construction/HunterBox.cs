using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Construction;

/// <summary>A reward tier of the trapper's post.</summary>
public sealed class HunterBoxRewardItem(DataNode node)
{
    /// <summary>The least experience of this tier.</summary>
    public int Exp { get; } = node.GetInt("exp");

    /// <summary>Amounts by item id. One entry is drawn from each pool.</summary>
    [DslField(type: "inventory_stacks")]
    public List<OrderedDictionary<string, int>> Pools { get; } = ReadPools(node, "pools");

    internal static List<OrderedDictionary<string, int>> ReadPools(DataNode node, string key) =>
        node.GetNodeList(key).ConvertAll(static pool => pool.ToMap(static (amounts, id) => amounts.GetInt(id)));
}

public sealed class HunterBoxDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Seconds between changes of the price pool.</summary>
    public float UpdatePriceTime { get; } = node.GetFloat("update_price_time");

    /// <summary>Seconds that a hunt takes.</summary>
    public float ProcessTime { get; } = node.GetFloat("process_time");

    [DslField(type: "resources")]
    public string PricePoolIndexResource { get; } = node.GetString("price_pool_index_resource");

    [DslField(type: "resources")]
    public string UpdatePriceTsResource { get; } = node.GetString("update_price_ts_resource");

    [DslField(type: "resources")]
    public string ProcessTimeTsResource { get; } = node.GetString("process_time_ts_resource");

    [DslField(type: "resources")]
    public string ExpResource { get; } = node.GetString("exp_resource");

    /// <summary>Pools of accepted items: the experience for one, by item id.</summary>
    [DslField(type: "inventory_stacks")]
    public List<OrderedDictionary<string, int>> Prices { get; } = HunterBoxRewardItem.ReadPools(node, "prices");

    /// <summary>By ascending experience.</summary>
    public List<HunterBoxRewardItem> Rewards { get; } =
        node.GetNodeList("rewards").ConvertAll(static tier => new HunterBoxRewardItem(tier));
}

/// <summary>
/// The rules of the trapper's post: bait gathers experience, which a hunt turns into items. All state is in the player's
/// resources and inventories.
/// </summary>
public sealed class HunterBox(Player player)
{
    public HunterBoxDescription Description { get; } = player.References.HunterBoxDescriptions["0"];

    /// <summary>The catch. It is filled when the hunt starts and must stay hidden until it ends.</summary>
    public IInventories Inventories { get; } = player.PlayerInventory("hunter_box");

    public LimitedResource Experience => (LimitedResource)player.Resources[Description.ExpResource];

    public double SecondsLeft => StartTs.GetAmount() + Description.ProcessTime - player.TsNow.Now;

    public bool IsHunting => SecondsLeft > 1;

    public bool IsReady => !IsHunting && !Inventories.IsEmpty;

    /// <summary>The bait that is accepted now.</summary>
    public OrderedDictionary<string, int> Prices =>
        Description.Prices[PoolIndex.GetAmount().ToInt() % Description.Prices.Count];

    /// <summary>Prices change on multiples of their period on the game clock.</summary>
    public long SecondsToNextPrices => Period - (long)player.TsNow.Now % Period;

    long Period => Math.Max((long)Description.UpdatePriceTime, 1);

    IResource StartTs => player.Resources[Description.ProcessTimeTsResource];

    IResource PoolIndex => player.Resources[Description.PricePoolIndexResource];

    /// <summary>Hashes a seed to a fraction in [0, 1).</summary>
    public static double Hash(int seed) => ((long)(Math.Sin(seed) * 4294967296.0) & 0xFFFF) / 65536.0;

    /// <summary>Moves on to the next price pool if it is due, however many periods have passed.</summary>
    public bool TryRotatePrices()
    {
        var (due, now) = (player.Resources[Description.UpdatePriceTsResource], (long)player.TsNow.Now);
        if (due.GetAmount() > now)
            return false;
        PoolIndex.Add(1);
        due.SetAmount(now + SecondsToNextPrices);
        return true;
    }

    /// <summary>Takes as many items from a cell as the experience bar still needs, and returns their number.</summary>
    public int AddBait(IInventoryCell cell)
    {
        if (cell.Stack is not { } stack || !Prices.TryGetValue(stack.Id, out var points) || points <= 0)
            return 0;
        var missing = Experience.Maximum.ToInt() - Experience.GetAmount().ToInt();
        var count = Math.Min((missing + points - 1) / points, stack.GetAmount());
        if (count <= 0)
            return 0;
        cell.Consume(count);
        Experience.Add(count * points);
        return count;
    }

    /// <summary>Draws the catch and starts the timer. Changes nothing and returns false if it cannot start.</summary>
    public bool TryStartHunt()
    {
        if (IsHunting || Experience.GetAmount() <= 0 || Description.Rewards.Count == 0)
            return false;
        var tier = Description.Rewards.FindLast(tier => tier.Exp <= Experience.GetAmount()) ?? Description.Rewards[0];
        var seed = (int)(RandomSource.World.Value * 65535.0) + 1;
        var stacks = new List<IInventoryStack>();
        foreach (var pool in tier.Pools.Where(static pool => pool.Count > 0))
        {
            var (id, amount) = pool.GetAt((int)(Hash(seed++) * pool.Count));
            stacks.Add(player.References.InventoryStacks[id].CreateStack(amount));
        }
        if (stacks.Count > Inventories.FreeCellsCount())
            return false;
        StartTs.SetAmount(player.TsNow.Now);
        stacks.ForEach(stack => Inventories.Add(stack));
        Experience.SetAmount(0);
        return true;
    }
}
