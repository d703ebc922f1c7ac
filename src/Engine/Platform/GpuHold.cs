using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>Holds memory of the graphics device. The memory is freed when this object is disposed of or collected as garbage.</summary>
/// <param name="free">Frees the memory. It may only refer to handles: if it referred to the owner, the owner could never be collected.</param>
internal sealed class GpuHold(Action<GL> free) : IDisposable
{
    private readonly int _generation = Gpu.Generation;

    ~GpuHold() => Release();

    /// <summary>False if the memory belongs to an earlier screen and is lost.</summary>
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
