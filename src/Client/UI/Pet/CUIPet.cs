/*
 * Hosts the pet tabs and looks after the layers that open above them. OpenView closes the item
 * info and the active layers before the base class switches the view, so that nothing from one tab
 * stays over the next. Escape closes one layer for each press and reaches the base class only when
 * no active layer takes the key. UIInitial also ties the window to two network events, one of
 * which closes the layers and the other shows a transcendence result.
 */
namespace Tiv;

/// <summary>The window for pets, with a tab for each subject. It is created anew each time and begins with the list.</summary>
[Window(UI_UID.Pet, "UI/PetWindow", Layer.Full, Button = "Btn_Pet", Content = [ContentDefine.CONTENT_PET])]
internal sealed class CUIPet : CUIGroupWindow
{
    [Widget] private CUIPetListView m_PetListView = null!;
    [Widget] private CUIPetAdventureView m_PetAventureView = null!;
    [Widget] private UIButton m_btnRepick = null!;

    public CUIPetAdventureView Adventures => m_PetAventureView;

    public static void CloseItemInfo()
    {
        if (CUIManager.s_Instance.IsVisible(UI_UID.ItemInfo))
        {
            CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
        }
    }

    public override void OpenView(int viewID)
    {
        CloseItemInfo();
        CloseLayers();
        base.OpenView(viewID);
    }

    public override bool Escape()
    {
        if (Layers.LastOrDefault(static layer => layer.TakesBackKey) is { } open)
        {
            open.Close();
            return true;
        }
        return base.Escape();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnRepick.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.PetRepickPopup));
        this.Hear(CNetHandler.s_Instance.PetTranscended, OnTranscended);
        this.Hear(CNetHandler.s_Instance.ChoiceLost, CloseLayers);
    }

    private PetLayer[] Layers => [.. Node.ActiveBelow<PetLayer>().Where(static layer => layer.ACTIVE)];

    /// <summary>
    /// Layers builds a new array on each read, so closing a layer can't disturb this loop.
    /// </summary>
    private void CloseLayers() => Array.ForEach(Layers, static layer => layer.Close());

    private void OnTranscended(CNetHandler.PetTranscendence result)
    {
        m_PetListView.ClearMaterial();
        CUIManager.s_Instance.OpenWindow<CUIPetTranscendResultWindow>()?.SetTransResult(result);
    }
}
