/*
 * Follows the number of granted buffs and represents them all by one entry, SharedBuff, in
 * CTimeContentManager. The button itself is visible only while there are such buffs and the map
 * has creature boons.
 */
using R3;

namespace Tiv;

/// <summary>Shows how many buffs the creatures of the map have granted. They count as a single buff in the list of the player's buffs.</summary>
internal sealed class CUIMonsterBuffInfoButton : CUIBase
{
    private const uint SharedBuff = 10162;
    private const float SharedBuffTime = 20;

    [Widget] private UIButton m_btn = null!;
    [Widget] private Label m_txCount = null!;

    private static ObservableList<uint> Boons => CNetData.s_Instance.MonsterBuff.m_listMonsterBuffId;

    protected override void OnCreate()
    {
        m_btn.Clicked.Add(static () =>
        {
            if (Boons.Count > 0)
            {
                CUIManager.s_Instance.OpenWindow<CUIBuffList>()?.SelectBuffSlot(SharedBuff);
            }
        });
        // Prepending the present count sets the label and visibility at once, without waiting for
        // a change.
        Boons.CountChanged.Prepend(Boons.Count).Subscribe(SetMonsterBuffCount).EndWith(this);
        this.Hear(CNetHandler.s_Instance.ZoneEntered, ActiveOrDeactive);
    }

    private void SetMonsterBuffCount(int nCount)
    {
        CTimeContentManager running = CTimeContentManager.s_Instance;
        if (nCount < 1)
        {
            // The shared entry ends with the last buff. A rise from 1 to 2 changes only the label,
            // as the entry already exists.
            running.EndBuff(SharedBuff);
        }
        else if (!running.DicBuff.ContainsKey(SharedBuff))
        {
            running.AddBuff(SharedBuff, SharedBuffTime);
        }
        m_txCount.Text = nCount == 0 ? "" : $"+ {nCount}";
        ActiveOrDeactive();
    }

    private void ActiveOrDeactive() => ACTIVE = Boons.Count > 0 && CMapManager.HasInstance && CMapManager.s_Instance.HasCreatureBoons;
}
