/*
 * Checks that a property or entity can be copied to a peer and kept equal there. Send is the
 * common path: it writes a snapshot or a delta of one side, as values or as binary, and applies it
 * to the other side. A test edits the source, sends, and then calls CompleteChanges so that the
 * next delta starts from the state just sent. Further tests cover changes made on both ends at
 * once, damaged bytes, exact byte layouts and the identity of received objects.
 */
using System.Collections;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Ecs.Collections;
using Emberhold.Replication.Models;
using Emberhold.Replication.Properties;
using Emberhold.Replication.Registry;
using Xunit;

namespace Emberhold.Replication.Tests;

public sealed class MirrorTests
{
    static readonly ReplicationSettings Settings = Fixture.Settings;

    readonly Fixture fixture = new();

    /// <param name="forms">The forms to pick from each cycle: value or binary, upper case for a snapshot.</param>
    [Theory]
    [InlineData("V")]
    [InlineData("v")]
    [InlineData("B")]
    [InlineData("b")]
    [InlineData("VvBb")]
    public void MirrorFollowsRandomChanges(string forms)
    {
        // The fixed seed makes a failing run repeat with the same edits.
        var random = new System.Random(7);
        var (source, mirror) = (fixture.NewEntity(), fixture.NewEntity());
        for (var cycle = 0; cycle < 400; cycle++)
        {
            // Makes 0 to 5 edits, so a cycle may also send a delta with no changes in it.
            for (var edits = random.Next(6); edits > 0; edits--)
                Edit(source, random);
            Send(source, mirror, forms[random.Next(forms.Length)]);
            // Must follow the send: completing first would empty the delta before the mirror has
            // seen it.
            source.CompleteChanges();

            // Received data must not count as the mirror's own change, or it would be sent back as
            // an echo.
            Assert.False(mirror.IsChanged);
            // Both sides are sorted because the mirror may list its entries in another order.
            Assert.Equal(Leaves(source.To(Settings)).Order(), Leaves(mirror.To(Settings)).Order());
        }
    }

    [Theory]
    [InlineData('V')]
    [InlineData('v')]
    [InlineData('B')]
    [InlineData('b')]
    public void TypedCollectionsCarryEditsAndExtremeValues(char form)
    {
        var (asleep, wet) = (fixture.States["asleep"], fixture.States["wet"]);
        // The value pairs sit at the ends of their ranges, or are fractions such as 0.1 with no
        // exact binary form, so a narrowed or rounded value shows up as a difference.
        CheckList(() => new BoolListProperty("p"), true, false);
        CheckList(() => new ByteListProperty("p"), byte.MaxValue, byte.MinValue);
        CheckList(() => new ShortListProperty("p"), short.MinValue, short.MaxValue);
        CheckList(() => new IntListProperty("p"), int.MinValue, int.MaxValue);
        CheckList(() => new LongListProperty("p"), long.MinValue, long.MaxValue);
        CheckList(() => new FloatListProperty("p"), -0.1f, float.MaxValue);
        CheckList(() => new DoubleListProperty("p"), 0.1, double.MinValue);
        CheckMap(() => new BoolDictionaryProperty("p"), true, false);
        CheckMap(() => new ShortDictionaryProperty("p"), short.MinValue, short.MaxValue);
        CheckMap(() => new IntDictionaryProperty("p"), int.MinValue, 0);
        CheckMap(() => new FloatDictionaryProperty("p"), -0.1f, float.MaxValue);
        CheckMap(() => new DoubleDictionaryProperty("p"), 0.1, double.MinValue);
        CheckMap(() => new StringDictionaryProperty("p"), "Gepäck", "");
        Check(
            () => new ReferenceSetProperty<StateDescription>("p", fixture.States),
            set => set.Add(wet),
            set => set.Add(asleep),
            set => set.Remove(wet),
            set => set.Clear()
        );

        // The two values must differ, or replacing an item would not count as a change. For bool
        // the list goes [true], [false, true], [false, false], [false], [], which covers adding,
        // inserting at the front, replacing, removing by position and clearing.
        void CheckList<T>(Func<ListProperty<T>> create, T first, T second) =>
            Check(
                create,
                list => list.Add(first),
                list => list.Insert(0, second),
                list => list[1] = second,
                list => list.RemoveAt(0),
                list => list.Clear()
            );

        // The third edit removes "b" and sets it again within one change. Remove returns true, so
        // "b" becomes the second value, and the mirror must end with the entry present and not
        // removed.
        void CheckMap<T>(Func<PrimitiveDictionaryProperty<T>> create, T first, T second) =>
            Check(
                create,
                map => map.Add("a", first),
                map => (map["a"], map["b"]) = (second, first),
                map => map["b"] = map.Remove("b") ? second : first,
                map => map.Remove("a"),
                map => map.Clear()
            );

        // The edits build on one another: source and mirror are made once and kept, so an edit
        // lost on the way also spoils the comparisons after it.
        void Check<T>(Func<T> create, params Action<T>[] edits)
            where T : IProperty, IEnumerable
        {
            var (source, mirror) = (create(), create());
            foreach (var edit in edits)
            {
                edit(source);
                Assert.True(source.IsChanged);
                Send(source, mirror, form);
                source.CompleteChanges();

                Assert.Equal(Items(source), Items(mirror));
            }
        }

        // Only lists keep their order.
        static IEnumerable<object> Items(IEnumerable items) =>
            items.GetType().Name.Contains("List", StringComparison.Ordinal)
                ? items.Cast<object>()
                : items.Cast<object>().OrderBy(item => $"{item}");
    }

