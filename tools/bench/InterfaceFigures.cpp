#include "Figure.h"

#include "platform/render/Screen.h"
#include "settings/gui/GuiSettings.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NRoot.h"

namespace {

// Ten sections of ten rows, each with nine parts: 1,000 components with the rows, all of which can be touched.
struct Page {
    Ref<NRoot> root = NRootCreator::CreateNRoot(GuiSettings::Instance().GuiLayer, "Page");
    std::vector<NComponent*> clickable;

    Page() {
        for (int i = 0; i < 10; ++i) {
            const Ref<NGroup> section = GuiUtil::InstantiateNComponent<NGroup>(root, "Section");
            section->MoveTo(0, float(i) * 140);
            section->NBaseComponent::Resize(800, 140);
            for (int j = 0; j < 10; ++j) {
                const Ref<NGroup> row = GuiUtil::InstantiateNComponent<NGroup>(section, "Row");
                row->MoveTo(0, float(j) * 14);
                row->NBaseComponent::Resize(800, 14);
                for (int k = 0; k < 9; ++k) {
                    const Ref<NComponent> part = GuiUtil::InstantiateNComponent<NComponent>(row, "Part");
                    part->MoveTo(float(k) * 80, 0);
                    part->NBaseComponent::Resize(80, 14);
                    part->SetClickable(true);
                    clickable.push_back(part.Get());
                }
                row->SetClickable(true);
                clickable.push_back(row.Get());
            }
        }
    }
};

const FigureRegistration touching("touch-hit", [] {
    Screen::SetResolution(800, 1422, false);
    const auto page = std::make_shared<Page>();
    page->root->ForceScreenChange();
    const Transform& place = page->clickable.back()->GetTransform();
    // The last row's free end.
    const Vector3 target = place.TransformPoint({790, -7, 0});
    const Ray ray(target - Vector3::Forward, Vector3::Forward);
    return Figure{.ours = [page, ray] { Keep(NComponent::Raycast(ray, -1)); },
                  .reference =
                      [page, ray] {
                          const NComponent* hit = nullptr;
                          for (const NComponent* component : page->clickable) {
                              const Transform& transform = component->GetTransform();
                              const Vector3 origin = transform.InverseTransformPoint(ray.origin);
                              const Vector3 direction = transform.InverseTransformVector(ray.direction);
                              const Vector3 point = origin - direction * (origin.z / direction.z);
                              if (point.x > 0 && point.x < component->Width() && point.y < 0 &&
                                  point.y > -component->Height()) {
                                  hit = component;
                                  break;
                              }
                          }
                          Keep(hit);
                      },
                  .mostRatio = 0.5,
                  .referenceText = "a plain loop that takes the ray into the space of each of 1,000 components"};
});

} // namespace
