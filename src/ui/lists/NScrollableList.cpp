#include "ui/lists/NScrollableList.h"

#include "core/easing/EasingFunctions.h"
#include "platform/base/Format.h"
#include "platform/scene/Time.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NeededPart.h"
#include "ui/dragging/DraggableAddon.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/layout/NNoLayout.h"
#include "ui/scrolling/NDraggableContentHolder.h"
#include "ui/scrolling/ScrollViewAddon.h"

using Kavrin::Events::PressArgs;
using Kavrin::Util::Easing::EasingFunctions;

namespace {

constexpr float FineTuning = 0.05f;
constexpr float Epsilon = 0.0001f;

// Far down a long list numbers are coarser.
bool IsNear(float a, float b) { return std::abs(a - b) <= std::max(Epsilon, std::abs(a) * 5e-7f); }

} // namespace

// Items beside one another.
struct NScrollableList::Row {
    std::vector<int> items;
    float primarySize = 0;
    float usedSecondarySize = 0;
};

DESCRIBE(NScrollableList) {
    using List = NScrollableList;
    type.Base<NBaseList>()
        PRIVATE_FIELDS(List, mainPanel, snapToRenderers, snapToRenderersOrigin, leadingContentOffset,
                       tailingContentOffset, useNewGaps, resizeGapsToFillAll, desiredRendererSize, gap,
                       renderersPerSecondaryAxis, secondaryAxisResizeStrategy, returnRenderersToPool, orientation,
                       edgeDragAreaSize, edgeDragSpeed, maxEdgeDragSpeed, listenToAllDragEvents, disableSwipeScrolling);
}

NScrollableList::~NScrollableList() = default;

void NScrollableList::CreateContent() {
    NBaseList::CreateContent();
    NBaseComponent::Resize(800, 400);
    useNewGaps = true;
    if (mainPanel)
        return;
    mainPanel = GuiUtil::InstantiateNComponent<NDraggableContentHolder>(Ref<NGroup>(this), "MainPanel");
    mainPanel->SetClickable(true);
    mainPanel->SetDisableDragIfFits(true);
    SetLayout<NAbsoluteLayout>();
    const Ref<NLayoutSettings> edges = mainPanel->AddSettings<NLayoutSettings>();
    edges->LeftOffset.SetAbsolute(0);
    edges->RightOffset.SetAbsolute(0);
    edges->TopOffset.SetAbsolute(0);
    edges->BottomOffset.SetAbsolute(0);
    SetContentPaddingLeft(10);
    SetContentPaddingRight(10);
    SetContentPaddingTop(10);
    SetContentPaddingBottom(10);
    orientation = Orientation::Vertical;
    UpdateOrientation();
    UpdateList();
}

const Ref<NDraggableContentHolder>& NScrollableList::MainPanel() const {
    if (!mainPanel)
        for (const Transform* const child : GetTransform().Children())
            if (const Ref<NDraggableContentHolder> holder = child->GetSceneObject().GetComponent<NDraggableContentHolder>()) {
                mainPanel = holder;
                break;
            }
    if (!mainPanel)
        ThrowMissingPart("mainPanel", *this);
    return mainPanel;
}

void NScrollableList::OnStart() {
    NBaseList::OnStart();
    const Ref<IEventDispatcher> holder(MainPanel());
    SafeSubscribe(holder, MouseEvents::OnDrag, Bind<&NScrollableList::OnHolderDragged>(this));
    SafeSubscribe(holder, NDraggableContentHolder::DraggableContentHolderPressed, Bind<&NScrollableList::OnHolderPressed>(this));
    if (returnRenderersToPool)
        holder->Subscribe(NDraggableContentHolder::OnDraggableContentMoved, Bind<&NScrollableList::OnDraggableContentMoved>(this));
    SafeSubscribe(this, DraggableAddon::DragHover, Bind(this, [this](EventArgs& args) {
                      if (EdgeDragSpeed() <= 0)
                          return;
                      args.Consume();
                      ScrollAtEdge(Primary(MainPanel()->LocalTouchPosition()), Time::Delta());
                  }));
    UpdateOrientation();
    UpdateList();
}

