namespace Tiv;

/// <summary>Labels over the heads of characters and creatures. They move in every frame, so they have a canvas of their own: the windows needn't be drawn again.</summary>
internal sealed partial class CUIManager
{
    private const int LabelOrder = 5;

    private Canvas _labels = null!;
    private CMainCamera? _camera;

    public Node LabelRoot => m_LabelRoot;
    public Vector2 GetCanvasSize => _labels.Size;

    public CUILesson Lesson => m_Lesson;

    protected override void OnFrame()
    {
        if (CMainCamera.HasInstance && !ReferenceEquals(_camera, CMainCamera.s_Instance))
        {
            _camera = CMainCamera.s_Instance; // each map has its own camera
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
            return; // this manager was a duplicate and was never set up
        }
        Destroy(_labels.Node);
    }
}
