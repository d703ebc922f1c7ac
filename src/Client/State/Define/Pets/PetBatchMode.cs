/*
 * Says whether a batch of pets is used, 0, or deleted, 1.
 */
namespace Tiv;

internal enum PetBatchMode
{
    PTB_USE,
    PTB_DEL,
}
