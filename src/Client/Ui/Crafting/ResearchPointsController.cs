using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Client.Ui.Crafting;

public sealed class ResearchPointsController : ControllerBase
{
    public CustomText PointsAmountLabel { get; set; } = null!;

    public void Init(GameManager manager)
    {
        var points = manager.Player!.Resources["research_points"];
        UntilDisposed.OnAmount(points, ShowAmount);
        ShowAmount(points, 0, points.GetAmount());
        CallInited();
    }

    void ShowAmount(IResource resource, double oldValue, double newValue) =>
        PointsAmountLabel.Text = $"{Math.Max(newValue, 0)}";
}
