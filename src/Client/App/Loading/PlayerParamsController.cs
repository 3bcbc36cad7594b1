using System.Globalization;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Loading;

/// <summary>Shows the player's health, energy, hunger and thirst on the loading screen.</summary>
public sealed class PlayerParamsController : Component
{
    const double LowFraction = 0.2;

    public Color BadColor { get; set; }

    public Color GoodColor { get; set; }

    public CustomText HealthLabel { get; set; } = null!;

    public CustomText EnergyLabel { get; set; } = null!;

    public CustomText HungerLabel { get; set; } = null!;

    public CustomText ThirstLabel { get; set; } = null!;

    public void Init(Player player)
    {
        var stats = player.Character.Stats;
        var health = (LimitedResource)stats[StatIds.Health];
        var amount =
            health.GetAmount() > 0 ? health.GetAmount() : Math.Round(player.RevivedHealthFraction * health.Maximum);
        Show(HealthLabel, amount, health.Maximum);
        EnergyLabel.Text = Format(player.Resources["energy"].GetAmount());
        ShowNeed(HungerLabel, (ConsumableResource)stats[StatIds.Hunger]);
        ShowNeed(ThirstLabel, (ConsumableResource)stats[StatIds.Thirst]);
    }

    static string Format(double amount) => amount.ToString(CultureInfo.InvariantCulture);

    /// <summary>Needs count upwards, so the label shows the remainder.</summary>
    void ShowNeed(CustomText label, ConsumableResource need) =>
        Show(label, (need.Maximum - need.GetAmount()).ToInt(), need.Maximum);

    void Show(CustomText label, double amount, double maximum)
    {
        label.Text = Format(amount);
        label.Color = amount / maximum <= LowFraction ? BadColor : GoodColor;
    }
}
