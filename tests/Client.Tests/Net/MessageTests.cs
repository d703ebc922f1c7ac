/*
 * Pins down how CNetMsg writes and reads its bytes, above all at the edges: odd numbers, texts
 * that are too long, full buffers and messages that end early. Some tests write a message and read
 * its buffer back, others start from bytes laid out by hand. The content starts after a header of
 * seven bytes.
 */
namespace Tiv;

public class MessageTests
{
    [Fact]
    public void NumbersThatAreNoneAndPlacesOutsideEveryMapAreBounded()
    {
        var written = new CNetMsg(1);
        written.Add(float.NaN);
        written.Add(new Vector3(float.NegativeInfinity, -3e9f, 2.5f));
        written.Add(3e9f);
        var read = new CNetMsg(written.GetBuffer(out ushort size), size);
        // The reads follow the order of writing. Coordinates are limited to 100,000 either way,
        // but a single float of 3e9 passes unchanged.
        Assert.Equal((0, new Vector3(0, -100_000, 2.5f), 3e9f), (read.GetFloat(), read.Take<Vector3>(), read.GetFloat()));
    }

    [Fact]
    public void TextsFillTheirFieldAndEndAtAPairOfZeros()
    {
        var msg = new CNetMsg(1);
        msg.Add("abc", 5);
        // Five characters of two bytes each make ten bytes, zeros included.
        Assert.Equal("61006200630000000000", Convert.ToHexStringLower(msg.GetBuffer(out ushort size).AsSpan(7, size - 7)));
        // the second zero isn't at an even position, so it doesn't end the text
        Assert.Equal("A䈀", CNetMsg.ByteToString([0x41, 0, 0, 0x42, 0, 0]));
        Assert.Equal("A", CNetMsg.ByteToString([0x41, 0, 0, 0, 0x42, 0]));
    }

    [Fact]
    public void WhatDoesNotFitMarksTheRequest()
    {
        var msg = new CNetMsg(1);
        msg.Add("too long", 5);
        Assert.True(msg.IsOverfull);
        msg.SetHeader(2);
        Assert.False(msg.IsOverfull);
        msg.Add(new byte[8183]);
        Assert.False(msg.IsOverfull);
        msg.Add(1);
        Assert.True(msg.IsOverfull);
        // The four bytes of the number didn't fit after 7 + 8183, and none of them was written.
        Assert.Equal(8190, msg.GetBufCur);
    }

    [Fact]
    public void ReadingPastTheEndGivesZerosAndMarksTheMessage()
    {
        var msg = new CNetMsg([9, 0, 0, 1, 0, 0, 0, 0xAB, 0xCD], 9);
        Assert.Equal(0, msg.GetInt());
        Assert.True(msg.IsShort);
        // The failed read of four bytes consumed nothing, so the two remaining bytes can still be
        // read.
        Assert.Equal(0xAB, msg.GetByte());
        Assert.Equal("", msg.GetText(3));
    }

    [Theory]
    [InlineData(2, 8, 2)]
    [InlineData(3, 8, 0)] // more than the message contains
    [InlineData(-1, 8, 0)]
    [InlineData(int.MaxValue, int.MaxValue, 0)]
    public void CountsAreBoundedByTheBytesLeft(int said, int entrySize, int count)
    {
        // After the count, 20 bytes are left: two entries of 8 fit, three would need 24. A false
        // count becomes 0 and isn't trimmed. The largest case would wrap to 1 if multiplied as
        // int.
        var written = new CNetMsg(1);
        written.Add(said);
        written.Add(new byte[20]);
        var msg = new CNetMsg(written.GetBuffer(out ushort size), size);
        Assert.Equal(count, msg.GetCount(entrySize));
    }
}
