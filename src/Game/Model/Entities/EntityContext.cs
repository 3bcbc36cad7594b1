using System.Diagnostics.CodeAnalysis;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.ModelViews;

namespace Emberhold.Game.Model.Entities;

/// <summary>What all entities of the game share.</summary>
public sealed class EntityContext(References references, GameManagerModelView modelView, ITsNow tsNow)
{
    IEntity? player;
    Arguments? arguments;

    public References References => references;

    public GameManagerModelView ModelView => modelView;

    public ITsNow TsNow => tsNow;

    public bool HasPlayer => player is not null;

    /// <summary>The player of this machine. Reading it before there is one is a fault.</summary>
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

    /// <summary>For rules that nobody gives arguments: they know the "player".</summary>
    public Arguments Arguments => arguments ??= new Arguments { ["player"] = Player };
}
