/*
 * Holds the data of a purchase: Init fills a receipt in one step, and FromJson reads a store
 * record from JSON text.
 */
using System.Text.Json;

namespace Tiv;

/// <summary>The data that identifies one purchase.</summary>
internal sealed class PurchaseReceipt
{
    public string m_strPurchaseToken = "";
    public string m_strProductId = "";
    public string m_strOrderID = "";

    public void Init(string token, string productId, string orderId) =>
        (m_strPurchaseToken, m_strProductId, m_strOrderID) = (token, productId, orderId);
}

/// <summary>The store's own record of a purchase.</summary>
internal sealed class JsonData
{
    /// <summary>
    /// The serializer skips fields by default; without this option each value would keep its
    /// default.
    /// </summary>
    private static readonly JsonSerializerOptions s_format = new() { IncludeFields = true };

    public string orderId = "";
    public string productId = "";
    public long purchaseTime;
    public int purchaseState;

    /// <summary>
    /// The JSON text "null" gives an empty record, but malformed text throws.
    /// </summary>
    public static JsonData FromJson(string json) => JsonSerializer.Deserialize<JsonData>(json, s_format) ?? new();
}
