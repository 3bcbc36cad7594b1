/*
 * Registers the game's sounds in the asset library under "Sounds/" plus a name. Register passes
 * factories rather than clips, so a sound is synthesised when its factory runs and not at
 * registration. Sounds with one form go through Add, and those with several takes go through
 * AddVariants, which appends an index from 0. Code that plays a sound depends on these names, so a
 * renamed entry breaks its callers.
 */
using Emberhold.Platform.Assets;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Sounds;

public static class AllSounds
{
    /// <summary>
    /// The lambdas also put off the static initialisers of the sound classes. In a class such as
    /// HouseSounds, whose clips are property initialisers, the first clip requested builds all of
    /// them together.
    /// </summary>
    public static void Register(AssetLibrary assets)
    {
        Add("fire", () => NatureSounds.Fire);
        Add("wind", () => NatureSounds.Wind);
        Add("river", () => NatureSounds.River);
        Add("depths", () => VaultSounds.Depths);
        Add("steam", () => VaultSounds.Steam);
        Add("alarm", () => VaultSounds.Alarm);
        Add("mire", () => NatureSounds.Mire);
        Add("fell", () => NatureSounds.Fell);
        Add("bells", () => HouseSounds.Bells);
        Add("tree_fall", () => NatureSounds.TreeFall);
        Add("ice_break", () => NatureSounds.IceBreak);
        Add("forest_day", () => NatureSounds.ForestDay);
        Add("forest_night", () => NatureSounds.ForestNight);
        Add("zither", () => ZitherTune.Clip);
        Add("music_home", () => Music.Home);
        Add("music_map", () => Music.Map);
        Add("music_wild", () => Music.Wild);
        Add("music_danger", () => Music.Danger);
        Add("music_boss", () => Music.Boss);
        Add("death", () => Music.Death);
        Add("click", () => InterfaceSounds.Click);
        Add("hover", () => InterfaceSounds.Hover);
        Add("panel", () => InterfaceSounds.Panel);
        Add("refused", () => InterfaceSounds.Refused);
        Add("drag", () => InterfaceSounds.Drag);
        Add("drop", () => InterfaceSounds.Drop);
        Add("plan", () => InterfaceSounds.Plan);
        Add("dice", () => InterfaceSounds.Dice);
        Add("coins", () => InterfaceSounds.Coins);
        Add("gained", () => InterfaceSounds.Gained);
        Add("level_up", () => InterfaceSounds.LevelUp);
        Add("horn", () => InterfaceSounds.Horn);
        Add("door_open", () => HouseSounds.DoorOpen);
        Add("door_close", () => HouseSounds.DoorClose);
        Add("steel_door", () => HouseSounds.SteelDoor);
        Add("unlock", () => HouseSounds.Unlock);
        Add("machine", () => HouseSounds.Machine);
        Add("drill", () => HouseSounds.Drill);
        Add("collapse", () => HouseSounds.Collapse);
        Add("break", () => HouseSounds.Break);
        Add("place_wood", () => ConstructionSounds.PlaceWood);
        Add("place_stone", () => ConstructionSounds.PlaceStone);
        // The ram sounds take their count from WorkSounds, so changing that constant also changes
        // how many of these are registered. Their seeds are 2110 and 2120 plus the index, so more
        // than ten variants would make the two ranges overlap.
        AddVariants("ram_wood", WorkSounds.Variants, ConstructionSounds.RamWood);
        AddVariants("ram_stone", WorkSounds.Variants, ConstructionSounds.RamStone);
        Add("crafted", () => HouseSounds.Crafted);
        Add("water", () => HouseSounds.Water);
        Add("explosion", () => WildSounds.Explosion);
        Add("flare", () => WildSounds.Flare);
        Add("fuse", () => WildSounds.Fuse);
        Add("keg_fuse", () => WildSounds.KegFuse);
        Add("roar", () => WildSounds.Roar);
        // The count is a literal here, so it has to be kept in step with what Puppy accepts by
        // hand.
        AddVariants("puppy", 3, WildSounds.Puppy);
        Add("bow_draw", () => CombatSounds.BowDraw);
        Add("bow_release", () => CombatSounds.BowRelease);
        Add("crank", () => CombatSounds.Crank);
        Add("dry_fire", () => CombatSounds.DryFire);
        Add("shot", () => CombatSounds.Shot);
        Add("light_shot", () => CombatSounds.LightShot);
        Add("spores", () => CombatSounds.Spores);
        Add("hiss", () => CombatSounds.Hiss);
        // With CombatSounds.Variants at 3 this registers "Sounds/swing_0", "Sounds/swing_1" and
        // "Sounds/swing_2". Whoever picks a random take must stay within the same count.
        AddVariants("swing", CombatSounds.Variants, CombatSounds.Swing);
        AddVariants("growl", CombatSounds.Variants, CombatSounds.Growl);
        AddVariants("snarl", CombatSounds.Variants, CombatSounds.Snarl);
        AddVariants("yelp", CombatSounds.Variants, CombatSounds.Yelp);
        AddVariants("snort", CombatSounds.Variants, CombatSounds.Snort);
        AddVariants("man_hurt", CombatSounds.Variants, CombatSounds.ManHurt);
        AddVariants("woman_hurt", CombatSounds.Variants, CombatSounds.WomanHurt);
        Add("eat", () => BodySounds.Eat);
        Add("drink", () => BodySounds.Drink);
        Add("bandage", () => BodySounds.Bandage);
        Add("whistle", () => BodySounds.Whistle);
        Add("clap", () => BodySounds.Clap);
        Add("rummage", () => WorkSounds.Rummage);
        Add("dismantle", () => WorkSounds.Dismantle);
        Add("dig", () => WorkSounds.Dig);
        Add("squelch", () => WildSounds.Squelch);
        Add("pick_up", () => WorkSounds.PickUp);
        AddVariants("pluck", WorkSounds.Variants, WorkSounds.Pluck);
        AddVariants("chop", WorkSounds.Variants, WorkSounds.Chop);
        AddVariants("pick", WorkSounds.Variants, WorkSounds.Pick);
        AddVariants("hit", WorkSounds.Variants, WorkSounds.Hit);
        AddVariants("step_grass", StepSounds.Variants, StepSounds.Grass);
        AddVariants("step_snow", StepSounds.Variants, StepSounds.Snow);
        AddVariants("step_stone", StepSounds.Variants, StepSounds.Stone);
        AddVariants("step_wood", StepSounds.Variants, StepSounds.Wood);

        // Adds the folder prefix in one place, so callers and AddVariants pass bare names.
        void Add(string name, Func<AudioClip> clip) => assets.Add($"Sounds/{name}", clip);

        // Registers count factories, for indices 0 to count - 1; a count of zero registers
        // nothing.
        void AddVariants(string name, int count, Func<int, AudioClip> clip)
        {
            for (var i = 0; i < count; i++)
            {
                // A for loop has one variable for all its passes, and the lambda captures the
                // variable, not its value. Without this copy, a factory run after the loop would
                // call clip with i equal to count, one past the last variant.
                var variant = i;
                // The variant methods hold no cache: Swing, for instance, synthesises a new clip
                // whenever its factory is invoked, whereas the factories given to Add above mostly
                // read a stored property.
                Add($"{name}_{i}", () => clip(variant));
            }
        }
    }
}
