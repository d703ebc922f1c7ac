namespace Tiv.Engine;

public class ShadowTests : TestWorld
{
    [Theory]
    [InlineData(0, 6)] // all shadows in one place, so each gets only a share of the darkness
    [InlineData(20, 1)]
    public void AHerdDarkensTheGroundNoMoreThanOne(float apart, int sharing)
    {
        const float Darkness = 0.5f;
        var shapes = new EffectShapes();
        for (int i = 0; i < 6; i++)
        {
            shapes.Shadow(apart * i * Vector3.UnitX, Vector2.UnitX, Vector2.UnitY, 2, Darkness);
        }
        shapes.CastShadows();
        Assert.Equal(Darkness / sharing, shapes.Shadows.Min(static corner => corner.Color >> 24) / 255f, 0.01f);
    }
}
