#include "Figure.h"

#include "platform/render/Screen.h"
#include "settings/gui/GuiSettings.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NRoot.h"
#include "ui/lists/NScrollableList.h"

namespace {

constexpr float RowHeight = 80;
constexpr float Step = 40;

// Goes up and down by the height of 20 rows, like a finger that can't decide.
class Fling {
public:
    explicit Fling(int rows) {
        const Ref<NRenderer> row = SceneObject::Create("Row")->AddComponent<NRenderer>();
        row->GetSceneObject().SetActive(false);
        list = GuiUtil::InstantiateNComponent<NScrollableList>(Ref<NGroup>(root), "List");
        list->NBaseComponent::Resize(700, 800);
        list->SetRendererTemplate(row);
        list->SetDesiredRendererSize({680, RowHeight});
        list->SetGap({0, 0});
        list->SetReturnRenderersToPool(true);
        list->SetDataProvider(std::vector<int>(std::size_t(rows)));
    }

    void Frame() {
        const float end = -(20 * RowHeight - 800);
        if (offset <= end || offset >= 0)
            direction = offset >= 0 ? -1 : 1;
        offset += float(direction) * Step;
        list->SetCurrentContentOffset(offset);
    }

private:
    Ref<NRoot> root = NRootCreator::CreateNRoot(GuiSettings::Instance().GuiLayer, "Fling");
    Ref<NScrollableList> list;
    float offset = 0;
    int direction = -1;
};

const FigureRegistration fling("list-fling", [] {
    Screen::SetResolution(800, 1422, false);
    const auto many = std::make_shared<Fling>(10'000);
    const auto few = std::make_shared<Fling>(20);
    return Figure{.ours = [many] { many->Frame(); },
                  .reference = [few] { few->Frame(); },
                  .mostRatio = 1.2,
                  .referenceText = "the same list with 20 rows"};
});

} // namespace
