using OggVorbisEncoder;

namespace Tiv.Content.Sounds;

/// <summary>Writes music as an Ogg Vorbis file, which is about a fifteenth of the size of its samples.</summary>
internal sealed class VorbisFile
{
    private const float Quality = 0.4f;
    private const int Block = 1024;
    private const int Pause = 15 * Wave.Rate;

    private readonly MemoryStream _file = new();
    private readonly OggStream _pages = new(1);
    private readonly ProcessingState _state;
    private int _rest = Block; // the encoder drops this many samples at the start

    public VorbisFile()
    {
        var info = VorbisInfo.InitVariableBitRate(2, Wave.Rate, Quality);
        _pages.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        _pages.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(new Comments()));
        _pages.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        Write(whole: true);
        _state = ProcessingState.Create(info);
    }

    /// <summary>Adds a piece. Between two pieces there is a pause in which the sounds of the world can be heard.</summary>
    public void Add(Wave piece)
    {
        double[] silence = new double[_rest];
        Take(new Wave(silence, silence));
        Take(piece);
        _rest = Pause;
    }

    public byte[] End()
    {
        _state.WriteEndOfStream();
        Pack();
        Write(whole: true);
        return _file.ToArray();
    }

    private void Take(Wave wave)
    {
        float[][] ears = [new float[Block], new float[Block]];
        for (int at = 0; at < wave.Length; at += Block)
        {
            int count = Math.Min(Block, wave.Length - at);
            for (int i = 0; i < count; i++)
            {
                (ears[0][i], ears[1][i]) = ((float)wave.Left[at + i], (float)wave.Right[at + i]);
            }
            _state.WriteData(ears, count);
            Pack();
        }
    }

    private void Pack()
    {
        while (_state.PacketOut(out OggPacket packet))
        {
            _pages.PacketIn(packet);
            Write(whole: false);
        }
    }

    private void Write(bool whole)
    {
        while (_pages.PageOut(out OggPage page, whole))
        {
            _file.Write(page.Header);
            _file.Write(page.Body);
        }
    }
}
