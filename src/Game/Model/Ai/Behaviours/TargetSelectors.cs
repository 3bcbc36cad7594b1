using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.Model.Ai.Behaviours;

public interface ITargetSelectorDescription : ITyped;

public class TargetSelectorDescription(DataNode node) : ITargetSelectorDescription
{
    public string Type { get; } = node.GetString("type");
}

public class EnemyTargetSelectorDescription(DataNode node) : TargetSelectorDescription(node)
{
    [DslField("avatars_detect", "avatars")]
    public HashSet<string> AvatarIds { get; } = node.GetHashSetList("avatars_detect");

    public virtual bool Matches(CharacterModel character) => AvatarIds.Contains(character.AvatarDescription.Id);

    public CharacterModel? FindClosestMatch(Agent npc) =>
        npc.FindNearest(this, static (self, _, candidate) => !candidate.IsDead && self.Matches(candidate));
}

/// <summary>Chooses the character that a behaviour acts on.</summary>
public interface ITargetSelector
{
    CharacterModel? Target { get; }

    void Update(Agent npc);
}

public abstract class TargetSelector<TDescription>(TDescription description) : ITargetSelector
{
    public CharacterModel? Target { get; private set; }

    protected TDescription Description => description;

    protected CharacterModel? LivingTarget => Target is { IsDead: false } ? Target : null;

    public void Update(Agent npc) => Target = Select(npc);

    protected abstract CharacterModel? Select(Agent npc);
}

public sealed class PlayerTargetSelector(TargetSelectorDescription description)
    : TargetSelector<TargetSelectorDescription>(description)
{
    protected override CharacterModel Select(Agent npc) => LivingTarget ?? npc.PlayerCharacter;
}

public sealed class PlayerCharacterTargetSelector(TargetSelectorDescription description)
    : TargetSelector<TargetSelectorDescription>(description)
{
    protected override CharacterModel Select(Agent npc) => npc.PlayerCharacter;
}

public sealed class CharacterTargetSelector(TargetSelectorDescription description)
    : TargetSelector<TargetSelectorDescription>(description)
{
    protected override CharacterModel Select(Agent npc) => npc.Owner;
}

/// <summary>Keeps its target until it dies.</summary>
public sealed class EnemyTargetSelector(EnemyTargetSelectorDescription description)
    : TargetSelector<EnemyTargetSelectorDescription>(description)
{
    protected override CharacterModel? Select(Agent npc) => LivingTarget ?? Description.FindClosestMatch(npc);
}

sealed class TargetSelectorTypes : TypeTable<ITargetSelector, ITargetSelectorDescription>
{
    public TargetSelectorTypes()
    {
        Add<PlayerTargetSelector>("player");
        Add<PlayerCharacterTargetSelector>("player_character");
        Add<CharacterTargetSelector>("character");
        Add<EnemyTargetSelector>("enemy");
    }
}
