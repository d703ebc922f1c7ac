/*
 * Lets the party's master name targets by slot, where slot 0 stands for the whole party and slots
 * from 1 up for single members, and lets members walk to theirs. InitParty wires the buttons and
 * listens for changes of Party.Targets; ShowParty brings the buttons up to date with each drawing
 * of the window. NameTarget and OnPartyAuto send requests and leave the shown state alone, which
 * is read again from Party.Targets and CActorMyPlayer.PartyAutoAttack. A change of slot 0 can lead
 * straight to GoToPartyTarget, the same method the member's button calls.
 */
using R3;

namespace Tiv;

/// <summary>The party's master chooses a target for all members or for one. They go there when they tap a button, or automatically.</summary>
internal sealed partial class CUIBattleControl
{
    private const float PartyAutoPause = 1;

    [Widget] private Node m_goParty = null!;
    [Widget] private UIButton m_PartyAutoButton = null!;
    [Widget] private Node m_PartyAutoFX = null!;

    /// <summary>Shown to members: goes to the party's target.</summary>
    [Widget] private PartyTargetButton m_PartyTargetButton = null!;

    /// <summary>Shown to the master: chooses the target for all members, or for one of them.</summary>
    [Widget] private PartyTargetButton m_FirstTargetButton = null!;
    [Widget] private PartyTargetButton[] m_FirstTargetMemberButton = [];
    /// <summary>
    /// Runs for a second after a request to switch automatic following, and further taps are
    /// refused until then.
    /// </summary>
    private readonly Pause _partyAuto = new(PartyAutoPause);

    private static CNetData.CPartyData Party => CNetData.s_Instance.Party;
    private static uint MyID => CNetData.s_Instance.MyPlayerID;

    private void InitParty()
    {
        m_PartyAutoButton.Clicked.Add(OnPartyAuto);
        m_PartyTargetButton.Clicked.Add(GoToPartyTarget);
        m_FirstTargetButton.Clicked.Add(() => NameTarget(0));
        for (int place = 0; place < m_FirstTargetMemberButton.Length; place++)
        {
            // Each pass needs its own variable, because the lambda keeps the variable and not its
            // value. The first button, at place 0, names slot 1, since slot 0 belongs to the whole
            // party.
            byte slot = (byte)(place + 1);
            m_FirstTargetMemberButton[place].Clicked.Add(() => NameTarget(slot));
        }
        Party.Targets.Changes.Subscribe(OnPartyTarget).EndWith(this);
    }

    private void ShowParty()
    {
        m_goParty.ActiveSelf = Party.IsParty;
        if (!Party.IsParty)
        {
            return;
        }
        bool master = CNetHandler.s_Instance.IsPartyMaster;
        m_PartyAutoFX.ActiveSelf = CActorMyPlayer.PartyAutoAttack;
        m_PartyTargetButton.ACTIVE = !master && Party.TargetOf(MyID) != null;
        m_PartyTargetButton.Show(marked: true);
        m_FirstTargetButton.ACTIVE = master;
        m_FirstTargetButton.Show(Party.Targets.Has(0));
        for (int slot = 1; slot <= m_FirstTargetMemberButton.Length; slot++)
        {
            PartyTargetButton button = m_FirstTargetMemberButton[slot - 1];
            // For anyone but the master the member is null, which hides the whole row. For the
            // master a button also disappears when its slot has no member.
            CNetData.CPartyMember? member = master ? Party.Members.Values.FirstOrDefault(member => member.m_SlotIndex == slot) : null;
            button.ACTIVE = member != null;
            if (member != null)
            {
                button.Show(Party.Targets.Has(slot), member, member.m_nPlayerUID == Party.m_nMasterUID);
            }
        }
    }

    private void OnPartyTarget(Change<int> change)
    {
        // Removing a target must not send anyone off, and a change of a single member's slot waits
        // for a tap on the button.
        if (change is { Kind: ChangeKind.Added or ChangeKind.Replaced, Key: 0 } && CActorMyPlayer.PartyAutoAttack)
        {
            GoToPartyTarget();
        }
    }

    private void OnPartyAuto()
    {
        if (_partyAuto.Runs)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_err_too_fast"));
            return;
        }
        _partyAuto.Begin();
        // Sends the opposite of the present state: 0 when it is on, 1 when it is off.
        CNetHandler.s_Instance.cs_party_auto_hunt_set_req(CActorMyPlayer.PartyAutoAttack ? (byte)0 : (byte)1);
    }

    private void GoToPartyTarget()
    {
        if (_player == null || CNetHandler.s_Instance.IsPartyMaster || Party.TargetOf(MyID) is not { } target)
        {
            return;
        }
        // An actor that can be found here is attacked at once. Otherwise the stored position is
        // used, but it means something only in the same zone; in another zone the player just gets
        // a notice.
        if (CResManager.s_Instance.FindActor((EObjectBaseType)target.m_byTargetType, target.m_nTargetUID) is { } actor)
        {
            _player.SetAttackTarget(actor, forced: true);
            _player.MoveToAttackTarget();
        }
        else if (target.m_ZoneUID == CNetHandler.s_Instance.ZoneUID)
        {
            _player.MoveTargetPosition(target.m_vPos, 0, findPath: true);
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("msg_party_target_not_map"));
        }
    }

    /// <summary>Sets the target of a slot. Choosing the present target again, or nothing, removes it.</summary>
    private void NameTarget(byte slot)
    {
        if (_player == null || !CNetHandler.s_Instance.IsPartyMaster)
        {
            return;
        }
        CObjectBase? selected = _player.GetSelectedObject();
        // A selected object counts only if it lives, is an enemy and isn't in the party. Otherwise
        // the object being fought is taken, so the master can have a friend selected and still
        // name the foe.
        bool isFoe = selected is { IsAlive: true }
            && _player.IsEnemy(selected, playerTeam: false)
            && !Party.IsPartyMember(selected.m_nID);
        CObjectBase? chosen = isFoe ? selected
            : _player.GetAttackTarget() is { IsAlive: true } fought ? fought
            : null;
        bool named = Party.Targets.TryGet(slot, out CNetData.CPartyTarget? present);
        // With no present target the left side is null, which differs from any ID, so the chosen
        // one is set. With the same ID this fails, and the next branch clears the slot.
        if (chosen is not null && present?.m_nTargetUID != chosen.m_nID)
        {
            CNetHandler.s_Instance.cs_party_target_set_req(slot, chosen.m_eObjectType, chosen.m_nID, chosen.Node.Position);
        }
        else if (named)
        {
            CNetHandler.s_Instance.cs_party_target_set_req(slot, EObjectBaseType.OT_NONE, 0, default);
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_NO_TARGET"));
        }
    }
}
