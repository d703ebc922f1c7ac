using System.Collections;

namespace Tiv;

/// <summary>A large window takes long to bind when it opens first. So they are bound beforehand, a little in each frame.</summary>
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
        foreach (UI_UID uid in MenuEntries.Windows.Prepend(UI_UID.ItemInfo).Concat(Enum.GetValues<UI_UID>().Where(static uid => uid > UI_UID.FullUID)).Distinct()) // popups are quick anyway
        {
            (string path, Node? root) = Registered(uid);
            if (root is null)
            {
                continue;
            }
            Pending<Template> template = Scenes.Assets!.Begin<Template>(path);
            yield return template;
            while (template.Result is { } read && !read.Prepare(Slice))
            {
                yield return null;
            }
        }
    }
}
