#include "ui/render/text/LabelWithPredefinedPlaceholders.h"

#include "core/text/StringExtensions.h"
#include "ui/addons/SpriteNameStateAddon.h"
#include "ui/components/GuiUtil.h"

using Kavrin::Util::BaseLib::StringExtensions::CountStringOccurrences;

DESCRIBE(PlaceholderPicture) { type.Base<NComponent>().Field("label", &PlaceholderPicture::label); }

DESCRIBE(LabelWithPredefinedPlaceholders) {
    type.Base<UILabel>()
        PRIVATE_FIELDS(LabelWithPredefinedPlaceholders, instantiatedPlaceholderSprites, otherPictures);
}

void LabelWithPredefinedPlaceholders::OnAwake() {
    // A copy of a label alone still knows the pictures of the original.
    if (std::ranges::any_of(instantiatedPlaceholderSprites,
                            [this](const auto& picture) { return !picture || picture->label.Get() != this; })) {
        instantiatedPlaceholderSprites.clear();
        SetPlaceholders(PlaceholderList());
    }
    UILabel::OnAwake();
}

void LabelWithPredefinedPlaceholders::OnStart() {
    UILabel::OnStart();
    if (instantiatedPlaceholderSprites.empty())
        SetText(std::string(OriginalText()));
}

void LabelWithPredefinedPlaceholders::HandleDestroy() {
    for (const Ref<PlaceholderPicture>& picture : instantiatedPlaceholderSprites)
        if (picture)
            Destroy(&picture->GetSceneObject());
    UILabel::HandleDestroy();
}

void LabelWithPredefinedPlaceholders::SetText(const std::string& value) {
    // Before, there is nothing to put the pictures beside.
    if (IsAwake() && MyComponentExists()) {
        const bool isComplete = std::ranges::all_of(instantiatedPlaceholderSprites, [](const auto& p) { return bool(p); });
        if (value == OriginalText() && !instantiatedPlaceholderSprites.empty() && isComplete)
            return;
        SetPlaceholders(value);
    }
    UILabel::SetText(value);
}

void LabelWithPredefinedPlaceholders::SetPlaceholders(const std::string& text) {
    SetUsesPlaceholders(true);
    std::size_t count = 0;
    if (text.find('{') != std::string::npos && MyComponent()->Parent()) {
        Ref<UIAtlas> atlas;
        for (const PlaceholderSettings& settings : AllPredefinedPlaceholders())
            for (int i = CountStringOccurrences(text, settings.Placeholder); i > 0; --i) {
                if (!atlas)
                    atlas = PlaceholdersAtlas();
                ShowPicture(count++, settings, atlas);
            }
    }
    if (count == 0 && instantiatedPlaceholderSprites.empty())
        return;
    for (std::size_t i = count; i < instantiatedPlaceholderSprites.size(); ++i)
        if (const Ref<PlaceholderPicture>& picture = instantiatedPlaceholderSprites[i]) {
            picture->SetVisible(false);
            Destroy(&picture->GetSceneObject());
        }
    instantiatedPlaceholderSprites.resize(count);
    Placeholders()->resize(count);
    MarkAsChanged(true);
}

void LabelWithPredefinedPlaceholders::ShowPicture(std::size_t index, const PlaceholderSettings& settings,
                                                  const Ref<UIAtlas>& atlas) {
    if (index >= instantiatedPlaceholderSprites.size())
        instantiatedPlaceholderSprites.resize(index + 1);
    if (index >= Placeholders()->size())
        Placeholders()->resize(index + 1);

    Ref<PlaceholderPicture>& picture = instantiatedPlaceholderSprites[index];
    if (!picture) {
        const Ref<NGroup> parent = MyComponent()->Parent();
        picture = GuiUtil::InstantiateNComponent<PlaceholderPicture>(parent, "placeholder" + std::to_string(index));
        picture->label = Ref<UILabel>(this);
        picture->SetWidget<UISprite>();
        picture->ForceParentChange(parent);
    }
    picture->SetVisible(false);
    picture->SetIncludeInLayout(false);
    const auto other = otherPictures.find(settings.SpriteName);
    const std::string& name = other == otherPictures.end() ? settings.SpriteName : other->second;
    const Ref<UISprite> sprite = picture->Sprite();
    sprite->SetAtlas(atlas);
    sprite->SetSpriteName(name);
    sprite->SetAspectRatioConstraint(UIImageWidget::AspectRatioConstraints::AspectFit);
    sprite->SetDepth(Depth() - 1);
    picture->SetAlpha(settings.Alpha * MyComponent()->Alpha());

    Ref<SpriteNameStateAddon> states = picture->GetComponent<SpriteNameStateAddon>();
    if (!states)
        states = picture->GetSceneObject().AddComponent<SpriteNameStateAddon>();
    states->SetNormalSpriteName(name);
    states->SetOverSpriteName(name);
    states->SetDownSpriteName(name);
    states->SetDisabledSpriteName(settings.ChangesSpriteWhenDisabled() ? settings.DisabledSpriteName : name);

    UIFontPlaceholderProperties& place = (*Placeholders())[index];
    place.Placeholder = settings.Placeholder;
    place.Content = Ref<NComponent>(picture);
    place.DesiredRatio = settings.AspectRatio;
    place.HeightMultiplier = settings.HeightMultiplier;
    place.RelativeHorizontalPadding = settings.RelativeHorizontalPadding;
    place.ContentVisible = false;
}
