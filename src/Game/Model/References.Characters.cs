using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Ai.Behaviours;
using Emberhold.Game.Model.Ai.Conditions;
using Emberhold.Game.Model.Ai.Graphs;
using Emberhold.Game.Model.Ai.Nodes;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    /// <summary>The states that every character has.</summary>
    public Descriptions<IStateDescription> States { get; } = Family.TypedRecords<IStateDescription>("states");

    public Descriptions<IEffectDescription> Effects { get; } = Family.TypedRecords<IEffectDescription>("effects");

    public Descriptions<EffectViewDescription> EffectViews { get; } =
        Family.TypedRecords<EffectViewDescription>("effect_views");

    /// <summary>The base avatars, excluding variants.</summary>
    public Descriptions<AvatarDescription> Avatars { get; }

    /// <summary>Variants of <see cref="Avatars"/>.</summary>
    public Descriptions<AvatarDescription> AvatarExtensions { get; }

    public Descriptions<AvatarViewDescription> AvatarsView { get; } =
        Family.Records<AvatarViewDescription>("avatars_view");

    /// <summary>Behaviours that are shared between avatars or added at runtime.</summary>
    public Descriptions<IBehaviourDescription> Behaviours { get; } =
        Family.TypedRecords<IBehaviourDescription>("behaviours");

    /// <summary>State machine nodes that several behaviours share.</summary>
    public Descriptions<IBehaviourNodeDescription> ExternalBehaviourNodes { get; } =
        Family.TypedRecords<IBehaviourNodeDescription>("external_behaviour_nodes");

    public Descriptions<IBehaviourTreeNodeDescription> BehaviourTreeNodes { get; } =
        Family.Rules<IBehaviourTreeNodeDescription>("behaviour_tree_nodes");

    public Descriptions<IBehaviourNodeConditionDescription> BehaviourTreeConditions { get; } =
        Family.Rules<IBehaviourNodeConditionDescription>("behaviour_tree_conditions");

    public Descriptions<BlackboardDescription> Blackboards { get; } =
        Family.Records<BlackboardDescription>("blackboards");

    public Descriptions<TargetProfileDescription> TargetProfiles { get; } =
        Family.Records<TargetProfileDescription>("target_profiles");

    /// <summary>Looks up a base avatar or a variant.</summary>
    public bool TryGetAvatarDescription(string id, [MaybeNullWhen(false)] out AvatarDescription avatar) =>
        Avatars.TryGetValue(id, out avatar) || AvatarExtensions.TryGetValue(id, out avatar);

    AvatarDescription? BuildAvatarExtension(string id, DataNode node)
    {
        if (Avatars.TryGetValue(node.GetString("base_id"), out var baseAvatar))
            return new AvatarDescription(id, node, baseAvatar, this);
        AnalyticsService.TrackClientError(
            $"Avatar \"{id}\" is a variant of \"{node.GetString("base_id")}\", which is missing."
        );
        return null;
    }

    public Descriptions<DeathAnimationView> DeathAnimationViews { get; } =
        Family.Records<DeathAnimationView>("death_animation_views");

    public Descriptions<AvatarDeathAnimationsViewDescription> AvatarDeathAnimationViews { get; } =
        Family.TypedRecords<AvatarDeathAnimationsViewDescription>("death_animation_associations");
}
