using System.Buffers.Binary;
using System.Diagnostics;

namespace Tiv;

/// <summary>The game has to stay playable and fast, whatever the server sends.</summary>
public sealed partial class DisplayTests
{
    private const int MessagesOfAGame = 4000;
    private const int MessagesOfAWindow = 400;
    private static readonly TimeSpan s_held = TimeSpan.FromMilliseconds(50);
    private static readonly TimeSpan s_busy = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan s_stuck = TimeSpan.FromMinutes(2);

    /// <summary>Numbers that often cause errors: results, counts, numbers of existing objects, and invalid values.</summary>
    private static readonly int[] s_telling =
        [0, 0, 0, 1, 1, 2, 3, 4, 7, 10, 100, 500, 1001, -1, int.MaxValue, int.MinValue, 0x7FFF, 0xFFFF,
            BitConverter.SingleToInt32Bits(float.NaN), BitConverter.SingleToInt32Bits(float.PositiveInfinity),
            BitConverter.SingleToInt32Bits(3e9f), BitConverter.SingleToInt32Bits(12)];

    private static readonly Lazy<ILookup<int, byte[]>> s_heard = new(ListenToTheWorld);
    private byte[] _told = [];

    /// <summary>Number of games. By default it is one short game; TIV_BROKEN_GAMES=250 tests a million messages.</summary>
    public static TheoryData<int> Games =>
        [.. Enumerable.Range(1, int.Parse(Environment.GetEnvironmentVariable("TIV_BROKEN_GAMES") ?? "1"))];

    [Theory]
    [MemberData(nameof(Games))]
    public void NoMessageHoweverBrokenHoldsUpTheGame(int seed)
    {
        ILookup<int, byte[]> heard = s_heard.Value;
        Begin();
        GameState.CreateInstance();
        GameState.s_Instance.Enabled = false; // switches off the sign-in
        Creature(7);
        var random = new Random(seed);
        UI_UID[] windows = [.. WindowTable.Opened.Where(static window => window != UI_UID.CaptchaPopup)];
        random.Shuffle(windows);
        var answers = new AnswerTable(next: false);
        // all messages, except for the one that ends the game
        int[] ids = [.. answers.Ids.Where(static id => id != Protocol.SC_USER_GOTO_LOGINSVR_ACK)];
        SortedDictionary<string, string> faults = [];
        for (int i = 0; i < MessagesOfAGame; i++)
        {
            if (i % ids.Length == 0)
            {
                random.Shuffle(ids);
            }
            if (i % MessagesOfAWindow == 0)
            {
                CUIManager.s_Instance.CloseAllActivePopup();
                Open(windows[i / MessagesOfAWindow % windows.Length]);
            }
            int id = ids[i % ids.Length];
            _told = Broken(id, [.. heard[id]], random);
            using var watch = new Timer(_ => Environment.FailFast($"Never ends: {Convert.ToHexString(_told)}"), null, s_stuck,
                Timeout.InfiniteTimeSpan);
            TimeSpan longest = Tell();
            for (long begun = Stopwatch.GetTimestamp(); longest > s_held && Stopwatch.GetElapsedTime(begun) < s_busy;)
            {
                longest = Tell(); // measured again, because the first time is slower, and a busy computer may pause for seconds
            }
            if (longest > s_held)
            {
                Note($"{id} takes too long", $"{longest.TotalMilliseconds:0} ms");
            }
            // other maps can't be loaded here
            foreach (string error in FreshStateAttribute.TakeErrors()
                .Where(static error => error.Contains("Exception", StringComparison.Ordinal)
                    && !error.Contains(nameof(NotSupportedException), StringComparison.Ordinal)))
            {
                Note(error.Split('\n').FirstOrDefault(static line => line.Contains(" at Tiv", StringComparison.Ordinal)) ?? error, error);
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults.Values));

        void Note(string what, string how) =>
            faults.TryAdd(what, $"{Convert.ToHexString(_told.AsSpan(0, Math.Min(_told.Length, 80)))}: {how}");

        TimeSpan Tell()
        {
            long start = Stopwatch.GetTimestamp();
            TimeSpan worked = Environment.CpuUsage.TotalTime;
            try
            {
                answers.Run(CNetHandler.s_Instance, CNetHandler.s_Instance.FreeRecvMsg(_told), inWorld: true);
            }
            catch (CutOff)
            {
                // waiting code is told that the answer is broken
            }
            catch (Exception error)
            {
                Logger.Exception(error);
            }
            FreshStateAttribute.Loop.Step(0.02f);
            (TimeSpan passed, worked) = (Stopwatch.GetElapsedTime(start), Environment.CpuUsage.TotalTime - worked);
            // the smaller of passed time and processor time, because a busy computer delays everything
            return passed < worked ? passed : worked;
        }
    }

    /// <summary>Opens a window. Some need further data, and stay closed.</summary>
    private static void Open(UI_UID window)
    {
        try
        {
            CUIManager.s_Instance.OpenWindow(window);
            WorldFixture.Run(0.1f);
        }
        catch (Exception error)
        {
            Logger.Exception(error);
        }
        if (FreshStateAttribute.TakeErrors().Length > 0)
        {
            CUIManager.s_Instance.DestroyWindow(window);
        }
    }

    /// <summary>Returns a real message with changed numbers, or random numbers.</summary>
    private static byte[] Broken(int id, byte[][] samples, Random random)
    {
        byte[] packet;
        int changes = random.Next(1, 5);
        if (samples.Length > 0 && random.Next(4) > 0)
        {
            packet = [.. samples[random.Next(samples.Length)]];
        }
        else
        {
            packet = new byte[PGNG.PACKET_HEADER_LENGTH + random.Next(random.Next(2) == 0 ? 40 : 1200)];
            changes = packet.Length / 3;
        }
        for (; changes > 0 && packet.Length > PGNG.PACKET_HEADER_LENGTH + 4; changes--)
        {
            BinaryPrimitives.WriteInt32LittleEndian(packet.AsSpan(random.Next(PGNG.PACKET_HEADER_LENGTH, packet.Length - 3)),
                random.Next(8) == 0 ? random.Next() : s_telling[random.Next(s_telling.Length)]);
        }
        BinaryPrimitives.WriteInt32LittleEndian(packet.AsSpan(PGNG.POSITION_MSG_ID), id);
        return random.Next(6) == 0 ? packet[..random.Next(PGNG.PACKET_HEADER_LENGTH, packet.Length + 1)] : packet;
    }

    /// <summary>Messages that the local world sends to a player who enters it.</summary>
    private static ILookup<int, byte[]> ListenToTheWorld()
    {
        using var world = new TestWorld("captain", crowd: true);
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_CONTENT_BLOCK_LIST_REQ);
        player.Expect(Protocol.SC_CONTENT_BLOCK_LIST_ACK);
        return player.Seen.ToLookup(static msg => msg.MsgID, static msg => msg.GetBuffer(out _)[..msg.Length]);
    }
}