    [Fact]
    public void DamagedInputEndsQuickly()
    {
        var random = new System.Random(3);
        var source = fixture.NewEntity();
        // The changes are not completed, so the delta below carries the results of the 60 edits
        // and gives the damage plenty of structure to hit.
        for (var i = 0; i < 60; i++)
            Edit(source, random);
        var (snapshot, delta) = (
            Fixture.Bytes(source.ToBinary),
            Fixture.Bytes((settings, stream) => source.DiffBinary(settings, stream))
        );
        for (var i = 0; i < 2000; i++)
        {
            // Even rounds damage the snapshot and odd rounds the delta. The matching read method
            // is chosen below by the same test on i, and the two must stay in step.
            var bytes = i % 2 == 0 ? snapshot : delta;
            // Keeps 1 to Length - 1 bytes, since the upper bound of Next is exclusive. A range on
            // an array copies it, so the overwrite below leaves the original message intact for
            // later rounds.
            bytes = bytes[..random.Next(1, bytes.Length)];
            // On the first byte of a four-byte count, 0x7F turns 00000001 into 7F000001, more than
            // two billion. The reader must give up on such a count and not loop or allocate for
            // it.
            bytes[random.Next(bytes.Length)] = 0x7F;
            var reader = fixture.NewEntity();
            Action<ReplicationSettings, BinaryReadStream> read = i % 2 == 0 ? reader.FromBinary : reader.UpdateBinary;

            var error = Record.Exception(() => read(Settings, new(bytes)));

            // Damage may go unnoticed, which gives null. Otherwise these two exception types and
            // their subclasses are accepted; a different one, such as an index or null reference
            // error, fails the test.
            Assert.True(error is null or ArgumentException or InvalidDataException, $"{error}");
        }
    }

    [Fact]
    public void OthersSeeOnlyTheirFields()
    {
        var source = fixture.NewEntity();
        source.Get<ILong>("level").Value = 3;
        source.Get<TransformModel>("t").Translate(1, 2);

        // "others" is defined with the key list ["t"], so "level" is missing although it changed.
        // The owner's diff below names the two changed fields and no untouched ones.
        Assert.Equal(["t"], source.To(new("others")).Keys);
        Assert.Equal(["level", "t"], source.Diff(Settings).Keys);
    }

    [Fact]
    public void LocalChangesSurviveAnIncomingDelta()
    {
        var (local, remote) = (fixture.NewEntity(), fixture.NewEntity());
        local.Get<ILong>("level").Value = 3;
        local.Get<AnyKeysModels<ILong>>("counters")["a"].Value = 1;
        remote.Get<StringSetModel>("tags").Add("x");

        // The incoming delta concerns "tags". Applying it must not clear the pending marks on
        // "level" and "counters", or the send back would lack them.
        Send(remote, local, 'b');
        // A null removes a counter, and a null for a key that is not there is ignored. "a" was
        // added and removed before it was ever sent, so the remote must end without it.
        local.Update(Fixture.Json("""{"counters": {"a": null, "unknown": null}}"""));
        Send(local, remote, 'b');

        Assert.Equal(3, remote.Get<ILong>("level").Value);
        Assert.Empty(remote.Get<AnyKeysModels<ILong>>("counters"));
    }

