#include "home/settings/RilkaITestingPopup.h"

#include "core/easing/EasingFunctions.h"
#include "core/extensions/ListExtensions.h"
#include "engine/debug/Commands.h"
#include "engine/resources/NResources.h"
#include "menu/header/MenuBackdrop.h"
#include "online/feedback/ButtonClick.h"
#include "platform/assets/TextAsset.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/lists/NScrollableList.h"
#include "ui/render/text/UILabel.h"
#include "ui/scrolling/NDraggableContentHolder.h"

#include <sstream>

using Kavrin::Util::EngineLib::NResources;

DESCRIBE(RilkaITestingPopup) {
    type.Base<Popup>()
        .PrivateField("testNames", &RilkaITestingPopup::testNames);
    type COMMANDS(RilkaITestingPopup, Show);
}

DESCRIBE(RilkaITestingRenderer) {
    type.Base<NRenderer>();
}

Ref<RilkaITestingPopup> RilkaITestingPopup::Show() {
    const auto popup = GuiUtil::InstantiatePopup<RilkaITestingPopup>(
        "RilkaITesting/RilkaITestingPopup", MenuBackdrop::Blurred());
    popup->Initialize();
    popup->DisplayPopup();
    return popup;
}

// Two empty rows, those who were there first, then all the others in another order each time.
void RilkaITestingPopup::Initialize() {
    static constexpr float Seconds = 150;
    static constexpr const char* First[] = {"", "", "Mira", "Tomas", "Ayla", "Jonas", "Noor", "Elif", "Pavel"};
    std::vector<std::string> names;
    if (const auto text = NResources::Load<TextAsset>("RilkaITesting/testNames")) {
        std::istringstream lines(text->Text());
        for (std::string name; std::getline(lines, name);)
            names.push_back(name);
    }
    Kavrin::Util::BaseLib::ListExtensions::Shuffle(names);
    names.insert(names.begin(), std::begin(First), std::end(First));
    testNames->MainPanel()->SetDraggingEnabled(false);
    testNames->SetDataProvider(names);
    testNames->FocusOnIndex(int(names.size()) - 1, NScrollableList::FocusPosition::Center, true,
                            Kavrin::Util::Easing::EasingFunctions::Linear, Seconds,
                            Bind(this, [this] { Close(true); }));
}

void RilkaITestingPopup::OnClosePressed() {
    Popup::OnClosePressed();
    PlayButtonClick();
}

void RilkaITestingRenderer::DataChanged() {
    if (!Data().IsNone() && &Data().GetType() == &TypeOf<std::string>())
        MainLabel()->Label()->SetText(Data().As<std::string>());
}
