namespace Tiv;

/// <summary>Plays sounds of the world by their path, quieter with distance. Nothing is played while nobody is listening or the frame rate is low.</summary>
internal sealed partial class CResManager
{
    private const int SOUND_MAX_BUFF = 3;
    private const float SOUND_REMOVE_TIME = 60;

    /// <summary>How many recordings there are of a frequent sound. A star in the path stands for their number.</summary>
    private const int Takes = 3;

    /// <summary>How many sounds may begin in one frame. Further ones begin a moment later, as they would merge into one noise.</summary>
    private const int AtOnce = 2;
    private const float Apart = 0.03f;

    private static readonly Dictionary<string, int> s_lastTakes = [];
    private (int Frame, int Count) _begun;

    private readonly Dictionary<string, AudioSources> _audioSources = new(StringComparer.OrdinalIgnoreCase);

    private sealed class AudioSources
    {
        public readonly List<SoundSource> Sources = [];
        public double Heard = Clock.RealNow;

        public bool Playing => Sources.Exists(static source => source.Playing);
    }

    /// <param name="resPath">The path; a star in it stands for one of several recordings.</param>
    /// <param name="volume">From 0 to 1.</param>
    /// <param name="parent">Where it comes from; null for everywhere.</param>
    /// <param name="isAdjustVolumeFromMyPlayer">True if it is quieter with distance.</param>
    /// <param name="pitch">How many times higher than recorded it is.</param>
    public SoundSource? AddSoundFX(string resPath, float volume, Node? parent, bool isAdjustVolumeFromMyPlayer, float pitch = 1)
    {
        resPath = OneTake(resPath ?? "");
        if (resPath.Length == 0 || IsSoundFXPlay(resPath) || !IsWatched || !COption.SoundFX || (CGameManager.s_blInGameStart && !IsFluent))
        {
            return null;
        }
        bool near = !isAdjustVolumeFromMyPlayer || parent?.Get<CActorPlayer>() is { GetPlayerType: CActorPlayer.EPlayerType.PT_PLAYER_UI };
        if (!near && !CActorMyPlayer.HasInstance)
        {
            return null;
        }
        bool mine = !near && parent == CActorMyPlayer.s_Instance.Node;
        float thickness = parent?.Get<CObjectBase>()?.m_fBBoxRadius ?? 0;
        bool own = mine || parent?.Get<CInstFx>() is { IsOwn: true };
        float distance = near || own || parent == null
            ? 0
            : Math.Max(0, Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, parent.Position) - thickness);
        float heard = SoundDistance.Volume(volume, distance) * COption.EffectsHeard;
        if (heard <= CGameUtility.s_fEpsilon || GetSoundFX(resPath, mine) is not { } source)
        {
            return null;
        }
        (source.Volume, source.Pitch) = (heard, pitch);
        _begun = (Clock.Frame, _begun.Frame == Clock.Frame ? _begun.Count + 1 : 0);
        source.Side = near || mine || parent == null ? 0 : SoundDistance.Side(parent.Position);
        source.Play(_begun.Count / AtOnce * Apart);
        return source;
    }

    /// <summary>Chooses one of several recordings, never the last one again.</summary>
    public static string OneTake(string path, int takes = Takes)
    {
        if (!path.Contains('*', StringComparison.Ordinal))
        {
            return path;
        }
        int take = s_lastTakes.TryGetValue(path, out int last) ? (last + 1 + Luck.Any.Next(takes - 1)) % takes : Luck.Any.Next(takes);
        s_lastTakes[path] = take;
        return path.Replace('*', (char)('1' + take));
    }

    public bool IsSoundFXPlay(string resPath) => _audioSources.TryGetValue(resPath, out AudioSources? known) && known.Playing;

    private SoundSource? GetSoundFX(string path, bool mine)
    {
        if (!_audioSources.TryGetValue(path, out AudioSources? known))
        {
            _audioSources.Add(path, known = new AudioSources());
        }
        known.Heard = Clock.RealNow;
        if (known.Sources.Find(static source => !source.Playing) is { } free)
        {
            return free;
        }
        if ((!mine && known.Sources.Count >= SOUND_MAX_BUFF) || Scenes.Assets?.Get<Sound>(path) is not { } sound)
        {
            return null;
        }
        SoundSource source = Node.Add<SoundSource>();
        source.Sound = sound;
        known.Sources.Add(source);
        return source;
    }

    private void UpdateDrainSound()
    {
        foreach ((string path, AudioSources known) in _audioSources)
        {
            if (known.Playing)
            {
                known.Heard = Clock.RealNow;
            }
            else if (Clock.RealNow - known.Heard >= SOUND_REMOVE_TIME)
            {
                known.Sources.ForEach(DestroyNow);
                _audioSources.Remove(path);
            }
        }
    }

    private void ClearSoundFX()
    {
        foreach (AudioSources known in _audioSources.Values)
        {
            known.Sources.ForEach(DestroyNow);
        }
        _audioSources.Clear();
    }
}

/// <summary>The volume of a sound at a distance, and the side it comes from.</summary>
internal static class SoundDistance
{
    private const float SOUND_DIST = 20;
    private const float Farthest = 15;

    /// <summary>Within this share of a sound's radius, it comes from all sides.</summary>
    private const float Midst = 0.4f;

    public static float Volume(float volume, float distance) =>
        distance > Farthest || !float.IsFinite(distance) ? 0 : Math.Max(0, Math.Min(volume, 1) - distance / SOUND_DIST);

    /// <summary>From -1 at the left edge of the picture to 1 at the right, also for places behind the camera.</summary>
    public static float Side(Vector3 place)
    {
        if (Camera.Main is not { } camera)
        {
            return 0;
        }
        Vector4 seen = Vector4.Transform(new Vector4(place, 1), camera.ViewProjection);
        return Math.Clamp(seen.X / Math.Max(Math.Abs(seen.W), 1), -1, 1);
    }

    /// <summary>Sets the volume of a place's sound, which can be heard up to <paramref name="radius"/>.</summary>
    public static void Hear(SoundSource source, Vector3 place, float radius, float volume = 1)
    {
        float share = CMainCamera.HasInstance ? CMainCamera.s_Instance.GetCameraTargetDist(place) / radius : 1;
        source.Volume = volume * Math.Max(0, 1 - share) * COption.EffectsHeard;
        source.Side = Side(place) * Math.Min(share / Midst, 1);
    }
}
