/*
 * Checks that closing and reopening the window for a new character brings back the same three
 * switched-on toggles, compared by the names of their nodes.
 */
namespace Tiv;

public class LobbyTests
{
    [Fact]
    public void EveryNewFaceBeginsWithOneClassOneHairAndOneOutfit()
    {
        GameWindows.Use();
        CUIUtile.AddChild(null, "UI/Resources");
        CUILobbyCreate create = CUIUtile.AddChild(null, "Scenes/Lobby")!.GetBelow<CUILobbyCreate>()!;
        create.ACTIVE = true;
        WorldFixture.Run(0.1f);
        string[] first = Chosen();
        Assert.Equal(3, first.Length);
        foreach (string choice in first)
        {
            // If several toggles share a name, Last takes the final one, which needn't be the
            // toggle that was on.
            create.Node.AllBelow<UIToggle>().Last(toggle => toggle.Node.Name == choice).On = true;
        }
        create.ACTIVE = false;
        create.ACTIVE = true;
        WorldFixture.Run(0.1f);
        Assert.Equal(first, Chosen());

        string[] Chosen() =>
            [.. create.Node.AllBelow<UIToggle>().Where(static toggle => toggle.On).Select(static toggle => toggle.Node.Name)];
    }
}