void NScrollableList::HandleDestroy() {
    NBaseList::HandleDestroy();
    if (textureLock)
        textureLock->Clear();
}

TextureProviderLock& NScrollableList::TextureLock() {
    if (!textureLock)
        textureLock = std::make_unique<TextureProviderLock>();
    return *textureLock;
}

void NScrollableList::WidthChanged() {
    NBaseList::WidthChanged();
    LayoutChanged();
}
void NScrollableList::HeightChanged() {
    NBaseList::HeightChanged();
    LayoutChanged();
}
void NScrollableList::SizeChanged() {
    NBaseList::SizeChanged();
    LayoutChanged();
}
void NScrollableList::LayoutChanged() {
    if (DataProvider())
        UpdateList();
}

// --- Settings ---

template <class T>
static bool Changes(T& value, const T& newValue) {
    return std::exchange(value, newValue) != newValue;
}

void NScrollableList::SetListOrientation(Orientation value) {
    if (!Changes(orientation, value))
        return;
    UpdateOrientation();
    UpdateList();
}
void NScrollableList::SetDesiredRendererSize(const Vector2& value) {
    if (desiredRendererSize.Approximately(value))
        return;
    desiredRendererSize.SetValue(value);
    UpdateList();
}
void NScrollableList::SetGap(const Vector2& value) {
    if (gap.Approximately(value))
        return;
    gap.SetValue(value);
    UpdateList();
}
void NScrollableList::SetRenderersPerSecondaryAxis(int value) {
    if (Changes(renderersPerSecondaryAxis, value))
        UpdateList();
}
void NScrollableList::SetSecondaryAxisResizeStrategy(SecondaryAxisResizeStrategyType value) {
    if (Changes(secondaryAxisResizeStrategy, value))
        UpdateList();
}
void NScrollableList::SetLeadingContentOffset(float value) {
    if (Approximately(LeadingContentOffset(), value))
        return;
    leadingContentOffset.SetActualValue(value);
    UpdateList();
}
void NScrollableList::SetTailingContentOffset(float value) {
    if (Approximately(TailingContentOffset(), value))
        return;
    tailingContentOffset.SetActualValue(value);
    UpdateList();
}
void NScrollableList::SetRecalculateGapsToFillAll(bool value) {
    if (Changes(resizeGapsToFillAll, value))
        UpdateList();
}
void NScrollableList::SetReturnRenderersToPool(bool value) {
    if (!Changes(returnRenderersToPool, value))
        return;
    const auto handler = Bind<&NScrollableList::OnDraggableContentMoved>(this);
    if (value)
        MainPanel()->Subscribe(NDraggableContentHolder::OnDraggableContentMoved, handler);
    else
        MainPanel()->Unsubscribe(NDraggableContentHolder::OnDraggableContentMoved, handler);
    SnapVisibleRenderersToGrid(true);
}

void NScrollableList::UpdateOrientation() {
    const Ref<NDraggableContentHolder>& holder = MainPanel();
    const float swipe = disableSwipeScrolling ? 0 : 1;
    holder->SetMovementScale(IsVertical() ? Vector3(0, swipe, 0) : Vector3(swipe, 0, 0));
    if (IsVertical())
        holder->ContentGroup()->SetX(0);
    else
        holder->ContentGroup()->SetY(0);
    if (Layout().As<NNoLayout>())
        SetLayout<NAbsoluteLayout>();
    TurnBar();
}

