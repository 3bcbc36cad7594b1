using Emberhold.Client.Common.Kit;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Client.App.Loading;

/// <summary>Loading screen for travel to a location or the map: destination, player stats and a tip.</summary>
public sealed class LocationScreenController : LoadingScreenController
{
    const string DefaultMap = "0";
    const string ShownTipsPreference = "shown_tips";

    GameManager manager = null!;

    public TermText TipCaptionLocalize { get; set; } = null!;

    public TermText TipTextLocalize { get; set; } = null!;

    public SceneObject TipImageGo { get; set; } = null!;

    public Image TipImage { get; set; } = null!;

    /// <summary>Panel with the location's time and temperature.</summary>
    public SceneObject LocationParametersGo { get; set; } = null!;

    public Image DayNightIcon { get; set; } = null!;

    public CustomText TimeLabel { get; set; } = null!;

    public CustomText TemperatureLabel { get; set; } = null!;

    public Sprite Day { get; set; } = null!;

    public Sprite Night { get; set; } = null!;

    public Sprite Twilight { get; set; } = null!;

    public Image LocationImage { get; set; } = null!;

    public Sprite MapSprite { get; set; } = null!;

    public CustomText LocationNameLabel { get; set; } = null!;

    public SceneObject ThreatLevelPanelGo { get; set; } = null!;

    /// <summary>One icon per threat level.</summary>
    public List<Image> ThreatLevelList { get; set; } = [];

    public PlayerParamsController PlayerParamsController { get; set; } = null!;

    /// <summary>Shown for the map and for places that are not in <see cref="Backgrounds"/>.</summary>
    public SceneObject DefaultBackground { get; set; } = null!;

    /// <summary>Backgrounds by map location id.</summary>
    public Dictionary<string, SceneObject> Backgrounds { get; } = [];

    /// <summary>False when going to the map.</summary>
    public bool IsLocation { get; set; }

    public override void Init(GameManager manager)
    {
        this.manager = manager;
        base.Init(manager);
    }

    public override void Show()
    {
        var (mapLocation, level) = GetDestination(manager.Player!);
        var background = IsLocation
            ? Backgrounds.GetValueOrDefault(mapLocation.Id, DefaultBackground)
            : DefaultBackground;
        foreach (var candidate in Backgrounds.Values.Append(DefaultBackground))
            candidate.Active = candidate == background;
        base.Show();
        PlayerParamsController.Init(manager.Player!);
        LocationParametersGo.Active = IsLocation;
        if (IsLocation)
        {
            ShowLocation(mapLocation, level);
            return;
        }
        Show("tips_globalmap_caption", MapSprite, "global_map");
        ThreatLevelPanelGo.Active = false;
    }

    void ShowLocation(GlobalMapLocationDescription mapLocation, int level)
    {
        var location = manager.References.GlobalMapsView[DefaultMap].Locations[mapLocation.Id];
        var name = location.Levels.ElementAtOrDefault(level)?.Name is { Length: > 0 } own ? own : location.Name;
        Show(name, manager.LoadManager.GetSprite(location.LargeIcon), location.TipsCategory);
        if (manager.Player!.OpponentNames.TryGetValue(mapLocation.Id, out var opponent))
            LocationNameLabel.Text = World.Texts.Translate("ui_destination_players_base", Markup.Escape(opponent));
        ShowThreat(manager.References.LocationsView[mapLocation.Levels[level]].Difficulty);
        var clock = manager.DayNightTimeManager;
        TimeLabel.Text = TextHelper.ParsTimeDigits(clock.CurrentTimeSeconds, isHours: true);
        TemperatureLabel.Text = $"{clock.GetTemperature(location.Temperature[0], location.Temperature[1])} °C";
        DayNightIcon.Sprite = clock.CurrentState switch
        {
            DayNightState.Night => Night,
            DayNightState.Day => Day,
            _ => Twilight,
        };
        DayNightIcon.SetNativeSize();
    }

    /// <summary>A dead player is on the way home.</summary>
    static (GlobalMapLocationDescription MapLocation, int Level) GetDestination(Player player)
    {
        var movement = player.GlobalMapMovement;
        return player.Character.IsDead
            ? (movement.GlobalMapDescription.Locations[movement.HomeLocationId], 0)
            : (movement.GlobalMapLocationDescription, movement.CurrentLevel);
    }

    void ShowThreat(int difficulty)
    {
        ThreatLevelPanelGo.Active = difficulty != 0;
        for (var i = 0; i < ThreatLevelList.Count; i++)
            ThreatLevelList[i].Color = ThreatLevelList[i].Color.WithAlpha(i < difficulty ? 1 : 0.5f);
    }

    void Show(string nameTerm, Sprite? sprite, string tipsCategory)
    {
        LocationNameLabel.Text = World.Texts.Translate(nameTerm);
        LocationImage.Sprite = sprite;
        var shownTips = World.Preferences.GetText(ShownTipsPreference).Split(',').ToList();
        var tip = manager.References.Tips.GetRandomTip(tipsCategory, manager.Player!, Arguments.None, shownTips);
        World.Preferences.SetText(ShownTipsPreference, string.Join(',', shownTips));
        (TipCaptionLocalize.Term, TipTextLocalize.Term) = (tip?.Caption ?? "", tip?.Text ?? "");
        TipImage.Sprite = manager.LoadManager.GetSprite(tip?.Image ?? "");
        TipImageGo.Active = TipImage.Sprite is not null;
        TipImage.SetNativeSize();
    }
}
