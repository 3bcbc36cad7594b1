using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using SDL;
using static SDL.SDL3;

namespace Emberhold.Platform.Window;

/// <summary>The window or its OpenGL context could not be created. The message is shown to the player.</summary>
public sealed class NoWindowException(string message) : Exception(message);

public enum WindowMode
{
    Windowed,
    Maximized,
    Fullscreen,
}

/// <param name="Width">In points. In fullscreen, the width that the window returns to; likewise the height.</param>
public readonly record struct WindowPlacement(int Width, int Height, WindowMode Mode = WindowMode.Windowed);

/// <summary>The SDL window, its OpenGL context and its event pump. Use only on the thread that created it.</summary>
public sealed unsafe class GameWindow : IDisposable
{
    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    SDL_Gamepad* gamepad;

    /// <summary>The placement before the last switch to fullscreen.</summary>
    WindowPlacement windowed;

    public GameWindow(string title, int width, int height, bool visible = true)
        : this(title, new WindowPlacement(width, height), visible) { }

    /// <summary>An invisible window renders offscreen and needs no display.</summary>
    public GameWindow(string title, WindowPlacement placement, bool visible = true)
    {
        windowed = placement;
        if (!visible)
            SDL_SetHint("SDL_VIDEO_DRIVER", "offscreen");
        // Touches are handled directly, so no synthetic mouse events.
        SDL_SetHint("SDL_TOUCH_MOUSE_EVENTS", "0");
        // With this extension of X11, a click that is shorter than a frame arrives twice. Touches then move the mouse.
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2", "0");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO | SDL_InitFlags.SDL_INIT_GAMEPAD))
            throw new NoWindowException($"No screen to open a window on ({SDL_GetError()}).");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        // The world renders to its own target, so the window needs no depth buffer.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);

        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (visible)
            flags |= SDL_WindowFlags.SDL_WINDOW_RESIZABLE;
        flags |= placement.Mode switch
        {
            WindowMode.Maximized => SDL_WindowFlags.SDL_WINDOW_MAXIMIZED,
            WindowMode.Fullscreen => SDL_WindowFlags.SDL_WINDOW_FULLSCREEN,
            _ => 0,
        };
        window = SDL_CreateWindow(title, placement.Width, placement.Height, flags);
        if (window is null)
            throw Fail("The window could not be opened");
        context = SDL_GL_CreateContext(window);
        if (context is null)
            throw Fail("Emberhold draws with OpenGL 3.3, which this machine does not offer");
        SDL_SetWindowMinimumSize(window, 640, 360);
        SDL_GL_SetSwapInterval(0);
        SDL_StartTextInput(window);
    }

    public WindowPlacement Placement
    {
        get
        {
            var flags = SDL_GetWindowFlags(window);
            if ((flags & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0)
                return windowed with { Mode = WindowMode.Fullscreen };
            int width,
                height;
            SDL_GetWindowSize(window, &width, &height);
            var isMaximized = (flags & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0;
            return new(width, height, isMaximized ? WindowMode.Maximized : WindowMode.Windowed);
        }
    }

    /// <summary>Resolves an OpenGL function.</summary>
    public static nint GetFunction(string name) => SDL_GL_GetProcAddress(name);

    /// <summary>In MB.</summary>
    public static int SystemMemory => SDL_GetSystemRAM();

    /// <summary>The user's language codes, such as "de", in order of preference.</summary>
    public static List<string> SystemLanguages
    {
        get
        {
            var count = 0;
            var locales = SDL_GetPreferredLocales(&count);
            var languages = new List<string>(count);
            for (var i = 0; i < count; i++)
                languages.Add(Marshal.PtrToStringUTF8((nint)locales[i]->language) ?? "");
            SDL_free(locales);
            return languages;
        }
    }

    /// <summary>
    /// Shows an error in the system's message box, which needs no window of ours, and waits until it is closed. Does
    /// nothing without a display.
    /// </summary>
    public static void ShowError(string title, string message) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);

    /// <summary>Connects the world's screen, graphics and clipboard to this window.</summary>
    public void Attach(World world)
    {
        world.Screen.Present = () => SDL_GL_SwapWindow(window);
        world.Application.ReadClipboard = static () => SDL_GetClipboardText() ?? "";
        world.Application.WriteClipboard = static text => SDL_SetClipboardText(text);
        world.Application.PageOpened += static address => SDL_OpenURL(address);
        world.Graphics.Open(GetFunction);
        UpdateScreenMetrics(world.Screen);
        world.Input.HasGamepad = SDL_HasGamepad();
        world.Input.NameOf = NameOf;
    }

    /// <summary>Dispatches all pending window events. Closing the window asks the application to quit.</summary>
    public void Pump(World world)
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
            try
            {
                HandleEvent(world, e);
            }
            catch (Exception exception)
            {
                // A throwing quit handler must not keep the window open.
                world.Report(exception, null);
            }
    }

