using System.Text.Json;

namespace Tiv;

/// <summary>Shows failures and refusals to the player.</summary>
internal sealed partial class CNetHandler
{
    private const int FAIL_CURRENT = 1;
    private const int FAIL_NEXT = 2;
    private const int FAIL_LOGOUT = 3;

    public Signal<NetTrouble> Troubled { get; } = new();
    public Signal<ServerBox> Boxed { get; } = new();

    /// <summary>Shows the text for a result; does nothing for 0.</summary>
    public void ServerErrorCode(Protocol.ErrorCode code)
    {
        string text = GetServerErrorLocalText(code);
        // the character has just fallen, which says enough
        bool fell = code == Protocol.ErrorCode.ERR_NO_HP && NetData.m_MyPlayer.m_nHP <= 0;
        if (text.Length > 0 && !fell)
        {
            CNotice.Refuse(text);
        }
    }

    /// <summary>Shows a message that the player has to read before anything else. Refusals don't need a box.</summary>
    private void TellInBox(string text, string title = "", EServerBox buttons = EServerBox.Close) =>
        Boxed.Raise(new ServerBox(text, title, buttons));

    /// <summary>The text for a result, by its name or otherwise by its number.</summary>
    public static string GetServerErrorLocalText(Protocol.ErrorCode code)
    {
        string name = code.ToString();
        return code is >= Protocol.ErrorCode.ERR_ITEM_HAVE_BUY and <= Protocol.ErrorCode.ERR_ITEM_HAVE_MAKE
            ? CGameUtility.TooManyPotions(name)
            : CLocalization.IsExist(name) ? CLocalization.GetValue(name)
            : CLocalization.GetValue($"server_error_{(int)code}");
    }

    /// <summary>Some texts of the server contain several languages. Returns the player's own if it is there, otherwise the first.</summary>
    public static string ThreeCountryTypeJson2String(string text)
    {
        string member = CLocalization.LanguageIndex switch
        {
            CLocalization.ELanguage.Korean => "KR",
            CLocalization.ELanguage.ChineseS or CLocalization.ELanguage.ChineseT => "TW",
            CLocalization.ELanguage.Japanese => "JP",
            _ => "EN",
        };
        if (!text.TrimStart().StartsWith('{'))
        {
            return text;
        }
        try
        {
            using JsonDocument json = JsonDocument.Parse(text);
            JsonProperty[] texts =
                [.. json.RootElement.EnumerateObject().Where(static property => property.Value.ValueKind == JsonValueKind.String)];
            return texts.OrderByDescending(property => property.Name.Equals(member, StringComparison.OrdinalIgnoreCase))
                .Select(static property => property.Value.GetString()).FirstOrDefault(text)!;
        }
        catch (JsonException)
        {
            // an ordinary text that begins with a brace
            return text;
        }
    }

    /// <summary>Puts a failure into the queue of messages, so that everything received before is read first.</summary>
    internal void QueueNotice(string text, int failId)
    {
        if (CurrConnector is not { } current)
        {
            return;
        }
        var msg = new CNetMsg(Protocol.MSG_NOTICE);
        msg.Add(failId);
        msg.Add(text.Length);
        msg.Add(text, (uint)text.Length);
        byte[] packet = msg.GetBuffer(out ushort size);
        current.SetMessage(FreeRecvMsg(packet.AsSpan(0, size)));
    }

    [Answer(Protocol.MSG_NOTICE)]
    [Answer(Protocol.MSG_NOTICE, Next = true)]
    private void msg_notice(int failId)
    {
        switch (failId)
        {
            case FAIL_NEXT:
                Troubled.Raise(new NetTrouble(ENetTrouble.ServerChangeFailed));
                break;
            case FAIL_LOGOUT:
                cs_user_logout_req();
                Troubled.Raise(new NetTrouble(ENetTrouble.Disconnected));
                break;
        }
    }
}
