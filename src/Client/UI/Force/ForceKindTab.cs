/*
 * Links one tab to one force: Set binds the type and a callback that runs only when the toggle
 * goes on, and UpdateText refreshes the lock and the level each time the window draws.
 */
namespace Tiv;

/// <summary>The tab of a force. It shows a lock until the player has the level for it.</summary>
internal sealed class ForceKindTab : CUIBase
{
    [Widget] private Toggle _toggle = null!;
    [Widget] private Label tabText = null!;
    [Widget] private Label _level = null!;
    [Widget] private Node limitImage = null!;

    public EForceType Type { get; private set; }

    public void Set(EForceType type, Action<EForceType> chosen)
    {
        Type = type;
        NAME = $"Force {(int)type}";
        tabText.Text = CNetData.ForceContainer.NameOf(type);
        _toggle.Changed.Add(on =>
        {
            if (on)
            {
                chosen(type);
            }
        });
    }

    public void Choose() => _toggle.On = true;

    public void UpdateText()
    {
        // Force 2 reads entry 1. A missing entry gives 0, which leaves the tab unlocked; with an
        // entry of 40, a player of level 35 sees the lock and level 40.
        int opensAt = CGameTable.GameConfig.ForceOpenLevel.ElementAtOrDefault((int)Type - 1);
        bool locked = CNetData.s_Instance.m_MyPlayer.m_bLevel < opensAt;
        int level = CNetData.s_Instance.Forces.GetForceLevel(Type);
        limitImage.ActiveSelf = locked;
        _level.Text = locked ? CUIForceExp.LevelText(opensAt) : level > 0 ? CUIForceExp.LevelText(level) : "";
    }
}
