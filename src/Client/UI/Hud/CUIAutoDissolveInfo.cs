namespace Tiv;

/// <summary>Items that the server dismantles as soon as they are found: shows the button on the display and the remaining time, and switches it off when it has to stop.</summary>
internal sealed class CUIAutoDissolveInfo : CUIBase
{
    private const int Hour = 3600;
    private const int Minute = 60;

    /// <summary>Seconds between two requests that ask the server for the remaining time, once it has run out.</summary>
    private const float AskAgain = 1;

    [Widget] private UIButton m_AutoDissolveButton = null!;
    [Widget] private Label m_textRemainTime = null!;
    [Widget] private Node m_imgOn = null!;
    [Widget] private Node m_imgOff = null!;
    private float m_fDelayTime;
    private long _timeTold = long.MaxValue;

    /// <summary>The settings as the server last sent them.</summary>
    public AutoDissolveChoice Told { get; private set; }

    public bool IsOn => Told.On && m_lAutoDissolveRemainTime > 0;
    public string GetAutoDissolveRemainTimeString =>
        $"{m_lAutoDissolveRemainTime / Hour:00}:{m_lAutoDissolveRemainTime / Minute % Minute:00}";
    public string GetAutoDissolveRemainFullTimeString => $"{GetAutoDissolveRemainTimeString}:{m_lAutoDissolveRemainTime % Minute:00}";

    private static CNetData Data => CNetData.s_Instance;
    private static CNetHandler Net => CNetHandler.s_Instance;

    private static long m_lAutoDissolveRemainTime => Data.AutoDissolveOption.RemainTime;


    /// <summary>How many items of this many seconds can still be charged.</summary>
    public static int ChargesThatFit(int seconds) =>
        (int)((CGameTable.GameConfig.AutoDissoloveChargeMax - Data.AutoDissolveOption.RemainTime) / seconds);
    public static bool CheckEnableUseAutoDissolveChargeItem(int _nChargeTime) => ChargesThatFit(_nChargeTime) > 0;

    /// <summary>True if dismantling may go on. If not, the player is told why.</summary>
    public static bool CheckAutoDissolveTurnOff()
    {
        bool paid = Data.m_PropertyData.Gold >= CGameTable.GameConfig.AutoDisolveCheckGold;
        bool roomy = Data.InventoryRemainingCount >= CGameTable.GameConfig.AutoDisolveCheckInven;
        if (!paid)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_Buy_NotEnoughGold"));
        }
        if (!roomy)
        {
            CNotice.Refuse(CLocalization.Format("Text_InventoryAtLeastNumber", CGameTable.GameConfig.AutoDisolveCheckInven));
        }
        return paid && roomy && CMapManager.Rules is { Salvages: true } or { Use: MapUse.Hall };
    }

    /// <summary>True if there is time left. If not, the player is told so.</summary>
    public bool CheckAutoDissolveTimeTurnOff()
    {
        if (m_lAutoDissolveRemainTime < 1)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_AutoDissolve_Notime"));
        }
        return m_lAutoDissolveRemainTime >= 1;
    }

    public void SendAutoDissolveOptionChange(AutoDissolveChoice wanted) =>
        Net.cs_auto_dissolve_option_change_req(wanted.On, wanted.EquipNormal, wanted.EquipGood,
            wanted.EquipRare, wanted.SoulStoneNormal, wanted.SoulStoneGood, wanted.SoulStoneRare);

    protected override void OnCreate()
    {
        m_AutoDissolveButton.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.AutoDissolvePopup));
        this.Hear(Net.AutoDissolveChanged, RecvAutoDissolveOption);
        RecvAutoDissolveOption();
    }

    protected override void OnFrame()
    {
        m_AutoDissolveButton.Node.ActiveSelf = CMapManager.Rules.Salvages;
        Count();
        if (!Told.On)
        {
            return;
        }
        if (m_lAutoDissolveRemainTime > 0)
        {
            if (GameTimer.NextSecond())
            {
                Show();
            }
        }
        else if ((m_fDelayTime += Clock.Delta) >= AskAgain)
        {
            m_fDelayTime = 0;
            CheckAutoDissolveTimeTurnOff();
            Net.cs_auto_dissolve_option_req();
        }
        // the request isn't repeated while its answer is awaited
        if (Data.AutoDissolveOption.m_bAutoOn && CMapManager.IsMapStart && !CheckAutoDissolveTurnOff())
        {
            SendAutoDissolveOptionChange(Told with { On = false });
        }
    }

    private static void Count() =>
        Data.AutoDissolveOption.IsAtWork = Data.AutoDissolveOption.m_bAutoOn
            && CMapManager.IsMapStart
            && CMapManager.Rules.Use != MapUse.Hall;

    private void RecvAutoDissolveOption()
    {
        CNetData.CAutoDissolveOption option = Data.AutoDissolveOption;
        Told = new AutoDissolveChoice(option.m_bAutoOn, option.m_bEquipNormal, option.m_bEquipHigh,
            option.m_bEquipRare, option.m_bSoulStoneNormal, option.m_bSoulStoneHigh, option.m_bSoulStoneRare);
        Count(); // needed here, too: a full window hides the display, whose frames don't run then
        Show();
        if (option.RemainTime - _timeTold > Minute && !Told.On)
        {
            CUIManager.s_Instance.OpenWindow(UI_UID.AutoDissolvePopup); // the player has charged time, but dismantling is still off
        }
        _timeTold = option.RemainTime;
    }

    private void Show()
    {
        (m_imgOn.ActiveSelf, m_imgOff.ActiveSelf) = (IsOn, !IsOn);
        // empty for players who have never had any time
        m_textRemainTime.Text = m_lAutoDissolveRemainTime > 0 ? GetAutoDissolveRemainTimeString : "";
    }
}

/// <summary>Whether items are dismantled, and which kinds.</summary>
internal readonly record struct AutoDissolveChoice(
    bool On, bool EquipNormal, bool EquipGood, bool EquipRare, bool SoulStoneNormal, bool SoulStoneGood, bool SoulStoneRare);
