namespace Tiv;

/// <summary>
/// Sounds of the world, by path. Each sounds once at a time; distance only makes it softer. Refused without a word when nobody
/// listens, when the picture stutters, and when it is too far away.
/// </summary>
internal sealed partial class CResManager
{
    private const int SOUND_MAX_BUFF = 3;
    private const float SOUND_REMOVE_TIME = 60;

    /// <summary>What is heard often exists several times; a star in the path stands for the number.</summary>
    private const int Takes = 3;

    private readonly Dictionary<string, AudioSources> _audioSources = new(StringComparer.OrdinalIgnoreCase);

    private sealed class AudioSources
    {
        public readonly List<SoundSource> Sources = [];
        public double Heard = Clock.RealNow;

        public bool Playing => Sources.Exists(static source => source.Playing);
    }

    public SoundSource? AddSoundFX(string resPath, float volume, Node? parent, bool isAdjustVolumeFromMyPlayer)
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
        float distance = near || mine || parent == null ? 0 : Vector3.Distance(CActorMyPlayer.s_Instance.Node.Position, parent.Position);
        float heard = SoundDistance.Volume(volume, distance) * COption.EffectsHeard;
        if (heard <= CGameUtility.s_fEpsilon || GetSoundFX(resPath, mine) is not { } source)
        {
            return null;
        }
        source.Volume = heard;
        source.Play();
        return source;
    }

    public static string OneTake(string path) => path.Replace('*', (char)('1' + Luck.Any.Next(Takes)));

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

/// <summary>How loud something still is from a distance.</summary>
internal static class SoundDistance
{
    private const float SOUND_DIST = 20;
    private const float Farthest = 15;

    public static float Volume(float volume, float distance) =>
        distance > Farthest || !float.IsFinite(distance) ? 0 : Math.Max(0, Math.Min(volume, 1) - distance / SOUND_DIST);

    /// <summary>A place of the map is heard as far as its radius.</summary>
    public static float OfPlace(Vector3 place, float radius) =>
        CMainCamera.HasInstance ? Math.Max(0, 1 - CMainCamera.s_Instance.GetCameraTargetDist(place) / radius) * COption.EffectsHeard : 0;
}
