using System.Collections;

namespace Tiv;

/// <summary>Gives back what nobody uses any more: now and then, with each map, after films, and when the system asks.</summary>
internal sealed partial class CResManager
{
    private const float CLAER_MEMORY_INTERVAL = 1800;

    private double _clearMemoryTime;
    private bool _isClearMemory;

    /// <summary>One at a time.</summary>
    public void ClearMemory()
    {
        if (!_isClearMemory)
        {
            StartRoutine(OnClearMemory());
        }
    }

    /// <summary>Spread over frames. Scene loads wait for it.</summary>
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
