using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Locations.Bushes;

public sealed class BushObjectView(string id, DataNode node) : ScatteredObjectView(id, node);
