namespace Tiv;

/// <summary>What is drawn beside the world itself.</summary>
internal sealed class CUIOptionOutputView : CUIGroupView
{
    [Widget] private CUIOptionSlideOnOffSlot m_cOptionPetModelingOutput = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_cOptionPetSpeechBubble = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_cOptionPetNameTagOutput = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_slotSoulFX = null!;
    private bool _told;

    /// <summary>The first time the server is told how others see the weapon.</summary>
    public override void Open()
    {
        base.Open();
        if (!_told)
        {
            _told = true;
            TellServer();
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_slotSoulFX.Chosen.Add(TellServer);
    }

    private static void TellServer()
    {
        if (CNetHandler.HasInstance && CNetHandler.s_Instance.IsLogin)
        {
            COption.TellServer();
        }
    }

    /// <summary>Nobody speaks and nothing has a name where no pet is seen.</summary>
    protected override void OnDraw()
    {
        m_cOptionPetNameTagOutput.SetInteractable(m_cOptionPetModelingOutput.IsOn);
        m_cOptionPetSpeechBubble.SetInteractable(m_cOptionPetModelingOutput.IsOn);
    }
}
