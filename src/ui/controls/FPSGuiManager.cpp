/*
 * Writes the frame rate into a label whenever the counter reports a new one; without a counter it
 * logs an error and destroys itself.
 */
#include "ui/controls/FPSGuiManager.h"

#include "core/logger/NLog.h"
#include "platform/base/Format.h"
#include "platform/render/QualitySettings.h"
#include "ui/controls/NLabel.h"

DESCRIBE(FPSGuiManager) {
    type.Base<BehaviourExtender>()
        PRIVATE_FIELDS(FPSGuiManager, fpsLabel, displayQualityLevel, fpsCounter);
}

void FPSGuiManager::HandleStart() {
    if (!fpsCounter) {
        NLog::FatalError("No FPSCounter found!");
        return Destroy(this);
    }
    fpsCounter->FpsUpdated += Bind<&FPSGuiManager::OnFpsUpdated>(this);
}

void FPSGuiManager::OnFpsUpdated(Ref<FPSCounter>, FPSCounter::FpsEventArguments args) {
    if (!fpsLabel)
        return;
    // Two decimals keep the text steady: 59.942 becomes 59.94, and with quality level 3 the label
    // reads "59.94 | QSetting: 3".
    std::string text = Format("{0:0.00}", args.Fps);
    if (displayQualityLevel)
        text = Format("{0} | QSetting: {1}", text, QualitySettings::Current().level);
    if (const Ref<UILabel> label = fpsLabel->Label())
        label->SetText(text);
}
