namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>How often making a better emblem of a grade has failed.</summary>
    public struct CEmblemFailData : IWireRecord
    {
        public int Grade;
        public int FailCount;

        public void Fields(Wire wire)
        {
            wire.Field(ref Grade);
            wire.Field(ref FailCount);
        }
    }

    /// <summary>An emblem that was won.</summary>
    public struct CEmblemAddData : IWireRecord
    {
        public uint EmblemID;
        public int EmblemNewCount;
        public int EmblemInvenCount;

        /// <summary>Better than what went into it.</summary>
        public bool Comfirm;
        public bool New;

        public readonly int GetGrade() => CGameTable.EmblemData.TryGet(EmblemID, out var row) ? row.Grade : 0;

        public void Fields(Wire wire)
        {
            wire.Field(ref EmblemID);
            wire.Field(ref EmblemNewCount);
            wire.Field(ref EmblemInvenCount);
        }
    }
}
