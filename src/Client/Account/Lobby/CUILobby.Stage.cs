using System.Collections;

namespace Tiv;

/// <summary>The landing behind the windows, and the character that stands on it.</summary>
internal sealed partial class CUILobby
{
    private CActorPlayer? m_Player;
    private CLobbyCamera? m_Camera;
    private int m_nLastHairIndex;

    /// <summary>Shows a character in what it wears; null leaves the landing empty.</summary>
    public void SetModel(CNetData.CPlayerLoginData? player)
    {
        if (m_Player == null)
        {
            return;
        }
        m_Player.RestoreResource();
        if (player != null)
        {
            CNetData.EquipItem[] worn = player.EquipItem;
            m_Player.InitPlayerUI((EPlayerClass)player.m_bClass, player.m_bHair, worn[0].m_item_index, worn[1].m_item_index, worn[2].m_item_index, petTransIndex: 0);
            Present();
        }
    }

    public void OnChangeClass(EPlayerClass playerClass, int hair)
    {
        if (m_Player != null)
        {
            m_Player.RestoreResource();
            m_Player.InitPlayerPreset(playerClass);
            OnChangeHair(hair);
        }
    }

    public void OnChangeHair(int hair)
    {
        m_nLastHairIndex = hair;
        OnChangeEquipSet(0);
    }

    /// <summary>One of the outfits in which a class shows itself.</summary>
    public void OnChangeEquipSet(int outfit)
    {
        if (m_Player != null)
        {
            CResManager.s_Instance.UpdatePlayerPartsPreset(m_Player, [m_nLastHairIndex, outfit, outfit, outfit]);
            Present();
        }
    }

    /// <summary>Without the landing the lobby works as well.</summary>
    private IEnumerator BuildStage()
    {
        yield return Scenes.Load($"Map_{MapScene.Landing}", add: true);
        if (Node.Named(MapScene.WaitingPlace) is not { } place)
        {
            yield break;
        }
        m_Player = place.Add<CActorPlayer>();
        m_Camera = new Node("Lobby camera").Add<CLobbyCamera>();
        m_Camera.Target = place;
    }

    private void Present()
    {
        m_Player!.SelectAnimation("Stand", immediately: true);
        m_Camera!.LookBack();
    }
}
