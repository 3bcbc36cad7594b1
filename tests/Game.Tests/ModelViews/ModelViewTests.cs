using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.ModelViews;
using Xunit;

namespace Emberhold.Game.Tests.ModelViews;

public class ModelViewTests
{
    readonly List<string> log = [];

    [Fact]
    public void SecondsRateTicksOncePerNewSecond()
    {
        var clock = new TsNow(12.9, 100);
        var system = new SecondsRateSystem(clock);
        var view = new SecondsRateModelView();
        view.OnTick += () => log.Add($"{clock.Now}");
        system.Add(view);
        system.Update(0);
        system.Update(0);
        clock.Sync(15.2);
        system.Update(0);
        clock.Sync(15.9);
        system.Update(0);
        Assert.Equal(["12.9", "15.2"], log);
    }

    [Fact]
    public void TimerCompletesOnce()
    {
        var system = new TimerSystem();
        var timer = new TimerModelView(1);
        timer.AddListener(() => log.Add("forgotten"));
        timer.AddListener(() => log.Add("over"));
        system.Add(timer);
        system.Update(0.5);
        Assert.Empty(log);
        for (var i = 0; i < 3; i++)
            system.Update(0.5);
        Assert.Equal(["over"], log);
    }

    [Fact]
    public void FirstFrameModeWinsUntilReset()
    {
        var frame = new UiFrameModelView();
        frame.OnDrawOnlyUpperUi += () => log.Add("only dialog");
        frame.OnDrawAll += () => log.Add("all");
        frame.OnSetUiLight += () => log.Add("light");
        frame.OnResetUiLight += () => log.Add("no light");
        frame.ResetFrameMode();
        frame.SetFrameMode(false, false);
        frame.SetFrameMode(true, true);
        Assert.Empty(log);
        Assert.True(frame.DrawAll);
        frame.ResetFrameMode();
        frame.SetFrameMode(true, true);
        Assert.False(frame.DrawAll);
        frame.ResetFrameMode();
        Assert.Equal(["only dialog", "light", "all", "no light"], log);
    }

    [Fact]
    public void SelectionRaisesEveryAssignmentNestedFirst()
    {
        var selection = new Selection<string>();
        selection.Selected += (_, _, item) =>
        {
            if (item == "b")
                selection.Item = null;
        };
        selection.Selected += (_, old, item) => log.Add($"{old}-{item}");
        foreach (var item in (string[])["a", "a", "b"])
            selection.Item = item;
        Assert.Equal(["-a", "a-a", "b-", "a-b"], log);
        Assert.Null(selection.Item);
    }
}
