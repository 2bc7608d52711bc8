#pragma once

#include "content/pictures/TextureProvider.h"
#include "core/pools/SimplePool.h"
#include "ui/components/DimensionVector2.h"
#include "ui/lists/NBaseList.h"

#include <map>
#include <memory>
#include <optional>

class NDraggableContentHolder;
class NScrollBar;

// A list that scrolls, upright or sideways, of any length: with returnRenderersToPool only what can be seen has a renderer.
// Items stand in rows of one or several. "Primary" is along the way that it scrolls, "secondary" across.
class NScrollableList : public NBaseList {
public:
    enum class Orientation { Vertical = 0, Horizontal = 1 };
    // How a row fills the list's width.
    enum class SecondaryAxisResizeStrategyType {
        DoNotResize = 0,
        ResizeRenderers = 1,
        ResizeGaps = 2,
        ResizeRenderersWithAspectRatio = 3
    };
    enum class SnapToRenderersOrigin { Start = 0, Center = 1 };
    enum class FocusPosition { Beginning = 0, Center = 1, End = 2, NearestEdge = 3, TopEdge = 4, BottomEdge = 5 };

    // An item that is only room between others, as a Value of this type.
    struct GapBetweenRenderers {
        GapBetweenRenderers() = default;
        explicit GapBetweenRenderers(float scaledPixels) : GapSize(scaledPixels, 0) {}
        explicit GapBetweenRenderers(const Dimension& size) : GapSize(size) {}

        Dimension GapSize;
        float Height() const { return GapSize.ActualValue(); }

        REFLECT(GapBetweenRenderers, GapSize);
    };
    // The base of items that say themselves how long they are along the list, in scaled pixels.
    struct CustomRendererData {
        virtual ~CustomRendererData() = default;
        virtual float Height() const = 0;

        REFLECT(CustomRendererData);
    };

    ~NScrollableList() override;

    // --- How it looks. Lengths in code are pixels, in files those of the design. ---

    Orientation ListOrientation() const { return orientation; }
    void SetListOrientation(Orientation value);
    bool IsHorizontal() const { return orientation == Orientation::Horizontal; }
    bool IsVertical() const { return orientation == Orientation::Vertical; }
    Vector2 DesiredRendererSize() const { return desiredRendererSize; }
    void SetDesiredRendererSize(const Vector2& value);
    Vector2 Gap() const { return gap; }
    void SetGap(const Vector2& value);
    int RenderersPerSecondaryAxis() const { return renderersPerSecondaryAxis; }
    void SetRenderersPerSecondaryAxis(int value);
    SecondaryAxisResizeStrategyType SecondaryAxisResizeStrategy() const { return secondaryAxisResizeStrategy; }
    void SetSecondaryAxisResizeStrategy(SecondaryAxisResizeStrategyType value);
    float LeadingContentOffset() const { return leadingContentOffset.ActualValue(); }
    void SetLeadingContentOffset(float value);
    float TailingContentOffset() const { return tailingContentOffset.ActualValue(); }
    void SetTailingContentOffset(float value);
    // The gaps grow until full rows fill the list's width.
    bool RecalculateGapsToFillAll() const { return resizeGapsToFillAll; }
    void SetRecalculateGapsToFillAll(bool value);
    bool ReturnRenderersToPool() const { return returnRenderersToPool; }
    void SetReturnRenderersToPool(bool value);

    const Ref<NDraggableContentHolder>& MainPanel() const;
    void SetMainPanel(const Ref<NDraggableContentHolder>& value) { mainPanel = value; }
    // Computes all places anew.
    void UpdateList();
    // Sets the list's items and leaves what is at the top of the view where it is.
    void SetDataProviderAndKeepPosition(Ptr<ListItems> newItems, bool keepFocusedRenderer);
    void SetDataProviderAndKeepPosition(Ptr<ListItems> newItems, int anchorIndex, bool keepFocusedRenderer);
    // Holds the pictures of the network that its rows show.
    TextureProviderLock& TextureLock();

    Ref<NRenderer> GetRendererForIndex(int index) const override;
    virtual float GetPrimaryRendererSize(const Value& item) const;
    float GetPrimaryRendererSizeAt(int index) const;
    virtual float GetSecondaryRendererSize(const Value& item) const;
    float RendererPrimaryPosition(int index) const { return Primary(positions.at(std::size_t(index))); }
    float RendererPrimarySize(int index) const { return Primary(sizes.at(std::size_t(index))); }

    // --- What can be seen ---

    // 0 at the start, below it further on.
    float CurrentContentOffset() const;
    void SetCurrentContentOffset(float value);
    float PositionOfClippingStart() const { return -CurrentContentOffset(); }
    float PositionOfClippingEnd() const { return PanelSize() - CurrentContentOffset(); }
    float PanelSize() const;
    float ContentGroupSize() const;
    int FirstVisibleRendererIndex() const;
    int FirstFullyVisibleRendererIndex() const;
    int LastVisibleRendererIndex() const;
    int LastFullyVisibleRendererIndex() const;
    int GetBestIndexToFocusTo() const;

    // --- Scrolling by code ---

