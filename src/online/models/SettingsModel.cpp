#include "online/models/SettingsModel.h"

#include "engine/audio/SoundManager.h"
#include "engine/preferences/Storage.h"
#include "online/channel/SocketIOSession.h"
#include "records/LoginRecords.h"

using Kavrin::Util::EngineLib::Storage;

static constexpr const char* VibrationKey = "vibration_enabled";

void SettingsModel::Initialize(const LoginResponse& response) {
    soundEnabled = response.soundEnabled;
    Storage::StorageApi& storage = Storage::Instance();
    vibrationEnabled = !storage.HasKey(VibrationKey) || storage.GetStringForKey(VibrationKey) == "True";
}

void SettingsModel::ChangeSoundEnable() {
    soundEnabled = !soundEnabled;
    SocketIOSession::Instance().SendMessage(MessageEvents::SoundEnable, WriteRecordJson(SoundEnabledMessage{soundEnabled}));
    Kavrin::Audio::SoundManager::Instance().UpdateAudioSources();
}

void SettingsModel::ChangeVibrationEnable() {
    vibrationEnabled = !vibrationEnabled;
    Storage::Instance().StoreStringForKey(VibrationKey, vibrationEnabled ? "True" : "False");
}