    [Theory]
    [InlineData('v')]
    [InlineData('b')]
    public void NullEntryIsNotARemoval(char form)
    {
        var (texts, models) = (new StringDictionaryProperty("p"), Models());
        // The key is present with a null value. Elsewhere in a delta null stands for a removal, so
        // the two cases must stay distinct on the wire.
        Send(new StringDictionaryProperty("p") { ["a"] = null }, texts, form);
        var source = Models();
        // The same check one level deeper: here null is the content of the model under "a", and
        // the model itself must still be created on the other side.
        source.Add("a").Value = null;
        Send(source, models, form);

        Assert.Equal([new("a", null)], texts);
        Assert.Null(Assert.Single(models).Value);

        static DictionaryModels<ByteArrayProperty> Models() => new("m", key => new(key));
    }

    [Theory]
    [InlineData('v')]
    [InlineData('b')]
    public void ChangeToAnEntryRemovedMeanwhileIsIgnored(char form)
    {
        var (local, remote) = (Counters(), Counters());
        remote["a"].Value = 1;
        // Brings both ends to the same state with "a" present. Completing both afterwards makes
        // the later deltas hold just the conflicting changes.
        Send(remote, local, form);
        remote.CompleteChanges();
        local.CompleteChanges();

        // The conflict: one end removes "a" while the other sets it to 2. The change to 2 must not
        // bring "a" back on the end that removed it, and the removal then reaches the other end.
        // "b" shows that the rest of the same delta is still applied.
        local.Remove("a");
        (remote["a"].Value, remote["b"].Value) = (2, 3);
        Send(remote, local, form);
        Send(local, remote, form);

        Assert.Equal(["b"], local.Keys);
        Assert.Equal(["b"], remote.Keys);
        Assert.Equal(3, local["b"].Value);
    }

    [Theory]
    [InlineData('v', 'v')]
    [InlineData('b', 'b')]
    [InlineData('V', 'b')]
    public void ChangeToADescribedEntryRemovedMeanwhileIsIgnored(char snapshot, char form)
    {
        // The same conflict for entries that are built from a description and keyed by a running
        // number: the first Add gets "0" and the second "1". The snapshot parameter also covers an
        // entry that first arrived in a full snapshot.
        var (local, remote) = (Effects(), Effects());
        remote.Add(fixture.States[0]);
        Send(remote, local, snapshot);
        remote.CompleteChanges();
        local.CompleteChanges();

        local.Remove("0");
        remote["0"].Value = true;
        remote.Add(fixture.States[1]);
        Send(remote, local, form);
        Send(local, remote, form);

        Assert.Equal(["1"], local.Keys);
        Assert.Equal(["1"], remote.Keys);
    }

    [Fact]
    public void EntriesCanBeRemovedWhileEnumerating()
    {
        var counters = Counters();
        (counters["a"].Value, counters["b"].Value) = (1, 2);

        // The first pass removes both entries. A second pass would get false from Remove and fail,
        // so the enumeration must tolerate the change and also skip the entry that is gone.
        foreach (var _ in counters)
            Assert.True(counters.Remove("a") && counters.Remove("b"));

        Assert.Empty(counters.Keys);
    }

    [Fact]
    public void IndexSkipsKeysThatThePeerLeftBehind()
    {
        var effects = new IndexedDescribedModels<StateDescription, IState>(
            "effects",
            fixture.NewEntity(),
            fixture.States
        );
        List<string> added = [];
        effects.Added += model => added.Add($"{model.Id} {model.Description.Id}");

        // Key "0" arrives from the peer without a local Add, so the local numbering has to notice
        // that it is taken. The next Add gets "1", and Added is raised for the received entry as
        // well.
        effects.From(Fixture.Json("""{"items": {"0": {"description": "wet"}}}"""));
        effects.Add(fixture.States["asleep"]);

        Assert.Equal(["0 wet", "1 asleep"], added);
        Assert.Equal("1", Assert.Single(effects[fixture.States["asleep"]]).Id);
    }

