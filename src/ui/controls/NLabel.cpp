#include "ui/controls/NLabel.h"

#include "engine/extensions/TransformExtensions.h"
#include "platform/base/Log.h"
#include "settings/localization/NLocalization.h"
#include "ui/components/NRenderer.h"

DESCRIBE(NLabel) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NLabel, isLocalized, keyTemplate, keyTemplateAlternative,
                       useAlternativeKeyTemplateIfStringDontFit);
}

DESCRIBE(NLocalizedLabel) { type.Base<NLabel>(); }

void NLabel::CreateContent() {
    NGroup::CreateContent();
    SetWidget<UILabel>()->SetDepth(999);
    Resize(150, 50);
}

void NLabel::OnAwake() {
    NGroup::OnAwake();
    NLocalization::LocalizeAllLabels = Bind<&NLabel::LocalizeAllInstances>();
}

void NLabel::OnStart() {
    NGroup::OnStart();
    Localize();
}

std::string NLabel::SimpleLocalization(const std::string& key) { return NLocalization::Get(key); }

std::string NLabel::GetAlternativeLocalizedString() const {
    const std::string text =
        SimpleLocalization(keyTemplateAlternative.empty() ? keyTemplate + KeyTemplateSufix : keyTemplateAlternative);
    return text.empty() ? SimpleLocalization() : text;
}

void NLabel::Localize() {
    const Ref<UILabel> label = Label();
    if (!IsLocalized() || !label)
        return;
    if (localizationMethod) {
        label->SetText(localizationMethod());
        return;
    }
    if (keyTemplate.empty())
        return; // it has a text of its own
    const std::string text = SimpleLocalization();
    if (text.empty())
        EngineLog::Error(Kavrin::Util::EngineLib::TransformExtensions::GetRelativePath(&GetTransform(), nullptr) +
                             " stays blank: there is no text \"" + keyTemplate + "\"",
                         this);
    label->SetText(text);
    if (!useAlternativeKeyTemplateIfStringDontFit)
        return;
    label->ProcessTextImmediately();
    if (label->LastTextDidNotFit())
        label->SetText(GetAlternativeLocalizedString());
}

void NLabel::LocalizeAllInstances() {
    for (const Ref<NLabel>& label : FindAll<NLabel>(true))
        if (label)
            label->Localize();
    // Words that a renderer puts together itself.
    for (const Ref<NRenderer>& renderer : FindAll<NRenderer>(true))
        if (renderer && !renderer->Data().IsNone())
            renderer->SetData(Value(renderer->Data()));
}

void NLabel::SetKeyTemplate(const std::string& value) {
    localizationMethod = nullptr;
    if (value == keyTemplate)
        return;
    if (value.empty())
        return Clear();
    keyTemplate = value;
    Localize();
}

void NLabel::SetKeyTemplateAlternative(const std::string& value) {
    localizationMethod = nullptr;
    if (value == keyTemplateAlternative)
        return;
    keyTemplateAlternative = value;
    Localize();
}

void NLabel::SetLocalizationMethod(std::function<std::string()> value) {
    keyTemplate.clear();
    localizationMethod = std::move(value);
    Localize();
}

void NLabel::SetIsLocalized(bool value) {
    isLocalized = value;
    Localize();
}

void NLabel::SetUseAlternativeKeyIfStringDontFit(bool value) {
    if (value == useAlternativeKeyTemplateIfStringDontFit)
        return;
    useAlternativeKeyTemplateIfStringDontFit = value;
    Localize();
}

void NLabel::Clear() {
    localizationMethod = nullptr;
    keyTemplate.clear();
    keyTemplateAlternative.clear();
    if (const Ref<UILabel> label = Label())
        label->SetText("");
}
