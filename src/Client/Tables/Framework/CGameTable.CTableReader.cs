/*
 * Turns the bytes of one row, or of a settings file, into typed values. Fill goes through the
 * columns of a RowLayout, and One or Several fetch the texts through ReadString, which Value
 * converts; nested records come back to Fill through Read. All reading moves the shared position
 * _at forward, so each cell has to be consumed in file order, even if its value is dropped.
 * Malformed data raises a FormatException or OverflowException, which the tables catch to leave
 * out the row.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Text;

namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>Set on other threads that read tables: names aren't looked up there, as only the main thread may use the table of names.</summary>
    [ThreadStatic]
    internal static bool NamesStayKeys;

    /// <summary>Reads the cells of a row one after another. Each cell is a text with its length in front.</summary>
    internal sealed class CTableReader(ReadOnlyMemory<byte> data)
    {
        private const string DateFormat = "yyyy-MM-dd HH:mm:ss";
        private const int LongestLengthPrefix = 5;

        private int _at;
        /// <summary>
        /// Makes each cell empty without touching the data, so that a whole row can be built from
        /// no bytes.
        /// </summary>
        private bool _blank;

        public bool AtEnd => _at >= data.Length;

        /// <summary>True for settings: every value has its name in front, and unreadable values become 0.</summary>
        public bool Named { get; init; }

        /// <summary>Reads a plain number that isn't a cell, such as a count.</summary>
        public int ReadInt32()
        {
            // Four bytes, lowest first, without a length in front, unlike the numbers in cells,
            // which are texts.
            return BinaryPrimitives.ReadInt32LittleEndian(Take(sizeof(int)));
        }

        /// <summary>The bytes of the next cell.</summary>
        public ReadOnlySpan<byte> ReadBytes()
        {
            if (_blank)
            {
                return [];
            }
            // The length comes in groups of 7 bits, lowest first; a byte of 0x80 or more means
            // that another follows. The bytes AC 02 give 0x2C + (2 << 7) = 44 + 256 = 300.
            uint length = 0;
            for (int group = 0; group < LongestLengthPrefix; group++)
            {
                byte next = Take(1)[0];
                length |= (uint)(next & 0x7F) << (7 * group);
                if (next < 0x80)
                {
                    // A length above int.MaxValue would turn negative in the cast and pass the
                    // check in Take, so it is capped and fails there as a row that ends early.
                    return Take(length > int.MaxValue ? int.MaxValue : (int)length);
                }
            }
            throw new FormatException("a text has no sound length");
        }

        public string ReadString()
        {
            ReadOnlySpan<byte> text = ReadBytes();
            return text.IsEmpty ? "" : Encoding.UTF8.GetString(text);
        }

        public uint ReadUInt() => (uint)Value(ReadString(), typeof(uint), null);

        /// <summary>
        /// For string and for types with [Cell] members. A plain number has no such members and
        /// would stay 0 without reading a cell; ReadUInt and Peek read those.
        /// </summary>
        public T Read<T>() => (T)Read(typeof(T));

        /// <summary>The next cell, without moving on.</summary>
        public T Peek<T>()
        {
            // The position is put back afterwards, so that the key cell can be read again as the
            // row's first column.
            int at = _at;
            var value = (T)Value(ReadString(), typeof(T), null);
            _at = at;
            return value;
        }

        /// <summary>A row of empty cells.</summary>
        public static T Empty<T>() => EmptyRow<T>.Value;

        /// <summary>Reads the cells of a row into the fields of its layout.</summary>
        public void Fill(object row, RowLayout layout)
        {
            foreach (RowLayout.Column column in layout.Columns)
            {
                // Leaves the member at its default. Without Optional, a row that is too short
                // fails in Take.
                if (column.Cell.Optional && AtEnd)
                {
                    continue;
                }
                try
                {
                    for (int unused = 0; unused < column.Cell.Skip; unused++)
                    {
                        ReadBytes();
                    }
                    if (column.IsList)
                    {
                        // The count may come from a member of this same row, which has to be
                        // filled by an earlier column.
                        column.SetList(row, Several(column, column.Count(row)));
                    }
                    else
                    {
                        column.Set(row, One(column));
                    }
                }
                catch (Exception error) when (error is FormatException or OverflowException or ArgumentException)
                {
                    // Adds the column's name, and for nested records the whole path. It also turns
                    // an ArgumentException, such as an unknown enum name, into a FormatException,
                    // which the tables' handlers catch.
                    throw new FormatException($"column {column.Name}: {error.Message}", error);
                }
            }
        }

        /// <summary>Reads a date; an empty text and "0" mean none.</summary>
        public static DateTime ParseDateTime(string text) => text is "" or "0" ? default
            : DateTime.TryParseExact(text, DateFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out DateTime exact) ? exact
            : DateTime.Parse(text, CultureInfo.InvariantCulture);

        /// <summary>Created once, as missing rows may be requested often.</summary>
        private static class EmptyRow<T>
        {
            /// <summary>
            /// Copies of a struct still share its arrays and lists, so callers must not change
            /// those.
            /// </summary>
            public static readonly T Value = new CTableReader(default) { _blank = true }.Read<T>();
        }

        private object Read(Type type)
        {
            if (type == typeof(string))
            {
                return ReadString();
            }
            // A struct is boxed here and has to stay in this box while Fill sets its members; a
            // copy would lose them.
            object row = Activator.CreateInstance(type)!;
            Fill(row, RowLayout.Of(type));
            return row;
        }

        private List<object> Several(RowLayout.Column column, int count)
        {
            var values = new List<object>();
            for (int index = 0; index < count && !(column.Cell.Optional && AtEnd); index++)
            {
                object value = One(column);
                // The entry has been read by now, so leaving it out doesn't shift the following
                // cells. With NonZero, the cells 5, 0, 7 give a list of 5 and 7.
                if (!column.Cell.NonZero || !value.Equals(Activator.CreateInstance(column.Item)))
                {
                    values.Add(value);
                }
            }
            return values;
        }

        private object One(RowLayout.Column column)
        {
            if (column.IsRecord)
            {
                return Read(column.Item);
            }
            if (Named)
            {
                // Skips the name in front of the value. Names aren't compared, so the order of the
                // members decides which value goes where.
                ReadBytes();
            }
            string text = ReadString();
            try
            {
                return Value(text, column.Item, column.Cell);
            }
            catch (Exception error) when (Named && error is (FormatException or OverflowException or ArgumentException))
            {
                Logger.Warning($"The setting {column.Name} can't be \"{text}\" and counts as 0.");
                return Activator.CreateInstance(column.Item)!;
            }
        }

        private static object Value(string text, Type type, CellAttribute? cell)
        {
            if (type == typeof(string))
            {
                // Peek passes no attribute, so a text key is never replaced by a looked-up name.
                return cell?.LocalName == true && !NamesStayKeys ? LocalName.GetValue(text) : text;
            }
            if (type == typeof(DateTime))
            {
                return ParseDateTime(text);
            }
            // Comes after texts and dates, which handle empty cells themselves; numbers and enums
            // become 0 and flags false.
            if (text.Length == 0)
            {
                return Activator.CreateInstance(type)!;
            }
            if (type.IsEnum)
            {
                // Numbers are tried first and needn't be a defined member; other texts have to be
                // a member's exact name.
                return int.TryParse(text, CultureInfo.InvariantCulture, out int number)
                    ? Enum.ToObject(type, number)
                    : Enum.Parse(type, text);
            }
            // The case with Scale has to stand before the plain one for float. It reads a whole
            // number, so "1500" becomes 1500 * 0.001 = 1.5. Flags may be "true" or "false", or a
            // number from 0 to 255, where all but 0 count as true.
            return Type.GetTypeCode(type) switch
            {
                TypeCode.Int32 => int.Parse(text, CultureInfo.InvariantCulture),
                TypeCode.UInt32 => uint.Parse(text, CultureInfo.InvariantCulture),
                TypeCode.Single when cell?.Scale == true => long.Parse(text, CultureInfo.InvariantCulture) * FLOAT_CONVERT,
                TypeCode.Single => float.Parse(text, CultureInfo.InvariantCulture),
                TypeCode.Boolean => bool.TryParse(text, out bool flag) ? flag : byte.Parse(text, CultureInfo.InvariantCulture) != 0,
                TypeCode.Char => char.Parse(text),
                _ => Convert.ChangeType(text, type, CultureInfo.InvariantCulture),
            };
        }

        private ReadOnlySpan<byte> Take(int count)
        {
            // Subtracting instead of adding _at and count avoids an overflow with very large
            // counts.
            if (count > data.Length - _at)
            {
                throw new FormatException("the row ends early");
            }
            _at += count;
            return data.Span.Slice(_at - count, count);
        }
    }
}
