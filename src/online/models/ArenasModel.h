#pragma once

#include "online/models/GameModel.h"
#include "records/pvp/ArenaRecords.h"

#include <optional>

struct MatchFinishedResponse;
struct MatchStartingResponse;

// The arenas, and the search for a rival in one of them.
class ArenasModel final : public GameModel<ArenasModel> {
public:
    // In the server's order. Thresholds count from the trophies of the arenas before.
    std::vector<Ptr<ArenaInfo>> Arenas;
    // Where the last search began; nullptr once it was cancelled.
    Ptr<ArenaInfo> SelectedArena;
    // Where the list of arenas stands; -1 when none is open.
    std::optional<int> IndexOfArenaToFocuse;
    // A rival has been found: the waiting popup starts the match.
    Kavrin::Util::BaseLib::NDelegate<Ptr<MatchStartingResponse>> OnArenaEntered;

    void Initialize(const LoginResponse& response) override;
    // Ends a search that is under way, too.
    void Clear() override;

    void GetArenas(Callback<void()> onDone);
    // Begins the search. Tells whether the server has accepted; the rival comes later.
    void SelectArena(const Ptr<ArenaInfo>& arena, Callback<void(bool)> onDone);
    // Tells whether the search has ended. If not, a match is about to start.
    void CancelArenaSelection(Callback<void(bool)> onDone);
    void ProcessMatchFinished(const MatchFinishedResponse& response);

    // False from the match that opened an arena until the player has seen it open. The device keeps it.
    bool ArenaUnlockRevealed() const;
    void SetArenaUnlockRevealed(bool value);
    // The highest one that the player may enter; nullptr when there is none.
    Ptr<ArenaInfo> MaxUnlockedArena() const;
    // The first one that is still locked; nullptr when all are open.
    Ptr<ArenaInfo> NextArena() const;

private:
    void PopulateArenas(const std::vector<Ptr<ArenaInfo>>& arenas);
    void OnMatchStarting(const std::string& json);
    void StopListening();

    std::int64_t player = 0;
};
