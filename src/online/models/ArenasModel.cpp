#include "online/models/ArenasModel.h"

#include "engine/preferences/PreferenceVariables.h"
#include "online/channel/SocketIOSession.h"
#include "records/LoginRecords.h"
#include "records/SimpleResponse.h"
#include "records/pvp/PvPMatchRecords.h"

static Kavrin::Util::EngineLib::IPreferenceVariable<bool>& RevealedVariable() {
    return Kavrin::Util::EngineLib::PreferenceVariables::GetBool("ArenaUnlockedRevealed");
}

void ArenasModel::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    const std::int64_t id = response.userInfoExtended ? response.userInfoExtended->userInfo.userIdentity.userId : 0;
    if (std::exchange(player, id) != id) // an account has moved here
        IndexOfArenaToFocuse.reset();
    PopulateArenas(response.arenas);
}

void ArenasModel::Clear() {
    GameModel::Clear();
    StopListening();
    SelectedArena = nullptr;
}

void ArenasModel::PopulateArenas(const std::vector<Ptr<ArenaInfo>>& arenas) {
    Arenas = arenas;
    std::erase(Arenas, nullptr);
    if (!IndexOfArenaToFocuse || !ArenaUnlockRevealed()) {
        IndexOfArenaToFocuse = -1;
        for (std::size_t i = 0; i < Arenas.size(); ++i)
            if (Arenas[i]->unlocked)
                IndexOfArenaToFocuse = int(i);
    }
    int collected = 0;
    for (const Ptr<ArenaInfo>& arena : Arenas) {
        arena->trophiesForUnlock -= collected;
        collected += arena->trophiesCollected;
    }
}

void ArenasModel::GetArenas(Callback<void()> onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::GetArenas, MessageEvents::EmptyRequest,
        [this](const GetArenasResponse& answer) {
            if (!answer.arenas.empty()) // else those of the login stay
                PopulateArenas(answer.arenas);
        },
        std::move(onDone));
}

void ArenasModel::SelectArena(const Ptr<ArenaInfo>& arena, Callback<void(bool)> onDone) {
    SocketIOSession& session = SocketIOSession::Instance();
    session.Subscribe(MessageEvents::GlobalMatchStarting, Bind<&ArenasModel::OnMatchStarting>(this));
    session.Ask(
        MessageEvents::StartMatchmaking, WriteRecordJson(StartMatchMakingRequest{arena->level}),
        [](const Json& answer) { return answer == Json("OK"); }, Bind(this, [this, arena, onDone](bool hasBegun) {
            SelectedArena = arena;
            const auto found = std::ranges::find(Arenas, arena->level, &ArenaInfo::level);
            IndexOfArenaToFocuse = found == Arenas.end() ? -1 : int(found - Arenas.begin());
            if (onDone)
                onDone(hasBegun);
        }));
}

void ArenasModel::OnMatchStarting(const std::string& json) {
    StopListening();
    OnArenaEntered.Dispatch(MakePtr<MatchStartingResponse>(ReadJson<MatchStartingResponse>(json)));
}

// The server may have found a rival just before it reads this. Then the match starts, and somebody must still listen.
void ArenasModel::CancelArenaSelection(Callback<void(bool)> onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::CancleMatchmaking, MessageEvents::EmptyRequest,
        [](const Kavrin::Torvane::SimpleResponse& answer) { return answer.success; },
        Bind(this, [this, onDone](bool hasEnded) {
            if (onDone)
                onDone(hasEnded);
            if (hasEnded)
                Clear();
        }));
}

void ArenasModel::StopListening() {
    SocketIOSession::Instance().Unsubscribe(MessageEvents::GlobalMatchStarting, Bind<&ArenasModel::OnMatchStarting>(this));
}

void ArenasModel::ProcessMatchFinished(const MatchFinishedResponse& response) {
    if (response.newArenaUnlocked)
        SetArenaUnlockRevealed(false);
}

bool ArenasModel::ArenaUnlockRevealed() const { return RevealedVariable().GetValueOrDefault(true); }

void ArenasModel::SetArenaUnlockRevealed(bool value) { RevealedVariable().SetValue(value); }

Ptr<ArenaInfo> ArenasModel::NextArena() const {
    const auto next = std::ranges::find(Arenas, false, &ArenaInfo::unlocked);
    return next == Arenas.end() ? nullptr : *next;
}

Ptr<ArenaInfo> ArenasModel::MaxUnlockedArena() const {
    Ptr<ArenaInfo> best;
    for (const Ptr<ArenaInfo>& arena : Arenas)
        if (arena->unlocked && (!best || arena->level > best->level))
            best = arena;
    return best;
}
