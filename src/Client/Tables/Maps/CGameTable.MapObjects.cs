/*
 * Declares the tables for three sorts of map objects: areas, things to interact with and things to
 * destroy. Each row type starts with the index, object type and name and goes on with columns of
 * its own. Lookup comes from TableNodeDictionary; the only logic here is in the rows, where an
 * area tells from its resource path whether it is a sign, and a destroyable object shifts its
 * collider number.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CObjectDataArea ObjectDataArea { get; } = new();
    public static CObjectDataInteraction ObjectDataInteraction { get; } = new();
    public static CObjectDataDestroy ObjectDataDestroy { get; } = new();

    internal sealed class CObjectDataArea : TableNodeDictionary<uint, SObjectDataArea>;

    internal struct SObjectDataArea
    {
        [Cell] public uint Index;
        [Cell] public EObjectBaseType ObjectType;
        [Cell(LocalName = true)] public string Name;
        /// <summary>
        /// IsSign goes by the start of this path, with case: "Effects/a" is a sign and "effects/a"
        /// isn't. In a default row the path is null and IsSign would throw, so it needs a row that
        /// has been read.
        /// </summary>
        [Cell] public string ResPatch;
        [Cell] public float ModelSizeRatio;
        [Cell(Scale = true)] public float CoolTime;

        /// <summary>True if the area only warns of something that is about to happen there.</summary>
        public readonly bool IsSign => ResPatch.StartsWith("Effects/", StringComparison.Ordinal);
    }

    internal sealed class CObjectDataInteraction : TableNodeDictionary<uint, SObjectDataInteraction>;

    internal struct SObjectDataInteraction
    {
        [Cell] public uint Index;
        [Cell] public EObjectBaseType ObjectType;
        [Cell(LocalName = true)] public string Name;
        [Cell] public string OperationText;
        [Cell] public string ResPatch;
        [Cell] public float ModelSizeRatio;
        [Cell] public uint TalkID;
        [Cell] public bool EnableNavObstacle;
        [Cell(Scale = true)] public float AniTime;
        /// <summary>
        /// Each item id is followed by its count, first for ActionNeed and then for ActionOff. The
        /// pairs have to keep this order to match the columns.
        /// </summary>
        [Cell] public uint ActionNeedItemID;
        [Cell] public uint ActionNeedItemCount;
        [Cell] public uint ActionOffNeedItemID;
        [Cell] public uint ActionOffNeedItemCount;
        [Cell] public int ActionType;
        [Cell(Scale = true)] public float CoolTime;
        [Cell] public bool UserInteraction;
        [Cell] public float ActionDistance;
        [Cell] public EInteractionEventType InteractionType;

        /// <summary>Whoever uses it sits down on it.</summary>
        [Cell] public bool IsSeat;
    }

    internal sealed class CObjectDataDestroy : TableNodeDictionary<uint, SObjectDataDestroy>;

    internal struct SObjectDataDestroy
    {
        [Cell] public uint Index;
        [Cell] public EObjectBaseType ObjectType;
        [Cell(LocalName = true)] public string Name;
        [Cell] public string ResPatch;

        /// <summary>The shape of the obstacle: 0 is a capsule, 1 a box.</summary>
        public int ColliderShape;
        /// <summary>
        /// The table counts shapes from 1 and the field from 0, so a cell of 1 becomes 0, the
        /// capsule, and 2 becomes 1, the box. The range isn't checked: a cell of 0 gives -1.
        /// </summary>
        [Cell] private int ColliderShape_Cell { set => ColliderShape = value - 1; }
        /// <summary>
        /// Only the X and Z sizes are columns; the row gives no separate height.
        /// </summary>
        [Cell] public float ColliderSizeX;
        [Cell] public float ColliderSizeZ;
        [Cell] public float ModelSizeRatio;
        [Cell] public uint TalkID;
        [Cell] public bool EnableNavObstacle;
        [Cell] public int TeamAttach;
        [Cell] public EDestroyObjectType DestroyType;
        [Cell] public ETDestroySubType DestroySubType;
        [Cell] public bool Is_Regen;
    }
}
