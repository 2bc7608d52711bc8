#pragma once

#include "ui/components/NGroup.h"

#include <functional>
#include <limits>
#include <vector>

class NLabel;

// A number between two buttons. What the buttons do to it, its subclasses know.
class NIncrementer : public NGroup {
public:
    inline static const EventType ValueChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("NStepper value changed.");

    const Ref<NGroup>& IncrementButton() const { return incrementButton; }
    void SetIncrementButton(const Ref<NGroup>& value) { incrementButton = value; }
    const Ref<NGroup>& DecrementButton() const { return decrementButton; }
    void SetDecrementButton(const Ref<NGroup>& value) { decrementButton = value; }
    const Ref<NLabel>& ValueLabel() const { return valueLabel; }
    void SetValueLabel(const Ref<NLabel>& value);
    // Writes the value; without one it is the plain number.
    const std::function<std::string(float)>& ValueLocalizationMethod() const { return valueLocalizationMethod; }
    void SetValueLocalizationMethod(std::function<std::string(float)> value);
    void UpdateValueLabel();

protected:
    void CreateContent() override;
    void OnStart() override;
    virtual void ButtonPressedHandler(EventArgs& args);
    virtual void IncrementButtonHandler(EventArgs& args);
    virtual void DecrementButtonHandler(EventArgs& args);
    void TellValue();
    // Only those that can do something.
    void EnableButtons(bool increment, bool decrement);

    float currentValue = 0;

private:
    std::string ValueText() const;

    Ref<NGroup> incrementButton;
    Ref<NGroup> decrementButton;
    Ref<NLabel> valueLabel;
    std::function<std::string(float)> valueLocalizationMethod;

    REFLECTED(NIncrementer);
};

// By the same amount each time, between a least and a greatest value.
class NStepper : public NIncrementer {
public:
    float Value() const { return currentValue; }
    void SetValue(float value);
    float Increment() const { return increment; }
    void SetIncrement(float value) { increment = value; }
    float MaxValue() const { return maxValue; }
    void SetMaxValue(float value);
    float MinValue() const { return minValue; }
    void SetMinValue(float value);
    void PreventOverflow();

protected:
    void OnStart() override;
    void IncrementButtonHandler(EventArgs& args) override;
    void DecrementButtonHandler(EventArgs& args) override;

private:
    float increment = 1;
    float maxValue = std::numeric_limits<float>::max();
    float minValue = std::numeric_limits<float>::lowest();

    REFLECTED(NStepper);
};

// Through a list of values.
class NRangeStepper : public NIncrementer {
public:
    float Value() const { return currentValue; }
    int SelectedIndex() const { return selectedIndex; }
    void SetSelectedIndex(int value);
    const std::vector<float>& DataProvider() const { return dataProvider; }
    void SetDataProvider(std::vector<float> value);

protected:
    void OnStart() override;
    void IncrementButtonHandler(EventArgs& args) override;
    void DecrementButtonHandler(EventArgs& args) override;

private:
    std::vector<float> dataProvider;
    int selectedIndex = -1;

    REFLECTED(NRangeStepper);
};
