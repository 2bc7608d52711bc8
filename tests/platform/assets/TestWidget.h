#pragma once

#include "platform/assets/DataAsset.h"
#include "platform/math/Color.h"
#include "platform/math/Vector2.h"
#include "platform/scene/SceneObject.h"

#include <map>

// Components and records that the files of this folder use.

struct Style {
    int margin = 1;
    int padding = 2;
    std::vector<Color32> colors;

    REFLECT(Style, margin, padding, colors);
};

class Widget : public Component {
    REFLECTED(Widget);

public:
    const std::string& Text() const { return text; }
    void SetText(const std::string& value) {
        if (value.empty())
            throw std::length_error("too short");
        text = "(" + value + ")";
    }

    std::string text;
    Vector2 size{10, 20};
    Color color = Color::White;
    Style style;
    std::map<std::string, int> counts;
    Ref<Widget> label;
    Ref<SceneObject> owner;
    Ref<Widget> prefab;
    std::vector<Ref<Transform>> targets;
    std::string textWhenWaking;

    static inline std::vector<std::string> events;

protected:
    void HandleWake() override {
        textWhenWaking = text;
        events.push_back(Name() + " wakes");
    }
    void HandleStart() override { events.push_back(Name() + " starts"); }
    void HandleDestroy() override { events.push_back(Name() + " ends"); }
};

class SpecialWidget final : public Widget {
    REFLECTED(SpecialWidget);
};

enum class MarkerKind { Round = 1, Big = 2, Red = 4 };
REFLECT_ENUM(MarkerKind, Round, Big, Red);

class Marker : public Component {
    REFLECTED(Marker);

public:
    MarkerKind kind = MarkerKind::Red;
};

class PriceList : public DataAsset {
    REFLECTED(PriceList);

public:
    std::vector<std::string> names;
    std::map<std::string, float> prices;
    Ref<Widget> button;
};
