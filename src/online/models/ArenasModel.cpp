#include "online/models/ArenasModel.h"

#include "core/logger/NLog.h"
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
    SocketIOSession::Instance().SendMessage(MessageEvents::GetArenas, MessageEvents::EmptyRequest,
                                            Bind(this, [this, onDone](const std::string& json) {
                                                try {
                                                    if (const auto answer = ReadJson<GetArenasResponse>(json); !answer.arenas.empty())
                                                        PopulateArenas(answer.arenas);
                                                } catch (const std::exception& exception) {
                                                    NLog::Logger().Error(exception); // those of the login are there
                                                }
                                                if (onDone)
                                                    onDone();
                                            }),
                                            true);
}

void ArenasModel::SelectArena(const Ptr<ArenaInfo>& arena, Callback<void(bool)> onDone) {
    SocketIOSession& session = SocketIOSession::Instance();
    session.Subscribe(MessageEvents::GlobalMatchStarting, Bind<&ArenasModel::OnMatchStarting>(this));
    session.SendMessage(MessageEvents::StartMatchmaking, WriteRecordJson(StartMatchMakingRequest{arena->level}),
                        Bind(this, [this, arena, onDone](const std::string& answer) {
                            SelectedArena = arena;
                            const auto found = std::ranges::find(Arenas, arena->level, &ArenaInfo::level);
                            IndexOfArenaToFocuse = found == Arenas.end() ? -1 : int(found - Arenas.begin());
                            if (onDone)
                                onDone(answer == "\"OK\"");
                        }),
                        true);
}

void ArenasModel::OnMatchStarting(const std::string& json) {
    StopListening();
    OnArenaEntered.Dispatch(MakePtr<MatchStartingResponse>(ReadJson<MatchStartingResponse>(json)));
}

// The server may have found a rival just before it reads this. Then the match starts, and somebody must still listen.
void ArenasModel::CancelArenaSelection(Callback<void(bool)> onDone) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::CancleMatchmaking, MessageEvents::EmptyRequest, Bind(this, [this, onDone](const std::string& json) {
            bool hasEnded = false;
            try {
                hasEnded = ReadJson<Kavrin::Torvane::SimpleResponse>(json).success;
            } catch (const std::exception& exception) {
                NLog::Logger().Error(exception);
            }
            if (onDone)
                onDone(hasEnded);
            if (hasEnded)
                Clear();
        }),
        true);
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

Ptr<ArenaInfo> ArenasModel::MaxUnlockedArena() const {
    Ptr<ArenaInfo> best;
    for (const Ptr<ArenaInfo>& arena : Arenas)
        if (arena->unlocked && (!best || arena->level > best->level))
            best = arena;
    return best;
}
