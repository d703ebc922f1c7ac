using System.Collections;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>
/// Hunts by a plan: goes from one hunting ground to the next as long as each has time left, and buys potions in between. It only
/// sends requests that the player could send as well. If the player does something else, the plan stops.
/// </summary>
internal sealed partial class CHuntSchedule : Base
{
    private const float TravelPatience = 30;
    private const float SendHomeTime = 7;
    private const float OrderTime = 3;
    private const int Tries = 2;
    private const int TriesWhileFull = 5;

    /// <summary>Maps that the plan never leaves.</summary>
    private static readonly uint[] s_noMoveMaps = [99901, 19504];

    private Routine? _run;
    private bool _refused;
    private bool _entered;

    /// <summary>Set if the journey was paid for, but the hunting ground was full.</summary>
    private bool _turnedBack;

    public static CHuntSchedule? Present => CUIResources.HasInstance ? CUIResources.s_Instance.m_HuntSchedule : null;

    private static CNetData Data => s_Instance;
    private static List<CHuntSchedule_SelectMap> Plan => Data.m_HuntSchedule_SelectMapList;
    private static CActorMyPlayer Player => CActorMyPlayer.s_Instance;
    private static EPlanned? Does => CActorMyPlayer.HasInstance ? (Player.Pursuit as Pursuit.Plan)?.Does : null;
    private static bool IsInNoMoveMap => s_noMoveMaps.Contains(CNetHandler.s_Instance.MapID);
    private static bool HasLater => m_nHuntScheduleStep + 1 < Plan.Count;

    public static int RemainTime(uint map) =>
        CGameTable.MapData.TryGet(map, out var row) && Data.m_dicMapLimitList.GetValueOrDefault(row.Map_Group_Index) is { } limit
            ? limit.RemainTime()
            : 0;

    public void SetHuntScheduleStart()
    {
        Plan.ForEach(static ground => ground.MapClearState = EMapClearState.Waiting);
        Player.Pursue(new Pursuit.Plan(0, EPlanned.Waits));
        Listen(on: true);
        _run = StartRoutine(Run());
    }

    public static void SaveHuntSchedule() =>
        COption.AddHuntSchedule(Plan.Select(
            static ground => new SHuntSchedule(ground.Map_Idex, ground.Warp_Cost_Item, ground.MapClearTimeTick)));

    /// <summary>Stops and clears the plan when the character leaves the game.</summary>
    public void Forget()
    {
        Halt();
        Data.ClearHuntScheduleData();
    }

    /// <summary>Stops the plan if the character now does something else. The player can start it again.</summary>
    private void OnPursuit()
    {
        if (Does == null)
        {
            Halt();
        }
    }

    private void Halt()
    {
        StopRoutine(_run);
        Listen(on: false);
        _run = null;
    }

    private static void Do(EPlanned what)
    {
        if (Player.Pursuit is Pursuit.Plan plan)
        {
            Player.Pursue(plan with { Does = what });
        }
    }

    private void Listen(bool on)
    {
        CNetHandler net = CNetHandler.s_Instance;
        net.WarpRefused.Remove(OnRefused);
        net.ZoneEntered.Remove(OnEntered);
        net.TurnedBack.Remove(OnTurnedBack);
        net.ShopTaxTold.Remove(PotionBuyStart);
        net.ShopBought.Remove(PotionBuyEnd);
        if (CActorMyPlayer.HasInstance)
        {
            Player.AutoChanged.Remove(OnPursuit);
        }
        if (on)
        {
            net.WarpRefused.Add(OnRefused);
            net.ZoneEntered.Add(OnEntered);
            net.TurnedBack.Add(OnTurnedBack);
            net.ShopTaxTold.Add(PotionBuyStart);
            net.ShopBought.Add(PotionBuyEnd);
            Player.AutoChanged.Add(OnPursuit);
        }
    }

    private void OnRefused(Protocol.ErrorCode result)
    {
        _refused = true;
        if (Does != EPlanned.Travels)
        {
            Player.Rest();
        }
    }

