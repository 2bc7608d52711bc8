/*
 * Shows a choice as a header that opens a list, in two forms. NDropDownMenu keeps the data and the
 * selected index and opens an NPopupForDropDown, which copies the header, sets up its list from
 * the menu's settings and hands the chosen index back. The popup clears the menu's dropped state
 * when it is destroyed, so header and popup agree whichever way it closes. NDropDownList is itself
 * the list in the page and only shows or hides itself below its header. In both, SetDroppedDown is
 * the gate for state changes and acts only when the value differs.
 */
#include "ui/controls/pickers/NDropDownMenu.h"

#include "core/easing/EasingFunctions.h"
#include "engine/resources/NResources.h"
#include "settings/gui/GuiAudioSettings.h"
#include "settings/gui/SkinSettings.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NeededPart.h"
#include "ui/controls/NLabel.h"
#include "ui/controls/bars/NScrollBar.h"
#include "ui/input/CameraEventManager.h"
#include "ui/input/InputEventManager.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NFillAllLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/popups/PopupManager.h"
#include "ui/scrolling/NDraggableContentHolder.h"

using Kavrin::Util::EngineLib::NResources;
using Kavrin::Events::FocusChangedArgs;
using Kavrin::Events::PressArgs;
using Kavrin::Util::Easing::EasingFunctions;

static const NLogger MenuLogger("NDropDownMenu");
static const NLogger ListLogger("NDropDownList");
// Width kept free at the right of the list when it has to scroll.
static constexpr float ScrollBarRoom = 5;

DESCRIBE(NDropDownButtonRenderer) {
    type.Base<NRenderer>()
        PRIVATE_FIELDS(NDropDownButtonRenderer, activeSprite, inactiveSprite);
}
DESCRIBE(NPopupForDropDown) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NPopupForDropDown, scrollableList, scrollBar, dropDownButtonCover);
}
DESCRIBE(NDropDownMenu) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NDropDownMenu, initialWidth, initialHeight, expandButtonRenderer, listHeader, list,
                       currentSelectionIndex, zPositionOfPopupForDropDown, listRendererTemplate,
                       desiredListRendererSize, listRendererGap, numberOfRenderersVisibleOnWeb);
}
DESCRIBE(NDropDownList) {
    type.Base<NList>().PrivateField("expandButtonRenderer", &NDropDownList::expandButtonRenderer);
}

// Takes a pointer to a member, so callers name the sound and its value is read from the settings
// at the moment of playing.
static void PlaySound(std::string GuiAudioSettings::*sound) {
    GuiAudioSettings& settings = GuiAudioSettings::Instance();
    settings.PlaySound(settings.*sound);
}

// --- A value ---

void NDropDownButtonRenderer::SetActive(bool isActive) {
    if (!activeSprite || !inactiveSprite)
        return;
    activeSprite->SetVisibleAndEnabled(isActive);
    inactiveSprite->SetVisibleAndEnabled(!isActive);
}

void NDropDownButtonRenderer::DataChanged() {
    // Only data that is exactly a std::string is shown; other types and no data leave the label
    // empty.
    const bool isText = !Data().IsNone() && &Data().GetType() == &TypeOf<std::string>();
    SetStringData(isText ? Data().As<std::string>() : std::string());
    // Inside a list the sprite follows the selection. A header has no list, and its menu or popup
    // calls SetActive for it.
    if (List())
        SetActive(IsSelected());
}

void NDropDownButtonRenderer::SetStringData(const std::string& value) {
    if (!MainLabel())
        return;
    // A localized label takes the string as a key to look up, the other kind as the text itself.
    if (MainLabel()->IsLocalized())
        MainLabel()->SetKeyTemplate(value);
    else
        MainLabel()->Label()->SetText(value);
}

// --- The open list ---

Ref<NPopupForDropDown> NPopupForDropDown::ShowPopup(const Ref<NDropDownMenu>& menu) {
    const Ref<NPopupForDropDown> popup =
        GuiUtil::InstantiateNComponent(Ref<NGroup>(PopupManager::Instance().PopupHolder()),
                                       NResources::Load<NComponent>(SkinSettings::Instance().PopupForDropDownPath))
            .As<NPopupForDropDown>();
    if (!popup)
        throw Exception("Could not instantiate NPopupForDropDown");
    PopupManager::Instance().OpenPopup(popup);
    // Open reads sizes, data and templates from the menu, so this has to be set before it.
    popup->dropDownMenu = menu;
    try {
        popup->Open();
    } catch (...) {
        // A popup that is only half set up must not stay on top of the page, so it is closed
        // before the error goes on to the menu.
        PopupManager::Instance().CloseTopPopup();
        throw;
    }
    return popup;
}

