namespace Tiv;

/// <summary>Shows name and health of the player's target or selection.</summary>
internal abstract class CUITargetBar : CUIWindow
{
    [Widget] protected Label m_NameText = null!;
    [Widget] private UIAnimationBar m_HPBar = null!;
    private CActorMyPlayer? _player;
    private CObjectBase? _target;

    protected CUITargetBar() => m_blUseEscape = m_blCloseDestroy = false;

    /// <summary>The character or creature shown; null once it is gone.</summary>
    protected CActorBase? Target => _target.Alive() as CActorBase;

    protected bool ShowsHealth => m_HPBar.ACTIVE;

    public void Watch(CActorMyPlayer player)
    {
        _player = player;
        player.TargetChanged.Add(ShowTarget);
        ShowTarget();
    }

    /// <summary>Whether this bar shows the character or creature. Exactly one bar does.</summary>
    protected abstract bool IsFor(CActorBase actor);

    protected abstract Color ColorOf(CActorBase actor);

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
    }

    /// <summary>Shows the health only of enemies. In a safe zone there are none.</summary>
    protected override void OnDraw()
    {
        if (Target is { } actor)
        {
            m_HPBar.ACTIVE = _player!.IsEnemy(actor, playerTeam: false);
        }
    }

    protected override void OnFrame()
    {
        if (Target is not { EnterActor: { } entry, IsAlive: true })
        {
            SetVisible(false);
            return;
        }
        if (m_HPBar.Max != entry.MaxHP)
        {
            m_HPBar.Max = entry.MaxHP; // changes when a player reaches a new level
        }
        m_HPBar.Cur = entry.CurHP;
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
        if (_target is not CActorBase { EnterActor: { } entry, IsAlive: true } actor || !IsFor(actor))
        {
            SetVisible(false);
            return;
        }
        m_NameText.Text = actor.GetName();
        m_NameText.Color = ColorOf(actor);
        m_HPBar.Init(entry.MaxHP, entry.CurHP);
        SetVisible(true);
    }
}

/// <summary>The bar of a boss: large, and in the middle of the screen.</summary>
internal sealed class CUIBossInfo : CUITargetBar
{
    private const float InSight = 16;

    [Widget] private Node m_goPanel = null!;
    [Widget] private Label _level = null!;

    public static bool IsBoss(CActorBase actor) => actor is CActorMonster { MonsterType: EMonsterType.MT_BOSS };

    protected override bool IsFor(CActorBase actor) => IsBoss(actor);
    protected override Color ColorOf(CActorBase actor) => Color.White;

    /// <summary>Shows the bar once the player is near the boss.</summary>
    protected override void OnDraw()
    {
        base.OnDraw();
        if (Target is CActorMonster creature)
        {
            _level.Text = StringHelper.Level(creature.Level);
            _level.Color = creature.GetDefaultColor();
            _level.Node.ActiveSelf = !CMapManager.Rules.IsGreatBoss; // the strength of these bosses follows the players, so they have no level
        }
        m_goPanel.ActiveSelf = Target is { } boss
            && Vector3.Distance(boss.Node.Position, CActorMyPlayer.s_Instance.Node.Position) < InSight + boss.m_fBBoxRadius;
    }
}
