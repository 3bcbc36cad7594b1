using Emberhold.Framework.Data;
using Emberhold.Game.Model.Flags;
using Emberhold.Game.Persistence;
using Xunit;

namespace Emberhold.Game.Tests.Model.Flags;

public class BoolFlagsTests
{
    [Fact]
    public void ActiveFlagsAreSavedInTheOrderOfTheDataAndThenTheUnknownOnes()
    {
        var description = new BoolFlagsDescription("0", JsonReader.ReadNode("""{"flags": ["a", "b", "c"]}"""));
        var flags = new BoolFlags(description, ["c", "x"]);
        var changes = 0;
        flags["a"].Changed += () => changes++;
        flags["a"].SetActive(true);
        CryptoManager.Dirty = false;
        flags["a"].SetActive(true);

        Assert.Equal(1, changes);
        Assert.False(CryptoManager.Dirty);
        Assert.Equal("""["a","c","x"]""", flags.ToSavedText());
    }
}
