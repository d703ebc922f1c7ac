/*
 * Displays one position of the character selection. SetSlot, ClearSlot and SetLockSlot all pass
 * through Show, which decides the visible parts and resets the slot to unselected, so a caller has
 * to select it again after filling it. Switching the toggle on raises Chosen with the slot itself,
 * and the listener reads Player to tell a taken slot from a free one.
 */
namespace Tiv;

/// <summary>A character slot: taken, free or locked.</summary>
internal sealed class CUILobbyCharacterSlot : CUIBase
{
    private const float StepForward = 45;
    private static readonly Color s_shade = new(0.5f, 0.5f, 0.5f);

    private UIToggle ToggleWidget = null!;
    private Picture m_imgCharacter = null!;
    private Label m_txtName = null!;
    private Label m_txtLevel = null!;
    private Node m_txtNeedChangeName = null!;
    private Node m_txtLeaving = null!;
    private Node m_goCharacter = null!;
    private Node m_imgPlus = null!;
    private Node m_imgLock = null!;
    private UIButton m_btnLock = null!;

    public CNetData.CPlayerLoginData? Player { get; private set; }
    public Signal<CUILobbyCharacterSlot> Chosen { get; } = new();

    public void SetSlot(CNetData.CPlayerLoginData player)
    {
        Show(player, free: false);
        m_imgCharacter.Sprite = CGameUtility.GetClassFaceSprite((EPlayerClass)player.m_bClass, player.m_bHair);
        m_txtName.Text = player.m_strPlayerName;
        m_txtLevel.Text = LobbyHelper.LevelAndClass(player);
        m_txtLeaving.ActiveSelf = player.m_bDel != (byte)EPlayerDelState.DEL_STATE_LIVE;
        // Reads the label set just above, so a character that is both leaving and due for renaming
        // shows only that it is leaving.
        m_txtNeedChangeName.ActiveSelf = player.m_byNickNameAlterFlag != 0 && !m_txtLeaving.ActiveSelf;
    }

    public void ClearSlot() => Show(null, free: true);
    public void SetLockSlot() => Show(null, free: false);

    /// <summary>Marks the slot as selected or not; the selected character steps forward.</summary>
    public void SelectSlot(bool on)
    {
        ToggleWidget.SetQuietly(on);
        Step(on);
    }

    protected override void OnCreate()
    {
        m_btnLock.Clicked.Add(OnClickLockButton);
        ToggleWidget.Changed.Add(on =>
        {
            // A free slot can be switched on too, and raises Chosen, but it has no character to
            // move forward.
            Step(on && Player != null);
            if (on)
            {
                Chosen.Raise(this);
            }
        });
    }

    private static void OnClickLockButton() => CMessageBox.Show(CLocalization.GetValue("msg_lock_player_slot"));

    /// <summary>Moves the character forward into the light. It stays dark if it has to be renamed before it can play.</summary>
    private void Step(bool forward)
    {
        // The first and third margins change by 45 and -45 together, so the box shifts rather than
        // changing its size.
        Node.Get<UIBox>()!.Margin = new Sides(forward ? StepForward : 0, 0, forward ? -StepForward : 0, 0);
        m_imgCharacter.Tint = forward && Player is { m_byNickNameAlterFlag: 0 } ? Color.White : s_shade;
    }

    private void Show(CNetData.CPlayerLoginData? player, bool free)
    {
        Player = player;
        m_goCharacter.ActiveSelf = player != null;
        m_imgPlus.ActiveSelf = free;
        // With a player the character shows; without one, free decides between the plus and the
        // lock. A locked slot's toggle is disabled, and its button explains the lock instead.
        m_imgLock.ActiveSelf = m_btnLock.Node.ActiveSelf = player == null && !free;
        ToggleWidget.Interactable = player != null || free;
        SelectSlot(false);
    }
}
