using System.Diagnostics.CodeAnalysis;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.ModelViews;

namespace Emberhold.Game.Model.Entities;

/// <summary>Services shared by all entities.</summary>
public sealed class EntityContext(References references, GameManagerModelView modelView, ITsNow tsNow)
{
    IEntity? player;
    Arguments? arguments;

    public References References => references;

    public GameManagerModelView ModelView => modelView;

    public ITsNow TsNow => tsNow;

    /// <summary>Null where nothing needs to happen by itself, as on stages.</summary>
    public ITimers? Timers { get; init; }

    public bool HasPlayer => player is not null;

    /// <summary>The local player. Throws if not set yet.</summary>
    [AllowNull]
    public IEntity Player
    {
        get => player ?? throw new InvalidOperationException("There is no player yet.");
        set
        {
            player = value;
            arguments = null;
        }
    }

    /// <summary>Default rule arguments, containing only "player".</summary>
    public Arguments Arguments => arguments ??= new Arguments { ["player"] = Player };
}
