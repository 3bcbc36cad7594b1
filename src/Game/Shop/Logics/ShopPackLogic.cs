using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Logics;

/// <summary>A rule that changes how a pack looks while it is on screen. Nothing of it is saved.</summary>
public abstract class ShopPackLogicViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>The logic runs only while this passes.</summary>
    public IRequirement WorkRequirement { get; } = node.TryGetDescription<IRequirement>("work_requirement");

    /// <summary>True if the logic starts again after it has stopped or completed.</summary>
    [DslField("restartable")]
    public bool IsRestartable { get; } = node.GetBool("restartable");
}

public interface IShopPackLogic : IDisposable
{
    event Action? StateChanged;

    /// <summary>Starts, ticks or stops the logic, according to its work requirement.</summary>
    void Update();
}

public abstract class ShopPackLogic<TDescription, TContainer>(
    IShopHost host,
    TDescription description,
    TContainer container
) : IShopPackLogic
    where TDescription : ShopPackLogicViewDescription
{
    bool isInited;

    public event Action? StateChanged;

    protected TDescription Description => description;

    protected TContainer Container => container;

    protected Player Player => host.Player!;

    protected double Now => Player.TimeNow;

    protected bool IsActive { get; set; }

    public void Update()
    {
        if (!Passes(description.WorkRequirement))
        {
            if (!IsActive)
                return;
            IsActive = false;
            OnStop();
            CallStateChanged();
        }
        else if (IsActive)
        {
            OnUpdate();
        }
        else if (!isInited || description.IsRestartable)
        {
            IsActive = isInited = true;
            OnInit();
        }
    }

    public virtual void Dispose() { }

    protected abstract void OnInit();

    protected virtual void OnUpdate() { }

    protected virtual void OnStop() { }

    protected bool Passes(IRequirement requirement) => requirement.Check(Player, Arguments.None);

    protected void CallCompleted()
    {
        IsActive = false;
        CallStateChanged();
    }

    protected void CallStateChanged() => StateChanged?.Invoke();
}

/// <summary>Runs the logics of one card or dialog. A logic that throws is reported once and dropped.</summary>
public sealed class ShopPacksLogicSupervisor(
    IShopHost host,
    IEnumerable<ShopPackLogicViewDescription> descriptions,
    IShopLogicContainer container
) : IDisposable
{
    readonly List<IShopPackLogic> logics = [];

    /// <summary>Tells the owner to check its payment again.</summary>
    public event Action? OnStateChanged;

    /// <summary>Call after drawing the pack's own content, which the logics draw over.</summary>
    public void Init()
    {
        container.HideAllLogicsObjects();
        foreach (var description in descriptions)
            try
            {
                logics.Add(
                    FactoryManager.Factory.Build<IShopPackLogic>(description.Type, host, description, container)
                );
                logics[^1].StateChanged += () => OnStateChanged?.Invoke();
            }
            catch (Exception)
            {
                // The factory has reported it.
            }
        Update();
    }

    public void Update()
    {
        for (var i = 0; i < logics.Count; i++)
        {
            var logic = logics[i];
            try
            {
                logic.Update();
            }
            catch (Exception exception)
            {
                AnalyticsService.TrackException(exception);
                logic.Dispose();
                logics.Remove(logic);
                i--;
            }
        }
    }

    public void Dispose()
    {
        logics.ForEach(logic => logic.Dispose());
        logics.Clear();
    }
}