void NPopupForDropDown::Open() {
    // The header's place is converted into this popup's coordinates next, so the popup needs its
    // final size first.
    ForceResize();
    const Rect header = DropdownMenuScreenPosition();
    NeededPart(scrollableList, "scrollableList", *this);
    NeededPart(dropDownButtonCover, "dropDownButtonCover", *this);
    // Out of the layout, or the next layout pass could undo the place and size given here.
    dropDownButtonCover->SetIncludeInLayout(false);
    dropDownButtonCover->MoveTo(header.x, header.y);
    dropDownButtonCover->NBaseComponent::Resize(header.width, header.height);
    ShowHeader(header);
    // IgnoreZValue means that the menu asks for no depth of its own, and the popup keeps the one
    // it has.
    if (!Approximately(dropDownMenu->ZPositionOfPopupForDropDown(), NDropDownMenu::IgnoreZValue))
        SetZ(dropDownMenu->ZPositionOfPopupForDropDown());

    scrollableList->SetIncludeInLayout(false);
    const float width = ListWidth();
    // Centred on the header, then pushed back inside the popup: a header at 10 with a width of 100
    // and a list of 160 give -20, which becomes 0. The inner max keeps the upper limit from
    // falling below the lower one when the list is wider than the popup.
    scrollableList->MoveTo(std::clamp(header.x + (header.width - width) / 2, 0.0f, std::max(Width() - width, 0.0f)), header.y);
    // Height starts at 0; ExpandList makes it grow.
    scrollableList->NBaseComponent::Resize(width, 0);
    scrollableList->SetRendererTemplate(dropDownMenu->ListRendererTemplate());
    scrollableList->SetDesiredRendererSize({ElementWidth(), ElementHeight()});
    scrollableList->SetGap(dropDownMenu->ListRendererGap());
    SetupListDataProvider();
    // The index refers to the data, so the provider has to be set before it.
    scrollableList->SetSelectedIndex(CurrentlySelectedInList());

    // Bound to the click and not to a change of selection, so that choosing the current item again
    // closes the popup too.
    SafeSubscribe(scrollableList, NBaseList::ItemRendererClicked, Bind<&NPopupForDropDown::Choose>(this));
    SafeSubscribe(scrollableList, NBaseList::ItemRendererPressed,
                  Bind(this, [] { PlaySound(&GuiAudioSettings::TabPressSound); }));
    // The cover lies where the header is, so a second click on the header closes the list.
    SafeSubscribe(dropDownButtonCover, MouseEvents::OnClick, Bind<&NPopupForDropDown::Dismiss>(this));
    ExpandList();
}

// The menu lies under the dark with the page: a copy of its header stays bright, beneath the cover.
void NPopupForDropDown::ShowHeader(const Rect& place) {
    const Ref<NComponent> copy = GuiUtil::InstantiateNComponent(Ref<NGroup>(this), dropDownMenu->ListHeader());
    if (!copy)
        return;
    copy->SetIncludeInLayout(false);
    // Clicks are meant for the cover, which dismisses the popup.
    copy->SetClickable(false);
    copy->MoveTo(place.x, place.y);
    copy->NBaseComponent::Resize(place.width, place.height);
    if (const Ref<NDropDownButtonRenderer> renderer = copy.As<NDropDownButtonRenderer>()) {
        renderer->SetData(dropDownMenu->CurrentlySelectedData());
        renderer->SetActive(true);
    }
}

// Whatever closes it: the back key, a tap beside it, another scene.
void NPopupForDropDown::HandleDestroy() {
    NGroup::HandleDestroy();
    // The field is emptied before the menu is called, so nothing started by that call finds the
    // menu here again. If the menu is already closed, SetDroppedDown does nothing.
    if (const Ref<NDropDownMenu> menu = std::exchange(dropDownMenu, nullptr))
        menu->SetDroppedDown(false);
}

// The popup lies in another layout than its menu, which may be scaled differently.
Rect NPopupForDropDown::DropdownMenuScreenPosition() const {
    // Without a header of its own, the whole menu serves as one.
    const Ref<NComponent> header = dropDownMenu->ListHeader() ? dropDownMenu->ListHeader() : Ref<NComponent>(dropDownMenu);
    const Vector3 start = GetTransform().InverseTransformPoint(header->PivotPosition(0, 0));
    const Vector3 end = GetTransform().InverseTransformPoint(header->PivotPosition(1, 1));
    // Local y grows upwards and the result grows downwards, hence the changed signs: corners at
    // (20, -40) and (120, -70) give x 20, y 40, width 100 and height 30.
    return {start.x, -start.y, end.x - start.x, start.y - end.y};
}