    [Fact]
    public void WireLayouts()
    {
        // Both maps add "a" and "b" and then remove "a" before anything is completed, so the
        // expected deltas show how a removal and a set are laid out together.
        var dual = new StringDualDictionaryProperty("d") { ["a"] = "x", ["b"] = "c" };
        var plain = new ByteDictionaryProperty("p") { ["a"] = 1, ["b"] = 2 };
        dual.Remove("a");
        plain.Remove("a");
        var references = new ReferenceListProperty<StateDescription>("r", fixture.States)
        {
            fixture.States["wet"],
            null,
        };

        // One removal comes first: count 1, then "a" as length 1 and byte 61. One set follows:
        // count 1, then "b" and "c", each as a length and a byte.
        Assert.Equal("00000001 0000000161 00000001 0000000162 0000000163".Replace(" ", ""), Delta(dual));
        // Here the order is reversed: the set of "b" to 02 comes first and the removal of "a"
        // last. A reader that takes one layout for the other misreads the message.
        Assert.Equal("00000001 0000000162 02 00000001 0000000161".Replace(" ", ""), Delta(plain));
        // Count 2, then a marker for each item: C2 stands alone for null, and C3 is followed by
        // the value, here length 2 and "ab".
        Assert.Equal("00000002C2C3000000026162", Delta(new StringListProperty("s") { null, "ab" }));
        // Uses the same markers, but the value is a number and not the id: "wet" is at position 2
        // of the states, counted from 0. Both ends therefore need the states in the same order.
        Assert.Equal("00000002C300000002C2", Delta(references));

        static string Delta(IProperty property) =>
            Convert.ToHexString(Fixture.Bytes((settings, stream) => property.DiffBinary(settings, stream)));
    }

    [Theory]
    [InlineData("energy", 'V')]
    [InlineData("energy", 'b')]
    [InlineData("daily", 'B')]
    public void HandlerThatReadsAReceivedAmountDoesNotChangeIt(string id, char form)
    {
        var (source, mirror) = (Resource(), Resource());
        // Both resources read this clock. If the received 3 were read against a start time of 0,
        // energy would count 900000 / 60000 = 15 steps and show its maximum of 10, and "daily"
        // would have expired.
        fixture.Clock.Set(900_000);
        source.Amount = 3;
        List<double> seen = [];
        // Reads the amount in the middle of the receive. The new amount and its time must both be
        // in place before the event is raised.
        mirror.AmountChanged += (sender, _, _) => seen.Add(sender.Amount);

        Send(source, mirror, form);

        // The final amount is added to the ones the handler saw, and together they must hold no
        // number but 3.
        Assert.Equal([3], seen.Append(mirror.Amount).Distinct());

        IResource Resource() => fixture.NewEntity().Get<IModels<IResource>>("amounts")[id];
    }

    [Fact]
    public void EditOfAReceivedEntryDoesNotRebuildItOnTheSender()
    {
        var (source, mirror) = (Effects(), Effects());
        var effect = source.Add(fixture.States[0]);
        Send(source, mirror, 'b');
        source.CompleteChanges();
        mirror.CompleteChanges();

        // The edit goes back to the end that created the entry. It must change the existing object
        // in place, because code there may hold a reference to it, as this test does with effect.
        mirror["0"].Value = true;
        Send(mirror, source, 'b');

        Assert.Same(effect, source["0"]);
        Assert.True(effect.Value);
    }

    [Fact]
    public void NestedMessageIsRebuiltByType()
    {
        var (factories, messages) = (new Factories(), new MessageFactory());
        factories.Register(messages);
        var source = new MessageProperty("m", factories, Settings) { Value = new TimeMessage("ping", 5) };
        var mirror = new MessageProperty("m", factories, Settings);
        // The message type is looked up by the name "ping" on reading, so an unregistered name
        // fails loudly and does not leave a null value.
        Assert.Throws<KeyNotFoundException>(() => Send(source, mirror, 'B'));
        messages.Register<TimeMessage>("ping");

        foreach (var form in "VB")
        {
            // Clears the result of the previous form, so the second form cannot pass on what the
            // first one left behind.
            mirror.Value = null;
            Send(source, mirror, form);
            Assert.Equal(5, Assert.IsType<TimeMessage>(mirror.Value).Time);
        }
    }

    /// <summary>
    /// Each call uses a new entity, so two calls give independent ends.
    /// </summary>
    AnyKeysModels<ILong> Counters() => fixture.NewEntity().Get<AnyKeysModels<ILong>>("counters");

    IIndexedModels<StateDescription, IState> Effects() =>
        fixture.NewEntity().Get<IIndexedModels<StateDescription, IState>>("effects");

