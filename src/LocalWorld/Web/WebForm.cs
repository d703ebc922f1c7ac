using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Tiv.LocalWorld.Web;

/// <summary>The fields of a posted form.</summary>
internal sealed class WebForm
{
    private readonly Dictionary<string, string> _fields = new(StringComparer.Ordinal);

    public string this[string name] => _fields.GetValueOrDefault(name, "");

    public static WebForm Parse(string body)
    {
        var form = new WebForm();
        foreach (string pair in body.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            int cut = pair.IndexOf('=');
            if (cut > 0)
            {
                form._fields[WebUtility.UrlDecode(pair[..cut])] = WebUtility.UrlDecode(pair[(cut + 1)..]);
            }
        }
        return form;
    }

    /// <summary>Whether a field contains the digest of a secret prefix and the text. Both sides know the prefix.</summary>
    public bool IsSigned(string field, string prefix, string text)
    {
        string wanted = Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(prefix + text)));
        return CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(wanted), Encoding.ASCII.GetBytes(this[field]));
    }
}
