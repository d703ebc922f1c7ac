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
    private readonly string _name = $"tiv-{KeyGenerateHelper.GenerateKeyCrc32(Encoding.UTF8.GetBytes(folder)):x}";
    private FileStream? _held;

    /// <summary>Somebody started the game again. Comes from another thread.</summary>
    public Action? Called { get; set; }

    /// <summary>False when the folder's game runs already.</summary>
    public bool Begin()
    {
        try
        {
            _held = SafeFile.Hold(Path.Combine(folder, "running"));
            _ = Listen();
            return true;
        }
        catch (IOException busy) when (SafeFile.IsHeld(busy))
        {
            using var first = new NamedPipeClientStream(".", _name, PipeDirection.Out);
            try
            {
                first.Connect(Patience);
            }
            catch (TimeoutException)
            {
                // it is about to end, or has no window yet
            }
            return false;
        }
    }

    public void Dispose() => _held?.Dispose();

    private async Task Listen()
    {
        while (true)
        {
            using var door = new NamedPipeServerStream(_name, PipeDirection.In, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            await door.WaitForConnectionAsync();
            Called?.Invoke();
        }
    }
}
