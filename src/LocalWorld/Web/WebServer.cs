/*
 * Listens on the loopback address and answers each request in a task of its own. The constructor
 * opens the port, builds the services around one shared WebFaults object and then starts
 * AcceptAsync, which hands each request to AnswerAsync. That method applies the switched-on faults
 * and otherwise lets FindAnswerAsync choose a service by method and path. Disposal cancels the
 * shared token and closes the listener, which ends the loop and requests still held open.
 */
using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Tiv.LocalWorld.Web;

/// <summary>The web services of the local world: patch file, sign-in, list of worlds and downloads. Only this computer can use them.</summary>
internal sealed class WebServer : IAsyncDisposable
{
    private const int LongestForm = 64 * 1024;

    private readonly HttpListener _listener;
    private readonly WebOptions _options;
    private readonly SignInService _signIn;
    private readonly WorldListService _worlds;
    private readonly PatchFiles _patch;
    private readonly CancellationTokenSource _stop = new();

    public WebServer(WebOptions options, SignIns signIns, Action<string>? log = null)
    {
        Log = log ?? (static _ => { });
        _listener = Listen(options.Port, out int port);
        // Keeps the port that was really opened, since the wanted one may be 0; Address is built
        // from it.
        _options = options with { Port = port };
        _signIn = new SignInService(options.SignInPrefix, signIns, Faults);
        _worlds = new WorldListService(_options, Faults);
        _patch = new PatchFiles(options.PackageFolder, Faults);
        // Started last, because requests use the fields set above.
        _ = Task.Run(AcceptAsync);
    }

    public WebFaults Faults { get; } = new();
    public string Address => $"http://127.0.0.1:{_options.Port}/";
    private Action<string> Log { get; }

    /// <summary>
    /// Stops the server without waiting for the end of <see cref="AcceptAsync"/>, because a listener that is closed while it
    /// begins to wait may never return.
    /// </summary>
    public async ValueTask DisposeAsync()
    {
        // Cancelled first, so that requests kept waiting on purpose are released.
        await _stop.CancelAsync();
        _listener.Close();
        _stop.Dispose();
    }

    /// <summary>
    /// A fixed port gets one try, and its failure goes to the caller. For 0, random ports from
    /// 20000 to 59999 are tried, at most 21 times, before the exception gets out.
    /// </summary>
    private static HttpListener Listen(int wanted, out int port)
    {
        for (int attempt = 0; ; attempt++)
        {
            port = wanted != 0 ? wanted : RandomNumberGenerator.GetInt32(20000, 60000);
            var listener = new HttpListener();
            listener.Prefixes.Add($"http://127.0.0.1:{port}/");
            try
            {
                listener.Start();
                return listener;
            }
            catch (HttpListenerException) when (wanted == 0 && attempt < 20)
            {
                listener.Close(); // the port is taken, so another one is tried
            }
        }
    }

    private async Task AcceptAsync()
    {
        while (!_stop.IsCancellationRequested)
        {
            HttpListenerContext context;
            try
            {
                context = await _listener.GetContextAsync();
            }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException or InvalidOperationException)
            {
                // Closing the listener makes the pending wait throw, so this is the normal end of
                // the loop.
                return;
            }
            // Not awaited, so a slow or silent request doesn't hold up the next one.
            _ = Task.Run(() => AnswerAsync(context));
        }
    }

    private async Task AnswerAsync(HttpListenerContext context)
    {
        string path = context.Request.Url?.AbsolutePath ?? "/";
        try
        {
            if (Faults.Silent is { } silent && path.Contains(silent, StringComparison.Ordinal))
            {
                // The connection stays open without an answer until the server stops; the
                // cancellation then leads to the abort below.
                await Task.Delay(Timeout.Infinite, _stop.Token);
            }
            // A broken address never reaches its service, so a sign-in there opens no session.
            WebAnswer answer = Faults.Broken is { } broken && path.Contains(broken, StringComparison.Ordinal)
                ? WebAnswer.Status(500)
                : await FindAnswerAsync(context.Request, path);
            // Checked after the service has run, so its effects remain and only the answer is
            // lost. It also replaces a 500 from above, with status 200.
            if (Faults.Garbled is { } garbled && path.Contains(garbled, StringComparison.Ordinal))
            {
                answer = WebAnswer.Text("{ not what you asked for");
            }
            Log($"{context.Request.HttpMethod} {path} {answer.Code}"); // the form isn't logged, because it contains secrets
            await answer.WriteAsync(context, _stop.Token);
        }
        catch (Exception error) when (error is HttpListenerException or IOException
            or OperationCanceledException or ObjectDisposedException)
        {
            context.Response.Abort();
        }
    }

    private async Task<WebAnswer> FindAnswerAsync(HttpListenerRequest request, string path)
    {
        if (request.HttpMethod == "GET")
        {
            return CommunityService.Find(path) ?? _patch.Answer(path, request.Headers["Range"]);
        }
        // The length is -1 when the client doesn't declare it, so such a form is refused along
        // with those above 64 KiB, before the body is read.
        if (request.HttpMethod != "POST" || request.ContentLength64 is < 0 or > LongestForm)
        {
            return WebAnswer.Status(400);
        }
        using var reader = new StreamReader(request.InputStream, Encoding.UTF8);
        WebForm form = WebForm.Parse(await reader.ReadToEndAsync(_stop.Token));
        return path switch
        {
            "/auth.php" => _signIn.Answer(form),
            "/api/" => _worlds.Answer(form),
            CommunityService.Path => CommunityService.Answer(form),
            _ => WebAnswer.Status(404),
        };
    }
}
