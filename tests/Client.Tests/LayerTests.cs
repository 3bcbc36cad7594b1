using System.Reflection;
using System.Text.RegularExpressions;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests;

/// <summary>Folders use those listed before them. Each use in the other direction needs a line with its reason.</summary>
public sealed partial class LayerTests
{
    [Fact]
    public void PlatformIsLayered() =>
        Check(
            "Platform",
            "Text Preferences Noise Hosting Scenes Animation Assets Physics Drawing Languages Navigation Sound Interface Window"
        );

    [Fact]
    public void GameModelIsLayered() =>
        Check(
            "Game/Model",
            "Entities Rules Presentation Players Items Actors Construction Locations Actions Combat Vehicles WorldMap Progression Ai",
            "Players > Actors", // A reward shows its notice above the character.
            "Items > Actors", // An item acts on the character that uses it.
            "Items > Combat", // An item's record links to its weapon.
            "Actors > Locations", // A character is a location object.
            "Actors > Combat", // It fights with the weapon in its hands,
            "Actors > Vehicles", // rides,
            "Actors > Ai", // and owns its behaviour and blackboard.
            "Construction > Locations", // A building is a location object.
            "Locations > Actions", // A location runs its actions.
            "Locations > Ai" // Location events spawn characters with a behaviour.
        );

    [Fact]
    public void ClientIsLayered() =>
        Check(
            "Client",
            "Common Scene Ui App Unused",
            "Common > App", // GameManager, BattleController and GlobalMapController are passed around as context.
            "Scene > App",
            "Ui > App",
            "Scene > Ui" // Characters have bars and notices, places have markers on the map.
        );

    const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    static void Check(string area, string layers, params string[] exceptions)
    {
        var source = Path.Combine(Content.Folder, "..", "src", area);
        var order = layers.Split(' ');
        var upward = new HashSet<string>();
        foreach (var folder in Directory.GetDirectories(source).Select(Path.GetFileName).Except(["bin", "obj"]))
        foreach (var file in Directory.GetFiles(Path.Combine(source, folder!), "*.cs", SearchOption.AllDirectories))
            if (Path.GetFileName(file) != "World.cs") // The engine root, which owns all subsystems.
                foreach (var used in UsedFolders(File.ReadAllText(file), $"Emberhold.{area.Replace('/', '.')}."))
                    if (Array.IndexOf(order, used) > Array.IndexOf(order, folder))
                        upward.Add($"{folder} > {used}");
        Assert.Equal(exceptions.Order(), upward.Order());
    }

    /// <summary>Subsystems are also reached through the world, without a using.</summary>
    static IEnumerable<string> UsedFolders(string code, string area) =>
        from Match match in Uses().Matches(code)
        let property = typeof(World).GetProperty(match.Groups[2].Value, Members)
        let name = match.Groups[1].Success ? match.Groups[1].Value : property?.PropertyType.Namespace
        where name?.StartsWith(area) == true
        select name[area.Length..].Split('.')[0];

    [GeneratedRegex(
        @"^using (?:static )?([\w.]+);|\bworld\??\.(\w+)",
        RegexOptions.Multiline | RegexOptions.IgnoreCase
    )]
    private static partial Regex Uses();
}
