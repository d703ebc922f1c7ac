namespace Tiv;

/// <summary>Shows what a character says, page by page. The quest continues after the last page.</summary>
[Window(UI_UID.QuestDialogue, "UI/QuestDialogue", Layer.Full, ShowsWorld = true)]
internal sealed class CUIQuestDialogue : CUIWindow
{
    /// <summary>Seconds until the next page when quests run automatically.</summary>
    private const float SKIP_TIME = 2;

    /// <summary>Seconds in which a new page ignores taps and keys, since they were meant for what was there before.</summary>
    public const float Settles = 0.8f;
    private readonly Pause _settles = new(Settles);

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

    /// <summary>The person who speaks and has no recorded voice; 0 if there is none.</summary>
    private uint _murmurs;

    public CUIQuestDialogue() => m_blCloseDestroy = false;

    public override Busy Holds => Busy.Talk;

    /// <summary>Whether a character speaks. Hints have no speaker.</summary>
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
        _murmurs = talk.Voice_Link.Length == 0 && speaker.Name is { Length: > 0 } ? talk.NpcId : 0;
        SetTalk(speaker.Name ?? "", speaker.Res_Img_Patch ?? "", talk.Script);
    }

    public void OnNextButton()
    {
        if (!_settles.Runs)
        {
            NextPage();
        }
    }

    /// <summary>Closes an unfinished talk, for example because the character has fallen. The quest doesn't continue, and the talk begins anew the next time.</summary>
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

    /// <summary>Closes a hint whose task has been done meanwhile.</summary>
    protected override void OnDraw()
    {
        if (m_nQuestIndex != 0
            && CQuestManager.s_Instance.FindQuestData(m_nQuestIndex) is { } quest
            && quest.m_nQuestIndex == m_nQuestIndex
            && quest.m_eQuestState > _state)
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
        m_NpcImage.Node.Parent!.ActiveSelf = m_NpcImage.Sprite != null; // without a portrait, the text uses its room
        m_aTalk = pages;
        _settles.Begin();
        SetPage(0);
    }

    private void SetPage(int page)
    {
        if (page < m_aTalk.Length)
        {
            m_nCurpage = page;
            m_TalkText.Text = m_aTalk[page];
            if (_murmurs != 0)
            {
                Murmur.Say(_murmurs, null);
            }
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
