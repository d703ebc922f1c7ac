/*
 * Keeps the level, experience and promotion materials of the forces, and the options of both
 * presets. GetForceData has to run before GetForceEffects, which makes option lists just for the
 * forces in Data and drops options of others. ChangeOptionData and SetLock then alter single
 * options in the preset they are told, while CurrentEffects and GetForceOption read the one that
 * belongs to the set of equipment in use. A force is open exactly when Data has an entry for it.
 */
namespace Tiv;

/// <summary>Forces: eight lines of growth. Each has options in two presets, one for each set of equipment.</summary>
internal sealed partial class CNetData
{
    public ForceContainer Forces { get; } = new();

    /// <summary>A request to lock or unlock an option.</summary>
    public sealed record ForceLock(EForceType Type, int Slot, bool Lock, bool PresetA);

    public sealed partial class ForceData
    {
        /// <summary>
        /// The length of each array in PromotionMaterials.
        /// </summary>
        public const int MaxMaterialCount = 8;

        [Sent] public EForceType ForceType;
        [Sent] public int Level;
        [Sent] public int Exp;

        public void UpdateDefaultData(int level, int exp) => (Level, Exp) = (level, exp);
    }

    public sealed class ForceOptionData : IWireRecord
    {
        public EForceType ForceType;
        public int Slot;
        public int OptionValueID;
        public int EffectIndex;
        public bool IsLock;

        public void ChangeData(int optionValueID, int effectIndex, bool isLock) =>
            (OptionValueID, EffectIndex, IsLock) = (optionValueID, effectIndex, isLock);

        public void Fields(Wire wire)
        {
            // The lock travels as an int, so it goes through a local that serves both directions.
            // When writing it is 1 or 0, and IsLock gets its own value back at the end; when
            // reading, any number above 0 means locked.
            int locked = IsLock ? 1 : 0;
            wire.Field(ref ForceType);
            wire.Field(ref Slot);
            wire.Field(ref OptionValueID);
            wire.Field(ref EffectIndex);
            wire.Field(ref locked);
            IsLock = locked > 0;
        }
    }

    public sealed class ForceContainer
    {
        /// <summary>
        /// Clear also fills PromotionMaterials, so the arrays exist before any data has arrived.
        /// </summary>
        public ForceContainer() => Clear();

        public Dictionary<EForceType, ForceData> Data { get; } = [];
        public Dictionary<EForceType, List<ForceOptionData>> EffectPresetA { get; } = [];
        public Dictionary<EForceType, List<ForceOptionData>> EffectPresetB { get; } = [];
        public Dictionary<EForceType, uint[]> PromotionMaterials { get; } = [];
        public Dictionary<EForceType, List<ForceOptionData>> CurrentEffects => s_Instance.m_MyPlayer.IsSetA ? EffectPresetA : EffectPresetB;

        public static string NameOf(EForceType type) => CLocalization.GetValue($"Force_Slot_{(int)type}");

        public void GetForceData(List<ForceData> forces)
        {
            // Has to run before Data is cleared, because GetForceLevel gives the old level. A
            // force going from 3 to 4 gets an empty array; one at the same level, or not open
            // until now, keeps what it has.
            foreach (ForceData risen in forces.Where(force => IsOpenForce(force.ForceType) && GetForceLevel(force.ForceType) != force.Level))
            {
                PromotionMaterials[risen.ForceType] = new uint[ForceData.MaxMaterialCount]; // what was given has been used up
            }
            Data.Clear();
            foreach (ForceData force in forces)
            {
                // The indexer lets the last record win if a type occurs twice, where Add would
                // throw.
                Data[force.ForceType] = force;
            }
        }

        /// <summary>Takes over the options of both presets. Those of forces that aren't available are ignored.</summary>
        public void GetForceEffects(List<ForceOptionData> first, List<ForceOptionData> second)
        {
            ReadOnlySpan<(Dictionary<EForceType, List<ForceOptionData>>, List<ForceOptionData>)> presets =
                [(EffectPresetA, first), (EffectPresetB, second)];
            foreach ((Dictionary<EForceType, List<ForceOptionData>> preset, List<ForceOptionData> options) in presets)
            {
                preset.Clear();
                foreach (EForceType type in Data.Keys)
                {
                    // Lists are made first, because the loop below adds only to a list that is
                    // there. An open force without options thus has an empty list, and one that
                    // isn't open has none.
                    preset.Add(type, []);
                }
                foreach (ForceOptionData option in options)
                {
                    preset.GetValueOrDefault(option.ForceType)?.Add(option);
                }
            }
        }

        /// <summary>
        /// Changes the stored option in place, so whoever holds it sees the new values. If the
        /// preset has no option for this type and slot, nothing happens.
        /// </summary>
        public void ChangeOptionData(bool isPresetA, ForceOptionData option) =>
            Option(Preset(isPresetA), option.ForceType, option.Slot)?.ChangeData(option.OptionValueID, option.EffectIndex, option.IsLock);

        public void SetLock(ForceLock change)
        {
            if (Option(Preset(change.PresetA), change.Type, change.Slot) is { } option)
            {
                option.IsLock = change.Lock;
            }
        }

        /// <summary>
        /// Returns to the state after construction: no open forces, no options and empty materials.
        /// The presets stay without lists until GetForceEffects runs.
        /// </summary>
        public void Clear()
        {
            Data.Clear();
            EffectPresetA.Clear();
            EffectPresetB.Clear();
            foreach (EForceType type in Enum.GetValues<EForceType>())
            {
                if (type != EForceType.None)
                {
                    PromotionMaterials[type] = new uint[ForceData.MaxMaterialCount];
                }
            }
        }

        public bool IsOpenForce(EForceType type) => Data.ContainsKey(type);
        /// <summary>
        /// 0 stands for a force that isn't open as well as for level 0; IsOpenForce tells them
        /// apart.
        /// </summary>
        public int GetForceLevel(EForceType type) => Data.GetValueOrDefault(type)?.Level ?? 0;
        public int GetForceExp(EForceType type) => Data.GetValueOrDefault(type)?.Exp ?? 0;
        public int GetTotalForceLevel() => Data.Values.Sum(force => force.Level);
        public ForceOptionData? GetForceOption(EForceType type, int slot) => Option(CurrentEffects, type, slot);

        /// <summary>
        /// Compares the Slot of each option instead of using it as a position in the list, so the
        /// order in which options arrived doesn't matter. Null if the type or the slot is unknown.
        /// </summary>
        private static ForceOptionData? Option(Dictionary<EForceType, List<ForceOptionData>> preset, EForceType type, int slot) =>
            preset.GetValueOrDefault(type)?.Find(option => option.Slot == slot);

        private Dictionary<EForceType, List<ForceOptionData>> Preset(bool a) => a ? EffectPresetA : EffectPresetB;
    }
}
