/*
 * Sends requests that name something the world doesn't have, and checks that the answer carries
 * the exact reason for the refusal. Each case gets a world and a player of its own, so nothing has
 * to be set up or ended first.
 */
using static Tiv.Protocol;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Refusals of requests about something that has just ended.</summary>
public sealed class RefusalTests
{
    private const int Gone = 7;

    /// <summary>Players were told that the server hadn't understood the request, or that they weren't allowed to do it.</summary>
    [Theory]
    [InlineData(CS_PARTY_KICK_REQ, SC_PARTY_KICK_ACK, new[] { Gone }, 0, ERR_NO_PARTY)]
    [InlineData(CS_PARTY_AUTHORITY_REQ, SC_PARTY_AUTHORITY_ACK, new[] { Gone }, 0, ERR_NO_PARTY)]
    [InlineData(CS_GUILD_MASTER_CHANGE_REQ, SC_GUILD_MASTER_CHANGE_ACK, new[] { Gone }, 0, ERR_NO_OBJ)]
    [InlineData(CS_GUILD_SHAREMISSION_CANCEL_REQ, SC_GUILD_SHAREMISSION_CANCEL_ACK, new[] { 0, 0, 0 }, 1, ERR_NOT_ING_MISSION)]
    [InlineData(CS_GAC_CANCEL_REQ, SC_GAC_CANCEL_ACK, new[] { Gone, 0 }, 0, ERR_NO_OBJ)]
    [InlineData(CS_PLAYER_BOARD_VOTE_CHANGE_REQ, SC_PLAYER_BOARD_VOTE_CHANGE_ACK, new[] { Gone, 1 }, 0, ERR_NO_OBJ)]
    [InlineData(CS_PLAYER_PK_MOVEMAP_REQ, SC_PLAYER_PK_MOVEMAP_ACK, new[] { 0, Gone, 0 }, 3, ERR_TIME_EXPIRED)]
    [InlineData(CS_CHOICE_REWARD_PICK_REQ, SC_CHOICE_REWARD_PICK_ACK, new[] { 0, 1 }, 2, ERR_TIME_EXPIRED)]
    public void ARefusalSaysItsReason(int request, int answer, int[] fields, int before, object reason)
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        player.Send(request, msg => Array.ForEach(fields, msg.Add));
        CNetMsg told = player.Expect(answer);
        // The reason isn't in the same place in each answer, so before says how many numbers come
        // ahead of it. With 3, four numbers are read and the one at index 3 is compared. The cast
        // matters, because reason is a boxed ErrorCode and wouldn't equal a plain int.
        Assert.Equal(reason, (ErrorCode)Enumerable.Range(0, before + 1).Select(_ => told.GetInt()).ToArray()[before]);
    }
}
