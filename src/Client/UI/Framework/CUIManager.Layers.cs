/*
 * Keeps the nodes under which windows, notices and labels hang, and finds the one that belongs to
 * a Layer, so that callers needn't know the tree.
 */
namespace Tiv;

internal sealed partial class CUIManager
{
    /// <summary>
    /// Moved by LayLabels onto a canvas of its own, so RootOf has no layer for it.
    /// </summary>
    private Node m_LabelRoot = null!;
    private Node m_MainEndRoot = null!;
    private Node m_NoticeRoot = null!;
    private Node m_NoticePlaces = null!;
    private Node m_NoticeEdge = null!;
    private Node m_goFullScreenBack = null!;
    private Node m_FulllWindowRoot = null!;
    private Node m_PopupWindowRoot = null!;
    private Node m_PopupTopWindowRoot = null!;
    private Node m_PopupFXWindowRoot = null!;
    private CUILesson m_Lesson = null!;

    /// <summary>Warns of low health while a full window hides the fight.</summary>
    private Node m_DeadFX = null!;

    /// <summary>
    /// Null for a layer without an entry, and also while a node hasn't been set yet. Screen and
    /// Sleep take their nodes from other classes.
    /// </summary>
    private Node? RootOf(Layer layer) => layer switch
    {
        Layer.Display => m_MainEndRoot,
        Layer.EdgeNotice => m_NoticeEdge,
        Layer.TopNotice => m_NoticePlaces,
        Layer.GreatNotice => m_NoticeRoot,
        Layer.Full => m_FulllWindowRoot,
        Layer.Popup => m_PopupWindowRoot,
        Layer.TopPopup => m_PopupTopWindowRoot,
        Layer.Effect => m_PopupFXWindowRoot,
        Layer.Highest => Node,
        Layer.Screen => CUIResources.s_Instance.CanvasObject,
        Layer.Sleep => CSleepMode.SleepModeRoot,
        _ => null,
    };
}
