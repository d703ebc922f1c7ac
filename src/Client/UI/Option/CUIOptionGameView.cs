/*
 * Passes the player's choices about messages on to FBMessaging and confirms the main ones with a
 * dated notice. UIInitial adds the callbacks: the main switch calls SetAlram, and the night row
 * and the topics subscribe or unsubscribe. OnDraw locks the rows that depend on a switch which is
 * off.
 */
namespace Tiv;

/// <summary>The page for alarms in the game and for messages to this device.</summary>
internal sealed class CUIOptionGameView : CUIGroupView
{
    [Widget] private CUIOptionSlideOnOffSlot m_slotPush = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_slotNight = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_slotNotice = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_slotGameInfo = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_slotAdvertisement = null!;
    [Widget] private CUIOptionRadioBtnSlot m_slotAttacked = null!;
    [Widget] private CUIOptionEnumSlot m_slotAttackSound = null!;

    /// <summary>
    /// This is a property because a field initializer can't refer to the widgets of the instance.
    /// </summary>
    private CUIOptionSlideOnOffSlot[] Topics => [m_slotNotice, m_slotGameInfo, m_slotAdvertisement];

    protected override void UIInitial()
    {
        base.UIInitial();
        m_slotNight.ACTIVE = ProjectSetting.IsKoreaServer();
        m_slotPush.Chosen.Add(() =>
        {
            Tell(m_slotPush.IsOn ? "Text_AgreeOptionPushAlram" : "Text_OptionPushAlramRefuse");
            // The topics are switched on only if none of them is on; if just the notices are on,
            // that choice stays. This happens before SetAlram is called.
            if (m_slotPush.IsOn && !Array.Exists(Topics, static topic => topic.IsOn))
            {
                Array.ForEach(Topics, static topic => topic.Change(true)); // otherwise no messages would come, although they are allowed
            }
            FBMessaging.SetAlram();
        });
        m_slotNight.Chosen.Add(() =>
        {
            Tell(m_slotNight.IsOn ? "Text_AgreeOptionPushNightAlram" : "Text_OptionPushAlramNightRefuse");
            FBMessaging.Subscribe(FBMessaging.TOPIC_NIGHT_TIME, m_slotNight.IsOn);
        });
        Subscribe(m_slotNotice, FBMessaging.TOPIC_NOTICE);
        Subscribe(m_slotGameInfo, FBMessaging.TOPIC_GAMEINFO);
        Subscribe(m_slotAdvertisement, FBMessaging.TOPIC_ADVERTISEMENT);
        m_slotAttackSound.Chosen.Add(COption.PlayChosenAttackSound);
    }

    /// <summary>
    /// The row's state is read when the callback runs, so the new choice is passed on and not the
    /// one at registration.
    /// </summary>
    private static void Subscribe(CUIOptionSlot row, string topic) => row.Chosen.Add(() => FBMessaging.Subscribe(topic, row.IsOn));

    /// <summary>Confirms the player's agreement, with its date.</summary>
    private static void Tell(string key) =>
        CNotice.Log(CLocalization.Format(key, StringHelper.DateFormat(GameTimer.GetServerTimeToDateTime(), 0, 3, -1)));

    protected override void OnDraw()
    {
        // Only the use of the rows is locked here, their choices aren't changed. The night row
        // isn't among the topics and stays usable.
        Array.ForEach(Topics, topic => topic.SetInteractable(m_slotPush.IsOn));
        m_slotAttackSound.SetInteractable(m_slotAttacked.IsOn);
    }
}
