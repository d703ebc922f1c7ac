namespace Tiv;

/// <summary>Whom the player fights, or has selected: the name and how much it can still take.</summary>
internal sealed class CUITargetInfo : CUIWindow
{
    [Widget] private Label m_NameText = null!;
    [Widget] private UIAnimationBar m_HPBar = null!;
    [Widget] private UIAnimationBar m_BossHPBar = null!;
    [Widget] private Node m_goSide = null!;
    [Widget] private Label m_SideText = null!;
    [Widget] private Picture m_SideMark = null!;
    private CActorMyPlayer? _player;
    private CObjectBase? _target;

    public CUITargetInfo() => m_blUseEscape = m_blCloseDestroy = false;

    public void Watch(CActorMyPlayer player)
    {
        _player = player;
        player.TargetChanged.Add(ShowTarget);
        ShowTarget();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
    }

    /// <summary>A player's own menu closes before they are let go, and in a safe zone nobody is an enemy.</summary>
    protected override void OnDraw()
    {
        if (_target is not CActorBase actor || _target == null)
        {
            return;
        }
        CUIPlayerSelectInfo? menu = CUIManager.s_Instance.m_UIMainHUD?.UIPlayerSelectInfo;
        m_NameText.Node.ActiveSelf = actor is not CActorPlayer || menu is not { IsMenuOpen: true }; // it begins with the name
        (string side, Sprite? mark) = actor is CActorPlayer && menu != null ? menu.SideOf(actor.m_nID) : default;
        m_goSide.ActiveSelf = !string.IsNullOrEmpty(side);
        (m_SideText.Text, m_SideMark.Sprite, m_SideMark.Node.ActiveSelf) = (side ?? "", mark, mark != null);
        bool enemy = _player!.IsEnemy(actor, playerTeam: false);
        bool boss = actor is CActorMonster { MonsterType: EMonsterType.MT_BOSS };
        m_HPBar.ACTIVE = enemy && !boss;
        m_BossHPBar.ACTIVE = enemy && boss;
    }

    protected override void OnFrame()
    {
        if (_target is not CActorBase { EnterActor: { } entry } actor || _target == null || !actor.IsAlive)
        {
            SetVisible(false);
            return;
        }
        m_HPBar.Cur = m_BossHPBar.Cur = entry.CurHP;
    }

    protected override void OnDestroyed()
    {
        if (_player != null)
        {
            _player.TargetChanged.Remove(ShowTarget);
        }
        base.OnDestroyed();
    }

    private void ShowTarget()
    {
        _target = _player!.GetAttackTarget() ?? _player.GetSelectedObject();
        if (_target is not CActorBase { EnterActor: { } entry, IsAlive: true } actor)
        {
            SetVisible(false);
            return;
        }
        m_NameText.Text = actor.GetName();
        m_NameText.Color = actor is CActorMonster monster ? CGameUtility.GetMonsterGradeColor(monster.MonsterType) : Color.White;
        m_HPBar.Init(entry.MaxHP, entry.CurHP);
        m_BossHPBar.Init(entry.MaxHP, entry.CurHP);
        SetVisible(true);
    }
}
