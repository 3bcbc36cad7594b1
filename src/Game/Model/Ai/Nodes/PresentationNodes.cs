using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.Model.Ai.Nodes;

public abstract class SpeechTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    [DslField("hud")]
    public NotifyHudType HudType { get; } = (NotifyHudType)node.GetInt("hud");

    public float Duration { get; } = node.GetFloat("duration", 2);
}

public sealed class PhraseTreeNodeDescription(DataNode node) : SpeechTreeNodeDescription(node)
{
    [DslField(type: "terms")]
    public string Phrase { get; } = node.GetString("phrase");
}

public sealed class PhraseTreeNode(PhraseTreeNodeDescription description)
    : InstantTreeNode<PhraseTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) =>
        npc.Owner.CallPhrase(Description.Phrase, Description.HudType, Description.Duration);
}

public sealed class RandomPhraseTreeNodeDescription(DataNode node) : SpeechTreeNodeDescription(node)
{
    [DslField(type: "terms")]
    public List<string> Phrases { get; } = node.GetStringList("phrases");
}

public sealed class RandomPhraseTreeNode(RandomPhraseTreeNodeDescription description)
    : InstantTreeNode<RandomPhraseTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc)
    {
        if (Description.Phrases.Count > 0)
            npc.Owner.CallPhrase(Description.Phrases.Random(), Description.HudType, Description.Duration);
    }
}

public abstract class AnimationTreeNodeDescription : BehaviourTreeNodeDescription
{
    protected AnimationTreeNodeDescription(DataNode node)
        : base(node) => AnimationHash = node.GetString("animation") is not "" and var name ? TextHash.Of(name) : 0;

    [DslField("animation")]
    public int AnimationHash { get; }
}

public sealed class SetAnimationTreeNodeDescription(DataNode node) : AnimationTreeNodeDescription(node)
{
    public int Index { get; } = node.GetInt("index");

    public string Sound { get; } = node.GetString("sound");

    /// <summary>Index of the effect to play; a negative one stops all effects.</summary>
    public int Fx { get; } = node.GetInt("fx", -1);
}

public sealed class SetAnimationTreeNode(SetAnimationTreeNodeDescription description)
    : InstantTreeNode<SetAnimationTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) =>
        npc.Owner.CallAnimation(Description.AnimationHash, Description.Index, Description.Sound, Description.Fx);
}

public sealed class SetToolTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public string Tool { get; } = node.GetString("tool");
}

public sealed class SetToolTreeNode(SetToolTreeNodeDescription description)
    : InstantTreeNode<SetToolTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Owner.CallSetTool(Description.Tool);
}
