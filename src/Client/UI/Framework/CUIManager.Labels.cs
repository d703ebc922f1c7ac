namespace Tiv;

/// <summary>
/// Labels over the heads of actors. They move in every frame, so they lie on a canvas of their own: the windows stay as they
/// were drawn.
/// </summary>
internal sealed partial class CUIManager
{
    private const int LabelOrder = 5;

    private Canvas _labels = null!;
    private CMainCamera? _camera;

    public Node LabelRoot => m_LabelRoot;
    public Vector2 GetCanvasSize => _labels.Size;

    /// <summary>The display, boxes and what is told over it hide names, and so do the numbers that rise after a kill, and in a talk the speaker's portrait and words.</summary>
    public void CoverLabels() =>
        DisplayCover.Refresh(m_UIMainHUD.Alive()?.Node, m_NoticeRoot, m_PopupWindowRoot, m_PopupTopWindowRoot, m_Lesson.Cover, CUIResources.s_Instance.Notice.Node, GetWindow(UI_UID.RewardFX).Alive()?.Node,
            GetWindow(UI_UID.QuestDialogue).Alive()?.Node);

    protected override void OnFrame()
    {
        if (CMainCamera.HasInstance && !ReferenceEquals(_camera, CMainCamera.s_Instance))
        {
            _camera = CMainCamera.s_Instance; // each map brings its own
            _camera.Placed.Add(CUILabel.UpdateAll);
        }
        PlaceNotices();
        ShowQuestRewards();
    }

    private void LayLabels()
    {
        var root = new Node("LabelCanvas");
        Scenes.Keep(root);
        root.Add<UIBox>();
        _labels = root.Add<Canvas>();
        _labels.Order = LabelOrder;
        m_LabelRoot.SetParent(root, keepWorld: false);
    }

    private void RemoveLabels()
    {
        if (_labels == null)
        {
            return; // a second one, which never came to life
        }
        Destroy(_labels.Node);
    }
}
