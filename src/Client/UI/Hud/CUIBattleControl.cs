/*
 * Runs the fighting buttons of the HUD and keeps them in line with the player's character.
 * UIInitial wires the buttons and calls InitParty and InitTeams; Watch then supplies the
 * character, and until that happens the handlers do nothing to it. OnDraw copies the character's
 * state back into the toggles, quietly, so that showing a state doesn't trigger its handler. Three
 * times, _eagerUntil, _goesOnUntil and the pause _changesSet, decide which presses are ignored or
 * refused.
 */
namespace Tiv;

/// <summary>The buttons for fighting: attack, next target, automatic fighting, skills on oneself, hold position and change of equipment.</summary>
internal sealed partial class CUIBattleControl : CUIWindow
{
    private const float EquipSetCooltime = 10;

    /// <summary>Seconds after the start of the trial in which the attack button is ignored. Players who have pressed it too early press again now, which would stop the attack.</summary>
    private const double EagerFor = 1;

    /// <summary>
    /// Seconds in which a further press of the attack button doesn't stop the attack. Some players press it for every blow, or just
    /// when the character begins to strike back.
    /// </summary>
    private const double Beat = 1.2;

    [Widget] private UIButton m_AttackButton = null!;
    [Widget] private Node m_AttackButtonEvent = null!;
    [Widget] private Node m_AttackButtonFxPvP = null!;
    [Widget] private Node m_AttackButtonFxPvE = null!;
    [Widget] private UIToggle m_AutoButton = null!;
    [Widget] private CUIBattleControl_Auto m_AutoPress = null!;
    [Widget] private UIButton m_HuntScheduleButton = null!;
    [Widget] private UIButton m_SearchTargetButton = null!;
    [Widget] private Node m_goFixPosition = null!;
    [Widget] private UIToggle m_FixPositionButton = null!;
    [Widget] private UIToggle m_SelfButton = null!;
    [Widget] private UIButton m_btnEquipSet = null!;
    [Widget] private Label[] m_arrTxtEquipSet = null!;
    [Widget] private UICoolTime m_uiEquipSetCooltime = null!;
    private CActorMyPlayer? _player;
    /// <summary>
    /// Begins with the request and not with the answer, so a second request can't follow at once. A
    /// refusal by the server ends it early.
    /// </summary>
    private readonly Pause _changesSet = new(EquipSetCooltime);
    /// <summary>
    /// The set whose letters are shown; -1 until they have been written for the first time.
    /// </summary>
    private int _set = -1;
    /// <summary>
    /// Remembers a press that found no target before the trial, so that OnDraw can attack once the
    /// trial is no longer ahead.
    /// </summary>
    private bool _strikesAtTrial;
    private double _eagerUntil;
    private double _goesOnUntil;

    public CUIBattleControl() => m_blUseEscape = m_blCloseDestroy = false;

    public enum EAttackButtonType
    {
        ABT_NONE,
        ABT_PVE,
        ABT_PVP,
    }

    /// <summary>Seconds until the set of equipment can be changed again.</summary>
    public float m_fEquipSetChangeCooltime => _changesSet.Left;

    /// <summary>Whether the button for holding the position is shown. It only exists in wars.</summary>
    public bool FixPositionButton
    {
        get => m_goFixPosition.ActiveSelf;
        set => m_goFixPosition.ActiveSelf = value;
    }

    /// <summary>
    /// The player must be stored before ShowTarget runs, which uses it without a check. The
    /// toggle's state is handed over here because OnSelf may have run while there was no player to
    /// take it.
    /// </summary>
    public void Watch(CActorMyPlayer player)
    {
        _player = player;
        player.TargetChanged.Add(ShowTarget);
        player.SelfOn = m_SelfButton.On;
        ShowTarget();
    }

    public void SetAttackButton(EAttackButtonType type)
    {
        m_AttackButtonEvent.ActiveSelf = type == EAttackButtonType.ABT_NONE;
        m_AttackButtonFxPvE.ActiveSelf = type == EAttackButtonType.ABT_PVE;
        m_AttackButtonFxPvP.ActiveSelf = type == EAttackButtonType.ABT_PVP;
    }

