namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>How many fusions for a better emblem of this grade have failed.</summary>
    public partial struct CEmblemFailData
    {
        [Sent] public int Grade;
        [Sent] public int FailCount;
    }

    /// <summary>A new emblem.</summary>
    public partial struct CEmblemAddData
    {
        [Sent] public uint EmblemID;
        [Sent] public int EmblemNewCount;
        [Sent] public int EmblemInvenCount;

        /// <summary>True if it is better than the emblems used for it.</summary>
        public bool Comfirm;
        public bool New;

        public readonly int GetGrade() => CGameTable.EmblemData.TryGet(EmblemID, out var row) ? row.Grade : 0;
    }
}
