/*
 * Drives the training map: selecting a node fills the details panel, and the panel's button starts
 * a level, opens the club choice or claims a trophy, depending on the node's type. Claiming a
 * trophy and choosing a club both end in CompleteNode, which updates the progress records, saves
 * them and hands the newly opened nodes to the map. Those records, held by `progress`, are the
 * shared state: the panel reads them directly and UpdateNode copies them into the nodes. Update
 * decides which side buttons are visible.
 */
#include "game/menu/training/Career.h"

#include "engine/device/Preferences.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/ButtonNavigation.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/TrainingStart.h"
#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<Career> kCareer;

/// A special level (`node`), and the one or two trophies that unlock it. `other` is 0 if one trophy is enough.
struct SpecialNode {
    int trophy, other, node;
};
// UnlockSpecialNodes compares the trophy just claimed with the first column only, so a pair is
// listed in both orders. Trophies 2 and 3 open node 29 whichever of them is claimed last.
constexpr SpecialNode kSpecialNodes[] = {{2, 3, 29}, {2, 4, 35}, {3, 2, 29}, {4, 2, 35}, {5, 0, 17}, {6, 0, 23}};

const TeamDefinition* TeamOf(int id) { return Database::Get<TeamDatabase>().GetTeamById(id); }

MenuMode& Training() { return *FindMode(GameType::Pratcise); }

}  // namespace

void Career::Describe(Type<Career>& type) {
    type.Base<MapScreen>();
    type.Fields<&Career::details, &Career::focusButton, &Career::kitButton, &Career::xpBar>();
    type.Action("FocusClicked", &Career::FocusClicked);
    type.Action("ChooseKitClicked", &Career::ChooseKitClicked);
}

void Career::Update() {
    MapScreen::Update();
    // The records may not be there yet, and nothing below is meaningful without them.
    if (IsHidden() || !progress) return;
    bool isAnyWaiting = false, isAnySeen = false, hasClub = false;
    ForEachNode([&](const CareerNode& node) {
        const bool isClub = node.Definition().type == CareerNodeType::Interactive;
        // A club node stays out of this count, so an open club choice alone doesn't bring up the
        // focus button.
        const bool isWaiting = IsOpen(node) && !isClub;
        isAnyWaiting |= isWaiting;
        isAnySeen |= isWaiting && node.IsVisible();
        hasClub |= isClub && node.State() == NodeState::Complete;
    });
    // The button is offered only when there is something to do and all of it is off screen. One
    // visible open node is enough to hide it.
    focusButton->SetActive(isAnyWaiting && !isAnySeen);
    kitButton->SetActive(hasClub);
    if (!SelectedNode() && ButtonNavigation::IsConfirmPressed(GetWorld().GetService<Input>())) FocusClicked();
}

// The panel holds finished strings, so the selected node has to be shown again to get new ones.
void Career::UpdateTexts() {
    ForEachNode([](CareerNode& node) { node.UpdateLabel(); });
    if (SelectedNode()) ShowDetails(*SelectedNode());
}

void Career::UpdateNode(MapNode& node) {
    static_cast<CareerNode&>(node).UpgradeProgress(progress->GetProgressById(node.Id()), false);
}

// ---- Levels and matches ----

const PratciseDefinition* Career::LevelOf(const CareerNode& node) const {
    return Database::Get<PratciseDatabase>().GetPratciseById(node.Definition().pratciseId);
}

// Returns null for a level without a usable match. Both away teams must be set and must differ: 4
// and 7 pass, while 4 and 4 or 4 and 0 don't. Callers take null to mean a level without a match.
const PratciseMatchDefinition* Career::MatchOf(const CareerNode& node) const {
    const PratciseDefinition* level = LevelOf(node);
    if (!level || level->matchId <= 0) return nullptr;
    const auto* match = Database::Get<PratciseDatabase>().GetPratciseMatchById(level->matchId);
    return match && match->awayTeam > 0 && match->awayTeamAlt > 0 && match->awayTeam != match->awayTeamAlt ? match
                                                                                                           : nullptr;
}

// ---- Panel ----

size_t Career::SelectionRingIndexOf(const MapNode& node) const {
    return static_cast<const CareerNode&>(node).Definition().type == CareerNodeType::Reward ? 1 : 0;
}