float NPopupForDropDown::ElementHeight() const {
    return std::max(dropDownMenu->DesiredListRendererSize().y, MinItemHeight.ActualValue());
}
float NPopupForDropDown::ElementWidth() const {
    return std::max(dropDownMenu->DesiredListRendererSize().x, MinItemWidth.ActualValue());
}
float NPopupForDropDown::ListWidth() const { return std::max(DropdownMenuScreenPosition().width, ElementWidth()); }

float NPopupForDropDown::ListHeight() const {
    const int count = dropDownMenu->DataProvider() ? int(dropDownMenu->DataProvider()->size()) : 0;
    // Without this, an empty list would count minus one gap.
    if (count == 0)
        return 0;
    // There is one gap fewer than there are items: 4 items of 30 with gaps of 2 take 126, plus the
    // padding.
    return float(count) * ElementHeight() + float(count - 1) * scrollableList->Gap().y +
           scrollableList->ContentPaddingTop() + scrollableList->ContentPaddingBottom();
}

int NPopupForDropDown::CurrentlySelectedDataIndex() const { return dropDownMenu->CurrentlySelectedDataIndex(); }
void NPopupForDropDown::SetCurrentlySelectedDataIndex(int value) { dropDownMenu->SetCurrentlySelectedDataIndex(value); }
void NPopupForDropDown::SetupListDataProvider() { scrollableList->SetDataProvider(dropDownMenu->DataProvider()); }

// A width of 0 also hides the scroll bar, so one call switches both.
void NPopupForDropDown::SetRoomForScrollBar(float width) {
    if (scrollBar)
        scrollBar->SetVisible(width > 0);
    if (const Ref<NLayoutSettings> settings = scrollableList->MainPanel()->LayoutSettings())
        settings->RightOffset.SetAbsolute(width);
}

void NPopupForDropDown::ExpandList() {
    PlaySound(&GuiAudioSettings::DropDownListDownReleaseSound);
    scrollableList->SetAlpha(PopupMaxAlpha);
    dropDownButtonCover->SetAlpha(PopupMinAlpha);
    const Rect header = DropdownMenuScreenPosition();
    float height = ListHeight();
    float start = header.y;
    float end = header.y - height;
    // Below the header if there is room: in a popup of 600, a header at 100 with a height of 30
    // and a list of 200 reach 330, so the list opens at 130 and stays there.
    if (Height() > header.y + header.height + height) {
        start = end = header.y + header.height;
        SetRoomForScrollBar(0);
    } else if (end > 0) {
        // Otherwise above it: with the header at 500, the same list ends up at 300.
        SetRoomForScrollBar(0);
    } else {
        // Neither side is enough, so the list is centred over the header and may scroll. A list of
        // 400 in 600 goes to 100; one of 900 is cut to 600 and starts at 0.
        height = std::min(height, Height());
        end = (Height() - height) / 2;
        SetRoomForScrollBar(ScrollBarRoom);
    }
    const Ref<NScrollableList> list = scrollableList;
    const auto move = [list](float value) { list->SetY(value); };
    const auto grow = [list](float value) { list->SetHeight(value); };
    // Place and height run linearly over the same time. When the list opens upwards, its lower
    // edge therefore stays on the header while the upper edge rises.
    AddAnimation(Bind(this, move), EasingFunctions::Linear, start, end, OpenAnimationDuration, OpenAnimationDuration);
    AddAnimation(Bind(this, grow), EasingFunctions::Linear, 0.0f, height, OpenAnimationDuration, OpenAnimationDuration, 0.0f,
                 AnimationType::Once, Bind(this, [this] {
                     // Scrolling to the selected item waits until the list has its full height; a
                     // negative index means that there is nothing to scroll to.
                     if (scrollableList->SelectedIndex() >= 0)
                         scrollableList->FocusOnPosition(scrollableList->SelectedIndex(), true, 0.3f);
                 }));
    Parent()->ForceResize();
}

void NPopupForDropDown::Choose() {
    PlaySound(&GuiAudioSettings::CustomizationOptionReleaseSound);
    // First: who hears of the choice may open a popup, which would be closed with this one.
    PopupManager::Instance().ClosePopupAndAllAbove(Ref<NComponent>(this));
    SetCurrentlySelectedInList(scrollableList->SelectedIndex());
}

void NPopupForDropDown::Dismiss() { PopupManager::Instance().ClosePopupAndAllAbove(Ref<NComponent>(this)); }

