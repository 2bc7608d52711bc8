#pragma once

#include "ui/addons/PlaceholderSettings.h"
#include "ui/components/NComponent.h"
#include "ui/render/text/UILabel.h"

#include <map>
#include <span>

class UIAtlas;

// A small picture in the text of a label. It lies beside the label's component.
class PlaceholderPicture final : public NComponent {
public:
    Ref<UILabel> label; // that it belongs to

    REFLECTED(PlaceholderPicture);
};

// A label that shows small pictures where markers such as "{c}" stand in its text.
class LabelWithPredefinedPlaceholders : public UILabel {
public:
    void SetText(const std::string& value) override;
    // Makes the pictures for the text, and hides them until the label is drawn with it.
    void SetPlaceholders(const std::string& text);
    using UILabel::SetPlaceholders;

    virtual Ref<UIAtlas> PlaceholdersAtlas() const = 0;
    virtual std::span<const PlaceholderSettings> AllPredefinedPlaceholders() const = 0;

protected:
    void OnAwake() override;
    void OnStart() override;
    void HandleDestroy() override;

private:
    void ShowPicture(std::size_t index, const PlaceholderSettings& settings, const Ref<UIAtlas>& atlas);

    std::vector<Ref<PlaceholderPicture>> instantiatedPlaceholderSprites;
    std::map<std::string, std::string> otherPictures; // in place of the usual ones, by their sprites

    REFLECTED(LabelWithPredefinedPlaceholders);
};
