using R3;

namespace Tiv;

/// <summary>Shown while the player loads a catapult, with a button for each guard stone that can be its target.</summary>
internal sealed class CUIDomainCatapult : CUIBase
{
    [Widget] private CUIListView m_CatapultFireButtons = null!;

    private CObjectInteraction? _catapult;

    /// <summary>The number of the chosen guard stone on the map; 0 for none.</summary>
    private uint _chosen;

    protected override void OnCreate()
    {
        m_CatapultFireButtons.ACTIVE = false;
        Broker.Receive<WorldMessages.Operated>().Subscribe(done =>
        {
            if (!done.Refused && done.Object.m_eInteractionEventType == EInteractionEventType.E_CATAPULT && _chosen != 0)
            {
                CNetHandler.s_Instance.cs_zone_catapult_interaction_req(done.Object.m_nID, (int)_chosen);
            }
        }).EndWith(this);
    }

    protected override void OnFrame()
    {
        CObjectInteraction? loads = CActorMyPlayer.HasInstance
            && CActorMyPlayer.s_Instance.Operation is { Target: { m_eInteractionEventType: EInteractionEventType.E_CATAPULT } target }
            ? target : null;
        if (!ReferenceEquals(loads, _catapult))
        {
            _catapult = loads;
            Open();
        }
    }

    private void Open()
    {
        m_CatapultFireButtons.ReleaseAllObject();
        m_CatapultFireButtons.ACTIVE = _catapult is not null;
        if (_catapult is not null)
        {
            _chosen = 0;
            CUIManager.s_Instance.CloseWindow(UI_UID.DomainBoardPopup); // the board would cover some of the buttons
            foreach ((CEditorObject stone, int team) in DomainStones.Here)
            {
                m_CatapultFireButtons.AddObject<CUIDomainCatapultItem>()
                    .Show(team, DomainStones.Stands(stone), () => FireCatapult(stone, team));
            }
        }
    }

    private void FireCatapult(CEditorObject stone, int team)
    {
        if (CActorMyPlayer.s_Instance.m_nTeam == team)
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_INVALID_TARGET"));
            return;
        }
        _chosen = stone.m_objectProperties.m_nBatchIndex;
        m_CatapultFireButtons.ACTIVE = false;
        _catapult!.LookAtTargetDir(stone.GetPosition());
    }
}

internal sealed class CUIDomainCatapultItem : CUIBase
{
    [Widget] private UIButton m_catapultFireBtn = null!;
    [Widget] private Label m_text = null!;
    private Action? _fire;

    public void Show(int team, bool stands, Action fire)
    {
        _fire = fire;
        CGameUtility.SetButtonActive(m_catapultFireBtn, Needs.That(stands, "ERR_NO_OBJ"));
        m_text.Text = CGameUtility.SideName(team);
        m_text.Color = CGameUtility.GetBoatColor(team);
    }

    protected override void OnCreate() => m_catapultFireBtn.Clicked.Add(() => _fire?.Invoke());
}
