/*
 * Builds the walls, furniture and other pieces of rooms as meshes, from boxes, turned shapes and
 * balls. Each method fills a ShapeBuilder of its own, calls Build and passes the result through
 * OpenSky.Bake, so calls share no state. Glow, Gloss and Jitter are settings of the builder for
 * the shapes added after them, which makes the order of statements matter. Box takes a middle and
 * half sizes, so 0.2 gives a width of 0.4. In moves what its lambda adds by a matrix. Walls and
 * hearth turn their front to -z.
 */
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Models.Scenery;

/// <summary>Makes halls, towers and hulls seen from inside. There are walls only on the far side, so that the view into the room is free.</summary>
internal static class Indoors
{
    private const string Beam = "5f4431";

    /// <summary>A wall four units wide: boards on a stone base, with a lit window.</summary>
    public static MeshData MakeWall(string name)
    {
        var wall = new ShapeBuilder(0.9f) { Jitter = 0.08f };
        // Six stones 0.64 wide at steps of 0.667 run from -1.99 to about 1.99, so the base fills
        // the four units with narrow joints.
        for (int i = 0; i < 6; i++)
        {
            wall.Box(new Vector3(-1.67f + i * 0.667f, 0.28f, 0), new Vector3(0.32f, 0.3f, 0.2f), i % 2 == 0 ? "8f8781" : "a09890");
        }
        // Ten boards at steps of 0.4 reach from -1.995 to 1.995. Their lower ends at 0.55 are sunk
        // 0.03 into the stones, which end at 0.58, so no slit shows.
        for (int i = 0; i < 10; i++)
        {
            wall.Box(new Vector3(-1.8f + i * 0.4f, 2.05f, 0), new Vector3(0.195f, 1.5f, 0.09f), i % 3 == 0 ? "a56f43" : "94603a");
        }
        foreach (float side in (ReadOnlySpan<float>)[-2, 2])
        {
            // The posts stand on the ends of the four units and reach 0.15 past them, so walls set
            // four units apart have their posts in the same place.
            wall.Box(new Vector3(side, 1.9f, 0), new Vector3(0.15f, 1.9f, 0.19f), Beam);
        }
        wall.Box(new Vector3(0, 3.6f, 0), new Vector3(2.15f, 0.15f, 0.22f), Beam);
        // The window is layered towards the room: boards end at z = -0.09, this frame at -0.16,
        // the pane at -0.19 and the bars at -0.22. Moving one layer can hide it behind the next.
        wall.Box(new Vector3(0, 2.2f, -0.1f), new Vector3(0.55f, 0.62f, 0.06f), Beam);
        wall.Glow = 0.6f;
        wall.Box(new Vector3(0, 2.2f, -0.14f), new Vector3(0.45f, 0.52f, 0.05f), "ffcf7a");
        // Glow goes back to 0 before the bars, or they would shine like the pane.
        wall.Glow = 0;
        wall.Box(new Vector3(0, 2.2f, -0.2f), new Vector3(0.03f, 0.52f, 0.02f), Beam);
        wall.Box(new Vector3(0, 2.2f, -0.2f), new Vector3(0.45f, 0.03f, 0.02f), Beam);
        return OpenSky.Bake(wall.Build(name), 1, 24);
    }

    /// <summary>The edge of a floor where there is no wall: a sill, a step outside, and a rail, unless it is an entrance.</summary>
    public static MeshData MakeRail(string name, bool open)
    {
        var rail = new ShapeBuilder(0.9f) { Jitter = 0.08f };
        rail.Box(new Vector3(0, 0, 0), new Vector3(2, 0.1f, 0.2f), "8a5c38", 0.02f);
        // The step lies on +z, the outside, with its top at 0, and reaches 0.04 under the sill so
        // that the two join.
        rail.Box(new Vector3(0, -0.12f, 0.42f), new Vector3(2, 0.12f, 0.26f), "8f8781", 0.02f);
        // The test of open inside the loop condition means that an entrance gets no posts at all.
        // Otherwise they stand at -1.5, -0.5, 0.5 and 1.5, one unit apart.
        for (int i = 0; i < 4 && !open; i++)
        {
            rail.Box(new Vector3(-1.5f + i, 0.5f, 0), new Vector3(0.06f, 0.45f, 0.06f), Beam, 0.015f);
        }
        if (!open)
        {
            rail.Box(new Vector3(0, 0.95f, 0), new Vector3(2, 0.055f, 0.1f), "a56f43", 0.02f);
            rail.Box(new Vector3(0, 0.5f, 0), new Vector3(2, 0.035f, 0.035f), "94603a");
        }
        return OpenSky.Bake(rail.Build(name), 0.6f, 24);
    }

