using Emberhold.Game.Core;
using Emberhold.Game.Model.Tools;

namespace Emberhold.Game.Model.Characters;

/// <summary>A living being, as far as the rules of its things know it.</summary>
public interface ICharacter : IEntity
{
    bool IsDead { get; }

    /// <summary>What it works with when it has no tool.</summary>
    ToolDescription DefaultToolDescription { get; }

    /// <summary>Lets go of what a dead one leaves behind, once. The living keep everything.</summary>
    void CheckAndMakeDrop();
}
