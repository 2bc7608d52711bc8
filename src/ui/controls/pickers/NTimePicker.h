#pragma once

#include "core/time/TimeUtils.h"
#include "ui/controls/pickers/NListPicker.h"

#include <map>

// An hour, or a minute, of the player's own time.
struct NTimePickerData {
    enum class TimestampFieldToDisplayType { Hour = 0, Minute = 1 };

    std::int64_t Timestamp = 0; // milliseconds since 1970
    TimestampFieldToDisplayType TimestampFieldToDisplay = TimestampFieldToDisplayType::Hour;
    bool ShowNoAvailableTimeslots = false;

    ::DateTime DateTime() const { return Kavrin::Util::BaseLib::TimeUtils::EpochToLocal(Timestamp); }
    std::string ToString() const;

    REFLECT_NESTED_ENUM(TimestampFieldToDisplayType, Hour, Minute);
    REFLECT(NTimePickerData, Timestamp, TimestampFieldToDisplay, ShowNoAvailableTimeslots);
};

class NTimePickerRenderer final : public NListPickerRenderer {
protected:
    std::string FormatData() const override;

    REFLECTED(NTimePickerRenderer);
};

// The hours of a time picker: equal when they are the same hour.
class NHourPicker final : public NListPicker {
protected:
    bool AreEqual(const Value& left, const Value& right) const override;

    REFLECTED(NHourPicker);
};

// Two wheels, hours and minutes, for times between the first and the last that are offered. It tells whether the chosen one
// is among them.
class NTimePicker : public NGroup {
public:
    struct ValidateEventArgs : EventArgs {
        ValidateEventArgs(Ref<IEventDispatcher> target, bool isValid) : EventArgs(std::move(target)), IsValid(isValid) {}

        bool IsValid;
    };
    inline static const EventType ValidationEvent =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("TimePickerValidationEvent");

    // All in milliseconds since 1970, ascending.
    const std::vector<std::int64_t>& AvailableTimeslots() const { return availableTimeslots; }
    void SetAvailableTimeslots(std::vector<std::int64_t> value);
    std::int64_t SelectedHour() const;
    void SetSelectedHour(std::int64_t value);
    int SelectedMinute() const;
    void SetSelectedMinute(int value);
    std::int64_t SelectedTimeslot() const;
    void SetSelectedTimeslot(std::int64_t value);
    bool IsAvailable(std::int64_t timeslot) const;

    void UpdatePanelDepths(int depth);
    void UpdateButtonDepths(int depth);

protected:
    void CreateContent() override;
    void OnStart() override;

private:
    static std::vector<std::int64_t> GenerateTimeslots(const std::vector<std::int64_t>& timeslots);
    void PopulateInternalDataStructures(const std::vector<std::int64_t>& timeslots);
    void OnHourChanged(EventArgs& args);
    void OnMinuteChanged();
    void ValidateSelection();

    std::vector<std::int64_t> hours;
    std::map<std::int64_t, std::vector<int>> hoursDictionary;
    std::vector<std::int64_t> availableTimeslots;
    bool hasTimeslots = false;
    Ref<NListPicker> hoursPicker;
    Ref<NListPicker> minutesPicker;

    REFLECTED(NTimePicker);
};
