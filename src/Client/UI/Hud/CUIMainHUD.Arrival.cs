using System.Globalization;

namespace Tiv;

/// <summary>Shows a new player only their health, the quest and the map at first. The other parts appear one after another, as the template says.</summary>
internal sealed partial class CUIMainHUD
{
    private const string Arriving = "arrive";

    /// <summary>Animations of parts that haven't appeared yet. Null before the first check.</summary>
    private List<Tween>? _arriving;
    private bool _arrives;

    /// <summary>Some parts haven't appeared yet. No lesson should point to the menu until then.</summary>
    public bool IsArriving => _arriving is not { Count: 0 };

    private static string ArrivedKey =>
        string.Create(CultureInfo.InvariantCulture, $"Display_Arrived_{CNetData.s_Instance.MyPlayerID}");

    private void Arrive()
    {
        if (_arriving == null && _player != null)
        {
            _arriving = CNetData.s_Instance.m_MyPlayer.m_bLevel == 1 && Preferences.Current.Get(ArrivedKey, 0) == 0
                ? Node.AllBelow<Tween>().FindAll(static part => part.Id == Arriving) : [];
            _arriving.ForEach(part =>
            {
                part.Rewind();
                part.Completed.Add(() => _arriving.Remove(part));
            });
        }
        if (_arriving is not { Count: > 0 })
        {
            return;
        }
        // parts only appear while the player can see the display; otherwise they would all be there at once after a talk
        bool seen = CUIManager.s_Instance.GetCurrentWindow == null
            && !CUIManager.s_Instance.IsTalking
            && !CUIManager.s_Instance.IsRewarding
            && !CLoading.Background;
        if (seen != _arrives)
        {
            _arrives = seen;
            foreach (Tween part in _arriving)
            {
                if (seen)
                {
                    part.Play();
                }
                else
                {
                    part.Pause();
                }
            }
            Preferences.Current.Set(ArrivedKey, 1);
        }
    }
}
