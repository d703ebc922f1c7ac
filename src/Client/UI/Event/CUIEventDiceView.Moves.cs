/*
 * Plays a throw whose result is already known: the die falls, the piece hops from stone to stone,
 * and the board changes when it reaches the start. StartDiceRoll stores the result in _roll and
 * starts Move, or goes straight to Arrive if the effect is switched off. Move and StopDiceEffect
 * both end in Arrive, which clears _move, asks for a redraw and announces the reward. While _move
 * is set, OnDraw leaves the piece and the board to the routine.
 */
using System.Collections;

namespace Tiv;

/// <summary>Shows how the die falls and the piece hops from stone to stone.</summary>
internal sealed partial class CUIEventDiceView
{
    /// <summary>
    /// Ten columns and six rows make a rim of 2 * (10 + 6) - 4 = 28 stones, which must equal
    /// DICE_MAX_BOARD_NUMBER. PlaceOf puts 0 to 9 on the top row, 10 to 14 down the right side, 15
    /// to 23 leftwards along the bottom and 24 to 27 up the left side; stone 10 lies at (9, 4),
    /// stone 24 at (0, 1).
    /// </summary>
    private const int Columns = 10;
    private const int Rows = 6;
    private const float ThrowTime = 0.6f;
    private const float ChangeTime = 0.4f;
    private const float HopHeight = 0.05f;

    [Widget] private UIButton m_btnDiceEffectBack = null!;
    [Widget] private UIToggle m_tgOffEffect = null!;
    [Widget] private Node m_goBoardChangeEffect = null!;
    [Widget] private Node m_goSelectEffect = null!;
    [Widget] private Node m_goPCIcon = null!;
    [Widget] private Node m_psDice = null!;
    [Widget] private Node m_goDiceNumParent = null!;
    [Widget] private Node[] m_goDiceNums = [];
    [Authored] private float m_Duration = 0.3f;

    private CNetData.DiceRollResult _roll = new();
    private Routine? _move;
    private Tween? _hop;

    /// <summary>The stones lie clockwise around the pond, beginning at the upper left.</summary>
    private static Vector2 PlaceOf(int stone) => stone switch
    {
        < Columns => new Vector2(stone, Rows - 1),
        < Columns + Rows - 1 => new Vector2(Columns - 1, Rows - 2 - (stone - Columns)),
        < Columns * 2 + Rows - 2 => new Vector2(Columns * 2 + Rows - 3 - stone, 0),
        _ => new Vector2(0, stone - (Columns * 2 + Rows - 3)),
    };

    /// <summary>
    /// Turns a grid place into anchors, with a cell 1/10 wide and 1/6 high. The lift is a share of
    /// the parent's height, not of a cell.
    /// </summary>
    private static void StandAt(Node node, Vector2 place, float lift = 0)
    {
        var cell = new Vector2(1f / Columns, 1f / Rows);
        Vector2 corner = place * cell + new Vector2(0, lift);
        node.Get<UIBox>()!.SetAnchors(corner, corner + cell);
    }

    private void PutPiece(int stone)
    {
        StandAt(m_goPCIcon, PlaceOf(stone));
        StandAt(m_goSelectEffect, PlaceOf(stone));
        m_goSelectEffect.ActiveSelf = true;
    }

    private void ShowPips(int pips)
    {
        m_goDiceNumParent.ActiveSelf = pips > 0;
        for (int i = 0; i < m_goDiceNums.Length; i++)
        {
            m_goDiceNums[i].ActiveSelf = i == pips - 1;
        }
    }

    /// <summary>If another throw is told while the piece moves, the piece just goes on to the new end.</summary>
    private void StartDiceRoll(CNetData.DiceRollResult roll)
    {
        // Stored before the test below, because a running Move reads its end from _roll before
        // every hop.
        _roll = roll;
        if (_move != null)
        {
            return;
        }
        if (m_tgOffEffect.On)
        {
            _move = StartRoutine(Move(roll.m_nBeforeMoveIndex % DICE_MAX_BOARD_NUMBER));
        }
        else
        {
            Arrive();
        }
    }

    private IEnumerator Move(int at)
    {
        m_btnDiceEffectBack.Node.ActiveSelf = true;
        ShowPips(0);
        m_psDice.ActiveSelf = true;
        yield return Wait.Seconds(ThrowTime);
        m_psDice.ActiveSelf = false;
        ShowPips(_roll.m_nMoveingCell);
        m_goSelectEffect.ActiveSelf = false;
        // Both indices wrap at 28: from 26 to 30 the piece visits 27, 0, 1 and 2, and the board
        // changes at 0.
        while (at != _roll.m_nNowMoveIndex % DICE_MAX_BOARD_NUMBER)
        {
            int next = (at + 1) % DICE_MAX_BOARD_NUMBER;
            (Vector2 from, Vector2 to) = (PlaceOf(at), PlaceOf(next));
            CUISoundManager.Play(CUISoundManager.ESoundType.BTTN_CLK, alarm: false);
            _hop = Tween.Run(m_goPCIcon, m_Duration, Ease.InOut,
                share => StandAt(m_goPCIcon, Vector2.Lerp(from, to, share), MathF.Sin(share * MathF.PI) * HopHeight));
            yield return Wait.Seconds(m_Duration);
            at = next;
            if (at == 0)
            {
                ChangeBoard(_roll.m_nBGIndex);
                yield return Wait.Seconds(ChangeTime);
            }
        }
        Arrive();
    }

    private void StopDiceEffect()
    {
        if (_move != null)
        {
            // The routine is stopped first, or it would go on hopping and arrive a second time.
            StopRoutine(_move);
            Arrive();
        }
    }

    private void Arrive()
    {
        // OnDraw places the piece only while _move is null, so this must come before the redraw,
        // which also puts a broken-off move on its final stone.
        _move = null;
        m_btnDiceEffectBack.Node.ActiveSelf = m_psDice.ActiveSelf = false;
        if (_hop.Alive() is { } hop)
        {
            hop.Pause(); // otherwise it would move the piece once more in this frame
            Destroy(hop);
        }
        ShowPips(_roll.m_nMoveingCell);
        Redraw.Ask();
        Announce(ERewardType.ITEM, (uint)_roll.m_nRewardItemIndex, _roll.m_nRewardValue);
    }

    /// <summary>Mist hides the pond while the board changes.</summary>
    private void ChangeBoard(int board)
    {
        m_goBoardChangeEffect.ActiveSelf = true;
        m_goBoardChangeEffect.Get<Tween>()?.Restart();
        SetBoardSlot(board);
        // Drops a pending Clear from an earlier change, which would lift the new mist too early.
        CancelCalls(Clear);
        CallAfter(ChangeTime, Clear);
    }

    private void Clear() => m_goBoardChangeEffect.ActiveSelf = false;
}
