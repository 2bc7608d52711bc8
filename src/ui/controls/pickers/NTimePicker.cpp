/*
 * Turns offered timestamps into two wheels, the hours and the minutes of the chosen hour, and
 * reports whether the chosen combination was offered. SetAvailableTimeslots fills in the minutes
 * between the first and the last slot, groups them by local hour and selects the first. The hour
 * wheel holds timestamps at which hours begin and the minute wheel plain numbers, so their sum is
 * the chosen time. A new hour replaces the list of minutes. Times between the offered ones can be
 * chosen, too; ValidationEvent then carries false.
 */
#include "ui/controls/pickers/NTimePicker.h"

#include "platform/base/Format.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NeededPart.h"
#include "ui/layout/NHorizontalLayout.h"
#include "ui/layout/NLayoutSettings.h"

#include <numeric>

using Kavrin::Util::BaseLib::TimeUtils;

DESCRIBE(NTimePickerRenderer) { type.Base<NListPickerRenderer>(); }
DESCRIBE(NHourPicker) { type.Base<NListPicker>(); }
DESCRIBE(NTimePicker) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NTimePicker, hoursPicker, minutesPicker);
}

namespace {

constexpr std::int64_t Minute = TimeUtils::MilisecondsInMinute;

int LocalMinute(std::int64_t timestamp) { return TimeUtils::EpochToLocal(timestamp).Minute(); }

// Where half an hour parts a time zone from the others, its hours begin with it.
std::int64_t FloorToLocalHour(std::int64_t timestamp) {
    // Drops seconds first, then the minutes of local time. At 5:30 ahead of UTC, 10:10 UTC is
    // 15:40 local, so 40 minutes are taken off and 09:30 UTC, which is 15:00 local, remains.
    const std::int64_t minute = timestamp - timestamp % Minute;
    return minute - LocalMinute(minute) * Minute;
}

std::string TwoDigits(int number) { return Format("{0:D2}", number); }

} // namespace

std::string NTimePickerData::ToString() const {
    if (ShowNoAvailableTimeslots)
        return "-";
    return TwoDigits(TimestampFieldToDisplay == TimestampFieldToDisplayType::Hour ? DateTime().Hour() : DateTime().Minute());
}

std::string NTimePickerRenderer::FormatData() const {
    if (Data().IsNone())
        return {};
    // Minutes are plain numbers, but with nothing offered their wheel holds an NTimePickerData as
    // a placeholder, so the type has to be checked.
    if (&Data().GetType() == &TypeOf<NTimePickerData>())
        return Data().As<NTimePickerData>().ToString();
    return &Data().GetType() == &TypeOf<int>() ? TwoDigits(Data().As<int>()) : Data().ToString();
}

bool NHourPicker::AreEqual(const Value& left, const Value& right) const {
    // A time within an hour finds the row of that hour: 10:47 matches 10:00. Both values must hold
    // NTimePickerData.
    return FloorToLocalHour(left.As<NTimePickerData>().Timestamp) == FloorToLocalHour(right.As<NTimePickerData>().Timestamp);
}

void NTimePicker::CreateContent() {
    NGroup::CreateContent();
    SetLayout<NHorizontalLayout>();
    const auto add = [this](Ref<NListPicker> picker, const char* name) {
        picker->SetName(name);
        const Ref<NRelativeSettings> settings = picker->AddSettings<NRelativeSettings>();
        settings->Width.SetRelative(1);
        settings->Height.SetRelative(1);
        return picker;
    };
    hoursPicker = add(GuiUtil::InstantiateNComponent<NHourPicker>(Ref<NGroup>(this), "Hours Picker"), "Hours Picker");
    minutesPicker = add(GuiUtil::InstantiateNComponent<NListPicker>(Ref<NGroup>(this), "Minutes Picker"), "Minutes Picker");
    NBaseComponent::Resize(200, 300);
}

void NTimePicker::OnStart() {
    NGroup::OnStart();
    NeededPart(hoursPicker, "hoursPicker", *this);
    NeededPart(minutesPicker, "minutesPicker", *this);
    SafeSubscribe(hoursPicker, NListPicker::SelectionChangedEvent, Bind<&NTimePicker::OnHourChanged>(this));
    SafeSubscribe(minutesPicker, NListPicker::SelectionChangedEvent,
                  Bind<&NTimePicker::OnMinuteChanged>(this));
}

void NTimePicker::UpdatePanelDepths(int depth) {
    hoursPicker->UpdatePanelDepths(depth);
    minutesPicker->UpdatePanelDepths(depth);
}

void NTimePicker::UpdateButtonDepths(int depth) {
    hoursPicker->UpdateButtonlDepths(depth);
    minutesPicker->UpdateButtonlDepths(depth);
}

// --- What is offered ---

std::vector<std::int64_t> NTimePicker::GenerateTimeslots(const std::vector<std::int64_t>& timeslots) {
    // The result must not be empty, because its front and back are read later. The present time
    // stands in when nothing is offered, and the wheels show it as a dash.
    if (timeslots.empty())
        return {TimeUtils::ToEpochTimestamp(DateTime::UtcNow())};
    std::vector<std::int64_t> all;
    // Relies on ascending slots. From 10:50 to 12:05 it makes 76 entries, both ends included.
    for (std::int64_t time = timeslots.front(); time <= timeslots.back(); time += Minute)
        all.push_back(time);
    return all;
}

