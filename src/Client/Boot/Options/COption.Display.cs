/*
 * Holds the choices for what is drawn on the screen. Most are plain switches that other code reads
 * when it draws. The camera distance and the pet models act at once instead: their setters pass
 * the value on to CMainCamera and CResManager.
 */
namespace Tiv;

internal static partial class COption
{
    /// <summary>Distance of the camera.</summary>
    [Option] public static int BaseCamZoom
    {
        // The camera holds the only copy, and its distance can lie between whole numbers. Halves
        // go to the even neighbour: 6.5 becomes 6 and 7.5 becomes 8.
        get => (int)MathF.Round(CMainCamera.BaseCamZoom);
        set => CMainCamera.BaseCamZoom = value;
    }

    [Option] public static bool OutputCharacterInfo { get; set; } = true;
    [Option] public static bool OutputPlayerId { get; set; } = true;
    [Option] public static bool OutputDropItemName { get; set; } = true;
    [Option] public static bool OutputDamageFont { get; set; } = true;
    [Option] public static bool OutputNpcName { get; set; } = true;
    [Option] public static bool OutputExperienceEffect { get; set; } = true;
    [Option] public static bool OutputPetSpeechBubble { get; set; } = true;
    [Option] public static bool OutputPetModeling
    {
        get;
        set
        {
            // Compared before the new value is stored, as afterwards the two would always be
            // equal.
            bool changes = field != value;
            field = value;
            // Without a resource manager there are no pets to update, but the choice is kept.
            // Setting the same value again does nothing.
            if (changes && CResManager.HasInstance)
            {
                CResManager.s_Instance.ShowPets(value);
            }
        }
    } = true;

    [Option] public static bool OutputPetNameTag { get; set; }
    [Option] public static bool OutputMonsterShowOnMinimap { get; set; } = true;
    [Option] public static bool OutputBattlePowerChange { get; set; } = true;
    /// <summary>
    /// This switch and the next two are combined into the flags of OptionScreenOutputEffect. With
    /// only the pet switch off, the result is PLAYER_SKILL and EQUIPMENT_SKILL.
    /// </summary>
    [Option(Section = Chatting)] public static bool OptionScreenOutputEffectPlayerSkill { get; set; } = true;
    [Option(Section = Chatting)] public static bool OptionScreenOutputEffectEquipmentSkill { get; set; } = true;
    [Option(Section = Chatting)] public static bool OptionScreenOutputEffectPetSkill { get; set; } = true;

    /// <summary>The kinds of skill effects that are shown.</summary>
    public static EOptionScreenOutputEffect OptionScreenOutputEffect =>
        (OptionScreenOutputEffectPlayerSkill ? EOptionScreenOutputEffect.PLAYER_SKILL : 0) |
        (OptionScreenOutputEffectEquipmentSkill ? EOptionScreenOutputEffect.EQUIPMENT_SKILL : 0) |
        (OptionScreenOutputEffectPetSkill ? EOptionScreenOutputEffect.PET_SKILL : 0);
}