    /// <summary>Three candles on an iron stand.</summary>
    public static MeshData MakeCandles(string name)
    {
        const string Iron = "4a4048";
        var stand = new ShapeBuilder { Jitter = 0.05f };
        // The numbers after the first three come in fours: a height, two half widths and one more
        // value. Heights must rise along the list: foot, thin stem up to 1.15, then a plate that
        // ends at 1.22.
        stand.Upright(10, Iron, 40,
            0, 0.26f, 0.26f, 0, 0.05f, 0.22f, 0.22f, 0, 0.09f, 0.04f, 0.04f, 0,
            1.15f, 0.035f, 0.035f, 0, 1.18f, 0.16f, 0.16f, 0, 1.22f, 0.16f, 0.16f, 0);
        for (int i = 0; i < 3; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 3);
            // The candles are 0.2, 0.28 and 0.36 high. They start at 1.2, which is 0.02 below the
            // top of the plate, so they don't float.
            float height = 0.2f + 0.08f * i;
            stand.In(Matrix4x4.CreateTranslation(cos * 0.09f, 1.2f, sin * 0.09f), () =>
            {
                stand.Upright(8, "f2e4c4", 50, 0, 0.045f, 0.045f, 0, height, 0.042f, 0.042f, 0);
                stand.Glow = 1;
                // The middle of the flame is its own half height above the wax, so its lower end
                // just touches the candle.
                stand.Ball(new Vector3(0, height + 0.07f, 0), new Vector3(0.028f, 0.07f, 0.028f), 1, "ffd27a");
                // The next candle is added with the same builder, so its wax would glow without
                // this.
                stand.Glow = 0;
            });
        }
        return OpenSky.Bake(stand.Build(name), 0.5f, 24);
    }

    /// <summary>A damp wall three units wide, with traces of water.</summary>
    public static MeshData MakeTowerWall(string name)
    {
        var wall = new ShapeBuilder(0.9f) { Jitter = 0.1f };
        for (int row = 0; row < 9; row++)
        {
            for (int i = 0; i < 4; i++)
            {
                // Even rows move 0.1 to the right and odd rows 0.1 to the left, so the joints
                // don't line up. A row thus reaches 1.69 on one side and 1.49 on the other.
                float x = -1.2f + i * 0.8f + (row % 2 == 0 ? 0.1f : -0.1f);
                if (row is > 3 and < 7 && i is 1 or 2 && row is > 3 and < 7)
                {
                    continue; // leaves room for a window
                }
                // The third number given to Noise.Hash differs for depth and colour, so a stone
                // that stands out isn't tied to one colour. The front face lies between -0.26 and
                // -0.3.
                wall.Box(new Vector3(x, 0.24f + row * 0.48f, 0), new Vector3(0.39f, 0.23f, 0.26f + 0.04f * Noise.Hash(row, i, 8)),
                    Noise.Hash(row, i, 5) > 0.72f ? "6f8a5c" : Noise.Hash(row, i, 6) > 0.5f ? "74838a" : "87959a");
            }
        }
        wall.Glow = 0.4f;
        // The gap left in rows 4 to 6 is open from 1.91 to 3.37. The pane reaches from 1.9 to 3.4
        // and so covers it in height, set back behind the front of the stones.
        wall.Box(new Vector3(0, 2.65f, 0.12f), new Vector3(0.85f, 0.75f, 0.05f), "a9c7d2");
        wall.Glow = 0;
        wall.Box(new Vector3(0, 2.65f, 0), new Vector3(0.05f, 0.75f, 0.05f), "3f4a50");
        wall.Gloss = 0.9f;
        for (int i = 0; i < 3; i++)
        {
            float x = 0.9f - i * 0.16f;
            // The three traces start at 3.6, 2.9 and 2.2 and all run down to the floor. They keep
            // to z = -0.3 and beyond, because the stones reach that far and would swallow them.
            wall.Limb(4, new Vector3(x, 3.6f - i * 0.7f, -0.3f), new Vector3(x + 0.05f, 0, -0.36f), "9fd3e0", 60, 2,
                0, 0.03f, 0.03f, 1, 0.07f, 0.05f);
        }
        return OpenSky.Bake(wall.Build(name), 1, 24);
    }

    /// <summary>A bucket for a leak in the roof.</summary>
    public static MeshData MakeBucket(string name)
    {
        var bucket = new ShapeBuilder { Jitter = 0.08f };
        bucket.Upright(12, "a9754a", 30, 0, 0.36f, 0.36f, 0, 0.62f, 0.48f, 0.48f, 0);
        // Both hoops must stay wider than the body at their height. At 0.1 the body measures about
        // 0.38 and the hoop 0.4.
        bucket.Upright(12, "5a5560", 30, 0.1f, 0.4f, 0.4f, 0, 0.17f, 0.41f, 0.41f, 0);
        bucket.Upright(12, "5a5560", 30, 0.45f, 0.47f, 0.47f, 0, 0.52f, 0.48f, 0.48f, 0);
        bucket.Gloss = 0.9f;
        // The water ends at 0.64, just above the body's last ring at 0.62, so the body can't cover
        // it. The pale spot in the middle lies higher again.
        bucket.Upright(12, "6fc0d4", 60, 0.58f, 0.43f, 0.43f, 0, 0.64f, 0.42f, 0.42f, 0);
        bucket.Upright(10, "d6f2f6", 60, 0.64f, 0.18f, 0.18f, 0, 0.65f, 0.18f, 0.18f, 0);
        bucket.Glow = 0.3f;
        for (int i = 0; i < 6; i++)
        {
            // The square makes the gaps grow upwards: the drops hang at 0.95, 1.31, 1.99, 2.99,
            // 4.31 and 5.95.
            bucket.Ball(new Vector3(0, 0.95f + i * i * 0.16f + i * 0.2f, 0), new Vector3(0.035f, 0.1f, 0.035f), 0, "bfe9f2");
        }
        return OpenSky.Bake(bucket.Build(name), 0.5f, 20);
    }

    /// <summary>A long table with the remains of a feast.</summary>
    public static MeshData MakeTable(string name)
    {
        var table = new ShapeBuilder { Jitter = 0.06f };
        table.Box(new Vector3(0, 0.82f, 0), new Vector3(1.7f, 0.06f, 0.55f), "b07c4c", 0.02f);
        foreach (float side in (ReadOnlySpan<float>)[-1.35f, 1.35f])
        {
            table.Box(new Vector3(side, 0.4f, 0), new Vector3(0.1f, 0.4f, 0.42f), Beam, 0.02f);
        }
        // These two are the seats along the table, outside its edge at 0.55.
        foreach (float side in (ReadOnlySpan<float>)[-0.95f, 0.95f])
        {
            table.Box(new Vector3(0, 0.44f, side), new Vector3(1.6f, 0.05f, 0.17f), "9c6b40", 0.02f);
        }
        for (int i = 0; i < 6; i++)
        {
            // Bowls stand on the table top at 0.88. The remainder i % 2 puts them by turns at z =
            // -0.25 and 0.25, and i moves them from -1.35 to 1.35.
            table.In(At(new Vector3(-1.35f + i * 0.54f, 0.88f, i % 2 * 0.5f - 0.25f)), () =>
            {
                table.Upright(9, "efe3cd", 50, 0, 0.08f, 0.08f, 0, 0.1f, 0.16f, 0.16f, 0);
                // The food ends at 0.115, a little above the rim at 0.1, so that it shows from the
                // side too.
                table.Upright(9, "e0a050", 50, 0.09f, 0.13f, 0.13f, 0, 0.115f, 0.12f, 0.12f, 0);
            });
        }
        table.Upright(6, "f4ead2", 50, 0.88f, 0.05f, 0.05f, 0, 1.12f, 0.05f, 0.05f, 0);
        table.Glow = 1;
        table.Ball(new Vector3(0, 1.2f, 0), new Vector3(0.045f, 0.09f, 0.045f), 1, "ffc76a");
        return OpenSky.Bake(table.Build(name), 0.6f, 24);
    }

    /// <summary>A round table with two bowls of soup, a candle and a chair.</summary>
    public static MeshData MakeTableForTwo(string name)
    {
        var table = new ShapeBuilder { Jitter = 0.05f };
        table.Upright(14, "f3ead8", 40, 0.5f, 0.92f, 0.92f, 0, 0.86f, 0.84f, 0.84f, 0, 0.9f, 0.84f, 0.84f, 0);
        // The foot ends at 0.6, hidden inside the cloth, which hangs down to 0.5.
        table.Upright(8, "8a5d40", 40, 0, 0.4f, 0.4f, 0, 0.08f, 0.3f, 0.3f, 0, 0.14f, 0.1f, 0.1f, 0, 0.6f, 0.1f, 0.1f, 0);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Each side gets a bowl and a chair of its own, so there are two chairs.
            table.In(At(new Vector3(side * 0.5f, 0.9f, 0)), () =>
            {
                table.Upright(10, "c8503c", 50, 0, 0.1f, 0.1f, 0, 0.12f, 0.21f, 0.21f, 0);
                table.Upright(10, "e0a050", 50, 0.11f, 0.17f, 0.17f, 0, 0.135f, 0.16f, 0.16f, 0);
            });
            table.In(At(new Vector3(side * 1.5f, 0, 0)), () =>
            {
                table.Box(new Vector3(0, 0.5f, 0), new Vector3(0.34f, 0.05f, 0.34f), "b07c4c", 0.02f);
                table.Box(new Vector3(0, 0.58f, 0), new Vector3(0.3f, 0.04f, 0.3f), side < 0 ? "4f8f7a" : "c8373b", 0.03f);
                // The back is placed with side inside a space already moved by side, so on both
                // chairs it stands on the edge away from the table.
                table.Box(new Vector3(side * 0.32f, 0.95f, 0), new Vector3(0.04f, 0.45f, 0.32f), "a06c40", 0.02f);
                foreach (Vector2 leg in (ReadOnlySpan<Vector2>)
                [
                    new(-0.28f, -0.28f), new(0.28f, -0.28f), new(-0.28f, 0.28f), new(0.28f, 0.28f),
                ])
                {
                    // The legs end at 0.48, inside the seat that starts at 0.45.
                    table.Box(new Vector3(leg.X, 0.24f, leg.Y), new Vector3(0.04f, 0.24f, 0.04f), "8a5d40", 0.01f);
                }
            });
        }
        table.Upright(6, "f4ead2", 50, 0.9f, 0.05f, 0.05f, 0, 1.2f, 0.05f, 0.05f, 0);
        table.Glow = 1;
        table.Ball(new Vector3(0, 1.29f, 0), new Vector3(0.05f, 0.1f, 0.05f), 1, "ffc76a");
        return OpenSky.Bake(table.Build(name), 0.6f, 24);
    }

    /// <summary>
    /// A stone fireplace with a mantel, logs and a fire. Rows 0 to 3 are two pillars with an
    /// opening between them, and rows 4 to 7 close above it and narrow into a chimney.
    /// </summary>
    public static MeshData MakeHearth(string name)
    {
        var hearth = new ShapeBuilder(0.9f) { Jitter = 0.1f };
        for (int row = 0; row < 8; row++)
        {
            // Only the upper rows use this half width: 1.3, 1.1, 0.9 and 0.7.
            float wide = row < 4 ? 1.5f : 1.5f - 0.2f * (row - 3);
            foreach (float side in (ReadOnlySpan<float>)[-1, 1])
            {
                // Below, the blocks cover 0.8 to 1.5 on each side, which leaves 1.6 units for the
                // fire. Above, a middle of wide / 2 and a half size of wide / 2 make the two
                // blocks meet at x = 0.
                hearth.Box(new Vector3(side * (row < 4 ? 1.15f : wide / 2), 0.24f + row * 0.46f, 0),
                    new Vector3(row < 4 ? 0.35f : wide / 2, 0.22f, 0.5f),
                    Noise.Hash(row, (int)side, 4) > 0.5f ? "9c8f86" : "867a74");
            }
        }
        hearth.Box(new Vector3(0, 1.98f, -0.1f), new Vector3(1.7f, 0.12f, 0.62f), Beam);
        // This dark back closes the opening. It is 0.05 wider than the opening on each side, so no
        // light comes through at the edges.
        hearth.Box(new Vector3(0, 0.9f, 0.42f), new Vector3(0.85f, 0.95f, 0.06f), "2f2527");
        for (int i = 0; i < 3; i++)
        {
            // Logs 0 and 2 lie low and cross each other, while log 1 lies 0.16 higher on top of
            // them.
            hearth.Limb(7, new Vector3(-0.6f, 0.14f + i % 2 * 0.16f, -0.12f + i * 0.14f),
                new Vector3(0.6f, 0.14f + i % 2 * 0.16f, 0.1f - i * 0.1f), "6d4a30", 50, 2,
                0, 0.1f, 0.1f, 1, 0.09f, 0.09f);
        }
        hearth.Glow = 1;
        for (int i = 0; i < 7; i++)
        {
            // Flames 0.26 wide at steps of 0.167 overlap into one fire.
            hearth.Ball(new Vector3(-0.5f + i * 0.167f, 0.45f + 0.2f * Noise.Hash(i, 3), 0.05f),
                new Vector3(0.13f, 0.3f + 0.14f * Noise.Hash(i, 5), 0.1f), 1, i % 2 == 0 ? "ffb04a" : "ff7a3a");
        }
        return OpenSky.Bake(hearth.Build(name), 1, 24);
    }

    /// <summary>One half of a rib of an upturned boat, with the remains of its planks.</summary>
    public static MeshData MakeRib(string name)
    {
        var rib = new ShapeBuilder(0.9f) { Jitter = 0.09f };
        // A point on the curve of the hull, from the foot at share 0 to about 5.27 high and 3.28
        // towards -z at share 1. The curve is part of an ellipse with half axes 5.4 and 4.2.
        static Vector3 On(float share)
        {
            (float sin, float cos) = MathF.SinCos(share * 1.35f);
            return new Vector3(0, sin * 5.4f, (cos - 1) * 4.2f);
        }
        for (int i = 0; i < 6; i++)
        {
            foreach (float side in (ReadOnlySpan<float>)[-1.1f, 1.1f])
            {
                // Each piece starts at the point where the last one ended, so six straight beams
                // make an unbroken rib.
                Joinery.Beam(rib, On(i / 6f) + new Vector3(side, 0, 0), On((i + 1) / 6f) + new Vector3(side, 0, 0), 0.17f, Beam);
            }
        }
        for (int i = 0; i < 9; i++)
        {
            Vector3 at = On((i + 0.5f) / 10);
            Vector3 along = On((i + 1) / 10f) - On(i / 10f);
            // The angle of the plank from upright, in degrees because Turn takes degrees. It is
            // about -3 for the lowest plank and about -60 for the highest.
            float lean = MathF.Atan2(along.Z, along.Y) * 180 / MathF.PI;
            // The two highest planks are broken to about half their width. The shift below pushes
            // plank 7 to the right and plank 8 to the left, each flush with the full planks' edge.
            float wide = i > 6 ? 0.7f : 1.35f;
            // The turn comes first, so the plank tilts about its own middle. The lambda reads i,
            // and a for loop has a single i, so this counts on In calling the lambda before the
            // loop goes on.
            rib.In(Turn(lean, 0, 0) * Matrix4x4.CreateTranslation(at + new Vector3((1.35f - wide) * (i % 2 * 2 - 1), 0, 0.2f)),
                () => rib.Box(Vector3.Zero, new Vector3(wide, 0.34f, 0.06f), i % 2 == 0 ? "8a5c38" : "7b5233"));
        }
        return OpenSky.Bake(rib.Build(name), 1, 20);
    }
}
