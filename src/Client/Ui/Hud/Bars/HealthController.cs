using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Bars;

public sealed class HealthContainer : Component
{
    public required SceneObject RootGo { get; set; }

    /// <summary>Marks characters that fight like players.</summary>
    public SceneObject? BotAutoGo { get; set; }

    public CustomText? CharacterNameLabel { get; set; }

    public required CustomText HealthAmountLabel { get; set; }

    /// <summary>A plate that is tinted by attitude.</summary>
    public Image? BarLabel { get; set; }

    public required BarAnimation BarAnimation { get; set; }

    /// <summary>Tints of the bar and the plate. An attitude without an entry leaves both unchanged.</summary>
    public Dictionary<Attitude, (Color Bar, Color Plate)> AttitudeColors { get; set; } = [];

    public EffectStatusRowView? EffectStatusRow { get; set; }
}

/// <summary>The health bar of one character, with its name and status effects. Hidden while detached.</summary>
public sealed class HealthController : ControllerBase
{
    /// <summary>Bots are marked during the second half of each period, in seconds of game time.</summary>
    const long BotMarkerPeriod = 1200;

    GameManager manager = null!;
    EffectStatusRowController? effects;
    LimitedResource? health;
    Player? renamedPlayer;

    public HealthContainer Container { get; set; } = null!;

    /// <summary>Null while detached.</summary>
    public CharacterModel? Character { get; private set; }

    AvatarViewDescription? View => manager.References.AvatarsView.GetValueOrDefault(Character!.AvatarDescription.Id);

    public void Init(GameManager manager)
    {
        this.manager = manager;
        if (Container.EffectStatusRow is { } row)
            effects ??= new EffectStatusRowController(row, manager);
        Container.RootGo.Active = Character is not null;
        CallInited();
    }

    /// <summary>Shows a character's health until it dies. A dead character hides the bar.</summary>
    public void Attach(CharacterModel character)
    {
        Detach();
        if (character.IsDead)
            return;
        Character = character;
        health = character.Stats.Get<LimitedResource>(StatIds.Health);
        health.AmountChanged += OnHealthChanged;
        health.BoostChanged += OnHealthChanged;
        World.Texts.LanguageChanged += ShowName;
        renamedPlayer = manager.Player?.Character == character ? manager.Player : null;
        renamedPlayer?.OnSetPlayerName += OnRenamed;

        if (Container.AttitudeColors.TryGetValue(character.Attitude, out var colors))
        {
            Container.BarAnimation.Bar.Color = colors.Bar;
            Container.BarLabel?.Color = colors.Plate;
        }
        Container
            .BotAutoGo
            ?.Active = View is { IsBot: true } && manager.TsNow.Now.ToLong() % BotMarkerPeriod > BotMarkerPeriod / 2;
        ShowName();
        effects?.Attach(character);
        Container.RootGo.Active = true;
        Reset();
    }

    public void Detach()
    {
        Container.BarAnimation.Stop();
        Container.RootGo.Active = false;
        if (health is null)
            return;
        effects?.Detach();
        World.Texts.LanguageChanged -= ShowName;
        renamedPlayer?.OnSetPlayerName -= OnRenamed;
        health.AmountChanged -= OnHealthChanged;
        health.BoostChanged -= OnHealthChanged;
        (Character, health, renamedPlayer) = (null, null, null);
    }

    /// <summary>Jumps to the current value without animating.</summary>
    public void Reset()
    {
        if (health is not null)
            Container.BarAnimation.SetValue(ShowAmount(health));
    }

    protected override void OnDispose()
    {
        Detach();
        effects?.Dispose();
        effects = null;
    }

    void OnHealthChanged(IResource resource, double oldValue, double newValue)
    {
        Container.BarAnimation.AnimateValue(ShowAmount((LimitedResource)resource));
        if (Character is { IsDead: true })
            Detach();
    }

    /// <summary>Writes the number and returns the fill fraction.</summary>
    float ShowAmount(LimitedResource resource)
    {
        var amount = Math.Max(resource.GetAmount(), 0);
        Container.HealthAmountLabel.Text = $"{amount.ToInt()}";
        return resource.Maximum > 0 ? (float)(amount / resource.Maximum) : 0;
    }

    void OnRenamed(string name) => ShowName();

    void ShowName() =>
        Container
            .CharacterNameLabel
            ?.Text =
                renamedPlayer?.Name
                ?? (Character!.Name == View?.Name ? World.Texts.Translate(Character.Name) : Character.Name);
}
