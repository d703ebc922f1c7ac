namespace Tiv;

/// <summary>Parts and settings that several windows share: the bar of quick slots, the bag, and the last choice of what to craft.</summary>
internal sealed partial class CUIManager
{
    private Node? m_QuickSlotManagerRespawn;
    private CUIModelCtrl? m_UIModelCtrl;
    private CUIPetCtrl? m_UIPetCtrl;

    /// <summary>The 3D character shown in windows. It is made when the first window needs it.</summary>
    public CUIModelCtrl UIModelCtrl => m_UIModelCtrl = m_UIModelCtrl.Alive() ?? CUIModelCtrl.Create();

    public CUIPetCtrl UIPetCtrl => m_UIPetCtrl = m_UIPetCtrl.Alive() ?? CUIPetCtrl.Create();

    /// <summary>The bag, null until it is first needed. Windows that show it borrow this one.</summary>
    public CUIInven? UIInven { get; set; }

    public CUIInven? GetorCreateUIInven =>
        UIInven.Alive() ?? CUIUtile.AddChildGetComponent<CUIInven>(CUIResources.s_Instance.CanvasObject, "UI/Inventory");

    /// <summary>Name of the achievement that allows enchanting several things at once.</summary>
    public string m_strMultiEnchantConditionName { get; private set; } = "";
    public int m_nMultiEnchantConditionStep { get; private set; }

    /// <summary>Enchanting several things at once is allowed. Once true, it stays true.</summary>
    public bool MultiEnchant_Require { get; private set; }

    public CItemMakeSettingData ItemMakeSettingData { get; } = new();

    /// <summary>Moves the bar of quick slots into a window.</summary>
    public void SetQuickSlotRespawn(Node parent, UI_UID owner)
    {
        if (m_UIMainHUD is { UIQuickSlotManager: { } bar })
        {
            m_QuickSlotManagerRespawn ??= bar.Node.Parent;
            bar.SetParent(parent, owner);
        }
    }

    public void RestoreQuickSlotRespawn()
    {
        if (m_QuickSlotManagerRespawn != null)
        {
            m_UIMainHUD?.UIQuickSlotManager.SetParent(m_QuickSlotManagerRespawn, UI_UID.MainHUD);
        }
    }

    public void SetMultiEnchantConditionInfo()
    {
        foreach (uint key in CGameTable.AchievementData.GetKeyList())
        {
            if (IsMultiEnchantCondition(key))
            {
                CGameTable.SAchievementData row = CGameTable.AchievementData.GetValue(key);
                m_strMultiEnchantConditionName = CLocalization.GetValue(row.InfoText);
                m_nMultiEnchantConditionStep = row.Step;
                return;
            }
        }
    }

    private static bool IsMultiEnchantCondition(uint key) => CGameTable.AchievementData.TryGet(key, out var row)
        && row.Group == CGameTable.GameConfig.MultiEnchantAchieveGroup && row.TargetCount == CGameTable.GameConfig.MultiEnchantAchieveCount;

    internal sealed class CItemMakeSettingData
    {
        public int _nFilterIndex { get; private set; }
        public EPlayerClass _nClass { get; private set; }
        public int _nMainCategoryIndex { get; private set; } = 1;
        public int _nSubCategoryIndex { get; private set; }

        /// <summary>A filter of -1 leaves the last filter as it was.</summary>
        public void SaveSetting(EPlayerClass playerClass, int mainCategory, int subCategory, int filter)
        {
            _nClass = playerClass;
            _nMainCategoryIndex = mainCategory;
            _nSubCategoryIndex = subCategory;
            _nFilterIndex = filter == -1 ? _nFilterIndex : filter;
        }

        public void Clear() => SaveSetting(0, 1, 0, 0);
    }
}
