using System.Globalization;

namespace Tiv;

/// <summary>The scenes of the story. Each belongs to a state of a quest, as the talks do, and is shown before the quest goes on.</summary>
internal sealed partial class CQuestManager
{
    private readonly HashSet<(uint Quest, EQuestState State)> _watched = [];

    /// <summary>Shows the scene of a quest's state, unless there is none or the player has watched it.</summary>
    /// <param name="then">What the quest goes on with after the scene.</param>
    /// <returns>True if the scene is shown.</returns>
    private bool ShowScene(uint index, EQuestState state, Action then)
    {
        CMovieManager films = CUIResources.s_Instance.MovieManager;
        if (films.ACTIVE || films.ShowsScenes || CSleepMode.IsDark
            || !CUIManager.HasInstance || CUIManager.s_Instance.IsFullWindowOpen
            || Unwatched(index, state) is not { } film || film.Map != s_Net.MapID)
        {
            return false;
        }
        StartRoutine(films.ShowScenes(SceneName(index, state), QuestWarpCost(index, (uint)state), whole =>
        {
            if (whole)
            {
                CResManager.s_Instance.FindNpcNormalBatchIndex(film.Leaves)?.Node.ActiveSelf = false;
                _watched.Add((index, state));
                CUIManager.s_Instance.GoOn(); // news that came meanwhile doesn't hold up the story
                then();
            }
        }));
        return true;
    }

    private static string SceneName(uint index, EQuestState state) =>
        string.Create(CultureInfo.InvariantCulture, $"{index}_{(uint)state}");

    /// <summary>The scene of a quest's state; null if there is none or the player has watched it.</summary>
    private Film? Unwatched(uint index, EQuestState state) =>
        _watched.Contains((index, state)) ? null : Scenes.Assets?.Get<Film>($"Films/{SceneName(index, state)}");
}
