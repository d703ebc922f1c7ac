using System.Net.Http.Headers;

namespace Tiv;

/// <summary>Small requests to the web services. Wait for them with <see cref="Wait.For"/>.</summary>
internal static class Web
{
    private const int LargestAnswer = 4 << 20;

    private static readonly TimeSpan s_longestSilence = TimeSpan.FromSeconds(20);

    /// <summary>Connections are closed after five idle seconds. Many services close them after about 15, and a request at that very moment would be lost.</summary>
    private static readonly TimeSpan s_longestIdle = TimeSpan.FromSeconds(5);

    private static readonly HttpClient s_client = new(new SocketsHttpHandler
    {
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        PooledConnectionIdleTimeout = s_longestIdle,
    })
    {
        Timeout = TimeSpan.FromSeconds(20),
        MaxResponseContentBufferSize = LargestAnswer,
    };

    /// <param name="Content">Null if the service can't be reached or refuses.</param>
    /// <param name="Code">The HTTP status; 0 if there was no answer.</param>
    public readonly record struct Reply(byte[]? Content, int Code);

    /// <summary>The answer's content; null if the service can't be reached or refuses.</summary>
    public static async Task<byte[]?> Get(string address) =>
        (await Send(() => new HttpRequestMessage(HttpMethod.Get, address)).ConfigureAwait(false)).Content;

    public static Task<Reply> Post(string address, IEnumerable<KeyValuePair<string, string>> form) =>
        Send(() => new HttpRequestMessage(HttpMethod.Post, address) { Content = new FormUrlEncodedContent(form) });

    /// <summary>
    /// Downloads a large file to the disk and continues an earlier attempt. Throws on errors of the network or the disk, and if
    /// more arrives than announced.
    /// </summary>
    public static async Task Fetch(string address, string path, long size, Action<long> received)
    {
        using var file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write);
        if (file.Length == size)
        {
            return; // the file is complete; the last attempt only failed afterwards
        }
        using var request = new HttpRequestMessage(HttpMethod.Get, address);
        request.Headers.Range = file.Length is > 0 and var known && known < size ? new RangeHeaderValue(known, null) : null;
        using HttpResponseMessage answer = await s_client
            .SendAsync(request, HttpCompletionOption.ResponseHeadersRead)
            .ConfigureAwait(false);
        answer.EnsureSuccessStatusCode();
        if (answer.Content.Headers.ContentRange?.From != file.Length)
        {
            file.SetLength(0); // the server sends the whole file, not only the rest
        }
        file.Seek(0, SeekOrigin.End);
        using Stream content = await answer.Content.ReadAsStreamAsync().ConfigureAwait(false);
        byte[] buffer = new byte[1 << 16];
        using var silence = new CancellationTokenSource();
        while (true)
        {
            silence.CancelAfter(s_longestSilence);
            int count = await content.ReadAsync(buffer, silence.Token).ConfigureAwait(false);
            if (count == 0)
            {
                return;
            }
            if (file.Position + count > size)
            {
                throw new InvalidDataException("it is larger than announced");
            }
            await file.WriteAsync(buffer.AsMemory(0, count), silence.Token).ConfigureAwait(false);
            received(file.Position);
        }
    }

    private static async Task<Reply> Send(Func<HttpRequestMessage> make)
    {
        try
        {
            using HttpRequestMessage request = make();
            using HttpResponseMessage answer = await s_client.SendAsync(request).ConfigureAwait(false);
            byte[]? content = answer.IsSuccessStatusCode ? await answer.Content.ReadAsByteArrayAsync().ConfigureAwait(false) : null;
            return new Reply(content, (int)answer.StatusCode);
        }
        catch (Exception error)
            when (error is HttpRequestException or TaskCanceledException or InvalidOperationException or UriFormatException)
        {
            Logger.Warning($"A service did not answer: {error.Message}");
            return default;
        }
    }
}
