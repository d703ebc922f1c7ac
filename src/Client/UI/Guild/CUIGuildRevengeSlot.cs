/*
 * Shows a guild's requests for revenge: a row for an open request, whose button travels to the
 * killer's map, and a popup with a row for each past request. The code that owns an open row fills
 * it through SetSlot, which also keeps the log key that the button sends to the server. The
 * history popup sends no request itself: on opening it rebuilds its rows from the records already
 * held in the shared guild data.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>A member was defeated by another player and asks the guild for revenge.</summary>
internal sealed class CUIGuildRevengeSlot : CUIBase
{
    private const float MoveRests = 3;

    [Widget] private Picture m_imgKillerClass = null!;
    [Widget] private Label m_txtKillerName = null!;
    [Widget] private Picture m_imgKillerGuildMark = null!;
    [Widget] private Label m_txtKillerGuildName = null!;
    [Widget] private Picture m_imgRequestorClass = null!;
    [Widget] private Label m_txtRequestorName = null!;
    [Widget] private Label m_txtExpireTime = null!;
    [Widget] private UIButton m_btnRevengeMove = null!;
    /// <summary>
    /// Identifies the request to the server. The click handler is added once in OnCreate and reads
    /// this field at each press, so SetSlot can give the row another request.
    /// </summary>
    private long _key;

    public void SetSlot(CGuildRevengeNow revenge)
    {
        _key = revenge.lLogKey;
        m_imgKillerClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)revenge.byKillerJobClass);
        m_txtKillerName.Text = revenge.chKillerName;
        // A mark of 0 means that there is no guild mark, so the picture is hidden. The sprite is
        // still assigned, which doesn't show.
        m_imgKillerGuildMark.Node.ActiveSelf = revenge.nKillerGuildMark != 0;
        m_imgKillerGuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite(revenge.nKillerGuildMark);
        m_txtKillerGuildName.Text = revenge.chKillerGuildName;
        m_imgRequestorClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)revenge.byRequestorJobClass);
        m_txtRequestorName.Text = revenge.chRequestorName;
        m_txtExpireTime.Text = CLocalization.Format("Text_AnswerUntil", StringHelper.DayAndTime(revenge.tExpiredTime));
    }

    /// <summary>Travels to the map of the player to be defeated. Any automatic hunting ends first.</summary>
    protected override void OnCreate() => m_btnRevengeMove.Clicked.Add(() =>
    {
        if (!CGameUtility.IsPosibleWarp(false))
        {
            return;
        }
        // The key is copied at the press, so the request that is sent is the one the player
        // pressed, even if SetSlot changes _key before the callback runs.
        long key = _key;
        Leaving.Ask(to: 0, () =>
        {
            CActorMyPlayer.s_Instance.Rest();
            CNetHandler.s_Instance.cs_guild_revenge_pk_movemap_req(key);
            CGameUtility.Rest(m_btnRevengeMove, MoveRests);
        });
    });
}

/// <summary>Past requests for revenge, and who fulfilled them.</summary>
internal sealed class CUIGuildRevengeHistoryPopup : InnerPopup
{
    [Widget] private CUIListView m_trContent = null!;
    [Widget] private Label m_txtEmpty = null!;

    public override void Open()
    {
        base.Open();
        // Without the release, each opening would add the whole history below the rows of the last
        // one.
        m_trContent.ReleaseAllObject();
        List<CGuildRevengeHistory> over = Data.GuildRevengeData.listRevengeHistory;
        over.ForEach(revenge => m_trContent.AddObject<CUIGuildRevengeHistorySlot>().SetSlot(revenge));
        m_txtEmpty.Node.ActiveSelf = over.Count == 0;
    }
}

internal sealed class CUIGuildRevengeHistorySlot : CUIBase
{
    [Widget] private Picture m_imgKillerClass = null!;
    [Widget] private Label m_txtKillerName = null!;
    [Widget] private Picture m_imgKillerGuildMark = null!;
    [Widget] private Label m_txtKillerGuildName = null!;
    [Widget] private Picture m_imgRequestorClass = null!;
    [Widget] private Label m_txtRequestorName = null!;
    [Widget] private Picture m_imgRevengerClass = null!;
    [Widget] private Label m_txtRevengerName = null!;

    public void SetSlot(CGuildRevengeHistory revenge)
    {
        m_imgKillerClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)revenge.byKillerJobClass);
        m_txtKillerName.Text = revenge.chKillerName;
        m_imgKillerGuildMark.Node.ActiveSelf = revenge.nKillerGuildMark != 0;
        m_imgKillerGuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite(revenge.nKillerGuildMark);
        m_txtKillerGuildName.Text = revenge.chKillerGuildName;
        m_imgRequestorClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)revenge.byRequestorJobClass);
        m_txtRequestorName.Text = revenge.chRequestorName;
        // An empty name marks a request that nobody fulfilled. The class picture is then hidden
        // and the name label shows the time-out text. The name must not be null here, because its
        // length is read.
        bool avenged = revenge.chRevengerName.Length > 0;
        m_imgRevengerClass.Node.ActiveSelf = avenged;
        m_imgRevengerClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)revenge.byRevengerJobClass);
        m_txtRevengerName.Text = avenged ? revenge.chRevengerName : GetValue("Text_TimeOut");
    }
}
