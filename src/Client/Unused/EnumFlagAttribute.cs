namespace Emberhold.Client.Unused;

/// <summary>Tells an inspector to show a flags enum as a grid of toggles.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class EnumFlagAttribute(int columnCount) : Attribute
{
    public int ColumnCount => columnCount;
}
