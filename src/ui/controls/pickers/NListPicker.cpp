/*
 * Runs a wheel of values that works in two ways. On touch devices the user drags the list, which
 * shows three rows with the selected one in the middle; elsewhere a button on each side steps
 * through the values. Both ways end in SetSelectedIndex, which limits the index, refreshes buttons
 * and highlight, and dispatches the event when the index has changed. selectedIndex counts values
 * while the list counts rows, which on touch devices begin with a dummy. Scrolling done by the
 * code itself runs under ignoresMovement, so that it is not read back as a choice of the user.
 */
#include "ui/controls/pickers/NListPicker.h"

#include "engine/resources/NResources.h"
#include "platform/base/Temporarily.h"
#include "platform/math/Random.h"
#include "settings/gui/GuiAudioSettings.h"
#include "settings/gui/SkinSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NeededPart.h"
#include "ui/controls/NLabel.h"
#include "ui/input/InputEventManager.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/layout/NVerticalLayout.h"
#include "ui/lists/NScrollableList.h"
#include "ui/scrolling/NDraggableContentHolder.h"

using Kavrin::Util::EngineLib::NResources;
static constexpr float OtherRowsAlpha = 0.45f;

DESCRIBE(NListPickerRenderer) { type.Base<NRenderer>().PrivateField("valueLabel", &NListPickerRenderer::valueLabel); }
DESCRIBE(NListPicker) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NListPicker, pickerList, increaseButton, decreaseButton);
}

// --- A row ---

void NListPickerRenderer::DataChanged() {
    // A dummy goes through FormatDummyData, which gives an empty text by default, so the rows
    // beyond both ends look blank.
    if (valueLabel)
        valueLabel->Label()->SetText(NListPicker::IsDummy(Data()) ? FormatDummyData() : FormatData());
    // Sets the alpha along with the text, so that the row is right even before its selection next
    // changes.
    IsSelected() ? Select() : Deselect();
}

void NListPickerRenderer::Select() {
    if (valueLabel)
        valueLabel->SetAlpha(1);
}

void NListPickerRenderer::Deselect() {
    if (valueLabel)
        valueLabel->SetAlpha(OtherRowsAlpha);
}

// --- The wheel ---

const Value& NListPicker::DummyData() {
    // Made on first use and never destroyed, so references to it hold until the process ends.
    static const auto& dummy = *new Value(Value::Of(DummyPickerData{}));
    return dummy;
}

bool NListPicker::ShouldShowButtons() const { return !InputEventManager::IsTouchInputDevice(); }

void NListPicker::CreateContent() {
    NGroup::CreateContent();
    SetName("Picker");
    SetLayout<NVerticalLayout>()->SetVerticalGap(0);
    const Ref<NGroup> self(this);
    increaseButton = GuiUtil::InstantiateNComponent<NGroup>(self, "Increase Value Button");
    pickerList = GuiUtil::InstantiateNComponent<NScrollableList>(self, "Picker List");
    decreaseButton = GuiUtil::InstantiateNComponent<NGroup>(self, "Decrease Value Button");
    for (const Ref<NGroup>& part : {increaseButton, Ref<NGroup>(pickerList), decreaseButton}) {
        const Ref<NRelativeSettings> settings = part->AddSettings<NRelativeSettings>();
        settings->Width.SetRelative(1);
        settings->Height.SetRelative(1);
    }
    pickerList->SetContentPaddingLeft(0);
    pickerList->SetContentPaddingRight(0);
    pickerList->SetContentPaddingTop(0);
    pickerList->SetContentPaddingBottom(0);
    // Fits the starting height set below: 75 divided by three rows is 25. UpdateRowHeight replaces
    // it when the height changes.
    pickerList->SetDesiredRendererSize({0, 25});
    pickerList->SetGap({0, 0});
    pickerList->SetSnapToRenderers(true);
    pickerList->SetRendererTemplate(NResources::Load<NRenderer>(SkinSettings::Instance().DefaultListPickerRendererPath));
    NBaseComponent::Resize(100, 75);
}

