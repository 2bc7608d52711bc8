#include "online/models/TutorialModel.h"

#include "online/channel/SocketIOSession.h"
#include "records/LoginRecords.h"

void TutorialModel::Initialize(const LoginResponse& response) {
    shotTutorialExplanationFinished = response.tutorialShotExplanationFinished;
    metaTutorialExplanationFinished = response.tutorialMetaExplanationFinished;
}

void TutorialModel::Clear() {
    GameModel::Clear();
    shotTutorialExplanationFinished = false;
    metaTutorialExplanationFinished = false;
}

void TutorialModel::MarkShotTutorialAsFinished() {
    Tell({.shotTutorialFinished = true});
    shotTutorialExplanationFinished = true;
}

void TutorialModel::MarkMetaTutorialAsFinished() {
    Tell({.metaTutorialFinished = true});
    metaTutorialExplanationFinished = true;
}

void TutorialModel::Tell(const TutorialFinishedMessage& message) {
    SocketIOSession::Instance().SendMessage(MessageEvents::TutorialFinished, WriteRecordJson(message));
}
