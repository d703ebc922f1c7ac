/*
 * Opens the windows of WindowTable one after another, presses their first buttons and closes them
 * again. Failures are collected with the name of the window instead of ending the test, so one run
 * reports them all.
 */
namespace Tiv;

/// <summary>Each window has to open, react to its buttons, and close.</summary>
public sealed partial class DisplayTests
{
    private const int ButtonsTried = 4;

    /// <summary>Left out, because they end the test or leave the game.</summary>
    private static readonly UI_UID[] s_kept = [UI_UID.None, UI_UID.MainHUD, UI_UID.SleepMode];

    [Fact]
    public void EveryWindowOpensUsesItsFirstButtonsAndCloses()
    {
        Begin();
        List<string> troubles = [];
        foreach (UI_UID uid in WindowTable.Opened.Except(s_kept))
        {
            try
            {
                CUIWindow? window = CUIManager.s_Instance.OpenWindow(uid);
                WorldFixture.Run(0.2f);
                // The buttons are looked up again in each round, because a press may close the
                // window or change its buttons. A missing or disabled button ends the round.
                for (int at = 0;
                    at < ButtonsTried
                        && window.Alive()?.Node.ActiveBelow<UIButton>().ElementAtOrDefault(at) is { Interactable: true } button;
                    at++)
                {
                    button.Clicked.Raise();
                    WorldFixture.Run(0.1f);
                }
                CUIManager.s_Instance.CloseAllActivePopup();
                CUIManager.s_Instance.CloseWindow(uid);
                WorldFixture.Run(0.1f);
            }
            catch (Exception trouble)
            {
                troubles.Add($"{uid}: {trouble}");
            }
            // Errors that were logged rather than thrown are taken after each window, so they are
            // reported under its name.
            troubles.AddRange(FreshStateAttribute.TakeErrors().Select(error => $"{uid}: {error}"));
        }
        Assert.True(troubles.Count == 0, string.Join("\n\n", troubles));
    }
}
