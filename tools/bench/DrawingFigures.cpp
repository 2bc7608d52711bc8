#include "Figure.h"

#include "core/logger/NLog.h"
#include "engine/startup/AppInitializer.h"
#include "platform/render/Screen.h"
#include "settings/gui/GuiSettings.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NRoot.h"
#include "ui/render/core/UIPanelRefresher.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/text/UILabel.h"

#include <imgui.h>

namespace {

constexpr float Width = 800;
constexpr float Height = 1422;

struct Box {
    float x;
    float y;
    float width;
    float height;
};

// A thousand widgets as the home screen mixes them.
constexpr int Labels = 350;
constexpr int Sprites = 580;
constexpr int Pictures = 70;

bool HasOutline(int label) { return label % 5 < 2; }
bool IsSliced(int sprite) { return sprite % 3 == 0; }
std::string TextOf(int label) { return label % 7 == 0 ? "Play for 250 coins" : std::to_string(label * 37) + " pts"; }

Box BoxAt(int index, float width, float height) {
    return {float(index * 53 % int(Width - width)), float(index * 29 % int(Height - height)), width, height};
}

// The same with widgets.
struct Screenful {
    Ref<NRoot> root;
    std::vector<Ref<NComponent>> all;
    std::vector<Ref<UILabel>> labels;

    Screenful() {
        Screen::SetResolution(int(Width), int(Height), false);
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        root = NRootCreator::CreateNRoot(GuiSettings::Instance().GuiLayer, "Screenful");
        for (int i = 0; i < Sprites; ++i) {
            const Ref<UISprite> sprite = Add(BoxAt(i, 60, 60))->SetWidget<UISprite>();
            sprite->SetAtlas(GuiSettings::Instance().CommonAtlas());
            sprite->SetSpriteName(IsSliced(i) ? "Smooth" : "X");
            sprite->SetSpriteType(IsSliced(i) ? UIImageWidget::Type::Sliced : UIImageWidget::Type::Simple);
        }
        for (int i = 0; i < Pictures; ++i) {
            const Ref<UITexture> picture = Add(BoxAt(i, 90, 90))->SetWidget<UITexture>();
            picture->SetMainTexture(&Texture::White());
            picture->SetDepth(1);
        }
        for (int i = 0; i < Labels; ++i) {
            const Ref<UILabel> label = Add(BoxAt(i, 200, 30))->SetWidget<UILabel>();
            label->SetOriginalFontSize(22);
            label->SetEffectStyle(HasOutline(i) ? UILabel::Effect::Outline : UILabel::Effect::None);
            label->SetText(TextOf(i));
            labels.push_back(label);
        }
        for (int i = 0; i < 3; ++i)
            UIPanelRefresher::Instance().LateFrame();
    }

    Ref<NComponent> Add(const Box& box) {
        const Ref<NComponent> component = GuiUtil::InstantiateNComponent<NComponent>(root, "Part");
        component->MoveTo(box.x, box.y);
        component->NBaseComponent::Resize(box.width, box.height);
        all.push_back(component);
        return component;
    }
};

// What every frame of a library costs that keeps nothing: all corners anew.
class Immediate {
public:
    Immediate() {
        ImGui::CreateContext();
        ImGuiIO& io = ImGui::GetIO();
        io.DisplaySize = {Width, Height};
        io.IniFilename = nullptr;
        unsigned char* pixels = nullptr;
        int width = 0;
        int height = 0;
        io.Fonts->GetTexDataAsRGBA32(&pixels, &width, &height);
        ImGui::NewFrame();
        for (int i = 0; i < Labels; ++i)
            texts.push_back(TextOf(i));
        list = std::make_unique<ImDrawList>(ImGui::GetDrawListSharedData());
    }

    void Draw() {
        const auto atlas = ImTextureID(1);
        list->_ResetForNewFrame();
        list->PushClipRectFullScreen();
        list->PushTextureID(atlas);
        for (int i = 0; i < Sprites; ++i) {
            const Box box = BoxAt(i, 60, 60);
            if (!IsSliced(i)) {
                list->AddImage(atlas, {box.x, box.y}, {box.x + box.width, box.y + box.height});
                continue;
            }
            const float x[] = {box.x, box.x + 18, box.x + box.width - 18, box.x + box.width};
            const float y[] = {box.y, box.y + 18, box.y + box.height - 18, box.y + box.height};
            for (int column = 0; column < 3; ++column)
                for (int row = 0; row < 3; ++row)
                    list->AddImage(atlas, {x[column], y[row]}, {x[column + 1], y[row + 1]});
        }
        for (int i = 0; i < Pictures; ++i) {
            const Box box = BoxAt(i, 90, 90);
            list->AddImage(ImTextureID(std::intptr_t(2 + i)), {box.x, box.y}, {box.x + box.width, box.y + box.height});
        }
        list->PushTextureID(ImGui::GetFont()->ContainerAtlas->TexID);
        for (int i = 0; i < Labels; ++i) {
            const Box box = BoxAt(i, 200, 30);
            const std::string& text = texts[std::size_t(i)];
            if (HasOutline(i))
                for (const ImVec2 offset : {ImVec2{1, 1}, ImVec2{1, -1}, ImVec2{-1, 1}, ImVec2{-1, -1}})
                    list->AddText({box.x + offset.x, box.y + offset.y}, IM_COL32_BLACK, text.data(),
                                  text.data() + text.size());
            list->AddText({box.x, box.y}, IM_COL32_WHITE, text.data(), text.data() + text.size());
        }
        Keep(list->VtxBuffer.Data);
    }

private:
    std::unique_ptr<ImDrawList> list;
    std::vector<std::string> texts;
};

void Register(const char* name, double mostRatio, void (*change)(Screenful& screen, int frame)) {
    static_cast<void>(FigureRegistration(name, [mostRatio, change] {
        const auto screen = std::make_shared<Screenful>();
        const auto immediate = std::make_shared<Immediate>();
        return Figure{.ours =
                          [screen, change, frame = 0]() mutable {
                              change(*screen, ++frame);
                              UIPanelRefresher::Instance().LateFrame();
                          },
                      .reference = [immediate] { immediate->Draw(); },
                      .mostRatio = mostRatio,
                      .referenceText = "Dear ImGui making the corners of the same 1,000 widgets"};
    }));
}

const bool areRegistered = [] {
    Register("ui-still", 0.1, [](Screenful&, int) {});
    Register("ui-one-label", 1, [](Screenful& screen, int frame) {
        screen.labels[40]->SetText(std::to_string(frame % 1000));
    });
    Register("ui-moving", 5, [](Screenful& screen, int frame) {
        for (const Ref<NComponent>& component : screen.all)
            component->MoveBy(frame % 2 == 0 ? 1.0f : -1.0f, 0);
    });
    return true;
}();

} // namespace
