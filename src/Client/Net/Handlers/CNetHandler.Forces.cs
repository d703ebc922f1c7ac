/*
 * Sends the requests for forces and puts the answers into NetData.Forces. Requests go out through
 * SendAndWait, and the answers that carry a result pass through ForceFailed first, which shows the
 * failure and lets the handler stop. Changes that windows have to show are published as messages
 * through Broker. The answer to a slot lock holds nothing but the result, so the request itself is
 * remembered and read again when the answer comes.
 */
namespace Tiv;

/// <summary>Forces: eight that can grow, each with options in two presets.</summary>
internal sealed partial class CNetHandler
{
    public void cs_force_expUp_req(EForceType forceType, List<ulong> items) =>
        SendAndWait(CS_FORCE_EXPUP_REQ((int)forceType, items));

    public void cs_force_levelup_req(EForceType forceType) => SendAndWait(CS_FORCE_LEVELUP_REQ((int)forceType));

    /// <param name="isChangeBoth">True to change the slot in both presets.</param>
    public void cs_force_change_effectIndex_req(EForceType forceType, int slot, bool isLockOptionType, int preset, bool isChangeBoth) =>
        SendAndWait(CS_FORCE_CHANGE_EFFECTIDX_REQ((int)forceType, slot, isLockOptionType, preset, isChangeBoth));

    /// <summary>
    /// The change is attached to the request, since the answer doesn't say which slot it was about.
    /// Preset 0 is stored as true and any other as false, the same way in which
    /// sc_force_change_effectIndex_ack marks its first preset.
    /// </summary>
    public void cs_force_slot_lock_req(EForceType forceType, int slot, bool isLock, int preset) =>
        SendAndWait(CS_FORCE_SLOT_LOCK_REQ((int)forceType, slot, isLock, preset),
            about: new CNetData.ForceLock(forceType, slot, isLock, preset == 0));

    public void cs_force_levelup_material_add_req(EForceType forceType, int slot, ulong itemUID) =>
        SendAndWait(CS_FORCE_LEVELUP_MATERIAL_ADD_REQ((int)forceType, slot, itemUID));

    [Answer(Protocol.SC_FORCE_OPEN_ACK)]
    private void sc_force_open_ack(List<CNetData.ForceData> forces,
        List<CNetData.ForceOptionData> first, List<CNetData.ForceOptionData> second)
    {
        // Despite their names, both calls hand the received lists over to NetData.Forces.
        NetData.Forces.GetForceData(forces);
        NetData.Forces.GetForceEffects(first, second);
    }

    [Answer(Protocol.SC_FORCE_EXPUP_ACK)]
    private void sc_force_expUp_ack(Protocol.ErrorCode result, EForceType type, int level, int exp)
    {
        if (ForceFailed(result))
        {
            return;
        }
        // A force that isn't in the data is skipped; it isn't created from the level and
        // experience alone.
        NetData.Forces.Data.GetValueOrDefault(type)?.UpdateDefaultData(level, exp);
    }

    [Answer(Protocol.SC_FORCE_LEVELUP_ACK)]
    private void sc_force_levelup_ack(Protocol.ErrorCode result, CNetData.ForceOptionData option, CNetData.ForceOptionData news)
    {
        if (!ForceFailed(result))
        {
            // The answer brings two options, and each is announced by a message of its own.
            LevelUpForce(option);
            LevelUpForce(news);
        }
    }

    private static void LevelUpForce(CNetData.ForceOptionData option)
    {
        // Without a matching row in the table the colour is unknown and no message is published.
        // The message takes the table's colour less one, so 3 in the table is sent as 2.
        if (CGameTable.ForceValueTable.GetData((uint)option.OptionValueID, option.EffectIndex) is { } row)
        {
            Broker.Publish(new UniRxMessage.CompletedForcePromotion(option.Slot, option.EffectIndex, row.OptionValueColor - 1));
        }
    }

    [Answer(Protocol.SC_FORCE_CHANGE_EFFECTIDX_ACK)]
    private void sc_force_change_effectIndex_ack(Protocol.ErrorCode result, CNetData.ForceOptionData ofA, CNetData.ForceOptionData ofB)
    {
        if (ForceFailed(result))
        {
            return;
        }
        // Both presets are stored, whichever is in use. Only the option of the preset that the
        // player has set is published below, as the windows show that one.
        NetData.Forces.ChangeOptionData(true, ofA);
        NetData.Forces.ChangeOptionData(false, ofB);
        CNetData.ForceOptionData shown = NetData.m_MyPlayer.IsSetA ? ofA : ofB;
        Broker.Publish(new UniRxMessage.ChangedForceEffect(shown.ForceType,
            shown.Slot, shown.EffectIndex, shown.OptionValueID, shown.IsLock));
    }

    [Answer(Protocol.SC_FORCE_SLOT_LOCK_ACK)]
    private void sc_force_slot_lock_ack(Protocol.ErrorCode result)
    {
        // The lock changes only after the server has agreed, and only if the remembered request is
        // found. Otherwise the stored state stays as it was.
        if (!ForceFailed(result) && Asked<CNetData.ForceLock>() is { } change)
        {
            NetData.Forces.SetLock(change);
        }
    }

    /// <summary>
    /// Only shows a failure. The materials themselves are stored by
    /// sc_force_level_material_list_ack.
    /// </summary>
    [Answer(Protocol.SC_FORCE_LEVELUP_MATERIAL_ADD_ACK)]
    private void sc_force_levelup_material_add_ack(Protocol.ErrorCode result) => ForceFailed(result);

    [Answer(Protocol.SC_FORCE_LEVELUP_MATERIAL_LIST_ACK)]
    private void sc_force_level_material_list_ack(EForceType type, [Sent(CNetData.ForceData.MaxMaterialCount)] uint[] materials)
    {
        // Replaces the materials of a known force and doesn't add a new one. The message below is
        // published in either case, so listeners must read the current state rather than expect a
        // change.
        if (NetData.Forces.PromotionMaterials.ContainsKey(type))
        {
            NetData.Forces.PromotionMaterials[type] = materials;
        }
        Broker.Publish(new UniRxMessage.UpdateForceMaterials());
    }

    /// <summary>Shows a failure by the name of its code. True if there was one.</summary>
    private static bool ForceFailed(Protocol.ErrorCode result)
    {
        // The name of the code is also the key of its text. A code that the enum doesn't know is
        // turned into its digits, so 9999 would be looked up as "9999".
        if (result != 0)
        {
            CNotice.Refuse(CLocalization.GetValue(result.ToString()));
        }
        return result != 0;
    }
}
