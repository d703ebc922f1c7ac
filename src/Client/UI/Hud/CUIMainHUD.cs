/*
 * Holds the panels of the game display together and connects them with the player's character, the
 * camera and the network events. UIInitial wires the buttons and events once and then sets up the
 * side panels and the item offers. OnFrame hands a new character to the panels that watch it, then
 * lets parts arrive, updates the progress bar and handles the offers. Entering a zone renews the
 * channel, the tabs and the zoom text. A new level is passed to CUIManager as a notice, which may
 * be shown later.
 */
namespace Tiv;

/// <summary>The display that is on the screen during the game. Windows may cover it, but it is never closed.</summary>
[Window(UI_UID.MainHUD)]
internal sealed partial class CUIMainHUD : CUIWindow
{
    /// <summary>
    /// Camera distances. OnCamZoom goes from 24 to 18, then to 12 and back to 24; a distance in
    /// between goes to the next lower step, so 20 becomes 18. WriteZoom uses the same limits for
    /// its text.
    /// </summary>
    private const float Near = 12;
    private const float Middle = 18;
    private const float Far = 24;

    [Widget] private CFingersJoystick m_Joystick = null!;
    [Widget] private Node m_goOperation = null!;
    [Widget] private Picture m_ActionSlider = null!;
    [Widget] private Label m_ActionText = null!;
    [Widget] private Label m_ChannelText = null!;
    [Widget] private UIToggle m_ToggleCameraRotate = null!;
    [Widget] private UIButton m_Btn_CameraDepth = null!;
    [Widget] private Label m_Text_CameraDepth = null!;
    [Widget] private UIButton m_Btn_SleepMode = null!;
    [Widget] private UIButton m_Btn_Emote = null!;
    [Widget] private CUIBattleControl m_BattleControl = null!;
    [Widget] private UIBox m_Clocks = null!;
    /// <summary>
    /// The character that the panels were last told to watch; null until one has appeared. Arrive
    /// and ShowOperation depend on it too.
    /// </summary>
    private CActorMyPlayer? _player;

    public CUIMainHUD() => m_blUseEscape = m_blCloseDestroy = m_blCloseMoveScene = false;

    /// <summary>The area in which a finger can take the joystick.</summary>
    [Widget] public Node m_StickArea { get; set; } = null!;
    [Widget] public CUIPlayerInfo UIPlayerInfo { get; set; } = null!;
    [Widget] public CUIQuickSlotManager UIQuickSlotManager { get; set; } = null!;
    [Widget] public CUIBuffIconList UIBuffIconList { get; set; } = null!;
    [Widget] public CUIQuestHUD UIQuestHUD { get; set; } = null!;
    [Widget] public CUITargetInfo UITargetInfo { get; set; } = null!;
    [Widget] public CUIBossInfo UIBossInfo { get; set; } = null!;
    [Widget] public CUIPlayerSelectInfo UIPlayerSelectInfo { get; set; } = null!;
    [Widget] public CUISmallChat UISmallChat { get; set; } = null!;
    [Widget] public CUIMinimap UIMinimap { get; set; } = null!;
    [Widget] public CUIDungeonTime UIDungeonTime { get; set; } = null!;
    [Widget] public CUIAutoDissolveInfo UIAutoDissolveInfo { get; set; } = null!;
    [Widget] public CUIQuickMenu UIQuickMenu { get; set; } = null!;
    [Widget] public CUIMainMenu UIMainMenu { get; set; } = null!;

    public CFingersJoystick Joystick => m_Joystick;
    public CUIBattleControl UIBattleControl => m_BattleControl;

    /// <summary>Height of the clock, scores and boss panel at the top; 0 if none is shown.</summary>
    public float ClockHeight => m_Clocks.Size.Y;

    /// <summary>Distance from the top of the screen to the lower edge of these panels.</summary>
    public float ClockEnd => ClockHeight > 0 ? m_Clocks.Margin.Top + ClockHeight : 0;

    /// <summary>The character is working on something in the world.</summary>
    public bool Operation
    {
        get => m_goOperation.ActiveSelf;
        set => m_goOperation.ActiveSelf = value;
    }

    public string OperationText
    {
        get => m_ActionText.Text;
        set => m_ActionText.Text = value;
    }

    /// <summary>The back key closes menus inside the display, never the display itself.</summary>
    public override bool Escape() => UIPlayerSelectInfo.Escape() || UIPartyHUD.Escape();

    public void SetChannelID(int channel) =>
        m_ChannelText.Text = CLocalization.Format("Text_MainHud_Minimap_Channel_Format", channel, CNetHandler.s_Instance.ChannelList.Count);