void NListPicker::OnStart() {
    NGroup::OnStart();
    NeededPart(pickerList, "pickerList", *this)->SetUseManualSelection(true);
    for (const Ref<NGroup>& button : {increaseButton, decreaseButton}) {
        if (!button)
            continue;
        // On touch devices the buttons leave the layout as well and do not just become invisible,
        // as the list has to show three rows there.
        button->SetVisibleEnabledAndIncludeInLayout(ShouldShowButtons());
        if (!ShouldShowButtons())
            continue;
        SafeSubscribe(button, MouseEvents::OnPress, Bind<&NListPicker::OnButtonPressed>(this));
        SafeSubscribe(button, MouseEvents::OnClick, Bind<&NListPicker::OnButtonClicked>(this));
    }
    // Movements caused by the code arrive here like those of the user, hence the ignoresMovement
    // flag.
    SafeSubscribe(pickerList->MainPanel(), NDraggableContentHolder::OnDraggableContentMoved,
                  Bind<&NListPicker::OnPickerListMoved>(this));
    ForceResize();
}

void NListPicker::SizeChanged() {
    NGroup::SizeChanged();
    UpdateRowHeight();
}

void NListPicker::HeightChanged() {
    NGroup::HeightChanged();
    UpdateRowHeight();
}

// Gives a row and each button a third of the height: 150 makes 50. A resize can come before the
// list exists or while there is no height, and then nothing is done.
void NListPicker::UpdateRowHeight() {
    const float height = Height() / NumOfItemsToShowOnMobile;
    if (!pickerList || height <= 0)
        return;
    for (const Ref<NGroup>& button : {increaseButton, decreaseButton})
        if (button)
            button->SetHeight(height);
    // With another row height the same scroll offset would show other rows, so the selected one is
    // brought back. The flag keeps this movement from choosing a value.
    const Temporarily silence(ignoresMovement, true);
    pickerList->SetDesiredRendererSize({0, height});
    if (pickerList->DataProvider())
        pickerList->FocusOnPosition(selectedIndex, false);
}

void NListPicker::UpdatePanelDepths(int depth) {
    // The holder and its content group can each have a panel of their own; a group without one is
    // skipped.
    const Ref<NDraggableContentHolder>& holder = pickerList->MainPanel();
    for (const Ref<NGroup>& group : {Ref<NGroup>(holder), holder->ContentGroup()})
        if (const Ref<PanelAddon> panel = group->GetPanelAddon())
            panel->SetDepth(depth);
}

void NListPicker::UpdateButtonlDepths(int depth) {
    for (const Ref<NGroup>& button : {increaseButton, decreaseButton})
        if (button && button->Background() && button->Background()->Widget())
            button->Background()->Widget()->SetDepth(depth);
}

// Keeps the plain values in dataProvider and gives the list a separate copy, which has a dummy at
// both ends on touch devices. The selection is derived from the kept scroll position and no
// SelectionChangedEvent is dispatched, so a caller that wants a certain value has to select it
// afterwards.
void NListPicker::SetDataProvider(ListItems value) {
    dataProvider = std::move(value);
    auto rows = MakePtr<ListItems>(dataProvider);
    if (!ShouldShowButtons()) {
        rows->insert(rows->begin(), DummyData());
        rows->push_back(DummyData());
    }
    // Lets the next change made by code scroll the wheel, even if the user dragged it last.
    shouldFocusOnSelectedIndex = true;
    {
        const Temporarily silence(ignoresMovement, true);
        pickerList->SetDataProviderAndKeepPosition(std::move(rows), true);
    }
    const int last = std::max(int(dataProvider.size()) - 1, 0);
    // The number of the first visible row is also the index of the selected value. On touch
    // devices, first row 2 means that rows 2 to 4 show; the middle one is row 3, which holds value
    // 2 because of the leading dummy. Without values the index is 0.
    selectedIndex = std::clamp(pickerList->FirstVisibleRendererIndex(), 0, last);
    pickerList->SetSelectedIndex(selectedIndex + IndexOfTheSelectedElementRelativeToFirstVisibleElement());
}

