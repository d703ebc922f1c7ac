/*
 * Numbers seven stones from 0 to 6, which leaves -1 for no stone.
 */
namespace Tiv;

internal enum EStoneType
{
    ST_SLOT_NONE = -1,
    ST_SLOT_RUBY,
    ST_SLOT_SAPPHIRE,
    ST_SLOT_EMERALD,
    ST_SLOT_OPAL,
    ST_SLOT_AMETHYST,
    ST_SLOT_TOPAZ,
    ST_SLOT_PERIDOT,
}
