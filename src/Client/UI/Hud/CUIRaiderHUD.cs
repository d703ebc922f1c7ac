namespace Tiv;

/// <summary>The list of possible opponents nearby. Two fixed rows show the present target and the selection; the others are searched when the player asks for it.</summary>
internal sealed class CUIRaiderHUD : CUIWindow
{
    public const int MAX_COUNT = 6;

    private readonly List<CObjectBase> _listed = [];

    [Widget] private CUIRaiderHUDSlot m_AttackSlot = null!;
    [Widget] private CUIRaiderHUDSlot m_SelectSlot = null!;

    /// <summary>The rows of the list, from the top.</summary>
    [Widget] private CUIRaiderHUDSlot[] m_Slot = [];
    [Widget] private UIButton m_OptionButton = null!;
    [Widget] private UIButton m_ResetButton = null!;
    private CActorMyPlayer? _player;

    /// <summary>The options have changed, which decide who is listed. The list is searched again once it is visible.</summary>
    private bool _wishesChanged;

    public CUIRaiderHUD() => m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;

    /// <summary>
    /// The character fights automatically, and the player hasn't shown yet that they are there. Taps on the list are counted then,
    /// to find programs that play by themselves.
    /// </summary>
    private static bool CountsSwitches => !CMapManager.IsBattleMap && !CNetData.CMacroHitClickData.m_blCheckUserControl
        && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.ProcessAuto == CActorMyPlayer.EAutoType.AT_BATTLE;
    private static CNetData.CMacroHitClickData Clicks => CNetData.s_Instance.m_macroHitData;

    public void Watch(CActorMyPlayer player)
    {
        _player = player;
        player.TargetChanged.Add(Refresh);
        Refresh();
    }

    /// <summary>Searches again for opponents. With <paramref name="selectedFirst"/>, the selected one stays at the top.</summary>
    public void SearchTargetList(bool selectedFirst)
    {
        _listed.Clear();
        Clicks.m_blCheckListPKPlayer = false;
        if (_player == null)
        {
            return;
        }
        if (selectedFirst && _player.GetSelectedObject() is { } selected)
        {
            _listed.Add(selected);
        }
        _player.SearchRaiders(_listed);
        if (_listed.Count > MAX_COUNT)
        {
            _listed.RemoveRange(MAX_COUNT, _listed.Count - MAX_COUNT);
        }
        _listed.RemoveAll(static found => found is CActorBase { IsHide: true });
        Refresh();
    }

    /// <summary>Empties the list on a new map.</summary>
    public void Clear()
    {
        _listed.Clear();
        Refresh();
    }

    /// <summary>The first tap on a row selects the character, the second one talks to it or opens its menu.</summary>
    public void OnSelectSlot(CUIRaiderHUDSlot slot)
    {
        if (_player == null || slot.Target.Alive() is not { } target)
        {
            return;
        }
        if (!target.InViewport)
        {
            _listed.Remove(target);
            Refresh();
        }
        else if (target is CActorNpcNormal person && _player.IsSelectedObject(target))
        {
            person.OnPicking();
        }
        else if (target is CActorPlayer && _player.IsSelectedObject(target))
        {
            _player.SelectedAgain.Raise();
        }
        else if (target.SelectObject is CObjectBase.ESelect.ST_NONE or CObjectBase.ESelect.ST_SELECT)
        {
            _player.SelectedObject(target);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_AttackSlot.EmptyText = "text_Empty_Attack_Target";
        m_SelectSlot.EmptyText = "text_Empty_Search_Target";
        foreach (CUIRaiderHUDSlot slot in (CUIRaiderHUDSlot[])[m_AttackSlot, m_SelectSlot, .. m_Slot])
        {
            slot.m_Button.Clicked.Add(() => OnSelectSlot(slot));
        }
        m_OptionButton.Clicked.Add(static () =>
            CUIManager.s_Instance.OpenWindow<CUIOption>()
                ?.ShowDirectViewTab(CUIOption.EOptionTap.Target, CUIOption.ESubTap.ETargetTap_SubSelectTaret));
        m_ResetButton.Clicked.Add(() =>
        {
            Clicks.m_nTargetSelectCountduringAuto += CountsSwitches ? 1 : 0;
            SearchTargetList(selectedFirst: false);
        });
        this.Hear(CNetHandler.s_Instance.ZoneEntered, Clear);
        this.Hear(COption.Changed, () => _wishesChanged = true);
        SetVisible(false);
    }

    protected override void OnVisible(bool visible)
    {
        if (visible)
        {
            Clicks.m_nTargetTabChangeCountduringAuto += CountsSwitches ? 1 : 0;
            SearchTargetList(selectedFirst: true);
        }
    }

    protected override void OnDestroyed()
    {
        if (_player != null)
        {
            _player.TargetChanged.Remove(Refresh);
        }
        base.OnDestroyed();
    }

    protected override void OnFrame()
    {
        if (_wishesChanged && IsVisible)
        {
            _wishesChanged = false;
            SearchTargetList(selectedFirst: true);
        }
        int gone = _listed.RemoveAll(static target => target == null
            || !target.IsAlive
            || !target.Inited
            || !target.InViewport
            || target is CActorBase { IsHide: true });
        if (gone > 0)
        {
            Refresh();
        }
    }

    /// <summary>Updates the rows with each drawing: their marks change when a player is watched or becomes an enemy.</summary>
    protected override void OnDraw() => Refresh();

    private void Refresh()
    {
        m_AttackSlot.SetData(_player?.GetAttackTarget());
        m_SelectSlot.SetData(_player?.GetSelectedObject());
        for (int place = 0; place < m_Slot.Length; place++)
        {
            m_Slot[place].SetData(place < _listed.Count ? _listed[place] : null);
        }
    }
}
