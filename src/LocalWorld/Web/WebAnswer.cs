/*
 * Holds a complete answer in memory, so that services can return it and WebServer can still
 * replace it before WriteAsync sends it.
 */
using System.Net;
using System.Text;
using System.Text.Json;

namespace Tiv.LocalWorld.Web;

internal sealed record WebAnswer(int Code, string Kind, ReadOnlyMemory<byte> Body, string? Range = null)
{
    public static WebAnswer Status(int code) => new(code, "text/plain", default);
    public static WebAnswer Text(string text, string kind = "text/plain; charset=utf-8") => new(200, kind, Encoding.UTF8.GetBytes(text));
    public static WebAnswer Json<T>(T value) => new(200, "application/json", JsonSerializer.SerializeToUtf8Bytes(value));

    public async Task WriteAsync(HttpListenerContext context, CancellationToken stop)
    {
        HttpListenerResponse response = context.Response;
        response.StatusCode = Code;
        response.ContentType = Kind;
        // Status, headers and length have to be set before the first write to the stream, which
        // sends them off. If writing fails, the exception reaches the caller, which aborts the
        // response.
        response.ContentLength64 = Body.Length;
        if (Range != null)
        {
            response.Headers["Content-Range"] = Range;
        }
        await response.OutputStream.WriteAsync(Body, stop);
        response.Close();
    }
}
