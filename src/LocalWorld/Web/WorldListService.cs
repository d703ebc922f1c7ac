namespace Tiv.LocalWorld.Web;

/// <summary>Names the worlds and where their servers listen.</summary>
internal sealed class WorldListService(WebOptions options, WebFaults faults)
{
    public WebAnswer Answer(WebForm form)
    {
        string request = form["requestDiv"];
        if (!form.IsSigned("sign", options.WorldListPrefix, request))
        {
            return WebAnswer.Status(403);
        }
        return request switch
        {
            "getWorldList" => WebAnswer.Json(new
            {
                version = "1",
                expireTime = 0,
                worldListData = new { WORLDLIST = faults.NoWorlds ? [] : Worlds() },
            }),
            "getMyCharList" => WebAnswer.Json(new { ServerList = Array.Empty<object>() }),
            "getCharNameList" => WebAnswer.Json(new { Character = new { result = 1 } }),
            _ => WebAnswer.Status(404),
        };
    }

    private object[] Worlds() =>
    [
        new
        {
            groupIdx = 1,
            groupName = "Local",
            groupServer = new[]
            {
                new
                {
                    serverId = 1,
                    serverName = "Bothways",
                    serverLabel = 0,
                    serverStatus = 1,
                    newCreateUser = 1,
                    serverHost = new[]
                    {
                        new
                        {
                            server_regno = 1,
                            server_addr = options.GameAddress,
                            server_port = options.GamePort.ToString(System.Globalization.CultureInfo.InvariantCulture),
                        },
                    },
                },
            },
        },
    ];
}
