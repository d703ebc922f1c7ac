using System.Collections;
using System.Text.Json;

namespace Tiv;

/// <summary>The choice of a world. The last one is saved with its addresses for the next start.</summary>
internal sealed partial class CUILogin
{
    private const string ListVersion = "ServerListVersion";
    private const string Environment = "ConnectServer";
    private const string WorldIndex = "WorldIndex";
    private const string WorldName = "WorldName";
    private const string WorldHosts = "WorldHosts";

    private Node m_goWorldListWindow = null!;
    private CUIListView m_WorldList = null!;
    private UIButton m_btnConfirm = null!;

    private CLastServerHosts m_lastServerHost = new();
    private CServerObject? _selectedWorld;
    private CWorldList? _worlds;
    private string m_strWorldName = "";
    private uint m_nSelectServerIndex;

    /// <summary>The character to preselect in the chosen world; 0 means the one played last.</summary>
    private uint _wanted;

    /// <summary>True if the world's addresses come from the present list, false if they were saved at the last start.</summary>
    private bool _listed;

    /// <summary>Connects to a world that the player chose in one of this screen's windows.</summary>
    public void ConnectTo(CServerObject world)
    {
        if (!IsSignedIn())
        {
            return;
        }
        _listed = true;
        _wanted = (world as CCharList)?.charId ?? 0;
        (m_nSelectServerIndex, m_strWorldName) = (world.serverId, world.Name);
        m_lastServerHost = new CLastServerHosts { m_listHosts = world.serverHost };
        m_txtCurrentWorld.Text = m_strWorldName;
        IPreferences kept = Preferences.Current;
        kept.Set(Environment, (int)ProjectSetting.ConnectServer);
        kept.Set(WorldIndex, (int)m_nSelectServerIndex);
        kept.Set(WorldName, m_strWorldName);
        kept.Set(WorldHosts, JsonSerializer.Serialize(m_lastServerHost));
        if (!ConnectToServer())
        {
            CMessageBox.Show(CLocalization.GetValue("msg_err_select_server"));
            m_btnConfirm.Interactable = true; // so that the player can choose another world
        }
    }

    public void CloseServerListWindow() => m_goWorldListWindow.ActiveSelf = false;

    public CServerObject? GetServerObject(uint serverId) => _worlds?.Worlds.FirstOrDefault(world => world.serverId == serverId);

    /// <summary>Fetches the list of worlds, unless it is there already.</summary>
    public IEnumerator DownloadWorldList()
    {
        if (_worlds == null)
        {
            yield return WorldListRequest.GetWorldList(answer => _worlds = answer);
        }
    }

    public void ShowPromised(PreemptCharHelper.CPreeCharInfo character) => m_popupPreeInfo.Open(character);

    private void RememberWorld()
    {
        IPreferences kept = Preferences.Current;
        if (kept.Get(ListVersion, 0) != CGameTable.GameConfig.ServerListVersion
            || kept.Get(Environment, 0) != (int)ProjectSetting.ConnectServer)
        {
            kept.Set(ListVersion, CGameTable.GameConfig.ServerListVersion);
            kept.Set(WorldIndex, 0);
        }
        m_nSelectServerIndex = (uint)kept.Get(WorldIndex, 0);
        if (m_nSelectServerIndex != 0)
        {
            m_strWorldName = CGameTable.LocalWorldName.NameOf((int)m_nSelectServerIndex, kept.Get(WorldName, ""));
            m_lastServerHost = ReadHosts(kept.Get(WorldHosts, ""));
        }
        m_txtCurrentWorld.Text = m_strWorldName.Length > 0 ? m_strWorldName : CLocalization.GetValue("Text_NoServer");
    }

    private static CLastServerHosts ReadHosts(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<CLastServerHosts>(text, ServiceJson.Options) ?? new();
        }
        catch (JsonException)
        {
            return new(); // the list is fetched anew
        }
    }

    /// <summary>Looks up the present addresses of the chosen world. If none is chosen, takes the only one, or lets the player choose.</summary>
    private IEnumerator FindWorld()
    {
        _worlds = null;
        yield return DownloadWorldList();
        if ((GetServerObject(m_nSelectServerIndex)
            ?? (_worlds?.Worlds.Take(2).ToArray() is [CServerObject only] ? only : null)) is { } world)
        {
            ConnectTo(world);
        }
        else if (_worlds != null)
        {
            yield return OpenServerListWindow();
        }
    }

    private IEnumerator OpenServerListWindow()
    {
        if (!IsSignedIn())
        {
            yield break;
        }
        _worlds = null; // fetched anew, as it tells how full each world is
        yield return DownloadWorldList();
        if (_worlds is not { } list)
        {
            yield break; // the request has told the player why
        }
        if (!list.Worlds.Any())
        {
            CMessageBox.Show(CLocalization.GetValue("msg_no_world_open"));
            yield break;
        }
        m_WorldList.ReleaseAllObject();
        foreach (CServerObject world in list.Worlds)
        {
            m_WorldList.AddObject<CWorldListSlot>().SetWorldSlot(world, Select);
        }
        Select(list.Worlds.FirstOrDefault(world => world.serverId == m_nSelectServerIndex) ?? list.Worlds.First());
        m_goWorldListWindow.ActiveSelf = true;
        m_btnConfirm.Interactable = true;
    }

    private void Select(CServerObject world)
    {
        _selectedWorld = world;
        foreach (Node row in m_WorldList.List)
        {
            CWorldListSlot slot = row.Get<CWorldListSlot>()!;
            slot.SetSelect(slot.World == world);
        }
    }

    /// <summary>Called from the window's template.</summary>
    private void OnConfirm()
    {
        if (_selectedWorld != null)
        {
            m_btnConfirm.Interactable = false;
            ConnectTo(_selectedWorld);
        }
    }
}
