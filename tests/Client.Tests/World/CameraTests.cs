/*
 * Checks where the camera stands and what it shows: around a walking character, during a talk, and
 * past scenery that gets in the way. Follow puts a new camera on a target, Scenery sets a solid
 * box with its own material into the world, and WorldFixture.Run lets time pass before positions,
 * ToViewport or the material's _Opening are read. Viewport values run from 0 to 1 across the
 * picture, with Y growing upwards. The zoom is static and thus shared by all cameras, so a test
 * that depends on a distance sets it first. The turning of heads is checked by itself, without a
 * camera.
 */
namespace Tiv;

public class CameraTests
{
    /// <summary>
    /// The distance doesn't fall below 12, so a wish of 5 gives 12. The pitch grows with the
    /// distance, in these cases by 5 degrees per 6 units: 12 gives 25, 18 gives 30 and 24 gives 35.
    /// </summary>
    [Theory]
    [InlineData(24, 24, 35)]
    [InlineData(18, 18, 30)]
    [InlineData(5, 12, 25)]
    public void TheCameraStandsAsFarAndSteepAsTheZoomWants(float wanted, float distance, float pitch)
    {
        CMainCamera camera = Follow(new Vector3(20, 0, 20));
        CMainCamera.BaseCamZoom = wanted;
        WorldFixture.Run(2);
        // The way leads from the eye down to the target, so its Y is negative, and -Y / length is
        // the sine of the downward angle. With 18 units and 30 degrees, the eye is 9 units above
        // the target, and 9 / 18 gives 30 degrees again.
        Vector3 way = camera.GetCameraTargetPos() - camera.GetCameraPos();
        Assert.Equal(distance, way.Length(), 0.01f);
        Assert.Equal(pitch, MathF.Asin(-way.Y / way.Length()) * 180 / MathF.PI, 0.1f);
        // The middle of the picture is one unit above the target's node, not at its feet.
        Assert.Equal(0.5f, camera.ToViewport(new Vector3(20, 1, 20)).X, 0.01f);
        Assert.Equal(0.5f, camera.ToViewport(new Vector3(20, 1, 20)).Y, 0.01f);
    }

    /// <summary>After leaving a fight against a great boss for the choice of characters, the camera stayed far away in all other places.</summary>
    [Fact]
    public void OnlyTheGreatBossIsSeenFromAfar()
    {
        const uint Town = 1, Bend = 99504;
        TestWorld.LoadTables();
        WorldFixture.OpenMap();
        WorldFixture.Rename(Town);
        CMainCamera.BaseCamZoom = 18;
        WorldFixture.Rename(Bend);
        // On this map the distance is 35 whatever is set, and the stored zoom isn't touched
        // either: 18 is still read after 12 was written. This is how the town gets its 18 back
        // below.
        CMainCamera.BaseCamZoom = 12;
        Assert.Equal((35, 18), (CMainCamera.Distance, CMainCamera.BaseCamZoom));

        WorldFixture.Rename(Town);
        Assert.Equal(18, CMainCamera.Distance);
    }

    /// <summary>When the character ran over low obstacles, the picture jerked at each of them.</summary>
    [Fact]
    public void ThePictureFollowsAStepUpSoftly()
    {
        CMainCamera camera = Follow(default);
        var walker = new Node("Walker") { Position = new Vector3(20, 0, 20) };
        camera.SetTarget(walker);
        WorldFixture.Run(2);
        float from = camera.GetCameraPos().Y;
        walker.Position += 0.6f * Vector3.UnitY;
        WorldFixture.Run(1 / 30f);
        // After a thirtieth of a second, the camera may have risen by a third of the step at most.
        // Two seconds later it must have made up the whole 0.6, so it may neither jump nor stay
        // behind.
        Assert.InRange(camera.GetCameraPos().Y - from, 0, 0.2f);
        WorldFixture.Run(2);
        Assert.Equal(0.6f, camera.GetCameraPos().Y - from, 0.01f);
    }

