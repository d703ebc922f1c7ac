namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>How often making a better emblem of a grade has failed.</summary>
    public partial struct CEmblemFailData
    {
        [Sent] public int Grade;
        [Sent] public int FailCount;
    }

    /// <summary>An emblem that was won.</summary>
    public partial struct CEmblemAddData
    {
        [Sent] public uint EmblemID;
        [Sent] public int EmblemNewCount;
        [Sent] public int EmblemInvenCount;

        /// <summary>Better than what went into it.</summary>
        public bool Comfirm;
        public bool New;

        public readonly int GetGrade() => CGameTable.EmblemData.TryGet(EmblemID, out var row) ? row.Grade : 0;
    }
}
