/*
 * Maps the ids that callers pass to SendRequestAsync to the classes that carry out the requests,
 * so a new request class also needs an entry with its own id here.
 */
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Net.Requests;

/// <summary>Game server request classes by id.</summary>
public sealed class SocketRequestTypes : TypeTable<SocketRequest>
{
    public SocketRequestTypes()
    {
        Add<LoadSocketRequest>("load");
        Add<SaveSocketRequest>("save");
        Add<GetGpgsSocketRequest>("get_google");
        Add<BindGpgsSocketRequest>("bind_google");
        Add<UnbindGpgsSocketRequest>("unbind_google");
        Add<GetGcSocketRequest>("get_gc");
        Add<BindGcSocketRequest>("bind_gc");
        Add<UnbindGcSocketRequest>("unbind_gc");
    }
}
