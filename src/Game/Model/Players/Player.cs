/*
 * Holds the local player's state and converts it by hand in both directions. The constructor reads
 * the plain values from the "player" node and keeps the node; Init builds the larger parts from
 * it, registers them by name and lets the node go. Serialize writes the state back under the same
 * keys, and since it reads parts that Init creates, it must not run earlier. A new persistent
 * value therefore needs both a read and a matching write. Between load and save, UpdateTime
 * advances the time-based parts and the setters mark the save dirty where needed.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Traders;
using Emberhold.Game.Model.Players.Healing;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Progression.RewardTracks;
using Emberhold.Game.Model.Rules.Flags;
using Emberhold.Game.Model.Rules.Randoms;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Social;
using Emberhold.Game.Persistence;
using Emberhold.Game.Shop.Boxes;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Offers;

namespace Emberhold.Game.Model.Players;

/// <summary>The local player and all state that persists across locations. Rules access its parts by name.</summary>
public sealed partial class Player : Entity, IDisposable
{
    readonly StringProperty name;
    /// <summary>
    /// Both lists are typed views of Resources, collected at the end of Init so that UpdateTime
    /// need not search by type on each frame. They are not refreshed afterwards.
    /// </summary>
    readonly List<RecoveryResource> recoveries = [];
    readonly List<ConsumableResource> consumables = [];
    /// <summary>
    /// Kept only so that Serialize can write the loaded number back unchanged.
    /// </summary>
    readonly int rawDataVersion;

    // Held only until Init has run.
    DataNode? saved;
    /// <summary>
    /// The last_app_version of the save is not read, so Serialize writes an empty string until
    /// SetApplicationVersion has been called.
    /// </summary>
    string applicationVersion = "";
    bool isDisposed;

    /// <param name="saved">The "player" section of a save.</param>
    public Player(string id, EntityContext context, DataNode saved)
        : base(id, context)
    {
        // The parts cannot be built yet, because rules that run while they are created look for
        // the player in the context, which Init sets first.
        this.saved = saved;
        // A save without this key counts as true; SetFirstLaunch turns it off.
        TutorialAutoComplete = saved.GetBool("tutorial_auto_complete", true);
        LastSaveTs = saved.GetDouble("last_save_ts");
        FirstLaunchTs = saved.GetDouble("first_launch_ts");
        FoundationTutorialCompleted = saved.GetBool("foundation_tutorial_completed");
        rawDataVersion = saved.GetInt("raw_data_version");
        Uid = saved.GetString("socket_uid");
        Auth = saved.GetString("socket_auth");
        // The Guid is created on each load but discarded if the save already has an id.
        IdUser = saved.GetString("id_user", Guid.NewGuid().ToString());
        name = new StringProperty(saved.GetString("name", GenerateDefaultName()));
        ServerName = saved.GetString("server_name");
        // Must follow the line that reads ServerName. It is not updated by SetServerId, so it
        // describes the launch and not the present state.
        FirstSession = ServerName == "";
        SocialConnect = new SocialConnect(saved.TryGetNode("social_connect"));
        SocialConnect.OnChange += Save;
    }

    /// <summary>Raised with the term of a notification to display.</summary>
    public event Action<NotifyHudType, string>? ShowNotification;

    /// <summary>
    /// Raised by SetPlayerName after the name has changed; a change to the underlying property also
    /// reaches OnNameChanged.
    /// </summary>
    public event Action<string>? OnSetPlayerName;

    public References References => Context.References;

    public ITsNow TsNow => Context.TsNow;

    public double TimeNow => TsNow.Now;

    public string Name => name.Value;

    /// <summary>Locally generated user id.</summary>
    public string IdUser { get; }

    /// <summary>Account id on the game server.</summary>
    public string Uid { get; private set; }

    /// <summary>The saved game server credential. Never log it.</summary>
    public string Auth { get; private set; }

    /// <summary>
    /// Usable form of the token in Auth. Holds a NullValue until Init parses that token or
    /// SetAuthSocket replaces it.
    /// </summary>
    public IValue SocketAuth { get; private set; } = new NullValue();

    /// <summary>Linked social accounts.</summary>
    public SocialConnect SocialConnect { get; }

    /// <summary>The assigned game server; empty until one is assigned.</summary>
    public string ServerName { get; private set; }

    /// <summary>True if no game server had been assigned at launch.</summary>
    public bool FirstSession { get; }

    /// <summary>Time at which the loaded save was written.</summary>
    public double LastSaveTs { get; }

    /// <summary>
    /// Zero marks a player whose first launch has not been handled; Init checks it and
    /// InitFirstLaunch replaces it with the current time.
    /// </summary>
    public double FirstLaunchTs { get; private set; }

    public bool TutorialAutoComplete { get; private set; }

    public bool FoundationTutorialCompleted { get; private set; }

    /// <summary>
    /// Changed only by SetTransactions, as a pair with the time below. Serialize does not write
    /// either, so they start at zero in each session.
    /// </summary>
    public int TransactionsCount { get; private set; }

    public double LastTransactionTs { get; private set; }

    public int DropsCount { get; private set; }

    public double LastDropTs { get; private set; }

    /// <summary>Session-only values; not saved.</summary>
    public IntDataItems IntDataItems { get; } = new(EmptyRaw.Default);

    /// <summary>Opponent names by enemy base id.</summary>
    public Dictionary<string, string> OpponentNames { get; } = [];

    /// <summary>
    /// This and the parts below are null until Init reaches them, despite their non-nullable types.
    /// </summary>
    public IResourceCollection Resources { get; private set; } = null!;

    /// <summary>The player's character. Replaced on every revival.</summary>
    public CharacterModel Character { get; private set; } = null!;

    public PlayerCollectionModels Collections { get; private set; } = null!;

    public Researches Researches { get; private set; } = null!;

    public RandomModels RandomModels { get; private set; } = null!;

    public GlobalMapMovement GlobalMapMovement { get; private set; } = null!;

    public PlayerTraderModel PlayerTraderModel { get; private set; } = null!;

    public PlayerHealerModel Healer { get; private set; } = null!;

    public PlayerInventoriesModel PlayerInventories { get; private set; } = null!;

    public VersionsModel Versions { get; private set; } = null!;

    public PlayerPerkSlots PerkSlots { get; private set; } = null!;

    public BoolFlags BoolFlags { get; private set; } = null!;

    public ShopInbox ShopInbox { get; private set; } = null!;

    public ShopDotaGachas ShopDotaGachas { get; private set; } = null!;

    public ShopCumulativeBoxes ShopCumulativeBoxes { get; private set; } = null!;

    public OfferService Offers { get; private set; } = null!;

    public Gifts Gifts { get; private set; } = null!;

    public Quests Quests { get; private set; } = null!;

    public ContractBoardModels ContractBoardModels { get; private set; } = null!;

    public RewardTrack DailyLoginRewardTrack { get; private set; } = null!;

    /// <summary>Builds all parts from the save. Call once.</summary>
    public void Init()
    {
        // The field is null after the first run, so a second call would have no node to read from.
        var node = saved!;
        // Rules that run during initialization read the player from the context.
        Context.Player = this;
        name.Changed += OnNameChanged;
        // A token that cannot be read leaves SocketAuth as a NullValue, and Auth is still written
        // back as it was.
        if (SessionCredential.TryRead(Auth, out var credential))
            SocketAuth = credential;

        // AddProperty registers the part under the name by which rules find it, and the result
        // goes into the typed property. The save key is given separately, in the node lookup here
        // and again in Serialize.
        Versions = AddProperty("versions", new VersionsModel(References.Versions, node.TryGetNode("versions")));
        Resources = AddProperty(
            "resources",
            new ResourceCollection(References.ResourceDescriptions, node.TryGetNode("resources"))
        );
        // Decides two things: the character gets an empty node below, and InitFirstLaunch later
        // fills in its starting state.
        var isNewCharacter = node.GetBool("init_empty_character");
        Character = AddProperty(
            "character",
            new CharacterModel(
                "-1",
                References.Avatars["player"],
                Context,
                isNewCharacter ? [] : node.TryGetNode("character")
            )
        );
        Collections = AddProperty("collections", new PlayerCollectionModels(Context, node.TryGetNode("collections")));
        Researches = AddProperty(
            "researches",
            new Researches(this, References.Researches, node.TryGetNode("researches"))
        );
        RandomModels = AddProperty(
            "randoms",
            new RandomModels(References.RandomModelsDescription, node.TryGetNode("randoms"))
        );
        GlobalMapMovement = AddProperty("global_map", new GlobalMapMovement(this, node.TryGetNode("global_map")));
        PlayerTraderModel = AddProperty("trader", new PlayerTraderModel(this, node.TryGetNode("trader")));
        Healer = AddProperty("healer", new PlayerHealerModel(Context, node.TryGetNode("healer")));
        PlayerInventories = AddProperty(
            "player_inventories",
            new PlayerInventoriesModel(this, node.TryGetNode("player_inventories"))
        );
        InitShop(node);
        PerkSlots = AddProperty(
            "perk_slots",
            new PlayerPerkSlots(References.PlayerPerkSlots, node.TryGetNode("perk_slots"), TsNow)
        );
        BoolFlags = AddProperty(
            "bool_flags",
            new BoolFlags(References.BoolFlags["0"], node.GetStringList("bool_flags"))
        );
        Gifts = AddProperty("gifts", new Gifts(node.GetStringList("gifts")));
        Quests = AddProperty("quests", new Quests(References.Quests, node.TryGetNode("quests")));
        // Rules know this part as contract_boards, while the save key has a leading underscore.
        // Serialize must use the key read here, or the boards would be lost on the next load.
        ContractBoardModels = AddProperty(
            "contract_boards",
            new ContractBoardModels(Context, node.TryGetNode("_contract_boards"))
        );
        DailyLoginRewardTrack = AddProperty(
            "daily_login_reward_track",
            new RewardTrack(
                this,
                new RewardTrackResolver(References.RewardTracks, References.RewardTrackSelector["0"].Rules),
                node.TryGetNode("daily_login_reward_track")
            )
        );

        // Needs the character and the researches, so it cannot move above the lines that create
        // them.
        if (FirstLaunchTs == 0)
            InitFirstLaunch(isNewCharacter);
        ReadOpponentNames(node.TryGetNode("opponent_names"));
        // Collected only now because Resources must exist first; UpdateTime does nothing for
        // resources until these lists are filled.
        recoveries.AddRange(Resources.Values.OfType<RecoveryResource>());
        consumables.AddRange(Resources.Values.OfType<ConsumableResource>());
        // Drops the reference so that the parsed section is not kept in memory by the player for
        // the whole session.
        saved = null;
        GlobalMapMovement.Update();
    }

    /// <summary>Advances time-based resources, the trip and the map events. Called every frame.</summary>
    public void UpdateTime()
    {
        foreach (var consumable in consumables)
            consumable.Update(TimeNow);
        foreach (var recovery in recoveries)
            recovery.Update(TimeNow);
        // Goes through the property each time, so after a revival the new character is advanced
        // and not the dead one.
        Character.ServerUpdate(TimeNow);
        GlobalMapMovement.Update();
        PlayerTraderModel.ReturnLeftovers();
    }

    public void SetPlayerName(string value)
    {
        // Comes before the event so that its listeners already see the new Name.
        name.Value = value;
        OnSetPlayerName?.Invoke(value);
        Save();
    }

    /// <summary>Switches to another game server account.</summary>
    public void SetAuthSocket(string uid, IValue credential)
    {
        // Keep these three in step: Auth is derived from the same credential as SocketAuth, and
        // only the token form goes into the save, from which Init restores the other.
        Uid = uid;
        SocketAuth = credential;
        Auth = SessionCredential.ToToken(credential);
        Save();
    }

    public void SetServerId(string serverName)
    {
        // Leaves FirstSession as it was at launch, even when this is the first server to be
        // assigned.
        ServerName = serverName;
        Save();
    }

    public void SetFoundationTutorialComplete()
    {
        FoundationTutorialCompleted = true;
        Save();
    }

    /// <summary>
    /// Despite its name it records no launch time; it ends the automatic completion of the
    /// tutorial, and InitFirstLaunch sets FirstLaunchTs.
    /// </summary>
    public void SetFirstLaunch()
    {
        TutorialAutoComplete = false;
        Save();
    }

    /// <summary>
    /// Does not mark the save dirty; the version goes out with whichever save is written next.
    /// </summary>
    public void SetApplicationVersion(string version) => applicationVersion = version;

    public void SetTransactions(int count, double lastTs) => (TransactionsCount, LastTransactionTs) = (count, lastTs);

    /// <summary>
    /// Replaces the count and the time together, so callers pass a total and not an increase.
    /// </summary>
    public void SetDrops(int count, double lastTs) => (DropsCount, LastDropTs) = (count, lastTs);

    /// <summary>Grants the daily reward if it is due.</summary>
    public void RegularReward()
    {
        var action = References.Actions["daily_reward"];
        // The action's Check decides whether the reward is due, so calling this too early grants
        // nothing.
        if (action.Check(this, Arguments.None))
            action.Make(this, Arguments.None);
    }

    public void ShowNotificationMessage(NotifyHudType type, string term) => ShowNotification?.Invoke(type, term);

    /// <summary>Marks the save dirty.</summary>
    public static void Save() => CryptoManager.MarkDirtyAndBumpVersion();

    /// <summary>
    /// The random number starts at 5000, which keeps the suffix at four digits. Nothing ensures
    /// that the name is unique.
    /// </summary>
    public static string GenerateDefaultName() => $"Player{RandomSource.World.Range(5000, 10000)}";

    /// <summary>
    /// Writes the keys that the constructor and Init read. A key changed on one side only would
    /// make the value fall back to its default on the next load.
    /// </summary>
    public override void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("tutorial_auto_complete", TutorialAutoComplete);
        writer.WriteKeyValue("raw_data_version", rawDataVersion);
        writer.WriteKeyValue("last_app_version", applicationVersion);
        writer.WriteKeyValue("first_launch_ts", FirstLaunchTs);
        writer.WriteKeyValue("socket_uid", Uid);
        writer.WriteKeyValue("socket_auth", Auth);
        writer.WriteKeyValue("name", Name);
        writer.WriteKeyValue("foundation_tutorial_completed", FoundationTutorialCompleted);
        writer.WriteKeyValue("character", Character);
        writer.WriteKeyValue("collections", Collections);
        writer.WriteKeyValue("social_connect", SocialConnect);
        writer.WriteKeyValue("id_user", IdUser);
        writer.WriteKeyValue("resources", Resources);
        writer.WriteKeyValue("researches", Researches);
        writer.WriteKeyValue("global_map", GlobalMapMovement);
        writer.WriteKeyValue("trader", PlayerTraderModel);
        writer.WriteKeyValue("shop_inbox", ShopInbox);
        writer.WriteKeyValue("healer", Healer);
        writer.WriteKeyValue("server_name", ServerName);
        writer.WriteKeyValue("opponent_names", OpponentNames);
        // Writes the present time and not LastSaveTs, which keeps the time of the loaded save
        // until the next launch.
        writer.WriteKeyValue("last_save_ts", TimeNow);
        // Comes from the writer's context and not from the player; neither the constructor nor
        // Init reads it back.
        writer.WriteKeyValue("save_marker", writer.Context.SaveMarker);
        writer.WriteKeyValue("randoms", RandomModels);
        writer.WriteKeyValue("shop_dota_gachas", ShopDotaGachas);
        writer.WriteKeyValue("shop_cumulative_boxes", ShopCumulativeBoxes);
        // When the service says it has nothing to serialize, the key is left out altogether.
        if (Offers.IsSerializable)
            writer.WriteKeyValue("offers", Offers);
        writer.WriteKeyValue("player_inventories", PlayerInventories);
        writer.WriteKeyValue("versions", Versions);
        writer.WriteKeyValue("perk_slots", PerkSlots);
        writer.WriteKeyValue("bool_flags", BoolFlags);
        writer.WriteKeyValue("gifts", Gifts);
        writer.WriteKeyValue("quests", Quests);
        writer.WriteKeyValue("daily_login_reward_track", DailyLoginRewardTrack);
        writer.WriteKeyValue("_contract_boards", ContractBoardModels);
        writer.WriteDictionaryEnd();
    }

    public void Dispose()
    {
        if (isDisposed)
            return;
        // Set before the parts are disposed, so a nested call returns at once and no part is
        // disposed twice by this method.
        isDisposed = true;
        name.Changed -= OnNameChanged;
        SocialConnect.OnChange -= Save;
        // Loops over a copy, because a part that alters Parts during its disposal would invalidate
        // the enumeration.
        foreach (var part in Parts.Values.OfType<IDisposable>().ToList())
            try
            {
                part.Dispose();
            }
            catch (Exception exception)
            {
                // Reported and not rethrown, so that one failing part does not keep the remaining
                // ones from being disposed.
                AnalyticsService.TrackException(exception);
            }
    }

    /// <summary>
    /// Runs in the middle of Init: resources, the character and the inventories exist by now, but
    /// perk slots, flags, gifts and quests are still null and must not be used by the shop parts'
    /// constructors.
    /// </summary>
    void InitShop(DataNode node)
    {
        ShopInbox = AddProperty("shop_inbox", new ShopInbox(this, node.TryGetNode("shop_inbox")));
        ShopDotaGachas = AddProperty(
            "shop_dota_gachas",
            new ShopDotaGachas(References.ShopDotaGachasDescriptions, node.TryGetNode("shop_dota_gachas"))
        );
        ShopCumulativeBoxes = AddProperty(
            "shop_cumulative_boxes",
            new ShopCumulativeBoxes(References.ShopCumulativeBoxDescriptions, node.TryGetNode("shop_cumulative_boxes"))
        );
        Offers = AddProperty("offers", new OfferService(Context, node.TryGetNode("offers")));
    }

    /// <summary>
    /// Runs only while FirstLaunchTs is zero. A character loaded from a save keeps its state, and
    /// only a new one is initialized, but both get the start researches.
    /// </summary>
    void InitFirstLaunch(bool isNewCharacter)
    {
        if (isNewCharacter)
            Character.Init(Name, TimeNow, true, 0, null, this, "");
        // Must run after the inventory exists: starting researches can grant items.
        Researches.BuyStartResearches();
        // Set last but one, so if buying the researches throws, the launch still counts as
        // unhandled.
        FirstLaunchTs = TimeNow;
        SetFirstLaunch();
    }

    void ReadOpponentNames(DataNode node)
    {
        // Saved names take precedence: a single one is enough to skip the drawing below, and
        // missing bases are not filled in.
        foreach (var (id, opponent) in node)
            OpponentNames.Add(id, RawValue.ToText(opponent));
        if (OpponentNames.Count > 0)
            return;
        // Pick each name from a separate slice of the list to avoid duplicates.
        string[] bases = ["Enemy_Base_01_9", "Enemy_Base_01_10", "Enemy_Base_01_11", "Enemy_Base_02_59"];
        // Rounds down, so 11 names for 4 bases give slices of 2 that start at 0, 2, 4 and 6, and
        // the last three names are left out. With fewer than four names the slices would be empty.
        var part = References.Names.Count / bases.Length;
        foreach (var (i, id) in bases.Index())
            OpponentNames.Add(id, References.Names[RandomSource.World.Range(i * part, (i + 1) * part)]);
        // Marks the drawn names for saving, so that opponents keep them after a restart.
        Save();
    }

    /// <summary>
    /// Attached in Init and detached in Dispose. The analytics manager may be null, in which case
    /// only the save is marked.
    /// </summary>
    void OnNameChanged(IProperty property)
    {
        GameRoot.Current.AnalyticsManager?.SetName(Name);
        Save();
    }
}
