#include "events/tutorial/TutorHint.h"

#include "settings/localization/NLocalization.h"
#include "ui/controls/NLabel.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(TutorHint) { type.Base<NGroup>().PrivateField("confirmButton", &TutorHint::confirmButton); }

void TutorHint::Show(const std::string& key, const std::vector<std::string>& args) {
    const Ref<UILabel> label = MainLabel()->Label();
    label->SetText(NLocalization::Get(key, args));
    label->ProcessTextImmediately();
}
