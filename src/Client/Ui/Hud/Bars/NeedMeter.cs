using Emberhold.Client.Common;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Hud.Bars;

/// <summary>A slim bar for a need such as hunger. It drains as the need grows and changes colour once critical.</summary>
public sealed class NeedMeter : ControllerBase
{
    float criticalAmount;

    public string Stat { get; set; } = "";

    public Image Fill { get; set; } = null!;

    public Color NormalColor { get; set; }

    public Color CriticalColor { get; set; }

    public void Init(CharacterModel character)
    {
        var need = character.Stats[Stat];
        criticalAmount = character.CriticalAmount(Stat);
        UntilDisposed.OnAmount(need, Show);
        Show(need, 0, need.GetAmount());
        CallInited();
    }

    void Show(IResource resource, double oldValue, double newValue)
    {
        Fill.FillAmount = 1 - (float)(newValue / resource.NeedMaximum());
        Fill.Color = newValue >= criticalAmount ? CriticalColor : NormalColor;
    }
}