    /// <summary>Requests the change to equipment set 0 or 1. False if it isn't possible yet.</summary>
    public bool SetEquipSetting_Check(int set)
    {
        if (m_fEquipSetChangeCooltime > 0)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_Equip_ChangeSet_Cooltime"));
            return false;
        }
        if (_player != null && _player.States.Items)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_state_item_use_block"));
            return false;
        }
        // Begun after both checks, so a refused attempt costs no waiting time.
        _changesSet.Begin();
        CNetHandler.s_Instance.cs_player_select_partset_req(set);
        return true;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(true);
        SetAttackButton(EAttackButtonType.ABT_NONE);
        // Set quietly to on as the starting state; Watch passes it to the player.
        m_SelfButton.SetQuietly(true);
        m_uiEquipSetCooltime.End();
        m_AttackButton.Clicked.Add(OnAttack);
        m_SearchTargetButton.Clicked.Add(OnSearchTarget);
        m_AutoButton.Changed.Add(OnAuto);
        // Sets the toggle as a tap on it would, so both ways lead through OnAuto.
        m_AutoPress.Tapped.Add(() => m_AutoButton.On = !m_AutoButton.On);
        m_HuntScheduleButton.Clicked.Add(() => _player?.Rest());
        InitParty();
        InitTeams();
        // Added after InitTeams, whose first ShowTeams may switch m_FixPositionButton off; that
        // starting state needs no handling.
        m_SelfButton.Changed.Add(OnSelf);
        m_FixPositionButton.Changed.Add(OnFixPosition);
        m_btnEquipSet.Clicked.Add(static () =>
        {
            // Any set other than 0 leads back to 0.
            int other = CNetData.s_Instance.m_MyPlayer.m_nSelectPartSet == 0 ? 1 : 0;
            CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl.SetEquipSetting_Check(other);
        });
        this.Hear(CNetHandler.s_Instance.EquipmentSetRefused, _changesSet.End);
    }

    protected override void OnDestroyed()
    {
        if (_player != null)
        {
            // Without this the player's signal would go on calling a destroyed window.
            _player.TargetChanged.Remove(ShowTarget);
        }
        base.OnDestroyed();
    }

    protected override void OnDraw()
    {
        Pursuit? pursuit = _player.Alive()?.Pursuit;
        // Fighting can start or stop without this button, so the toggle follows the pursuit.
        // Raising Changed here would call Hunt or Rest from the drawing.
        m_AutoButton.SetQuietly(pursuit is Pursuit.Hunt or Pursuit.Plan);
        m_HuntScheduleButton.Node.ActiveSelf = pursuit is Pursuit.Plan;
        m_FixPositionButton.SetQuietly(_player.Alive() is { IsFixPosition: true });
        ShowLeadership();
        ShowParty();
        ShowEquipSet();
        if (_strikesAtTrial && !WorldBossManager.IsTrialAhead)
        {
            // Cleared before the conditions are checked, so the early press is used up even if the
            // trial doesn't take place for this player or a target has been found meanwhile.
            _strikesAtTrial = false;
            if (WorldBossManager.IsTried && _player.Alive() is { } player && !player.HaveAttackTarget())
            {
                player.SearchAttackButton();
                _eagerUntil = Clock.RealNow + EagerFor;
            }
        }
    }

    private void OnAuto(bool on)
    {
        if (on)
        {
            _player?.Hunt();
        }
        else
        {
            _player?.Rest();
        }
    }

    private void OnAttack()
    {
        CNetData.s_Instance.m_macroHitData.m_nAttackButtonCount++;
        // Must be read before the next line renews the time. Presses at 0, 1 and 2 seconds all
        // count as going on, since each is within 1.2 seconds of the one before; a press at 3.5
        // doesn't.
        bool goesOn = Clock.RealNow < _goesOnUntil;
        _goesOnUntil = Clock.RealNow + Beat;
        if (Clock.RealNow < _eagerUntil || !CanUseSkills())
        {
            return;
        }
        CObjectBase? fought = _player!.GetAttackTarget();
        // A repeated press changes nothing while the selection is empty or is the object being
        // fought. If something else is selected, the press goes through even within the beat, so
        // that the player can switch targets.
        if (fought != null && goesOn && (_player.GetSelectedObject() ?? fought) == fought)
        {
            return;
        }
        // A false result is no failure if there was a target before the press. Only a press that
        // neither had nor found one goes on to the lines below.
        if (_player.SearchAttackButton() || fought != null)
        {
            return;
        }
        _strikesAtTrial = WorldBossManager.IsTrialAhead; // a player who pressed too early attacks as soon as the trial begins
        // Close to the trial an empty field is expected, so the notice is left out.
        if (!WorldBossManager.IsTrialNear)
        {
            CActorMyPlayer.RefuseNobody();
        }
    }

    private void OnSearchTarget()
    {
        CNetData.CMacroHitClickData clicks = CNetData.s_Instance.m_macroHitData;
        clicks.m_nTargetChangeButtonCount++;
        clicks.m_nTargetChangeCountduringAuto += m_AutoButton.On && !CNetData.CMacroHitClickData.m_blCheckUserControl ? 1 : 0;
        if (CanUseSkills())
        {
            // The notice appears only if the search fails and nothing is selected or fought
            // either.
            if (!_player!.SearchTargetButton() && (_player.GetSelectedObject() ?? _player.GetAttackTarget()) == null)
            {
                CActorMyPlayer.RefuseNobody();
            }
        }
    }

    /// <summary>
    /// True guarantees a living player, which the callers rely on when they use _player without a
    /// check. A block on skills is explained by a notice, while a missing or dead player gives
    /// false silently.
    /// </summary>
    private bool CanUseSkills()
    {
        if (_player is { StateSkillUseBlock: true })
        {
            CNotice.Refuse(CLocalization.GetValue("msg_state_skill_use_block"));
            return false;
        }
        return _player is { IsAlive: true };
    }

    private void OnSelf(bool on)
    {
        if (_player != null)
        {
            _player.SelfOn = on;
        }
    }

    private void OnFixPosition(bool on)
    {
        if (!CMapManager.IsBattleMap)
        {
            // Outside battle maps the toggle springs back, and the cleared value is also what the
            // player receives below.
            m_FixPositionButton.SetQuietly(on = false);
        }
        if (_player != null)
        {
            _player.IsFixPosition = on;
            if (on)
            {
                _player.ResetControl(resetAttackTarget: true);
            }
        }
    }

    private void ShowTarget()
    {
        CObjectBase? target = _player!.GetAttackTarget();
        // A new target opens the beat too, so a press made just as the character begins to fight
        // back doesn't disturb the attack. Losing the target leaves the time as it was.
        _goesOnUntil = target != null ? Clock.RealNow + Beat : _goesOnUntil;
        SetAttackButton(target switch
        {
            null => EAttackButtonType.ABT_NONE,
            CActorPlayer => EAttackButtonType.ABT_PVP,
            _ => EAttackButtonType.ABT_PVE,
        });
    }

    /// <summary>Shows the letters of both sets, the one in use first.</summary>
    private void ShowEquipSet()
    {
        int set = CNetData.s_Instance.m_MyPlayer.m_nSelectPartSet;
        // Without a player _set stays as it is, so the letters are written in a later drawing.
        if (set == _set || _player == null)
        {
            return;
        }
        // The first writing only shows the set already worn; later ones follow a real change and
        // start the display with the time left.
        if (_set >= 0)
        {
            m_uiEquipSetCooltime.Init(EquipSetCooltime, m_fEquipSetChangeCooltime);
        }
        _set = set;
        (m_arrTxtEquipSet[0].Text, m_arrTxtEquipSet[1].Text) = set == 0 ? ("A", "B") : ("B", "A");
    }
}
