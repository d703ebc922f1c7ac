using R3;

namespace Tiv;

/// <summary>The panel of the player's character: class, level, health, mana, experience, battle power and remaining potions.</summary>
internal sealed class CUIPlayerInfo : CUIWindow
{
    private const int SecondCaption = 100;

    /// <summary>The player is warned when so few potions are left, so that there is time to choose another kind.</summary>
    private const int FewPotions = 5;

    /// <summary>Seconds in which a battle power counts as known. Buffs come and go during a fight, and returning to a recent value is no news.</summary>
    private const double PowerKnown = 60;

    private static readonly (EBuffKind Kind, string Look)[] s_looks =
    [
        (EBuffKind.BK_STONE, "stone"), (EBuffKind.BK_POISON, "poison"), (EBuffKind.BK_BLEED, "bleed"), (EBuffKind.BK_BURN, "burn"),
        (EBuffKind.BK_POLLUTION, "pollution"), (EBuffKind.BK_FROSTBITE, "frost"),
    ];

    [Widget] private Picture m_ProfileIconImage = null!;
    [Widget] private Picture m_ProfileFrameImage = null!;
    [Widget] private UIAnimationBar m_HPBar = null!;
    [Widget] private UIAnimationBar m_MPBar = null!;
    [Widget] private CUIExp m_ExpBar = null!;
    [Widget] private Node goShieldGlow = null!;
    [Widget] private Label m_LevelText_1 = null!;
    [Widget] private Label m_BattlePowerText = null!;
    [Widget] private Picture m_PosionImg = null!;
    [Widget] private Label m_PosionCountText = null!;
    [Widget] private UICoolTime m_PosionCoolTime = null!;
    [Widget] private Node m_PosionOn = null!;
    [Widget] private Node m_PosionOff = null!;
    [Widget] private Node m_imgPotionDisable = null!;
    [Widget] private Node m_DeadUIFX = null!;

    /// <summary>Numbers and their icons, which players can switch off in the options.</summary>
    [Widget] private List<Node> m_goStats = [];

    /// <summary>Effect that is shown when health is low and no potion is left.</summary>
    [Widget] private Node m_DeadPosionFX = null!;
    [Widget] private Node mPKUIFX = null!;
    [Widget] private UIButton m_PosionButton = null!;
    [Widget] private UIButton m_InfoButton = null!;

    /// <summary>Opens the panel about diamonds that were withdrawn or are owed.</summary>
    [Widget] private UIButton buttonCashPanel = null!;
    private int _power;
    private CActorMyPlayer? _player;

    /// <summary>After a warning that there are no potions. Otherwise it would come again with each new choice of the same target.</summary>
    private readonly Pause _warned = new(60);

    /// <summary>Number of potions of the chosen kind.</summary>
    private int _potions;

    /// <summary>When the character last had each battle power. Cleared while changes can't be shown.</summary>
    private readonly Dictionary<int, double> _powers = [];
    private long m_lLevelExp;

    public CUIPlayerInfo() => m_blUseEscape = m_blCloseDestroy = false;

    /// <summary>The character carries more potions than allowed, so none is drunk.</summary>
    public bool m_blDisableUsePotion { get; private set; }

    /// <summary>Raised when the number of potions or the chosen kind changes.</summary>

    /// <summary>Whether the warning of low health is shown.</summary>
    public bool HurryUP
    {
        get => m_DeadUIFX.ActiveSelf;
        set
        {
            m_DeadUIFX.ActiveSelf = value;
            m_DeadPosionFX.ActiveSelf = value && m_PosionOff.ActiveSelf;
        }
    }

    /// <summary>Whether the warning is shown that another player attacks.</summary>
    public bool PkFx
    {
        get => mPKUIFX.ActiveSelf;
        set => mPKUIFX.ActiveSelf = value;
    }

    /// <summary>Look of the health bar: the worst harmful effect on the character decides.</summary>
    public static string LookOf(AbnormalStates states)
    {
        foreach ((EBuffKind kind, string look) in s_looks)
        {
            if (states.Suffers(kind))
            {
                return look;
            }
        }
        return "health";
    }

    private static CNetData Data => CNetData.s_Instance;

    public void Watch(CActorMyPlayer player)
    {
        _player = player;
        player.HealthChanged.Add(UpdateHealth);
        UpdateData();
    }

    /// <summary>Whether another kind of potion may be drunk when the chosen one has run out. Always true during a hunting plan, which buys any kind that the player can afford.</summary>
    public static bool MayChangeKind => COption.HighPotionAutoUse || CNetData.m_nHuntScheduleStep >= 0;

