/*
 * Draws the islets as slots on a map and keeps them current while the page is open. Ask requests
 * the situation on opening, after each pause of 60 seconds and when the war's state changes; the
 * answer replaces _maps, and OnDraw hands one entry to each slot. A slot picks its text and team
 * rows by the state: live scores come from the shared war data, the final result from the message.
 * A tap leads through the window to the ranking of that islet.
 */
using R3;
using static Tiv.CNetData;
using static Tiv.EOccupyWarState;

namespace Tiv;

/// <summary>A map of the islets with the state of each.</summary>
internal sealed class CUIOccupyViewSituation : CUIOccupyView
{
    [Widget] private TexturePicture m_imgBg = null!;
    [Widget] private List<CUIOccupyDomainMapSlot> m_MapSlot = [];

    private const float RefreshTime = 60;

    /// <summary>
    /// Restarted by each request, whatever caused it, so the next automatic one comes a full 60
    /// seconds after the latest.
    /// </summary>
    private readonly Pause _asks = new(RefreshTime);
    private List<stOccupyWarData> _maps = [];

    public override void Open()
    {
        base.Open();
        // Drops the previous answer, so the slots stay hidden until a new one arrives.
        _maps = [];
        Ask();
    }

    protected override void OnFrame()
    {
        if (!_asks.Runs)
        {
            Ask();
        }
    }

    protected override void OnDraw()
    {
        for (int place = 0; place < m_MapSlot.Count; place++)
        {
            // Slots without an islet are hidden; islets beyond the number of slots aren't drawn.
            m_MapSlot[place].ACTIVE = place < _maps.Count;
            if (place < _maps.Count)
            {
                m_MapSlot[place].SetData(_maps[place]);
            }
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_imgBg.Texture = Scenes.Assets?.Get<Texture>("UITexture/OccupyMap/CrossWorldMap_full");
        this.Hear(Net.OccupyWarSituation, maps => _maps = [.. maps]);
        // A hidden page needs no request here, since Open sends one anyway.
        War.m_eState.DistinctUntilChanged().Skip(1).Where(_ => IsVisible).Subscribe(_ => Ask()).EndWith(this);
    }

    private void Ask()
    {
        // The pause must begin with the request and not with the answer; otherwise OnFrame would
        // send another request in each frame until then.
        _asks.Begin();
        Net.cs_occupy_war_situation_info_req();
    }
}

/// <summary>An islet on the map: its state, and the scores of the leading worlds. A tap opens its ranking.</summary>
internal sealed class CUIOccupyDomainMapSlot : CUIBase
{
    private static readonly Color s_fought = new(0, 215 / 255f, 1);
    private static readonly Color s_won = new(222 / 255f, 1, 0);
    private static readonly Color s_lost = new(1, 15 / 255f, 15 / 255f);

    [Widget] private UIButton m_btnMapSlot = null!;
    [Widget] private Node m_Group_Boss = null!;
    [Widget] private Node m_Object_BossEffect = null!;
    [Widget] private Node m_Object_BossClear = null!;
    [Widget] private Label m_Text_Name = null!;
    [Widget] private Label m_Text_State = null!;
    [Widget] private List<CUIOccupyDomainTeamSlot> m_TeamSlot = [];
    /// <summary>
    /// Set by SetData and read by the tap handler, which is registered only once.
    /// </summary>
    private uint m_MapIndex;

    public void SetData(stOccupyWarData map)
    {
        EOccupyWarState state = CNetData.s_Instance.OccupyWar.m_eState.Value;
        m_MapIndex = (uint)map.m_nMapIndex;
        m_Text_Name.Text = CGameTable.MapData.GetValue(m_MapIndex).Name;
        m_Group_Boss.ActiveSelf = state == STATE_WAR_STARTED;
        // A world number below 1 means that no world has killed the boss yet.
        m_Object_BossEffect.ActiveSelf = map.m_nBossKilledWorldID < 1;
        m_Object_BossClear.ActiveSelf = map.m_nBossKilledWorldID >= 1;
        // Clears what an earlier state has left: before the fights no team row is shown, and
        // during them only as many as there are worlds.
        m_TeamSlot.ForEach(static slot => slot.ACTIVE = false);
        switch (state)
        {
            case STATE_WAR_REQUEST: Tell("Text_OccupyWar_Situation_Domain_Apply", Color.White); break;
            case STATE_WAR_READY: Tell("Text_OccupyWar_Situation_Domain_Waiting", Color.White); break;
            case STATE_WAR_STARTED:
                Tell("Text_OccupyWar_Situation_Domain_Ing", s_fought);
                // not the scores in this message: those of the player's own islet are sent more often
                IEnumerable<(int Team, stOccupyTeam Side)> ranked =
                    OccupyWarHelper.BestFirst(CNetData.s_Instance.OccupyWar.WorldRanks(m_MapIndex));
                foreach ((CUIOccupyDomainTeamSlot slot, (int team, stOccupyTeam side)) in m_TeamSlot.Zip(ranked))
                {
                    slot.SetData_Ing(team, side);
                }
                break;
            case STATE_WAR_END: TellEnd(map); break;
        }
    }

