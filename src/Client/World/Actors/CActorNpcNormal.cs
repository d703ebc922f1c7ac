/*
 * Runs a peaceful NPC: what it says, what it offers, which way it faces and how much room paths
 * leave around it. Its table row, read in InitNpc, gives the talk and the limits of use, while its
 * placement on the map gives the store, the destinations and the resting direction. A click enters
 * OnPicking, which chooses between a quest call, talk and service; the HUD buttons go straight to
 * talk or service. Both first make the player attend to the NPC, then publish a message or show
 * talk, so no window is opened directly here.
 */
using static Tiv.CHudUnitManager.EHUD_TYPE;

namespace Tiv;

/// <summary>An NPC that talks, gives quests, trades, stores items or brings players elsewhere.</summary>
internal sealed class CActorNpcNormal : CActorBase
{
    /// <summary>In metres. Players farther away aren't served.</summary>
    private const float ServiceDistance = 19;

    /// <summary>
    /// NPCs of at least this height are trees. Paths avoid the place behind a tree, where it would hide a character: its centre
    /// lies <see cref="Behind"/> and its radius is <see cref="Hidden"/>, both times the tree's height.
    /// </summary>
    private const float TreeHeight = 3, Behind = 0.55f, Hidden = 0.85f;

    /// <summary>In seconds. A second click within this time opens the service instead of repeating the greeting.</summary>
    private const float Remembers = 20;

    /// <summary>
    /// Created by the first InitNpc and kept if that runs again. It is null until then, so KeepOff
    /// does nothing when a model arrives earlier.
    /// </summary>
    private NavBerth? _berth;
    /// <summary>
    /// The lowest value makes the time since the last greeting huge, so the first click counts as
    /// not yet greeted.
    /// </summary>
    private double _greeted = double.MinValue;
    private CGameTable.SNpcData m_sNpcData;

    public CGameTable.SNpcData NpcData => m_sNpcData;
    public CEnterNpcNormal? EnterNpcNormal => EnterActor as CEnterNpcNormal;
    public override bool IsTargeting => m_sNpcData.Is_Target;
    public override bool IsRotation => m_sNpcData.Is_Rotation;
    public bool HoldsStaff => m_Resource?.Find("held") != null;
    public override uint BatchIndex => EnterNpcNormal?.NpcData?.m_nBatchIdx ?? 0;

    /// <summary>Turns towards the player when selected, and back afterwards.</summary>
    public override ESelect SelectObject
    {
        get => base.SelectObject;
        set
        {
            // For an NPC that can't be targeted, every assignment is dropped, even ST_NONE.
            if (!IsTargeting)
            {
                return;
            }
            base.SelectObject = value;
            if (value != ESelect.ST_NONE && IsRotation && CActorMyPlayer.HasInstance)
            {
                LookAtTargetDir(CActorMyPlayer.s_Instance.Node.Position);
            }
            else if (Placement is { } placed)
            {
                SetRotation(YawOf(placed.Node));
            }
        }
    }

    /// <summary>
    /// False for an NPC that only teleports, although that one has a shop button too.
    /// </summary>
    public bool Sells => Placement is { m_npcProperties.m_nStoreID: not 0 };

    private CEditorNpc? Placement => CMapManager.HasInstance ? CMapManager.s_Instance.FindNpc(BatchIndex) : null;

    public void InitNpc(string id, string name, bool isLocal)
    {
        m_sNpcData = CGameTable.NpcData.GetValue(m_nTableIndex);
        InitActor(id, name, EObjectBaseType.OT_ACTOR_NPC_NORMAL, isLocal);
        if (Placement is { } placed)
        {
            ShowType = (EShowType)placed.m_npcProperties.m_nShowType;
        }
        _berth ??= Node.Add<NavBerth>();
        KeepOff();
    }

    public override void UpdateResource(Node? model, string path)
    {
        base.UpdateResource(model, path);
        // Must follow the base call: KeepOff reads m_fBBoxHeight, which a new model may change,
        // and so a tree could become an ordinary NPC or the reverse.
        KeepOff();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (IsRotation && CMainCamera.HasInstance && CMainCamera.s_Instance.LooksAt(Node.Position) is { } listener)
        {
            // Repeated each frame while the camera gives a position, so it overrides the direction
            // set on selection. With null the NPC stays as it was turned.
            LookAtTargetDir(listener);
        }
    }