    /// <summary>
    /// The server sends players home when their time on a hunting ground is over. A player who leaves earlier does so on
    /// purpose, and the plan stops.
    /// </summary>
    private void OnEntered()
    {
        _entered = true;
        uint ground = Plan[m_nHuntScheduleStep].Map_Idex;
        bool left = Does switch
        {
            EPlanned.Travels => false,
            EPlanned.Shops => CMapManager.s_Instance.MapType != EMapType.MT_TOWN,
            _ => CNetHandler.s_Instance.MapID != ground && RemainTime(ground) > 0,
        };
        if (left)
        {
            Player.Rest();
        }
    }

    private void OnTurnedBack() => (_entered, _turnedBack) = (true, true);

    private IEnumerator Run()
    {
        for (int place = 0; place < Plan.Count; place++)
        {
            Player.Pursue(new Pursuit.Plan(place, EPlanned.Waits));
            CHuntSchedule_SelectMap ground = Plan[place];
            CGameTable.SMapData map = CGameTable.MapData.GetValue(ground.Map_Idex);
            if (IsInNoMoveMap)
            {
                ground.MapClearState = EMapClearState.Skipped;
            }
            else if (RemainTime(ground.Map_Idex) < 1)
            {
                EndGround(ground);
            }
            else if (Data.GetMyPlayerLevel() >= map.Level_Min)
            {
                yield return Visit(ground);
            }
        }
        Finish();
    }

    private IEnumerator Visit(CHuntSchedule_SelectMap ground)
    {
        uint from = CNetHandler.s_Instance.MapID;
        bool here = from == ground.Map_Idex;
        if (!here && !CanPay(ground.Warp_Cost_Type, ground.Warp_Cost_Item, ground.Warp_Cost_Value))
        {
            ground.MapClearState = EMapClearState.Unpaid;
            if (HasLater)
            {
                CNotice.Refuse(CLocalization.GetValue("Text_ScheduleWarp_NotGold"));
            }
            yield break;
        }
        ground.MapClearState = EMapClearState.Hunting;
        if (!here)
        {
            yield return GoTo(ground, from);
            if (HasLeft(from, ground.Map_Idex))
            {
                Player.Rest();
                yield break;
            }
            if (CNetHandler.s_Instance.MapID != ground.Map_Idex)
            {
                ground.MapClearState = EMapClearState.Skipped;
                yield break;
            }
            yield return Sidestep();
        }
        foreach (CHuntSchedule_SelectMap later in Plan.Skip(m_nHuntScheduleStep + 1))
        {
            later.MapClearState = EMapClearState.Waiting;
        }
        SetAutomaticPlay();
        _entered = false;
        while (RemainTime(ground.Map_Idex) > 0)
        {
            if (_entered)
            {
                _entered = false;
                SetAutomaticPlay(); // the player has come back after a lost connection
            }
            yield return null;
        }
        EndGround(ground);
        yield return UpTo(SendHomeTime, () => CNetHandler.s_Instance.MapID != ground.Map_Idex && IsStanding);
        while (!IsStanding)
        {
            yield return null; // waits until the player has arrived at home
        }
        if (HasLater)
        {
            yield return BuyPotions();
        }
    }

    /// <summary>
    /// Travels to a hunting ground. If the line was lost or the ground is full, it tries again, and pays again only if the first
    /// payment may have failed.
    /// </summary>
    private IEnumerator GoTo(CHuntSchedule_SelectMap ground, uint from)
    {
        _refused = _turnedBack = false;
        Do(EPlanned.Travels);
        for (int tries = 0;
            tries < (_turnedBack ? TriesWhileFull : Tries)
                && !_refused
                && CNetHandler.s_Instance.MapID != ground.Map_Idex
                && !HasLeft(from, ground.Map_Idex);
            tries++)
        {
            _entered = false;
            int portal = (int)(CGameTable.WarpData.GetValue(ground.Warp_Id)?.PortalIndex ?? 0);
            if (_turnedBack ? CNetHandler.s_Instance.EnterZone(Travel.Order, ground.Map_Idex, portal) : Pay(ground))
            {
                yield return UpTo(TravelPatience, () => _refused || (_entered && IsStanding));
                // the journey may be paid for, but not have begun yet
                yield return UpTo(OrderTime, () => _refused || CNetHandler.s_Instance.MapID == ground.Map_Idex);
                yield return Wait.Until(static () => IsStanding);
            }
        }
        Do(EPlanned.Waits);
    }

