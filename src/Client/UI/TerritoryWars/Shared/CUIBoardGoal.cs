namespace Tiv;

/// <summary>A goal on the board of a war. If the player presses it, their character goes there, and it stays pressed until they arrive or stop.</summary>
internal abstract class CUIBoardGoal : CUIBase
{
    private const float Near = 3;

    [Widget] protected Picture m_imgIcon = null!;
    [Widget] protected Label m_text = null!;
    [Widget] private UIToggle m_Button = null!;

    protected CEditorObject Placed { get; private set; } = null!;
    private uint Batch => Placed.m_baseProperties.m_nIndex;

    protected void SetGoal(CEditorObject placed, string text) => (Placed, m_text.Text) = (placed, text);

    protected override void OnCreate() => m_Button.Changed.Add(TargetMovePos);

    protected override void OnFrame() =>
        m_Button.SetQuietly(CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.Wish.MoveTower?.Goal == Batch);

    private void TargetMovePos(bool isOn)
    {
        if (!CActorMyPlayer.HasInstance)
        {
            return;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        if (isOn)
        {
            player.MarchTo(new SMoveTower(Placed.GetPosition(), Near, Batch, Placed.m_objectProperties.m_objectType));
        }
        else
        {
            player.EndMarch();
        }
    }
}
