/*
 * Says whether an item can be registered now, next or not.
 */
namespace Tiv;

internal enum EIREGISTERITEM
{
    ER_NONE,
    ER_REGISTER,
    ER_REGISTER_NEXT,
    ER_REGISTER_NOT,
}
