namespace Tiv;

/// <summary>The root of a scene that fills the whole screen.</summary>
internal abstract class CUIScreen : CUIBase
{
    protected abstract CGameManager.EGameStep Step { get; }

    /// <summary>Offers the back key; true when it was used.</summary>
    public virtual bool OnEscape() => false;

    protected override void OnCreate() => CGameManager.s_Instance.SetGameStepObject(Step, this);
}
