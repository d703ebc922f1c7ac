/*
 * Lets the player pick a target while a catapult is being loaded, and asks the server to fire once
 * the loading is done. OnFrame compares the player's present operation with the catapult it saw
 * last and calls Open on a change, which fills or hides the buttons. A click turns the catapult
 * and stores the stone's number in _chosen, but the request goes out only when the Operated
 * message for a catapult arrives.
 */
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
            // Nothing is sent if the loading was refused or if no stone was picked.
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
        // True at the start and at the end of loading, and also if the player goes straight from
        // one catapult to another.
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
            // Reset when a loading starts, not when it ends: _catapult may already be null when
            // Operated arrives, and the choice is still needed then.
            _chosen = 0;
            CUIManager.s_Instance.CloseWindow(UI_UID.DomainBoardPopup); // the board would cover some of the buttons
            foreach ((CEditorObject stone, int team) in DomainStones.Here)
            {
                m_CatapultFireButtons.AddObject<CUIDomainCatapultItem>()
                    .Show(team, stone, () => FireCatapult(stone));
            }
        }
    }

    private void FireCatapult(CEditorObject stone)
    {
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
    private CEditorObject? _stone;
    private int _team;

    public void Show(int team, CEditorObject stone, Action fire)
    {
        (_fire, _stone, _team) = (fire, stone, team);
        m_text.Color = CGameUtility.GetBoatColor(team);
    }

    protected override void OnDraw()
    {
        if (_stone != null)
        {
            // The first unmet need gives the reason, so a fallen stone of the player's own team
            // shows ERR_NO_OBJ.
            CGameUtility.SetButtonActive(m_catapultFireBtn, Needs.That(DomainStones.Stands(_stone), "ERR_NO_OBJ")
                ?? Needs.That(CActorMyPlayer.s_Instance.m_nTeam != _team, "ERR_INVALID_TARGET"));
            m_text.Text = DomainStones.Left(_stone) is { } left
                ? CLocalization.Format("Text_StoneLeft", CGameUtility.SideName(_team), left)
                : CGameUtility.SideName(_team);
        }
    }

    /// <summary>
    /// Reads _fire at the click, so Show can replace the action without adding a second handler.
    /// </summary>
    protected override void OnCreate() => m_catapultFireBtn.Clicked.Add(() => _fire?.Invoke());
}
