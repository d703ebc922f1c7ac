/*
 * Where a premium buff comes from; the default value 0 means no source.
 */
namespace Tiv;

internal enum EPremiumBuffType
{
    None,
    Event,
    Cash,
}
