using System.IO.Pipes;
using System.Text;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>
/// Makes sure that only one game uses a data folder, because a second one would overwrite what the first one saves. It
/// brings the first one's window to the front instead.
/// </summary>
internal sealed class OnlyGame(string folder) : IDisposable
{
    private const int Patience = 1000;
    private const int MostTries = 10;
    private readonly string _name = $"tiv-{KeyGenerateHelper.GenerateKeyCrc32(Encoding.UTF8.GetBytes(folder)):x}";
    private readonly CancellationTokenSource _ending = new();
    private FileStream? _held;

    /// <summary>Called on another thread when the player has started the game a second time.</summary>
    public Action? Called { get; set; }

    /// <summary>False if a game already uses the folder. If that game is about to end, this waits for it.</summary>
    public bool Begin()
    {
        for (int tries = 1; ; tries++)
        {
            try
            {
                _held = SafeFile.Hold(Path.Combine(folder, "running"));
                _ = Listen();
                return true;
            }
            catch (IOException busy) when (SafeFile.IsHeld(busy))
            {
                if (CallFirst() || tries == MostTries)
                {
                    return false;
                }
            }
        }
    }

    /// <summary>Ends listening for further starts, because the window is about to close.</summary>
    public void End() => _ending.Cancel();

    public void Dispose()
    {
        End();
        _held?.Dispose();
    }

    private bool CallFirst()
    {
        using var first = new NamedPipeClientStream(".", _name, PipeDirection.Out);
        try
        {
            first.Connect(Patience);
            return true;
        }
        catch (TimeoutException)
        {
            return false;
        }
    }

    private async Task Listen()
    {
        while (!_ending.IsCancellationRequested)
        {
            using var door = new NamedPipeServerStream(_name, PipeDirection.In, 1, PipeTransmissionMode.Byte,
                PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            await door.WaitForConnectionAsync(_ending.Token);
            Called?.Invoke();
        }
    }
}
