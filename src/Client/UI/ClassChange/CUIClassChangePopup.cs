/*
 * Lets the player pick another class and one of its hairs, and hands both to
 * CUIClassChangeInfoPopup; no purchase is requested here. UIInitial creates the figure, ties the
 * toggles to ChangeClass and ChangeHair, and then switches one class on, which fills the rest of
 * the popup. Those two methods keep m_nSelectClass and m_nSelectHair in step with the figure, and
 * the select button passes them on. OnFrame fades the figure in, and OnDestroyed removes it
 * together with the gesture.
 */
namespace Tiv;

/// <summary>Chooses another class and its hair. The figure shows how it looks, and can be turned with a finger.</summary>
[Window(UI_UID.ClassChangePopup, "UI/ClassChangePopup", Layer.Popup)]
internal sealed class CUIClassChangePopup : CUIPopup
{
    private const EPlayerClass FirstClass = EPlayerClass.PC_WARRIOR;

    /// <summary>Seconds until the figure is fully visible.</summary>
    private const float FadeIn = 1;

    /// <summary>The classes in their order, as are their faces.</summary>
    [Widget] private Toggle[] m_toggleJob = [];
    [Widget] private Picture[] m_imgJobFace = [];
    [Widget] private Toggle[] m_toggleHair = [];
    [Widget] private Toggle[] m_toggleEquip = [];
    [Widget] private Label m_txtJobName = null!;
    [Widget] private Label m_txtJobExplain = null!;
    [Widget] private Picture _ability = null!;
    [Widget] private TexturePicture m_rawPlayer = null!;
    [Widget] private Button m_btnSelect = null!;
    [Widget] private Button m_btnCancel = null!;
    private readonly PanGesture _turn = new();
    private CUIClassChangeModelCtrl ccModelCtrl = null!;
    private EPlayerClass m_nSelectClass;
    private int m_nSelectHair;

    private static EPlayerClass MyClass => (EPlayerClass)CNetData.s_Instance.m_MyPlayer.m_bClass;

    protected override void UIInitial()
    {
        base.UIInitial();
        ccModelCtrl = CUIClassChangeModelCtrl.Create();
        (m_rawPlayer.Texture, m_rawPlayer.Color) = (ccModelCtrl.Picture, Color.White.WithAlpha(0));
        for (int at = 0; at < m_toggleJob.Length; at++)
        {
            EPlayerClass playerClass = FirstClass + at;
            m_toggleJob[at].Node.Name = $"Class {(int)playerClass}";
            // The character's own class is no valid choice, so its whole entry is hidden, not just
            // the toggle.
            m_toggleJob[at].Node.Parent!.ActiveSelf = playerClass != MyClass;
            m_toggleJob[at].Node.GetBelow<Label>()!.Text = CGameUtility.GetClassName(playerClass);
            m_imgJobFace[at].Sprite = CGameUtility.GetClassFaceSprite(playerClass);
            OnChosen(m_toggleJob[at], () => ChangeClass(playerClass));
        }
        for (int at = 0; at < m_toggleHair.Length; at++)
        {
            // A lambda captures the loop variable itself, not its current value. Without this
            // copy, every toggle would pass the final count instead of its own position.
            int choice = at;
            OnChosen(m_toggleHair[at], () => ChangeHair(choice));
            // The outfit only dresses the figure and isn't handed to the info popup. One loop
            // serves both arrays, so there must be at least as many outfit toggles as hair
            // toggles.
            OnChosen(m_toggleEquip[at], () => ccModelCtrl.Figure.OnChangeEquipSet(choice));
        }
        m_btnCancel.Clicked.Add(OnCloseButton);
        m_btnSelect.Clicked.Add(() =>
        {
            CUIManager.s_Instance.GetWindow<CUIClassChangeInfoPopup>()?.RefreshClassChangeInfo(m_nSelectClass, m_nSelectHair);
            OnCloseButton();
        });
        _turn.Area = m_rawPlayer.Node;
        _turn.Updated.Add(swipe =>
        {
            if (swipe.State == GestureState.Executing)
            {
                ccModelCtrl.Turn(swipe.Moved.X);
            }
        });
        Gesture.Add(_turn);
        // Comes last, because the handlers added above have to react to it. A warrior starts with
        // the archer, everyone else with the warrior, so the hidden entry is never preselected.
        m_toggleJob[(MyClass == FirstClass ? EPlayerClass.PC_ARCHER : FirstClass) - FirstClass].On = true;
    }

    protected override void OnFrame() =>
        m_rawPlayer.Color = Color.White.WithAlpha(Math.Min(1, m_rawPlayer.Color.A + GameTimer.DeltaTime / FadeIn));

    protected override void OnDestroyed()
    {
        Gesture.Remove(_turn);
        if (ccModelCtrl != null)
        {
            Destroy(ccModelCtrl.Node);
        }
        base.OnDestroyed();
    }

    private static void OnChosen(Toggle toggle, Action chosen) => toggle.Changed.Add(on =>
    {
        if (on)
        {
            chosen();
        }
    });

    /// <summary>Every class begins with its first hair and outfit.</summary>
    private void ChangeClass(EPlayerClass playerClass)
    {
        m_nSelectClass = playerClass;
        m_nSelectHair = (int)PresetFigure.HairOf(playerClass).FirstOrDefault();
        // Set quietly so that ChangeHair doesn't run; OnChangeClass below already gives the figure
        // its first hair.
        m_toggleHair[0].SetQuietly(true);
        m_toggleEquip[0].SetQuietly(true);
        ccModelCtrl.Figure.OnChangeClass(playerClass, m_nSelectHair);
        m_txtJobName.Text = CGameUtility.GetClassName(playerClass);
        m_txtJobExplain.Text = PresetFigure.DescriptionOf(playerClass);
        _ability.Sprite = CGameUtility.GetClassSprite(playerClass);
    }

    private void ChangeHair(int choice)
    {
        // A position beyond the class's hairs yields 0 and is ignored: with two hairs, choice 2
        // leaves the previous hair in place.
        if (PresetFigure.HairOf(m_nSelectClass).ElementAtOrDefault(choice) is not 0 and var hair)
        {
            m_nSelectHair = (int)hair;
            ccModelCtrl.Figure.OnChangeHair(m_nSelectHair);
        }
    }
}
