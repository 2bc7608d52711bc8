#include "Figure.h"

#include "platform/base/Clock.h"
#include "platform/base/Reflect.h"
#include "platform/math/Color.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"

namespace {

class Mover : public Component {
public:
    void HandleUpdate() override { distance += speed; }

protected:
    float distance = 0;
    float speed = 1;
};

class FastMover : public Mover {
public:
    void HandleUpdate() override { distance += 2 * speed; }
};

const FigureRegistration updating("component-updates", [] {
    constexpr int Count = 10000;
    std::vector<Mover*> movers;
    for (int i = 0; i < Count; ++i) {
        const Ref<SceneObject> object = SceneObject::Create("Mover");
        movers.push_back(i % 2 ? object->AddComponent<Mover>().Get() : object->AddComponent<FastMover>().Get());
    }
    Clock::StepByHand();
    return Figure{.ours =
                      [] {
                          Clock::Advance(1.0 / 60);
                          FrameLoop::RunFrame();
                      },
                  .reference =
                      [movers] {
                          for (Mover* mover : movers)
                              mover->HandleUpdate();
                      },
                  .mostRatio = 5,
                  .referenceText = "a plain loop of virtual calls over the same 10,000 components"};
});

class BenchWidget : public Component {
    REFLECTED(BenchWidget);

public:
    std::string text;
    Color32 color;
    int width = 0;
    int height = 0;
    Ref<SceneObject> owner;
};

DESCRIBE(BenchWidget) {
    type.Base<Component>()
        .Field("text", &BenchWidget::text)
        .Field("color", &BenchWidget::color)
        .Field("width", &BenchWidget::width)
        .Field("height", &BenchWidget::height)
        .Field("owner", &BenchWidget::owner);
}

Ref<SceneObject> MakeList() {
    const Ref<SceneObject> list = SceneObject::Create("List");
    for (int row = 0; row < 50; ++row) {
        const Ref<SceneObject> object = SceneObject::Create("Row", &list->GetTransform());
        object->GetTransform().SetLocalPosition({0, float(row) * 10, 0});
        for (int i = 0; i < 4; ++i) {
            const Ref<BenchWidget> widget = object->AddComponent<BenchWidget>();
            widget->text = "A label";
            widget->color = {255, 128, 0, 255};
            widget->width = 100;
            widget->height = 20;
            widget->owner = list;
        }
    }
    return list;
}

void Remove(const Ref<SceneObject>& object) {
    DestroyImmediate(object);
    Destruction::FreeMemory();
}

const FigureRegistration cloning("template-cloning", [] {
    const Ref<SceneObject> original = MakeList();
    return Figure{.ours = [original] { Remove(Clone(*original)); },
                  .reference = [] { Remove(MakeList()); },
                  .mostRatio = 5,
                  .referenceText = "code that makes the same 200 components through the same calls"};
});

} // namespace