// An index outside the rows is ignored. On touch devices the dummies count as rows, so an index
// that only they cover is limited instead: with three values, 4 becomes 2.
void NListPicker::SetSelectedIndex(int value) {
    if (value < 0 || value >= pickerList->Count())
        return;
    const int old = selectedIndex;
    selectedIndex = std::clamp(value, 0, std::max(int(dataProvider.size()) - 1, 0));
    OnSelectedIndexSet(old, selectedIndex);
}

Value NListPicker::SelectedItem() {
    if (dataProvider.empty())
        return {};
    // The index is limited again before it is used, which is why this method is not const.
    selectedIndex = std::clamp(selectedIndex, 0, int(dataProvider.size()) - 1);
    return dataProvider[std::size_t(selectedIndex)];
}

void NListPicker::SetSelectedItem(const Value& value) {
    shouldFocusOnSelectedIndex = true;
    // AreEqual is virtual, so a derived picker decides which values count as the same. Without a
    // match the first value is selected.
    const auto found = std::find_if(dataProvider.begin(), dataProvider.end(),
                                    [&](const Value& item) { return AreEqual(item, value); });
    SetSelectedIndex(found == dataProvider.end() ? 0 : int(found - dataProvider.begin()));
}

// Buttons and highlight are refreshed even for an unchanged index, since the values around it may
// be new. Scrolling, sound and event follow only a real change.
void NListPicker::OnSelectedIndexSet(int oldIndex, int newIndex) {
    if (increaseButton)
        increaseButton->SetEnabled(ShouldShowButtons() && newIndex < int(dataProvider.size()) - 1);
    if (decreaseButton)
        decreaseButton->SetEnabled(ShouldShowButtons() && newIndex > 0);
    pickerList->SetSelectedIndex(newIndex + IndexOfTheSelectedElementRelativeToFirstVisibleElement());
    if (oldIndex == newIndex)
        return;
    // After a drag on a touch device the wheel already stands where the user moved it, and
    // scrolling it here would interfere with the finger.
    if (ShouldShowButtons() || shouldFocusOnSelectedIndex) {
        const Temporarily silence(ignoresMovement, true);
        pickerList->FocusOnPosition(newIndex, false, 0.1f);
    }
    PlaySound();
    SelectionChangedEventArgs args(Ref<IEventDispatcher>(this), oldIndex, newIndex);
    Dispatch(SelectionChangedEvent, args);
}

void NListPicker::OnPickerListMoved() {
    if (ignoresMovement || dataProvider.empty())
        return;
    shouldFocusOnSelectedIndex = false;
    // The snap point closest to the clipping start belongs to the top row, whose number equals the
    // index of the selected value with or without dummies.
    SetSelectedIndex(pickerList->MainPanel()->FindClosestVerticalSnapPointIndex(pickerList->PositionOfClippingStart()));
}

void NListPicker::OnButtonPressed(EventArgs& args) {
    const auto* press = dynamic_cast<const Kavrin::Events::PressArgs*>(&args);
    if (press && press->IsDown)
        GuiAudioSettings::Instance().PlaySound(GuiAudioSettings::Instance().ValueChangedPressSound);
}

void NListPicker::OnButtonClicked(EventArgs& args) {
    // The increase button moves towards the end of the list. The result may be out of range, which
    // SetSelectedIndex handles.
    SetSelectedIndex(selectedIndex + (args.CurrentTarget() == Ref<IEventDispatcher>(increaseButton) ? 1 : -1));
}

void NListPicker::PlaySound() {
    const std::vector<std::string>& sounds = GuiAudioSettings::Instance().TimeChangeSounds;
    const int count = int(sounds.size());
    if (count == 0)
        return;
    const int step = count > 2 ? Random::Shared().Range(1, count - 1) : 1; // never the same one twice
    // A step of 1 to count - 1 cannot end on the same index: with four sounds, index 3 and step 2
    // give 5 % 4 = 1. A single sound gives index 0 each time.
    lastSoundIndex = (lastSoundIndex + step) % count;
    GuiAudioSettings::Instance().PlaySound(sounds[std::size_t(lastSoundIndex)]);
}
