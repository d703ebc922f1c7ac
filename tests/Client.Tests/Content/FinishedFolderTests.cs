/*
 * Checks that a folder of made files is completed instead of made anew. Each Renew sets a
 * FinishedFolder on the same temporary directory, and _made records what really had to be made.
 */
using System.Collections.Concurrent;
using System.Text;
using Tiv.Content;

namespace Tiv;

public sealed class FinishedFolderTests : IDisposable
{
    private readonly string _path = Directory.CreateTempSubdirectory("finished").FullName;
    private readonly ConcurrentQueue<string> _made = [];

    public void Dispose() => Directory.Delete(_path, recursive: true);

    /// <summary>After an interruption, all files were made again, and a file that was cut off by a crash was kept.</summary>
    [Fact]
    public void OnlyWhatIsMissingIsMade()
    {
        // "broken" throws before it is queued, so only the two others are recorded.
        Assert.ThrowsAny<Exception>(() => Renew("first", "second", "broken"));
        Assert.Equal(["first", "second"], _made.Order());
        // Three of six bytes are left, so "second" has to be made again and is recorded twice.
        File.WriteAllText(Path.Combine(_path, "second"), "sec");

        Renew("first", "second", "third");
        Assert.Equal(["first", "second", "second", "third"], _made.Order());

        // "second" is no longer named and has to vanish, with nothing made for it.
        Renew("first", "third");
        Assert.Equal(["first", "made-from", "third"], Directory.GetFiles(_path).Select(Path.GetFileName).Order(StringComparer.Ordinal));
        Assert.Equal(4, _made.Count);
    }

    private void Renew(params string[] names) =>
        new FinishedFolder(_path, string.Concat(names), () => names.Select(name => new Making(name, () =>
        {
            _made.Enqueue(name != "broken" ? name : throw new InvalidDataException());
            return [new(name, Encoding.UTF8.GetBytes(name))];
        }))).Renew(null, static _ => { });
}
