namespace Tiv;

/// <summary>Changes between the two sets of equipment. After a change both buttons rest for a while.</summary>
internal sealed class EquipSetSwitch : CUIBase
{
    private const float Rest = 10;
    private static readonly Color s_set = CGameUtility.RGBToColor(240, 139, 11);
    private static readonly Color s_otherSet = CGameUtility.RGBToColor(128, 128, 128);

    [Widget] private Button[] _sets = [];
    [Widget] private UICoolTime[] m_arrEquipSetCoolTime = [];

    /// <summary>Before the server is asked.</summary>
    public Action? Changing { get; set; }

    protected override void OnCreate()
    {
        for (int set = 0; set < _sets.Length; set++)
        {
            int chosen = set;
            _sets[set].Clicked.Add(() => Change(chosen));
        }
        CNetHandler.s_Instance.EquipmentSetChanged.Add(Show);
    }

    protected override void OnShown() => Show(0);
    protected override void OnDestroyed() => CNetHandler.s_Instance.EquipmentSetChanged.Remove(Show);

    private void Change(int set)
    {
        if (CNetData.s_Instance.m_MyPlayer.m_nSelectPartSet != set)
        {
            Changing?.Invoke();
            CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl.SetEquipSetting_Check(set);
        }
    }

    private void Show(int _)
    {
        float left = CUIManager.HasInstance ? CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl.m_fEquipSetChangeCooltime ?? 0 : 0;
        for (int set = 0; set < _sets.Length; set++)
        {
            bool worn = CNetData.s_Instance.m_MyPlayer.m_nSelectPartSet == set;
            _sets[set].Node.Child(0).ActiveSelf = worn;
            _sets[set].Node.GetBelow<Label>(inactiveToo: true)!.Color = worn ? s_set : s_otherSet;
            m_arrEquipSetCoolTime[set].Init(Rest, left);
        }
    }
}
