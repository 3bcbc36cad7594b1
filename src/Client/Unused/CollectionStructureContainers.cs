using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Effects;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>The parts of a vehicle's construction site, beside its <see cref="CollectionStructureController"/>.</summary>
public sealed class TransportCollectionStructureContainer : Component
{
    public required Transform TransportRoot { get; init; }

    public required SceneObject MeshGo { get; init; }
}

/// <summary>The parts of a generator's construction site, beside its <see cref="CollectionStructureController"/>.</summary>
public sealed class GeneratorCollectionStructureContainer : Component
{
    public List<Particles> FxObjects { get; init; } = [];

    public required Animator GeneratorAnimator { get; init; }

    public required SfxInstanceController SfxInstanceController { get; init; }
}
