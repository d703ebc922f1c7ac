/*
 * Shows the players who wait to be let into the guild and sends the answers to the server. Open
 * asks for the applications, UpdateJoinStandbyList takes in the list, and OnDraw drops those that
 * have run out before it builds a slot for each player left. The slots pass their clicks up to
 * Answer, which checks whether the player may decide.
 */
namespace Tiv;

/// <summary>Players who have applied to the guild and still wait for an answer.</summary>
internal sealed class CUIGuildRequestPopup : InnerPopup
{
    private List<CNetData.CGuildWaitPlayer> _waiting = [];

    [Widget] private CUIDictionaryView m_UIDictionaryView = null!;
    [Widget] private Label m_txtEmpty = null!;

    /// <summary>
    /// Applications that have run out still count until the next OnDraw removes them.
    /// </summary>
    public int Count => _waiting.Count;

    public override void Open()
    {
        base.Open();
        Net.cs_guild_subscribe_by_guild_req();
    }

    public void Answer(CNetData.CGuildWaitPlayer player, bool accept)
    {
        // The siege only stands in the way of accepting; a refusal goes on to the check of the
        // guild position.
        if (accept && (Data.WorldSiegeWar.m_blSuccessBid || CMapManager.IsWorldSiegeWarMap))
        {
            CNotice.Refuse(CNetHandler.GetServerErrorLocalText(Protocol.ErrorCode.ERR_IN_WORLD_SIEGE_WAR));
        }
        else if (!Data.IsGuildPosition((EGuildUserPosition)Rules.User_Join))
        {
            CUITextHelper.NotGuildAuthorityMessageShow();
        }
        else
        {
            Net.cs_guild_subscribe_answer_req(player, accept);
        }
    }

    /// <summary>
    /// Keeps the caller's list itself, not a copy, so OnDraw removes expired applications from that
    /// same list.
    /// </summary>
    public void UpdateJoinStandbyList(List<CNetData.CGuildWaitPlayer> players) => _waiting = players;

    protected override void OnDraw()
    {
        long now = GameTimer.GetServerTime();
        // Comes before the loop, so the time left is at least 1 there. An application made at 1000
        // with a waiting time of 600 is gone at 1600; at 1599 it has 1 left.
        _waiting.RemoveAll(player => player.m_JoinTime + Rules.Join_Ready_Time <= now);
        m_UIDictionaryView.ReleaseAllObject();
        foreach (CNetData.CGuildWaitPlayer player in _waiting)
        {
            long left = player.m_JoinTime + Rules.Join_Ready_Time - now;
            m_UIDictionaryView.AddObject(player.m_nPlayerUID).Get<CUIGuildRequestSlot>()!.SetData(player, left);
        }
        m_txtEmpty.Node.ActiveSelf = _waiting.Count == 0;
    }
}

internal sealed class CUIGuildRequestSlot : CUIBase
{
    [Widget] private Label m_RemainTimeText = null!;
    [Widget] private Picture m_PlayerClassImg = null!;
    [Widget] private Label m_PlayerNameText = null!;
    [Widget] private Label m_PlayerGreetingText = null!;
    [Widget] private UIButton m_RefuseButton = null!;
    [Widget] private UIButton m_AcceptButton = null!;
    private CNetData.CGuildWaitPlayer _player = new();

    public void SetData(CNetData.CGuildWaitPlayer player, float fRemainTime)
    {
        _player = player;
        m_RemainTimeText.Text = StringHelper.TimeFormatString(fRemainTime);
        m_PlayerClassImg.Sprite = CGameUtility.GetClassSprite((EPlayerClass)player.m_JobClass);
        m_PlayerNameText.Text = player.m_PlayerName;
        m_PlayerGreetingText.Text = StringHelper.OneLine(player.m_Greeting);
    }

    protected override void OnCreate()
    {
        // Reads _player at the click, so the answer concerns the player whom SetData showed last.
        m_AcceptButton.Clicked.Add(() => Node.GetAbove<CUIGuildRequestPopup>()!.Answer(_player, accept: true));
        m_RefuseButton.Clicked.Add(() => Node.GetAbove<CUIGuildRequestPopup>()!.Answer(_player, accept: false));
    }
}
