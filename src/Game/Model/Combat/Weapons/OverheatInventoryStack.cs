using Emberhold.Framework.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Combat.Weapons;

/// <summary>
/// A weapon with spin-up and heat. Both are measured in seconds and decay in real time while it is idle, including in a
/// bag or offline.
/// </summary>
public sealed class OverheatInventoryStack(WeaponInventoryStackDescription description, DataNode saved)
    : WeaponInventoryStack(description, saved)
{
    const double Bias = 0.01;

    public event Action? OnStartRotorRotate;

    public event Action<bool>? OnHeatingChangeState;

    public event Action<double>? OnTemperatureChanged;

    public event Action<double>? OnRotationChanged;

    /// <summary>Time of the last <see cref="Temperature"/> update.</summary>
    public double LastShootingTime { get; set; } = saved.GetDouble("last_shooting_ts");

    /// <summary>Time of the last <see cref="Rotation"/> update.</summary>
    public double LastRotationTime { get; set; } = saved.GetDouble("last_rotation_ts");

    public double Rotation
    {
        get;
        set
        {
            field = value;
            CallRotationChange(value);
        }
    } = saved.GetDouble("rotation");

    public double Temperature
    {
        get;
        set
        {
            field = value;
            CallTemperatureChanged(value);
        }
    } = saved.GetDouble("temperature");

    /// <summary>True while too hot to fire.</summary>
    public bool CurrentOverheatState { get; private set; } = saved.GetBool("overheat");

    /// <summary>True while an attack action is updating heat and rotation.</summary>
    public bool AttackActionActive { get; set; }

    public void AddHeat(double delta, double heatMax) =>
        Temperature = Math.Max(0, Math.Min(Temperature + delta, heatMax));

    public void AddRotation(double delta, double rotationMax) =>
        Rotation = Math.Max(0, Math.Min(Rotation + delta, rotationMax));

    public bool CheckTemperatureMax(double temperatureMax) => temperatureMax <= Temperature + Bias;

    public bool CheckRotationMax(double rotationMax) => rotationMax <= Rotation + Bias;

    public bool CheckTemperatureMin() => Temperature - Bias <= 0;

    public void SetCurrentOverheatState(bool state)
    {
        if (state == CurrentOverheatState)
            return;
        CurrentOverheatState = state;
        CallOverheat(state);
    }

    /// <summary>Applies cooling for the elapsed time.</summary>
    public void UpdateCurrentTemperature(ITsNow clock, double maxTemperature)
    {
        var elapsed = clock.Now - LastShootingTime;
        if (elapsed <= 0)
            return;
        AddHeat(-elapsed, maxTemperature);
        LastShootingTime = clock.Now;
        if (CheckTemperatureMin())
            SetCurrentOverheatState(false);
    }

    /// <summary>Applies spin-down for the elapsed time.</summary>
    public void UpdateCurrentRotation(ITsNow clock, double maxRotation)
    {
        var elapsed = clock.Now - LastRotationTime;
        if (elapsed <= 0)
            return;
        AddRotation(-elapsed, maxRotation);
        LastRotationTime = clock.Now;
    }

    public void CallRotorRotation() => OnStartRotorRotate?.Invoke();

    public void CallOverheat(bool state) => OnHeatingChangeState?.Invoke(state);

    public void CallTemperatureChanged(double temperature) => OnTemperatureChanged?.Invoke(temperature);

    public void CallRotationChange(double rotation) => OnRotationChanged?.Invoke(rotation);

    public override void Merge(IInventoryStack other) =>
        throw new NotSupportedException("Extended stack merge is not supported");

    protected override DataNode GetState()
    {
        var state = base.GetState();
        state["last_shooting_ts"] = LastShootingTime;
        state["last_rotation_ts"] = LastRotationTime;
        state["rotation"] = Rotation;
        state["temperature"] = Temperature;
        state["overheat"] = CurrentOverheatState;
        return state;
    }
}
