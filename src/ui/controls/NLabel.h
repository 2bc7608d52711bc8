#pragma once

#include "ui/components/NGroup.h"
#include "ui/render/text/UILabel.h"

#include <functional>

// A component that shows a text, in the player's language when it knows the text's key.
class NLabel : public NGroup {
public:
    // Of the key of a shorter text.
    static constexpr const char* KeyTemplateSufix = "_alt";

    // A label has either a key or a method that gives the text: setting one clears the other.
    const std::string& KeyTemplate() const { return keyTemplate; }
    void SetKeyTemplate(const std::string& value);
    const std::function<std::string()>& LocalizationMethod() const { return localizationMethod; }
    void SetLocalizationMethod(std::function<std::string()> value);
    virtual bool IsLocalized() const { return isLocalized; }
    virtual void SetIsLocalized(bool value);

    // A shorter text for where the other one doesn't fit. Without a key of its own it has that of the other and "_alt".
    bool UseAlternativeKeyIfStringDontFit() const { return useAlternativeKeyTemplateIfStringDontFit; }
    void SetUseAlternativeKeyIfStringDontFit(bool value);
    const std::string& KeyTemplateAlternative() const { return keyTemplateAlternative; }
    void SetKeyTemplateAlternative(const std::string& value);
    std::string GetAlternativeLocalizedString() const;

    void Localize();
    // After the language has changed.
    static void LocalizeAllInstances();
    static std::string SimpleLocalization(const std::string& key);
    std::string SimpleLocalization() const { return SimpleLocalization(keyTemplate); }
    // Without any text.
    void Clear();

    template <class T>
    Ref<T> SetWidget() {
        if constexpr (std::is_base_of_v<UILabel, T>)
            return NGroup::SetWidget<T>();
        NLog::FatalError("Widget set to NLabel has to be UILabel.");
        return nullptr;
    }

protected:
    void CreateContent() override;
    void OnAwake() override;
    void OnStart() override;

private:
    bool isLocalized = false;
    std::string keyTemplate;
    std::string keyTemplateAlternative;
    bool useAlternativeKeyTemplateIfStringDontFit = false;
    std::function<std::string()> localizationMethod;

    REFLECTED(NLabel);
};

// Always in the player's language.
class NLocalizedLabel final : public NLabel {
public:
    bool IsLocalized() const override { return true; }
    void SetIsLocalized(bool) override {}

    REFLECTED(NLocalizedLabel);
};
