#pragma once

#include "ui/components/AbstractStateAddon.h"
#include "ui/render/images/UISprite.h"

#include <span>

// Shows another sprite of the atlas in each state. An empty name shows none.
class AbstractSpriteNameStateAddon : public AbstractStateAddon<UISprite> {
public:
    const std::string& NormalSpriteName() const { return normalSpriteName; }
    void SetNormalSpriteName(const std::string& value) { ChangeValue(normalSpriteName, value, UIState::Normal); }
    const std::string& OverSpriteName() const { return overSpriteName; }
    void SetOverSpriteName(const std::string& value) { ChangeValue(overSpriteName, value, UIState::Over); }
    const std::string& DownSpriteName() const { return downSpriteName; }
    void SetDownSpriteName(const std::string& value) { ChangeValue(downSpriteName, value, UIState::Down); }
    const std::string& DisabledSpriteName() const { return disabledSpriteName; }
    void SetDisabledSpriteName(const std::string& value) { ChangeValue(disabledSpriteName, value, UIState::Disabled); }
    const std::string& DraggedSpriteName() const { return draggedSpriteName; }
    void SetDraggedSpriteName(const std::string& value) { ChangeValue(draggedSpriteName, value, UIState::Dragged); }
    const std::string& DraggedOverSpriteName() const { return draggedOverSpriteName; }
    void SetDraggedOverSpriteName(const std::string& value) {
        ChangeValue(draggedOverSpriteName, value, UIState::DraggedOver);
    }
    // All six, in the order of the states.
    void SetSprites(std::span<const std::string, 6> names);

    // The target's.
    Ref<UIAtlas> Atlas() const;
    void SetAtlas(const Ref<UIAtlas>& value);

    // What the target shows now is right for all states.
    void InitializeDefaultSpriteNames();

protected:
    void OnAwake() override;
    void UpdateState(UIState state) override;

private:
    std::string normalSpriteName;
    std::string overSpriteName;
    std::string downSpriteName;
    std::string disabledSpriteName;
    std::string draggedSpriteName;
    std::string draggedOverSpriteName;
    // The last two names had their defaults once.
    bool upgradedAbstractSpriteNameStateAddonWithDraggedStates = false;

    REFLECTED(AbstractSpriteNameStateAddon);
};

// The sprite of the group's background, or its component's own. It is looked for once. Without names it keeps its picture.
class SpriteNameStateAddon final : public AbstractSpriteNameStateAddon {
public:
    Ref<UISprite> Target() const override;
    void SetTarget(const Ref<UISprite>& value) override;

protected:
    void HandleStart() override;

private:
    mutable Kavrin::Util::BaseLib::NLazy<Ref<UISprite>> sprite;

    REFLECTED(SpriteNameStateAddon);
};

// Another sprite. Setting it takes its picture for all states.
class CustomSpriteNameStateAddon final : public AbstractSpriteNameStateAddon {
public:
    Ref<UISprite> Target() const override { return sprite; }
    void SetTarget(const Ref<UISprite>& value) override;

private:
    Ref<UISprite> sprite;

    REFLECTED(CustomSpriteNameStateAddon);
};
