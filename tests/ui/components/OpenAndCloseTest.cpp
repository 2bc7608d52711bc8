#include "../InterfaceTest.h"

#include "platform/render/Camera.h"
#include "platform/render/PicturesAtRest.h"
#include "ui/render/core/UIPanelRefresher.h"

#include <malloc.h>

// Only there in builds with the address sanitizer, which does the counting then.
extern "C" std::size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

namespace {

std::size_t HeapInUse() {
    WaitForPictures();
    return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : mallinfo2().uordblks;
}

struct Census {
    std::size_t objects = FindAll<Transform>(true).size();
    std::size_t components = FindAll<Component>(true).size();
    std::size_t cameras = FindAll<Camera>(true).size();
    int panels = UIPanelRefresher::Instance().PanelCount();
    int roots = NRoot::AllInstances().Count();

    bool operator==(const Census&) const = default;
};

class OpenAndClose : public InterfaceTest, public testing::WithParamInterface<const char*> {
protected:
    void Repeat(int times) {
        for (int i = 0; i < times; ++i) {
            const Ref<SceneObject> page = Clone(*AssetStore::Get().Load<SceneObject>(GetParam()));
            Step(3);
            Destroy(page);
            Step(2);
        }
    }
};

// Twenty times leave what one leaves. What grows on the heap are handlers, materials and whatever else has no place in a
// scene; a little comes and goes with the pools.
TEST_P(OpenAndClose, LeavesNothing) {
    Repeat(1);
    const Census once;
    Repeat(9);
    const std::size_t heap = HeapInUse();
    Repeat(10);
    EXPECT_LT(double(HeapInUse()) - double(heap), 10 * 1000);
    EXPECT_TRUE(Census() == once);
    EXPECT_EQ(log.Count(LogLevel::Error) + log.Count(LogLevel::Exception), 0);
}

INSTANTIATE_TEST_SUITE_P(Pages, OpenAndClose,
                         testing::Values("ui/gallery/rows", "ui/gallery/layouts", "ui/gallery/states", "ui/gallery/depth",
                                         "ui/reference/home", "ui/reference/squad", "ui/reference/alert"));

} // namespace
