using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Inbox;

/// <summary>An inbox entry. Change it only through <see cref="ShopInbox"/>.</summary>
public interface IShopInboxItem : IModel
{
    int Count { get; }
    double StartTs { get; }

    /// <summary>The start time for an entry that never expires.</summary>
    double ExpiringTs { get; }

    /// <summary>True if the entry can expire, whether or not it already has.</summary>
    bool IsExpired { get; }

    /// <summary>Null for an unknown entry.</summary>
    ShopInboxItemGroupDescription? GroupDescription { get; }
    ShopInboxItemDescription Description { get; }

    /// <summary>Checks whether the entry can be taken now.</summary>
    bool Check(Player player);
}

public abstract class ShopInboxItem : IShopInboxItem, IInjected
{
    public int Count { get; protected internal set; }

    public double StartTs { get; private set; }

    public double ExpiringTs => OwnExpiringTs > 0 ? OwnExpiringTs : StartTs + GroupDescription.ExpiringTime;

    public virtual bool IsExpired => OwnExpiringTs > 0 || GroupDescription.ExpiringTime > 0;

    public ShopInboxItemGroupDescription GroupDescription { get; private set; } = null!;

    public ShopInboxItemDescription Description { get; private set; } = null!;

    /// <summary>True if badges count it; false for a letter that has been read.</summary>
    public virtual bool IsWaiting => true;

    protected SavedFields Saved { get; private set; } = null!;

    protected virtual bool MergeRenewsExpiry => false;

    long OwnExpiringTs => Description.ExpiringTs?.GetExpiringTs((long)StartTs) ?? 0;

    public virtual bool Check(Player player) => !ShouldRemove(player);

    public bool ShouldRemove(Player player) => Count < 1 || (IsExpired && player.TimeNow >= ExpiringTs);

    /// <summary>The time at which the entry changes by itself; 0 or a past time if it never does.</summary>
    public virtual double GetNextUpdateTs(Player player) => IsExpired ? ExpiringTs : 0;

    public bool Inject(ReadOnlySpan<object?> arguments)
    {
        if (arguments is not [DataNode node, ShopInboxItemGroupDescription group, ShopInboxItemDescription description])
            return false;
        (Saved, GroupDescription, Description) = (node, group, description);
        Saved.String("id").Of(() => Description.Id);
        Count = Saved.Int("count").Of(() => Count);
        StartTs = Saved.Double("start_ts", GameRoot.Current.TsNow.Now).Of(() => StartTs);
        OnLoad();
        return true;
    }

    public void Serialize(ISerializeWriter writer) => Saved.Write(writer);

    /// <summary>Called on a newly received entry, but not on a loaded one.</summary>
    protected internal virtual void Init(Player player) { }

    /// <summary>Must record each payout as it happens, so that an exception neither loses nor repeats one.</summary>
    protected internal abstract void Take(Player player);

    /// <summary>Declares the saved values of the kind.</summary>
    protected virtual void OnLoad() { }

    internal void Merge(int count, double now)
    {
        Count += count;
        if (MergeRenewsExpiry)
            StartTs = now;
    }
}

/// <summary>Items that fill the player's quick slots; the group's take reward moves the rest into the bag.</summary>
public class ShopInboxStackItem : ShopInboxItem
{
    protected override bool MergeRenewsExpiry => true;

    protected internal override void Take(Player player)
    {
        var (bag, id) = (player.Character.Bag(), Description.StackId);
        var size = Math.Min(GroupDescription.TakeSize, Count);
        var amount = player.Character.FillQuickSlots(id, size);
        Count -= size - amount;
        if (amount == 0)
            return;
        var room = bag.StackAmountFreeSpace(player.References.InventoryStacks[id].CreateStack());
        var held = bag.StackAmount(id);
        try
        {
            GroupDescription.TakeReward.Award(player, new Arguments { ["amount"] = amount, ["stack"] = id });
        }
        catch
        {
            Count -= Math.Clamp(bag.StackAmount(id) - held, 0, amount);
            throw;
        }
        Count -= Math.Min(amount, room);
    }
}

/// <summary>Hands over one weapon per take.</summary>
public sealed class ShopInboxWeaponStackItem : ShopInboxStackItem
{
    protected internal override void Take(Player player)
    {
        var bag = player.Character.Bag();
        var weapon = player.References.InventoryStacks[Description.StackId].CreateStack();
        if (bag.StackAmountFreeSpace(weapon) < 1)
            return;
        bag.Add(weapon);
        Count--;
        GroupDescription.TakeReward.AwardIsolated(player, new Arguments { ["stack"] = Description.StackId });
    }
}

/// <summary>A box whose contents the opening screen awards; see <see cref="ShopInbox.TryOpen"/>.</summary>
public class ShopInboxGachaItem : ShopInboxItem
{
    protected internal override void Take(Player player) => Count--;
}

public sealed class ShopInboxDotaGachaItem : ShopInboxGachaItem
{
    protected override bool MergeRenewsExpiry => true;
}

/// <summary>A letter, which begins to expire once it has been read; see <see cref="ShopInbox.Read"/>.</summary>
public sealed class ShopInboxLetter : ShopInboxGachaItem
{
    SavedField<bool> isRead = null!;

    public override bool IsWaiting => !isRead.Value;

    public override bool IsExpired => !IsWaiting && base.IsExpired;

    protected override bool MergeRenewsExpiry => true;

    protected override void OnLoad() => isRead = Saved.Bool("is_read").Optional();

    internal void MarkRead(double now)
    {
        if (!IsWaiting)
            return;
        isRead.Value = true;
        Merge(0, now);
    }
}

/// <summary>A saved entry that the static data does not define. It is kept unchanged and cannot be taken.</summary>
public sealed class ShopInboxUnknownItem(DataNode saved) : IShopInboxItem
{
    public int Count => 0;

    public double StartTs => 0;

    public double ExpiringTs => 0;

    public bool IsExpired => false;

    public ShopInboxItemGroupDescription? GroupDescription => null;

    public ShopInboxItemDescription Description { get; } = new("unknown", EmptyRaw.Default);

    public bool Check(Player player) => false;

    public void Serialize(ISerializeWriter writer) => writer.WriteAny(saved);
}

sealed class ShopInboxItemTypes : TypeTable<ShopInboxItem>
{
    public ShopInboxItemTypes()
    {
        Add<ShopInboxStackItem>("stack");
        Add<ShopInboxWeaponStackItem>("weapon_stack");
        Add<ShopInboxGachaItem>("gacha", "special_box", "simple_box", "gift_box");
        Add<ShopInboxDotaGachaItem>("dota_gacha", "new_dota_gacha");
        Add<ShopInboxLetter>("content_note");
        Add<ShopInboxDeferredSetItem>("deffered_set");
        Add<ShopInboxCumulativeBoxItem>("cumulative_box");
    }
}
