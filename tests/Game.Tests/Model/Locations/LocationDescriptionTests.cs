using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations;

public sealed class LocationDescriptionTests
{
    readonly LocationDescription forest;

    public LocationDescriptionTests()
    {
        FactoryManager.Init();
        forest = new LocationDescription(
            "forest",
            JsonReader.ReadNode(
                """
                {
                    "chunks_count_x": 10, "chunks_count_z": 6, "chunk_border": 1, "chunk_scale": 20,
                    "chunk_grid_size": 4, "grid_border": 1
                }
                """
            )
        );
    }

    [Fact]
    public void BuildingGridIsCentred()
    {
        Assert.Equal((160, 80, 30, 14), (forest.XRange, forest.ZRange, forest.GridSizeX, forest.GridSizeZ));
        Assert.Equal(new Vector3(-72.5f, 0, -32.5f), forest.GridPointToReal(0, 0));
        Assert.Equal(new Vector3(72.5f, 0, 32.5f), forest.GridPointToReal(29, 13));
        Assert.Equal((0, 13), forest.RealToGridPoint(new Vector3(-74.9f, 0, 30.1f)));
    }

    [Theory]
    [InlineData(50, 50)]
    [InlineData(90, 70)]
    [InlineData(-100, -60)]
    [InlineData(300, -80)]
    public void OutsidePointIsReflectedInside(float x, float inside) =>
        Assert.Equal(new Vector3(inside, 3, 0), forest.KeepInsideWorkingArea(new Vector3(x, 3, 0)));
}