    public override string GetJobName() => m_sNpcData.JobName ?? "";

    public override void CreateHud()
    {
        base.CreateHud();
        if (m_sNpcData.Talk_Id != 0)
        {
            m_UILabelTop?.AddButton(HT_NPC_TALK_BUTTON, Icon(UI_MINIMAP_ICON.Npc_Quest), OnOpenTalk, "Hint_Talk");
        }
        if (IsQustObject)
        {
            m_UILabelTop?.AddButton(HT_QUEST_BUTTON, "UI_Main_Icon_Quest", OnOpenTalk);
        }
        // One store or one destination is enough. OnPicking later takes the presence of this
        // button as the sign that there is a service to open.
        if (Placement is { } placed && (placed.m_npcProperties.m_nStoreID != 0 || placed.m_npcProperties.m_listTeleport_ID.Count > 0))
        {
            m_UILabelTop?.AddButton(HT_NPC_SHOP_BUTTON,
                Icon(placed.m_npcProperties.IsVisitor ? UI_MINIMAP_ICON.Npc_Shop_General : placed.m_npcProperties.m_nIconType),
                OnOpenNpcShop,
                CGameTable.NpcStore.TryGet(placed.m_npcProperties.m_nStoreID, out var store) ? store.Store_Name : "Text_Map_Travel");
            m_UILabelTop?.FindUnit<CHudButton>(HT_NPC_SHOP_BUTTON)?.NAME = $"Person {BatchIndex}";
        }
    }

    public override void SetQustObject(uint quest)
    {
        base.SetQustObject(quest);
        if (quest != 0)
        {
            m_UILabelTop?.AddButton(HT_QUEST_BUTTON, "UI_Main_Icon_Quest", OnOpenTalk);
        }
        else
        {
            m_UILabelTop?.RemoveButton(HT_QUEST_BUTTON);
        }
        // Sent after the button and the quest state have changed, both for a new quest and for its
        // removal with 0.
        Broker.Publish(new WorldMessages.Changed(this));
    }

    /// <summary>Greets the player at the first click; a second click opens the service.</summary>
    public override void OnPicking()
    {
        // A call from the quest manager goes before everything else: the click is used up, with no
        // greeting and no service.
        if (CQuestManager.s_Instance.CallOf(BatchIndex) is not 0 and var call)
        {
            CQuestManager.s_Instance.Press(call);
            return;
        }
        // Greeted at 100 s, a click at 110 s opens the service, while one at 125 s greets again
        // and restarts the time. Without a shop button this is false, so each click repeats the
        // talk.
        bool hasGreeted = Clock.Now - _greeted < Remembers && m_UILabelTop?.FindUnit<CHudButton>(HT_NPC_SHOP_BUTTON) != null;
        // An NPC with a quest talks at every click. One with neither quest nor talk opens its
        // service at the first.
        if (IsQustObject || (m_sNpcData.Talk_Id != 0 && !hasGreeted))
        {
            _greeted = Clock.Now;
            OnOpenTalk();
        }
        else
        {
            OnOpenNpcShop();
        }
    }

    public override CObjectBase? OnReactBegin(SHit hit)
    {
        CObjectBase? attacker = base.OnReactBegin(hit);
        TakeHealth(hit.CurHP);
        return attacker;
    }

    public void OnOpenTalk()
    {
        Choose();
        if (IsQustObject)
        {
            Broker.Publish(new WorldMessages.Quest(this, m_nQuestIndex));
        }
        else
        {
            // The first match wins, so a visitor keeps its own lines even when the story is over.
            CGameTable.ETalkTime time = Placement is { m_npcProperties.IsVisitor: true } ? CGameTable.ETalkTime.Along
                : CQuestManager.IsStoryOver ? CGameTable.ETalkTime.Afterwards
                : CGameTable.ETalkTime.Usual;
            ShowTalk(CGameTable.TalkData.At(time, m_sNpcData.Talk_Id));
        }
    }

