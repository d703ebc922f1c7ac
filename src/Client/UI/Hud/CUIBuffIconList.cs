/*
 * Keeps two lines of buff icons in step with CTimeContentManager. UIInitial listens for buffs that
 * start and end and then adds those already running; AddBuff and EndBuff change a line and let
 * Arrange sort it, limit it and update the counts. The icons refresh their own remaining time, and
 * BuffOrder supplies the keys for sorting.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Icons of the character's buffs: helpful ones in one line, harmful ones in another.</summary>
internal sealed class CUIBuffIconList : CUIWindow
{
    [Widget] private CUIDictionaryView m_trBuff = null!;
    [Widget] private Label m_Text_Buff_Add = null!;
    [Widget] private CUIDictionaryView m_trDebuff = null!;
    [Widget] private Label Text_Debuff_Add = null!;
    [Widget] private UIButton m_Touch = null!;

    public CUIBuffIconList() => m_blUseEscape = m_blCloseDestroy = false;

    private static int MAX_BUFF_VIEW_COUNT => CGameTable.GameConfig.HUDBuffListViewCount;

    public void AddBuff(CTimeContentManager.Content content)
    {
        // Other timed contents come through the same signal, and a buff without a row in the table
        // can't be shown.
        if (content.ContentType != CTimeContentManager.EAContentType.CT_BUFF || !CGameTable.BuffData.TryGet(content.Index, out var row))
        {
            return;
        }
        if (row.Display_Icon)
        {
            CUIDictionaryView line = row.Buff_Type == EBuffType.BT_BUFF ? m_trBuff : m_trDebuff;
            line.AddObject(content.Index).Get<CUIBuffIcon>()!.SetBuffIcon(content);
            Arrange(line);
        }
    }

    public void EndBuff(CTimeContentManager.Content content)
    {
        if (content.ContentType == CTimeContentManager.EAContentType.CT_BUFF
            && (m_trBuff.ReleaseObject(content.Index) | m_trDebuff.ReleaseObject(content.Index)))
        {
            Arrange(m_trBuff);
            Arrange(m_trDebuff);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(true);
        m_Touch.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.BuffListPopup));
        this.Hear(CTimeContentManager.s_Instance.Started, AddBuff);
        this.Hear(CTimeContentManager.s_Instance.Ended, EndBuff);
        foreach (CTimeContentManager.Content running in CTimeContentManager.s_Instance.DicBuff.Values)
        {
            AddBuff(running);
        }
        // Needed when no icon was added above, since nothing else would have set the counts and
        // the touch button yet.
        WriteRest();
    }

    /// <summary>Sorts the icons of a line. If there are too many, only the number of the others is shown.</summary>
    private void Arrange(CUIDictionaryView line)
    {
        // Copied into an array first, so that moving nodes can't affect the sorting.
        CUIBuffIcon[] icons = [.. line.Dictionary.Values
            .Select(static node => node.Get<CUIBuffIcon>()!)
            .OrderBy(static icon => BuffOrder.IconKey(icon.Buff))];
        for (int place = 0; place < icons.Length; place++)
        {
            icons[place].Node.Index = place;
            // Icons beyond the limit stay in the line, merely switched off, so they can move up
            // when another buff ends.
            icons[place].ACTIVE = place < MAX_BUFF_VIEW_COUNT;
        }
        WriteRest();
    }

    private void WriteRest()
    {
        m_Touch.Node.ActiveSelf = m_trBuff.ListCount + m_trDebuff.ListCount > 0;
        m_Text_Buff_Add.Text = Rest(m_trBuff);
        Text_Debuff_Add.Text = Rest(m_trDebuff);
    }

    /// <summary>
    /// With a limit of 5 and 7 buffs in the line this gives "+2"; with 5 or fewer it is empty.
    /// </summary>
    private static string Rest(CUIDictionaryView line) =>
        line.ListCount > MAX_BUFF_VIEW_COUNT ? string.Create(CultureInfo.CurrentCulture, $"+{line.ListCount - MAX_BUFF_VIEW_COUNT}") : "";
}

/// <summary>The icon of one buff. Its last seconds are written below it.</summary>
internal sealed class CUIBuffIcon : CUIBase
{
    private const float LastSeconds = 15;

    [Widget] private Picture m_imgIcon = null!;
    [Widget] private Picture m_imgRemainTimeBlind = null!;
    [Widget] private Label m_txtRemainTime = null!;
    private CTimeContentManager.Content? m_buffData;

    public CTimeContentManager.Content? Buff => m_buffData;

    public void SetBuffIcon(CTimeContentManager.Content content)
    {
        m_buffData = content;
        var row = CGameTable.BuffData.GetValue(content.Index);
        m_imgIcon.Sprite = CSpriteAtlas.GetBuffSprite(row.Icon);
        Node.Get<HintArea>()!.Hint = $"{row.Name}\n{row.Buff_Disc}".TrimEnd();
        ShowTime();
    }

    protected override void OnFrame()
    {
        // The text shows whole seconds, so refreshing once a second is enough.
        if (GameTimer.NextSecond())
        {
            ShowTime();
        }
    }

    private void ShowTime()
    {
        if (m_buffData is not { } buff)
        {
            return;
        }
        // A total below one second marks a buff without an end, which gets neither shade nor
        // number. This also keeps the division below away from zero.
        bool ends = buff.TotleTime >= 1;
        // The shade grows as time passes: with 15 of 60 seconds left it covers 0.75 of the icon.
        m_imgRemainTimeBlind.Fill = ends ? Math.Clamp(1 - buff.RemainTime / buff.TotleTime, 0, 1) : 0;
        m_txtRemainTime.Text = ends && buff.RemainTime <= LastSeconds
            ? Math.Max(0, buff.RemainTime).ToString("n0", CultureInfo.CurrentCulture)
            : "";
    }
}

/// <summary>The order of buffs: those that end soonest come first, endless ones last. Among the icons, events of the server come before all others.</summary>
internal static class BuffOrder
{
    /// <summary>
    /// Tuples compare from left to right and false sorts before true, so a server event comes first
    /// even if it is endless. Next come buffs with an end, by time left, and the index settles ties
    /// to keep the order steady. An icon without a buff gets the smallest flags and zeros.
    /// </summary>
    public static (bool, bool, float, uint) IconKey(CTimeContentManager.Content? buff) =>
        buff == null
            ? default
            : (CGameTable.BuffData.GetValue(buff.Index).BuffCategoryType != EBuffCategoryType.BCT_SERVER_EVENT,
                SlotKey(buff).Endless, buff.RemainTime, buff.Index);

    /// <summary>
    /// Endless is judged by the table's longest time, not by the time left, so a buff about to run
    /// out isn't taken for an endless one.
    /// </summary>
    public static (bool Endless, float Left, uint Index) SlotKey(CTimeContentManager.Content buff) =>
        (CGameTable.BuffData.GetValue(buff.Index).Buff_Time_Max <= 0, buff.RemainTime, buff.Index);
}
