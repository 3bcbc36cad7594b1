using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;

namespace Emberhold.Replication.StaticData;

/// <summary>The source of a family that has not been requested yet.</summary>
public interface IRawReference : IIdentified
{
    IDescriptions Build(DescriptionContext context);
}

public sealed class StaticRawReference<T>(string id, IValue rawData) : Identified(id), IRawReference
{
    public IDescriptions Build(DescriptionContext context) =>
        new DescriptionReader(context, rawData).BuildDictionary<T>();
}

/// <summary>A family whose description class is known only at run time.</summary>
public abstract class DynamicRawReference(string id, Type type, IActivator activator) : Identified(id), IRawReference
{
    public IDescriptions Build(DescriptionContext context) =>
        (IDescriptions)
            activator.CreateInstance(
                typeof(DictionaryLazyDescriptions<>).MakeGenericType(type),
                context.Factories,
                Read(context)
            );

    protected abstract DescriptionReader Read(DescriptionContext context);
}

/// <summary>A family embedded in the references document.</summary>
public sealed class DataRawReference(string id, Type type, IActivator activator, DescriptionReader data)
    : DynamicRawReference(id, type, activator)
{
    protected override DescriptionReader Read(DescriptionContext context) => data;
}

/// <summary>A family stored separately and loaded on first request.</summary>
public sealed class LoadRawReference(string id, Type type, IActivator activator, ILoader loader, IDecoder decoder)
    : DynamicRawReference(id, type, activator)
{
    public ILoader Loader => loader;

    public IDecoder Decoder => decoder;

    protected override DescriptionReader Read(DescriptionContext context) =>
        new(context, decoder.Decode(loader.Load()));
}

public interface ILoader
{
    byte[] Load();
}

/// <summary>Reads a file. The path comes from static data, so it must stay inside the content folder.</summary>
public sealed class FileLoader(string contentFolder, string path) : ILoader
{
    public byte[] Load()
    {
        var root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(contentFolder)) + Path.DirectorySeparatorChar;
        var file = Path.GetFullPath(path, root);
        return file.StartsWith(root, StringComparison.Ordinal)
            ? File.ReadAllBytes(file)
            : throw new UnauthorizedAccessException($"'{path}' is outside the content folder.");
    }
}