    /// <summary>Asks for the windows of this NPC's service and plays its sound.</summary>
    public void OnOpenNpcShop()
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.Rest(); // ends automatic play
        }
        // Comes before the checks below, so a player who is then refused for distance still
        // attends to the NPC.
        Choose();
        if (Placement is not { } placed)
        {
            return;
        }
        // Measured from the placement, not from where the NPC's node is now. At exactly 19 the
        // player is still served.
        if (CActorMyPlayer.HasInstance && Vector3.Distance(placed.Node.Position, CActorMyPlayer.s_Instance.Node.Position) > ServiceDistance)
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_OVER_DISTANCE"));
            return;
        }
        CNpcProperties offer = placed.m_npcProperties;
        // The store goes first: an NPC with both a store and destinations never gets to Travel
        // here.
        if (offer.m_nStoreID != 0)
        {
            if (CGameTable.NpcStore.TryGet(offer.m_nStoreID, out var row) && !Serve(row))
            {
                return;
            }
        }
        else if (offer.m_listTeleport_ID.Count > 0 && !Travel(placed))
        {
            return;
        }
        // Refusals return earlier, so the sound isn't played for them.
        CResManager.s_Instance.AddSoundFX(m_sNpcData.Shop_Open, 1, Node, isAdjustVolumeFromMyPlayer: false);
    }

    private bool Serve(CGameTable.SNpcStore store)
    {
        // The offer depends on the server's time, so a store can be refused now and open later.
        // The refusal is silent except for item exchange, and false tells the caller to skip the
        // sound.
        if (!NpcServices.IsOffered(store, GameTimer.GetServerTimeToDateTime(), ProjectSetting.IsOnContentDefine))
        {
            if (store.Store_Type == ENpcShopType.NST_ITEMCHANGE)
            {
                CNotice.Refuse(CLocalization.GetValue("Text_ChangeItemUI_Error_1"));
            }
            return false;
        }
        Broker.Publish(new WorldMessages.Service(this, store.Store_Type));
        return true;
    }

    /// <summary>Brings the player elsewhere. Some NPCs only serve their own team, and some castles only open to guilds that own one.</summary>
    private bool Travel(CEditorNpc placed)
    {
        // 0 serves everyone. With 2, a player of team 1 is refused and the notice names team 2.
        if (m_sNpcData.Team_Attach != 0 && CActorMyPlayer.HasInstance && m_sNpcData.Team_Attach != CActorMyPlayer.s_Instance.m_nTeam)
        {
            CNotice.Refuse(CLocalization.Format("msg_not_use_team", CGameUtility.GetTeamName((int)m_sNpcData.Team_Attach)));
            return false;
        }
        // All three conditions must hold; on other maps, or with another Use_Type, owning a castle
        // doesn't matter.
        if (m_sNpcData.Use_Type == 1 && CMapManager.On(EMapType.MT_CASTLE_NORMAL) && CNetData.s_Instance.m_GuildMyData.m_byHaveCastle == 0)
        {
            CNotice.Refuse(CLocalization.GetValue("Msg_SiegeWar_Gate_Permission"));
            return false;
        }
        Broker.Publish(new WorldMessages.Travel(this, placed));
        return true;
    }

    private void Choose()
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.AttendTo(this);
            // A player who is still moving to a target isn't turned, as that would set a direction
            // against the movement.
            if (!CActorMyPlayer.s_Instance.IsTargetMoving)
            {
                CActorMyPlayer.s_Instance.LookAtTargetDir(Node.Position);
            }
        }
    }

    private void KeepOff()
    {
        if (_berth != null)
        {
            (_berth.Radius, _berth.Offset) = m_fBBoxHeight < TreeHeight
                ? (Elbows.Beside, Vector3.Zero)
                : (Hidden * m_fBBoxHeight, Behind * m_fBBoxHeight * CMainCamera.Ahead);
            // Called once both values are set, so that it works with a matching pair.
            _berth.Refresh();
        }
    }

    private static string Icon(UI_MINIMAP_ICON icon) => $"UI_HUD_Minimap_{icon}";
}
