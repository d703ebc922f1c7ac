using System.IO.Pipes;
using System.Text;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>
/// One game for each folder that it saves in: a second one would write over what the first one saves, and lose its world when
/// that one ends. So it only calls the first one's window.
/// </summary>
internal sealed class OnlyGame(string folder) : IDisposable
{
    private const int Patience = 1000;
    private const int MostTries = 10;
    private readonly string _name = $"tiv-{KeyGenerateHelper.GenerateKeyCrc32(Encoding.UTF8.GetBytes(folder)):x}";
    private readonly CancellationTokenSource _ending = new();
    private FileStream? _held;

    /// <summary>Somebody started the game again. Comes from another thread.</summary>
    public Action? Called { get; set; }

    /// <summary>False when the folder's game runs already. One that is about to end is waited for.</summary>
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

    /// <summary>The window is about to close, so nobody can be called to it.</summary>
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
            using var door = new NamedPipeServerStream(_name, PipeDirection.In, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            await door.WaitForConnectionAsync(_ending.Token);
            Called?.Invoke();
        }
    }
}