    private static bool Pay(CHuntSchedule_SelectMap ground) =>
        ground.Warp_Cost_Type == EPropertType.ITEM
            ? UseItem(ground.Warp_Cost_Item, ground.Warp_Cost_Value)
            : CNetHandler.s_Instance.cs_zone_warp_cost_req(ground.Warp_Id);

    /// <summary>
    /// True if the player went elsewhere on the way. The server may also have sent them home because their time on the last
    /// ground was over: that doesn't count.
    /// </summary>
    private static bool HasLeft(uint from, uint to) => CNetHandler.s_Instance.MapID is var map && map != from && map != to
        && !Plan.Exists(ground => ground.Map_Idex == from && ground.MapClearState == EMapClearState.Over);

    /// <summary>Uses an item to leave the entrance, where everybody hunts.</summary>
    private static IEnumerator Sidestep()
    {
        if (Data.m_blHuntScheduleStartTeleportLock)
        {
            yield break;
        }
        yield return Wait.Seconds(1);
        Do(EPlanned.Travels);
        UseItem(CGameTable.GameConfig.Schedule_Use_TeleportItem is not 0 and var set ? set : 140007102, 1);
        yield return Wait.Seconds(0.8f);
    }

    private static bool IsStanding => CGameManager.s_blInGameStart && CMapManager.IsMapStart && CActorMyPlayer.HasInstance;

    /// <param name="pass">The item to pay with, if the price isn't money.</param>
    public static bool CanPay(EPropertType type, uint pass, long price) => price <= type switch
    {
        EPropertType.ITEM => Data.GetItemTotleCount(pass),
        EPropertType.GOLD => Data.m_PropertyData.Gold,
        EPropertType.DIA => Data.m_PropertyData.Dia,
        _ => 0,
    };

    private static bool UseItem(uint index, int count) =>
        Data.m_dicInvenItem.TryGetValue(Data.GetItemIndexToUID(index, count), out CItemData? stack)
        && CUIManager.s_Instance.UseWithCheck(stack, blAutoUse: true, blQuickSlot: false);

    /// <summary>Begins to hunt. A character that only searches nearby is first sent to the nearest creature; otherwise it would stay at the entrance.</summary>
    private static void SetAutomaticPlay()
    {
        Do(EPlanned.Hunts);
        if (COption.AutoHuntingSearchInViewport && !Player.SearchAttackTarget(keepPresent: true))
        {
            Player.MoveAttackPos.SetPos(CMapManager.s_Instance.GetNearMonsterPosition());
        }
    }

    private static IEnumerator UpTo(float seconds, Func<bool> done)
    {
        for (double end = Clock.RealNow + seconds; !done() && Clock.RealNow < end;)
        {
            yield return null;
        }
    }

    private void EndGround(CHuntSchedule_SelectMap ground)
    {
        ground.MapClearTimeTick = GameTimer.GetServerTimeToDateTime().Ticks;
        SaveHuntSchedule();
        ground.MapClearState = EMapClearState.Over;
    }

    private void Finish()
    {
        string text = IsInNoMoveMap ? "server_error_487"
            : Plan.TrueForAll(static ground => ground.MapClearState == EMapClearState.Unpaid) ? "msg_schedule_cant_start"
            : "msg_schedule_end";
        Plan.ForEach(static ground => ground.MapClearState = EMapClearState.Waiting);
        _run = null;
        Player.Rest();
        CMessageBox.ShowOneButton(CLocalization.GetValue(text), CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.OkButton));
    }
}
