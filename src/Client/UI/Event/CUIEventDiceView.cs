/*
 * Runs the main screen of the dice event: prices, limits, round rewards and the board itself. The
 * buttons for throwing and paying only check the level, the dice or the player's consent and send
 * a request; the result comes back through the signals that UIInitial subscribes to. Board answers
 * update _info, and OnDraw paints from it, so nothing is drawn until the first one arrives. A
 * throw goes through UpdateData to StartDiceRoll, and OnDraw leaves the board and the piece alone
 * until that move ends.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The dice event: a piece moves around a millpond, and the stone where it stops decides the reward.</summary>
internal sealed partial class CUIEventDiceView : CUIGroupView
{
    private const int DICE_MAX_BOARD_NUMBER = 28;

    /// <summary>How far the popup with the reward is lowered, so that it covers neither the stones nor the duck.</summary>
    private const float OnTheWater = 200;

    [Widget] private TexturePicture m_imgPond = null!;
    [Widget] private Picture m_imgBG = null!;
    [Widget] private Picture m_imgLight = null!;
    [Widget] private Picture m_imgPC = null!;
    [Widget] private UIButton m_btnNormalDiceRoll = null!;
    [Widget] private UIButton m_btnCashRoll = null!;
    [Widget] private UIButton m_btnBoardChange = null!;
    [Widget] private UIButton m_btnMissionPopup = null!;
    [Widget] private UIButton m_btnDiceHelpPopup = null!;
    [Widget] private CUIHelpPopup m_UIDiceHelpPopup = null!;
    [Widget] private Label m_txtNormalDiceCount = null!;
    [Widget] private Label m_txtNormalDiceConsume = null!;
    [Widget] private Label m_txtNormalDiceLimit = null!;
    [Widget] private Label m_txtCashDiceConsume = null!;
    [Widget] private Label m_txtCashDiceLimit = null!;
    [Widget] private Label m_txtBGTitle = null!;
    [Widget] private Label m_txtBGChangeConsume = null!;
    [Widget] private Label m_txtBGChangeLimit = null!;
    [Widget] private Label m_txtFinishLimitCount = null!;
    [Widget] private Label m_txtReset = null!;
    [Widget] private Label m_txtDate = null!;
    [Widget] private Node m_goCompleted = null!;
    [Widget] private CUIListView m_goBoardSlotParent = null!;
    [Widget] private CUIListView m_uiFinishRewardSlotListView = null!;

    private readonly List<CUIItemSlot> m_listItemSlot = [];
    /// <summary>
    /// Null until the server has answered; the result of a throw replaces it as a whole.
    /// </summary>
    private CNetData.DicePlayerInfo? _info;
    /// <summary>
    /// The board whose items are in the slots now, or 0 before the first one is filled in.
    /// </summary>
    private int m_nChangeBGIndex;

    /// <summary>True for a moment after each throw, when the player can't throw again.</summary>
    private bool _rests;

    private static CGameTable.CEventConfig Config => CGameTable.EventConfig;
    private static CNetHandler Net => CNetHandler.s_Instance;

    public override void Open()
    {
        m_btnDiceEffectBack.Node.ActiveSelf = _rests = false;
        base.Open();
        Net.cs_player_dice_event_info_req();
    }

    public override void Close()
    {
        // Ends a move under way, which also announces its reward, before the view closes.
        StopDiceEffect();
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Slots are added in table order, since ShowRounds later finds them by position.
        for (int i = 0; i < CGameTable.DiceFinishReward.Count; i++)
        {
            m_uiFinishRewardSlotListView.AddObject<CUIEventDiceFinishSlot>().SetReward(i, CGameTable.DiceFinishReward.GetValue(i));
        }
        for (int i = 0; i < DICE_MAX_BOARD_NUMBER; i++)
        {
            CUIItemSlot slot = m_goBoardSlotParent.AddObject<CUIItemSlot>();
            slot.Initialize();
            StandAt(slot.Node, PlaceOf(i));
            m_listItemSlot.Add(slot);
        }
        m_btnDiceHelpPopup.Clicked.Add(m_UIDiceHelpPopup.Open);
        m_btnMissionPopup.Clicked.Add(static () => IfOldEnough(static () => CUIManager.s_Instance.OpenWindow(UI_UID.DiceMissionPopup)));
        m_btnNormalDiceRoll.Clicked.Add(static () => IfOldEnough(ThrowBread));
        m_btnCashRoll.Clicked.Add(static () =>
            Pay("DiceGameConfirm_CashDice", Config.Dice_CashValue, static () => Net.cs_dice_roll_req(EDiceRollType.EDT_CASH)));
        m_btnBoardChange.Clicked.Add(static () =>
            Pay("DiceGameConfirm_DiceBG_Change", Config.Dice_BGCashValue, Net.cs_dice_event_bg_reset_req));
        m_btnDiceEffectBack.Clicked.Add(StopDiceEffect);
        // PCImage is either the number of a pet, whose mark is shown, or else the name of an item
        // sprite.
        m_imgPC.Sprite = uint.TryParse(Config.PCImage, out uint pet)
            ? CSpriteAtlas.GetPetMarkSprite(CGameTable.PetData.GetValue(pet).Pet_Image)
            : CSpriteAtlas.GetItemSprite(Config.PCImage);
        m_imgPond.Texture = Scenes.Assets?.Get<Texture>("UITexture/Event/millpond");
        m_tgOffEffect.On = true;
        m_psDice.ActiveSelf = false;
        ShowPips(0);
        Clear();
        this.Hear(Net.DiceBoardTold, info => _info = info);
        this.Hear(Net.DiceRolled, UpdateData);
        this.Hear(Net.DiceRewarded, SuccessDiceFinishReward);
        this.Hear(Net.DiceBoardReset, ResetBoard);
    }

    /// <summary>
    /// Runs the action from Dice_LevelMin upwards; below it the player gets a notice and the action
    /// is dropped.
    /// </summary>
    private static void IfOldEnough(Action act)
    {
        if (CNetData.s_Instance.GetMyPlayerLevel() < Config.Dice_LevelMin)
        {
            CNotice.Refuse(GetValue("ERR_NO_LEVEL"));
        }
        else
        {
            act();
        }
    }

    private static void ThrowBread()
    {
        // With no dice left the request isn't sent. The count isn't lowered here, and the throw
        // shows only once DiceRolled is heard.
        if (CGameUtility.GetDiceCount() < 1)
        {
            CMessageBox.Show(GetValue("ERR_NO_ITEM_COUNT"));
            return;
        }
        Net.cs_dice_roll_req(EDiceRollType.EDT_DICE);
    }

    /// <summary>
    /// Asks before spending diamonds. The level is checked after the player agrees, so someone
    /// below it still sees the question first.
    /// </summary>
    private static void Pay(string question, int diamonds, Action act) =>
        CMessageBox.CostShow(GetValue(question), CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, diamonds, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                IfOldEnough(act);
            }
        });

    private static void Announce(ERewardType type, uint item, int count)
    {
        // Without a popup window the reward is just not shown; this method displays a reward and
        // grants nothing.
        if (CUIManager.s_Instance.GetCreateWindow<CUIRewardPopup>() is { } popup)
        {
            popup.SetReward([new CGameTable.SDungeonReward_DataItem { rewardType = type, itemId = item, count = count }]);
            popup.Lower(OnTheWater);
        }
    }

    private void UpdateData(CNetData.DiceRollResult roll)
    {
        // A hidden view ignores the result and starts no routine; Open asks for the current state
        // anyway.
        if (!IsVisible)
        {
            return;
        }
        _info = roll;
        _rests = true;
        // A new throw starts the rest anew; a call still pending from the last one would end it
        // too early.
        CancelCalls(Rested);
        CallAfter(Config.Dice_CoolTime / 1000, Rested);
        StartDiceRoll(roll);
    }

    private void Rested()
    {
        // The buttons get their state in OnDraw, so they need a redraw to become usable again.
        _rests = false;
        Redraw.Ask();
    }

    protected override void OnDraw()
    {
        if (_info is not { } info)
        {
            return;
        }
        int dice = CGameUtility.GetDiceCount();
        long diamonds = CNetData.s_Instance.m_PropertyData.Dia;
        m_txtNormalDiceCount.Text = StringHelper.GroupSeparator(dice);
        CGameUtility.ShowPrice(m_txtNormalDiceConsume, 1, dice);
        CGameUtility.ShowPrice(m_txtCashDiceConsume, Config.Dice_CashValue, diamonds);
        CGameUtility.ShowPrice(m_txtBGChangeConsume, Config.Dice_BGCashValue, diamonds);
        ShowLimit(m_txtNormalDiceLimit, m_btnNormalDiceRoll, "NormalDiceLimit",
            info.m_nDiceRollCnt, Config.Dice_NormalDiceUseLimitCount, _rests);
        ShowLimit(m_txtCashDiceLimit, m_btnCashRoll, "CashDiceLimit", info.m_nWealthRollCnt, Config.Dice_CashDiceUseLimitCount, _rests);
        ShowLimit(m_txtBGChangeLimit, m_btnBoardChange, "BGChangeLimit",
            info.m_nWealthBGResetCnt, Config.Dice_BGResetLimitCount, rests: false);
        m_txtFinishLimitCount.Text = Format("DiceGameUI_Text_FinishLimitCount", info.m_nFinishCount, Config.Dice_FinishLimitCount);
        m_goCompleted.ActiveSelf = info.m_nFinishCount >= Config.Dice_FinishLimitCount;
        m_txtReset.Text = GetValue($"DiceGameUI_Text_Reset_00{Config.Dice_ResetType + 1}");
        m_txtDate.Text = StringHelper.Until("DiceGameUI_Text_StartEnd", Config.Dice_DateEnd);
        ShowRounds();
        // During a move _info already holds the end of the throw, so drawing it would make the
        // piece jump ahead and show a new board too soon.
        if (_move == null)
        {
            SetBoardSlot(info.m_nBGIndex);
            PutPiece(info.m_nNowMoveIndex % DICE_MAX_BOARD_NUMBER);
        }
    }

    private static void ShowLimit(Label text, UIButton button, string key, int used, int most, bool rests)
    {
        // A limit of 0 picks the text ending in 001, another limit the one ending in 002:
        // NormalDiceLimit with a limit of 5 gives DiceGameUI_Text_NormalDiceLimit_002.
        bool full = EventBoards.ShowLimit(text, button, $"DiceGameUI_Text_{key}_00{(most == 0 ? 1 : 2)}", used, most);
        CGameUtility.SetButtonActive(button, Needs.That(!full, "Need_Tries") ?? Needs.Ready(!rests));
    }

    /// <summary>Highlights the first reward that can be collected, or else the next one to come.</summary>
    private void ShowRounds()
    {
        EDiceRollFinishRewardState[] states =
            [.. CNetData.s_Instance.m_DiceFinishRewards.Select(static state => (EDiceRollFinishRewardState)state)];
        // States of complete, none, possible highlight index 2; complete, none, none highlight
        // index 1. If neither state is found, the last slot is taken, and an empty list gives -1,
        // but then the loop doesn't run.
        int next = Array.IndexOf(states, EDiceRollFinishRewardState.EDFT_POSSIBLE);
        next = next >= 0 ? next : Array.IndexOf(states, EDiceRollFinishRewardState.EDFT_NONE);
        next = next >= 0 ? next : states.Length - 1;
        // There must be a slot for every state, so the list of states may not be longer than the
        // reward table.
        for (int i = 0; i < states.Length; i++)
        {
            m_uiFinishRewardSlotListView.List[i].Get<CUIEventDiceFinishSlot>()!.Show(states[i], i == next);
        }
    }

    /// <summary>Fills the board. The last stone of the list is the start.</summary>
    private void SetBoardSlot(int board)
    {
        // A board already shown is left alone, so OnDraw can call this each time without refilling
        // the slots. An unknown board, or one without cells, leaves the old one standing and
        // m_nChangeBGIndex unchanged.
        if (board == m_nChangeBGIndex
            || !CGameTable.DiceBG.IsKey(board)
            || !CGameTable.DiceCell.m_CellData.TryGetValue(board, out List<CGameTable.SDiceCell>? cells))
        {
            return;
        }
        m_nChangeBGIndex = board;
        CGameTable.SDiceBG row = CGameTable.DiceBG.GetValue(board);
        m_txtBGTitle.Text = GetValue(row.BGNameKey);
        GameDefine.ColorBGData colors = EventBoards.ColorOf(row.BGColor);
        (m_imgBG.Color, m_imgLight.Color) = (colors.m_crBG, colors.m_crLight);
        for (int i = 0; i < Math.Min(cells.Count, m_listItemSlot.Count); i++)
        {
            // The cells begin one stone after the start: cell 0 goes to stone 1, cell 26 to stone
            // 27, and cell 27 wraps around to stone 0.
            CUIItemSlot slot = m_listItemSlot[(i + 1) % DICE_MAX_BOARD_NUMBER];
            slot.SetIcon(cells[i].RewardItemIndex, default, cells[i].RewardValue, 0, false, false);
            slot.SetProgressbar(true);
            slot.SetSlotEvent(null, CUISlotBase.EventType.Evt_Dice_Item);
        }
    }

    private void ResetBoard((int Board, int Used) reset)
    {
        // Without _info there is nothing to update. Board and count are written there first, so
        // that a later OnDraw agrees with the board that ChangeBoard fills in.
        if (IsVisible && _info != null)
        {
            (_info.m_nBGIndex, _info.m_nWealthBGResetCnt) = reset;
            ChangeBoard(reset.Board);
        }
    }

    private void SuccessDiceFinishReward((int Reward, int, int) won)
    {
        if (IsVisible && CGameTable.DiceFinishReward.TryGet(won.Reward, out var row))
        {
            Announce((ERewardType)row.RewardType, row.RewardIndex, row.RewardValue);
        }
    }
}
