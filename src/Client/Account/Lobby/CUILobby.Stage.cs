using System.Collections;

namespace Tiv;

/// <summary>The landing behind the windows, and the character that stands on it.</summary>
internal sealed partial class CUILobby
{
    private const EPlayerClass FirstClass = EPlayerClass.PC_WARRIOR;
    private const float ActionTime = 0.9f;
    private const float SkillMoment = 0.5f;
    private const float SkillTime = 1.8f;

    private readonly List<CLobbyCamera> m_listCam = [];
    private CActorPlayer? m_Player;
    private int m_nLastHairIndex;
    private int m_nLastEquipSetIndex;

    /// <summary>The one that is switched on; empty while there is no landing.</summary>
    public CLobbyCamera? GetActiveCamera() => m_listCam.Find(static camera => camera.Node.ActiveSelf) ?? m_listCam.FirstOrDefault();

    /// <summary>Every class has its own.</summary>
    public void ChangeActiveCamera(EPlayerClass playerClass, bool create)
    {
        CLobbyCamera? chosen = m_listCam.ElementAtOrDefault(playerClass - FirstClass) ?? m_listCam.FirstOrDefault();
        foreach (CLobbyCamera camera in m_listCam)
        {
            camera.Node.ActiveSelf = camera == chosen;
        }
        if (create)
        {
            chosen?.ResetCreateCameraNCharacter();
        }
        else
        {
            chosen?.ResetSelectCameraNCharacter();
        }
        chosen?.LookBack();
    }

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
            m_Player.SelectAnimation("Select_Stand", immediately: true);
            ChangeActiveCamera((EPlayerClass)player.m_bClass, create: false);
        }
    }

    /// <summary>A class shows what it can, then waits.</summary>
    public void OnChangeClass(EPlayerClass playerClass, int hair)
    {
        if (m_Player != null)
        {
            m_Player.RestoreResource();
            m_Player.InitPlayerPreset(playerClass);
            (m_nLastHairIndex, m_nLastEquipSetIndex) = (hair, 0);
            Dress();
            Perform("Creat_Action");
            ChangeActiveCamera(playerClass, create: true);
        }
    }

    public void OnChangeHair(int hair)
    {
        m_nLastHairIndex = hair;
        Dress();
    }

    /// <summary>One of the outfits in which a class shows itself.</summary>
    public void OnChangeEquipSet(int outfit)
    {
        m_nLastEquipSetIndex = outfit;
        Dress();
    }

    /// <summary>The first skill of the class, seen from the side.</summary>
    public void ShowSkill(uint skill)
    {
        if (m_Player == null || GetActiveCamera() is not { SkillMode: false } camera || CGameTable.PlayerSkill.GetValue(skill) is not { } row)
        {
            return;
        }
        camera.SetSkillCamera();
        Perform(row.m_Ani_Name);
        m_Player.CallAfter(SkillMoment, () =>
        {
            Vector3 before = m_Player.Node.Position + Vector3.Transform(new Vector3(0, 0.6f, 1.6f), m_Player.Node.Rotation);
            CResManager.s_Instance.AddFX(row.m_Target_Effect_Path, SkillTime, before, m_Player.Node.Rotation, isImmediately: true);
        });
        m_Player.CallAfter(SkillTime, camera.SetPrevCamera);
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
        for (EPlayerClass playerClass = FirstClass; playerClass <= EPlayerClass.PC_LANCER; playerClass++)
        {
            var node = new Node($"{playerClass} camera", null, active: playerClass == FirstClass);
            CLobbyCamera camera = node.Add<CLobbyCamera>();
            (camera.Way, camera.Target) = (CameraWay.Of(playerClass), place);
            m_listCam.Add(camera);
        }
    }

    /// <summary>A movement, and then at ease.</summary>
    private void Perform(string animation)
    {
        m_Player!.CancelCalls();
        m_Player.SelectAnimation(animation, immediately: true, loop: false);
        m_Player.CallAfter(ActionTime, () => m_Player.SelectAnimation("Creat_Stand"));
    }

    private void Dress()
    {
        if (m_Player != null)
        {
            CResManager.s_Instance.UpdatePlayerPartsPreset(m_Player, [m_nLastHairIndex, m_nLastEquipSetIndex, m_nLastEquipSetIndex, m_nLastEquipSetIndex]);
        }
    }
}