    [Fact]
    public void SceneryBeforeThePlayerOpensAndCloses()
    {
        CMainCamera camera = Follow(new Vector3(20, 0, 20));
        WorldFixture.Run(1);
        // A box halfway between eye and target lies in the line of sight. The stall has the same
        // place, but opens only in talks, so it has to stay closed here. The far one, 60 units
        // from the target, must not even be running.
        Vector3 between = (camera.GetCameraPos() + camera.GetCameraTargetPos()) / 2;
        Renderer before = Scenery(between);
        Renderer behind = Scenery(camera.GetCameraTargetPos() + new Vector3(8, 0, 8));
        Renderer stall = Scenery(between);
        stall.Node.Get<CObjectAlpha>()!.OnlyInTalks = true;
        Renderer far = Scenery(new Vector3(20, 0, 80));
        WorldFixture.Run(1);
        Assert.Equal((1, 0, 0, false), (Opening(before), Opening(behind), Opening(stall), far.Running));

        // Once out of the line of sight, the same piece has to close again, from 1 back to 0.
        before.Node.Position = new Vector3(30, 0, 10);
        WorldFixture.Run(1);
        Assert.Equal(0, Opening(before));

        static float Opening(Renderer scenery) => scenery.Materials[0].Number("_Opening");
    }

    [Theory]
    [InlineData(1.7f, 0.6f)] // a roof, which only covers the faces
    [InlineData(0.3f, 0.3f)] // a counter
    public void ATalkIsSeenFromTheFreeSide(float height, float size)
    {
        (Vector3 player, Vector3 speaker) = (new Vector3(19, 0, 21), new Vector3(21, 0, 19));
        CMainCamera camera = Follow(player);
        WorldFixture.Run(1);
        // The first talk only finds out where the camera goes while the view is free. The boxes
        // are then put on exactly these lines of sight, 2 units from each figure, and the second
        // talk has to choose another place. ShowUsual in between ends the first talk, so the
        // second one starts from the usual view.
        camera.HoldTalk(speaker);
        WorldFixture.Run(2);
        foreach (Vector3 figure in (ReadOnlySpan<Vector3>)[player, speaker])
        {
            Vector3 seen = figure + height * Vector3.UnitY;
            Scenery(seen + 2 * Vector3.Normalize(camera.GetCameraPos() - seen), size);
        }
        camera.ShowUsual();
        WorldFixture.Run(2);
        camera.HoldTalk(speaker);
        WorldFixture.Run(2);
        List<Hit> hits = [];
        foreach (Vector3 figure in (ReadOnlySpan<Vector3>)[player, speaker])
        {
            Vector3 seen = figure + height * Vector3.UnitY;
            Assert.Equal(0, Collision.Cast(new Ray(seen, Vector3.Normalize(camera.GetCameraPos() - seen)), 12, -1, hits));
            Assert.InRange(camera.ToViewport(seen).X, 0.35f, 0.9f); // beside the portrait of the speaker
        }
        Assert.Equal(1, camera.GetCamera().OpensWhole, 0.01f); // no edge of a roof is near the two
        camera.ShowUsual();
        WorldFixture.Run(2);
        Assert.Equal(0, camera.GetCamera().OpensWhole, 0.01f);
    }

    /// <summary>If the player stood at some distance, the portrait covered half of the character.</summary>
    [Fact]
    public void TwoWhoTalkFromAfarAreBothSeenBesideThePortrait()
    {
        var speaker = new Vector3(21, 0, 19);
        // Twelve directions, 30 degrees apart, because the two may stand along the view or across
        // it. Each turn gets a new camera, so none starts from the place that the last one found.
        for (int turn = 0; turn < 360; turn += 30)
        {
            Vector3 player = speaker + 7 * CameraAngles.Forward(turn, 0);
            CMainCamera camera = Follow(player);
            camera.HoldTalk(speaker);
            WorldFixture.Run(2);
            foreach (Vector3 figure in (ReadOnlySpan<Vector3>)[player, speaker])
            {
                Vector3 waist = camera.ToViewport(figure + Vector3.UnitY);
                Assert.InRange(waist.X, 0.35f, 0.95f);
                Assert.InRange(waist.Y, 0.25f, 0.8f);
            }
        }
    }

