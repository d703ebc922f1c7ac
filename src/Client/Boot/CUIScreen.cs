namespace Tiv;

/// <summary>Base of screens that are the root of a scene of their own.</summary>
internal abstract class CUIScreen : CUIBase
{
    protected abstract CGameManager.EGameStep Step { get; }

    /// <summary>Handles the back key. True if the screen has used it.</summary>
    public virtual bool OnEscape() => false;

    /// <summary>The buttons that lead on, the topmost first. The enter key presses the first that isn't covered.</summary>
    protected virtual UIButton[] Onward => [];

    /// <summary>Handles the enter key.</summary>
    public void OnEnter() =>
        Array.Find(Onward, static button =>
            button is { Running: true, Usable: true } && UIPointers.IsOnTop(button.Node, button.Node.Get<UIBox>()!.ScreenMiddle))?.Tap();

    protected override void OnCreate() => CGameManager.s_Instance.SetGameStepObject(Step, this);
}
