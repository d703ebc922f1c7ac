using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>Decides which objects are shown: those in the camera's view, up to the numbers that the player has chosen.</summary>
internal sealed partial class CResManager
{
    /// <summary>In metres. Of the NPCs that never turn, only those taller than this, such as trees, are hidden if they stand in front of a conversation.</summary>
    private const float Tall = 3;

    private readonly Dictionary<EObjectBaseType, int> _visible = [];
    private readonly List<CObjectBase> _scratch = [];
    private readonly List<CActorPlayer> _listVisibleSort = [];
    private bool _recount;

    /// <summary>Characters in view, which others can run into.</summary>
    public List<CActorBase> ActorsInView { get; } = [];

    /// <summary>Set to a kind of object when a model of that kind has been shown or removed; the visible ones are then counted again.</summary>
    public static EObjectBaseType UpdateVisibleCount
    {
        set
        {
            if (HasInstance && value <= OT_ACTOR_PET)
            {
                s_Instance._recount = true;
            }
        }
    }

    /// <summary>How many objects of a kind show their full model. Players shown as simple figures don't count.</summary>
    public int VisibleCount(EObjectBaseType type) => _visible.GetValueOrDefault(type);

    /// <summary>True for objects that are always shown, whatever the limits are.</summary>
    public static bool IsSurelyView(CObjectBase? thing)
    {
        if (thing == null || !CActorMyPlayer.HasInstance)
        {
            return false;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        return thing.IsMyPlayer
            || thing.m_eObjectType is OT_ACTOR_NPC_NORMAL or OT_ACTOR_NPC_ACTION
                or OT_OBJECT_AREA or OT_OBJECT_INTERACTION or OT_OBJECT_DESTROY
            || player.IsAttackTarget(thing) || player.IsAttackerMonster(thing)
            || player.IsSelectedObject(thing) || CActorMyPlayer.IsQuestTarget(thing) || player.GetPet == thing
            || (thing is CActorPlayer && (player.GetPkPlayer(thing.m_nID) || CNetData.s_Instance.Party.IsPartyMember(thing.m_nID)));
    }

    /// <summary>Tells every object whether it is in the camera's view. Runs after the camera has moved.</summary>
    public void UpdateViewport(CMainCamera camera)
    {
        _scratch.Clear();
        ActorsInView.Clear();
        CollectObjects(_scratch);
        foreach (CObjectBase thing in _scratch)
        {
            bool seen = thing.Inited && IsInView(thing, camera);
            if (seen != thing.InViewport || (seen && thing.m_Resource == null && !thing.m_blInLoading))
            {
                thing.InViewport = seen; // also repeats a request for a model that was refused before
            }
            if (seen && thing is CActorBase actor)
            {
                ActorsInView.Add(actor);
            }
        }
    }

    private static bool IsInView(CObjectBase thing, CMainCamera camera)
    {
        if (thing.ShowType == CObjectBase.EShowType.ST_QUEST && !thing.IsQustObject)
        {
            return false;
        }
        // things that never turn, such as the soup pot, stay
        bool givesWay = thing is not (CActorPlayer { IsMyPlayer: true } or CActorNpcNormal { IsRotation: false });
        return thing switch
        {
            // also loads people whom a conversation would hide
            CActorBase when CLoading.Background => ViewLimits.Present.Holds(camera, thing.Node.Position, thing.m_fBBoxHeight / 2),
            CActorPet pet => pet.OwnerPlayer is { InViewport: true } && !camera.IsBehindPortrait(pet.Node.Position),
            CObjectInteraction => !camera.IsBeforeTalk(thing),
            CMapObjectBase or CActorNpcNormal { IsTargeting: false } => true, // a light across the river is seen from far away
            CActorPlayer or CActorNpcNormal or CActorMonster { IsGreat: false } when (givesWay || thing.m_fBBoxHeight > Tall)
                && camera.IsBeforeTalk(thing) => false,
            CActorBase when givesWay && camera.IsBehindPortrait(thing.Node.Position) => false,
            _ => ViewLimits.Present.Holds(camera, thing.Node.Position, thing.m_fBBoxHeight / 2),
        };
    }

    private void RecountVisible()
    {
        if (!_recount)
        {
            return;
        }
        _recount = false;
        _visible.Clear();
        _scratch.Clear();
        CollectObjects(_scratch);
        foreach (CObjectBase thing in _scratch)
        {
            if (thing.m_Resource != null && thing is not { IsMyPlayer: true } and not CActorPlayer { PlayerDummy: not null })
            {
                _visible[thing.m_eObjectType] = VisibleCount(thing.m_eObjectType) + 1;
            }
            if (thing is CActorPet { OwnerPlayer: { } owner } pet && pet.IsHide != owner.IsHide)
            {
                pet.SetHide(owner.IsHide);
            }
        }
    }

    private bool HasRoom(EObjectBaseType type) => type switch
    {
        OT_ACTOR_PLAYER => VisibleCount(type) < COption.VisiblePlayerCountMax,
        OT_ACTOR_MONSTER => VisibleCount(type) < COption.VisibleMonsterCountMax,
        OT_ACTOR_NPC_NORMAL or OT_ACTOR_NPC_ACTION => VisibleCount(type) < COption.VisibleNpcCountMax,
        OT_ACTOR_PET => VisibleCount(type) < COption.VisiblePetCountMax,
        _ => true,
    };

    /// <summary>Replaces simple figures by full models: always for players that matter to the player's character, and for the nearest others up to the limit.</summary>
    private void PromoteDummies()
    {
        int room = COption.VisiblePlayerCountMax - VisibleCount(OT_ACTOR_PLAYER);
        _listVisibleSort.Clear();
        foreach (CEnterPlayer entry in EnterPlayers.Values)
        {
            if (entry.ActorObj is { IsMyPlayer: false, PlayerDummy: not null, m_blInLoading: false } player && player != null)
            {
                _listVisibleSort.Add(player);
            }
        }
        _listVisibleSort.Sort(static (a, b) => CGameUtility.SortObjectByDistance(a, b));
        foreach (CActorPlayer player in _listVisibleSort)
        {
            if (room-- > 0 || IsSurelyView(player))
            {
                player.ChangePlayerCurrentParts();
            }
        }
    }
}