    /// <summary>An awning covered the player's neck, because it was only hidden while the camera moved.</summary>
    [Fact]
    public void NothingThinLiesBeforeTwoWhoTalk()
    {
        (Vector3 player, Vector3 speaker) = (new Vector3(19, 0, 21), new Vector3(21, 0, 19));
        CMainCamera camera = Follow(player);
        WorldFixture.Run(1);
        camera.HoldTalk(speaker);
        WorldFixture.Run(2);
        foreach (Vector3 neck in (ReadOnlySpan<Vector3>)[player + 1.55f * Vector3.UnitY, speaker + 1.55f * Vector3.UnitY])
        {
            Renderer awning = Scenery(neck + 2 * Vector3.Normalize(camera.GetCameraPos() - neck), size: 0.1f);
            // The awning is added when the camera has already come to rest, so another look at the
            // scenery is asked for here instead of waiting for a movement.
            camera.ForcedUpdateObjectAlpha = true;
            WorldFixture.Run(1);
            Assert.Equal(1, awning.Materials[0].Number("_Opening"));
        }
        // Searches the ground in steps of half a unit for a place that is seen near the lower
        // right corner. The integer division gives the row: cell 165 is column 5 and row 2, so X
        // is 2.5 and Z is 1. First throws if no place fits.
        Vector3 corner = Enumerable.Range(0, 80 * 80)
            .Select(static cell => new Vector3(cell % 80 / 2f, 0, cell / 80 / 2f))
            .First(place => camera.ToViewport(place) is { X: > 0.88f and < 0.96f, Y: > 0.05f and < 0.2f });
        Renderer stall = Scenery(corner, size: 1);
        // The counterpart to the stall in the usual view: marked in the same way, it has to open
        // during a talk, even in a corner of the picture.
        stall.Node.Get<CObjectAlpha>()!.OnlyInTalks = camera.ForcedUpdateObjectAlpha = true;
        WorldFixture.Run(1);
        Assert.Equal(1, stall.Materials[0].Number("_Opening"));
    }

    /// <summary>An awning covered a corner during a conversation, although the view from the other side was free.</summary>
    [Fact]
    public void ATalkIsSeenFromWhereNothingStandsBeforeIt()
    {
        // one is behind the other, so both sides show them equally well
        (Vector3 player, Vector3 speaker) = (new Vector3(19, 0, 19), new Vector3(21, 0, 21));
        CMainCamera camera = Follow(player);
        float first = Side();
        Vector3 corner = Enumerable.Range(0, 80 * 80)
            .Select(static cell => new Vector3(cell % 80 / 2f, 0, cell / 80 / 2f))
            .First(place => camera.ToViewport(place) is { X: > 0.88f and < 0.96f, Y: > 0.05f and < 0.2f });
        Scenery(corner);
        // Both figures stand on the line X = Z, so the sign of Side tells on which side of it the
        // eye is. 5 and -5 give -25, while the same side twice gives a positive product. The limit
        // of -1 also rules out an eye almost on the line.
        Assert.InRange(first * Side(), float.MinValue, -1);

        float Side()
        {
            camera.ShowUsual();
            WorldFixture.Run(2);
            camera.HoldTalk(speaker);
            WorldFixture.Run(2);
            Vector3 eye = camera.GetCameraPos();
            return eye.X - eye.Z;
        }
    }

    /// <summary>The camera jumped a third of the way in the first frame, and jumped again at the end.</summary>
    [Fact]
    public void TheCameraSetsOutSoftlyToATalkAndBack()
    {
        CMainCamera camera = Follow(new Vector3(19, 0, 21));
        CMainCamera.BaseCamZoom = 24;
        WorldFixture.Run(1);
        foreach (bool talks in (ReadOnlySpan<bool>)[true, false])
        {
            // The second round starts where the talk has left the camera, so the way back is
            // measured just like the way there. If the whole way is 10 units, the first 0.04
            // seconds may cover 1.2 of them at most.
            Vector3 before = camera.GetCameraPos();
            if (talks)
            {
                camera.HoldTalk(new Vector3(21, 0, 19));
            }
            else
            {
                camera.ShowUsual();
            }
            WorldFixture.Run(0.04f);
            float first = Vector3.Distance(before, camera.GetCameraPos());
            WorldFixture.Run(2);
            Assert.InRange(first / Vector3.Distance(before, camera.GetCameraPos()), 0, 0.12f);
        }
    }

