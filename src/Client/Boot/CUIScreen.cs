namespace Tiv;

/// <summary>The root of a scene that fills the whole screen.</summary>
internal abstract class CUIScreen : CUIBase
{
    protected abstract CGameManager.EGameStep Step { get; }

    /// <summary>Offers the back key; true when it was used.</summary>
    public virtual bool OnEscape() => false;

    /// <summary>The buttons that lead on, those in front first: enter presses the one that is in reach.</summary>
    protected virtual UIButton[] Onward => [];

    /// <summary>Offers the enter key.</summary>
    public void OnEnter() =>
        Array.Find(Onward, static button => button is { Running: true, Usable: true } && UIPointers.IsOnTop(button.Node, button.Node.Get<UIBox>()!.ScreenMiddle))?.Tap();

    protected override void OnCreate() => CGameManager.s_Instance.SetGameStepObject(Step, this);
}
