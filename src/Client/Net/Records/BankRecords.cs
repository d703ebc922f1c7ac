namespace Tiv;

internal sealed partial class BankDeposited
{
    [Sent] public Protocol.ErrorCode Result;
    [Sent] public CNetData.CBankData Now = new();
}

internal sealed partial class BankWithdrawn
{
    [Sent] public Protocol.ErrorCode Result;

    /// <summary>What was taken out, and what the bank keeps of it.</summary>
    [Sent] public long Gold, Fee;
    [Sent] public CNetData.CBankData Now = new();
}
