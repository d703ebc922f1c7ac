using System.Net.Http;

namespace Tiv;

/// <summary>Small requests to the services beside the game servers. Wait for them with <see cref="Wait.For"/>.</summary>
internal static class Web
{
    private const int LargestAnswer = 4 << 20;

    private static readonly HttpClient Client = new(new SocketsHttpHandler { PooledConnectionLifetime = TimeSpan.FromMinutes(5) })
    {
        Timeout = TimeSpan.FromSeconds(20),
        MaxResponseContentBufferSize = LargestAnswer,
    };

    /// <summary>Null when the service can't be reached or refuses.</summary>
    public static Task<byte[]?> Get(string address) => Send(new Func<HttpRequestMessage>(() => new HttpRequestMessage(HttpMethod.Get, address)));

    public static Task<byte[]?> Post(string address, IEnumerable<KeyValuePair<string, string>> form) =>
        Send(() => new HttpRequestMessage(HttpMethod.Post, address) { Content = new FormUrlEncodedContent(form) });

    private static async Task<byte[]?> Send(Func<HttpRequestMessage> make)
    {
        try
        {
            using HttpRequestMessage request = make();
            using HttpResponseMessage answer = await Client.SendAsync(request).ConfigureAwait(false);
            return answer.IsSuccessStatusCode ? await answer.Content.ReadAsByteArrayAsync().ConfigureAwait(false) : null;
        }
        catch (Exception error) when (error is HttpRequestException or TaskCanceledException or InvalidOperationException or UriFormatException)
        {
            Logger.Warning($"A service did not answer: {error.Message}");
            return null;
        }
    }
}
