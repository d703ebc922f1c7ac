/*
 * Separates kept, registered and completed entries; 0 means none of these.
 */
namespace Tiv;

internal enum EICITEM_TYPE
{
    EIC_NONE,
    EIC_KEEP,
    EIC_REGISTRATION,
    EIC_COMPLETE,
}