bool Career::ShowDetails(MapNode& mapNode) {
    auto& node = static_cast<CareerNode&>(mapNode);
    const CareerDefinition& nodeDefinition = node.Definition();
    CareerProgressNode* record = progress->GetProgressById(node.Id());
    const bool isOpen = record && record->open, isClub = nodeDefinition.type == CareerNodeType::Interactive;
    const bool isLockedSpecial = nodeDefinition.type == CareerNodeType::Special && !isOpen;
    // The exchange runs only for an open special level, so looking at a locked one doesn't mark it
    // as seen. It returns the old value, which limits the save and the badge update to the first
    // viewing. `isOpen` already implies that `record` isn't null, here and in the claimed check
    // below.
    if (nodeDefinition.type == CareerNodeType::Special && isOpen && !std::exchange(record->seen, true)) {
        progress->SaveProgress();
        Menu().UpdateBadges();
    }

    details->SetType(nodeDefinition.type);
    details->SetDesc(nodeDefinition.label.empty() ? std::string() : nodeDefinition.LocalizedLabel(),
                     isClub ? Loc::Get("label_pickteam") : nodeDefinition.LocalizedTitle(),
                     isClub            ? std::string()
                     : isLockedSpecial ? nodeDefinition.LocalizedDescriptionLocked()
                                       : nodeDefinition.LocalizedDescription());
    const PratciseDefinition* level = LevelOf(node);
    details->SetLevelPicture(level && level->data.Exists() ? level->data.Address() : std::string());
    if (const PratciseMatchDefinition* match = MatchOf(node)) ShowMatch(*match);
    if (const auto* trophy = Database::Get<TrophyDatabase>().GetTrophyByCareerId(node.Id())) {
        details->SetRewardPicture(isOpen ? trophy->trophyUnlockedSprite : trophy->trophyLockedSprite);
    }
    const TeamDefinition* club = TeamOf(Training().TeamId());
    // The flag needs both a known team and a completed node; otherwise null is passed.
    if (isClub) details->SetClubFlag(club && record && record->completed ? club->Flag() : nullptr);
    const bool isClaimed = nodeDefinition.type == CareerNodeType::Reward && isOpen && record->completed;
    // A claimed trophy turns the button off, but a completed level keeps it and can be played
    // again.
    details->SetButton(nodeDefinition.type, isOpen && !isClaimed);
    return true;
}

void Career::ShowMatch(const PratciseMatchDefinition& match) {
    const int club = Training().TeamId();
    const TeamDefinition *home = TeamOf(club), *away = TeamOf(TrainingOpponentOf(match, club));
    LazyPicture::PicturePtr flag;
    // Captures its own copy of `details` rather than `this`, and checks both the window and the
    // picture before touching the panel.
    const auto showFlag = [window = details](const LazyPicture::PicturePtr& loadedFlag) {
        if (window && loadedFlag) window->SetAwayTeamFlag(loadedFlag);
    };
    // Without an away team `flag` stays null, and the time and scores are still shown.
    if (away) away->GetOrLoadFlag(flag, showFlag);
    details->SetMatch(match.startTime, match.homeScore, match.awayScore, home ? home->Flag() : nullptr, flag);
}

// ---- Playing ----

void Career::PlayClicked() {
    auto* node = static_cast<CareerNode*>(SelectedNode());
    if (!node || BlocksInput() || node->State() == NodeState::Locked) return;
    AudioManager::PlayClickSound();
    switch (node->Definition().type) {
        case CareerNodeType::Pratcise:
        case CareerNodeType::Special:
            return PlayLevel(*node);
        case CareerNodeType::Interactive:
            DeselectAndForget();
            ForceCloseDescription();
            return Menu().SelectTeam(Training());
        // Trophies arrive here.
        default:
            return ClaimTrophy(*node);
    }
}

void Career::PlayLevel(const CareerNode& node) { StartTraining(Menu(), node.Id(), MatchOf(node)); }

// ---- Claiming and choosing ----

void Career::ClaimTrophy(CareerNode& node) {
    const auto* trophy = Database::Get<TrophyDatabase>().GetTrophyByCareerId(node.Id());
    // A completed trophy is no longer Open, so it can't be claimed twice.
    if (node.State() != NodeState::Open) return;
    // Spans the preference and the node's completion; CompleteNode opens another transaction
    // inside this one.
    const SaveTransaction transaction;
    blockAnimation = true;  // until the trophy has been shown
    if (trophy && trophy->id == Core::LastBasicsTrophyId) {
        GetWorld().GetService<Preferences>().SetInt("finished", Core::TypePratcise);
    }
    // Must come before UpdateBadges, so that the badges are worked out from the new progress.
    CompleteNode(node);
    DeselectAndForget();
    ForceCloseDescription();
    Menu().UpdateBadges();
    if (trophy) Menu().RewardScreen(trophy->id);
}

