namespace Tiv;

/// <summary>Messages that are broadcast to windows.</summary>
internal static class UniRxMessage
{
    /// <summary>A buff of the player's target began or ended, or the target was lost. Some skills need the target to have a certain buff.</summary>
    public readonly record struct ChangedTargetBuff(bool isLostTarget, bool isAdded, int buffConditionGroup);

    public readonly record struct ChangedForceEffect(EForceType ForceType, int Slot, int EffectIndex, int OptionValueID, bool IsLock);
    public readonly record struct CompletedForcePromotion(int Slot, int EffectID, int OptionValueColor);
    public readonly record struct UpdateForceMaterials;

    public readonly record struct ChangePlayerProfile;

    public readonly record struct ChangedInventoryTab(int tab);

    /// <summary>The item that the player chose from a box has arrived.</summary>
    public readonly record struct SuccessItemChoice(int GroupID, ulong ItemUID, uint ItemIndex, int OpenedBoxAmount);
}
