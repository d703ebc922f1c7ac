namespace Tiv;

internal sealed class BankDeposited : IWireRecord
{
    public int Result;
    public CNetData.CBankData Now = new();

    public void Fields(Wire wire)
    {
        wire.Result(ref Result);
        wire.Record(Now);
    }
}

internal sealed class BankWithdrawn : IWireRecord
{
    public int Result;

    /// <summary>What was taken out, and what the bank keeps of it.</summary>
    public long Gold, Fee;
    public CNetData.CBankData Now = new();

    public void Fields(Wire wire)
    {
        wire.Result(ref Result);
        wire.Field(ref Gold);
        wire.Field(ref Fee);
        wire.Record(Now);
    }
}