void Career::UpdateSelectedTeam() {
    ForEachNode([this](CareerNode& node) {
        if (node.Definition().type != CareerNodeType::Interactive) return;
        CompleteNode(node);
        // Runs even if CompleteNode returned early, so the node always matches its record.
        UpdateNode(node);
    });
    shouldShowNextNode = true;
}

// The order matters: the node is completed first, then its successors and any special levels are
// opened, and only then is everything saved. If AddAndCompleteNode returns false, nothing is
// unlocked or saved.
void Career::CompleteNode(CareerNode& node) {
    SaveTransaction transaction;
    if (!progress->AddAndCompleteNode(node.Id())) return;
    std::vector<int> unlocked = progress->ContinueProgress(node.Id());
    const auto* trophy = Database::Get<TrophyDatabase>().GetTrophyByCareerId(node.Id());
    if (trophy) std::ranges::copy(UnlockSpecialNodes(trophy->id), std::back_inserter(unlocked));
    progress->SaveProgress();
    std::vector<Ref<MapNode>> unlockedNodes;
    for (const int id : unlocked) unlockedNodes.push_back(GetNodeById(id));
    // Ids from ContinueProgress come before the special levels, so the node passed last is a
    // regular successor whenever there is one.
    UnlockNodes(&node, unlockedNodes, unlockedNodes.empty() ? nullptr : unlockedNodes.front());
}

// Opens the special levels that the claimed trophy completes and returns their ids. Claiming 3
// with 2 already claimed returns 29; without 2 it returns nothing. Claiming 5 needs no partner and
// returns 17. The records are changed here but not saved, which is left to the caller.
std::vector<int> Career::UnlockSpecialNodes(int trophyId) {
    std::vector<int> unlocked;
    for (const SpecialNode& special : kSpecialNodes) {
        const bool isUnlocked =
            special.trophy == trophyId && (!special.other || progress->IsTrophyClaimed(special.other));
        CareerProgressNode* record = isUnlocked ? progress->GetProgressById(special.node) : nullptr;
        // Opens the record and skips it if it was open before, so a level is reported as unlocked
        // only once.
        if (!record || std::exchange(record->open, true)) continue;
        unlocked.push_back(special.node);
    }
    return unlocked;
}

// ---- Other buttons ----

void Career::FocusClicked() {
    if (IsAnimating()) return;
    // The order in which open nodes are selected: trophies, levels, special levels, and the choice of a club.
    static constexpr CareerNodeType kPriority[] = {CareerNodeType::Reward, CareerNodeType::Pratcise,
                                                   CareerNodeType::Special, CareerNodeType::Interactive};
    using SortKey = std::pair<ptrdiff_t, float>;
    // Pairs compare by priority first and by map position second: a trophy at x 900, key (0, 900),
    // comes before a level at x 100, key (1, 100).
    const auto sortKeyOf = [](const CareerNode& node) {
        return SortKey(std::ranges::find(kPriority, node.Definition().type) - kPriority, node.MapPosition().x);
    };
    const auto* current = static_cast<const CareerNode*>(SelectedNode());
    CareerNode *first = nullptr, *next = nullptr;
    ForEachNode([&](CareerNode& node) {
        if (!IsOpen(node)) return;
        if (!first || sortKeyOf(node) < sortKeyOf(*first)) first = &node;
        // Leaves the nodes after the current one, of which the nearest is kept. With keys (0, 10),
        // (1, 5) and (1, 20), repeated clicks starting at (1, 5) go to (1, 20) and then wrap round
        // to (0, 10) through `first`.
        if (!current || sortKeyOf(node) <= sortKeyOf(*current)) return;
        if (!next || sortKeyOf(node) < sortKeyOf(*next)) next = &node;
    });
    if (!next) next = first;
    // With no open node at all, the map scrolls to the last node.
    if (!next) return SetScrolling(*Nodes().back());
    // If the selected node is the only open one, the search wraps back to it, and the map just
    // scrolls there without clicking it again.
    next == current ? SetScrolling(*next) : NodeClicked(next, true);
}

void Career::ChooseKitClicked() {
    if (!IsAnimating()) Menu().ChooseKitWindowClicked(Training());
}

}  // namespace Corvane::KeldarFootball
