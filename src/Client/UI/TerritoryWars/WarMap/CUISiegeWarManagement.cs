/*
 * Lists the portals, gates and guards that can be repaired, one tab at a time, and counts down the
 * wait they share. The data enters through Open, called from outside or on SiegeRepairsAgain,
 * while OnRepaired updates a single entry. Both end in Show, which works out the wait and rebuilds
 * the rows of the chosen tab. MendKind turns each entry into its sort, name, pictures, limit and
 * price. OnFrame repeats the request for the list and keeps the countdown going.
 */
namespace Tiv;

/// <summary>Lists what the keepers of a castle can repair during a siege. After each repair, all of them have to wait.</summary>
internal sealed class CUISiegeWarManagement : CUIBase
{
    private const float AsksEvery = 3;

    [Widget] private CUIListView m_scrollView = null!;
    [Widget] private UIToggle m_PortalButton = null!;
    [Widget] private UIToggle m_CastleGateButton = null!;
    [Widget] private UIToggle m_GuardButton = null!;
    [Widget] private UIButton m_CloseButton = null!;
    [Widget] private Label m_RegenTime = null!;
    private readonly List<SiegeWarEquipInfo> _objects = [];

    /// <summary>Requests the list again and again, as the fight goes on and the server doesn't announce the state of the guards.</summary>
    private readonly Pause _unasked = new(AsksEvery);
    /// <summary>
    /// The time from which ShowRest works out the wait, together with Siege_Regen_Cooltime.
    /// </summary>
    private long _last;
    /// <summary>
    /// The seconds left as ShowRest last found them, or -1 before its first run. OnFrame counts
    /// down only while this is above 0.
    /// </summary>
    private long _rest = -1;

    public void Open(List<SiegeWarEquipInfo> objects, long last)
    {
        ACTIVE = true;
        // Refills the panel's own list, so that later additions to the caller's list don't reach
        // the rows.
        _objects.Clear();
        _objects.AddRange(objects);
        _last = last;
        Show();
    }

    protected override void OnCreate()
    {
        m_CloseButton.Clicked.Add(Node.GetAbove<CUISiegeWarSituationManage>()!.Close);
        foreach (UIToggle tab in (UIToggle[])[m_PortalButton, m_CastleGateButton, m_GuardButton])
        {
            tab.Changed.Add(on =>
            {
                // Changed is also raised for a tab that goes off, which would rebuild the rows
                // needlessly.
                if (on)
                {
                    Show();
                }
            });
        }
        this.Hear(CNetHandler.s_Instance.SiegeRepaired, OnRepaired);
        this.Hear(CNetHandler.s_Instance.SiegeRepairsAgain, news =>
        {
            // Open makes the panel visible, so news that arrives while it is hidden must not get
            // there.
            if (ACTIVE)
            {
                Open(news.Objects, news.Until);
            }
        });
    }

    protected override void OnFrame()
    {
        if (!_unasked.Runs)
        {
            // Restarts the pause before asking, so that one request goes out per pause and not one
            // per frame.
            _unasked.Begin();
            CNetHandler.s_Instance.cs_guild_siegewarfare_obj_regen_list_req(again: true);
        }
        if (GameTimer.NextSecond() && _rest > 0)
        {
            ShowRest();
            // The rows were built with the wait as a fixed flag, so they have to be rebuilt once
            // it ends. Until then, refreshing the text is enough.
            if (_rest == 0)
            {
                Show();
            }
        }
    }

    private void OnRepaired(CNetHandler.SiegeRepair repair)
    {
        // Set before the search, as the wait applies to all objects, even if the repaired one
        // isn't in this list.
        _last = repair.Last;
        // The repaired entry gets full health, and nRegenCount becomes the number of repairs left:
        // a limit of 3 and a count of 1 leave 2.
        if (_objects.Find(thing => thing.nBatchIndex == repair.Place) is { } mended)
        {
            (mended.nHp, mended.nRegenCount) = (mended.nMaxHp, MendKind.Of(mended).Most - repair.Count);
        }
        Show();
    }

