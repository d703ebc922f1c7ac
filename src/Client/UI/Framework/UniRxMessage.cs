namespace Tiv;

/// <summary>Messages to windows, open or not.</summary>
internal static class UniRxMessage
{
    /// <summary>A buff of the attack target came or went; some skills need one.</summary>
    public readonly record struct ChangedTargetBuff(bool isLostTarget, bool isAdded, int buffConditionGroup);

    public readonly record struct ChangedForceEffect(EForceType ForceType, int Slot, int EffectIndex, int OptionValueID, bool IsLock);
    public readonly record struct CompletedForcePromotion(int Slot, int EffectID, int OptionValueColor);
    public readonly record struct UpdateForceMaterials;

    public readonly record struct ChangePlayerProfile;

    public readonly record struct ChangedInventoryTab(int tab);

    /// <summary>The chosen content of a box has arrived.</summary>
    public readonly record struct SuccessItemChoice(int GroupID, ulong ItemUID, uint ItemIndex, int OpenedBoxAmount);
}
