namespace Tiv;

/// <summary>Somebody speaks, a page at a time. What they wanted goes on once they have finished.</summary>
[Window(UI_UID.QuestDialogue, "UI/QuestDialogue", Layer.Popup, FillsScreen = true)]
internal sealed class CUIQuestDialogue : CUIWindow
{
    /// <summary>Seconds a page stays when quests run by themselves.</summary>
    private const float SKIP_TIME = 2;

    /// <summary>In seconds: a tap or a key that was meant for what stood there before turns no page.</summary>
    public const double Settles = 0.8;
    private double _begun;

    [Widget] private Picture m_NpcImage = null!;
    [Widget] private Label m_NpcNameText = null!;
    [Widget] private Label m_TalkText = null!;
    [Widget] private Node m_NextButton = null!;
    [Widget] private UIButton m_SkipButton = null!;
    [Widget] private UIButton _page = null!;
    private uint m_nQuestIndex;
    private EQuestState _state;
    private string[] m_aTalk = [];
    private int m_nCurpage;

    public CUIQuestDialogue() => m_blCloseDestroy = false;

    public override Held Holds => Held.Talk;

    /// <summary>Hints are spoken by nobody.</summary>
    public bool HasSpeaker => m_NpcNameText.Node.ActiveSelf;

    public void SetTalk(CGameTable.SQuestTalkData talk)
    {
        if (!CGameTable.QuestData.IsKey(talk.QuestIndex))
        {
            return;
        }
        if (talk.Voice_Link.Length > 0)
        {
            CResManager.s_Instance.AddSoundFX(talk.Voice_Link, 1, null, isAdjustVolumeFromMyPlayer: false);
        }
        m_SkipButton.Node.ActiveSelf = !CGameTable.QuestData.GetValue(talk.QuestIndex).GetGuideType();
        (m_nQuestIndex, _state) = (talk.QuestIndex, (EQuestState)talk.State);
        CGameTable.SNpcData speaker = CGameTable.NpcData.TryGet(talk.NpcId, out var row) ? row : default;
        SetTalk(speaker.Name ?? "", speaker.Res_Img_Patch ?? "", talk.Script);
    }

    public void OnNextButton()
    {
        if (Clock.RealNow - _begun >= Settles)
        {
            NextPage();
        }
    }

    /// <summary>Whoever falls or is taken elsewhere hasn't heard it: nothing follows, and the next time it begins anew.</summary>
    public override void Close() => End(EQuestState.QS_NONE);

    public override bool Escape()
    {
        if (IsVisible)
        {
            Finish();
            return true;
        }
        return false;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_SkipButton.Clicked.Add(Finish);
    }

    protected override void OnFrame()
    {
        if (IsVisible && (Input.Pressed(Key.Enter) || Input.Pressed(Key.Space)) && CUIManager.s_Instance.AnswersKeys)
        {
            _page.Tap();
        }
    }

    /// <summary>What is done already needs no hint.</summary>
    protected override void OnDraw()
    {
        if (m_nQuestIndex != 0 && CQuestManager.s_Instance.FindQuestData(m_nQuestIndex) is { } quest && quest.m_nQuestIndex == m_nQuestIndex && quest.m_eQuestState > _state)
        {
            Close();
        }
    }

    private void Finish() => End(_state);

    private void End(EQuestState said)
    {
        base.Close();
        CancelCalls(NextPage);
        (uint quest, m_nQuestIndex) = (m_nQuestIndex, 0);
        (m_aTalk, m_nCurpage) = ([], 0);
        if (quest != 0)
        {
            CQuestManager.s_Instance.EndTalk(quest, said);
        }
    }

    private void SetTalk(string name, string picture, string[] pages)
    {
        m_NpcNameText.Text = name;
        m_NpcNameText.Node.ActiveSelf = name.Length > 0;
        m_NpcImage.Sprite = CSpriteAtlas.GetNpcSprite(picture);
        m_NpcImage.Node.Parent!.ActiveSelf = m_NpcImage.Sprite != null; // without a speaker the text takes the room
        (m_aTalk, _begun) = (pages, Clock.RealNow);
        SetPage(0);
    }

    private void SetPage(int page)
    {
        if (page < m_aTalk.Length)
        {
            m_nCurpage = page;
            m_TalkText.Text = m_aTalk[page];
            if (CQuestManager.s_Instance.ProcessAuto)
            {
                CallAfter(SKIP_TIME, NextPage);
            }
        }
        m_NextButton.ActiveSelf = page + 1 < m_aTalk.Length;
    }

    private void NextPage()
    {
        CancelCalls(NextPage);
        if (m_nCurpage + 1 < m_aTalk.Length)
        {
            SetPage(m_nCurpage + 1);
        }
        else
        {
            Finish();
        }
    }
}