// --- The menu ---

void NDropDownMenu::CreateContent() {
    NGroup::CreateContent();
    SetLayout<NFillAllLayout>();
    NBaseComponent::Resize(float(initialWidth), float(initialHeight));
    expandButtonRenderer =
        GuiUtil::InstantiateNComponent(Ref<NGroup>(this), NResources::Load<NComponent>(SkinSettings::Instance().DefaultDropDownMenuRendererPath))
            .As<NRenderer>();
    if (!expandButtonRenderer)
        throw Exception("Could not instantiate expand button renderer.");
    expandButtonRenderer->SetName(Name());
    expandButtonRenderer->AddSettings<NFillAllLayoutSettings>();
    // The new renderer is both the part that shows the value and the part that is clicked.
    listHeader = expandButtonRenderer;
    ForceResize();
}

void NDropDownMenu::OnAwake() {
    NGroup::OnAwake();
    // A list placed in the menu serves only as a pattern: its renderer size, gap and template are
    // taken over, then it is destroyed. This has to happen before OnStart, which loads a default
    // template if none was found.
    if (!list)
        return;
    desiredListRendererSize.SetValue(list->DesiredRendererSize());
    listRendererGap.SetValue(list->Gap());
    listRendererTemplate = list->RendererTemplate();
    Destroy(&list->GetSceneObject());
    list = nullptr;
}

void NDropDownMenu::OnStart() {
    NGroup::OnStart();
    if (!expandButtonRenderer) {
        MenuLogger.FatalError("Couldn't find DropDown renderer.", this);
        return;
    }
    if (!listHeader)
        listHeader = expandButtonRenderer;
    if (!listRendererTemplate)
        listRendererTemplate = NResources::Load<NRenderer>(SkinSettings::Instance().DefaultDropDownMenuRendererPath);
    const Ref<IEventDispatcher> self(this);
    SafeSubscribe(self, MouseEvents::OnFocusChange, Bind<&NDropDownMenu::OnFocusChange>(this));
    SafeSubscribe(self, NBaseList::ItemRendererPressed, Bind(this, [] { PlaySound(&GuiAudioSettings::TabPressSound); }));
    SafeSubscribe(self, NBaseList::ItemRendererClicked, Bind(this, [this] { SetDroppedDown(false); }));
    SafeSubscribe(listHeader, MouseEvents::OnClick, Bind<&NDropDownMenu::OnHeaderClick>(this));
    SafeSubscribe(listHeader, MouseEvents::OnPress, Bind(this, [](EventArgs& args) {
                      if (dynamic_cast<PressArgs&>(args).IsDown)
                          PlaySound(&GuiAudioSettings::DropDownListDownPressSound);
                  }));
    // Brings a stored index into range and gives the header its first data.
    ValidateSelectionIndex();
}

void NDropDownMenu::OnHeaderClick(EventArgs&) {
    if (GlobalIsEnabled())
        SetDroppedDown(!droppedDown);
}

void NDropDownMenu::OnFocusChange(EventArgs& args) {
    const Ref<CameraEventManager> manager = GetCameraEventManager();
    const Ref<NComponent> focused = manager ? manager->FocusedObject() : nullptr;
    // Its own list may have it: that closes the menu when it goes.
    if (!dynamic_cast<FocusChangedArgs&>(args).InFocus && focused && !focused->IsChildOf(Ref<NComponent>(this)) &&
        !PopupManager::Instance().PopupsAreActive())
        SetDroppedDown(false);
}

void NDropDownMenu::SetDroppedDown(bool value) {
    // The new value is stored before anyone is told, so a nested call with the same value, such as
    // the one from a popup being destroyed, ends here.
    if (std::exchange(droppedDown, value) != value)
        OnDroppedDownChanged(value);
}

void NDropDownMenu::OnDroppedDownChanged(bool isDroppedDown) {
    if (!InputEventManager::IsTouchInputDevice())
        PlaySound(isDroppedDown ? &GuiAudioSettings::DropDownListDownReleaseSound
                                : &GuiAudioSettings::CustomizationOptionReleaseSound);
    if (const Ref<NDropDownButtonRenderer> header = expandButtonRenderer.As<NDropDownButtonRenderer>())
        header->SetActive(isDroppedDown);
    // Opens the popup before DropDownChanged is dispatched. If opening throws, that event is not
    // sent.
    SetActive(isDroppedDown);
    EventArgs args{Ref<IEventDispatcher>(this)};
    Dispatch(DropDownChanged, args);
}