// Its scroll bar lies where the list scrolls.
void NScrollableList::TurnBar() {
    const bool isVertical = IsVertical();
    const Ref<ScrollViewAddon> view = GetComponent<ScrollViewAddon>();
    const Ref<NScrollBar> bar = view ? isVertical ? view->HorizontalBar() : view->VerticalBar() : nullptr;
    if (!bar)
        return;
    isVertical ? view->SetHorizontalBar(nullptr) : view->SetVerticalBar(nullptr);
    const float thickness = isVertical ? bar->Height() : bar->Width();
    bar->SetOrientation(isVertical ? NBaseBar::BarOrientation::Vertical : NBaseBar::BarOrientation::Horizontal);
    isVertical ? bar->SetWidth(thickness) : bar->SetHeight(thickness);
    for (const Ref<NComponent>& part : {Ref<NComponent>(bar), Ref<NComponent>(MainPanel())})
        if (const Ref<NLayoutSettings> place = part->GetComponent<NLayoutSettings>())
            isVertical ? place->RotateCounterClockwise() : place->RotateClockwise();
    isVertical ? view->SetVerticalBar(bar) : view->SetHorizontalBar(bar);
    ForceResize();
}

static void PinToEdge(NScrollBar& bar, NLayoutSize NLayoutSettings::*freeEdge) {
    NLayoutSettings& settings = *bar.AddSettings<NLayoutSettings>();
    for (const auto edge : {&NLayoutSettings::LeftOffset, &NLayoutSettings::RightOffset, &NLayoutSettings::TopOffset,
                            &NLayoutSettings::BottomOffset})
        edge == freeEdge ? (settings.*edge).SetInactive() : (settings.*edge).SetAbsolute(0);
}
void NScrollableList::SetVerticalBarLayoutSettings(NScrollBar& bar) { PinToEdge(bar, &NLayoutSettings::LeftOffset); }
void NScrollableList::SetHorizontalBarLayoutSettings(NScrollBar& bar) { PinToEdge(bar, &NLayoutSettings::TopOffset); }

// --- Places ---

float NScrollableList::PanelSize() const { return Primary({MainPanel()->Width(), MainPanel()->Height()}); }
float NScrollableList::SecondaryPanelSize() const { return Secondary({MainPanel()->Width(), MainPanel()->Height()}); }
float NScrollableList::ContentGroupSize() const {
    const Ref<NGroup>& content = MainPanel()->ContentGroup();
    return Primary({content->Width(), content->Height()});
}
float NScrollableList::CurrentContentOffset() const {
    const Vector3 offset = MainPanel()->ContentOffset();
    return Primary({offset.x, offset.y});
}
void NScrollableList::SetCurrentContentOffset(float value) {
    const Vector2 offset = MakeVector(value, 0);
    MainPanel()->SetContentOffset({offset.x, offset.y, 0});
}

float NScrollableList::GetPrimaryRendererSize(const Value& item) const {
    if (!item.IsNone() && item.GetType().DerivesFrom(TypeOf<CustomRendererData>())) {
        const void* const data = item.GetType().Cast(const_cast<void*>(item.Data()), TypeOf<CustomRendererData>());
        return static_cast<const CustomRendererData*>(data)->Height() * Dimension::ScaledPixelScale;
    }
    return Primary(desiredRendererSize);
}
float NScrollableList::GetSecondaryRendererSize(const Value&) const { return Secondary(desiredRendererSize); }
float NScrollableList::GetPrimaryRendererSizeAt(int index) const {
    if (index < 0 || index >= Count())
        throw ArgumentException("Invalid index value");
    return GetPrimaryRendererSize((*DataProvider())[std::size_t(index)]);
}

void NScrollableList::UpdateList() {
    if (!DataProvider())
        return;
    if (resizeGapsToFillAll)
        WidenGaps();
    const float length = ComputePlaces();
    SnapVisibleRenderersToGrid(true);
    ResizeContentGroup(length);
}

