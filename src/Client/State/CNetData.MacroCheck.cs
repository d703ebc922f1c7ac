namespace Tiv;

/// <summary>How the player used the fight buttons; the server tells players from programs by it.</summary>
internal sealed partial class CNetData
{
    public const int MAX_TARGET_OPTION_COUNT = 7;

    public CMacroHitClickData m_macroHitData { get; set; } = new();

    /// <summary>How often windows were opened that programs open too, by the kinds of <see cref="GameDefine.MACRO_CHECK"/>.</summary>
    public Dictionary<int, int> m_DicMacroUIData { get; } = [];

    public void AddMacroUICheckData(int type) => m_DicMacroUIData[type] = m_DicMacroUIData.GetValueOrDefault(type) + 1;

    public sealed class CMacroHitClickData : IWireRecord
    {
        public uint m_nPlayerUID;
        public uint m_nMacroCheckIndex;
        public uint m_nMapIndex;
        public long m_lStartTime;
        public long m_lEndTime;
        public int m_nAttackButtonCount;
        public int m_nTargetChangeButtonCount;
        public int m_nTargetChangeCountduringAuto;
        public int m_nTargetSelectCountduringAuto;
        public int m_nTeleportCountduringAuto;
        public readonly bool[] m_aryAttackButtonOption = new bool[MAX_TARGET_OPTION_COUNT];
        public readonly bool[] m_aryTargetChangeButtonOption = new bool[MAX_TARGET_OPTION_COUNT];
        public int m_nTargetTabChangeCountduringAuto;

        /// <summary>A search for targets listed another player.</summary>
        public bool m_blCheckListPKPlayer;

        /// <summary>The character fights by itself, but the player steers it.</summary>
        public static bool m_blCheckUserControl => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance is { ProcessAuto: CActorMyPlayer.EAutoType.AT_BATTLE, IsSteered: true };

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPlayerUID);
            wire.Field(ref m_nMacroCheckIndex);
            wire.Field(ref m_nMapIndex);
            wire.Field(ref m_lStartTime);
            wire.Field(ref m_lEndTime);
            wire.Field(ref m_nAttackButtonCount);
            wire.Field(ref m_nTargetChangeButtonCount);
            wire.Field(ref m_nTargetChangeCountduringAuto);
            wire.Field(ref m_nTargetSelectCountduringAuto);
            wire.Field(ref m_nTeleportCountduringAuto);
            wire.Fields(m_aryAttackButtonOption);
            wire.Fields(m_aryTargetChangeButtonOption);
            wire.Field(ref m_nTargetTabChangeCountduringAuto);
        }
    }
}
