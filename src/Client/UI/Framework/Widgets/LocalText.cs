namespace Tiv;

/// <summary>A label that shows a text of the game by its key, or a plain text.</summary>
internal sealed class LocalText : Label
{
    [Authored] private string m_LocalKey = "";

    public string LocalKey
    {
        get => m_LocalKey;
        set
        {
            m_LocalKey = value.Trim();
            base.Text = CLocalization.GetValue(m_LocalKey);
        }
    }

    /// <summary>The text as shown. Setting it removes the key.</summary>
    public override string Text
    {
        get => base.Text;
        set
        {
            m_LocalKey = "";
            base.Text = value;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (m_LocalKey.Length > 0)
        {
            base.Text = CLocalization.GetValue(m_LocalKey);
        }
    }
}