    /// <summary>Whether the character carries potions of another kind than the chosen one.</summary>
    private static bool HasOthers => Array.Exists(CGameTable.GameConfig.HP_POTION_AUTO_INDEX,
        static kind => kind != COption.HpPotionAutoUseIndex && Data.GetItemTotleCount(kind) > 0);

    public void SetPotionCoolTime(float seconds) => m_PosionCoolTime.Init(seconds, seconds);

    /// <summary>Counts the potions for automatic drinking, and chooses another kind if the present one has run out.</summary>
    public void UpdatePotionCount(bool bHighPotionAutoUse)
    {
        uint[] kinds = CGameTable.GameConfig.HP_POTION_AUTO_INDEX;
        Data.FirstHpPotionUID = 0;
        int sum = kinds.Sum(static kind => Data.GetItemTotleCount(kind));
        m_blDisableUsePotion = CGameUtility.GetLimitCountByType(EItemMaxHaveType.ICLT_HP) < sum;
        m_imgPotionDisable.ActiveSelf = m_blDisableUsePotion;
        if (CGameManager.s_blInGameStart)
        {
            COption.PlayAlramHealthRecoveryNum(sum);
        }
        int count = Data.GetItemTotleCountOutLowCountUID(COption.HpPotionAutoUseIndex, out ulong smallest);
        for (int tries = 1; count == 0 && MayChangeKind && bHighPotionAutoUse && tries < kinds.Length; tries++)
        {
            int next = (COption.HpPotionAutoUseSelect + tries) % kinds.Length;
            count = Data.GetItemTotleCountOutLowCountUID(kinds[next], out smallest);
            COption.HpPotionAutoUseSelect = count > 0 ? next : COption.HpPotionAutoUseSelect;
        }
        if (count > 0)
        {
            Data.FirstHpPotionUID = smallest;
        }
        m_PosionImg.Sprite = CGameTable.ItemData.GetValue(COption.HpPotionAutoUseIndex) is { } row
            ? CSpriteAtlas.GetItemSprite(row.m_Icon_Img)
            : null;
        m_PosionCountText.Text = StringHelper.GroupSeparator(_potions = count);
        m_PosionOff.ActiveSelf = count == 0;
        m_PosionOn.ActiveSelf = count > 0 && COption.HpPotionAutoUsePercent > 0;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(true);
        m_PosionCoolTime.UseText = false;
        m_PosionCoolTime.End();
        HurryUP = PkFx = false;
        m_InfoButton.Clicked.Add(static () => CUIManager.s_Instance.m_UIMainHUD?.UIMainMenu.OnMenuButtonClick("Btn_CharInfo"));
        m_PosionButton.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.AutoPotionPopup));
        buttonCashPanel.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow<CUICashPanel>());
        goShieldGlow.ActiveSelf = m_imgPotionDisable.ActiveSelf = false;
        this.Hear(CNetHandler.s_Instance.CharacterChanged, UpdateData);
        this.Hear(COption.Changed, UpdateData);
        Broker.Receive<UniRxMessage.ChangePlayerProfile>().Subscribe(_ => ShowPortrait()).EndWith(this);
        this.HearBag(OnItem);
    }

    protected override void OnDestroyed()
    {
        if (_player != null)
        {
            _player.HealthChanged.Remove(UpdateHealth);
        }
        base.OnDestroyed();
    }

    protected override void OnDraw()
    {
        buttonCashPanel.Node.ActiveSelf = UISignal.IsSignal(UISignal.ESignalType.Btn_DiaWithDraw);
        m_ExpBar.Cur = Data.m_PropertyData.Exp - m_lLevelExp;
    }

    protected override void OnFrame()
    {
        PkFx = _player is { IsAttackedByPlayer: true } && !CMapManager.HidesPlayers; // on such maps players fight each other all the time
        WaitingNotices.ShowNext();
        TellBattlePower();
    }

    private void OnItem(CNetData.CItemData item)
    {
        if (CGameTable.GameConfig.HP_POTION_AUTO_INDEX.Contains(item.m_item_index))
        {
            bool drank = m_PosionOn.ActiveSelf;
            int before = _potions;
            UpdatePotionCount(bHighPotionAutoUse: false);
            if (drank && (before, _potions) == (FewPotions + 1, FewPotions) && !(HasOthers && MayChangeKind))
            {
                CNotice.Show(CLocalization.Format(HasOthers ? "Text_AutoPotion_FewOthers" : "Text_AutoPotion_Few", FewPotions),
                    stillTrue: () => _potions is > 0 and <= FewPotions);
            }
            if (drank && m_PosionOff.ActiveSelf)
            {
                TellLack();
            }
        }
    }

    /// <summary>Tells a player who goes into a hard fight without potions, because the last one may have been drunk long ago.</summary>
    public void WarnOfLack()
    {
        if (_potions == 0 && COption.HpPotionAutoUsePercent > 0 && !CMapManager.s_Instance.IsNotPotion && !_warned.Runs)
        {
            _warned.Begin();
            TellLack();
        }
    }

    /// <summary>Says why no potion is drunk any more, unless another kind follows by itself.</summary>
    private static void TellLack()
    {
        bool locked = Array.Exists(CGameTable.GameConfig.HP_POTION_AUTO_INDEX,
            static kind => Data.GetItemTotleCount(kind) == 0 && Data.GetItemTotleCount(kind, exceptLock: false) > 0);
        if (!HasOthers || !MayChangeKind)
        {
            CNotice.Refuse(CLocalization.GetValue(locked ? "Text_AutoPotion_Locked"
                : HasOthers ? "Text_AutoPotion_Others"
                : "Text_AutoPotion_None"));
        }
    }

    private void UpdateData()
    {
        CNetData.CPlayerGameData player = Data.m_MyPlayer;
        m_HPBar.TextShow = m_MPBar.TextShow = COption.OutputCharacterInfo;
        UpdateHealth();
        m_goStats.ForEach(static part => part.ActiveSelf = COption.OutputCharacterInfo);
        m_LevelText_1.Text = StringHelper.GroupSeparator(player.m_bLevel);
        m_LevelText_1.FontSize = player.m_bLevel < SecondCaption ? 16 : 14;
        bool known = CGameTable.PlayerLevel.IsKey(player.m_bClass, player.m_bLevel);
        CGameTable.SPlayerLevel level = known ? CGameTable.PlayerLevel.GetValue(player.m_bClass, player.m_bLevel) : default;
        m_lLevelExp = level.Exp;
        m_ExpBar.SetExpMark(player.m_bLevel);
        if (known)
        {
            m_ExpBar.Init(level.Lv_Up_Need_Exp, Data.m_PropertyData.Exp - m_lLevelExp);
        }
        m_BattlePowerText.Text = StringHelper.GroupSeparator(player.m_Ability.m_nToTalPower);
        ShowPortrait();
        UpdatePotionCount(bHighPotionAutoUse: false);
    }

    /// <summary>Announces a change of the battle power, as soon as such news may be shown.</summary>
    private void TellBattlePower()
    {
        int power = Data.m_MyPlayer.m_Ability.m_nToTalPower;
        if (!CGameManager.s_blInGameStart || !Turns.MaySay(NewsKind.Edge))
        {
            _powers.Clear();
            return;
        }
        bool isKnown = _powers.TryGetValue(power, out double last) && Clock.RealNow - last < PowerKnown;
        _powers[power] = Clock.RealNow;
        if (power != _power && _power != 0 && !isKnown && COption.OutputBattlePowerChange)
        {
            CUIBattlePowerPopup.Tell(power, _power);
        }
        _power = power;
    }

    private void ShowPortrait()
    {
        CNetData.CPlayerGameData player = Data.m_MyPlayer;
        m_ProfileIconImage.Sprite = CGameUtility.GetCharacterProfileSprite(player.m_nProfileImgIdx)
            ?? CGameUtility.GetClassFaceSprite((EPlayerClass)player.m_bClass);
        m_ProfileFrameImage.Sprite = CGameUtility.GetCharacterProfileSprite(player.m_nProfileFrameIdx);
        m_ProfileFrameImage.Node.ActiveSelf = m_ProfileFrameImage.Sprite != null;
    }

    private void UpdateHealth()
    {
        CNetData.CPlayerGameData player = Data.m_MyPlayer;
        Show(m_HPBar, player.m_Ability.m_nMaxHP, player.m_nHP);
        Show(m_MPBar, player.m_Ability.m_nMax_MP, player.m_nMP);
        m_HPBar.SetLook(_player != null ? LookOf(_player.States) : "health");
        goShieldGlow.ActiveSelf = _player is { HasShield: true };
        _player?.UpdateHudBar();
        HurryUP = player.m_Ability.m_nMaxHP > 0 && m_HPBar.Progress <= Math.Max(COption.AlramHealthSettingNum * 0.01f - 0.1f, 0.3f);
    }

    private static void Show(UIAnimationBar bar, int max, int cur)
    {
        if (bar.Max != max)
        {
            bar.Init(max, cur);
        }
        else
        {
            bar.Cur = cur;
        }
    }

}
