using System.Collections;

namespace Tiv;

/// <summary>
/// A large window takes long to bind when it opens first. So those of the menu are bound beforehand, a little in each frame;
/// the others are small.
/// </summary>
internal sealed partial class CUIManager
{
    private static readonly TimeSpan Slice = TimeSpan.FromMilliseconds(1.5);
    private bool _prepares;

    /// <summary>The player stands in the world and looks around.</summary>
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
            while (template.Result is { } read && !read.Prepare(Slice))
            {
                yield return null;
            }
        }
    }
}
