/*
 * Compares the scene of the film's present shot with the one that is set, and rebuilds the stage
 * when they differ. Follow drives this: it clears the old scene through Dispose, lets Set create
 * the figures, then updates figures, sounds, light and camera from the seconds within the shot.
 * Dispose leaves the stage usable, so the same object serves the next scene or film. The scene,
 * its figures and the sound position are reset together.
 */
namespace Tiv;

/// <summary>
/// Sets the scenes of films: places their figures, leads the camera, and changes the light. Everybody who is really there goes
/// on meanwhile, but isn't seen.
/// </summary>
internal sealed class FilmStage(FilmPlayer player) : IDisposable
{
    private readonly List<(FilmFigure Part, Node Node)> _figures = [];
    private FilmScene? _scene;
    /// <summary>
    /// Seconds of the shot up to which sounds have been started.
    /// </summary>
    private float _heard;

    /// <summary>True while a scene is set.</summary>
    public bool IsSet => _scene != null;

    /// <summary>Shows the film's present moment. Called once a frame.</summary>
    public void Follow()
    {
        // Without camera or interface the scene counts as null, so one that is set gets removed
        // below.
        FilmScene? scene = CMainCamera.HasInstance && CUIManager.HasInstance ? player.Present?.Shot.Scene : null;
        if (!ReferenceEquals(scene, _scene))
        {
            Dispose();
            Set(scene);
        }
        if (scene == null || player.Present is not { } present)
        {
            return;
        }
        // The part of the shot that has passed: 2 of 8 seconds give 0.25, so a figure stands a
        // quarter of Drift away from its place.
        float share = Math.Clamp(present.Seconds / present.Shot.Seconds, 0, 1);
        foreach ((FilmFigure part, Node node) in _figures)
        {
            node.ActiveSelf = part.When.Holds(present.Seconds);
            node.Position = Place(part) + share * scene.Drift;
        }
        foreach ((string path, float at) in scene.Sounds)
        {
            // Starts a sound only in the frame that passes it: going from 1.00 to 1.02 seconds,
            // one at 1.00 starts now, one at 1.02 in the next frame.
            if (at >= _heard && at < present.Seconds)
            {
                CResManager.s_Instance.AddSoundFX(path, 1, null, isAdjustVolumeFromMyPlayer: false);
            }
        }
        _heard = present.Seconds;
        if (scene.Light.Name.Length > 0)
        {
            // Mixes from the map's own light every frame, not from the last mixture, so changes
            // don't add up.
            Shine(own => MapLight.Between(own, MapLight.All[scene.Light.Name], scene.Light.When.Share(present.Seconds)));
        }
        CMainCamera.s_Instance.ShowFilm(new View.Film(scene.Eye.At(share), scene.Middle.At(share)));
    }

    /// <summary>Removes the scene: the world is there again as it is.</summary>
    public void Dispose()
    {
        // Follow and CMediaPlayerCtrl.Unload may call this with no scene set; the world must then
        // stay untouched.
        if (!IsSet)
        {
            return;
        }
        _figures.ForEach(static figure => EngineObject.Destroy(figure.Node));
        _figures.Clear();
        (_scene, _heard) = (null, 0);
        Shine(static own => own);
        if (CMainCamera.HasInstance)
        {
            CMainCamera.s_Instance.ShowUsual();
        }
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.IsDrawn = true;
        }
    }

    /// <summary>Changes the light of the map.</summary>
    private static void Shine(Func<MapLight, MapLight> change)
    {
        if (CMapManager.HasInstance && CMapManager.s_Instance is { Chart: { } chart, Sun: { } sun } && sun != null)
        {
            change(MapLight.All[chart.File.Light]).Shine(sun);
        }
    }

    private void Set(FilmScene? scene)
    {
        if (scene == null)
        {
            return;
        }
        _scene = scene;
        CUIManager.s_Instance.IsDrawn = false;
        foreach (FilmFigure part in scene.Figures)
        {
            // A figure that can't be made is left out, and the scene goes on without it.
            if (Make(part) is { } figure)
            {
                figure.Rotation = CObjectBase.Yaw(part.Turn);
                figure.LocalScale = new Vector3(part.Size);
                _figures.Add((part, figure));
            }
        }
    }

    private static Node? Make(FilmFigure part)
    {
        if (part.Model == FilmFigure.Player)
        {
            return MakePlayer(part.Does);
        }
        Node? figure = Scenes.Assets?.Get<Template>(part.Model)?.Create(null);
        if (figure?.GetBelow<Animator>() is { } animator)
        {
            animator.State(part.Does)?.Loops = true;
            animator.Play(part.Does);
            Footing footing = figure.Add<Footing>();
            (footing.Body, footing.HasShadow) = (figure.ActiveBelow<Renderer>(), Footing.NeedsShadow(moves: animator.Skeleton != null));
        }
        return figure;
    }

    /// <summary>The player's own character, without its weapon.</summary>
    private static Node? MakePlayer(string does)
    {
        if (!CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance.EnterPlayer?.PlayerData is not { } data)
        {
            return null;
        }
        var figure = new Node(FilmFigure.Player);
        CActorPlayer player = figure.Add<CActorPlayer>();
        player.InitPlayerPreset((EPlayerClass)data.m_bClass);
        CResManager.s_Instance.UpdatePlayerPartsHP(player, PlayerParts.Worn(data), petTransIndex: 0);
        player.RestoreParts(EPlayerPart.PP_WEAPON);
        player.SelectAnimation(does, immediately: true, blendIn: false);
        player.Enabled = false; // it would stand up
        return figure;
    }

    /// <summary>
    /// A given height wins, then the floor at the cell, then 0. Drift is added afterwards, so a
    /// moving figure doesn't follow the floor beneath it.
    /// </summary>
    private static Vector3 Place(FilmFigure part)
    {
        var place = new Vector3(part.Cell.X, 0, part.Cell.Y);
        return place with { Y = part.Height ?? Ground.FloorAt(place) ?? 0 };
    }
}
