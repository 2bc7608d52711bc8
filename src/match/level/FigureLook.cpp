#include "match/level/FigureLook.h"

#include "platform/math/Random.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>
#include <bit>

namespace {

// Of his materials.
constexpr int KitSlot = 0;
constexpr int SkinSlot = 1;
constexpr int HairSlot = 2;

} // namespace

DESCRIBE(FigureLook) {
    type.Base<Component>()
        PRIVATE_FIELDS(FigureLook, men, numbers, boots, skins, hairColors);
}

int FigureLook::FirstFree(int wish, int count, int FigureLook::*choice) const {
    const std::vector<Ref<FigureLook>> all = FindAll<FigureLook>();
    for (int i = 0; i < count; ++i) {
        const int next = (wish + i) % count;
        const auto has = [&](const Ref<FigureLook>& other) { return (*other).*choice == next; };
        if (std::none_of(all.begin(), all.end(), has))
            return next;
    }
    return wish;
}

void FigureLook::HandleWillBeDrawn() {
    if (std::exchange(isChosen, true))
        return;
    const auto body = GetComponent<SkinnedMeshRenderer>();
    Random random(std::bit_cast<std::uint32_t>(GetTransform().WorldScale().y));
    skin = FirstFree(random.Range(0, int(skins.size())), int(skins.size()), &FigureLook::skin);
    const int hairs = int(hairColors.size() / skins.size());
    Color hair = hairColors[std::size_t(skin * hairs + random.Range(0, hairs))];
    hair.a = body->OwnMaterial(HairSlot)->GetColor("_Color").a;
    body->OwnMaterial(HairSlot)->SetColor("_Color", hair);
    body->OwnMaterial(SkinSlot)->SetMainTexture(skins[std::size_t(skin)]);
    if (!men.empty()) {
        man = FirstFree(random.Range(0, int(men.size())), int(men.size()), &FigureLook::man);
        body->SetSharedMesh(men[std::size_t(man)]);
    }
    if (!boots.empty())
        body->OwnMaterial(KitSlot)->SetColor("_BootsColor", boots[std::size_t(random.Range(0, int(boots.size())))]);
    if (numbers > 0) {
        number = FirstFree(random.Range(0, numbers), numbers, &FigureLook::number);
        body->OwnMaterial(KitSlot)->SetFloat("_Number", float(number + 2));
    }
}
