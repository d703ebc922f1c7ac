using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Tiv.Engine;

/// <summary>Plays on the system's default sound device, also after it has changed. Without a device there is silence, but no error.</summary>
public static unsafe class SoundDevice
{
    private static SDL_AudioStream* s_stream;
    private static bool s_missed;

    /// <summary>Set if the system doesn't report new devices, so that we have to try again regularly.</summary>
    private static bool s_tries;
    private static double s_triedAt;
    private const double Pause = 5;

    internal static bool Open => s_stream != null;

    /// <summary>Opens the sound device. Called again whenever a device is plugged in.</summary>
    public static void Start()
    {
        if (Open)
        {
            return;
        }
        SystemSoundLog.Quiet();
        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = SoundMixer.Rate };
        s_triedAt = Clock.RealNow;
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) == 0 && (s_tries = SoundServer.MayHaveNoDevice()))
        {
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "alsa");
        }
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) != 0 || SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            s_stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, 0);
        }
        if (Open && SDL_ResumeAudioStreamDevice(s_stream))
        {
            return;
        }
        if (!s_missed)
        {
            EngineLog.Info($"There is no sound here: {SDL_GetError()}");
            s_missed = true;
            SDL_PumpEvents();
            // forgets the devices reported at the start, which have just failed
            SDL_FlushEvent((uint)SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED);
        }
        Stop();
    }

    /// <summary>A device has been removed, perhaps the one in use.</summary>
    internal static void Lose()
    {
        if (s_tries)
        {
            Stop();
        }
    }

    internal static void TryAgain()
    {
        if (s_tries && Clock.RealNow - s_triedAt > Pause)
        {
            Start();
        }
    }

    public static void Stop()
    {
        if (Open)
        {
            SDL_DestroyAudioStream(s_stream);
            s_stream = null;
        }
        if (s_tries)
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO); // otherwise the library would never notice the next device
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint data, SDL_AudioStream* stream, int wanted, int total)
    {
        float* block = stackalloc float[SoundMixer.Block];
        for (int left = wanted; left > 0; left -= SoundMixer.Block * sizeof(float))
        {
            SoundMixer.Mix(new Span<float>(block, SoundMixer.Block));
            SDL_PutAudioStreamData(stream, (nint)block, SoundMixer.Block * sizeof(float));
        }
    }
}
