/*
 * Keeps the talents twice, as received and as edited, so that the two can be compared. CTalentData
 * holds the values common to both sets and hands most calls to the CTalentPartData of the chosen
 * set, which has one list of talents per view. Fields moves the state through a Wire and makes
 * each level the base level. SetData edits levels and adds up spent points without touching base
 * levels.
 */
namespace Tiv;

/// <summary>Talents: two sets, each with a tree for fights against creatures and one for fights against players.</summary>
internal sealed partial class CNetData
{
    /// <summary>The talents as the server has them.</summary>
    public CTalentData TalentData { get; set; } = new();

    /// <summary>The talents as the player is changing them.</summary>
    public CTalentData TalentLocalData { get; set; } = new();

    /// <summary>
    /// nBaseLevel is the level at the last pass through Fields. Edits change only nLevel, so level
    /// 5 with base level 3 means 2 levels gained since then.
    /// </summary>
    public record struct STalentTreeData(int nIndex, int nLevel, int nBaseLevel);

    /// <summary>A talent as the player wants it.</summary>
    /// <param name="view">0 for fights against creatures, 1 for fights against players.</param>
    public partial struct WantedTalent(STalentTreeData node, int view)
    {
        [Sent] public int Node = node.nIndex;
        [Sent] public int Level = node.nLevel;
        [Sent] public int View = view;
    }

    public sealed partial class CTalentPartData : IWireRecord
    {
        /// <summary>
        /// Counts the views of a set, 0 and 1, despite its name. Fields transfers one list for
        /// each, so another value changes the message.
        /// </summary>
        private const int nSetCount = 2;

        public int nCurPoint;

        /// <summary>The points spent since the last save.</summary>
        public int nUsePoint;

        public Dictionary<int, List<STalentTreeData>> sDicTreeData { get; } = [];

        public CTalentPartData()
        {
        }

        /// <summary>
        /// nUsePoint isn't copied, so a copy starts with nothing spent. The lists are new and their
        /// nodes are values, so edits to the copy don't reach the source.
        /// </summary>
        public CTalentPartData(CTalentPartData _data)
        {
            nCurPoint = _data.nCurPoint;
            foreach ((int view, List<STalentTreeData> tree) in _data.sDicTreeData)
            {
                sDicTreeData[view] = [.. tree];
            }
        }

        public void SetData(int _viewType, int _index, int _level)
        {
            if (sDicTreeData.GetValueOrDefault(_viewType) is not { } tree)
            {
                return;
            }
            int at = tree.FindIndex(node => node.nIndex == _index);
            if (at < 0)
            {
                tree.Add(new STalentTreeData(_index, _level, 0));
            }
            else
            {
                // Nodes are values, so the changed one must be written back. It keeps its base
                // level, while a talent added above starts from 0.
                tree[at] = tree[at] with { nLevel = _level };
            }
        }

        /// <summary>
        /// An unknown view or talent gives a node of zeros, not null.
        /// </summary>
        public STalentTreeData GetData(int _viewType, int _index) =>
            sDicTreeData.GetValueOrDefault(_viewType)?.Find(node => node.nIndex == _index) ?? default;

        /// <summary>The changed talents: first those with another level, then new ones.</summary>
        public List<STalentTreeData> GetData_Change(int _viewType, List<STalentTreeData> _chageData) =>
            sDicTreeData.GetValueOrDefault(_viewType) is not { } tree ? [] :
            [
                .. _chageData.Where(node => tree.Exists(known => known.nIndex == node.nIndex && known.nLevel != node.nLevel)),
                .. _chageData.Where(node => !tree.Exists(known => known.nIndex == node.nIndex)),
            ];

        /// <summary>True if the player has changed anything. A new talent without a level doesn't count.</summary>
        public bool GetCheckChange(int _viewType, List<STalentTreeData> _chageData) =>
            GetData_Change(_viewType, _chageData)
                .Exists(node => node.nLevel >= 1 || sDicTreeData[_viewType].Exists(known => known.nIndex == node.nIndex));

        public void Fields(Wire wire)
        {
            wire.Field(ref nCurPoint);
            for (int view = 0; view < nSetCount; view++)
            {
                List<TalentLevel> nodes =
                [
                    .. (sDicTreeData.GetValueOrDefault(view) ?? [])
                        .Select(static node => new TalentLevel { nIndex = node.nIndex, nLevel = node.nLevel }),
                ];
                wire.List(nodes);
                // Runs when writing too, so afterwards both views have a tree and no level differs
                // from its base. Talent 7 at level 3 becomes (7, 3, 3).
                sDicTreeData[view] = [.. nodes.Select(static node => new STalentTreeData(node.nIndex, node.nLevel, node.nLevel))];
            }
        }

        private partial struct TalentLevel
        {
            [Sent] public int nIndex;
            [Sent] public int nLevel;
        }
    }

    public sealed class CTalentData : IWireRecord
    {
        private const int nPartCount = 2;
        /// <summary>
        /// Tells a view without a tree apart from a talent without a level, which gives 0.
        /// </summary>
        private const int MissingView = -1;