    /// <summary>Moves the camera one step nearer with each press, and then far away again.</summary>
    public void OnCamZoom() => CMainCamera.BaseCamZoom = CMainCamera.BaseCamZoom switch { > Middle => Middle, > Near => Near, _ => Far };

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(true);
        Operation = false;
        m_Joystick.JoystickExecuted.Add(amount =>
        {
            // The joystick can be moved while no character exists, and its input is then dropped.
            if (CActorMyPlayer.HasInstance)
            {
                CActorMyPlayer.s_Instance.UpdateJoystick(m_Joystick.State, amount);
            }
        });
        m_Joystick.Passed.Add(static at =>
        {
            if (CActorMyPlayer.HasInstance)
            {
                CActorMyPlayer.s_Instance.OnPicking(at);
            }
        });
        m_Btn_CameraDepth.Clicked.Add(OnCamZoom);
        m_Btn_SleepMode.Clicked.Add(CSleepMode.ImmediatelySleepOn);
        m_Btn_Emote.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.EmoticonPopup));
        // The present setting is put in before the handler is added, so this first change isn't
        // written back to the camera.
        m_ToggleCameraRotate.SetQuietly(CMainCamera.SwipesTurn);
        m_ToggleCameraRotate.Changed.Add(static on => CMainCamera.SwipesTurn = on);
        // SetChannelID writes the text in any case, but it is only visible on a development
        // server.
        m_ChannelText.Node.ActiveSelf = ProjectSetting.IsDevServer();
        this.Hear(CNetHandler.s_Instance.ZoneEntered, OnZoneEntered);
        this.Hear(CNetHandler.s_Instance.LevelUp, SetLevelUP);
        this.Hear(CMainCamera.Zoomed, WriteZoom);
        // Hooks the tabs up to the quest, party, raider and board panels and then opens the quest
        // tab.
        InitSides();
        InitOffers();
        WriteZoom();
    }

    protected override void OnFrame()
    {
        // Compares the object itself, so a character that is created anew is handed to the panels
        // again, while the same one costs only this check per frame.
        if (CActorMyPlayer.HasInstance && !ReferenceEquals(_player, CActorMyPlayer.s_Instance))
        {
            _player = CActorMyPlayer.s_Instance;
            UIPlayerInfo.Watch(_player);
            m_BattleControl.Watch(_player);
            UITargetInfo.Watch(_player);
            UIBossInfo.Watch(_player);
            UIPlayerSelectInfo.Watch(_player);
            UIRaiderHUD.Watch(_player);
            UIPartyHUD.Watch(_player);
        }
        // Comes after the block above, since Arrive makes its first check only once _player is
        // set.
        Arrive();
        ShowOperation();
        WatchOffers();
        // hidden while gains are shown in the same place, so that the texts don't overlap
        m_Clocks.Node.Get<UIGroup>()!.Alpha = Turns.MaySay(NewsKind.Gain) && !CUIManager.s_Instance.IsRewarding ? 1 : 0;
    }

    /// <summary>
    /// Done again in each late frame, because the quest side can be moved while the chat is shown.
    /// </summary>
    protected override void OnLateFrame() => UISmallChat.KeepBelow(m_goQuestSide.Get<UIBox>()!);

    private static void SetLevelUP(int level)
    {
        // Remembered here because Tell may run much later, when other notices or windows have
        // gone.
        double reached = Clock.Now;
        // Level 99 still gets the ordinary notice, level 100 the one for three digits. Tell fits
        // both, because CUILevelupFX_2 derives from CUILevelupFX.
        if (level > 99)
        {
            CUIManager.s_Instance.Tell<CUILevelupFX_2>(NewsKind.Great, Tell);
        }
        else
        {
            CUIManager.s_Instance.Tell<CUILevelupFX>(NewsKind.Great, Tell);
        }

        void Tell(CUILevelupFX notice)
        {
            notice.SetLevelUP(level);
            // Repeats the light only if more than half of LevelLight has passed since the level
            // was reached. The character is checked again, as it may have gone in the meantime.
            if (Clock.Now - reached > CActorPlayer.LevelLight / 2 && CActorMyPlayer.HasInstance)
            {
                CActorMyPlayer.s_Instance.ShineForLevel(level); // the effect is repeated, because a window has covered it
            }
        }
    }

    private void OnZoneEntered()
    {
        SetChannelID(CNetHandler.s_Instance.ChannelID);
        // The tabs depend on the map type, so they are chosen anew in each zone.
        SwitchToggleMainHUD(CMapManager.s_Instance.MapType);
        WriteZoom();
    }

    /// <summary>
    /// Reads the camera's actual distance, not the chosen step: above 18 is x1, above 12 up to 18
    /// is x2, and 12 or less is x3.
    /// </summary>
    private void WriteZoom() => m_Text_CameraDepth.Text = CMainCamera.Distance switch { > Middle => "x1", > Near => "x2", _ => "x3" };

    private void ShowOperation()
    {
        (string Does, float Done)? shown = _player?.Operation is { } work
            ? (work.Target.OperationText, work.Done)
            : UIQuickSlotManager.Switching;
        // The character's own work comes before a switch of the quick slots. If there is neither,
        // the bar is hidden and keeps its last text and fill unseen.
        Operation = shown != null;
        if (shown is { } bar)
        {
            OperationText = bar.Does;
            m_ActionSlider.Fill = bar.Done;
        }
    }
}
