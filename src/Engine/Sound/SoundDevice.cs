using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Tiv.Engine;

/// <summary>The system's default sound device. None means silence, not an error.</summary>
public static unsafe class SoundDevice
{
    private static SDL_AudioStream* _stream;

    internal static bool Open => _stream != null;

    public static void Start()
    {
        if (Open)
        {
            return;
        }
        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = SoundMixer.Rate };
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, 0);
        }
        if (!Open || !SDL_ResumeAudioStreamDevice(_stream))
        {
            EngineLog.Warn($"There is no sound: {SDL_GetError()}");
            Stop();
        }
    }

    public static void Stop()
    {
        if (Open)
        {
            SDL_DestroyAudioStream(_stream);
            _stream = null;
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint data, SDL_AudioStream* stream, int wanted, int total)
    {
        const int Samples = 2048;
        float* buffer = stackalloc float[Samples];
        for (int left = wanted / sizeof(float); left > 0; left -= Samples)
        {
            int count = Math.Min(left, Samples) & ~1;
            SoundMixer.Mix(new Span<float>(buffer, count));
            SDL_PutAudioStreamData(stream, (nint)buffer, count * sizeof(float));
        }
    }
}
