/*
 * Dresses and turns the character model while the equipment window is open. The model belongs to
 * the shared UIModelCtrl: TakeFigure borrows it with its picture, calls ShowModel and then
 * registers the swipe, and ReturnFigure undoes this and sets Player to null. SetModel and
 * RotateTarget do nothing while Player is null, so events that arrive when the window is closed
 * don't touch the shared model.
 */
namespace Tiv;

/// <summary>The character with the equipment it wears. A finger turns it.</summary>
internal sealed partial class CUIEquip
{
    /// <summary>
    /// A swipe with a Moved.X of 100 turns the figure by -60 degrees around the vertical axis.
    /// </summary>
    private const float DegreesPerUnit = -0.6f;

    [Widget] private TexturePicture m_rawPlayer = null!;
    private readonly PanGesture m_SwipeGesture = new();

    /// <summary>Null while the window is closed.</summary>
    private CActorPlayer? Player;

    public void SetModel(CNetData.CPlayerGameData _data, int ptIndex)
    {
        // The list holds item uids, which are looked up to get table indexes; a uid without an
        // item becomes 0. Fewer than three entries would make worn[2] throw.
        uint[] worn = [.. _data.EquipItemList.Take(3).Select(uid => _data.EquipItem.GetValueOrDefault(uid)?.m_item_index ?? 0)];
        SetModel((EPlayerClass)_data.m_bClass, _data.m_bHair, worn[0], worn[1], worn[2], ptIndex);
    }

    public void SetModel(EPlayerClass ePlayerClass, uint hair, uint item1, uint item2, uint item3, int ptIndex)
    {
        if (Player == null)
        {
            return;
        }
        Player.InitPlayerUI(ePlayerClass, hair, item1, item2, item3, ptIndex);
        if (Player.m_Resource == null)
        {
            return;
        }
        // Undoes earlier swipes, so a change of outfit also brings the figure back to its starting
        // direction.
        Player.Node.LocalRotation = Quaternion.Identity;
        Player.SelectAnimation("Stand", immediately: true);
        Player.m_Resource.LocalScale = new Vector3(Scale(ePlayerClass, ptIndex));
        CUIManager.s_Instance.UIModelCtrl.LookAtCamera();
    }

    public void RotateTarget(float _fDelta)
    {
        if (Player != null)
        {
            Player.Node.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, _fDelta * DegreesPerUnit * MathF.PI / 180);
        }
    }

    /// <summary>
    /// Form 0 uses the scale of the class. Another form is matched by nRewardSkillIndex, which
    /// isn't the table's key, hence the search through the rows. Without a usable row the scale is
    /// 1.
    /// </summary>
    private static float Scale(EPlayerClass playerClass, int form)
    {
        if (form == 0)
        {
            return CGameTable.PlayerData.TryGet((int)playerClass, out var known) && known.Model_Scale is > 0 and var scale ? scale : 1;
        }
        foreach (uint key in CGameTable.PetTransForm.GetKeyList())
        {
            if (CGameTable.PetTransForm.GetValue(key) is var row && row.nRewardSkillIndex == form)
            {
                return row.fInvenScale;
            }
        }
        return 1;
    }

    private void ShowModel() => SetModel(Me, CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance.PetTransIndex : 0);

    private void TakeFigure()
    {
        CUIModelCtrl figure = CUIManager.s_Instance.UIModelCtrl;
        figure.ACTIVE = true;
        Player = figure.ActorPlayer;
        m_rawPlayer.Texture = figure.Picture;
        m_rawPlayer.Color = Color.White;
        // Needs Player, which is set above; otherwise SetModel returns at once.
        ShowModel();
        figure.SetCameraForClass();
        if (CMainCamera.HasInstance)
        {
            // Keeps a swipe over the figure from also moving the main camera, until ReturnFigure
            // adds the gestures again.
            CMainCamera.s_Instance.RemoveAllGestures();
        }
        Gesture.Add(m_SwipeGesture);
    }

    private void ReturnFigure()
    {
        Gesture.Remove(m_SwipeGesture);
        if (CMainCamera.HasInstance)
        {
            CMainCamera.s_Instance.AddAllGestures();
        }
        if (Player != null)
        {
            Player.RestoreResource();
            CUIManager.s_Instance.UIModelCtrl.ACTIVE = false;
        }
        m_rawPlayer.Color = Color.White.WithAlpha(0);
        Player = null;
    }

    private void SwipeGestureUpdated(Gesture swipe)
    {
        if (swipe.State == GestureState.Executing)
        {
            RotateTarget(swipe.Moved.X);
        }
    }
}
