/*
 * Declares the tables for scene views, scene unloading, sounds, healers and global maps, and the
 * single Tips object. Each string is the key under which Build finds the data in the document. The
 * tables hold records by id, whereas Tips is made from its whole node at once.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Players.Healing;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Model;

// Scenes, loading screen content and audio.
public sealed partial class References
{
    public Descriptions<GameSceneView> SceneViews { get; } = Family.TypedRecords<GameSceneView>("scene_views");

    public Descriptions<SceneUnloadResolver> SceneUnloadResolvers { get; } =
        Family.TypedRecords<SceneUnloadResolver>("scene_unload_resolvers");

    /// <summary>
    /// ResourceObjectView.DissolveSound names a record of this table.
    /// </summary>
    public Descriptions<AudioView> AudioViews { get; } = Family.Records<AudioView>("audio_views");

    public Descriptions<LocationSoundDescription> LocationSoundDescriptions { get; } =
        Family.Records<LocationSoundDescription>("location_sound_effect_views");

    public Descriptions<HealerDescription> Healers { get; } = Family.Records<HealerDescription>("healers");

    public Descriptions<HealerView> HealerViews { get; } = Family.Records<HealerView>("healer_views");

    public Descriptions<GlobalMapDescription> GlobalMaps { get; } = Family.Records<GlobalMapDescription>("global_maps");

    public Descriptions<GlobalMapViewDescription> GlobalMapsView { get; } =
        Family.Records<GlobalMapViewDescription>("global_maps_view");

    public Tips Tips => tips.Value;

    /// <summary>
    /// It must stay a non-public instance field, since the constructor's scan asks for no others
    /// and Build loads only what the scan found.
    /// </summary>
    readonly SingleFamily<Tips> tips = new("tips_view", static node => new Tips(node));
}