    public void Dispose()
    {
        if (gamepad is not null)
            SDL_CloseGamepad(gamepad);
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    void HandleEvent(World world, in SDL_Event e)
    {
        var (input, application) = (world.Input, world.Application);
        switch ((SDL_EventType)e.type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                application.Quit();
                break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                application.RaiseLowMemory();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                application.SetPaused(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                application.SetPaused(false);
                UpdateScreenMetrics(world.Screen);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED
            or SDL_EventType.SDL_EVENT_WINDOW_RESIZED
            or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED
            or SDL_EventType.SDL_EVENT_DISPLAY_CURRENT_MODE_CHANGED:
                UpdateScreenMetrics(world.Screen);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                application.SetFocused(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                input.ReleaseAll();
                application.SetFocused(false);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when e.key.scancode == SDL_Scancode.SDL_SCANCODE_F11:
                if (!e.key.repeat)
                    ToggleFullscreen();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                input.Press(ToKey(e.key));
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                input.Release(ToKey(e.key));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                input.Type(Marshal.PtrToStringUTF8((nint)e.text.text) ?? "");
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                input.Move(ToScreen(world.Screen, e.motion.x, e.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
                input.Move(ToScreen(world.Screen, e.button.x, e.button.y));
                input.Press((PointerButton)e.button.button, AgeOf(e));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                input.Move(ToScreen(world.Screen, e.button.x, e.button.y));
                input.Release((PointerButton)e.button.button, AgeOf(e));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                input.Scroll(new Vector2(e.wheel.x, e.wheel.y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                Touch(world, e.tfinger, PointerPhase.Pressed);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                Touch(world, e.tfinger, PointerPhase.Moved);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                Touch(world, e.tfinger, PointerPhase.Released);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                Touch(world, e.tfinger, PointerPhase.Cancelled);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED when gamepad is null:
                OpenFirstGamepad(input);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED when e.gdevice.which == SDL_GetGamepadID(gamepad):
                SDL_CloseGamepad(gamepad);
                input.ReleaseGamepad();
                OpenFirstGamepad(input);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN:
                input.Press((PadButton)e.gbutton.button);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                input.Release((PadButton)e.gbutton.button);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                var axis = (PadAxis)e.gaxis.axis;
                var value = Math.Clamp(e.gaxis.value / 32767f, -1, 1);
                input.SetAxis(axis, axis is PadAxis.LeftY or PadAxis.RightY ? -value : value);
                break;
        }
    }

    /// <summary>Opens the first connected gamepad; others are ignored until it is removed.</summary>
    void OpenFirstGamepad(Input input)
    {
        using var connected = SDL_GetGamepads();
        gamepad = connected is { Count: > 0 } ? SDL_OpenGamepad(connected[0]) : null;
        input.HasGamepad = gamepad is not null;
    }

    static void Touch(World world, in SDL_TouchFingerEvent finger, PointerPhase phase)
    {
        var size = world.Screen.Size;
        var position = new Vector2(finger.x * size.X, (1 - finger.y) * size.Y);
        world.Input.Touch((int)((ulong)finger.fingerID & 0xFFFF), phase, position);
    }

    /// <summary>Keys go by position, except that Y and Z, which some layouts swap, go by their letters.</summary>
    static Key ToKey(in SDL_KeyboardEvent e) =>
        ((Key)e.scancode, e.key) switch
        {
            (Key.Y, SDL_Keycode.SDLK_Z) => Key.Z,
            (Key.Z, SDL_Keycode.SDLK_Y) => Key.Y,
            (var key, _) => key,
        };

    /// <summary>Returns what the layout prints on the key that <see cref="ToKey"/> maps to this one.</summary>
    static string NameOf(Key key)
    {
        var letter = SDL_GetKeyFromScancode((SDL_Scancode)key, SDL_Keymod.SDL_KMOD_NONE, true);
        return letter is SDL_Keycode.SDLK_Y or SDL_Keycode.SDLK_Z && key is Key.Y or Key.Z
            ? key.ToString()
            : SDL_GetKeyName(letter) ?? "";
    }

    /// <summary>Converts window points (origin top left) to screen pixels (origin bottom left).</summary>
    static Vector2 ToScreen(Screen screen, float x, float y) =>
        new(x * screen.Density, screen.Size.Y - y * screen.Density);

    /// <summary>Returns the seconds between a mouse event and now.</summary>
    static double AgeOf(SDL_Event e) => (SDL_GetTicksNS() - e.button.timestamp) / 1e9;

    void ToggleFullscreen()
    {
        windowed = Placement;
        SDL_SetWindowFullscreen(window, windowed.Mode != WindowMode.Fullscreen);
    }

    void UpdateScreenMetrics(Screen screen)
    {
        int width,
            height,
            points;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        SDL_GetWindowSize(window, &points, null);
        screen.Density = points > 0 ? (float)width / points : 1;
        screen.PixelsPerInch = 96 * (SDL_GetWindowDisplayScale(window) is > 0 and var scale ? scale : 1);
        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
        screen.RefreshRate = mode is null ? default : (mode->refresh_rate_numerator, mode->refresh_rate_denominator);
        screen.Resize(new Vector2(width, height));
    }

    static NoWindowException Fail(string message)
    {
        var error = SDL_GetError();
        SDL_Quit();
        return new NoWindowException($"{message} ({error}).");
    }
}
