namespace Tiv;

/// <summary>The page that decides what is shown besides the world itself, such as names and effects.</summary>
internal sealed class CUIOptionOutputView : CUIGroupView
{
    [Widget] private CUIOptionSlideOnOffSlot m_cOptionPetModelingOutput = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_cOptionPetSpeechBubble = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_cOptionPetNameTagOutput = null!;
    [Widget] private CUIOptionSlideOnOffSlot m_slotSoulFX = null!;
    private bool _told;

    /// <summary>Opens the page. The first time, the server is told how other players see this character's weapon.</summary>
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

    /// <summary>The options for names and speech of pets are off if pets aren't shown.</summary>
    protected override void OnDraw()
    {
        m_cOptionPetNameTagOutput.SetInteractable(m_cOptionPetModelingOutput.IsOn);
        m_cOptionPetSpeechBubble.SetInteractable(m_cOptionPetModelingOutput.IsOn);
    }
}
