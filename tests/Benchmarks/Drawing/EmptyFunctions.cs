using System.Runtime.InteropServices;

namespace Emberhold.Benchmarks.Drawing;

/// <summary>OpenGL functions that do nothing: what is left is the game's own work.</summary>
static unsafe class EmptyFunctions
{
    public static nint Get(string name) => (nint)(delegate* unmanaged<nint>)&Nothing;

    [UnmanagedCallersOnly]
    static nint Nothing() => 0;
}
