using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Client.Scene.Actors.Pets;

/// <summary>An adult pet. Its name and look come from the player's pet cell that its avatar view names.</summary>
public sealed class PetDogController : CharacterController
{
    /// <summary>Seconds between checks at home, where the player can build on top of it.</summary>
    const double SurfaceCheckInterval = 7;
    const float SurfaceTolerance = 0.05f;

    double lastSurfaceCheck;
    bool wasDriving;

    protected override void OnInit()
    {
        var settings = AvatarView.ParamNode;
        var cells = Manager.Player!.PlayerInventory(settings.GetString("pet_inventory_id")).InventoryParts[0].Cells;
        if (cells[settings.GetInt("pet_cell_id")].Stack is not PetInventoryStack pet)
            return;
        Model.Name = pet.Name;
        PetAppearanceSO.Default.Apply(
            CharacterContainer.MeshRenderer,
            PetLook.Of(Manager.References, pet, "PetDogController.OnInit")
        );
        CharacterContainer.Animator.SetBool(TextHash.Of("isFemale"), pet.Gender > 0);
        if (!settings.GetBool("pet_weariness_show"))
            return;
        var status = BattleController.BattleUiController.Container.FollowStats;
        status.AttachDog(Transform);
        UntilDisposed.Add(status.DetachDog);
    }

    protected override void OnUpdate()
    {
        var isDriving = BattleController.Character.States.TryGetValue("drive", out var drive) && drive.Activated;
        var now = Manager.TsNow.Now;
        if (isDriving == wasDriving && !(IsHome && now - lastSurfaceCheck > SurfaceCheckInterval))
            return;
        (lastSurfaceCheck, wasDriving) = (now, isDriving);
        if (
            !NavMeshHelper.IsPointOnNavMesh(Model.Position, SurfaceTolerance)
            && NavMeshHelper.TrySnapToNavMesh(Model.Position, NavMeshHelper.SpawnSnapRadius, out var point)
        )
            Model.SetPosition(point with { Y = Model.Position.Y }, sendEvent: true, strictConfirm: false);
    }
}

/// <summary>A young pet as a character. Its look follows the stats "dog_gender" and "dog_color".</summary>
public sealed class PuppyController : CharacterController
{
    protected override void OnInit()
    {
        foreach (var stat in (IResource[])[Model.Stats["dog_gender"], Model.Stats["dog_color"]])
        {
            stat.AmountChanged += OnStatsChanged;
            UntilDisposed.Add(() => stat.AmountChanged -= OnStatsChanged);
        }
        UpdateView();
    }

    void OnStatsChanged(IResource resource, double oldValue, double newValue) => UpdateView();

    void UpdateView()
    {
        var color = Manager.References.PetColorsView.GetValueOrDefault($"{Model.Stats["dog_color"].GetAmount()}");
        PetAppearanceSO.Default.Apply(
            CharacterContainer.MeshRenderer,
            new PetLook("", IsYoung: true, Model.Stats["dog_gender"].GetAmount().ToInt(), color?.MaterialIndex ?? 0)
        );
    }
}
