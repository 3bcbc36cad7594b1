using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Client.Ui.Crafting;

public sealed class ResearchPointsController : ControllerBase
{
    IResource? points;

    public CustomText PointsAmountLabel { get; set; } = null!;

    public void Init(GameManager manager)
    {
        points = manager.Player!.Resources["research_points"];
        points.AmountChanged += ShowAmount;
        ShowAmount(points, 0, points.GetAmount());
        CallInited();
    }

    public override void Dispose()
    {
        points?.AmountChanged -= ShowAmount;
        CallDispose();
    }

    void ShowAmount(IResource resource, double oldValue, double newValue) =>
        PointsAmountLabel.Text = $"{Math.Max(newValue, 0)}";
}
