namespace Tiv;

/// <summary>A row with several choices, of which exactly one is selected.</summary>
internal sealed class CUIOptionEnumSlot : CUIOptionSlot
{
    [Authored] private EUseType m_eUseType = 0;
    [Widget] private UIToggle[] m_aryToggle = [];

    internal enum EUseType
    {
        EOptionAutoHuntingSearchScopeType = 2,
        EOptionUseAutomaticBuff = 16,
        EOptionInviteParty = 17,
        EOptionJoinParty = 18,
        EOptionGraphicQuality = 51,
        EOptionGraphicTexture = 52,
        EOptionGraphicShadow = 53,
        EOptionGraphicResolution = 54,
        EOptionFrameControl = 55,
        [Edits(nameof(COption.ShowOtherUser))] EOptionOtherUserShow = 56,
        EOptionAlramPartyUserGetItem = 101,
        [Edits(nameof(COption.SleepChoice))] EOptionSleepMode = 102,
        EOptionAlramAutoAttackTimeOtherToMeHitSelectSound = 103,
    }

    public override Enum UseType => m_eUseType;

    /// <summary>Whether the choices are in reverse order, so that the best one stands first.</summary>
    private bool FromTheTop =>
        m_eUseType is EUseType.EOptionGraphicTexture or EUseType.EOptionGraphicShadow or EUseType.EOptionGraphicResolution;

    protected override void OnCreate()
    {
        for (int at = 0; at < m_aryToggle.Length; at++)
        {
            int place = at;
            m_aryToggle[at].Changed.Add(on =>
            {
                if (on)
                {
                    Choose(Turned(place));
                }
            });
        }
    }

    protected override void Show(int value)
    {
        int chosen = Math.Max(Turned(value), 0);
        for (int step = 0; step < m_aryToggle.Length; step++)
        {
            int at = (chosen + step) % m_aryToggle.Length; // begins with the chosen one, because one toggle of a group is always on
            m_aryToggle[at].SetQuietly(at == chosen);
        }
    }

    private int Turned(int place) => FromTheTop ? m_aryToggle.Length - 1 - place : place;
}
