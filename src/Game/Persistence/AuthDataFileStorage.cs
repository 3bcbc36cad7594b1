/*
 * Keeps one login, an account id with its credential, in a file, with a second path used for
 * writing and as a fallback for reading. SaveSocketAuth encodes the login and writes it through
 * AtomicFile; GetSocketAuth tries the main file and then the temporary one. File errors in these
 * two are reported and turned into a return value, whereas Clear lets them reach the caller.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Files;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;

namespace Emberhold.Game.Persistence;

/// <summary>Stores the account credentials in an owner-only file.</summary>
public sealed class AuthDataFileStorage(string storagePath)
{
    readonly string socketAuthFilePath = Path.Combine(storagePath, "authorizations_1");
    readonly string socketAuthTmpFilePath = Path.Combine(storagePath, "tempauthorizations_1");

    /// <summary>Returns the storage of a data folder.</summary>
    public static AuthDataFileStorage In(string folder) => new(Path.Combine(folder, "Data"));

    /// <summary>Returns the stored account id and credential, or an empty id and null.</summary>
    public (string Uid, IValue? Auth) GetSocketAuth() =>
        ReadAuthData(socketAuthFilePath) ?? ReadAuthData(socketAuthTmpFilePath) ?? ("", null);

    /// <summary>Reports the exception and returns false if the write fails.</summary>
    public bool SaveSocketAuth(string uid, IValue auth)
    {
        try
        {
            // A list of logins with a single [uid, auth] entry; ReadAuthData relies on this
            // nesting and takes entry 0.
            var login = new ListValue([new ListValue([new StringValue(uid), auth])]);
            AtomicFile.Write(socketAuthFilePath, new EtfEncoder().Encode(login), socketAuthTmpFilePath);
            return true;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, $"Unable to save socket auth to '{socketAuthFilePath}'");
            return false;
        }
    }

    public void Clear()
    {
        // Delete both files, since GetSocketAuth could otherwise still find a login in the
        // temporary one.
        File.Delete(socketAuthFilePath);
        File.Delete(socketAuthTmpFilePath);
    }

    static (string Uid, IValue? Auth)? ReadAuthData(string file)
    {
        try
        {
            // Null for a missing, undecodable or empty file makes GetSocketAuth go on to its next
            // choice.
            return
                File.Exists(file)
                && new EtfDecoder().TryDecode(File.ReadAllBytes(file), out var logins)
                && logins.TryGetNode(0) is { IsNull: false } login
                ? (login.TryGetNode(0).AsString(""), login.TryGetNode(1))
                : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            AnalyticsService.TrackExceptionWithLog(exception, $"The login file {file} cannot be read");
            return null;
        }
    }
}
