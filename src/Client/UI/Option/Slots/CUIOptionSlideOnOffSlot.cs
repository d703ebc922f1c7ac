/*
 * Ties a sliding switch to one option through the number in m_eOptionUseType; the behaviour comes
 * from CUIOptionSwitch. Pages such as the ones for sound and alarms add their own callbacks to
 * Chosen, so effects beyond the option itself belong there and not here.
 */
namespace Tiv;

/// <summary>A switch of the option window.</summary>
internal sealed class CUIOptionSlideOnOffSlot : CUIOptionSwitch
{
    /// <summary>
    /// No entry has the number 0, so the window must supply a value.
    /// </summary>
    [Authored] private EOptionUseType m_eOptionUseType = 0;

    /// <summary>
    /// The numbers have gaps and are written out, so an entry can be added without moving the
    /// others.
    /// </summary>
    internal enum EOptionUseType
    {
        EOptionQuestFirsetSearch = 1,
        EOptionAttackMonstersFirstSearch = 2,
        EOptionMannerMode = 3,
        EOptionQuestAutoChange = 4,
        EOptionAutoReact_Monster = 5,
        EOptionUseQuickSlotPriority = 6,
        [Edits(nameof(COption.MPUseMinimumSetting))] EOptionMPMinimumSetting = 7,
        EOptionMissionFirsetSearch = 8,
        [Edits(nameof(COption.HighPotionAutoUse))] EOptioHighPotionAutoUse = 21,
        EOptionSelectTargetKeep = 22,
        EOptionAcquisitionPriorityItem = 31,
        EOptionAcquisitionAutoEtcItem = 32,
        EOptionAcquisitionAutoPick = 33,
        EOptionAcquisitionAutoOwnPick = 34,
        [Edits(nameof(COption.UseScrrenShakingEffect))] EOptionScreenShakingEffect = 52,
        EOptionPostProcess = 53,
        EOptionEtcEffect = 54,
        [Edits(nameof(COption.BgmSoundOn))] EOptionBgmSound = 55,
        [Edits(nameof(COption.EffectSoundOn))] EOptionEffectSound = 56,
        /// <summary>
        /// The name mentions both effect and alert, but this edits AlertSoundOn; EffectSoundOn
        /// belongs to 56.
        /// </summary>
        [Edits(nameof(COption.AlertSoundOn))] EOptionEffectAlertSound = 57,
        EOptionAlramPush = 101,
        EOptionAlramNotice = 102,
        EOptionAlramGameInfo = 103,
        [Edits(nameof(COption.AlramAdvertisement))] EOptiponAlramAdvertisement = 104,
        /// <summary>
        /// The words stand in another order than in AlramPushNight, so the name alone wouldn't lead
        /// to the member.
        /// </summary>
        [Edits(nameof(COption.AlramPushNight))] EOptionAlramNightPush = 105,
        EOptionAlramFriendConnect = 106,
        EOptionAlramGuildUserConnect = 107,
        EOptionAlramItemGlobalMessageCharacterHide = 108,
        EOptionAlramHideCollectionPopup = 109,
        EOptionOutputCharacterInfo = 121,
        EOptionOutputPlayerId = 122,
        EOptionOutputDropItemName = 123,
        EOptionOutputDamageFont = 124,
        EOptionOutputNpcName = 125,
        EOptionOutputExperienceEffect = 126,
        [Edits(nameof(COption.OutputPetSpeechBubble))] EOptionPetSpeechBubble = 127,
        [Edits(nameof(COption.OutputPetModeling))] EOptionPetModeling = 128,
        EOptionOutputPetNameTag = 129,
        [Edits(nameof(COption.OutputMonsterShowOnMinimap))] EOptionMonsterShowOnMinimap = 130,
        EOptionOutputBattlePowerChange = 131,
        /// <summary>
        /// The entry speaks of output, but the member begins with Alram; search for the member to
        /// find where the option is used.
        /// </summary>
        [Edits(nameof(COption.AlramWeaponSoulEffectOn))] EOptionOutputSoulFX = 132,
        [Edits(nameof(COption.SmallChatTouch))] EOptionOutputSmallChatTouch = 133,
        /// <summary>
        /// The effects of skills are split by source into player, equipment and pet, each with its
        /// own member.
        /// </summary>
        [Edits(nameof(COption.OptionScreenOutputEffectPlayerSkill))] EOptionScreenOutEffectPlayerSkill = 134,
        [Edits(nameof(COption.OptionScreenOutputEffectEquipmentSkill))] EOptionScreenOutEffectEquipmentSkill = 135,
        [Edits(nameof(COption.OptionScreenOutputEffectPetSkill))] EOptionScreenOutEffectPetSkill = 136,
    }

    /// <summary>
    /// The enum type is part of the value: 31 is EOptionAcquisitionPriorityItem here, but
    /// EOptionRatingPickEquip in CUIOptionDropdown.
    /// </summary>
    public override Enum UseType => m_eOptionUseType;
}
