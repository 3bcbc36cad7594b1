namespace Emberhold.Game.ModelViews;

/// <summary>
/// The states of the interface that models, scenes and widgets share. They live as long as the program; whoever listens to
/// one of them from a scene stops when the scene goes.
/// </summary>
public sealed class GameManagerModelView : IDisposable
{
    /// <summary>Of the scene that is played.</summary>
    public DialogModelView DialogsModel { get; } = new();

    /// <summary>For what is asked before there is a scene, or beside it.</summary>
    public DialogModelView ModalDialogModelView { get; } = new();

    public SecondsRateModelView SecondsRate { get; } = new();

    public TransportModeModelView TransportModeModelView { get; } = new();

    public ShopModelView ShopModelView { get; } = new();

    public UiFrameModelView UiFrameModelView { get; } = new();

    public SystemEventsModelView SystemEventsModelView { get; } = new();

    public void Dispose()
    {
        DialogsModel.Dispose();
        SecondsRate.Dispose();
    }
}
