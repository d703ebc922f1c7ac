using System.Security.Cryptography;

namespace Tiv.LocalWorld.Game;

/// <summary>The connection to a client.</summary>
/// <param name="end">Reports what is still on the way, for games that run step by step.</param>
internal sealed class Session(Stream line, World world, Outside.LineEnd? end = null)
{
    private const int MostEarly = 100;

    private readonly Lock _sending = new();
    private readonly byte[] _packet = new byte[PGNG.MAX_PACKET_LENGTH];
    private Rabbit? _reader;
    private Rabbit? _writer;
    private bool _encipher;
    private List<CNetMsg>? _held;
    private readonly Queue<(long Due, byte[] Packet)> _late = [];
    private readonly Queue<CNetMsg> _early = [];

    /// <summary>Null until the player has logged in.</summary>
    public Account? Account { get; set; }
    public Character? Character { get; set; }

    /// <summary>Null while no character is in the world.</summary>
    public Hero? Hero
    {
        get;
        set
        {
            field = value;
            while (value != null && _early.TryDequeue(out CNetMsg? msg))
            {
                world.Post(() => world.Answer(this, msg));
            }
        }
    }
    public bool Closed { get; private set; }

    /// <summary>Number of the answer that the client is waiting for; 0 for none.</summary>
    public int Owed { get; set; }

    /// <summary>The connection was broken on purpose, so some of the client's messages may never arrive.</summary>
    public bool Lost { get; private set; }

    /// <summary>Sends the connection's keys. Everything after the client's answer is encrypted.</summary>
    public void Greet()
    {
        byte[] key = RandomNumberGenerator.GetBytes(16);
        long clientStart = BitConverter.ToInt64(RandomNumberGenerator.GetBytes(sizeof(long)));
        long serverStart = BitConverter.ToInt64(RandomNumberGenerator.GetBytes(sizeof(long)));
        byte[] wrapped = SessionKey.Wrap(key, world.Options.UnwrapKey);
        _reader = SessionKey.Cipher(key, clientStart);
        _writer = SessionKey.Cipher(key, serverStart);

        Send(Answers.SC_CONNECTION_CHECK_REQ(1, 2, clientStart, serverStart, BitConverter.ToInt64(wrapped),
            BitConverter.ToInt64(wrapped, sizeof(long))));
    }

    public void BeginCipher() => _encipher = true;

    /// <summary>Keeps a request that arrived before the character is in the world again, which happens after a lost connection. It is answered then.</summary>
    public void Hold(CNetMsg msg)
    {
        Owed = 0;
        if (_early.Count < MostEarly)
        {
            _early.Enqueue(msg);
        }
    }

    /// <summary>Carries out a request and sends its answer before all messages that it has caused, because clients expect this order.</summary>
    public void AnswerFirst(Func<CNetMsg> work)
    {
        List<CNetMsg> held = _held = [];
        try
        {
            CNetMsg answer = work();
            Hero?.Purse.TellChanges();
            _held = null;
            Send(answer);
        }
        finally
        {
            _held = null;
            held.ForEach(Send);
        }
    }

    public void Send(CNetMsg msg)
    {
        if (_held != null)
        {
            _held.Add(msg);
            return;
        }
        if (Owed == msg.MsgID)
        {
            Owed = 0;
            Hero?.Purse.TellChanges(); // the amounts are sent before the answer, because windows read them when it arrives
        }
        if (msg.IsOverfull)
        {
            throw new InvalidOperationException($"{Protocol.Name(msg.MsgID)} doesn't fit its packet.");
        }
        if (msg.MsgID == world.Faults.Unheard)
        {
            world.Faults.Unheard = 0;
            return;
        }
        if (Closed)
        {
            return;
        }
        lock (_sending)
        {
            ReadOnlySpan<byte> packet = msg.GetBuffer(out ushort size).AsSpan(0, size);
            if (world.Faults.Late > 0 || _late.Count > 0)
            {
                _late.Enqueue((world.Age + world.Faults.Late, packet.ToArray()));
            }
            else
            {
                Write(packet);
            }
        }
    }

    /// <summary>Sends the messages whose artificial delay is over.</summary>
    public void SendLate()
    {
        lock (_sending)
        {
            while (!Closed && _late.TryPeek(out (long Due, byte[] Packet) next) && next.Due <= world.Age)
            {
                _late.Dequeue();
                Write(next.Packet);
            }
        }
    }

    private void Write(ReadOnlySpan<byte> packet)
    {
        packet.CopyTo(_packet); // a copy is encrypted, because other clients may get the same message
        if (_encipher)
        {
            _packet[PGNG.POSITION_MSG_ENCRYPT] = 1;
            _writer!.ProcessBytes(_packet.AsSpan(PGNG.POSITION_MSG_ID, packet.Length - PGNG.POSITION_MSG_ID));
        }
        end?.Post();
        try
        {
            line.Write(_packet, 0, packet.Length);
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException)
        {
            Close();
        }
    }

    public void Lose()
    {
        Lost = true;
        Close();
    }

    public void Close()
    {
        Closed = true;
        line.Dispose();
        end?.Close(heard: false);
    }

    public async Task RunAsync()
    {
        byte[] buffer = new byte[PGNG.MAX_PACKET_LENGTH];
        try
        {
            while (await FillAsync(buffer.AsMemory(0, PGNG.PACKET_READ_HEADER_LENGTH)))
            {
                int length = buffer[0] | buffer[1] << 8;
                if (length is < PGNG.PACKET_HEADER_LENGTH or > PGNG.MAX_PACKET_LENGTH ||
                    !await FillAsync(buffer.AsMemory(PGNG.PACKET_READ_HEADER_LENGTH, length - PGNG.PACKET_READ_HEADER_LENGTH)))
                {
                    break;
                }
                Take(buffer, length);
            }
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException)
        {
            // the client has closed the connection
        }
        End();
    }

    /// <summary>Takes a complete packet of the client, and hands it over to the world's thread.</summary>
    public void Take(byte[] packet, int length)
    {
        _reader!.ProcessBytes(packet.AsSpan(PGNG.POSITION_MSG_ID, length - PGNG.POSITION_MSG_ID));
        var msg = new CNetMsg(packet, length);
        world.Post(() => world.Answer(this, msg));
        end?.Receive();
    }

    /// <summary>Closes the connection.</summary>
    public void End()
    {
        bool heard = !Closed;
        Closed = true;
        line.Dispose();
        world.Post(() => world.Leave(this));
        end?.Close(heard);
    }

    private async ValueTask<bool> FillAsync(Memory<byte> wanted) =>
        await line.ReadAtLeastAsync(wanted, wanted.Length, throwOnEndOfStream: false) == wanted.Length;
}
