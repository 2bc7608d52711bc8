#include "settings/player/SettingsModel.h"

#include "engine/audio/SoundManager.h"
#include "engine/preferences/Storage.h"

using Kavrin::Util::EngineLib::Storage;

namespace {

constexpr const char* VibrationKey = "vibration_enabled";

} // namespace

void SettingsModel::Initialize(bool isSoundEnabled) {
    soundEnabled = isSoundEnabled;
    Storage::StorageApi& storage = Storage::Instance();
    vibrationEnabled = !storage.HasKey(VibrationKey) || storage.GetStringForKey(VibrationKey) == "True";
}

void SettingsModel::ChangeSoundEnable() {
    soundEnabled = !soundEnabled;
    Kavrin::Audio::SoundManager::Instance().UpdateAudioSources();
}

void SettingsModel::ChangeVibrationEnable() {
    vibrationEnabled = !vibrationEnabled;
    Storage::Instance().StoreStringForKey(VibrationKey, vibrationEnabled ? "True" : "False");
}
