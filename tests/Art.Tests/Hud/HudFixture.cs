using System.Numerics;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Tests.Hud;

/// <summary>Base class of HUD tests: the real play scene, with helpers for input and for reading the screen.</summary>
public abstract class HudFixture : IDisposable
{
    private protected PlayFixture Play { get; } = new();

    protected World World => Play.World;

    protected GameManager Game => Play.Game;

    protected Player Player => Game.Player!;

    protected BattleController Battle => Play.Battle;

    protected CharacterModel Hero => Battle.Character;

    protected BattleUiController Hud => Battle.BattleUiController;

    protected MainUiContainer Panel => Hud.Container.MainUiController.Container;

    public void Dispose()
    {
        Play.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void Run(double seconds = 1.0 / 60) => Play.Run(seconds);

    protected void Tap(Key key)
    {
        World.Input.Press(key);
        Run();
        World.Input.Release(key);
        Run();
    }

    protected void Hover(SceneObject widget)
    {
        var rect = widget.Rect;
        World.Input.Move(World.Interface.WorldToScreen(rect.PointToWorld(new Vector3((rect.Min + rect.Max) / 2, 0))));
        Run();
    }

    /// <summary>Clicks with a small movement, as with a real mouse.</summary>
    protected void Click(SceneObject widget)
    {
        Hover(widget);
        World.Input.Press(PointerButton.Primary);
        Run();
        World.Input.Move(World.Input.Position + Vector2.One);
        World.Input.Release(PointerButton.Primary);
        Run();
    }

    protected CharacterModel Spawn(string avatarId, float distance = 15) =>
        Battle.Location.Characters.CreateAvatar(avatarId, Hero.Position + new Vector3(distance, 0, 0), Player)!;

    protected void Equip(string tag, string? itemId, int amount = 1)
    {
        var cell = Hero.TaggedEquip[tag];
        if (!cell.IsEmpty)
            cell.Clear();
        if (itemId is not null)
            cell.Add(Game.References.InventoryStacks[itemId].CreateStack(amount));
    }

    /// <summary>The texts of the visible pooled overlays of one kind.</summary>
    protected string[] Shown<T>()
        where T : PooledTextController =>
        [
            .. Battle
                .Object.GetComponentsInChildren<T>()
                .Where(static overlay => overlay.Root.Active && overlay.Group.Alpha > 0)
                .Select(static overlay => overlay.Label.Text),
        ];

    protected string[] FollowNotices()
    {
        var notices = Hud.FollowNotices;
        return
        [
            .. new[] { notices.NotifyItem1, notices.NotifyItem2 }
                .Where(static slot => slot.IsAnimated)
                .Select(static slot => slot.Label.Text),
        ];
    }
}
