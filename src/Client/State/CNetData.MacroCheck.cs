namespace Tiv;

/// <summary>Counts how the player uses the fight buttons. With these the server distinguishes players from programs.</summary>
internal sealed partial class CNetData
{
    public const int MAX_TARGET_OPTION_COUNT = 7;

    public CMacroHitClickData m_macroHitData { get; set; } = new();

    /// <summary>How often windows were opened that programs also open, by the kinds of <see cref="GameDefine.MACRO_CHECK"/>.</summary>
    public Dictionary<int, int> m_DicMacroUIData { get; } = [];

    public void AddMacroUICheckData(int type) => m_DicMacroUIData[type] = m_DicMacroUIData.GetValueOrDefault(type) + 1;

    public sealed partial class CMacroHitClickData
    {
        [Sent] public uint m_nPlayerUID;
        [Sent] public uint m_nMacroCheckIndex;
        [Sent] public uint m_nMapIndex;
        [Sent] public long m_lStartTime;
        [Sent] public long m_lEndTime;
        [Sent] public int m_nAttackButtonCount;
        [Sent] public int m_nTargetChangeButtonCount;
        [Sent] public int m_nTargetChangeCountduringAuto;
        [Sent] public int m_nTargetSelectCountduringAuto;
        [Sent] public int m_nTeleportCountduringAuto;
        [Sent] public readonly bool[] m_aryAttackButtonOption = new bool[MAX_TARGET_OPTION_COUNT];
        [Sent] public readonly bool[] m_aryTargetChangeButtonOption = new bool[MAX_TARGET_OPTION_COUNT];
        [Sent] public int m_nTargetTabChangeCountduringAuto;

        /// <summary>True if a search for targets has listed another player.</summary>
        public bool m_blCheckListPKPlayer;

        /// <summary>True while the player steers although the character fights automatically.</summary>
        public static bool m_blCheckUserControl =>
            CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance is { ProcessAuto: CActorMyPlayer.EAutoType.AT_BATTLE, IsSteered: true };
    }
}
