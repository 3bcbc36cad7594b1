namespace Emberhold.Game.ModelViews;

/// <summary>Lets a full-screen dialog suspend drawing of the scene behind it or switch to UI lighting.</summary>
public sealed class UiFrameModelView
{
    bool frameMode;
    bool drawOnlyUpperUi;
    bool uiLightMode;

    public event Action? OnDrawOnlyUpperUi;
    public event Action? OnDrawAll;
    public event Action? OnSetUiLight;
    public event Action? OnResetUiLight;

    public bool DrawAll => !drawOnlyUpperUi;

    /// <summary>The first call wins until the mode is reset.</summary>
    public void SetFrameMode(bool drawOnlyUpperUi, bool setUiLightMode)
    {
        if (frameMode)
            return;
        this.drawOnlyUpperUi = drawOnlyUpperUi;
        uiLightMode = setUiLightMode;
        if (drawOnlyUpperUi)
            OnDrawOnlyUpperUi?.Invoke();
        if (uiLightMode)
            OnSetUiLight?.Invoke();
        frameMode = true;
    }

    public void ResetFrameMode()
    {
        if (drawOnlyUpperUi)
            OnDrawAll?.Invoke();
        if (uiLightMode)
            OnResetUiLight?.Invoke();
        frameMode = drawOnlyUpperUi = uiLightMode = false;
    }
}
