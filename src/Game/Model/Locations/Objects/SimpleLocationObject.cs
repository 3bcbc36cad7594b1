/*
 * Gives scene objects without a saved model the same keyed property access as other location
 * objects, backed by a plain dictionary.
 */
using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>An unsaved object that is owned and positioned by the scene.</summary>
public sealed class SimpleLocationObject(string id) : ILocationObject
{
    /// <summary>
    /// Present from the start, so GetPosition and GetBounds work before the scene sets real values.
    /// </summary>
    readonly Dictionary<string, IModel> properties = new()
    {
        ["position"] = new ActualProperty<Vector3>(default),
        ["bounds"] = new ActualProperty<Bounds>(default),
    };

    public string UId { get; set; } = "";

    public string LocationObjectId => id;

    public LocationObjectEvents Events => field ??= new(this);

    public T GetProperty<T>(string key)
        where T : class, IModel => (T)properties[key];

    public void SetProperty(string key, IModel property) => properties[key] = property;

    /// <summary>
    /// Writes into the existing property, so code that already holds it sees the new bounds;
    /// SetAsPrimitiveProperty puts a new property in its place instead.
    /// </summary>
    public void SetBounds(Bounds bounds) => GetProperty<IPrimitiveProperty<Bounds>>(PropertyKeys.Bounds).Value = bounds;

    /// <summary>Adds or replaces a property that holds the value, and returns it.</summary>
    public PrimitiveProperty<T> SetAsPrimitiveProperty<T>(string key, T value)
    {
        var property = new NonSerializableProperty<T>(value);
        SetProperty(key, property);
        return property;
    }
}