        public int nLevel;
        public int nExp;
        public int nMaxPoint;

        public CTalentPartData[] cListPartData { get; } = [new(), new()];

        public CTalentData()
        {
        }

        public CTalentData(CTalentData _data)
        {
            nLevel = _data.nLevel;
            nExp = _data.nExp;
            nMaxPoint = _data.nMaxPoint;
            for (int i = 0; i < nPartCount; i++)
            {
                cListPartData[i] = new CTalentPartData(_data.cListPartData[i]);
            }
        }

        /// <summary>
        /// If the configured value is below 1, the highest key of the level table applies. An empty
        /// table gives 0, which then caps levels at 0.
        /// </summary>
        public static int GetTalentMaxLevel() =>
            CGameTable.GameConfig.Talent_Max_Level is >= 1 and var configured
                ? configured : CGameTable.TalentLevel.GetKeyList().DefaultIfEmpty().Max();

        /// <summary>True if both have the same points in the same talents, whatever the level and experience.</summary>
        public bool HasTreesOf(CTalentData other)
        {
            return cListPartData.Zip(other.cListPartData).All(static parts =>
                AreAlike(parts.First.sDicTreeData, parts.Second.sDicTreeData));

            // Nodes are equal if index, level and base level are, and their order counts as well.
            // The number of views must match because All visits only those of one.
            static bool AreAlike(Dictionary<int, List<STalentTreeData>> one, Dictionary<int, List<STalentTreeData>> two) =>
                one.Count == two.Count && one.All(tree => tree.Value.SequenceEqual(two.GetValueOrDefault(tree.Key) ?? []));
        }

        public void RefreshData(int _level, int _exp, int _maxPoint, int _curPointA, int _curPointB)
        {
            nLevel = Math.Min(_level, GetTalentMaxLevel());
            nExp = _exp;
            nMaxPoint = _maxPoint;
            (cListPartData[0].nCurPoint, cListPartData[1].nCurPoint) = (_curPointA, _curPointB);
        }

        /// <summary>
        /// _usePoint is added to the running total, so pass the difference and not the new sum. A
        /// set out of range is ignored.
        /// </summary>
        public void SetData(int _partSet, int _viewType, int _index, int _level, int _usePoint)
        {
            if (Part(_partSet) is { } part)
            {
                part.nUsePoint += _usePoint;
                part.SetData(_viewType, _index, _level);
            }
        }

        /// <summary>
        /// Works from nCurPoint, not from nUsePoint. With nMaxPoint 30, nCurPoint 10 and nUsePoint
        /// 3 this gives 20, and GetData_Point gives 7.
        /// </summary>
        public int GetData_UsePoint(int _partSet) => Part(_partSet) is { } part ? nMaxPoint - part.nCurPoint : 0;
        public int GetData_Point(int _partSet) => Part(_partSet) is { } part ? part.nCurPoint - part.nUsePoint : 0;
        public List<STalentTreeData>? GetData_TreeData(int _partSet, int _viewType) =>
            Part(_partSet)?.sDicTreeData.GetValueOrDefault(_viewType);
        public int GetData_Level(int _partSet, int _viewType, int _index) => Node(_partSet, _viewType, _index, static node => node.nLevel);
        public int GetData_BaseLevel(int _partSet, int _viewType, int _index) =>
            Node(_partSet, _viewType, _index, static node => node.nBaseLevel);
        public List<STalentTreeData> GetData_Change(int _partSet, int _viewType, List<STalentTreeData> _chageData) =>
            Part(_partSet)?.GetData_Change(_viewType, _chageData) ?? [];
        public bool GetCheckChange(int _partSet, int _viewType, List<STalentTreeData> _chageData) =>
            Part(_partSet)?.GetCheckChange(_viewType, _chageData) ?? false;

        /// <summary>Checks the present equipment set.</summary>
        public bool GetCheckChange(CTalentData _chageData)
        {
            int set = s_Instance.m_MyPlayer.m_nSelectPartSet;
            // A tree missing from the edited data is taken as empty and so as unchanged.
            return Enumerable.Range(0, 2).Any(view => GetCheckChange(set, view, _chageData.GetData_TreeData(set, view) ?? []));
        }

        public void Fields(Wire wire)
        {
            wire.Field(ref nLevel);
            wire.Field(ref nExp);
            wire.Field(ref nMaxPoint);
            wire.Records(cListPartData);
            // Capped only after reading; writing leaves the level as it is.
            nLevel = wire.Reads ? Math.Min(nLevel, GetTalentMaxLevel()) : nLevel;
        }

        /// <summary>
        /// Null for a negative or too large number, which callers turn into 0, false, an empty list
        /// or null.
        /// </summary>
        private CTalentPartData? Part(int set) => cListPartData.ElementAtOrDefault(set);

        private int Node(int set, int view, int index, Func<STalentTreeData, int> value) =>
            Part(set) is not { } part ? 0 : part.sDicTreeData.ContainsKey(view) ? value(part.GetData(view, index)) : MissingView;
    }
}
