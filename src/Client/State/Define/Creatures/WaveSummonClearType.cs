/*
 * Says what clears summoned monsters: kills, an object's change or elapsed time.
 */
namespace Tiv;

internal enum WaveSummonClearType
{
    WSCT_None,
    WSCT_All_Clear,
    WSCT_Target_Monster_Kill,
    WSCT_Target_Object_Active,
    WSCT_Target_Object_Destroy,
    WSCT_Time_After_Summon_Create,
}
