using System.Globalization;

namespace Tiv;

/// <summary>The prizes that the guilds have won in the last war.</summary>
internal abstract class CUILeagueRewardView : CUIGroupView
{
    [Widget] protected CUIListView m_scReward = null!;
    [Widget] private Node m_Group_List = null!;
    [Widget] private Node m_Obj_None = null!;
    [Widget] private Node m_Given = null!;
    [Widget] private Label m_Text_Date = null!;

    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData Data => CNetData.s_Instance;

    /// <param name="date">A date as yyyymmdd; 0 for none.</param>
    public static string DateOf(int date)
    {
        bool isDate = DateTime.TryParseExact(date.ToString(CultureInfo.InvariantCulture), "yyyyMMdd",
            CultureInfo.InvariantCulture, DateTimeStyles.None, out DateTime day);
        return isDate ? StringHelper.DateFormatForLobby(day) : "-";
    }

    public override void Open()
    {
        base.Open();
        Told = null;
    }

    /// <summary>The server's answer; null until it has come.</summary>
    protected (long Cash, int Date)? Told { get; set; }

    protected abstract void ShowRewards((long Cash, int Date) all);

    /// <summary>Requests the prizes after each change of the war's state: they are given out when the war ends, even while this page is open.</summary>
    protected void AskAfter<T>(R3.Observable<T> state, Action ask) => R3.ObservableSubscribeExtensions.Subscribe(state, _ =>
    {
        if (IsVisible)
        {
            ask();
        }
    }).EndWith(this);

    protected override void OnDraw()
    {
        if (Told is { } all)
        {
            ShowRewards(all);
        }
        else
        {
            Show(0, any: false);
        }
    }

    protected void Show(int date, bool any)
    {
        m_scReward.ReleaseAllObject();
        m_Text_Date.Text = CLocalization.Pair("Monarch_UI_RewardDate", DateOf(date));
        m_Given.ActiveSelf = any;
        m_Group_List.ActiveSelf = any;
        m_Obj_None.ActiveSelf = !any;
    }
}

/// <summary>A guild and its prizes.</summary>
internal sealed class LeagueRewardSlot : LeagueGuild
{
    [Widget] private Label m_Text_Round = null!;
    [Widget] private Node m_objMyLine = null!;
    [Widget] private CUIListView m_Rewards = null!;

    public void SetData(string place, int mark, string guild, int world, bool mine, IEnumerable<CGameTable.SDungeonReward_DataItem> rewards)
    {
        SetData(mark, guild, world);
        m_Text_Round.Text = place;
        m_objMyLine.ActiveSelf = mine;
        m_Rewards.ReleaseAllObject();
        foreach (CGameTable.SDungeonReward_DataItem reward in rewards)
        {
            m_Rewards.AddObject<RewardSlot>().Show(reward);
        }
    }
}