void NScrollableList::WidenGaps() {
    const float size = Secondary(desiredRendererSize);
    if (Approximately(size, 0)) {
        Logger.FatalError("Renderer size not set", this);
        return;
    }
    const float room = SecondaryPanelSize();
    const int count = renderersPerSecondaryAxis != 0 ? renderersPerSecondaryAxis : int(room / size);
    const float space = count >= 2 ? (room - size * float(count)) / float(count - 1) : 0;
    secondaryAxisResizeStrategy = SecondaryAxisResizeStrategyType::DoNotResize;
    gap.SetValue({space - FineTuning, space - FineTuning});
}

float NScrollableList::ComputePlaces() {
    const ListItems& items = *DataProvider();
    positions.assign(items.size(), {});
    sizes.resize(items.size());
    ordered.clear();
    cursor = LeadingContentOffset();
    contentEnd = 0;
    const float room = SecondaryPanelSize();
    const float secondaryGap = Secondary(gap);
    const bool addsGaps = secondaryAxisResizeStrategy != SecondaryAxisResizeStrategyType::ResizeGaps;

    Row row;
    for (int i = 0; i < int(items.size()); ++i) {
        const Value& item = items[std::size_t(i)];
        if (IsGap(item)) {
            const GapBetweenRenderers& spacer = item.As<GapBetweenRenderers>();
            sizes[std::size_t(i)] = {spacer.Height(), spacer.Height()};
            EndRow(row, &spacer);
            continue;
        }
        const float primary = GetPrimaryRendererSize(item);
        const float secondary = GetSecondaryRendererSize(item);
        sizes[std::size_t(i)] = MakeVector(primary, secondary);
        ordered.push_back(i);
        const bool isCounted = renderersPerSecondaryAxis != 0;
        const bool fits = row.usedSecondarySize + secondary <= room + Epsilon;
        if (!fits && !row.items.empty() && !(isCounted && int(row.items.size()) + 1 == renderersPerSecondaryAxis))
            EndRow(row, nullptr);
        if (row.items.empty() && secondary > room + Epsilon && renderersPerSecondaryAxis != 1)
            Logger.FatalError(FormatInvariant("Renderer size you set for index {0} is bigger that entire list.", i));
        row.items.push_back(i);
        row.primarySize = std::max(row.primarySize, primary);
        row.usedSecondarySize += secondary + (addsGaps ? secondaryGap : 0);
        if (isCounted && int(row.items.size()) == renderersPerSecondaryAxis)
            EndRow(row, nullptr);
    }
    EndRow(row, nullptr);
    return contentEnd + TailingContentOffset();
}

void NScrollableList::EndRow(Row& row, const GapBetweenRenderers* spacer) {
    if (!row.items.empty()) {
        const float length = PlaceRow(row);
        contentEnd = std::max(contentEnd, cursor + length);
        cursor += length;
    }
    if (spacer ? !useNewGaps : !row.items.empty())
        cursor += Primary(gap);
    if (spacer)
        cursor += spacer->Height();
    row = {};
}

// Side by side, as the strategy says. Gives the row's size along the list.
float NScrollableList::PlaceRow(const Row& row) {
    using Strategy = SecondaryAxisResizeStrategyType;
    const float room = SecondaryPanelSize();
    const int perRow = std::max(renderersPerSecondaryAxis != 0 ? renderersPerSecondaryAxis : int(row.items.size()), 1);
    const float equalSize = (room - float(perRow - 1) * Secondary(gap)) / float(perRow);
    float length = row.primarySize;
    float space = Secondary(gap);
    if (secondaryAxisResizeStrategy == Strategy::ResizeGaps) {
        float used = 0;
        for (const int index : row.items)
            used += Secondary(sizes[std::size_t(index)]);
        used += float(perRow - int(row.items.size())) * Secondary(desiredRendererSize);
        space = perRow > 1 ? (room - used) / float(perRow - 1) : 0;
    }
    float place = 0;
    for (const int index : row.items) {
        Vector2& size = sizes[std::size_t(index)];
        if (secondaryAxisResizeStrategy == Strategy::ResizeRenderers)
            size = MakeVector(Primary(size), equalSize);
        if (secondaryAxisResizeStrategy == Strategy::ResizeRenderersWithAspectRatio) {
            const float primary = equalSize * Primary(desiredRendererSize) / Secondary(desiredRendererSize);
            size = MakeVector(primary, equalSize);
            length = primary + Primary(gap);
        }
        positions[std::size_t(index)] = MakeVector(cursor, place);
        place += Secondary(size) + space;
    }
    return length;
}