    [Fact]
    public void ATalkStaysInThePictureWhenThePlayerIsPutElsewhere()
    {
        var speaker = new Vector3(21, 0, 19);
        CMainCamera camera = Follow(new Vector3(18, 0, 21));
        camera.HoldTalk(speaker);
        // The target is replaced while the camera is still on its way to the talk, so the view has
        // to be worked out again for the new place.
        WorldFixture.Run(0.1f);
        var player = new Node("Target") { Position = new Vector3(19, 0, 17) };
        camera.SetTarget(player);
        WorldFixture.Run(2);
        foreach (Vector3 figure in (ReadOnlySpan<Vector3>)[player.Position, speaker])
        {
            Vector3 feet = camera.ToViewport(figure);
            Assert.InRange(feet.X, 0.35f, 0.9f);
            Assert.InRange(feet.Y, 0.25f, 0.6f); // above the text
        }
        IEnumerable<Vector3> ground = Enumerable.Range(0, 80 * 80).Select(static cell => new Vector3(cell % 80 / 2f, 0, cell / 80 / 2f));
        // A place counts as hidden if it's below the picture (cutOff) or almost at its right edge
        // (halved), but not if it's merely near the corner (beside). Each search walks the grid
        // from its start, because ground is a lazy sequence.
        Vector3 beside = ground.First(place => camera.ToViewport(place) is { X: > 0.9f and < 0.96f, Y: > 0.05f and < 0.15f });
        // only the head would be visible, in the corner of the screen
        Vector3 cutOff = ground.First(place => camera.ToViewport(place) is { X: > 0.9f and < 1, Y: > -0.15f and < -0.05f });
        Vector3 halved = ground.First(place => camera.ToViewport(place) is { X: > 0.98f and < 1, Y: > 0.3f });
        Assert.Equal((false, true, true),
            (camera.IsBehindPortrait(beside), camera.IsBehindPortrait(cutOff), camera.IsBehindPortrait(halved)));
    }

    /// <summary>
    /// The angle to the side follows from X and Z: 1 and 1 give 45 degrees, 1 and 0 give 90, which
    /// is cut to 65. The last case lies about 174 degrees aside, beyond the limit of 150, so there
    /// is no look at all rather than a cut one.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1, 0, 0)]
    [InlineData(1, 0, 1, 45, 0)]
    [InlineData(1, 0, 0, 65, 0)] // the head can't turn any further
    [InlineData(0, 1, 1, 0, 45)]
    [InlineData(0.1f, 0, -1, null, null)] // behind the character
    public void HeadsTurnAsFarAsANeckAllows(float x, float y, float z, int? aside, int? up)
    {
        Vector2? look = CHeadLookController.Aim(new Vector3(x, y, z), most: 65, limit: 150);
        Assert.Equal((aside, up), ((int?)look?.X, (int?)look?.Y));
    }

    private static CMainCamera Follow(Vector3 place)
    {
        CMainCamera camera = new Node("Camera").Add<CMainCamera>();
        camera.SetTarget(new Node("Target") { Position = place });
        return camera;
    }

    private static Renderer Scenery(Vector3 place, float size = 3)
    {
        // The node stays inactive until renderer, material, collider and CObjectAlpha are all
        // there, so no part starts before the others exist. Each piece has a material of its own,
        // which keeps its opening apart from that of its neighbours.
        var node = new Node("Tree", null, active: false) { Position = place };
        Renderer renderer = node.Add<Renderer>();
        renderer.SharedMaterials = [new Material()];
        node.Add<BoxCollider>().Size = new Vector3(size);
        node.Add<CObjectAlpha>();
        node.ActiveSelf = true;
        return renderer;
    }
}
