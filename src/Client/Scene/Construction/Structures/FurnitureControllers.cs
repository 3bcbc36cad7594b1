using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Client.Scene.Locations;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>Furniture that is a target only to repair it, or to smash it during a siege.</summary>
public class DecorationStructureController : UsableStructureController
{
    public override bool CheckUse => IsSiege ? CanBeDamaged : IsBroken;

    public override string ControllerTag => GetTag("furniture");
}

/// <summary>A decoration that can also be used outside a siege.</summary>
public sealed class UsableDecorationStructureController : DecorationStructureController
{
    public override bool CheckUse => !IsSiege || CanBeDamaged;
}

/// <summary>Debris that can be taken apart, except during a siege.</summary>
public sealed class JunkStructureController : UsableStructureController
{
    public override bool CheckUse => !BuilderController.LocationModel.IsSiege;

    public override string ControllerTag => "disassemble_building";
}

/// <summary>A place to wash. The action's view switches its effects.</summary>
public sealed class CleanlinessStructureController : UsableStructureController
{
    /// <summary>The character's position while washing.</summary>
    public required Transform UsePoint { get; init; }

    public override string ControllerTag => IsSiege ? "furniture" : GetTag("cleanliness");

    public void StartFx() => Container.WorkEffects?.Active = true;

    public void StopFx() => Container.WorkEffects?.Active = false;

    protected override void OnAttach() => UntilDisposed.Provide(Building!, "use_point", () => UsePoint.Position);
}

/// <summary>A stand that shows a figure in the clothes it holds, or in plain ones.</summary>
public sealed class DummyStructureController : UsableStructureController
{
    /// <summary>Seconds for which a gesture plays before the figure freezes in it.</summary>
    const float PoseSeconds = 0.7f;

    CharacterPreview? figure;
    (CharacterGenerationData? Body, int Pose) shown;

    /// <summary>Multiplies the figure's colours, so that it does not pass for a person.</summary>
    public required Color FigureTint { get; init; }

    /// <summary>The emotion that each pose freezes. Other poses stand at ease.</summary>
    public required IReadOnlyDictionary<int, int> PoseEmotions { get; init; }

    public override string ControllerTag => Building!.Id;

    DummyBuilding Dummy => (DummyBuilding)Building!;

    protected override void OnAttach()
    {
        Dummy.Changed += OnChanged;
        Dummy.OnGenderChanged += OnStyleChanged;
        Dummy.OnPoseChanged += OnStyleChanged;
        UntilDisposed.Add(() =>
        {
            Dummy.Changed -= OnChanged;
            Dummy.OnGenderChanged -= OnStyleChanged;
            Dummy.OnPoseChanged -= OnStyleChanged;
            figure?.Dispose();
        });
    }

    protected override void UpdateState(bool isBroken)
    {
        base.UpdateState(isBroken);
        // The figure takes the place of the bare stand.
        Container.Renderers.ForEach(static renderer => renderer.Enabled = false);
        UpdateView();
    }

    /// <summary>Hiding a figure ends its pose.</summary>
    protected override void OnEnabled()
    {
        shown = default;
        if (IsInitialized)
            UpdateView();
    }

    void OnChanged(IBuilding building) => UpdateView();

    void OnStyleChanged(int value) => UpdateView();

    void UpdateView()
    {
        var body = IsBroken ? null : (CharacterGenerationData?)CharacterGenerationData.OfDummy(Dummy);
        if ((body, Dummy.Pose) == shown)
            return;
        shown = (body, Dummy.Pose);
        figure?.Dispose();
        if (body is not { } dressed)
            return;
        figure = new CharacterPreview(dressed.Gender, Container.RotatorController.Object);
        figure.SetLayer(Layers.Default);
        figure.GenerateBody(dressed);
        figure.Container!.Transform.LocalRotation = Angles.FromYaw(180);
        var skin = figure.MeshRenderer!;
        // Without the x-ray tag of characters, so that it does not show through walls.
        skin.Material = new Material("lit", "dummy") { Texture = skin.Material!.Texture, Color = FigureTint };
        var animator = figure.Container.AnimatorController;
        if (PoseEmotions.TryGetValue(Dummy.Pose, out var emotion))
            animator.ShowEmotion(emotion);
        animator.After(PoseSeconds, () => animator.Animator.Speed = 0);
    }
}
