/*
 * Lets a player enter a crowded local world, hands the objects that the server lists to the
 * client's resource manager, and checks that each one is initialized, named and near its announced
 * position.
 */
using System.Collections;

namespace Tiv;

/// <summary>Characters and creatures of the local world, as the client shows them.</summary>
public class FieldTests
{
    [Fact]
    public void EverybodyWhomTheServerAnnouncesStandsWhereItSays()
    {
        using var world = new TestWorld(crowd: true);
        // The loader is an iterator, so its steps run only inside MoveNext, and the empty loop
        // drives it to the end.
        for (IEnumerator load = CGameTable.TableLoad(static _ => { }); load.MoveNext();)
        {
        }
        using LocalWorldPlayer me = new LocalWorldPlayer(world).Enter();
        List<CNetData.CWorldObjData> announced = LocalWorldPlayer.Objects(me.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK));
        WorldFixture.Figures("Body", "Dummy");
        WorldFixture.OpenMap();
        WorldFixture.Stand();
        CNetData.s_Instance.m_MyPlayer.m_nPlayerUID = me.Uid;
        CResManager.s_Instance.EnterMyPlayer(me.Me);
        new Node("Camera").Add<CMainCamera>();

        // With an empty list, the checks below would pass without testing anything.
        Assert.True(announced.Count > 20);
        // The predicate itself enters each record, so FindObject below depends on this assertion.
        Assert.DoesNotContain(announced, static record => !CResManager.s_Instance.EnterObject(record));
        WorldFixture.Run(5);
        foreach (CNetData.CWorldObjData record in announced)
        {
            CObjectBase shown = CResManager.s_Instance.FindObject(record.m_bType, record.m_nOID)!;
            Assert.True(shown.Inited && shown.GetName().Length > 0, $"{record.m_bType} {record.m_nOID}");
            Assert.InRange(CGameUtility.Flat(shown.Node.Position - record.m_zPos.m_vPos).Length(), 0, 2.5f);
        }
    }
}
