#pragma once

#include <array>
#include <span>
#include <vector>

namespace Corvane::KeldarFootball::AI::v1 {

/// The footballers of a team who have claimed a cell, the first one first.
template <class Who>
class RegionMark {
public:
    static constexpr int kMostClaims = 11;

    int MarkedCount() const { return markedCount; }
    bool IsLocked() const { return isLocked; }
    Who* GetMarkee(int index) const { return whoMarkedIt[size_t(index)]; }

    /// True when the cell has several claimants now. A locked one takes no more.
    bool Mark(Who& who) {
        if (isLocked || markedCount == kMostClaims) return false;
        whoMarkedIt[size_t(markedCount++)] = &who;
        return markedCount > 1;
    }
    /// Gives the cell to one footballer alone. The others who had claimed it are added to `unmarked`.
    void LockFor(Who& who, std::vector<Who*>& unmarked) {
        for (int i = 0; i < markedCount; ++i) {
            if (GetMarkee(i) != &who) unmarked.push_back(GetMarkee(i));
        }
        Clear();
        Mark(who);
        isLocked = true;
    }
    void Clear() {
        markedCount = 0;
        isLocked = false;
    }

private:
    std::array<Who*, kMostClaims> whoMarkedIt{};
    int markedCount = 0;
    bool isLocked = false;
};

/// The claims of a team on the cells of the pitch.
template <class Who>
class RegionMarks {
public:
    explicit RegionMarks(int numRegions = 0) : marks(size_t(numRegions)) {
        overmarkedIndices.reserve(RegionMark<Who>::kMostClaims);
    }

    RegionMark<Who>& At(int index) { return marks[size_t(index)]; }
    bool RegionIsLocked(int index) const { return marks[size_t(index)].IsLocked(); }

    void MarkRegion(int index, Who& who) {
        if (At(index).Mark(who)) overmarkedIndices.push_back(index);
    }
    /// Cells with several claimants: one entry for each claim after the first.
    std::span<const int> OvermarkedRegions() const { return overmarkedIndices; }
    bool RegionsAreOvermarked() const { return !overmarkedIndices.empty(); }

    void Clear() {
        for (RegionMark<Who>& mark : marks) mark.Clear();
        overmarkedIndices.clear();
    }

private:
    std::vector<RegionMark<Who>> marks;  // one for each cell of the grid
    std::vector<int> overmarkedIndices;
};

}  // namespace Corvane::KeldarFootball::AI::v1
