using System.Globalization;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Loading;

/// <summary>
/// Shows the player's health, energy, hunger and thirst on the loading screen. A dead character shows those with which it will revive.
/// </summary>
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
        var revives = health.GetAmount() <= 0;
        var amount = revives ? Math.Round(player.RevivedHealthFraction * health.Maximum) : health.GetAmount();
        Show(HealthLabel, amount, health.Maximum);
        EnergyLabel.Text = Format(player.Resources["energy"].GetAmount());
        ShowNeed(HungerLabel, StatIds.Hunger);
        ShowNeed(ThirstLabel, StatIds.Thirst);

        // Needs count upwards, so the label shows the remainder.
        void ShowNeed(CustomText label, string id)
        {
            var need = (ConsumableResource)stats[id];
            var missing = revives ? player.Character.AvatarDescription.Stats.GetValueOrDefault(id) : need.GetAmount();
            Show(label, (need.Maximum - missing).ToInt(), need.Maximum);
        }
    }

    static string Format(double amount) => amount.ToString(CultureInfo.InvariantCulture);

    void Show(CustomText label, double amount, double maximum)
    {
        label.Text = Format(amount);
        label.Color = amount / maximum <= LowFraction ? BadColor : GoodColor;
    }
}
