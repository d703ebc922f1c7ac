using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>The lines of one channel, the newest at the end. Only one new line is added in each frame, so that a busy chat doesn't slow down the game.</summary>
internal sealed class CUIChattingView : CUIBase
{
    private const float SameHeight = 3;

    /// <summary>The list follows new lines if the player has scrolled back by less than this many lines.</summary>
    private const float NearEnd = 5;

    [Widget] private CUIScrollViewBaseUint m_scrollViewGrid = null!;
    [Widget] private UIButton m_btnChattingViewArea = null!;
    [Widget] private Node m_Nobody = null!;
    private readonly Queue<CNetData.CChatMessage> m_ListChatBuffer = [];
    private readonly OrderedDictionary<uint, CNetData.CChatMessage> m_DicChatData = [];
    private CNetData.CChatMessage? m_ChatData;

    /// <summary>Raised when the player selects a line; null if they tap beside all lines.</summary>
    public Signal<CNetData.CChatMessage?> Selected { get; } = new();

    /// <summary>Number of the shown channel; -1 before the first one.</summary>
    public int SelectChatType { get; private set; } = -1;

    /// <summary>The last line that was added while the list was open. It fades in.</summary>
    public CNetData.CChatMessage? Newest { get; private set; }

    private int Most => SelectChatType == (int)CT_WORLD
        ? CGameTable.GameConfig.All_ChattingMsgUIMax
        : CGameTable.GameConfig.ChattingMsgUIMax;

    public void Open(int channel)
    {
        SelectChatType = -1;
        SetChattingList(channel);
    }

    public void SetChattingList(int channel)
    {
        if (channel == SelectChatType)
        {
            return;
        }
        ResetSelectChatSlot();
        SelectChatType = channel;
        Newest = null;
        m_ListChatBuffer.Clear();
        m_DicChatData.Clear();
        foreach (CNetData.CChatMessage line in CNetData.s_Instance.ChatOf((CUIChatting.EChatType)channel))
        {
            m_DicChatData.Add((uint)m_DicChatData.Count, line);
        }
        m_scrollViewGrid.SetDicItems(m_DicChatData, reset: true);
        m_Nobody.ActiveSelf = m_DicChatData.Count == 0;
        ToEnd();
    }

    public void AddChatBuffer(CNetData.CChatMessage line) => m_ListChatBuffer.Enqueue(line);

    /// <summary>Adds a line that is only shown here and isn't saved.</summary>
    public void UpdateSysChat(string text) =>
        AddChatBuffer(new CNetData.CChatMessage { m_eChatType = CT_SYSTEM_DEFAULT, m_strFilterMsg = RichText.Quote(text) });

    /// <summary>Shows all lines anew after a change of the font size.</summary>
    public void ResetSlotSize()
    {
        CNetData.s_Instance.ResetFontSize();
        Open(SelectChatType);
    }

    /// <summary>Called when a row has been laid out and its real height is known. Corrects the list if the guessed height was wrong.</summary>
    public void RefreshChatData(CUIChattingSlot row, CNetData.CChatMessage line, float measured)
    {
        line.m_nlNew = false;
        if (MathF.Abs(line.m_fSlotSize - measured) > SameHeight)
        {
            bool end = IsAtEnd();
            line.m_fSlotSize = measured;
            m_scrollViewGrid.ChangeRowSize(row.Node, measured);
            if (end)
            {
                ToEnd();
            }
        }
    }

    public void SetSelectChatSlot(CNetData.CChatMessage line)
    {
        if (!ReferenceEquals(m_ChatData, line))
        {
            ResetSelectChatSlot();
            m_ChatData = line;
            line.m_blSelect = true;
            m_scrollViewGrid.Rebind();
            Selected.Raise(line);
        }
    }

    public void SlectSlotFxOff()
    {
        ResetSelectChatSlot();
        m_scrollViewGrid.Rebind();
    }

    protected override void OnCreate()
    {
        m_scrollViewGrid._bChangeSize = true;
        m_scrollViewGrid.Settings.freezeItemEndEdgeWhenResizing = true;
        m_scrollViewGrid.OnGetItemByKey = key => m_DicChatData.GetValueOrDefault(key);
        m_scrollViewGrid.OnGetItemHeightByKey = key => m_DicChatData.TryGetValue(key, out CNetData.CChatMessage? line) ? HeightOf(line) : 0;
        m_btnChattingViewArea.Clicked.Add(() => Selected.Raise(null));
        this.Hear(App.ResolutionChanged, _ =>
        {
            if (IsAtEnd())
            {
                CallAfter(0, ToEnd); // after the layout for the new window size
            }
        });
    }

    protected override void OnFrame()
    {
        if (m_ListChatBuffer.TryDequeue(out CNetData.CChatMessage? line) && !line.IsToldAgain && Takes(line, SelectChatType))
        {
            AddChat(line);
        }
    }

    internal static bool Takes(CNetData.CChatMessage line, int channel) => (CUIChatting.EChatType)channel switch
    {
        CT_DEFAULT => line.m_eChatType == CT_DEFAULT || ChattingHelper.IsSystemFilter(line.m_eChatType),
        CT_WORLD => ChattingHelper.IsChattingFilter(line.m_eChatType, line.m_blChattingFilterSkip)
            || (ChattingHelper.IsSystemFilter(line.m_eChatType) && COption.ChatFilterDefault),
        _ => (int)line.m_eChatType == channel || line.m_eChatType == CT_ALLFILTERSKIP,
    };

    /// <summary>Height of a row. It is guessed from the length of the text until the row has been laid out.</summary>
    private static float HeightOf(CNetData.CChatMessage line)
    {
        if (line.m_fSlotSize == 0)
        {
            (line.m_fSlotSize, line.m_nlNew) = (CUIChattingSlot.GuessHeight(line), true);
        }
        return line.m_fSlotSize;
    }

    private void AddChat(CNetData.CChatMessage line)
    {
        bool follows = line.m_nTalkerUID == CNetData.s_Instance.MyPlayerID || IsAtEnd(); // others are reading older lines
        uint key = m_DicChatData.Count == 0 ? 1 : m_DicChatData.GetAt(m_DicChatData.Count - 1).Key + 1;
        foreach (uint gone in m_DicChatData
            .Where((shown, at) => shown.Value.IsToldAgain || at < m_DicChatData.Count - Most)
            .Select(static shown => shown.Key)
            .ToArray())
        {
            m_scrollViewGrid.RemoveDicItemKey(gone);
            m_DicChatData.Remove(gone);
        }
        m_DicChatData.Add(key, line);
        Newest = line;
        m_Nobody.ActiveSelf = false;
        m_scrollViewGrid.AddDicItemKey(key);
        if (follows)
        {
            ToEnd();
        }
    }

    private bool IsAtEnd() =>
        m_scrollViewGrid.ContentLength <= m_scrollViewGrid.ViewLength
        || m_scrollViewGrid.Place.Y < NearEnd / Math.Max(1, m_DicChatData.Count);

    private void ToEnd() => m_scrollViewGrid.Place = default;

    private void ResetSelectChatSlot()
    {
        if (m_ChatData != null)
        {
            m_ChatData.m_blSelect = false;
            m_ChatData = null;
        }
    }
}
