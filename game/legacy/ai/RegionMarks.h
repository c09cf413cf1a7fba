#pragma once

#include <array>
#include <span>
#include <vector>

namespace Corvane::KeldarFootball::AI::v1 {

/// The footballers of a team who have claimed a cell of the pitch, in the order of their claims.
template <class Claimant>
class RegionMark {
public:
    static constexpr int kMaxClaimants = 11;

    int MarkedCount() const { return markedCount; }
    bool IsLocked() const { return isLocked; }
    Claimant* GetMarkee(int index) const { return whoMarkedIt[size_t(index)]; }

    /// Adds a claim, unless the cell is reserved. Returns whether the cell now has more than one claim.
    bool Mark(Claimant& claimant) {
        if (isLocked || markedCount == kMaxClaimants) return false;
        whoMarkedIt[size_t(markedCount++)] = &claimant;
        return markedCount > 1;
    }
    /// Reserves the cell for `claimant`. All other footballers who have claimed it are added to `unmarked`.
    void LockFor(Claimant& claimant, std::vector<Claimant*>& unmarked) {
        for (int i = 0; i < markedCount; ++i) {
            if (GetMarkee(i) != &claimant) unmarked.push_back(GetMarkee(i));
        }
        Clear();
        Mark(claimant);
        isLocked = true;
    }
    void Clear() {
        markedCount = 0;
        isLocked = false;
    }

private:
    std::array<Claimant*, kMaxClaimants> whoMarkedIt{};
    int markedCount = 0;
    bool isLocked = false;
};

/// Stores which footballers of a team have claimed which cells of the pitch.
template <class Claimant>
class RegionMarks {
public:
    explicit RegionMarks(int numRegions = 0) : marks(size_t(numRegions)) {
        overmarkedIndices.reserve(RegionMark<Claimant>::kMaxClaimants);
    }

    RegionMark<Claimant>& At(int regionIndex) { return marks[size_t(regionIndex)]; }
    bool RegionIsLocked(int regionIndex) const { return marks[size_t(regionIndex)].IsLocked(); }

    void MarkRegion(int regionIndex, Claimant& claimant) {
        if (At(regionIndex).Mark(claimant)) overmarkedIndices.push_back(regionIndex);
    }
    /// The indices of all cells with more than one claim. A cell with more than two claims is listed repeatedly.
    std::span<const int> OvermarkedRegions() const { return overmarkedIndices; }
    bool RegionsAreOvermarked() const { return !overmarkedIndices.empty(); }

    void Clear() {
        for (RegionMark<Claimant>& mark : marks) mark.Clear();
        overmarkedIndices.clear();
    }

private:
    std::vector<RegionMark<Claimant>> marks;  // one per cell
    std::vector<int> overmarkedIndices;
};

}  // namespace Corvane::KeldarFootball::AI::v1
