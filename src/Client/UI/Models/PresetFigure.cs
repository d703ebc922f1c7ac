namespace Tiv;

/// <summary>A character in one of the outfits with which its class is presented.</summary>
internal sealed class PresetFigure(CActorPlayer player)
{
    private const float ActionTime = 0.9f;
    private int m_nLastHairIndex;
    private int m_nLastEquipSetIndex;

    /// <summary>The hairstyles of a class, in the order of the table.</summary>
    public static uint[] HairOf(EPlayerClass playerClass) =>
        [.. CGameTable.CustomizeData.GetKeyList().Where(key => CGameTable.CustomizeData.GetValue(key).PlayerClass == playerClass)];

    /// <summary>The description of a class. Its text key contains the name of the class.</summary>
    public static string DescriptionOf(EPlayerClass playerClass)
    {
        string name = playerClass.ToString()[3..];
        return CLocalization.GetValue($"Text_{name[0]}{name[1..].ToLowerInvariant()}_Description");
    }

    /// <summary>Shows another class: the character makes a typical movement and then stands still.</summary>
    public void OnChangeClass(EPlayerClass playerClass, int hair)
    {
        player.RestoreResource();
        player.InitPlayerPreset(playerClass);
        (m_nLastHairIndex, m_nLastEquipSetIndex) = (hair, 0);
        Dress();
        Perform("Creat_Action");
    }

    public void OnChangeHair(int hair)
    {
        m_nLastHairIndex = hair;
        Dress();
    }

    public void OnChangeEquipSet(int outfit)
    {
        m_nLastEquipSetIndex = outfit;
        Dress();
    }

    /// <summary>Plays an animation once; then the character stands still.</summary>
    public void Perform(string animation)
    {
        player.CancelCalls();
        player.SelectAnimation(animation, immediately: true, loop: false);
        player.CallAfter(ActionTime, () => player.SelectAnimation("Creat_Stand"));
    }

    private void Dress() =>
        CResManager.s_Instance.UpdatePlayerPartsPreset(player,
            [m_nLastHairIndex, m_nLastEquipSetIndex, m_nLastEquipSetIndex, m_nLastEquipSetIndex]);
}