    virtual void FocusOnIndex(int index, FocusPosition focusPosition, bool focusIfFullyVisible, EaseFunction easingFunction,
                              float duration, Action callback = nullptr);
    virtual void FocusOnIndex(int index, FocusPosition focusPosition, bool focusIfFullyVisible, bool animate,
                              float duration = 0.3f, Action callback = nullptr);
    virtual void FocusOnPosition(int index, bool animate, float duration = 0.3f, Action callback = nullptr);
    virtual void ScrollToBottom(bool animate, float duration = 0.3f);
    void UpdateContentPosition(float target, bool animate, float duration, EaseFunction easingFunction,
                               Action callback = nullptr);
    bool SnapToRenderers() const { return snapToRenderers; }
    void SetSnapToRenderers(bool value);
    SnapToRenderersOrigin SnapToRenderersOriginType() const { return snapToRenderersOrigin; }
    void SetSnapToRenderersOriginType(SnapToRenderersOrigin value);
    virtual bool ShouldSnapToRenderer([[maybe_unused]] int index) const { return true; }

    // Dragged things scroll the list near its ends.
    float EdgeDragSpeed() const { return edgeDragSpeed.ActualValue(); }
    void SetEdgeDragSpeed(float value) { Dimension::Assign(edgeDragSpeed, value); }
    float MaxEdgeDragSpeed() const { return maxEdgeDragSpeed.ActualValue(); }
    void SetMaxEdgeDragSpeed(float value) { Dimension::Assign(maxEdgeDragSpeed, value); }
    float DragAreaSize() const { return edgeDragAreaSize.ActualValue(); }
    void SetDragAreaSize(float value) { Dimension::Assign(edgeDragAreaSize, value); }
    void ScrollAtEdge(float touch, float deltaTime);

    void MakeTheRendererTopmost(int index);

    // Pin a scroll bar to the list's right or lower edge.
    static void SetVerticalBarLayoutSettings(NScrollBar& bar);
    static void SetHorizontalBarLayoutSettings(NScrollBar& bar);

protected:
    void CreateContent() override;
    void OnStart() override;
    void HandleDestroy() override;
    void WidthChanged() override;
    void HeightChanged() override;
    void SizeChanged() override;
    void OnDataProviderChanged() override;
    Ref<NRenderer> CreateRenderer() override;
    void OnClicked(EventArgs& args) override;
    virtual void OnDraggableContentMoved(EventArgs& args);
    void UpdateOrientation();

private:
    void TurnBar();
    using Pool = Kavrin::Util::BaseLib::SimplePool<Ref<NRenderer>>;
    struct Row;

    float Primary(const Vector2& v) const { return IsVertical() ? v.y : v.x; }
    float Secondary(const Vector2& v) const { return IsVertical() ? v.x : v.y; }
    Vector2 MakeVector(float primary, float secondary) const {
        return IsVertical() ? Vector2(secondary, primary) : Vector2(primary, secondary);
    }
    static bool IsGap(const Value& item) { return !item.IsNone() && &item.GetType() == &TypeOf<GapBetweenRenderers>(); }
    bool IsGapAt(int index) const { return IsGap((*DataProvider())[std::size_t(index)]); }
    float SecondaryPanelSize() const;

    void WidenGaps();
    float ComputePlaces();
    void EndRow(Row& row, const GapBetweenRenderers* spacer);
    float PlaceRow(const Row& row);
    void ResizeContentGroup(float size);
    void SnapVisibleRenderersToGrid(bool fullRebuild);
    Ref<NRenderer> InsertRendererAtPosition(int index, bool fullRebuild);
    void ReturnRendererToThePool(int index, bool deactivate);
    void RemoveUnusedRenderers();
    void MoveRenderersOutOfView(const Ref<NRenderer>& renderer);
    Pool& PoolOfRenderers();
    int MinimalNumberOfRenderersInPool() const;
    int FirstIndexEndingAfter(float position) const;
    void SetSnappingPointsToDraggablePanel();
    void LayoutChanged();
    void OnHolderPressed(EventArgs& args);
    void OnHolderDragged(EventArgs& args);

    mutable Ref<NDraggableContentHolder> mainPanel;
    std::unique_ptr<Pool> poolOfRenderers;
    std::map<int, Ref<NRenderer>> activeRenderersDictionary;
    std::vector<Vector2> positions; // of all items, in the content group
    std::vector<Vector2> sizes;
    std::vector<int> ordered; // the items that aren't gaps: their rows follow one another
    float contentEnd = 0;
    float cursor = 0;

    bool snapToRenderers = false;
    SnapToRenderersOrigin snapToRenderersOrigin = SnapToRenderersOrigin::Start;
    Dimension leadingContentOffset;
    Dimension tailingContentOffset;
    bool useNewGaps = false; // a gap item replaces the usual gap
    bool resizeGapsToFillAll = false;
    DimensionVector2 desiredRendererSize{Vector2(100, 50)};
    DimensionVector2 gap{Vector2(5, 5)};
    int renderersPerSecondaryAxis = 1; // 0: as many as fit
    SecondaryAxisResizeStrategyType secondaryAxisResizeStrategy = SecondaryAxisResizeStrategyType::ResizeRenderers;
    bool returnRenderersToPool = false;
    Orientation orientation = Orientation::Vertical;
    Dimension edgeDragAreaSize{100, 0};
    Dimension edgeDragSpeed{150, 0};
    Dimension maxEdgeDragSpeed{500, 0};
    bool listenToAllDragEvents = false;
    bool disableSwipeScrolling = false;
    Vector3 contentPositionOnDragStart;
    bool isBeingDragged = false;
    std::unique_ptr<TextureProviderLock> textureLock;

    REFLECT_NESTED_ENUM(Orientation, Vertical, Horizontal);
    REFLECT_NESTED_ENUM(SecondaryAxisResizeStrategyType, DoNotResize, ResizeRenderers, ResizeGaps,
                        ResizeRenderersWithAspectRatio);
    REFLECT_NESTED_ENUM(SnapToRenderersOrigin, Start, Center);
    REFLECTED(NScrollableList);
};
