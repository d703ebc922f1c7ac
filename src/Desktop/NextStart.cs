using System.Diagnostics;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Starts the program anew if the game has asked for it. Made first, so that everything else has been given back by then.</summary>
internal sealed class NextStart(string[] options) : IDisposable
{
    public void Dispose()
    {
        if (App.StartsAgain)
        {
            Process.Start(Environment.ProcessPath!, options).Dispose();
        }
    }
}
