/*
 * Fills two lists with the two effects of each version and sends the player's choice, 0 to keep
 * the old line and 1 to take the new one. The buttons don't hide the panel; the engrave page does
 * so when its state changes.
 */
namespace Tiv;

/// <summary>Shows an engraved line beside its rerolled version, for the player to choose one.</summary>
internal sealed class EngraveReGrantPanel : CUIBase
{
    [Widget] private AbilityList _before = null!;
    [Widget] private AbilityList _after = null!;
    [Widget] private Button keepButton = null!;
    [Widget] private Button changeButton = null!;

    public void Open(CNetData.StStoneEngrave now, CNetData.StStoneEngrave offered)
    {
        ACTIVE = true;
        _before.Show([(uint)now.m_nStoneEffectIdx, (uint)now.m_nEngraveEffectIdx]);
        _after.Show([(uint)offered.m_nStoneEffectIdx, (uint)offered.m_nEngraveEffectIdx]);
    }

    protected override void OnCreate()
    {
        keepButton.Clicked.Add(static () => CNetHandler.s_Instance.cs_stone_engrave_regrant_confirm_req(0));
        changeButton.Clicked.Add(static () => CNetHandler.s_Instance.cs_stone_engrave_regrant_confirm_req(1));
    }
}
