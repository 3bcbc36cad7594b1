using Emberhold.Platform.Hosting;
using SDL;
using Xunit;

namespace Emberhold.Platform.Tests.Hosting;

[Collection("Window")]
public sealed unsafe class WindowTests
{
    [Fact]
    public void WindowClosesDespiteThrowingQuitHandler()
    {
        using var test = new TestWindow();
        var saved = new TaskCompletionSource();
        test.World.Application.Quitting += closing => closing.Wait(saved.Task);
        test.World.Application.Quitting += _ => throw new InvalidOperationException("on purpose");
        SDL_Event quit = default;
        quit.type = (uint)SDL_EventType.SDL_EVENT_QUIT;
        SDL3.SDL_PushEvent(&quit);

        test.PumpAndTick();
        Assert.Equal("on purpose", Assert.Single(test.TakeExceptions()).Message);
        Assert.False(test.World.Application.HasQuit);
        saved.SetResult();
        test.PumpAndTick();
        Assert.True(test.World.Application.HasQuit);
    }

    /// <summary>Unplugging the active gamepad centres its stick and switches to the remaining one.</summary>
    [Fact]
    public void UnpluggedGamepadStopsSteering()
    {
        SDL3.SDL_SetHint("SDL_JOYSTICK_ALLOW_BACKGROUND_EVENTS", "1");
        using var test = new TestWindow();
        var input = test.World.Input;
        var (first, second, third) = (Plug(), Plug(), Plug());
        test.PumpAndTick();
        Assert.True(Push(first));

        SDL3.SDL_DetachVirtualJoystick(third);
        test.PumpAndTick();
        Assert.Equal(1, input.Axis(PadAxis.LeftX));

        SDL3.SDL_DetachVirtualJoystick(first);
        test.PumpAndTick();
        Assert.Equal(0, input.Axis(PadAxis.LeftX));
        Assert.True(Push(second));

        SDL3.SDL_DetachVirtualJoystick(second);
        test.PumpAndTick();
        Assert.Equal((0, false), (input.Axis(PadAxis.LeftX), input.HasGamepad));

        bool Push(SDL_JoystickID pad)
        {
            SDL3.SDL_SetJoystickVirtualAxis(SDL3.SDL_OpenJoystick(pad), (int)PadAxis.LeftX, short.MaxValue);
            test.PumpAndTick();
            return input.Axis(PadAxis.LeftX) == 1;
        }
    }

    static SDL_JoystickID Plug()
    {
        var description = new SDL_VirtualJoystickDesc
        {
            version = (uint)sizeof(SDL_VirtualJoystickDesc),
            type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
            naxes = 6,
            nbuttons = 15,
        };
        return SDL3.SDL_AttachVirtualJoystick(&description);
    }
}
