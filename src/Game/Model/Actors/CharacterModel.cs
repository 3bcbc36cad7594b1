/*
 * Builds a character from an avatar description and a saved node, and ties together its stats,
 * items, states, effects and AI. The constructor runs for new and loaded characters alike; Init
 * then fills in a new one. Stats are read early, because later steps look them up by id and
 * because reading them also fills the two lists that ServerUpdate advances. Once the saved parts
 * are built, their change events are wired to mark the save as changed.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Game.Model.Actors.Modifiers;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Ai.Graphs;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Vehicles;

namespace Emberhold.Game.Model.Actors;

/// <summary>
/// A character: the player's own, a raider or an animal. Built from an avatar description and saved state; a new
/// character has empty state and must be set up with <see cref="Init"/>.
/// </summary>
public sealed partial class CharacterModel : LocationObjectModel
{
    /// <summary>Prefix of every character's <see cref="LocationEntity.UId"/>.</summary>
    public const string CharacterId = "character_";

    /// <summary>
    /// Filled by ReadStats with the same objects that Stats holds, so ServerUpdate need not pick
    /// them out by type on each call.
    /// </summary>
    readonly List<RecoveryResource> recoveries = [];
    /// <summary>
    /// Also handed to Consumables, which keeps this same list and switches its entries on and off.
    /// </summary>
    readonly List<ConsumableResource> consumables = [];
    /// <summary>
    /// This and the next two fields are stat entries looked up once in the constructor. The
    /// properties read the current amount through them, so an entry replaced in Stats later would
    /// not be seen here.
    /// </summary>
    readonly IResource gender;
    readonly IResource attitude;
    readonly IResource canUse;

    /// <param name="uid">The index in the owning collection.</param>
    public CharacterModel(string uid, AvatarDescription avatar, EntityContext context, DataNode saved)
        : base(
            CharacterId + uid,
            context,
            context.References.LocationObjectDescriptions[avatar.LocationObjectId],
            saved
        )
    {
        var references = context.References;
        // Must be set before the stats are read, since ReadStats takes the list of stats from it.
        AvatarDescription = avatar;
        // The space that ends the first literal keeps "position" and "rotation" apart when the two
        // strings are joined.
        Saved.Order(
            "name stats inventories equip effects states consumables ts_create is_player_created inited_position position "
                + "rotation prefab_index luid"
        );
        // Each of these lines reads the saved value now and hands over a lambda that returns the
        // property's current value, so the lambda also sees what Init assigns later.
        Name = Saved.String("name").Of(() => Name);
        LocationCharacterId = Saved.String("luid").Optional().Of(() => LocationCharacterId);
        TemplateIndex = Saved.Int("prefab_index").Optional().Of(() => TemplateIndex);
        TsCreate = Saved.Double("ts_create", context.TsNow.Now).Of(() => TsCreate);
        IsPlayerCreated = Saved.Bool("is_player_created").Optional().Of(() => IsPlayerCreated);
        InitedPosition = Saved.Bool("inited_position").Optional().Of(() => InitedPosition);
        ReadMemory();
        DeathTs = Saved.Double("death_ts").Of(() => DeathTs);
        dropMade = Saved.Bool("drop_made");

        Path = AddProperty("path", new NonSerializableProperty<Vector3[]>([]));
        Stats = AddSaved("stats", ReadStats);
        Consumables = AddSaved("consumables", static node => new ConsumablesModel(node));
        // Saved stats already include the modifiers of equipment and active states.
        Inventories = AddSaved<IInventories>("inventories", node => new Inventories(this, node));
        Equip = AddSaved<IInventories>("equip", node => new Inventories(this, node));
        // Lets WeaponCell find a loaded weapon. A new character has no equipment inventory yet, so
        // Init repeats this after adding one.
        UpdateTaggedEquip();
        // Built after Stats, because a state with ActivateOnCreate runs its hook inside its own
        // constructor, and that hook may change a stat, as in ColdState.
        States = AddSaved<IStates>("states", node => new States(this, Context.References.States, node));
        Effects = AddSaved("effects", node => new Effects(this, Context.References.Effects, node));
        position = AddProperty("position", new Vector3Property(Saved.Vector("position").Of(() => Position)));
        bounds = AddProperty("bounds", new BoundsProperty(default));
        speed = AddProperty("speed", new Vector3Property(default));
        rotation = AddProperty("rotation", new Vector3Property(Saved.Vector("rotation").Of(() => Rotation)));
        IsAiDriven = AddProperty("ai_driven", new ActualProperty<bool>(true));

        DefaultWeaponDescription = avatar.DefaultWeapon;
        CurrentDefaultWeaponDescription = avatar.DefaultWeapon;
        DefaultToolDescription = avatar.DefaultTool;
        // A saved behaviour id that Behaviours does not hold falls back to the avatar's own
        // behaviour. The saved "ai_bb" values are passed on in both cases.
        Behaviour = BuildBehaviour(
            references.Behaviours.GetValueOrDefault(saved.GetString("behaviour")) ?? avatar.BehaviourDescription,
            saved.TryGetNode("ai_bb")
        );

        health = Stats[StatIds.Health];
        minHealth = Stats["min_health"];
        attitude = Stats["attitude"];
        canUse = Stats["can_use"];
        gender = Stats["gender"];
        // Attached after the stats are read, so restoring the saved health does not run the
        // handler.
        health.AmountChanged += OnHealthAmountChanged;
        blockHits = States["block_hits"];
        // The location flag in Consumables is still false here, so this stops every need until
        // SwitchConsumable or ResetConsumable turns them on.
        Consumables.BindResources(consumables);
        BindSpeed();

        // These four handlers are attached after the saved parts are built, so changes raised
        // while loading do not mark the save as changed.
        Inventories.InventoryChanged += static _ => SavedFields.MarkChanged();
        Equip.InventoryChanged += static _ => SavedFields.MarkChanged();
        States.Changed += static _ => SavedFields.MarkChanged();
        Effects.Changed += static _ => SavedFields.MarkChanged();
        // Receives a function instead of copied amounts, so a base value is looked up at the time
        // the function is called.
        StatModifiers = new CharacterStatModifiers(stat => (float)Stats[stat].GetAmount());
        // Runs last, when the stats, states, behaviour and StatModifiers are all in place.
        Effects.Init();
    }

    /// <summary>
    /// Raised by SetBehaviour only. The behaviour built in the constructor is not announced, so a
    /// subscriber has to read Behaviour for the first one.
    /// </summary>
    public event Action<IBehaviour>? OnBehaviourChanged;

    public AvatarDescription AvatarDescription { get; }

    public string Name { get; set; }

    /// <summary>The vehicle in use; null on foot. Not saved.</summary>
    public TransportModel? Transport { get; set; }

    /// <summary>Id of the location's spawn entry that created this character.</summary>
    public string LocationCharacterId { get; private set; }

    /// <summary>Index into the avatar's body templates.</summary>
    public int TemplateIndex { get; private set; }

    public double TsCreate { get; private set; }

    public bool IsPlayerCreated { get; private set; }

    public IResourceCollection Stats { get; }

    public ConsumablesModel Consumables { get; }

    /// <summary>Carried items.</summary>
    public IInventories Inventories { get; }

    /// <summary>Worn and held items.</summary>
    public IInventories Equip { get; }

    public IStates States { get; }

    public Effects Effects { get; }

    /// <summary>Non-destructive modifiers applied on top of the stats.</summary>
    public CharacterStatModifiers StatModifiers { get; }

    /// <summary>The character's AI.</summary>
    public IBehaviour Behaviour { get; private set; }

    /// <summary>
    /// The stat amount, turned into an int, is the enum value itself. Renumbering CharacterGender
    /// would therefore change the meaning of existing data; the same goes for Attitude.
    /// </summary>
    public CharacterGender Gender => (CharacterGender)gender.GetAmount().ToInt();

    public Attitude Attitude => (Attitude)attitude.GetAmount().ToInt();

    /// <summary>Whether the character can be talked to or traded with.</summary>
    public bool CanUse => canUse.GetAmount() > 0;

    /// <summary>
    /// Adds the same prefix as the constructor, so callers pass the bare index: "12" becomes
    /// "character_12".
    /// </summary>
    public override void SetUId(string uid) => UId = CharacterId + uid;

    /// <summary>Gives a new character its starting stats and items. Not called for loaded characters.</summary>
    /// <param name="location">Null for the player's character.</param>
    /// <param name="luid">See <see cref="LocationCharacterId"/>.</param>
    public void Init(
        string name,
        double tsCreate,
        bool isPlayerCreated,
        int templateIndex,
        IEntity? location,
        IEntity player,
        string luid
    )
    {
        Name = name;
        IsPlayerCreated = isPlayerCreated;
        TsCreate = tsCreate;
        TemplateIndex = templateIndex;
        LocationCharacterId = luid;
        foreach (var (stat, amount) in AvatarDescription.Stats)
            Stats[stat].SetAmount(amount);
        // The inventories have to be added before the starting items, and the tag lookup is
        // rebuilt in between because the equipment cells arrive with the new inventory.
        var inventories = Context.References.Inventories;
        Inventories.AddInventory(new Inventory(this, 0, inventories[AvatarDescription.InventoryId]));
        Equip.AddInventory(new Inventory(this, 0, inventories[AvatarDescription.EquipId]));
        UpdateTaggedEquip();
        InitInventory(Equip, AvatarDescription.EquipItems);
        InitInventory(Inventories, AvatarDescription.InventoryItems);
        // The reward comes last, so it is awarded to a character that already has its stats and
        // starting items. The arguments carry the luid to tell the reward which spawn entry is
        // involved.
        var arguments = player.CreationArguments(location);
        arguments["luid"] = luid;
        AvatarDescription.CreationReward.Award(this, arguments);
    }

    /// <param name="blackboard">Initial values for the variables of a behaviour graph.</param>
    public void SetBehaviour(IBehaviourDescription description, DataNode? blackboard = null)
    {
        // Stored before the event is raised, so a handler that reads Behaviour gets the same
        // object as its argument.
        Behaviour = BuildBehaviour(description, blackboard);
        OnBehaviourChanged?.Invoke(Behaviour);
    }

    /// <summary>Enables or disables needs such as hunger, subject to per-need overrides.</summary>
    public void SwitchConsumable(bool isOn) => Consumables.SetBaseEnabled(isOn);

    /// <summary>Enables needs only inside a location that consumes them.</summary>
    public void ResetConsumable() =>
        SwitchConsumable(
            GameRoot.Current.Location is { } location
                && Context.References.LocationsView.GetValueOrDefault(location.Id) is { IsUserConsumer: true }
        );

    /// <summary>Suspends needs while the game is paused.</summary>
    public void SetConsumablesPaused(bool paused) => Consumables.SetPaused(paused);

    /// <summary>Advances time-based stats.</summary>
    public void ServerUpdate(double now)
    {
        // Stopped needs are updated too; whether one runs is held in its IsRunning flag, which
        // ConsumablesModel sets. Only recoveries are given the time.
        foreach (var consumable in consumables)
            consumable.Update();
        foreach (var recovery in recoveries)
            recovery.Update(now);
    }

    public override void Serialize(ISerializeWriter writer) => Saved.Write(writer);

    /// <summary>
    /// Adds one entry for each stat the avatar describes, built from the saved node of the same id
    /// if there is one.
    /// </summary>
    ResourceCollection ReadStats(DataNode saved)
    {
        var stats = new ResourceCollection(Context.References.Stats, saved);
        foreach (var (id, description) in AvatarDescription.StatDescriptions)
            stats.AddItem(id, ResourceCollection.Build(description, saved.TryGetNode(id)));
        // Sorted by runtime type: a stat that is neither a RecoveryResource nor a
        // ConsumableResource is not advanced by ServerUpdate.
        recoveries.AddRange(stats.Values.OfType<RecoveryResource>());
        consumables.AddRange(stats.Values.OfType<ConsumableResource>());
        return stats;
    }

    /// <summary>
    /// Falls back to a NullBehaviour with the same description id for the three exception types
    /// listed. Any other exception leaves this method, and then the constructor or SetBehaviour
    /// fails with it.
    /// </summary>
    static IBehaviour BuildBehaviour(IBehaviourDescription description, DataNode? blackboard)
    {
        IBehaviour behaviour;
        try
        {
            behaviour = description.Build();
        }
        catch (Exception exception) when (exception is FormatException or KeyNotFoundException or InvalidCastException)
        {
            // The factory has reported it. The character and its loot stay in the game.
            return new NullBehaviour(new BehaviourDescription(description.Id, []));
        }
        // The pattern rejects null as well as an empty node. A behaviour that offers no blackboard
        // sync is returned without the values.
        if (blackboard is { Count: > 0 })
            IBehaviourBlackboardSync
                .GetFromBehaviour(behaviour)
                ?.LoadBlackboard(blackboard, BlackboardDescription.BlackboardScope.Character);
        return behaviour;
    }

    void InitInventory(IInventories inventories, List<AvatarInventoryItemDescription> items)
    {
        foreach (var item in items)
        {
            var stack = Context.References.InventoryStacks[item.ItemId].CreateStack();
            // The upper bound is exclusive, so 1 is added to make MaxAmount possible: amounts 1
            // and 3 give 1, 2 or 3.
            var number = RandomSource.World.Range(item.MinAmount, item.MaxAmount + 1);
            // For a durable item the number is the durability to end with, not a count. A stack
            // that starts at its maximum of 100 and draws 40 gets -60 added and ends at 40.
            if (stack is IDurabilityInventoryStack durable)
                durable.AddDurability(number - durable.GetMaximumDurability());
            else
                stack.ChangeAmount(number);
            inventories.Add(stack);
        }
    }
}
