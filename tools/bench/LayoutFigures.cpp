#include "Figure.h"

#include "engine/startup/AppInitializer.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NRoot.h"
#include "ui/layout/NHorizontalLayout.h"
#include "ui/layout/NVerticalLayout.h"

namespace {

constexpr int SectionCount = 10;
constexpr int RowCount = 10;   // in a section
constexpr int LabelCount = 9;  // in a row
constexpr float Gap = 4;
constexpr float LabelWidth = 80;
constexpr float RowHeight = 12;

// About 1,000 components, whose last label grows and shrinks.
struct Page {
    Ref<NGroup> group;
    std::vector<NGroup*> sections;
    std::vector<NGroup*> lastRows; // of the last section
    std::vector<NComponent*> lastLabels;

    explicit Page(bool hasLayouts) {
        const Ref<NRoot> root = NRootCreator::CreateNRoot(23, "Root");
        group = Add<NVerticalLayout>(root, hasLayouts);
        for (int section = 0; section < SectionCount; ++section) {
            const Ref<NGroup> rows = Add<NVerticalLayout>(group, hasLayouts);
            sections.push_back(rows.Get());
            lastRows.clear();
            for (int row = 0; row < RowCount; ++row) {
                const Ref<NGroup> labels = Add<NHorizontalLayout>(rows, hasLayouts);
                lastRows.push_back(labels.Get());
                lastLabels.clear();
                for (int label = 0; label < LabelCount; ++label) {
                    lastLabels.push_back(GuiUtil::InstantiateNComponent<NComponent>(labels, std::string("Label")).Get());
                    lastLabels.back()->Resize(LabelWidth, RowHeight);
                }
                labels->NComponent::Resize(800, RowHeight);
            }
            rows->NComponent::Resize(800, SectionHeight(RowHeight));
        }
        group->NComponent::Resize(800, PageHeight(RowHeight));
    }

    template <class Layout>
    static Ref<NGroup> Add(const Ref<NGroup>& parent, bool hasLayout) {
        const Ref<NGroup> added = GuiUtil::InstantiateNComponent<NGroup>(parent, std::string("Group"));
        if (!hasLayout)
            return added;
        const Ref<Layout> layout = added->SetLayout<Layout>();
        if constexpr (std::is_same_v<Layout, NVerticalLayout>)
            layout->SetVerticalGap(Gap);
        else
            layout->SetHorizontalGap(Gap);
        return added;
    }

    static float SectionHeight(float lastRow) { return (RowCount - 1) * (RowHeight + Gap) + lastRow; }
    static float PageHeight(float lastRow) {
        return (SectionCount - 1) * (SectionHeight(RowHeight) + Gap) + SectionHeight(lastRow);
    }

    void Grow(float height) const {
        lastLabels.back()->Resize(LabelWidth, height);
        lastRows.back()->NComponent::Resize(800, height);
        sections.back()->NComponent::Resize(800, SectionHeight(height));
        group->NComponent::Resize(800, PageHeight(height));
    }

    // Without a layout the groups leave their children alone.
    void PlaceByHand(float height) const {
        Grow(height);
        const auto place = [](const auto& components, bool isVertical) {
            float position = 0;
            for (NComponent* component : components) {
                component->MoveTo(isVertical ? 0 : position, isVertical ? position : 0);
                component->NBaseComponent::Resize(component->Width(), component->Height());
                position += (isVertical ? component->Height() : component->Width()) + Gap;
            }
        };
        place(lastLabels, false);
        place(lastRows, true);
        place(sections, true);
    }
};

const FigureRegistration oneChange("layout-one-change", [] {
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    const auto page = std::make_shared<Page>(true);
    const auto plain = std::make_shared<Page>(false);
    return Figure{.ours = [page, height = RowHeight]() mutable { page->Grow(height = height == 12 ? 20 : 12); },
                  .reference = [plain, height = RowHeight]() mutable { plain->PlaceByHand(height = height == 12 ? 20 : 12); },
                  .mostRatio = 4,
                  .referenceText = "the same places worked out by hand and set through the same functions"};
});

} // namespace
