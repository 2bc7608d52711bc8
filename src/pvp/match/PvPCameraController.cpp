#include "pvp/match/PvPCameraController.h"

#include "core/time/NTime.h"
#include "online/channel/SocketIOSession.h"
#include "pvp/match/CompareOvrPopup.h"
#include "pvp/match/MultiplayerMatchModel.h"
#include "squad/team/FormationPopup.h"

using Kavrin::Util::BaseLib::NTime;

DESCRIBE(PvPCameraController) { type.Base<CameraController>(); }

float PvPCameraController::GetDefaultAnimationDuration() const {
    float duration = 0;
    for (const AnimationPhase& phase : AnimationPhases)
        duration += phase.Time;
    return duration;
}

float PvPCameraController::GetDurationForPhase(AnimationPhaseType type) const {
    return std::ranges::find(AnimationPhases, type, &AnimationPhase::Type)->Time;
}

float PvPCameraController::GetDurationBeforePhase(AnimationPhaseType type) const {
    float duration = 0;
    for (const AnimationPhase& phase : AnimationPhases) {
        if (phase.Type == type)
            break;
        duration += phase.Time;
    }
    return duration;
}

float PvPCameraController::GetTimeForPhase(float offset, AnimationPhaseType type) const {
    const float start = GetDurationBeforePhase(type);
    const float duration = GetDurationForPhase(type);
    const float end = start + duration;
    if (end < offset)
        return 0;
    return start <= offset && offset < end ? end - offset : duration;
}

void PvPCameraController::UpdateDurationForPhase(AnimationPhaseType type, float time) {
    std::ranges::find(AnimationPhases, type, &AnimationPhase::Type)->Time = time;
}

float PvPCameraController::FitInto(float seconds) {
    constexpr float UsualChoice = 2;
    UpdateDurationForPhase(AnimationPhaseType::BallChoosing, UsualChoice);
    const float others = GetDefaultAnimationDuration() - UsualChoice;
    UpdateDurationForPhase(AnimationPhaseType::BallChoosing, std::max(seconds - others, 0.0f));
    return GetDefaultAnimationDuration() - seconds;
}

void PvPCameraController::StartIntro(const MultiplayerMatchModel& model) {
    PlaceForIntro();
    StartRoutine(ShowBothSides(model));
}

Routine PvPCameraController::ShowBothSides(const MultiplayerMatchModel& model) {
    co_yield nullptr;
    const Ptr<PvPMatchInfo> match = model.MatchInfo();
    const float left = match ? float((model.MatchStartingTime - NTime::Now()).TotalSeconds()) - 0.5f : 0;
    if (left <= 0) {
        co_yield WaitForRealSeconds(0.1f);
    } else {
        const float skipped = FitInto(left);
        RoutineHandle flight = StartRoutine(AnimateCameraGoingUp(left));
        bool hasChoice = false;
        Ref<FormationPopup> formation;
        const Zones zones = model.Level().zones;
        for (const AnimationPhase& phase : std::vector(AnimationPhases)) {
            if (model.MatchInfo() != match || !SocketIOSession::Instance().IsConnected())
                co_return; // it has ended meanwhile, or an alert tells that the connection is lost
            const float time = GetTimeForPhase(skipped, phase.Type);
            if (time <= 0)
                continue;
            switch (phase.Type) {
            case AnimationPhaseType::BeforeBallChoosing: break;
            case AnimationPhaseType::BallChoosing:
                CompareOvrPopup::Show(model, NTime::Now().AddSeconds(time));
                hasChoice = true;
                break;
            case AnimationPhaseType::AfterBallChoosing:
                if (hasChoice)
                    CompareOvrPopup::CloseAllRelatedPopups();
                break;
            case AnimationPhaseType::MyFormation:
                formation = FormationPopup::Show(match->MyPlayers(), *match->MyBall(), match->MyUser(), zones);
                break;
            case AnimationPhaseType::AfterMyFormation:
                if (formation)
                    formation->Close(true);
                break;
            case AnimationPhaseType::OpponentFormation:
                formation = FormationPopup::Show(match->OpponentPlayers(), *match->OpponentBall(), match->OpponentUser(), zones);
                break;
            }
            co_yield WaitForRealSeconds(time);
        }
        if (formation)
            formation->Close(true);
        flight.Stop();
    }
    StartRoutine(FlyToBall());
}
