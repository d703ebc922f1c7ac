using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>
/// Memory of the graphics device. It goes back when whoever holds it is disposed of or simply forgotten.
/// </summary>
/// <param name="free">Names handles only: whoever it names could never be forgotten.</param>
internal sealed class GpuHold(Action<GL> free) : IDisposable
{
    private readonly int _generation = Gpu.Generation;

    ~GpuHold() => Release();

    /// <summary>False once another screen has taken the place of the one it was made for.</summary>
    public bool IsCurrent => _generation == Gpu.Generation;

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        Release();
    }

    private void Release()
    {
        if (IsCurrent)
        {
            Gpu.Release(free);
        }
    }
}
