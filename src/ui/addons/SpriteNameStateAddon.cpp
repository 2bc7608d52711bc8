/*
 * Gives a sprite the name that belongs to its component's state. The base class keeps six names,
 * and UpdateState writes the right one to whatever Target() returns; without a target nothing
 * happens. One derived class finds its target itself, the other is told it. Both can take the name
 * shown at that moment for all states.
 */
#include "ui/addons/SpriteNameStateAddon.h"

#include "core/text/StringExtensions.h"
#include "ui/components/NGroup.h"

DESCRIBE(AbstractSpriteNameStateAddon) {
    using Addon = AbstractSpriteNameStateAddon;
    type.Base<AbstractStateAddon<UISprite>>()
        PRIVATE_FIELDS(Addon, normalSpriteName, overSpriteName, downSpriteName, disabledSpriteName, draggedSpriteName,
                       draggedOverSpriteName)
        .PrivateField("upgradedAbstractSpriteNameStateAddonWithDraggedStates",
                      &Addon::upgradedAbstractSpriteNameStateAddonWithDraggedStates);
}
DESCRIBE(SpriteNameStateAddon) { type.Base<AbstractSpriteNameStateAddon>(); }
DESCRIBE(CustomSpriteNameStateAddon) {
    type.Base<AbstractSpriteNameStateAddon>().PrivateField("sprite", &CustomSpriteNameStateAddon::sprite);
}

// Blank dragged names take the normal one a single time, so a name emptied afterwards stays empty
// at a later wake.
void AbstractSpriteNameStateAddon::OnAwake() {
    if (std::exchange(upgradedAbstractSpriteNameStateAddonWithDraggedStates, true))
        return;
    for (std::string* const name : {&draggedSpriteName, &draggedOverSpriteName})
        if (Kavrin::Util::BaseLib::StringExtensions::IsNullOrWhiteSpace(*name))
            *name = normalSpriteName;
}

void AbstractSpriteNameStateAddon::UpdateState(UIState state) {
    // The state's number is the index, so this order must match UIState, as must that of
    // SetSprites.
    const std::string* const names[] = {&normalSpriteName,   &overSpriteName,    &downSpriteName,
                                        &disabledSpriteName, &draggedSpriteName, &draggedOverSpriteName};
    if (const Ref<UISprite> target = Target())
        target->SetSpriteName(*names[int(state)]);
}

void AbstractSpriteNameStateAddon::SetSprites(std::span<const std::string, 6> names) {
    SetNormalSpriteName(names[0]);
    SetOverSpriteName(names[1]);
    SetDownSpriteName(names[2]);
    SetDisabledSpriteName(names[3]);
    SetDraggedSpriteName(names[4]);
    SetDraggedOverSpriteName(names[5]);
}

Ref<UIAtlas> AbstractSpriteNameStateAddon::Atlas() const {
    const Ref<UISprite> target = Target();
    return target ? target->Atlas() : Ref<UIAtlas>();
}

void AbstractSpriteNameStateAddon::SetAtlas(const Ref<UIAtlas>& value) {
    const Ref<UISprite> target = Target();
    if (!target || target->Atlas() == value)
        return;
    target->SetAtlas(value);
    target->MarkAsChanged(true);
}

// Writes the fields directly rather than through the setters. Without a target the names stay as
// they are.
void AbstractSpriteNameStateAddon::InitializeDefaultSpriteNames() {
    if (const Ref<UISprite> target = Target())
        normalSpriteName = overSpriteName = downSpriteName = disabledSpriteName = draggedSpriteName =
            draggedOverSpriteName = target->SpriteName();
}

Ref<UISprite> SpriteNameStateAddon::Target() const {
    // The sprite found is kept, so a background exchanged later isn't noticed. A group with no
    // background falls back to the component's own sprite.
    if (!sprite.IsAssigned()) {
        const Ref<NGroup> group = MyComponent().As<NGroup>();
        const Ref<NComponent> background = group ? group->Background() : nullptr;
        sprite = background ? background->Sprite() : MyComponent()->Sprite();
    }
    return sprite.Value();
}

void SpriteNameStateAddon::SetTarget(const Ref<UISprite>&) {
    throw Exception("Cannot set sprite explicitly on GroupBackgroundSpriteStateAddon");
}

void SpriteNameStateAddon::HandleStart() {
    // Only these four names decide, but all six are then filled.
    if (NormalSpriteName().empty() && OverSpriteName().empty() && DownSpriteName().empty() &&
        DisabledSpriteName().empty())
        InitializeDefaultSpriteNames();
    AbstractSpriteNameStateAddon::HandleStart();
}

void CustomSpriteNameStateAddon::SetTarget(const Ref<UISprite>& value) {
    if (sprite == value)
        return;
    sprite = value;
    // The names must be taken from the new sprite before UpdateState, which would otherwise put
    // the old ones on it.
    InitializeDefaultSpriteNames();
    UpdateState(MyComponent()->CurrentUIState());
}
