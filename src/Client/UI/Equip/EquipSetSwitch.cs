namespace Tiv;

/// <summary>Switches between the two sets of equipment. Talents change with them.</summary>
internal sealed class EquipSetSwitch : CUIBase
{
    private const float SetChangeTime = 10;
    private static readonly Color s_set = CGameUtility.RGBToColor(240, 139, 11);
    private static readonly Color s_otherSet = CGameUtility.RGBToColor(128, 128, 128);

    // The first child of each button marks the set that is worn.
    [Widget] private List<Button> m_btnSets = [];
    [Widget] private List<UICoolTime> m_arrEquipSetCoolTime = [];

    /// <summary>Raised when the player touches the set that isn't worn.</summary>
    public Signal<int> Chosen { get; } = new();

    public void Show()
    {
        int worn = CNetData.s_Instance.m_MyPlayer.m_nSelectPartSet;
        float left = CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl.m_fEquipSetChangeCooltime ?? 0;
        for (int set = 0; set < m_btnSets.Count; set++)
        {
            m_btnSets[set].Node.Child(0).ActiveSelf = set == worn;
            m_btnSets[set].Node.GetBelow<Label>()!.Color = set == worn ? s_set : s_otherSet;
            m_arrEquipSetCoolTime[set].Init(SetChangeTime, left);
        }
    }

    protected override void OnCreate()
    {
        for (int set = 0; set < m_btnSets.Count; set++)
        {
            int touched = set;
            m_btnSets[set].Clicked.Add(() =>
            {
                if (touched != CNetData.s_Instance.m_MyPlayer.m_nSelectPartSet)
                {
                    Chosen.Raise(touched);
                }
            });
        }
    }
}
