namespace Tiv;

/// <summary>Whoever is new sees their health, the quest and the map first. The rest follows by and by; the template says when.</summary>
internal sealed partial class CUIMainHUD
{
    private const string Arriving = "arrive";

    /// <summary>What isn't there yet.</summary>
    private List<Tween>? _arriving;
    private bool _arrives;

    /// <summary>Nothing should lead to the menu before it is there.</summary>
    public bool IsArriving => _arriving is not { Count: 0 };

    private static string ArrivedKey => string.Create(System.Globalization.CultureInfo.InvariantCulture, $"Display_Arrived_{CNetData.s_Instance.MyPlayerID}");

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
        // whatever came behind a talk or a reward would stand there all at once afterwards
        bool seen = CUIManager.s_Instance.GetCurrentWindow == null && !CUIManager.s_Instance.IsTalking && !CUIManager.s_Instance.IsRewarding && !CLoading.Background;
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
