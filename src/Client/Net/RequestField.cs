namespace Tiv;

/// <summary>
/// A value that can be written into a request: a number in the width of its type, a text with its greatest length, a list with its
/// count in front, an array of fixed length, or a record.
/// </summary>
internal readonly struct RequestField(Action<CNetMsg> add)
{
    public void Add(CNetMsg msg) => add(msg);

    public static RequestField Of(IWireRecord record) => new(record.Add);
    public static RequestField Of<T>(List<T> records) where T : IWireRecord, new() => new(msg => new Wire(msg, reads: false).List(records));

    public static implicit operator RequestField(bool value) => new(msg => msg.Add(value));
    public static implicit operator RequestField(byte value) => new(msg => msg.Add(value));
    public static implicit operator RequestField(short value) => new(msg => msg.Add(value));
    public static implicit operator RequestField(int value) => new(msg => msg.Add(value));
    public static implicit operator RequestField(uint value) => new(msg => msg.Add(value));
    public static implicit operator RequestField(long value) => new(msg => msg.Add(value));
    public static implicit operator RequestField(ulong value) => new(msg => msg.Add(value));
    public static implicit operator RequestField(float value) => new(msg => msg.Add(value));
    public static implicit operator RequestField(Vector3 value) => new(msg => msg.Add(value));
    public static implicit operator RequestField((string Text, uint Length) value) => new(msg => msg.Add(value.Text, value.Length));
    public static implicit operator RequestField(ulong[] values) => new(msg => Array.ForEach(values, msg.Add));
    public static implicit operator RequestField(List<int> values) => new(msg => new Wire(msg, reads: false).Numbers(values));
    public static implicit operator RequestField(List<uint> values) => new(msg => new Wire(msg, reads: false).Numbers(values));
    public static implicit operator RequestField(List<ulong> values) => new(msg => new Wire(msg, reads: false).Numbers(values));
}
