#include "match/level/FigureLook.h"

#include "platform/math/Random.h"
#include "platform/scene/SceneObject.h"

#include <bit>

namespace {

// Of his materials.
constexpr int SkinSlot = 1;
constexpr int HairSlot = 2;

} // namespace

DESCRIBE(FigureLook) {
    type.Base<Component>()
        .PrivateField("skins", &FigureLook::skins)
        .PrivateField("hairColors", &FigureLook::hairColors);
}

void FigureLook::HandleWillBeDrawn() {
    if (std::exchange(isChosen, true))
        return;
    const auto body = GetComponent<SkinnedMeshRenderer>();
    Random random(std::bit_cast<std::uint32_t>(GetTransform().WorldScale().y));
    const int skin = random.Range(0, int(skins.size()));
    const int hairs = int(hairColors.size() / skins.size());
    Color hair = hairColors[std::size_t(skin * hairs + random.Range(0, hairs))];
    hair.a = body->OwnMaterial(HairSlot)->GetColor("_Color").a;
    body->OwnMaterial(HairSlot)->SetColor("_Color", hair);
    body->OwnMaterial(SkinSlot)->SetMainTexture(skins[std::size_t(skin)]);
}