// Needs at least one entry, in ascending order. The first and the last hour get only the minutes
// that occur, those between get all sixty: for 10:50 to 12:05, hour 10 has 50 to 59, hour 11 has 0
// to 59 and hour 12 has 0 to 5.
void NTimePicker::PopulateInternalDataStructures(const std::vector<std::int64_t>& timeslots) {
    static const std::vector<int> WholeHour = [] {
        std::vector<int> minutes(60);
        std::iota(minutes.begin(), minutes.end(), 0);
        return minutes;
    }();
    hours.clear();
    hoursDictionary.clear();
    const std::int64_t first = FloorToLocalHour(timeslots.front());
    const std::int64_t last = FloorToLocalHour(timeslots.back());
    for (const std::int64_t time : timeslots) {
        const std::int64_t hour = FloorToLocalHour(time);
        const bool isPartial = hour == first || hour == last;
        // An existing entry stays as it is, so an hour is listed once and its minutes add up over
        // the loop.
        const auto [entry, isNew] = hoursDictionary.try_emplace(hour);
        if (isNew) {
            hours.push_back(hour);
            if (!isPartial)
                entry->second = WholeHour;
        }
        if (isPartial)
            entry->second.push_back(LocalMinute(time));
    }
}

void NTimePicker::SetAvailableTimeslots(std::vector<std::int64_t> value) {
    availableTimeslots = std::move(value);
    // Set for an empty list, too: then nothing is available, whereas before the first call
    // IsAvailable accepts everything.
    hasTimeslots = true;
    const std::vector<std::int64_t> all = GenerateTimeslots(availableTimeslots);
    PopulateInternalDataStructures(all);
    std::vector<NTimePickerData> hourItems;
    for (const std::int64_t hour : hours)
        hourItems.push_back({hour, NTimePickerData::TimestampFieldToDisplayType::Hour, availableTimeslots.empty()});
    hoursPicker->SetDataProvider(hourItems);
    // The minutes are filled here because OnHourChanged does not run when the hour wheel keeps its
    // index.
    if (availableTimeslots.empty())
        minutesPicker->SetDataProvider(
            std::vector<NTimePickerData>{{0, NTimePickerData::TimestampFieldToDisplayType::Minute, true}});
    else
        minutesPicker->SetDataProvider(hoursDictionary[hours.front()]);
    // The wheels keep their scroll position when they get new lists, so the first slot has to be
    // selected explicitly.
    SetSelectedTimeslot(all.front());
}

bool NTimePicker::IsAvailable(std::int64_t timeslot) const {
    return !hasTimeslots || std::find(availableTimeslots.begin(), availableTimeslots.end(), timeslot) != availableTimeslots.end();
}

// --- What is chosen ---

std::int64_t NTimePicker::SelectedHour() const {
    const Value item = hoursPicker->SelectedItem();
    // The item is the beginning of an hour, so minutes can be added to it directly. 0 means that
    // there is no item.
    return item.IsNone() ? 0 : item.As<NTimePickerData>().Timestamp;
}

// The value may lie anywhere within the hour, as NHourPicker compares whole hours. An hour that is
// not listed selects the first one.
void NTimePicker::SetSelectedHour(std::int64_t value) { hoursPicker->SetSelectedItem(Value::Of(NTimePickerData{value})); }

int NTimePicker::SelectedMinute() const {
    const Value item = minutesPicker->SelectedItem();
    // The placeholder is not an int and counts as minute 0.
    return !item.IsNone() && &item.GetType() == &TypeOf<int>() ? item.As<int>() : 0;
}

void NTimePicker::SetSelectedMinute(int value) { minutesPicker->SetSelectedItem(Value::Of(value)); }

std::int64_t NTimePicker::SelectedTimeslot() const { return SelectedHour() + SelectedMinute() * Minute; }

void NTimePicker::SetSelectedTimeslot(std::int64_t value) {
    // The hour comes first: its change replaces the minutes through OnHourChanged, and the minute
    // must be looked up in the new list.
    SetSelectedHour(value);
    SetSelectedMinute(LocalMinute(value));
}

void NTimePicker::OnHourChanged(EventArgs&) {
    // Read before the new list is set, which derives another selection from the scroll position.
    const int minute = SelectedMinute();
    const std::vector<int>& minutes = hoursDictionary[SelectedHour()];
    if (!minutes.empty() && !availableTimeslots.empty()) {
        minutesPicker->SetDataProvider(minutes);
        // Keeps the minute as far as the new hour has it: coming from 11:20 to an hour with
        // minutes 0 to 5 selects 5.
        SetSelectedMinute(std::clamp(minute, minutes.front(), minutes.back()));
    }
    // Needed here as well, because the minute wheel dispatches nothing when its index stays the
    // same although the hour is new.
    ValidateSelection();
}

void NTimePicker::OnMinuteChanged() { ValidateSelection(); }

void NTimePicker::ValidateSelection() {
    // Before any slots are set IsAvailable accepts everything; the second condition makes the
    // event carry false then.
    ValidateEventArgs args(Ref<IEventDispatcher>(this), IsAvailable(SelectedTimeslot()) && !availableTimeslots.empty());
    Dispatch(ValidationEvent, args);
}