    private void ShowRest()
    {
        // Never goes below 0, so OnFrame can test for exactly 0. A rest of 125 is shown as 02:05.
        _rest = Math.Max(0, GameTimer.GetServerRemainTime(_last, (long)CGameTable.GuildWar.Siege_Regen_Cooltime));
        m_RegenTime.Text = _rest == 0
            ? ""
            : CLocalization.Format("msg_siegewar_regen_common_time", $"{_rest / 60 % 60:d2}:{_rest % 60:d2}");
    }

    private void Show()
    {
        // Has to run before the rows are made, because they take _rest.
        ShowRest();
        // Guards are the fallback when neither of the other two tabs is on.
        MendKind.ESort tab = m_PortalButton.On ? MendKind.ESort.Portal : m_CastleGateButton.On ? MendKind.ESort.Gate : MendKind.ESort.Guard;
        m_scrollView.ReleaseAllObject();
        // Entries that MendKind doesn't know have the sort None and so appear in no tab.
        foreach (SiegeWarEquipInfo thing in _objects.Where(thing => MendKind.Of(thing).Sort == tab))
        {
            m_scrollView.AddObject<CastleObjectRow>().Show(MendKind.Of(thing), thing, _rest > 0);
        }
    }
}

/// <summary>A kind of object that can be repaired: its name and pictures, how often it can be repaired, and the price.</summary>
internal readonly record struct MendKind(MendKind.ESort Sort, string Name,
    string Standing, string Broken, int Most, EPropertType Coin, int Price)
{
    /// <summary>
    /// None has to stay the value 0, because Of returns default for things that can't be repaired.
    /// </summary>
    public enum ESort
    {
        None, Portal, Gate, Guard,
    }

    /// <summary>
    /// nBatchIndex serves two purposes: for a guard it is part of the key of its name, for other
    /// things it finds the placed object and, through that, the row in the table.
    /// </summary>
    public static MendKind Of(SiegeWarEquipInfo thing)
    {
        CGameTable.CGuildWar rules = CGameTable.GuildWar;
        if (thing.nObjectType == (int)EObjectBaseType.OT_ACTOR_NPC_ACTION)
        {
            return new MendKind(ESort.Guard, CLocalization.GetValue($"SiegeWar_{thing.nBatchIndex}"),
                "UI_DomainWar_Icon_Cost_Blue", "UI_DomainWar_Icon_Cost_OFF", rules.Siege_NPC_Regen_Cnt,
                (EPropertType)rules.Siege_NPC_Regen_MoneyType, rules.Siege_NPC_Regen_Money_Value);
        }
        // An object that isn't on the map gives index 0. If the table has no such row, the result
        // is default.
        uint index = CMapManager.s_Instance.FinObject((uint)thing.nBatchIndex)?.m_objectProperties.m_nDBIndex ?? 0;
        if (!CGameTable.ObjectDataDestroy.TryGet(index, out var row))
        {
            return default;
        }
        string standing = CUISiegeWarBoardGridItem.SpriteOf(row, stands: true);
        string broken = CUISiegeWarBoardGridItem.SpriteOf(row, stands: false);
        // Of the two kinds of gate, only the defenders' gate can be repaired. The common gate
        // falls through to default.
        return row.DestroySubType switch
        {
            ETDestroySubType.E_SIEGEWAR_ONLY_DEFENSE_TEAM_PORTAL or ETDestroySubType.E_SIEGEWAR_NORMAL_MAP_PORTAL_A
                or ETDestroySubType.E_SIEGEWAR_NORMAL_MAP_PORTAL_B =>
                new MendKind(ESort.Portal, row.Name, standing, broken, rules.Siege_Portal_Regen_Cnt,
                    (EPropertType)rules.Siege_Portal_Regen_Money_Type, rules.Siege_Portal_Regen_Money_Value),
            ETDestroySubType.E_SIEGEWAR_WEIR_DEFENSE_CASTLE_GATE =>
                new MendKind(ESort.Gate, row.Name, standing, broken, rules.Siege_Door_Regen_Cnt,
                    (EPropertType)rules.Siege_Door_Regen_Money_Type, rules.Siege_Door_Regen_Money_Value),
            _ => default,
        };
    }
}
