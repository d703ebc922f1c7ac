using static Tiv.EMapType;

namespace Tiv;

/// <summary>
/// Finds that the server takes apart at once: the button on the display, the time that is left, and when it has to stop.
/// </summary>
internal sealed class CUIAutoDissolveInfo : CUIBase
{
    private const int Hour = 3600;
    private const int Minute = 60;

    /// <summary>Seconds between two questions whether there is time again.</summary>
    private const float AskAgain = 1;

    [Widget] private UIButton m_AutoDissolveButton = null!;
    [Widget] private Label m_textRemainTime = null!;
    [Widget] private Node m_imgOn = null!;
    [Widget] private Node m_imgOff = null!;
    private float m_fDelayTime;
    private long _timeTold = long.MaxValue;

    /// <summary>As the server told it last.</summary>
    public AutoDissolveChoice Told { get; private set; }

    public bool IsOn => Told.On && m_lAutoDissolveRemainTime > 0;
    public string GetAutoDissolveRemainTimeString => $"{m_lAutoDissolveRemainTime / Hour:00}:{m_lAutoDissolveRemainTime / Minute % Minute:00}";
    public string GetAutoDissolveRemainFullTimeString => $"{GetAutoDissolveRemainTimeString}:{m_lAutoDissolveRemainTime % Minute:00}";

    private static CNetData Data => CNetData.s_Instance;
    private static CNetHandler Net => CNetHandler.s_Instance;

    private static long m_lAutoDissolveRemainTime => Data.AutoDissolveOption.RemainTime;

    private static EMapType Map => CMapManager.HasInstance ? CMapManager.s_Instance.MapType : default;

    /// <summary>How many such charges still fit in.</summary>
    public static int ChargesThatFit(int seconds) => (int)((CGameTable.GameConfig.AutoDissoloveChargeMax - Data.AutoDissolveOption.RemainTime) / seconds);
    public static bool CheckEnableUseAutoDissolveChargeItem(int _nChargeTime) => ChargesThatFit(_nChargeTime) > 0;

    /// <summary>True while it may run; tells the player why not.</summary>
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
        return paid && roomy && Map is MT_FIELD or MT_TOWN or MT_GUILD_AGIT or MT_CASTLE_AGIT or MT_OPEN_DUNGEON;
    }

    /// <summary>True while there is time; tells the player when there is none.</summary>
    public bool CheckAutoDissolveTimeTurnOff()
    {
        if (m_lAutoDissolveRemainTime < 1)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_AutoDissolve_Notime"));
        }
        return m_lAutoDissolveRemainTime >= 1;
    }

    public void SendAutoDissolveOptionChange(AutoDissolveChoice wanted) => Net.cs_auto_dissolve_option_change_req(
        wanted.On, wanted.EquipNormal, wanted.EquipGood, wanted.EquipRare, wanted.SoulStoneNormal, wanted.SoulStoneGood, wanted.SoulStoneRare);

    protected override void OnCreate()
    {
        m_AutoDissolveButton.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.AutoDissolvePopup));
        this.Hear(Net.AutoDissolveChanged, RecvAutoDissolveOption);
        RecvAutoDissolveOption();
    }

    protected override void OnFrame()
    {
        m_AutoDissolveButton.Node.ActiveSelf = Map is MT_FIELD or MT_TOWN or MT_OPEN_DUNGEON;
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
        if (Data.AutoDissolveOption.m_bAutoOn && CMapManager.IsMapStart && !CheckAutoDissolveTurnOff()) // asked for once
        {
            SendAutoDissolveOptionChange(Told with { On = false });
        }
    }

    private static void Count() =>
        Data.AutoDissolveOption.IsAtWork = Data.AutoDissolveOption.m_bAutoOn && CMapManager.IsMapStart && Map is not (MT_GUILD_AGIT or MT_CASTLE_AGIT);

    private void RecvAutoDissolveOption()
    {
        CNetData.CAutoDissolveOption option = Data.AutoDissolveOption;
        Told = new AutoDissolveChoice(option.m_bAutoOn, option.m_bEquipNormal, option.m_bEquipHigh, option.m_bEquipRare, option.m_bSoulStoneNormal, option.m_bSoulStoneHigh, option.m_bSoulStoneRare);
        Count(); // also below a full window, where no frame of the display runs
        Show();
        if (option.RemainTime - _timeTold > Minute && !Told.On)
        {
            CUIManager.s_Instance.OpenWindow(UI_UID.AutoDissolvePopup); // it was charged, and nothing would happen
        }
        _timeTold = option.RemainTime;
    }

    private void Show()
    {
        (m_imgOn.ActiveSelf, m_imgOff.ActiveSelf) = (IsOn, !IsOn);
        m_textRemainTime.Text = m_lAutoDissolveRemainTime > 0 ? GetAutoDissolveRemainTimeString : ""; // a newcomer would wonder what has run out
    }
}

/// <summary>What is taken apart, and whether at all.</summary>
internal readonly record struct AutoDissolveChoice(
    bool On, bool EquipNormal, bool EquipGood, bool EquipRare, bool SoulStoneNormal, bool SoulStoneGood, bool SoulStoneRare);
