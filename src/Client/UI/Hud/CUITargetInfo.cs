namespace Tiv;

/// <summary>The bar of all targets except bosses.</summary>
internal sealed class CUITargetInfo : CUITargetBar
{
    [Widget] private Node m_goSide = null!;
    [Widget] private Label m_SideText = null!;
    [Widget] private Picture m_SideMark = null!;

    protected override bool IsFor(CActorBase actor) => !CUIBossInfo.IsBoss(actor);
    protected override Color ColorOf(CActorBase actor) =>
        actor is CActorMonster monster ? CGameUtility.GetMonsterGradeColor(monster.MonsterType) : Color.White;

    /// <summary>Shows name and side of the target, unless they can be read elsewhere: in a player's menu, or above the head of a peaceful character.</summary>
    protected override void OnDraw()
    {
        base.OnDraw();
        if (Target is not { } actor)
        {
            return;
        }
        CUIPlayerSelectInfo? menu = CUIManager.s_Instance.m_UIMainHUD?.UIPlayerSelectInfo;
        // an open menu shows the player's name already
        m_NameText.Node.ActiveSelf = actor is CActorPlayer ? menu is not { IsMenuOpen: true } : ShowsHealth;
        (string side, Sprite? mark) = actor is CActorPlayer && menu != null ? menu.SideOf(actor.m_nID) : default;
        m_goSide.ActiveSelf = !string.IsNullOrEmpty(side);
        m_SideText.Text = side ?? "";
        m_SideMark.Sprite = mark;
        m_SideMark.Node.ActiveSelf = mark != null;
    }
}