void NScrollableList::ResizeContentGroup(float size) {
    const Vector2 whole = MakeVector(size, SecondaryPanelSize());
    MainPanel()->ContentGroup()->NBaseComponent::Resize(whole.x, whole.y);
}

// --- Renderers ---

Ref<NRenderer> NScrollableList::CreateRenderer() {
    const Ref<NRenderer> renderer = InstantiateRenderer(MainPanel()->ContentGroup(), RendererTemplate());
    if (!renderer)
        throw InvalidOperationException("The list " + Name() + " has no template for its renderers.");
    return renderer;
}

NScrollableList::Pool& NScrollableList::PoolOfRenderers() {
    if (!poolOfRenderers)
        poolOfRenderers = std::make_unique<Pool>([this] { return CreateRenderer(); }, 0, nullptr,
                                                 [this](const Ref<NRenderer>& renderer) { ActivateRenderer(renderer); });
    return *poolOfRenderers;
}

Ref<NRenderer> NScrollableList::GetRendererForIndex(int index) const {
    const auto found = activeRenderersDictionary.find(index);
    return found == activeRenderersDictionary.end() ? nullptr : found->second;
}

int NScrollableList::MinimalNumberOfRenderersInPool() const {
    if (renderersPerSecondaryAxis != 0)
        return renderersPerSecondaryAxis;
    return CeilToInt(Secondary({Width(), Height()}) / std::max(Secondary(desiredRendererSize), 1.0f));
}

// Rows follow one another, so the first one in view is found by halving.
int NScrollableList::FirstIndexEndingAfter(float position) const {
    const auto found = std::partition_point(ordered.begin(), ordered.end(), [&](int index) {
        const float end = RendererPrimaryPosition(index) + RendererPrimarySize(index);
        return end < position || IsNear(end, position);
    });
    return int(found - ordered.begin());
}

void NScrollableList::SnapVisibleRenderersToGrid(bool fullRebuild) {
    if (!DataProvider() || positions.size() != DataProvider()->size())
        return;
    if (!returnRenderersToPool) {
        for (const int index : ordered)
            InsertRendererAtPosition(index, fullRebuild);
        return;
    }
    const float start = PositionOfClippingStart();
    const float end = PositionOfClippingEnd();
    std::vector<int> visible;
    for (std::size_t i = std::size_t(FirstIndexEndingAfter(start)); i < ordered.size() && RendererPrimaryPosition(ordered[i]) < end; ++i)
        visible.push_back(ordered[i]);
    std::vector<int> gone;
    for (const auto& [index, renderer] : activeRenderersDictionary)
        if (!std::binary_search(visible.begin(), visible.end(), index) &&
            !(renderer && renderer->CurrentUIState() == UIState::Dragged)) // it is dropped as what was picked up
            gone.push_back(index);
    for (const int index : gone)
        ReturnRendererToThePool(index, fullRebuild);
    for (const int index : visible)
        if (fullRebuild || !GetRendererForIndex(index))
            InsertRendererAtPosition(index, fullRebuild);

    Pool& pool = PoolOfRenderers();
    if (const int missing = MinimalNumberOfRenderersInPool() - pool.Count(); missing > 0 && Count() > 0)
        pool.FillWithItems(missing);
    // Further away is cheaper than hidden, while it scrolls.
    for (const Ref<NRenderer>& renderer : std::vector(pool.CachedItems()))
        fullRebuild ? DeactivateRenderer(renderer) : MoveRenderersOutOfView(renderer);
}

