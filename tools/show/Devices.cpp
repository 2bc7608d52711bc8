#include "Devices.h"

#include "engine/device/SafeArea.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Exception.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Folders.h"
#include "platform/render/Screen.h"
#include "settings/localization/LanguageInfo.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/NLocalizationZU.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NRoot.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/layout/NVerticalLayout.h"

#include <fstream>
#include <iterator>

using Kavrin::Util::Localization::LanguageInfo;
using Kavrin::Util::Localization::LanguageUtil;

std::span<const Device> Device::All() {
    static constexpr Device Devices[] = {
        {"phone", 1080, 1920, 420, 0, 0},
        {"notch", 1080, 2340, 420, 110, 60},
        {"long", 1080, 2520, 420, 90, 50},
        {"tablet", 1536, 2048, 264, 0, 0},
    };
    return Devices;
}

const Device* Device::Find(std::string_view name) {
    for (const Device& device : All())
        if (device.name == name)
            return &device;
    return nullptr;
}

void Device::Use() const {
    DeviceFacts facts = DeviceFacts::Get();
    facts.screenDpi = dpi;
    facts.isTablet = width * 2 > height * 1.3f;
    DeviceFacts::Set(facts);
    Kavrin::Util::EngineLib::SafeArea::SetEditorDefaultRect(0, float(below), 0, float(above));
    if (!Screen::IsOpen())
        Screen::SetResolution(width, height, false);
}

void Device::Shade(Image& picture) const {
    for (int y = 0; y < picture.height; ++y)
        if (y < below || y >= picture.height - above)
            for (int x = 0; x < picture.width; ++x) {
                Color32& pixel = picture.At(x, y);
                pixel = {std::uint8_t(pixel.r / 3 + 60), std::uint8_t(pixel.g / 3), std::uint8_t(pixel.b / 3), 255};
            }
}

void UseLanguage(const std::string& code) {
    const std::filesystem::path top = Folders::Get().packagedContent.parent_path();
    const bool isEnglish = code.starts_with("en_");
    for (const char* folder : {"tools/texts/", "tests/ui/texts/", "assets/Localizations/"}) {
        std::ifstream file(top / folder / (isEnglish ? "DefaultLocalization.txt" : code + ".txt"), std::ios::binary);
        if (!file)
            continue;
        const std::string text{std::istreambuf_iterator<char>(file), {}};
        // Arabic is none of the game's languages, but its letters are written.
        const LanguageInfo& language =
            code == LanguageInfo::Arabic.Code ? LanguageInfo::Arabic : LanguageUtil::FindLanguageBasedOnLocale(code);
        LanguageUtil::SetCachedLanguageId(language.Id);
        dynamic_cast<NLocalizationZU&>(NLocalization::Instance()).Use(Vocabulary(text, language));
        return;
    }
    throw KeyNotFoundException("There are no texts in " + code + "; tools/texts/ has de_DE and others");
}

Ref<NRoot> PlaceOnPage(const SceneObject& original) {
    if (original.GetComponent<NRoot>())
        return Clone(original)->GetComponent<NRoot>();
    if (!original.GetComponent<NComponent>())
        return nullptr;
    const Ref<SceneObject> screen = Clone(*AssetStore::Get().Load<SceneObject>("ui/screen"));
    const Ref<NGroup> page = screen->GetTransform().Find("Page")->GetComponent<NGroup>();
    const Ref<NGroup> column = GuiUtil::InstantiateNComponent<NGroup>(page, std::string("Column"));
    const Ref<NLayoutSettings> room = column->AddSettings<NLayoutSettings>();
    for (NLayoutSize* offset : {&room->LeftOffset, &room->RightOffset, &room->TopOffset, &room->BottomOffset})
        offset->SetAbsoluteDimension({20, 0});
    // What takes its size from a row or a stack gets one; the rest stands as on most pages.
    if (original.GetComponent<NRelativeSettings>()) {
        const Ref<NVerticalLayout> layout = column->SetLayout<NVerticalLayout>();
        layout->SetHorizontalAlignOfChildren(NLayout::HorizontalAlignType::Center);
        layout->SetVerticalAlignOfChildren(NLayout::VerticalAlignType::Center);
    } else {
        column->SetLayout<NAbsoluteLayout>();
    }
    GuiUtil::InstantiateNComponent(column, original.GetComponent<NComponent>());
    page->ForceResize();
    return screen->GetComponent<NRoot>();
}
