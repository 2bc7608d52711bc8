#include "tools/gallery/GalleryItems.h"

#include "core/time/TimeUtils.h"
#include "ui/controls/NLabel.h"
#include "ui/controls/NLongTextArea.h"
#include "ui/controls/pickers/NDropDownMenu.h"
#include "ui/controls/pickers/NTimePicker.h"

#include <numeric>

DESCRIBE(GalleryItems) {
    type.Base<BehaviourProxy>()
        .PrivateField("count", &GalleryItems::count)
        .PrivateField("spacers", &GalleryItems::spacers)
        .PrivateField("keys", &GalleryItems::keys);
}
DESCRIBE(NumberRenderer) { type.Base<NRendererOf<int>>().PrivateField("label", &NumberRenderer::label); }

void NumberRenderer::DataChanged(const int* item) { label->Label()->SetText(item ? std::to_string(*item) : ""); }

void GalleryItems::HandleStart() {
    std::vector<int> numbers(static_cast<std::size_t>(count));
    std::iota(numbers.begin(), numbers.end(), 1);
    if (const Ref<NLongTextArea> area = GetComponent<NLongTextArea>()) {
        std::string text;
        for (const int number : numbers)
            text += std::to_string(number) + ". What is written here goes on below.\n";
        area->SetText(text);
    } else if (const Ref<NBaseList> list = GetComponent<NBaseList>()) {
        auto items = MakePtr<ListItems>();
        for (const int number : numbers) {
            items->push_back(Value::Of(number));
            if (spacers && number % 3 == 0)
                items->push_back(Value::Of(NScrollableList::GapBetweenRenderers(30)));
        }
        list->SetDataProvider(items);
    } else if (const Ref<NTimePicker> time = GetComponent<NTimePicker>()) {
        const std::int64_t noon = 1'700'049'600'000;
        time->SetAvailableTimeslots({noon, noon + 4 * Kavrin::Util::BaseLib::TimeUtils::MilisecondsInHour});
    } else if (const Ref<NListPicker> wheel = GetComponent<NListPicker>()) {
        wheel->SetDataProvider(numbers);
    } else if (const Ref<NDropDownMenu> menu = GetComponent<NDropDownMenu>()) {
        menu->SetDataProvider(keys);
        menu->ValidateSelectionIndex();
    }
}
