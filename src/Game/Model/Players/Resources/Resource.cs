using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Players.Resources;

public abstract class ResourceDescription(string id, DataNode node) : TypedDescription(id, node), IResourceDescription
{
    [DslField("is_change")]
    public bool IsCallChange { get; } = node.GetBool("is_change", true);
}

public abstract class Resource<TDescription>(string id, TDescription description, SavedFields saved) : IResource
    where TDescription : ResourceDescription
{
    public event ResourceAmountHandler? AmountChanged;

    public string Id => id;

    public string Type => description.Type;

    public abstract bool IsDefault { get; }

    protected static double Now => GameRoot.Current.TsNow.Now;

    protected TDescription Description => description;

    public abstract double GetAmount();

    /// <summary>Reports and ignores NaN and infinity, which would corrupt the save.</summary>
    public void SetAmount(double value)
    {
        if (double.IsFinite(value))
            Set(value);
        else
            AnalyticsService.TrackClientError($"Resource '{id}' cannot be {value}");
    }

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);

    protected abstract void Set(double value);

    protected void CallAmountChanged(double oldValue, double newValue)
    {
        AmountChanged?.Invoke(this, oldValue, newValue);
        if (description.IsCallChange)
            SavedFields.MarkChanged();
        else
            CryptoManager.BumpVersion();
    }

    protected static bool AreEqual(double one, double other) => Math.Abs(one - other) < 0.0000001;
}
