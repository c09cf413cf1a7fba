#pragma once

#include <array>
#include <span>
#include <vector>

namespace Corvane::KeldarFootball::AI::v1 {

/// The footballers of a team who have marked a cell of the pitch as their destination, in the order of their marks.
template <class Footballer>
class RegionMark {
public:
    static constexpr int kMaxFootballers = 11;

    int MarkedCount() const { return markedCount; }
    bool IsLocked() const { return isLocked; }
    Footballer* GetMarkee(int index) const { return whoMarkedIt[size_t(index)]; }

    /// Adds a mark, unless the cell is locked. Returns whether the cell now has more than one mark.
    bool Mark(Footballer& footballer) {
        if (isLocked || markedCount == kMaxFootballers) return false;
        whoMarkedIt[size_t(markedCount++)] = &footballer;
        return markedCount > 1;
    }
    /// Locks the cell for `footballer`. All other footballers who have marked it are added to `unmarked`.
    void LockFor(Footballer& footballer, std::vector<Footballer*>& unmarked) {
        for (int i = 0; i < markedCount; ++i) {
            if (GetMarkee(i) != &footballer) unmarked.push_back(GetMarkee(i));
        }
        Clear();
        Mark(footballer);
        isLocked = true;
    }
    void Clear() {
        markedCount = 0;
        isLocked = false;
    }

private:
    std::array<Footballer*, kMaxFootballers> whoMarkedIt{};
    int markedCount = 0;
    bool isLocked = false;
};

/// Stores which footballers of a team have marked which cells of the pitch.
template <class Footballer>
class RegionMarks {
public:
    explicit RegionMarks(int numRegions = 0) : marks(size_t(numRegions)) {
        overmarkedIndices.reserve(RegionMark<Footballer>::kMaxFootballers);
    }

    RegionMark<Footballer>& At(int regionIndex) { return marks[size_t(regionIndex)]; }
    bool RegionIsLocked(int regionIndex) const { return marks[size_t(regionIndex)].IsLocked(); }

    void MarkRegion(int regionIndex, Footballer& footballer) {
        if (At(regionIndex).Mark(footballer)) overmarkedIndices.push_back(regionIndex);
    }
    /// The indices of all cells with more than one mark. A cell with more than two marks is listed repeatedly.
    std::span<const int> OvermarkedRegions() const { return overmarkedIndices; }
    bool RegionsAreOvermarked() const { return !overmarkedIndices.empty(); }

    void Clear() {
        for (RegionMark<Footballer>& mark : marks) mark.Clear();
        overmarkedIndices.clear();
    }

private:
    std::vector<RegionMark<Footballer>> marks;  // one per cell
    std::vector<int> overmarkedIndices;
};

}  // namespace Corvane::KeldarFootball::AI::v1
