namespace Emberhold.Game.ModelViews;

/// <summary>
/// UI state shared by models, scenes and widgets. It lives as long as the program, so scene objects must unsubscribe
/// when their scene unloads.
/// </summary>
public sealed class GameManagerModelView : IDisposable
{
    /// <summary>Dialogs of the current scene.</summary>
    public DialogModelView DialogsModel { get; } = new();

    /// <summary>Application-level dialogs, available with or without a scene.</summary>
    public DialogModelView ModalDialogModelView { get; } = new();

    /// <summary>The movement d-pad.</summary>
    public DpadModelView DpadModelView { get; } = new();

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
