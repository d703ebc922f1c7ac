/*
 * Draws one selectable world of the list and passes a click on it to the callback given with the
 * world. SetWorldSlot fills the slot and leaves the wording and colour of the load to ServerState,
 * which turns a status number into a label.
 */
namespace Tiv;

/// <summary>A world in the list.</summary>
internal sealed class CWorldListSlot : CUIBase
{
    private Label m_txtWorldName = null!;
    private Label m_txtServerState = null!;
    private Node m_goNew = null!;
    private Node m_goRecommend = null!;
    private Node m_goEvent = null!;
    private Node m_goSelected = null!;
    private Node m_goCannotCreate = null!;
    private UIButton m_btnSelect = null!;
    private Action<CServerObject>? m_Select;

    public CServerObject World { get; private set; } = new();

    public void SetWorldSlot(CServerObject world, Action<CServerObject> select)
    {
        (World, m_Select) = (world, select);
        m_txtWorldName.Text = world.Name;
        ServerState.Show(world.serverStatus, m_txtServerState);
        m_goNew.ActiveSelf = world.serverLabel == 1;
        m_goRecommend.ActiveSelf = world.serverLabel == 5;
        m_goEvent.ActiveSelf = world.serverLabel == 10;
        // Any value but 1 shows the mark, including the 0 of a field that was never filled.
        m_goCannotCreate.ActiveSelf = world.newCreateUser != 1;
    }

    /// <summary>
    /// SetWorldSlot leaves this mark alone, so a slot given another world keeps it until this is
    /// called.
    /// </summary>
    public void SetSelect(bool on) => m_goSelected.ActiveSelf = on;

    protected override void OnCreate() => m_btnSelect.Clicked.Add(() => m_Select?.Invoke(World));
}

/// <summary>How full a world is, in words and colour.</summary>
internal static class ServerState
{
    /// <summary>
    /// Text keys do not follow the status numbers: 0 uses key 2, while 1 uses key 1. An unlisted
    /// status such as 7 leaves the label empty.
    /// </summary>
    public static void Show(uint state, Label text)
    {
        (string key, Color colour) = state switch
        {
            0 => ("Text_ServerState2", new Color(0.2f, 1, 1)),
            1 => ("Text_ServerState1", new Color(0, 1, 0)),
            10 => ("Text_ServerState3", new Color(1, 1, 0.2f)),
            20 => ("Text_ServerState4", new Color(1, 0.2f, 1)),
            200 or 210 => ("Text_ServerState5", new Color(1, 0, 0)),
            _ => ("", default),
        };
        text.Text = key.Length > 0 ? CLocalization.GetValue(key) : "";
        text.Color = NameColors.Painted(colour);
    }
}
