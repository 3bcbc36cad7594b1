using System.Collections.ObjectModel;
using Emberhold.Framework.Data;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;

namespace Emberhold.Game.Model.Presentation;

/// <summary>The named curves of content/curves.json, each stored as pairs of time and value.</summary>
public sealed class CurvesReferences() : ReadOnlyDictionary<string, Curve>(Load())
{
    /// <summary>Throws if there is no such curve.</summary>
    public Curve GetByKey(string key) => this[key];

    static OrderedDictionary<string, Curve> Load() =>
        JsonReader
            .ReadNode(Content.ReadText("curves", ".json") ?? "{}")
            .ToMap(
                static (curves, key) =>
                    Curve.Smooth([.. curves.GetVector2List(key).Select(point => (point.X, point.Y))])
            );
}
