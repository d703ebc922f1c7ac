/*
 * Stops the player's current control and attack target, shows the announcement and closes it after
 * m_fCloseTime seconds.
 */
namespace Tiv;

/// <summary>Announces that a dungeon is cleared, and closes by itself.</summary>
[Window(UI_UID.DungeonClearFX, "UI/UI_FX_Dungeon_Clear", Layer.TopPopup)]
internal sealed class CUIDungeonClearFX : CUIWindow
{
    [Authored] private float m_fCloseTime = 5;

    public CUIDungeonClearFX() => (m_blUseEscape, m_blCloseDestroy) = (false, false);

    public override Busy Holds => Busy.Cover;

    public void SetDungeonClear()
    {
        CActorMyPlayer.s_Instance.ResetControl(resetAttackTarget: true);
        Open();
        // A second clear while the window is open starts the time again.
        CancelCalls(Close);
        CallAfter(m_fCloseTime, Close);
    }
}
