/*
 * Holds the local player's state and binds it to the "player" section of a save. The constructor
 * loads the plain values and registers with Saved how each is written back, often through a lambda
 * that reads the current value at save time. Init then builds the larger parts in sequence,
 * registers them by name and handles a first launch; until it has run, those part properties are
 * null. After that UpdateTime advances the time-based parts, the setters change single values, and
 * Dispose detaches the handlers and disposes the parts.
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
using Emberhold.Game.Model.Players;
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
using Emberhold.Game.Shop.Boxes;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Offers;

namespace Emberhold.Game.Model;

/// <summary>The local player and all state that persists across locations. Rules access its parts by name.</summary>
public sealed partial class Player : Entity, IDisposable
{
    /// <summary>Hour of the day at which a new player starts.</summary>
    public const float FirstHour = 7;

    readonly StringProperty name;
    /// <summary>
    /// Filled from Resources at the end of Init so that UpdateTime need not filter the collection
    /// by type on each frame. A resource added to the collection later would not be picked up by
    /// these lists.
    /// </summary>
    readonly List<RecoveryResource> recoveries = [];
    readonly List<ConsumableResource> consumables = [];
    readonly SavedField<bool> tutorialAutoComplete;
    readonly SavedField<bool> foundationTutorialCompleted;
    readonly SavedField<string> serverName;
    /// <summary>
    /// The saved version is not loaded into this field, so a save written before
    /// SetApplicationVersion is called carries an empty string.
    /// </summary>
    string applicationVersion = "";
    bool isDisposed;

    /// <param name="saved">The "player" section of a save.</param>
    public Player(string id, EntityContext context, DataNode saved)
        : base(id, context, saved)
    {
        // Sets the key order apart from the order of registration: server_name is registered early
        // in this constructor but comes after healer in the list. A new saved key should get its
        // place here as well as a registration.
        Saved.Order(
            "tutorial_auto_complete raw_data_version last_app_version first_launch_ts socket_uid socket_auth name "
                + "foundation_tutorial_completed character collections social_connect id_user resources researches global_map "
                + "trader shop_inbox healer server_name opponent_names last_save_ts play_ts save_marker randoms shop_dota_gachas "
                + "shop_cumulative_boxes offers player_inventories versions perk_slots bool_flags gifts quests "
                + "daily_login_reward_track _contract_boards hour_of_day"
        );
        tutorialAutoComplete = Saved.Bool("tutorial_auto_complete", true);
        foundationTutorialCompleted = Saved.Bool("foundation_tutorial_completed");
        serverName = Saved.String("server_name");
        // Taken once at load. SetServerId changes ServerName later, but this keeps the answer that
        // was true at launch.
        FirstSession = ServerName == "";
        // Reading and writing differ on purpose: the property keeps the loaded time for the whole
        // session, while the lambda supplies the current time for the next save.
        LastSaveTs = Saved.Double("last_save_ts").Of(() => TimeNow);
        // Resumes the play clock where the save left it. With no play_ts, a last_save_ts of 500
        // and a game time of 900, the clock starts at 500; if last_save_ts is missing too, it
        // starts at 900.
        TsNow.PlayClock.Set(Saved.Double("play_ts", GetPlayTs(saved, TimeNow)).Of(() => TsNow.PlayClock.Now));
        FirstLaunchTs = Saved.Double("first_launch_ts").Of(() => FirstLaunchTs);
        // The hour to write comes from GameRoot.Current at save time, so the game root must exist
        // whenever the player is saved. SavedHour itself keeps the loaded hour.
        SavedHour = Saved.Float("hour_of_day", FirstHour).Of(static () => GameRoot.Current.HourOfDay);
        Uid = Saved.String("socket_uid").Of(() => Uid);
        Auth = Saved.String("socket_auth").Of(() => Auth);
        // A new Guid is made on each load but used only when the save has no id_user, so an
        // existing id stays stable.
        IdUser = Saved.String("id_user", Guid.NewGuid().ToString()).Value;
        name = new StringProperty(Saved.String("name", GenerateDefaultName()).Of(() => Name));
        // Registered without keeping the result, because nothing here reads or changes the number;
        // it only has to survive from one save to the next.
        Saved.Int("raw_data_version");
        Saved.String("last_app_version").Of(() => applicationVersion);
        Saved.Custom("save_marker", static writer => writer.WriteValue(writer.Context.SaveMarker));
        SocialConnect = Saved.Part("social_connect", static node => new SocialConnect(node));
        SocialConnect.OnChange += Save;
    }

    /// <summary>Raised with the term of a notification to display.</summary>
    public event Action<NotifyHudType, string>? ShowNotification;

    /// <summary>
    /// Raised by SetPlayerName once Name already returns the new value.
    /// </summary>
    public event Action<string>? OnSetPlayerName;

    public References References => Context.References;

    public ITsNow TsNow => Context.TsNow;

    /// <summary>
    /// Game time, which is not the same as TsNow.PlayClock: the constructor sets that clock from
    /// the save.
    /// </summary>
    public double TimeNow => TsNow.Now;

    public string Name => name.Value;

    /// <summary>Locally generated user id.</summary>
    public string IdUser { get; }

    /// <summary>Account id on the game server.</summary>
    public string Uid { get; private set; }

    /// <summary>The saved game server credential. Never log it.</summary>
    public string Auth { get; private set; }

    /// <summary>
    /// The parsed form of Auth. It stays a NullValue until Init can read the saved token or
    /// SetAuthSocket supplies a credential.
    /// </summary>
    public IValue SocketAuth { get; private set; } = new NullValue();

    /// <summary>Linked social accounts.</summary>
    public SocialConnect SocialConnect { get; }

    /// <summary>The assigned game server; empty until one is assigned.</summary>
    public string ServerName => serverName.Value;

    /// <summary>True if no game server had been assigned at launch.</summary>
    public bool FirstSession { get; }

    /// <summary>Time at which the loaded save was written.</summary>
    public double LastSaveTs { get; }

    /// <summary>
    /// Zero means that no first launch has been recorded yet; Init tests for this to decide whether
    /// to run InitFirstLaunch.
    /// </summary>
    public double FirstLaunchTs { get; private set; }

    /// <summary>Hour of the day at which the loaded save was written.</summary>
    public float SavedHour { get; }

    public bool TutorialAutoComplete => tutorialAutoComplete.Value;

    public bool FoundationTutorialCompleted => foundationTutorialCompleted.Value;

    /// <summary>
    /// Set together with LastTransactionTs by SetTransactions. Neither is registered with Saved, so
    /// both start at zero in each session.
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
    /// Null until Init assigns it, like the parts declared below it; the null! only quiets the
    /// nullable check. Code that runs during Init can rely only on parts built before it.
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
        // Rules that run during initialization read the player from the context.
        Context.Player = this;
        name.Changed += OnNameChanged;
        // If the saved token cannot be read, SocketAuth stays a NullValue while Auth keeps its
        // text.
        if (SessionCredential.TryRead(Auth, out var credential))
            SocketAuth = credential;

        // AddSaved uses one name both for the part, by which rules find it, and for its key in the
        // save. Parts that need a different key or are stored as a plain list combine AddProperty
        // with Saved.Part instead.
        Versions = AddSaved("versions", node => new VersionsModel(References.Versions, node));
        Resources = AddSaved("resources", node => new ResourceCollection(References.ResourceDescriptions, node));
        // A new character starts from an empty node here and is set up later by InitFirstLaunch,
        // once the parts it may need exist.
        var isNewCharacter = Saved.Node.GetBool("init_empty_character");
        Character = AddProperty(
            "character",
            new CharacterModel(
                "-1",
                References.Avatars["player"],
                Context,
                isNewCharacter ? [] : Saved.Node.TryGetNode("character")
            )
        );
        // The lambda looks up Character at each save. ReviveCharacter replaces the object, so
        // registering the instance itself would go on writing the dead character.
        Saved.Custom("character", writer => writer.WriteValue(Character));
        Collections = AddSaved("collections", node => new PlayerCollectionModels(Context, node));
        Researches = AddSaved("researches", node => new Researches(this, References.Researches, node));
        RandomModels = AddSaved("randoms", node => new RandomModels(References.RandomModelsDescription, node));
        GlobalMapMovement = AddSaved("global_map", node => new GlobalMapMovement(this, node));
        PlayerTraderModel = AddSaved("trader", node => new PlayerTraderModel(this, node));
        Healer = AddSaved("healer", node => new PlayerHealerModel(Context, node));
        PlayerInventories = AddSaved("player_inventories", node => new PlayerInventoriesModel(this, node));
        ShopInbox = AddSaved("shop_inbox", node => new ShopInbox(this, node));
        ShopDotaGachas = AddSaved(
            "shop_dota_gachas",
            node => new ShopDotaGachas(References.ShopDotaGachasDescriptions, node)
        );
        ShopCumulativeBoxes = AddSaved(
            "shop_cumulative_boxes",
            node => new ShopCumulativeBoxes(References.ShopCumulativeBoxDescriptions, node)
        );
        Offers = AddSaved("offers", node => new OfferService(Context, node));
        // Runs on the play clock, which resumes from the saved play_ts, rather than on game time.
        PerkSlots = AddSaved(
            "perk_slots",
            node => new PlayerPerkSlots(References.PlayerPerkSlots, node, TsNow.PlayClock)
        );
        var flags = new BoolFlags(References.BoolFlags["0"], Saved.Node.GetStringList("bool_flags"));
        BoolFlags = AddProperty("bool_flags", Saved.Part("bool_flags", flags));
        Gifts = AddProperty("gifts", Saved.Part("gifts", new Gifts(Saved.Node.GetStringList("gifts"))));
        Quests = AddSaved("quests", node => new Quests(References.Quests, node));
        // The part is named contract_boards for rules, but its key in the save starts with an
        // underscore. Changing either name to match the other would break lookups or lose the
        // saved boards.
        ContractBoardModels = AddProperty(
            "contract_boards",
            Saved.Part("_contract_boards", node => new ContractBoardModels(Context, node))
        );
        var tracks = new RewardTrackResolver(References.RewardTracks, References.RewardTrackSelectors["0"].Rules);
        DailyLoginRewardTrack = AddSaved("daily_login_reward_track", node => new RewardTrack(this, tracks, node));

        // The game has no vehicles at present; those of a save are written back unchanged.
        if (Saved.Node.TryGetNode("transport") is { Count: > 0 } vehicles)
            Saved.Custom("transport", writer => writer.WriteAny(vehicles));

        // Must come after Character and Researches are built, because InitFirstLaunch uses both.
        if (FirstLaunchTs == 0)
            InitFirstLaunch(isNewCharacter);
        ReadOpponentNames(Saved.Node.TryGetNode("opponent_names"));
        recoveries.AddRange(Resources.Values.OfType<RecoveryResource>());
        consumables.AddRange(Resources.Values.OfType<ConsumableResource>());
        GlobalMapMovement.Update();
    }

    /// <summary>Advances time-based resources, the trip and the map events. Called every frame.</summary>
    public void UpdateTime()
    {
        foreach (var consumable in consumables)
            consumable.Update();
        foreach (var recovery in recoveries)
            recovery.Update(TimeNow);
        // Reads the property on each call instead of a cached reference, so a character created by
        // a revival is updated from the next frame on.
        Character.ServerUpdate(TimeNow);
        GlobalMapMovement.Update();
        PlayerTraderModel.Update();
    }

    public void SetPlayerName(string value)
    {
        // Assigned before the event is raised, so that listeners reading Name get the new value.
        // The property's own Changed event also leads to OnNameChanged, which informs analytics.
        name.Value = value;
        OnSetPlayerName?.Invoke(value);
        Save();
    }

    /// <summary>Switches to another game server account.</summary>
    public void SetAuthSocket(string uid, IValue credential)
    {
        // The uid, the credential and its token form must change together: the token is what the
        // save keeps, and Init parses it back into SocketAuth at the next launch.
        Uid = uid;
        SocketAuth = credential;
        Auth = SessionCredential.ToToken(credential);
        Save();
    }

    public void SetServerId(string name) => serverName.Value = name;

    public void SetFoundationTutorialComplete() => foundationTutorialCompleted.Value = true;

    /// <summary>
    /// Only ends the automatic completion of the tutorial. The launch time is set separately by
    /// InitFirstLaunch.
    /// </summary>
    public void SetFirstLaunch() => tutorialAutoComplete.Value = false;

    public void SetApplicationVersion(string version) => applicationVersion = version;

    /// <summary>
    /// Overwrites both values with the given totals; it does not add to the earlier count.
    /// </summary>
    public void SetTransactions(int count, double lastTs) => (TransactionsCount, LastTransactionTs) = (count, lastTs);

    public void SetDrops(int count, double lastTs) => (DropsCount, LastDropTs) = (count, lastTs);

    /// <summary>Grants the daily reward if it is due.</summary>
    public void RegularReward()
    {
        // Whether the reward is due is decided by the action's own Check, so the caller may try at
        // any time and nothing is made when it refuses.
        var action = References.Actions["daily_reward"];
        if (action.Check(this, Arguments.None))
            action.Make(this, Arguments.None);
    }

    public void ShowNotificationMessage(NotifyHudType type, string term) => ShowNotification?.Invoke(type, term);

    /// <summary>Marks the save dirty.</summary>
    public static void Save() => SavedFields.MarkChanged();

    /// <summary>
    /// Returns the time at which the play clock of a save goes on. Older saves have none: their times were game time.
    /// </summary>
    /// <param name="saved">The "player" section.</param>
    /// <param name="now">The game time, at which the clock of a new player starts.</param>
    public static double GetPlayTs(DataNode saved, double now) =>
        saved.GetDouble("play_ts", saved.GetDouble("last_save_ts") is > 0 and var closed ? closed : now);

    /// <summary>
    /// Draws a four-digit suffix from 5000 upwards. Names are not compared with those of other
    /// players, so two can be the same.
    /// </summary>
    public static string GenerateDefaultName() => $"Player{RandomSource.World.Range(5000, 10000)}";

    public void Dispose()
    {
        if (isDisposed)
            return;
        // Set before any part is disposed, so a call back into Dispose from a part returns at
        // once.
        isDisposed = true;
        name.Changed -= OnNameChanged;
        SocialConnect.OnChange -= Save;
        // ToList takes a snapshot, since a part that changes Parts while being disposed would
        // otherwise break the enumeration.
        foreach (var part in Parts.Values.OfType<IDisposable>().ToList())
            AnalyticsService.RunIsolated(part.Dispose);
    }

    void InitFirstLaunch(bool isNewCharacter)
    {
        if (isNewCharacter)
            Character.Init(Name, TimeNow, true, 0, null, this, "");
        // Must run after the inventory exists: starting researches can grant items.
        Researches.BuyStartResearches();
        // A nonzero time is what keeps later loads from running this method again. It is set after
        // the start researches, so an exception there leaves the launch unrecorded.
        FirstLaunchTs = TimeNow;
        SetFirstLaunch();
    }

    void ReadOpponentNames(DataNode node)
    {
        // Registered before the early return below, so that loaded names are written back just as
        // drawn ones are.
        Saved.Custom("opponent_names", writer => writer.WriteValue(OpponentNames));
        foreach (var (id, opponent) in node)
            OpponentNames.Add(id, RawValue.ToText(opponent));
        if (OpponentNames.Count > 0)
            return;
        // Pick each name from a separate slice of the list to avoid duplicates.
        string[] bases = ["Enemy_Base_01_9", "Enemy_Base_01_10", "Enemy_Base_01_11", "Enemy_Base_02_59"];
        // Integer division gives equal slices and ignores the remainder: 10 names and 4 bases make
        // a part of 2, with slices at 0-1, 2-3, 4-5 and 6-7, and the last two names are not used.
        // The list needs at least four names for a slice to hold one.
        var part = References.Names.Count / bases.Length;
        foreach (var (i, id) in bases.Index())
            OpponentNames.Add(id, References.Names[RandomSource.World.Range(i * part, (i + 1) * part)]);
        // Without this the drawn names might not be saved, and the next launch would draw others.
        Save();
    }

    void OnNameChanged(IProperty property)
    {
        // With no analytics manager the name is not reported, but the save is still marked dirty.
        GameRoot.Current.AnalyticsManager?.SetName(Name);
        Save();
    }
}
