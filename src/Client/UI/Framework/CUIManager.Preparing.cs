using System.Collections;

namespace Tiv;

/// <summary>Prepares the windows of the main menu, a little in each frame. Otherwise large windows would open slowly the first time.</summary>
internal sealed partial class CUIManager
{
    private static readonly TimeSpan s_slice = TimeSpan.FromMilliseconds(1.5);
    private bool _prepares;

    /// <summary>Begins once the player has arrived in the world.</summary>
    public void PrepareWindows()
    {
        if (!_prepares)
        {
            _prepares = true;
            StartRoutine(Prepare());
        }
    }

    private IEnumerator Prepare()
    {
        foreach (string path in MenuEntries.Windows.Prepend(WindowTable.Find(UI_UID.ItemInfo)!).Select(static window => window.Template))
        {
            Pending<Template> template = Scenes.Assets!.Begin<Template>(path);
            yield return template;
            while (template.Result is { } read && !read.Prepare(s_slice))
            {
                yield return null;
            }
        }
    }
}
