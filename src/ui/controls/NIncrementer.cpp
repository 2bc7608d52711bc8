#include "ui/controls/NIncrementer.h"

#include "platform/base/Format.h"
#include "settings/gui/GuiAudioSettings.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NeededPart.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NHorizontalLayout.h"
#include "ui/layout/NLayoutSettings.h"

DESCRIBE(NIncrementer) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NIncrementer, currentValue, incrementButton, decrementButton, valueLabel);
}
DESCRIBE(NStepper) {
    type.Base<NIncrementer>()
        PRIVATE_FIELDS(NStepper, increment, maxValue, minValue);
}
DESCRIBE(NRangeStepper) {
    type.Base<NIncrementer>()
        PRIVATE_FIELDS(NRangeStepper, dataProvider, selectedIndex);
}

void NIncrementer::CreateContent() {
    NGroup::CreateContent();
    SetLayout<NHorizontalLayout>();
    const Ref<NGroup> self(this);
    decrementButton = GuiUtil::InstantiateNComponent<NGroup>(self, "DecrementButton");
    SetValueLabel(GuiUtil::InstantiateNComponent<NLabel>(self, "ValueLabel"));
    incrementButton = GuiUtil::InstantiateNComponent<NGroup>(self, "IncrementButton");
    for (const Ref<NComponent>& part : {Ref<NComponent>(decrementButton), Ref<NComponent>(valueLabel), Ref<NComponent>(incrementButton)}) {
        const Ref<NRelativeSettings> settings = part->AddSettings<NRelativeSettings>();
        settings->Width.SetRelative(1);
        settings->Height.SetRelative(1);
    }
    NBaseComponent::Resize(300, 100);
}

void NIncrementer::OnStart() {
    NGroup::OnStart();
    NeededPart(valueLabel, "valueLabel", *this);
    for (const Ref<NGroup>& button : {incrementButton, decrementButton})
        SafeSubscribe(button, MouseEvents::OnPress, Bind<&NIncrementer::ButtonPressedHandler>(this));
    SafeSubscribe(incrementButton, MouseEvents::OnClick, Bind<&NIncrementer::IncrementButtonHandler>(this));
    SafeSubscribe(decrementButton, MouseEvents::OnClick, Bind<&NIncrementer::DecrementButtonHandler>(this));
    UpdateValueLabel();
}

void NIncrementer::ButtonPressedHandler(EventArgs& args) {
    const auto* press = dynamic_cast<const Kavrin::Events::PressArgs*>(&args);
    if (press && press->IsDown)
        GuiAudioSettings::Instance().PlaySound(GuiAudioSettings::Instance().ValueChangedPressSound);
}

void NIncrementer::IncrementButtonHandler(EventArgs&) {
    GuiAudioSettings::Instance().PlaySound(GuiAudioSettings::Instance().ValueChangedReleaseSound);
}

void NIncrementer::DecrementButtonHandler(EventArgs&) {
    GuiAudioSettings::Instance().PlaySound(GuiAudioSettings::Instance().ValueChangedReleaseSound);
}

void NIncrementer::SetValueLabel(const Ref<NLabel>& value) {
    if (value == valueLabel)
        return;
    valueLabel = value;
    if (value)
        UpdateValueLabel();
}

void NIncrementer::SetValueLocalizationMethod(std::function<std::string(float)> value) {
    valueLocalizationMethod = std::move(value);
    UpdateValueLabel();
}

void NIncrementer::UpdateValueLabel() {
    if (!valueLabel)
        throw Exception("Value label of stepper mustn't be null");
    if (valueLabel->IsLocalized()) // again when the language changes
        valueLabel->SetLocalizationMethod([self = Ref<NIncrementer>(this)] { return self ? self->ValueText() : std::string(); });
    else
        valueLabel->Label()->SetText(ValueText());
}

std::string NIncrementer::ValueText() const {
    return valueLocalizationMethod ? valueLocalizationMethod(currentValue) : Format("{0}", currentValue);
}

void NIncrementer::TellValue() {
    EventArgs args{Ref<IEventDispatcher>(this)};
    Dispatch(ValueChanged, args);
}

void NIncrementer::EnableButtons(bool canIncrement, bool canDecrement) {
    if (incrementButton)
        incrementButton->SetEnabled(canIncrement);
    if (decrementButton)
        decrementButton->SetEnabled(canDecrement);
}

// --- By an amount ---

void NStepper::OnStart() {
    NIncrementer::OnStart();
    PreventOverflow();
}

void NStepper::SetValue(float value) {
    if (value == currentValue)
        return;
    currentValue = value;
    PreventOverflow();
    UpdateValueLabel();
    TellValue();
}

void NStepper::PreventOverflow() {
    const float limited = std::clamp(currentValue, minValue, maxValue);
    const bool wasOutside = limited != currentValue;
    currentValue = limited;
    EnableButtons(currentValue + increment <= maxValue, currentValue - increment >= minValue);
    if (!wasOutside)
        return;
    UpdateValueLabel();
    TellValue();
}

void NStepper::SetMaxValue(float value) {
    if (value == maxValue || value < minValue)
        return;
    maxValue = value;
    PreventOverflow();
}

void NStepper::SetMinValue(float value) {
    if (value == minValue || value > maxValue)
        return;
    minValue = value;
    PreventOverflow();
}

void NStepper::IncrementButtonHandler(EventArgs& args) {
    NIncrementer::IncrementButtonHandler(args);
    SetValue(currentValue + increment);
}

void NStepper::DecrementButtonHandler(EventArgs& args) {
    NIncrementer::DecrementButtonHandler(args);
    SetValue(currentValue - increment);
}

// --- Through a list ---

static void RequireItems(const std::vector<float>& items) {
    if (items.empty())
        throw Exception("Data provider mustn't be either null or empty!");
}

void NRangeStepper::OnStart() {
    if (!dataProvider.empty() && selectedIndex < 0)
        SetSelectedIndex(0);
    NIncrementer::OnStart();
}

void NRangeStepper::SetDataProvider(std::vector<float> value) {
    RequireItems(value);
    selectedIndex = -1;
    dataProvider = std::move(value);
    SetSelectedIndex(0);
}

void NRangeStepper::SetSelectedIndex(int value) {
    RequireItems(dataProvider);
    const int last = int(dataProvider.size()) - 1;
    value = std::clamp(value, 0, last);
    if (value == selectedIndex)
        return;
    selectedIndex = value;
    currentValue = dataProvider[std::size_t(value)];
    UpdateValueLabel();
    EnableButtons(value < last, value > 0);
    TellValue();
}

void NRangeStepper::IncrementButtonHandler(EventArgs& args) {
    NIncrementer::IncrementButtonHandler(args);
    SetSelectedIndex(selectedIndex + 1);
}

void NRangeStepper::DecrementButtonHandler(EventArgs& args) {
    NIncrementer::DecrementButtonHandler(args);
    SetSelectedIndex(selectedIndex - 1);
}
