using System.Globalization;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>A sliding puzzle to pass the time of a long download. It opens and closes with the download.</summary>
internal sealed class IntroMiniGame : CUIBase
{
    private const int CountDownSeconds = 3;
    private const string START_TEXT = "Start!!!";

    [Widget] private UIButton MiniGameButton = null!;
    [Widget] private Label BaseText = null!;
    [Widget] private Node BGObject = null!;
    [Widget] private Label TitleText = null!;
    [Widget] private Label NoticeText = null!;
    [Widget] private Label TimeText = null!;
    [Widget] private UIButton CloseButton = null!;
    [Widget] private CUIListView RTPuzzleArea = null!;
    [Widget] private UIButton GameStartButton = null!;
    [Widget] private Node StageObject = null!;
    [Widget] private List<UIButton> ArrStageButton = null!;
    [Widget] private Label CountDownText = null!;
    [Widget] private Node MiniGameResultPopupObject = null!;
    [Widget] private Label ClearText = null!;
    [Widget] private Label ResultTimeText = null!;
    [Widget] private UIButton ResultPopupCloseButton = null!;
    [Widget] private UIButton ReplayButton = null!;
    private SlidingPuzzle _puzzle = new((int)eStage.EASY);
    private eState _state;
    private float _time;
    private int _shown;

    /// <summary>The number of pieces on each side.</summary>
    public enum eStage
    {
        EASY = 3, NORMAL, HARD,
    }

    public enum eState
    {
        INTRO, START, MENU, COUNTDOWN, PLAY, RESULT,
    }

    public eState State
    {
        get => _state;
        private set
        {
            _state = value;
            _time = 0;
            _shown = -1;
            MiniGameButton.Node.ActiveSelf = BaseText.Node.ActiveSelf = value == eState.INTRO;
            BGObject.ActiveSelf = value != eState.INTRO;
            GameStartButton.Node.ActiveSelf = value == eState.START;
            StageObject.ActiveSelf = value == eState.MENU;
            CountDownText.Node.ActiveSelf = value == eState.COUNTDOWN;
            MiniGameResultPopupObject.ActiveSelf = value == eState.RESULT;
            if (value is not (eState.PLAY or eState.RESULT))
            {
                RTPuzzleArea.ReleaseAllObject();
                TimeText.Text = Written(0);
            }
        }
    }

    protected override void OnCreate()
    {
        Write(MiniGameButton, SYS_KEY_TYPE.Text_MiniGame_Btn);
        Write(GameStartButton, SYS_KEY_TYPE.Text_MiniGame_Start);
        Write(ResultPopupCloseButton, SYS_KEY_TYPE.Text_MiniGame_Close);
        Write(ReplayButton, SYS_KEY_TYPE.Text_MiniGame_Restart);
        BaseText.Text = GetSysValue(SYS_KEY_TYPE.Text_Minigame_Download_Guide);
        TitleText.Text = GetSysValue(SYS_KEY_TYPE.Text_MiniGame_Desc_01);
        NoticeText.Text = GetSysValue(SYS_KEY_TYPE.Text_MiniGame_Desc_02);
        ClearText.Text = GetSysValue(SYS_KEY_TYPE.Text_MiniGame_Clear);
        MiniGameButton.Clicked.Add(() => State = eState.START);
        GameStartButton.Clicked.Add(() => State = eState.MENU);
        CloseButton.Clicked.Add(() => State = eState.INTRO);
        ResultPopupCloseButton.Clicked.Add(() => State = eState.START);
        ReplayButton.Clicked.Add(() => Choose(_puzzle.Side));
        for (int level = 0; level < ArrStageButton.Count; level++)
        {
            int side = (int)eStage.EASY + level;
            Write(ArrStageButton[level], SYS_KEY_TYPE.Text_MiniGame_Easy + level);
            ArrStageButton[level].Clicked.Add(() => Choose(side));
        }
        State = eState.INTRO;
    }

    protected override void OnFrame()
    {
        _time += Clock.RealDelta;
        if (State == eState.COUNTDOWN)
        {
            int left = CountDownSeconds - (int)_time;
            if (left < 0)
            {
                Game();
            }
            else if (left != _shown)
            {
                _shown = left;
                CountDownText.Text = left == 0 ? START_TEXT : left.ToString(CultureInfo.InvariantCulture);
                CountDownText.Node.Get<Tween>()?.Restart();
            }
        }
        else if (State == eState.PLAY)
        {
            TimeText.Text = Written(_time);
        }
    }

    private static void Write(UIButton button, SYS_KEY_TYPE text) => button.Node.GetBelow<Label>()!.Text = GetSysValue(text);

    /// <summary>The time as minutes, seconds and hundredths.</summary>
    private static string Written(float time) =>
        string.Create(CultureInfo.InvariantCulture, $"{(int)time / 60 % 60:D2} : {(int)time % 60:D2} : {(int)(time % 1 * 100):D2}");

    private void Choose(int side)
    {
        _puzzle = new SlidingPuzzle(side);
        State = eState.COUNTDOWN;
    }

    private void Game()
    {
        State = eState.PLAY;
        _puzzle.Shuffle(Luck.Any);
        Texture picture = Scenes.Assets!.Get<Texture>("UITexture/Loading/UI_Texture_Puzzle")!;
        for (int piece = 0; piece < _puzzle.Gap; piece++)
        {
            PuzzleItem item = RTPuzzleArea.AddObject<PuzzleItem>();
            item.SetData(picture, piece, _puzzle.Side);
            item.Put(_puzzle.PlaceOf(piece), _puzzle.Side, slides: false);
            item.Callback = Move;
        }
    }

    private void Move(PuzzleItem item)
    {
        if (State != eState.PLAY || !_puzzle.Move(item.Index))
        {
            return;
        }
        item.Put(_puzzle.PlaceOf(item.Index), _puzzle.Side, slides: true);
        if (_puzzle.IsWhole)
        {
            ResultTimeText.Text = $"{GetSysValue(SYS_KEY_TYPE.Text_MiniGame_Time)}  {Written(_time)}";
            State = eState.RESULT;
        }
    }
}
