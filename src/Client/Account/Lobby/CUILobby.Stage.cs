using System.Collections;

namespace Tiv;

/// <summary>The landing behind the lobby's windows, and the character that stands on it.</summary>
internal sealed partial class CUILobby
{
    private const EPlayerClass FirstClass = EPlayerClass.PC_WARRIOR;
    private const float SkillMoment = 0.5f;
    private const float SkillTime = 1.8f;

    private readonly List<CLobbyCamera> m_listCam = [];
    private CActorPlayer? m_Player;
    private PresetFigure? _figure;

    /// <summary>The camera that is switched on; null if there is no landing.</summary>
    public CLobbyCamera? GetActiveCamera() => m_listCam.Find(static camera => camera.Node.ActiveSelf) ?? m_listCam.FirstOrDefault();

    /// <summary>Switches to the camera of a class; every class has its own.</summary>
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

    /// <summary>Shows a character in its gear; null leaves the landing empty.</summary>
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
            m_Player.InitPlayerUI((EPlayerClass)player.m_bClass, player.m_bHair,
                worn[0].m_item_index, worn[1].m_item_index, worn[2].m_item_index, petTransIndex: 0);
            m_Player.SelectAnimation("Select_Stand", immediately: true);
            ChangeActiveCamera((EPlayerClass)player.m_bClass, create: false);
        }
    }

    public void OnChangeClass(EPlayerClass playerClass, int hair)
    {
        if (_figure != null)
        {
            _figure.OnChangeClass(playerClass, hair);
            ChangeActiveCamera(playerClass, create: true);
        }
    }

    public void OnChangeHair(int hair) => _figure?.OnChangeHair(hair);

    /// <summary>Shows the class in one of its sample outfits.</summary>
    public void OnChangeEquipSet(int outfit) => _figure?.OnChangeEquipSet(outfit);

    /// <summary>Shows the figure using a skill, seen from the side.</summary>
    public void ShowSkill(uint skill)
    {
        if (m_Player == null || GetActiveCamera() is not { SkillMode: false } camera
            || CGameTable.PlayerSkill.GetValue(skill) is not { } row)
        {
            return;
        }
        camera.SetSkillCamera();
        _figure!.Perform(row.m_Ani_Name);
        m_Player.CallAfter(SkillMoment, () =>
        {
            Vector3 before = m_Player.Node.Position + Vector3.Transform(new Vector3(0, 0.6f, 1.6f), m_Player.Node.Rotation);
            CResManager.s_Instance.AddFX(row.m_Target_Effect_Path, SkillTime, before, m_Player.Node.Rotation, isImmediately: true);
            if (row.m_Target_Type == ESkillTargetType.STT_SELF && CGameTable.BuffData.TryGet(row.m_Buff_ID, out var help))
            {
                CResManager.s_Instance.AddFX(help.Effect_Path, SkillTime, m_Player.Node, isImmediately: true);
            }
        });
        m_Player.CallAfter(SkillTime, camera.SetPrevCamera);
    }

    /// <summary>Builds the landing. The lobby also works if it is missing.</summary>
    private IEnumerator BuildStage()
    {
        yield return Scenes.Load($"Map_{MapScene.Landing}", add: true);
        if (Node.Named(MapScene.WaitingPlace) is not { } place)
        {
            yield break;
        }
        Node.Named("Scenery/old_arch").Alive()?.ActiveSelf = false; // the title needs it; here it would stand behind the face
        m_Player = place.Add<CActorPlayer>();
        _figure = new PresetFigure(m_Player);
        for (EPlayerClass playerClass = FirstClass; playerClass <= EPlayerClass.PC_LANCER; playerClass++)
        {
            var node = new Node($"{playerClass} camera", null, active: playerClass == FirstClass);
            CLobbyCamera camera = node.Add<CLobbyCamera>();
            (camera.Way, camera.Target) = (CameraWay.Of(playerClass), place);
            m_listCam.Add(camera);
        }
    }
}
