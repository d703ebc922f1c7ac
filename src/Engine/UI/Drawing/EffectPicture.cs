namespace Tiv.Engine;

/// <summary>Draws the effect of the same node in a window. One unit of the effect is half the shorter side of the box.</summary>
public sealed class EffectPicture : Graphic
{
    protected override void Draw(DrawList list)
    {
        if (Node.Get<Effect>() is not { Playing: true } effect)
        {
            return;
        }
        float unit = Math.Min(Box.Size.X, Box.Size.Y) / 2;
        Vector2 middle = (Box.Min + Box.Max) / 2;
        for (int part = 0; part < effect.Parts.Length; part++)
        {
            for (int i = 0; i < effect.Parts[part].Count && effect.Shape(part, i, out EffectMoment shape); i++)
            {
                Vector2 at = middle + new Vector2(shape.Offset.X, shape.Offset.Y + shape.Offset.Z) * unit;
                Vector2 half = new(shape.Size * unit);
                string sprite = effect.Parts[part].Shape switch
                {
                    EffectShape.Star => "glow.star",
                    EffectShape.SelectionRing or EffectShape.ThinRing => "glow.ring",
                    _ => "soft",
                };
                if (Sprites.Get(sprite) is { } drawing)
                {
                    // growing shapes use only a few sizes, so that few copies of the drawing are made
                    float larger = BitOperations.RoundUpToPowerOf2((uint)MathF.Max(1, MathF.Ceiling(2 * half.X / drawing.Size.X)));
                    list.Glow(drawing.At(list.Scale * larger), at - half, at + half, shape.Color * Color * Tint);
                }
            }
        }
    }
}