Ref<NRenderer> NScrollableList::InsertRendererAtPosition(int index, bool fullRebuild) {
    Ref<NRenderer> renderer = GetRendererForIndex(index);
    if (!renderer) {
        renderer = PoolOfRenderers().Fetch();
        activeRenderers.push_back(renderer);
        activeRenderersDictionary[index] = renderer;
        fullRebuild = true;
    }
    renderer->MoveTo(positions[std::size_t(index)]);
    renderer->NBaseComponent::Resize(sizes[std::size_t(index)].x, sizes[std::size_t(index)].y);
    if (fullRebuild) {
        renderer->SetIndex(index);
        renderer->SetParent(MainPanel()->ContentGroup());
        renderer->SetName(RendererName(index));
        renderer->SetData((*DataProvider())[std::size_t(index)]);
    }
    if (index == SelectedIndex())
        renderer->Select();
    return renderer;
}

void NScrollableList::ReturnRendererToThePool(int index, bool deactivate) {
    const Ref<NRenderer> renderer = GetRendererForIndex(index);
    activeRenderersDictionary.erase(index);
    std::erase(activeRenderers, renderer);
    if (!renderer)
        return;
    if (deactivate)
        DeactivateRenderer(renderer);
    PoolOfRenderers().Release(renderer);
    if (index == SelectedIndex())
        renderer->Deselect();
}

void NScrollableList::RemoveUnusedRenderers() {
    std::vector<int> unused;
    for (const auto& [index, renderer] : activeRenderersDictionary)
        if (index >= Count() || IsGapAt(index))
            unused.push_back(index);
    for (const int index : unused)
        ReturnRendererToThePool(index, true);
}

void NScrollableList::MoveRenderersOutOfView(const Ref<NRenderer>& renderer) {
    renderer->SetX(-10 * PseudoInfinityInTermsOfSize());
}

void NScrollableList::MakeTheRendererTopmost(int index) {
    if (const Ref<NRenderer> renderer = GetRendererForIndex(index))
        renderer->SetAsFirstSibling();
}

void NScrollableList::OnDataProviderChanged() {
    RemoveUnusedRenderers();
    if (!DataProvider()) {
        positions.clear();
        sizes.clear();
        ordered.clear();
        ResizeContentGroup(0);
    }
    UpdateList();
    // A spring would take its time to bring a much shorter list back into view.
    SetCurrentContentOffset(std::max(CurrentContentOffset(), std::min(PanelSize() - ContentGroupSize(), 0.0f)));
    MainPanel()->ContentChanged(true);
    SetSnappingPointsToDraggablePanel();
    MainPanel()->UpdateShadowOverlays();
}

void NScrollableList::SetDataProviderAndKeepPosition(Ptr<ListItems> newItems, bool keepFocusedRenderer) {
    SetDataProviderAndKeepPosition(std::move(newItems), FirstVisibleRendererIndex(), keepFocusedRenderer);
}

void NScrollableList::SetDataProviderAndKeepPosition(Ptr<ListItems> newItems, int anchorIndex, bool keepFocusedRenderer) {
    int newIndex = -1;
    if (newItems && anchorIndex >= 0 && anchorIndex < Count()) {
        const auto found = std::find(newItems->begin(), newItems->end(), (*DataProvider())[std::size_t(anchorIndex)]);
        if (found != newItems->end())
            newIndex = int(found - newItems->begin());
    }
    if (newIndex < 0) {
        SetDataProvider(std::move(newItems));
        return;
    }
    const float oldSize = RendererPrimarySize(anchorIndex);
    const float oldPosition = RendererPrimaryPosition(anchorIndex);
    const float oldOffset = CurrentContentOffset();
    const float oldLength = ContentGroupSize();
    SetDataProvider(std::move(newItems));
    if (!IsNear(oldLength, ContentGroupSize()) && LastVisibleRendererIndex() == Count() - 1)
        MainPanel()->StopMoving();
    const float growth = keepFocusedRenderer ? 0 : RendererPrimarySize(newIndex) - oldSize;
    SetCurrentContentOffset(oldOffset + oldPosition - RendererPrimaryPosition(newIndex) - growth);
}