    protected override void OnCreate() => m_btnMapSlot.Clicked.Add(() => Node.GetAbove<CUIOccupyWindow>()!.OpenRanking(m_MapIndex));

    private void TellEnd(stOccupyWarData map)
    {
        // Tested first, because an islet without any world, or with an empty array, has neither
        // won nor lost.
        if (map.m_OccupyTeam.All(static side => side.m_nWorldID < 1))
        {
            Tell("Text_OccupyWar_Situation_Domain_Not_Occupy", Color.White);
        }
        else if (OccupyWarHelper.IsMyWorld(map.m_nWinWorldID))
        {
            Tell("Text_OccupyWar_Situation_Domain_Win", s_won);
        }
        else
        {
            Tell("Text_OccupyWar_Situation_Domain_Lose", s_lost);
        }
        (int rank, long score) = OccupyWarHelper.Place(map.m_OccupyTeam, CNetHandler.s_Instance.m_nWorldIndex);
        // After the war the first two team slots serve as lines for the own rank and score, so the
        // layout must have at least two.
        m_TeamSlot[0].SetData_End("Text_Islets_OurRank",
            CLocalization.Format("Text_OccupyWar_Situation_Domain_Score", rank < 1 ? "-" : rank));
        m_TeamSlot[1].SetData_End("Text_Islets_OurScore", score < 0 ? "-" : StringHelper.GroupSeparator(score));
    }

    private void Tell(string key, Color colour) => (m_Text_State.Text, m_Text_State.Color) = (CLocalization.GetValue(key), colour);
}

/// <summary>The score of a world; after the war, the rank or the score of the player's own world.</summary>
internal sealed class CUIOccupyDomainTeamSlot : CUIBase
{
    private static readonly Color s_other = new(0.5f, 0.5f, 0.5f);

    [Widget] private Node m_Group_Ing = null!;
    [Widget] private Node m_Group_Result = null!;
    [Widget] private Picture m_Image_Team_Ing = null!;
    [Widget] private Label m_Text_Score_Ing = null!;
    [Widget] private Node m_Group_MyTeam = null!;
    [Widget] private Label m_Text_Rank_Result = null!;
    [Widget] private Label m_Text_Score_Result = null!;

    /// <summary>
    /// The team is the world's place in the unsorted list and selects only the icon; the order of
    /// the slots shows the rank.
    /// </summary>
    public void SetData_Ing(int team, stOccupyTeam side)
    {
        Show(fought: true);
        bool mine = OccupyWarHelper.IsMyWorld(side.m_nWorldID);
        m_Group_MyTeam.ActiveSelf = mine;
        m_Image_Team_Ing.Sprite = OccupyWarHelper.GetOccupyTeamSprite(team);
        m_Text_Score_Ing.Text = StringHelper.GroupSeparator(side.m_lScore);
        m_Text_Score_Ing.Color = mine ? Color.White : s_other;
    }

    public void SetData_End(string what, string value)
    {
        Show(fought: false);
        (m_Text_Rank_Result.Text, m_Text_Score_Result.Text) = (CLocalization.GetValue(what), value);
    }

    /// <summary>
    /// Also activates the slot, which SetData has hidden before, and makes sure that just one of
    /// the two groups is seen.
    /// </summary>
    private void Show(bool fought) => (ACTIVE, m_Group_Ing.ActiveSelf, m_Group_Result.ActiveSelf) = (true, fought, !fought);
}
