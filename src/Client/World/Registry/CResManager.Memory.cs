using System.Collections;

namespace Tiv;

/// <summary>Frees memory that is no longer used: regularly, on each new map, after films and when the system asks for it.</summary>
internal sealed partial class CResManager
{
    private const float CLAER_MEMORY_INTERVAL = 1800;

    private double _clearMemoryTime;
    private bool _isClearMemory;

    /// <summary>Frees memory, unless that is being done already.</summary>
    public void ClearMemory()
    {
        if (!_isClearMemory)
        {
            StartRoutine(OnClearMemory());
        }
    }

    /// <summary>Frees memory, spread over several frames. The loading of a map waits for it.</summary>
    public IEnumerator OnClearMemory()
    {
        if (_isClearMemory)
        {
            yield break;
        }
        _isClearMemory = true;
        yield return Wait.Drawn;
        Scenes.Assets?.ReleaseUnused();
        yield return null;
        yield return Wait.Drawn;
        GC.Collect();
        _clearMemoryTime = Clock.RealNow;
        _isClearMemory = false;
    }

    private void ClearMemoryNowAndThen()
    {
        if (Clock.RealNow - _clearMemoryTime >= CLAER_MEMORY_INTERVAL && CMapManager.IsMapStart && !CSceneLoadManager.s_blLoading)
        {
            ClearMemory();
        }
    }
}
