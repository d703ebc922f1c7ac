/*
 * Pins one gift to its place on the gauge and switches its look between out of reach, ready to
 * claim and claimed. SetData fills in the picture, points and button; Show then only sets states.
 */
namespace Tiv;

/// <summary>A gift on the gauge of a <see cref="LimitedGacha"/>.</summary>
internal sealed class LimitedGachaReward : CUIBase
{
    [Widget] private Node RewardsCompleted = null!;
    [Widget] private Node RewardsFX = null!;
    [Widget] private UIButton ButtonReward = null!;
    [Widget] private Picture imageReward = null!;
    [Widget] private Label TextNumber = null!;
    [Widget] private Node GoPointOn = null!;
    [Widget] private Node GoPointOff = null!;

    /// <param name="share">Where the gift stands on the gauge, from 0 to 1.</param>
    public void SetData(CGameTable.SItemData? gift, int points, float share, Action tap)
    {
        ACTIVE = true;
        // Both anchors are the same point, so the gift sits at one spot: a share of 0.25 puts it a
        // quarter along the gauge.
        Node.Get<UIBox>()!.SetAnchors(new Vector2(share, 0.5f), new Vector2(share, 0.5f));
        imageReward.Sprite = CSpriteAtlas.GetItemSprite(gift?.m_Icon_Img ?? "");
        TextNumber.Text = StringHelper.GroupSeparator(points);
        ButtonReward.Clicked.Add(tap);
    }

    /// <summary>
    /// An unreached gift counts as unclaimed whatever claimed says, and its button stays enabled,
    /// so it can still be tapped.
    /// </summary>
    public void Show(bool reached, bool claimed)
    {
        GoPointOn.ActiveSelf = reached;
        GoPointOff.ActiveSelf = !reached;
        RewardsCompleted.ActiveSelf = reached && claimed;
        RewardsFX.ActiveSelf = reached && !claimed;
        ButtonReward.Enabled = !(reached && claimed);
    }
}
