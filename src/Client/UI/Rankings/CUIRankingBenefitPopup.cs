/*
 * Borrows the shared character model of CUIManager to show the player with the effect of a ranking
 * buff. SetInfoData opens the popup, dresses the model and shows its picture; ReturnFigure undoes
 * this on closing or destruction. A texture in m_rawPlayer marks the model as borrowed.
 */
namespace Tiv;

/// <summary>Shows the player's character with the effects of a place in the ranking of all worlds.</summary>
internal sealed class CUIRankingBenefitPopup : InnerPopup
{
    [Widget] private Label m_txtRanking = null!;
    [Widget] private Label m_txtBenefitDesc = null!;
    [Widget] private TexturePicture m_rawPlayer = null!;
    private CInstFx? m_worldRankingEffect;

    private static CUIModelCtrl Figure => CUIManager.s_Instance.UIModelCtrl;

    public void SetInfoData(uint buff, int rank)
    {
        CGameTable.SBuffData row = CGameTable.BuffData.GetValue(buff);
        m_txtRanking.Text = CLocalization.Format("Text_WorldRanking_Rankings", rank);
        m_txtBenefitDesc.Text = $"{CLocalization.Format("Text_WorldRanking_Reward_disc", rank)}\n{row.Name}";
        Open();
        Figure.ACTIVE = true;
        Figure.SetCameraForClass();
        m_rawPlayer.Texture = Figure.Picture;
        CNetData.CPlayerGameData me = Data.m_MyPlayer;
        // The first three entries of EquipItemList are item uids, and one that isn't in EquipItem
        // becomes 0. The list must have at least three entries, since worn[2] is read below.
        uint[] worn = [.. me.EquipItemList.Take(3).Select(uid => me.EquipItem.GetValueOrDefault(uid)?.m_item_index ?? 0)];
        Figure.ActorPlayer.InitPlayerUI((EPlayerClass)me.m_bClass, me.m_bHair, worn[0], worn[1], worn[2], petTransIndex: 0);
        Figure.ActorPlayer.SelectAnimation("Stand", immediately: true);
        Figure.LookAtCamera();
        m_worldRankingEffect = row.Effect_Path.Length == 0
            ? null
            : CResManager.s_Instance.AddFX(row.Effect_Path, 0, Figure.ActorPlayer.Node, isImmediately: true);
    }

    public override void Close()
    {
        ReturnFigure();
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        ACTIVE = false;
    }

    /// <summary>
    /// The model belongs to CUIManager and outlives this popup, so it is also given back when the
    /// popup is destroyed without closing.
    /// </summary>
    protected override void OnDestroyed() => ReturnFigure();

    private void ReturnFigure()
    {
        // Nothing is borrowed, or it has already been returned. This makes a second call harmless,
        // as when destruction follows Close.
        if (m_rawPlayer.Texture == null)
        {
            return;
        }
        m_rawPlayer.Texture = null;
        m_worldRankingEffect.Alive()?.DeleteFx();
        Figure.ActorPlayer.RestoreResource();
        Figure.ACTIVE = false;
    }
}