void NDropDownMenu::SetActive(bool state) {
    // Closing needs no work here, because the popup reports to the menu when it goes.
    if (!state)
        return;
    ValidateSelectionIndex();
    try {
        NPopupForDropDown::ShowPopup(this);
    } catch (...) {
        // Written directly and not through SetDroppedDown, which would announce the closing of a
        // list that never opened.
        droppedDown = false; // the next tap tries again
        throw;
    }
}

// The event is sent even if the index stays the same, and it carries the corrected index: with 5
// items, 9 is reported as 4.
void NDropDownMenu::SetCurrentlySelectedDataIndex(int value) {
    const int old = currentSelectionIndex;
    currentSelectionIndex = value;
    ValidateSelectionIndex();
    SelectionChangedEventArgs args(Ref<IEventDispatcher>(this), old, currentSelectionIndex);
    Dispatch(SelectionChanged, args);
}

Value NDropDownMenu::CurrentlySelectedData() const { return expandButtonRenderer ? expandButtonRenderer->Data() : Value(); }

void NDropDownMenu::ValidateSelectionIndex() {
    // Without data the index is left as it is, so a selection set before the data arrives is kept
    // and checked later.
    if (!dataProvider || dataProvider->empty() || !expandButtonRenderer)
        return;
    currentSelectionIndex = std::clamp(currentSelectionIndex, 0, int(dataProvider->size()) - 1);
    expandButtonRenderer->SetData((*dataProvider)[std::size_t(currentSelectionIndex)]);
}

void NDropDownMenu::SetDesiredListRendererSize(const Vector2& value) {
    if (!desiredListRendererSize.Approximately(value))
        desiredListRendererSize.SetValue(value);
}

void NDropDownMenu::SetListRendererGap(const Vector2& value) {
    if (!listRendererGap.Approximately(value))
        listRendererGap.SetValue(value);
}

// --- With its list in the page ---

void NDropDownList::OnStart() {
    NList::OnStart();
    if (!expandButtonRenderer) {
        ListLogger.FatalError("Couldn't find DropDown renderer.", this);
        return;
    }
    SafeSubscribe(expandButtonRenderer, MouseEvents::OnFocusChange, Bind<&NDropDownList::OnFocusChange>(this));
    SafeSubscribe(expandButtonRenderer, MouseEvents::OnClick, Bind<&NDropDownList::OnListHeaderClick>(this));
    // The list begins in the state of droppedDown without going through SetDroppedDown, which
    // ignores a value that is already set.
    SetVisibleAndEnabled(droppedDown);
    const Ref<IEventDispatcher> self(this);
    SafeSubscribe(self, SelectionChanged, Bind(this, [this](EventArgs& args) {
                      ShowSelected(dynamic_cast<SelectionChangedEventArgs&>(args).NewIndex);
                      // A click that changes the selection may also arrive through
                      // ItemRendererClicked below; the second call then finds nothing to change.
                      // The other subscription covers a click on the item already selected.
                      SetDroppedDown(false);
                  }));
    SafeSubscribe(self, ItemRendererClicked, Bind(this, [this] { SetDroppedDown(false); }));
}

void NDropDownList::SetDroppedDown(bool value) {
    if (std::exchange(droppedDown, value) != value)
        SetActive(value);
}

void NDropDownList::SetActive(bool state) {
    SetVisibleAndEnabled(state);
    expandButtonRenderer->SetActive(state);
}

void NDropDownList::ShowSelected(int index) {
    // An index without a renderer leaves the header showing what it had.
    if (const Ref<NRenderer> renderer = GetRendererForIndex(index); renderer && expandButtonRenderer)
        expandButtonRenderer->SetData(renderer->Data());
}

void NDropDownList::OnListHeaderClick(EventArgs& args) {
    args.Consume();
    SetDroppedDown(!droppedDown);
}

void NDropDownList::OnFocusChange(EventArgs& args) {
    const Ref<CameraEventManager> manager = GetCameraEventManager();
    const Ref<NComponent> focused = manager ? manager->FocusedObject() : nullptr;
    // Unlike the menu above, this list also closes when nothing has the focus. Focus on one of its
    // own items keeps it open, so that the item can still be clicked.
    if (!dynamic_cast<FocusChangedArgs&>(args).InFocus && !(focused && focused->IsChildOf(Ref<NComponent>(this))))
        SetDroppedDown(false);
}

void NDropDownList::OnDataProviderChanged() {
    NList::OnDataProviderChanged();
    // The same index may now stand for another item, so the header is filled again once the base
    // class has taken over the new data.
    ShowSelected(SelectedIndex());
}
