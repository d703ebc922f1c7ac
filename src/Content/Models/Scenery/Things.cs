/*
 * Builds the meshes of game objects such as lanterns, a drum, a catapult and boats. A method fills
 * one ShapeBuilder with boxes, limbs, balls and upright shapes, then passes the result of Build to
 * OpenSky.Bake; only MakePaperBoat returns it unbaked. Glow, Gloss and Place hold for the parts
 * added after they are set, so the order of statements decides what shines or is moved. In lets a
 * part be built around the origin and then be turned and moved. MakeBoatStand and MakePaperBoat
 * share the hull made by Fold.
 */
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Models.Scenery;

/// <summary>Makes things that players use, collect, guard or destroy.</summary>
internal static class Things
{
    private const string Wood = "8a5c38";
    private const string Stone = "9c968f";
    private const string Light = "ffd27a";

    /// <summary>A tuft of pale plumes on thin stalks.</summary>
    public static MeshData MakeSilvergrass(string name)
    {
        var grass = new ShapeBuilder { Jitter = 0.06f, Sway = 0.5f };
        for (int i = 0; i < 22; i++)
        {
            // The second number given to Hash tells angle, lean and height apart; with one number
            // for all three, tall stalks would stand on the same side.
            float angle = Noise.Hash(i, 1) * MathF.Tau;
            float lean = 0.12f + 0.45f * Noise.Hash(i, 2);
            Vector3 foot = new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)) * 0.14f;
            // The foot has no height, so the factor moves the top outwards only: a lean of 0.12
            // puts it at 1.48 times the foot's distance, and 0.57 at 3.28 times.
            Vector3 top = foot * (1 + lean * 4) + Vector3.UnitY * (0.9f + 0.5f * Noise.Hash(i, 3));
            grass.Limb(3, foot, top, i % 3 == 0 ? "9db468" : "84a158", 60, 2, 0, 0.02f, 0.02f, 1, 0.008f, 0.008f);
            if (i % 2 == 0)
            {
                Vector3 end = top + new Vector3(foot.X * 1.6f, 0.34f, foot.Z * 1.6f);
                grass.Limb(5, top, end, i % 4 == 0 ? "f4ead6" : "e6d3bd", 40, 2, 0, 0.012f, 0.012f, 0.4f, 0.06f, 0.06f, 1, 0.006f, 0.006f);
            }
        }
        return OpenSky.Bake(grass.Build(name), 0.6f, 16);
    }

    /// <summary>Ten paper boats on a rack.</summary>
    public static MeshData MakeBoatStand(string name)
    {
        var stand = new ShapeBuilder { Jitter = 0.06f };
        foreach (float side in (ReadOnlySpan<float>)[-0.8f, 0.8f])
        {
            stand.Box(new Vector3(side, 0.65f, 0), new Vector3(0.05f, 0.65f, 0.28f), Wood, 0.02f);
        }
        for (int i = 0; i < 10; i++)
        {
            (int row, int column) = (i / 5, i % 5);
            float height = 0.55f + row * 0.5f;
            // A shelf spans both boards and carries five boats, so it is made only with the first
            // boat of its row.
            if (column == 0)
            {
                stand.Box(new Vector3(0, height - 0.05f, 0), new Vector3(0.8f, 0.025f, 0.26f), "a8744a", 0.01f);
            }
            Vector3 place = new(-0.6f + column * 0.3f, height, 0);
            // Three colours over rows of five shift the pattern, so no boat stands above one of
            // its own colour: the rows go 0, 1, 2, 0, 1 and 2, 0, 1, 2, 0.
            string paper = i % 3 == 0 ? "f3c7bb" : i % 3 == 1 ? "fbf4e6" : "cfe6e3";
            Fold(stand, place, paper);
        }
        return OpenSky.Bake(stand.Build(name), 0.6f, 24);
    }

    /// <summary>A floating paper boat with a lamp in front of its sail.</summary>
    public static MeshData MakePaperBoat(string name)
    {
        var boat = new ShapeBuilder();
        boat.In(At(new Vector3(0, -0.03f, 0)), () => // the hull lies a little below the surface of the water
        {
            Fold(boat, Vector3.Zero, "fbf4e6");
            // The last numbers come in fours: a height, two radii and a shift along Z. The shift
            // of 0.15 puts the lamp in front of the sail, which stands at 0.
            boat.Upright(6, "6a4a3a", 30, 0.08f, 0.05f, 0.05f, 0.15f, 0.11f, 0.05f, 0.05f, 0.15f);
            boat.Upright(6, "6a4a3a", 30, 0.2f, 0.05f, 0.05f, 0.15f, 0.24f, 0.02f, 0.02f, 0.15f);
            // Set after the foot and the cap, so only the part between them, from 0.11 to 0.2,
            // shines.
            boat.Glow = 0.6f;
            boat.Upright(8, "ffa23c", 40, 0.11f, 0.045f, 0.045f, 0.15f, 0.155f, 0.062f, 0.062f, 0.15f, 0.2f, 0.045f, 0.045f, 0.15f);
        });
        return boat.Build(name);
    }

    /// <summary>The hull of a paper boat: two raised ends, and the peak of the fold between them.</summary>
    private static void Fold(ShapeBuilder boat, Vector3 place, string paper) => boat.In(At(place), () =>
    {
        Vector3 color = Rgb(paper);
        int bow = boat.Point(new Vector3(0, 0.17f, 0.26f), color), stern = boat.Point(new Vector3(0, 0.17f, -0.26f), color);
        int left = boat.Point(new Vector3(-0.13f, 0.1f, 0), color), right = boat.Point(new Vector3(0.13f, 0.1f, 0), color);
        int fore = boat.Point(new Vector3(0, 0, 0.13f), color), aft = boat.Point(new Vector3(0, 0, -0.13f), color);
        int inside = boat.Point(new Vector3(0, 0.06f, 0), 0.8f * color);
        boat.Face(bow, right, inside);
        boat.Face(right, stern, inside);
        boat.Face(stern, left, inside);
        boat.Face(left, bow, inside);
        // The outer hull shares its points with the inside, so no gap can open along the edge. The
        // order of points turns these faces outwards and must be kept when one is changed.
        boat.Face(right, bow, fore);
        boat.Face(right, fore, aft, stern);
        boat.Face(left, stern, aft);
        boat.Face(left, aft, fore, bow);
        boat.Finish(crease: 10);
        // The sail is a flat, four-sided limb that narrows to almost a point. It starts at 0.05,
        // just under the floor at 0.06, which hides its lower edge.
        boat.Limb(4, new Vector3(0, 0.05f, 0), new Vector3(0, 0.3f, 0), paper, 10, 1, 0, 0.05f, 0.14f, 1, 0.003f, 0.003f);
    });

    /// <summary>A drum that players strike for luck.</summary>
    public static MeshData MakeDrum(string name)
    {
        var drum = new ShapeBuilder { Jitter = 0.04f };
        // The drum is built standing and then tipped onto its side, so heights become depths.
        // Moving it back by 0.35, half its body's length of 0.7, centres it between the legs.
        drum.In(Turn(90, 0, 0) * At(new Vector3(0, 1.05f, -0.35f)), () =>
        {
            drum.Upright(14, "a93c34", 40, 0, 0.5f, 0.5f, 0, 0.35f, 0.6f, 0.6f, 0, 0.7f, 0.5f, 0.5f, 0);
            drum.Upright(14, "f3e4c6", 60, 0.68f, 0.47f, 0.47f, 0, 0.73f, 0.45f, 0.45f, 0);
            drum.Upright(14, "d9a441", 40, 0.02f, 0.53f, 0.53f, 0, 0.08f, 0.53f, 0.53f, 0);
            drum.Upright(14, "d9a441", 40, 0.62f, 0.53f, 0.53f, 0, 0.68f, 0.53f, 0.53f, 0);
        });
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            drum.Limb(6, new Vector3(side * 0.62f, 0, -0.3f), new Vector3(side * 0.5f, 1.2f, 0), Wood, 50, 2.5f,
                0, 0.07f, 0.07f, 1, 0.05f, 0.05f);
            drum.Limb(6, new Vector3(side * 0.62f, 0, 0.3f), new Vector3(side * 0.5f, 1.2f, 0), Wood, 50, 2.5f,
                0, 0.07f, 0.07f, 1, 0.05f, 0.05f);
        }
        return OpenSky.Bake(drum.Build(name), 0.8f, 24);
    }

    /// <summary>A catapult: a ladle on a frame that throws soup.</summary>
    public static MeshData MakeCatapult(string name)
    {
        var frame = new ShapeBuilder { Jitter = 0.05f };
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            frame.Box(new Vector3(side * 0.6f, 0.18f, 0), new Vector3(0.09f, 0.09f, 1.2f), Wood, 0.03f);
            frame.Limb(6, new Vector3(side * 0.6f, 0.2f, -0.5f), new Vector3(side * 0.5f, 1.3f, 0.1f), Wood, 50, 3,
                0, 0.08f, 0.08f, 1, 0.07f, 0.07f);
            foreach (float end in (ReadOnlySpan<float>)[-0.85f, 0.85f])
            {
                // Wheels are built lying down and turned by 90 degrees, so their axle points along
                // X. Their middle is at 0.26, which is also their radius, so they just touch the
                // ground; change both together.
                frame.In(Turn(0, 0, 90) * At(new Vector3(side * 0.82f, 0.26f, end)),
                    () => frame.Upright(12, "6d4a30", 40, -0.06f, 0.26f, 0.26f, 0, 0.06f, 0.26f, 0.26f, 0));
            }
        }
        frame.Box(new Vector3(0, 1.26f, 0.1f), new Vector3(0.62f, 0.07f, 0.07f), "6d4a30", 0.02f);
        frame.Limb(7, new Vector3(0, 0.42f, 1.05f), new Vector3(0, 1.95f, -1.1f), "a8744a", 50, 2.5f, 0, 0.09f, 0.09f, 1, 0.06f, 0.06f);
        frame.In(At(new Vector3(0, 1.92f, -1.25f)), () =>
        {
            frame.Upright(12, "4a4650", 50, -0.2f, 0.1f, 0.1f, 0, -0.12f, 0.28f, 0.28f, 0, 0.1f, 0.36f, 0.36f, 0);
            frame.Upright(12, "e0a050", 60, 0.02f, 0.3f, 0.3f, 0, 0.07f, 0.28f, 0.28f, 0);
        });
        return OpenSky.Bake(frame.Build(name), 1, 24);
    }

    /// <summary>The lantern that one side guards and the other wants to put out. The colour of its glass tells the sides apart.</summary>
    public static MeshData MakeLantern(string name, string glass)
    {
        var lantern = new ShapeBuilder { Jitter = 0.05f };
        lantern.Upright(8, Stone, 30,
            0, 0.8f, 0.8f, 0, 0.25f, 0.75f, 0.75f, 0, 0.26f, 0.5f, 0.5f, 0,
            1.3f, 0.36f, 0.36f, 0, 1.32f, 0.62f, 0.62f, 0, 1.45f, 0.62f, 0.62f, 0);
        for (int i = 0; i < 4; i++)
        {
            // The posts fill the space from 1.45, the top of the stone, to 2.45, the underside of
            // the roof. Their inner faces are 0.44 from the middle, just outside the glass with
            // its 0.42.
            lantern.In(At(Vector3.Zero, i * 90 + 45),
                () => lantern.Box(new Vector3(0.5f, 1.95f, 0), new Vector3(0.06f, 0.5f, 0.06f), "5a5560", 0.02f));
        }
        lantern.Upright(8, "5a5560", 30, 2.45f, 0.85f, 0.85f, 0, 2.55f, 0.8f, 0.8f, 0, 2.95f, 0.12f, 0.12f, 0, 3.1f, 0.02f, 0.02f, 0);
        // Comes after the stone, posts and roof, because whatever is added from here on shines.
        lantern.Glow = 1;
        lantern.Upright(8, glass, 60, 1.5f, 0.28f, 0.28f, 0, 1.9f, 0.42f, 0.42f, 0, 2.35f, 0.3f, 0.3f, 0);
        return OpenSky.Bake(lantern.Build(name), 0.8f, 24);
    }

    public static MeshData MakeSluice(string name)
    {
        var door = new ShapeBuilder { Jitter = 0.06f };
        for (int i = 0; i < 7; i++)
        {
            // Planks are 0.48 wide and 0.5 apart, which leaves narrow gaps. The hash shortens a
            // plank around a fixed middle, so its top and bottom both move, by up to 0.06.
            door.Box(new Vector3(-1.5f + i * 0.5f, 1.5f, 0),
                new Vector3(0.24f, 1.5f - 0.06f * Noise.Hash(i, 7), 0.1f), i % 2 == 0 ? Wood : "7b5233", 0.03f);
        }
        foreach (float height in (ReadOnlySpan<float>)[0.5f, 1.5f, 2.5f])
        {
            door.Box(new Vector3(0, height, 0.13f), new Vector3(1.75f, 0.09f, 0.05f), "5a5560", 0.02f);
        }
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            door.Box(new Vector3(side * 2.05f, 1.8f, 0), new Vector3(0.32f, 1.8f, 0.36f), Stone, 0.06f);
        }
        door.Box(new Vector3(0, 3.45f, 0), new Vector3(2.2f, 0.18f, 0.3f), "6d4a30", 0.04f);
        return OpenSky.Bake(door.Build(name), 1.2f, 24);
    }

    /// <summary>A passage to another place: a ring of small lamps over a flat stone.</summary>
    public static MeshData MakePassage(string name)
    {
        var ring = new ShapeBuilder { Jitter = 0.05f };
        ring.Upright(14, Stone, 30, 0, 1.4f, 1.4f, 0, 0.12f, 1.35f, 1.35f, 0);
        // Counting to 10 inclusive gives eleven lamps, with one at either foot of the arch: the
        // first is at (-1.2, 0.2), the middle one at (0, 2.6) and the last at (1.2, 0.2).
        for (int i = 0; i <= 10; i++)
        {
            float angle = i * MathF.PI / 10;
            Vector3 place = new(-MathF.Cos(angle) * 1.2f, 0.2f + MathF.Sin(angle) * 2.4f, 0);
            (ring.Glow, ring.Facet) = (0, 0);
            // The line above puts Glow back to 0, because the pass before left it at 1 and the
            // wooden holder would shine too.
            ring.Ball(place, new Vector3(0.16f), 1, "6d4a30");
            ring.Glow = 1;
            ring.Ball(place + new Vector3(0, 0, 0.12f), new Vector3(0.09f), 1, Light);
        }
        return OpenSky.Bake(ring.Build(name), 0.8f, 24);
    }

    /// <summary>A stone eel that looks out of the ground.</summary>
    public static MeshData MakeEelStone(string name)
    {
        var eel = new ShapeBuilder { Jitter = 0.08f, Facet = 0.3f };
        eel.Ball(new Vector3(0, 0.1f, 0), new Vector3(0.9f, 0.3f, 0.8f), 1, Stone);
        Vector3[] back = [new(0, 0, -0.3f), new(0, 0.9f, -0.45f), new(0, 1.7f, -0.2f), new(0, 2.1f, 0.35f)];
        for (int i = 0; i + 1 < back.Length; i++)
        {
            // A piece ends 0.05 thinner than it starts, which is just where the next one begins:
            // 0.34 to 0.29, then 0.29 to 0.24 and 0.24 to 0.19.
            float thick = 0.34f - 0.05f * i;
            eel.Limb(8, back[i], back[i + 1], i % 2 == 0 ? "7f8a8c" : "8b9698", 40, 2, 0, thick, thick, 1, thick - 0.05f, thick - 0.05f);
            // Fills the wedge that two straight limbs leave open where the back bends.
            eel.Ball(back[i + 1], new Vector3(thick - 0.05f), 1, "8b9698");
        }
        eel.Ball(new Vector3(0, 2.12f, 0.5f), new Vector3(0.26f, 0.2f, 0.36f), 2, "8b9698");
        eel.Glow = 1;
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            eel.Ball(new Vector3(side * 0.2f, 2.2f, 0.62f), new Vector3(0.05f), 1, "9fe8e0");
        }
        return OpenSky.Bake(eel.Build(name), 0.8f, 24);
    }

    public static MeshData MakeTower(string name)
    {
        var tower = new ShapeBuilder { Jitter = 0.08f };
        for (int i = 0; i < 6; i++)
        {
            float half = 1.15f - 0.07f * i;
            // Layers narrow from 1.15 to 0.8 and are turned by -3 to 3 degrees, so they look
            // stacked by hand. The lambda reads i, which a for loop shares among its passes, so it
            // relies on In running it before the next pass.
            tower.In(At(new Vector3(0, 0.4f + i * 0.75f, 0), Noise.Hash(i, 2) * 6 - 3),
                () => tower.Box(Vector3.Zero, new Vector3(half, 0.37f, half), i % 2 == 0 ? Stone : "a8a197", 0.07f));
        }
        for (int i = 0; i < 8; i++)
        {
            tower.In(At(Vector3.Zero, i * 45),
                () => tower.Box(new Vector3(0.95f, 5.05f, 0), new Vector3(0.16f, 0.3f, 0.22f), Stone, 0.04f));
        }
        tower.Limb(5, new Vector3(0, 4.6f, 0), new Vector3(0, 6.9f, 0), Wood, 50, 2, 0, 0.06f, 0.06f, 1, 0.04f, 0.04f);
        tower.Box(new Vector3(0.5f, 6.45f, 0), new Vector3(0.48f, 0.3f, 0.02f), "b8463f");
        return OpenSky.Bake(tower.Build(name), 1.4f, 24);
    }

    /// <summary>A small bag for things that have been dropped.</summary>
    public static MeshData MakeParcel(string name)
    {
        var bag = new ShapeBuilder { Jitter = 0.06f };
        // The bag swells to 0.26, is tied in to 0.12 at a height of 0.34 and opens again to 0.17.
        // The ribbon below has a radius of 0.135 to fit round this neck, so change the two
        // together.
        bag.Upright(9, "c9965a", 50,
            0, 0.16f, 0.16f, 0, 0.05f, 0.25f, 0.25f, 0, 0.2f, 0.26f, 0.26f, 0,
            0.34f, 0.12f, 0.12f, 0, 0.44f, 0.17f, 0.17f, 0, 0.46f, 0.12f, 0.12f, 0);
        bag.Upright(9, "b8463f", 40, 0.32f, 0.135f, 0.135f, 0, 0.37f, 0.135f, 0.135f, 0);
        return OpenSky.Bake(bag.Build(name), 0.4f, 16);
    }

    /// <summary>A treasure chest that great creatures leave. Light shines out under its lid.</summary>
    public static MeshData MakeChest(string name)
    {
        const string Brass = "e6b14a";
        var chest = new ShapeBuilder { Jitter = 0.04f };
        chest.Box(new Vector3(0, 0.21f, 0), new Vector3(0.46f, 0.21f, 0.3f), "6d4a86", 0.03f);
        chest.Glow = 1;
        chest.Box(new Vector3(0, 0.445f, 0), new Vector3(0.43f, 0.045f, 0.27f), "ffd873");
        // Without this, the lid and the brass would shine as well.
        chest.Glow = 0;
        // Builds a barrel standing up, then lays it down so that from and to become places along
        // X. The first radius then gives the height, flattened to 0.72 of the depth, and the lower
        // half sinks into the box.
        void Lid(float from, float to, float radius, string color) => chest.In(Turn(0, 0, -90) * At(new Vector3(0, 0.48f, 0)), () =>
            chest.Upright(12, color, 40, from, radius * 0.72f, radius, 0, to, radius * 0.72f, radius, 0));
        Lid(-0.46f, 0.46f, 0.3f, "7d5799");
        // Holds for the brass only, because the painted box and lid are already made.
        chest.Gloss = 0.7f;
        foreach (float side in (ReadOnlySpan<float>)[-0.32f, 0.32f])
        {
            Lid(side - 0.05f, side + 0.05f, 0.325f, Brass);
            chest.Box(new Vector3(side, 0.21f, 0), new Vector3(0.05f, 0.215f, 0.325f), Brass, 0.01f);
        }
        chest.Box(new Vector3(0, 0.42f, 0.31f), new Vector3(0.08f, 0.1f, 0.035f), Brass, 0.015f);
        return OpenSky.Bake(chest.Build(name), 0.6f, 24);
    }

    /// <summary>A boat made of stone.</summary>
    public static MeshData MakeStoneBoat(string name)
    {
        // Place turns and halves the parts added while it is set. The hull is therefore written
        // twice as large and along Z, and ends up along X: 2.3 becomes 1.15.
        var boat = new ShapeBuilder { Jitter = 0.07f, Facet = 0.2f, Place = At(Vector3.Zero, 90, 0.5f) };
        for (int i = 0; i < 9; i++)
        {
            // Runs from -1 to 1 over nine slices. Its square is 0 amidships and 1 at both ends, so
            // the hull narrows there from 0.95 to 0.19 and rises by 0.7.
            float along = (i - 4) / 4f;
            float wide = 0.95f * (1 - along * along * 0.8f);
            float rise = along * along * 0.7f;
            boat.Box(new Vector3(0, 0.2f + rise, along * 2.3f), new Vector3(wide * 0.8f, 0.14f, 0.3f), Stone, 0.05f);
            foreach (float side in (ReadOnlySpan<float>)[-1, 1])
            {
                boat.Box(new Vector3(side * wide, 0.55f + rise, along * 2.3f),
                    new Vector3(0.14f, 0.36f, 0.3f), i % 2 == 0 ? "a8a197" : Stone, 0.05f);
            }
        }
        boat.Ball(new Vector3(0.2f, 0.42f, 0.4f), new Vector3(0.5f, 0.16f, 0.7f), 1, "7fa84f");
        // The hook is given in the finished boat's own measures, so the turning and halving must
        // end before it is built.
        boat.Place = Matrix4x4.Identity;
        Vector3 hook = HungLamps.OnBow, bend = hook + new Vector3(0.3f, 0.05f, 0);
        // The post goes straight up, as its foot differs from bend only in height, and the next
        // limb reaches over to the hook. That one starts 0.02 behind the post's middle to close
        // the corner.
        boat.Limb(5, bend with { Y = 0.5f }, bend, "5a4a4e", 40, 2, 0, 0.04f, 0.04f, 1, 0.03f, 0.03f);
        boat.Limb(5, bend + new Vector3(0.02f, 0, 0), hook, "5a4a4e", 40, 2, 0, 0.03f, 0.03f, 1, 0.02f, 0.02f);
        return OpenSky.Bake(boat.Build(name), 1, 24);
    }
}