    /// <summary>
    /// Runs one random edit. Numbers run from 0 to 3 and keys from "k0" to "k3", a range small
    /// enough that edits often meet the same entry and also remove or overwrite it. The random
    /// draws inside the lambdas happen just for the edit that is run.
    /// </summary>
    void Edit(Entity entity, System.Random random)
    {
        var (number, key) = (random.Next(4), $"k{random.Next(4)}");
        var friends = entity.Get<StringDualDictionary>("friends");
        var counters = entity.Get<AnyKeysModels<ILong>>("counters");
        var effects = entity.Get<IIndexedModels<StateDescription, IState>>("effects");
        // When there are fewer effects than the number drawn, "none" takes the place of a key, so
        // removing and looking up an unknown key is exercised too.
        var effect = effects.Keys.ElementAtOrDefault(number) ?? "none";
        // Some values are chosen to reach empty states: 0 clears "note" and "name", and 3 lies
        // past the last state, so "mood" is set to null. Indexing counters creates a missing
        // entry, which puts new keys into play.
        Action[] edits =
        [
            () => entity.Get<ILong>("level").Value = number,
            () => entity.Get<ValueModel>("note").Set(number == 0 ? null : new StringValue(key)),
            () => entity.Get<TransformModel>("t").Warp(number, 1),
            () => entity.Get<StringSetModel>("tags").Add(key),
            () => entity.Get<StringSetModel>("tags").Remove(key),
            () => entity.Get<History>("history")[key] = number,
            () => entity.Get<History>("history").Remove(key),
            () =>
            {
                // The pair is looked up from both sides, so the key and the value are each freed
                // from older pairs before the new pair is added.
                friends.RemoveFirst(key);
                friends.RemoveSecond($"{number}");
                friends.Add(key, $"{number}");
            },
            () => entity.Get<Stats>("stats").BlockArmor.Value = number,
            () => counters[key].Value = number,
            () => counters.TryGetValue(key, out _),
            () => counters.Remove(key),
            () => entity.Get<IRandom>("loot").Next(),
            () => entity.Get<SelectedModel<StateDescription>>("mood").Value = fixture.States.ElementAtOrDefault(number),
            () => entity.Get<IModels<IResource>>("amounts")[number].Amount = random.Next(3),
            () => entity.Get<IModels<IString>>("str")["name"].Value = number == 0 ? null : key,
            () => entity.Get<IModels<IState>>("sts")[number % 2].Value ^= true,
            () => effects.Add(fixture.States[number % 3]),
            () => effects.Remove(effect),
            () => (effects.TryGetValue(effect, out var state) ? state : null)?.Value = random.Next(2) == 0,
        ];
        edits[random.Next(edits.Length)]();
    }

    /// <summary>
    /// Upper case sends the whole state and lower case the changes; V and v go through values, B
    /// and the remaining case through binary streams. It does not call CompleteChanges, so the
    /// caller decides when the changes count as sent.
    /// </summary>
    static void Send(IProperty from, IProperty to, char form)
    {
        if (form == 'V')
            to.From(OverTheWire(from.To(Settings)));
        else if (form == 'v')
            to.Update(OverTheWire(from.Diff(Settings)));
        else if (form == 'B')
            to.FromBinary(Settings, new(Fixture.Bytes(from.ToBinary)));
        else
            to.UpdateBinary(Settings, new(Fixture.Bytes((settings, stream) => from.DiffBinary(settings, stream))));
    }

    /// <summary>
    /// Encoding and decoding gives the receiver fresh values in the form a reader sees, so it
    /// cannot share objects with the sender.
    /// </summary>
    static IValue OverTheWire(IValue value) => new MessagePackDecoder().Decode(new MessagePackEncoder().Encode(value));

    // Ignores order and nulls: an unbuilt model is omitted, while a built one may list its defaults.
    static IEnumerable<string> Leaves(IValue value, string path = "")
    {
        // Builds one text per leaf, so {"level": 3} gives ".level = 3". List items get their
        // position in the path, except under ".tags", which is a set whose order may differ
        // between the two ends.
        var children = value
            .TryAsDictionary()
            .SelectMany(entry => Leaves(entry.Value, $"{path}.{entry.Key}"))
            .Concat(value.TryAsList().SelectMany((item, i) => Leaves(item, path == ".tags" ? path : $"{path}[{i}]")));
        // A counter is listed by its path even without a value, because for these free keys the
        // presence of the entry is itself part of the state.
        var isKey = path.StartsWith(".counters.", StringComparison.Ordinal);
        return value.AsString(null) is { } text ? [$"{path} = {text}"]
            : isKey ? [path]
            : children;
    }
}
