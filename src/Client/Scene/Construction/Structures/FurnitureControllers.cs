using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>Furniture that is a target only to repair it, or to smash it during a siege.</summary>
public sealed class DecorationStructureController : UsableStructureController
{
    public override bool CheckUse => IsSiege ? CanBeDamaged : IsBroken;

    public override string ControllerTag => GetTag("furniture");
}

/// <summary>Debris that can be taken apart, except during a siege.</summary>
public sealed class JunkStructureController : UsableStructureController
{
    public override bool CheckUse => !BuilderController.LocationModel.CheckTrigger("siege");

    public override string ControllerTag => "disassemble_building";
}

/// <summary>A place to wash. The action's view switches its effects.</summary>
public sealed class CleanlinessStructureController : UsableStructureController
{
    /// <summary>Where the character stands while washing.</summary>
    public required Transform UsePoint { get; init; }

    public override bool CheckUse => !(IsSiege && IsBroken);

    public override string ControllerTag => IsSiege ? "furniture" : GetTag("cleanliness");

    public void StartFx() => Container.WorkEffects?.Active = true;

    public void StopFx() => Container.WorkEffects?.Active = false;

    protected override void OnAttach() => Cleanup.Provide(Building!, "use_point", () => UsePoint.Position);
}

/// <summary>A stand that shows a figure in the clothes it holds.</summary>
public sealed class DummyStructureController : UsableStructureController
{
    CharacterPreview? figure;
    CharacterGenerationData? shown;

    /// <summary>Multiplies the figure's colours, so that it does not pass for a person.</summary>
    public required Color FigureTint { get; init; }

    public override string ControllerTag => Building!.Id;

    DummyBuilding Dummy => (DummyBuilding)Building!;

    protected override void OnAttach()
    {
        Dummy.Changed += OnChanged;
        Dummy.OnGenderChanged += OnGenderChanged;
        Cleanup.Add(() =>
        {
            Dummy.Changed -= OnChanged;
            Dummy.OnGenderChanged -= OnGenderChanged;
            figure?.Dispose();
        });
    }

    protected override void UpdateState(bool isBroken)
    {
        base.UpdateState(isBroken);
        UpdateView();
    }

    void OnChanged(IBuilding building) => UpdateView();

    void OnGenderChanged(int gender) => UpdateView();

    void UpdateView()
    {
        var body =
            IsBroken || Dummy.Inventories.IsEmpty
                ? null
                : (CharacterGenerationData?)CharacterGenerationData.OfDummy(Dummy);
        Container.Renderers.ForEach(renderer => renderer.Enabled = !IsBroken && body is null);
        if (body == shown)
            return;
        shown = body;
        figure?.Dispose();
        if (body is not { } dressed)
            return;
        figure = new CharacterPreview(dressed.Gender, Container.RotatorController.Object);
        figure.SetLayer(Layers.Default);
        figure.GenerateBody(dressed);
        figure.Container!.Transform.LocalRotation = Angles.FromYaw(180);
        figure.MeshRenderer!.Tint = FigureTint;
    }
}
