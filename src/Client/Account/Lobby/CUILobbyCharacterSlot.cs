namespace Tiv;

/// <summary>A place for a character: taken, free or locked.</summary>
internal sealed class CUILobbyCharacterSlot : CUIBase
{
    private UIToggle ToggleWidget = null!;
    private Picture m_imgCharacter = null!;
    private Label m_txtName = null!;
    private Label m_txtLevel = null!;
    private Node m_txtNeedChangeName = null!;
    private Node m_goCharacter = null!;
    private Node m_imgPlus = null!;
    private Node m_imgLock = null!;

    public CNetData.CPlayerLoginData? Player { get; private set; }
    public Signal<CUILobbyCharacterSlot> Chosen { get; } = new();

    public void SetSlot(CNetData.CPlayerLoginData player)
    {
        Show(player, free: false);
        m_imgCharacter.Sprite = CGameUtility.GetClassFaceSprite((EPlayerClass)player.m_bClass);
        m_txtName.Text = player.m_strPlayerName;
        m_txtLevel.Text = $"Lv {player.m_bLevel} {CGameUtility.GetClassName((EPlayerClass)player.m_bClass)}";
        m_txtNeedChangeName.ActiveSelf = player.m_byNickNameAlterFlag != 0;
    }

    public void ClearSlot() => Show(null, free: true);
    public void SetLockSlot() => Show(null, free: false);
    public void SelectSlot(bool on) => ToggleWidget.SetQuietly(on);

    protected override void OnCreate() => ToggleWidget.Changed.Add(on =>
    {
        if (on)
        {
            Chosen.Raise(this);
        }
    });

    private void Show(CNetData.CPlayerLoginData? player, bool free)
    {
        Player = player;
        m_goCharacter.ActiveSelf = player != null;
        m_imgPlus.ActiveSelf = free;
        m_imgLock.ActiveSelf = player == null && !free;
        ToggleWidget.Interactable = player != null || free;
        ToggleWidget.SetQuietly(false);
    }
}