// --- What can be seen ---

int NScrollableList::FirstVisibleRendererIndex() const {
    if (ordered.empty())
        return -1;
    const std::size_t first = std::size_t(FirstIndexEndingAfter(PositionOfClippingStart()));
    return first < ordered.size() ? ordered[first] : ordered.back();
}

int NScrollableList::FirstFullyVisibleRendererIndex() const {
    const int first = FirstVisibleRendererIndex();
    if (first < 0)
        return -1;
    const float position = RendererPrimaryPosition(first);
    if (position > PositionOfClippingStart() || IsNear(position, PositionOfClippingStart()))
        return first;
    const auto next = std::upper_bound(ordered.begin(), ordered.end(), first);
    return next == ordered.end() ? -1 : *next;
}

int NScrollableList::LastVisibleRendererIndex() const {
    if (ordered.empty())
        return -1;
    const auto beyond = std::partition_point(ordered.begin(), ordered.end(), [this](int index) {
        return RendererPrimaryPosition(index) < PositionOfClippingEnd();
    });
    return beyond == ordered.begin() ? 0 : *(beyond - 1);
}

int NScrollableList::LastFullyVisibleRendererIndex() const {
    const int last = LastVisibleRendererIndex();
    if (last < 0)
        return -1;
    const float end = RendererPrimaryPosition(last) + RendererPrimarySize(last);
    if (end <= PositionOfClippingEnd() || IsNear(end, PositionOfClippingEnd()))
        return last;
    const auto found = std::lower_bound(ordered.begin(), ordered.end(), last);
    return found == ordered.begin() ? -1 : *(found - 1);
}

int NScrollableList::GetBestIndexToFocusTo() const {
    const int first = FirstVisibleRendererIndex();
    if (first < 0)
        return first;
    const bool showsItsMiddle =
        RendererPrimaryPosition(first) + RendererPrimarySize(first) / 2 > PositionOfClippingStart();
    return showsItsMiddle ? first : first + 1;
}

// --- Scrolling ---

void NScrollableList::FocusOnIndex(int index, FocusPosition focusPosition, bool focusIfFullyVisible,
                                   EaseFunction easingFunction, float duration, Action callback) {
    if (Count() == 0 || positions.size() != std::size_t(Count()))
        return;
    index = std::clamp(index, 0, Count() - 1);
    const float position = RendererPrimaryPosition(index);
    const float size = RendererPrimarySize(index);
    if (!focusIfFullyVisible && position > PositionOfClippingStart() && position + size < PositionOfClippingEnd()) {
        if (callback)
            callback();
        return;
    }
    const float atEnd = position - PanelSize() + size + LeadingContentOffset(); // without a margin before it
    float target = position;
    switch (focusPosition) {
    case FocusPosition::Center: target = position - (PanelSize() - size) / 2; break;
    case FocusPosition::End:
    case FocusPosition::BottomEdge: target = atEnd; break;
    case FocusPosition::NearestEdge:
        target = position + size / 2 < PositionOfClippingStart() + PanelSize() / 2 ? position : atEnd;
        break;
    default: break;
    }
    UpdateContentPosition(target, bool(easingFunction), duration, easingFunction, std::move(callback));
}

void NScrollableList::FocusOnIndex(int index, FocusPosition focusPosition, bool focusIfFullyVisible, bool animate,
                                   float duration, Action callback) {
    FocusOnIndex(index, focusPosition, focusIfFullyVisible, animate ? EasingFunctions::EaseOutQuadratic : EaseFunction(),
                 duration, std::move(callback));
}

void NScrollableList::FocusOnPosition(int index, bool animate, float duration, Action callback) {
    FocusOnIndex(index, FocusPosition::Beginning, true, animate, duration, std::move(callback));
}

