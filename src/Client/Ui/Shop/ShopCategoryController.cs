using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Questing;
using Emberhold.Client.Ui.Shop.Cards;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop;

/// <summary>The widgets of a tab button.</summary>
public sealed class ShopCategoryContainer : Component
{
    public required Button Button { get; set; }
    public required Image Icon { get; set; }
    public required TermText TextLocalize { get; set; }
    public required UiAssistTarget UiAssistTarget { get; set; }
    public required RibbonView Ribbon { get; set; }
    public required SceneObject NotifyRoot { get; set; }
    public required CustomText NotifyCount { get; set; }

    /// <summary>State 0 is the normal appearance, 1 the selected one.</summary>
    public required StateElementBase States { get; set; }
}

/// <summary>A shop tab: it creates its button and its page, and destroys them when disposed.</summary>
public abstract class ShopCategoryControllerBase : IDisposable
{
    protected ShopCategoryControllerBase(
        GameManager manager,
        ShopDialogController shop,
        ShopCategoryViewDescription description
    )
    {
        Description = description;
        Page = shop.ContentViewPort.Instantiate<ScrollView>(description.SectionsTemplate);
        Page.Object.Active = false;
        Page.Enabled = !description.IsDisableScroll;
        Container = shop.CategoriesContent.Instantiate<ShopCategoryContainer>(description.Template);
        Container.Icon.ShowSprite(description.Icon);
        Container.UiAssistTarget.SetUiTargetId(TargetId);
        Container.TextLocalize.Term = description.Text;
        Container.Button.Clicked += () =>
        {
            manager.PlaySound(UiSounds.Click);
            shop.Select(this);
        };
    }

    public ShopCategoryViewDescription Description { get; }
    public ShopCategoryContainer Container { get; }
    public ScrollView Page { get; }

    /// <summary>The id by which quest guidance points at the tab.</summary>
    public string TargetId => $"ui_shop_category_{Description.Id}";

    public virtual void Show()
    {
        (Page.Object.Active, Container.States.State) = (true, 1);
        Page.Content.AnchoredPosition = Vector2.Zero;
    }

    public virtual void Hide() => (Page.Object.Active, Container.States.State) = (false, 0);

    /// <summary>Called twice a second while the shop is shown.</summary>
    public abstract void OnUpdate();

    public virtual void Dispose()
    {
        Page.Object.Destroy();
        Container.Object.Destroy();
    }

    protected void SetBadge(int count) =>
        (Container.NotifyRoot.Active, Container.NotifyCount.Text) = (count > 0, $"{count}");
}

/// <summary>A tab with pack cards. Its badge counts the cards that ask for attention.</summary>
public sealed class ShopCategoryController : ShopCategoryControllerBase
{
    readonly ShopSectionsBuilder sections;
    readonly ShopCategoryRibbonBuilder ribbon;

    public ShopCategoryController(
        GameManager manager,
        ShopDialogController shop,
        ShopCategoryViewDescription description
    )
        : base(manager, shop, description)
    {
        sections = new(manager, shop, description, Page.Content.Object);
        ribbon = new(manager.Player!, description.RibbonBuilderViewDescription, Container.Ribbon);
        ribbon.Build();
    }

    public IReadOnlyList<ShopPackController> Cards => sections.Cards;

    public void RebuildIfNeeded()
    {
        if (sections.IsNeedToRebuild())
            sections.Rebuild();
    }

    public override void OnUpdate()
    {
        sections.OnUpdate();
        ribbon.Update();
        SetBadge(Cards.Count(static card => card.IsCountedByCategory));
    }

    public override void Dispose()
    {
        sections.Dispose();
        base.Dispose();
    }
}
