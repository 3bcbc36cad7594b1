using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules;

/// <summary>Met if the caller passed no arguments.</summary>
public sealed class NullArgumentRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => arguments == Arguments.None;
}

public sealed class ArgumentsKeyRequirement(DataNode node) : Requirement(node)
{
    readonly string key = node.GetString("key");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.ContainsKey(key);
}

public sealed class ArgumentBoolRequirement(DataNode node) : Requirement(node)
{
    readonly string id = node.GetString("id");
    readonly bool value = node.GetBool("value");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetBool(id) == value;
}

public sealed class ArgumentDoubleRequirement(DataNode node) : Requirement(node)
{
    readonly string id = node.GetString("id");
    readonly double value = node.GetDouble("value");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetDouble(id) == value;
}

public sealed class ArgumentLongRequirement(DataNode node) : Requirement(node)
{
    readonly string id = node.GetString("id");
    readonly long value = node.GetLong("value");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetLong(id) == value;
}

public sealed class ArgumentStringRequirement(DataNode node) : Requirement(node)
{
    readonly string id = node.GetString("id");
    readonly string value = node.GetString("value");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetString(id) == value;
}

/// <summary>Like <see cref="ArgumentStringRequirement"/>, with different data keys.</summary>
public sealed class StringArgumentRequirement(DataNode node) : Requirement(node)
{
    readonly string argument = node.GetString("argument");
    readonly string value = node.GetString("value");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetString(argument) == value;
}

public sealed class ArgumentStringsEqualRequirement(DataNode node) : Requirement(node)
{
    [DslField("string1_argument")]
    readonly string first = node.GetString("string1_argument");

    [DslField("string2_argument")]
    readonly string second = node.GetString("string2_argument");

    public override bool Check(IEntity entity, IArguments arguments) =>
        arguments.GetString(first) == arguments.GetString(second);
}

/// <summary>Met if two arguments refer to the same location.</summary>
public sealed class LocationsRequirement(DataNode node) : Requirement(node)
{
    [DslField("location_1_argument", "arguments")]
    readonly string first = node.GetString("location_1_argument");

    [DslField("location_2_argument", "arguments")]
    readonly string second = node.GetString("location_2_argument");

    public override bool Check(IEntity entity, IArguments arguments) =>
        arguments.GetEntity(first) == arguments.GetEntity(second);
}