void NScrollableList::ScrollToBottom(bool animate, float duration) {
    UpdateContentPosition(std::numeric_limits<float>::max(), animate, duration, EasingFunctions::EaseOutQuadratic);
}

void NScrollableList::UpdateContentPosition(float target, bool animate, float duration, EaseFunction easingFunction,
                                            Action callback) {
    MainPanel()->StopMoving();
    const float leading = LeadingContentOffset();
    const float furthest = std::max(leading, ContentGroupSize() - PanelSize() + leading);
    const float offset = leading - std::clamp(target, leading, furthest);
    if (!animate || duration <= 0) {
        SetCurrentContentOffset(offset);
        return;
    }
    const Vector2 way = MakeVector(offset - CurrentContentOffset(), 0);
    MainPanel()->AnimateContentMovement({way.x, way.y, 0}, duration, easingFunction, 0, std::move(callback));
}

void NScrollableList::SetSnapToRenderers(bool value) {
    if (Changes(snapToRenderers, value))
        SetSnappingPointsToDraggablePanel();
}
void NScrollableList::SetSnapToRenderersOriginType(SnapToRenderersOrigin value) {
    if (Changes(snapToRenderersOrigin, value))
        SetSnappingPointsToDraggablePanel();
}

void NScrollableList::SetSnappingPointsToDraggablePanel() {
    const Ref<NDraggableContentHolder>& holder = MainPanel();
    if (!snapToRenderers || positions.empty()) {
        holder->SetHorizontalContentSnapPoints(std::nullopt);
        holder->SetVerticalContentSnapPoints(std::nullopt);
        return;
    }
    std::vector<float> points;
    std::optional<float> last;
    for (const int index : ordered) {
        const float position = RendererPrimaryPosition(index);
        if (last && (IsNear(*last, position) || !ShouldSnapToRenderer(index)))
            continue;
        last = position;
        const bool isCentred = snapToRenderersOrigin == SnapToRenderersOrigin::Center;
        points.push_back(position - (isCentred ? (PanelSize() - RendererPrimarySize(index)) / 2 : 0));
    }
    holder->SetHorizontalContentSnapPoints(IsVertical() ? std::nullopt : std::optional(points));
    holder->SetVerticalContentSnapPoints(IsVertical() ? std::optional(points) : std::nullopt);
}

void NScrollableList::ScrollAtEdge(float touch, float deltaTime) {
    const float area = DragAreaSize();
    const float length = PanelSize();
    const bool isNearStart = touch < area;
    if (!isNearStart && touch <= length - area)
        return;
    const float depth = Clamp01((isNearStart ? area - touch : touch - (length - area)) / area);
    const float speed = Lerp(EdgeDragSpeed(), MaxEdgeDragSpeed(), depth) * (isNearStart ? -1 : 1);
    const float furthest = std::min(length - ContentGroupSize(), 0.0f);
    SetCurrentContentOffset(std::clamp(CurrentContentOffset() - speed * deltaTime, furthest, 0.0f));
}

// --- The finger ---

void NScrollableList::OnDraggableContentMoved(EventArgs&) { SnapVisibleRenderersToGrid(false); }

void NScrollableList::OnHolderPressed(EventArgs& args) {
    const auto* const press = dynamic_cast<PressArgs*>(&args);
    if (press && press->IsDown) {
        contentPositionOnDragStart = MainPanel()->ContentGroup()->GetTransform().Position();
        isBeingDragged = false;
        if (args.Consumed() || !MainPanel()->ContentFitsPanel())
            OnPressed(args); // the holder keeps it
    }
}

void NScrollableList::OnHolderDragged(EventArgs&) {
    isBeingDragged = isBeingDragged || listenToAllDragEvents ||
                     contentPositionOnDragStart != MainPanel()->ContentGroup()->GetTransform().Position();
}

void NScrollableList::OnClicked(EventArgs& args) {
    if (!isBeingDragged)
        NBaseList::OnClicked(args);
}
