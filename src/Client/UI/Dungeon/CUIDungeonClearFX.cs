namespace Tiv;

/// <summary>A dungeon is cleared. It goes by itself.</summary>
internal sealed class CUIDungeonClearFX : CUIWindow
{
    [Authored] private float m_fCloseTime = 5;

    public CUIDungeonClearFX() => (m_nUID, m_blUseEscape, m_blCloseDestroy) = (UI_UID.DungeonClearFX, false, false);

    public void SetDungeonClear()
    {
        CActorMyPlayer.s_Instance.ResetControl(resetAttackTarget: true);
        Open();
        CancelCalls(Close);
        CallAfter(m_fCloseTime, Close);
    }
}
