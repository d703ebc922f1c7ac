using Tiv.Content;
using Tiv.Content.Figures;

namespace Tiv;

public class FigureTests
{
    [Fact]
    public void ASmallFigureHasTheSameShapeWithHalfTheTriangles()
    {
        MeshData made = Heads.Make("head", new Content.Figures.Face("f2c49c", "a8452c", HairCut.Long));
        MeshData head = Assert.Single(ModelFile.Read(ModelFile.Write(new ModelData(Human.Body.Skeleton, [made], []))).Parts);
        Assert.InRange(head.Far!.Indices.Length, 1, head.Indices.Length / 2);
        (Vector3 low, Vector3 high) = Reach(head);
        (Vector3 farLow, Vector3 farHigh) = Reach(head.Far);
        Assert.InRange(Vector3.Distance(low, farLow) + Vector3.Distance(high, farHigh), 0, 0.05f);
    }

    /// <summary>Players stood in the head of a great turtle, because the server didn't know its size. Client and server have to use the same radius.</summary>
    [Fact]
    public void TheLocalWorldKnowsHowLargeItsCreaturesAre()
    {
        TestWorld.LoadTables();
        WorldCheck.ReadAll(ContentFolder.Find());
        WorldCheck.CompareSigns(ContentFolder.Find());
        Dictionary<string, Figure> models = FigureModels.All(new Movements(ContentFolder.Find()));
        Assert.All(FigureModels.Sizes.AsParallel().Select(kind => Vector3.Distance(models[kind.Key].Make().Size, kind.Value.Value)),
            static off => Assert.InRange(off, 0, 0.001f));
    }

    /// <summary>In a character's hand, a better staff looked like the old one, and some weapons looked like the first one.</summary>
    [Fact]
    public void EveryWeaponLooksLikeItselfInTheHand()
    {
        TestWorld.LoadTables();
        string[] weapons = [.. CGameTable.ItemData.GetKeyList()
            .Select(CGameTable.ItemData.GetValue).OfType<CGameTable.SItemDataWeapon>()
            .Select(static weapon => weapon.m_Mesh_Name).Order()];
        Assert.Equal(weapons, Classes.Names.SelectMany(FoundWeapons.Of).Select(static weapon => weapon.Name).Order());
        Assert.All(weapons, static weapon =>
            Assert.Contains(Enum.GetValues<EPlayerClass>(),
                wearer => CGameTable.PlayerRes.GetPartIndex(wearer, EPlayerPart.PP_WEAPON, weapon) > 0));
    }

    private static (Vector3, Vector3) Reach(MeshData mesh) =>
        (mesh.Vertices.Select(static vertex => vertex.Position).Aggregate(Vector3.Min),
            mesh.Vertices.Select(static vertex => vertex.Position).Aggregate(Vector3.Max));
}
