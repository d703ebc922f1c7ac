/*
 * Counts down a stay on a cross-world town map and asks the server to move the player away at
 * zero; LimitStay loads the time and starts the repeating timer that runs CountStay.
 */
namespace Tiv;

/// <summary>The limited stay on the landing between the worlds.</summary>
internal sealed partial class CMapManager
{
    private const int LastMinute = 60;

    private uint m_lCrossWorldStayT;

    private void LimitStay()
    {
        if (MapType == EMapType.MT_CROSSWORLD_TOWN && m_lCrossWorldStayT == 0)
        {
            m_lCrossWorldStayT = CGameTable.GameConfig.AutoOutTimeCrossWorldDungeonLobby;
            CallAfter(1, CountStay, every: 1);
        }
    }

    private void CountStay()
    {
        // Ticks after the end stop here, as 0 minus 1 would wrap to a huge unsigned number.
        if (m_lCrossWorldStayT == 0)
        {
            return;
        }
        m_lCrossWorldStayT--;
        if (m_lCrossWorldStayT == LastMinute)
        {
            CNotice.Show(CLocalization.GetValue("msg_crossworld_warning_kickout_lobby"),
                kind: NewsKind.Warning, stillTrue: CNotice.WhileHere());
        }
        else if (m_lCrossWorldStayT == 0)
        {
            Net.cs_zone_player_force_move_req();
        }
    }
}
