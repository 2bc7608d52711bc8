#include "../InterfaceTest.h"

#include "core/text/StringExtensions.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Text.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "settings/fonts/FontSettings.h"
#include "settings/localization/NLocalizationZU.h"
#include "settings/localization/RTL.h"
#include "ui/addons/FontSizeSyncAddon.h"
#include "ui/controls/NLabel.h"
#include "ui/render/core/UIDrawCall.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/LabelStyle.h"
#include "ui/render/text/LabelTX.h"

#include <random>

using Kavrin::Gui::Addons::FontSizeSyncAddon;
using Kavrin::Util::Localization::LanguageInfo;

class LabelTest : public InterfaceTest {
protected:
    template <class T = UILabel>
    Ref<T> AddLabel(const std::string& text, float width = 400, float height = 40, int fontSize = 30) {
        const Ref<NComponent> component = Add(root, "Label", 50, 100, width, height);
        const Ref<T> label = component->SetWidget<T>();
        label->SetPivot(Pivot::TopLeft);
        label->SetOriginalFontSize(fontSize);
        label->SetText(text);
        return label;
    }
    static int Corners(const UILabel& label) { return label.Geometry->verts.size; }

    Ref<NRoot> root = MakeRoot();
};

TEST_F(LabelTest, TextsShrinkOrEndInDots) {
    const Ref<UILabel> label = AddLabel("Daily reward", 400, 40);
    EXPECT_EQ(label->ProcessedText(), "Daily reward");
    EXPECT_EQ(label->PrintFontSize(), 30);
    EXPECT_FALSE(label->LastTextDidNotFit());
    const float width = label->PrintedTextSize().x;

    label->SetMaxLineCount(1);
    label->MyComponent()->NBaseComponent::Resize(width * 0.75f, 40);
    label->SetClipWithThreeDots(true);
    EXPECT_THAT(label->ProcessedText(), testing::MatchesRegex("Daily r?e?w?\\.\\.\\."));
    EXPECT_LE(label->PrintedTextSize().x, width * 0.75f);
    EXPECT_TRUE(label->LastTextDidNotFit());
    label->SetText("Time until the reward:");
    EXPECT_TRUE(label->ProcessedText().ends_with("..:")) << label->ProcessedText();

    label->SetFontSizeShrinkingAllowed(true);
    label->SetText("Daily reward");
    EXPECT_EQ(label->ProcessedText(), "Daily reward");
    EXPECT_EQ(label->PrintFontSize(), 22);
    EXPECT_LE(label->PrintedTextSize().x, width * 0.75f);

    label->SetMaxLineCount(2);
    label->SetText("one\ntwo\nthree");
    EXPECT_TRUE(label->ProcessedText().ends_with("two...")) << label->ProcessedText();
    EXPECT_TRUE(label->LastTextDidNotFit());
}

TEST_F(LabelTest, LongNamesStayReadable) {
    const Ref<UILabel> label = AddLabel("Wolfeschlegelsteinha", 120, 45);
    label->SetSupportEncoding(false);
    label->SetFontSizeShrinkingAllowed(true);
    label->SetClipWithThreeDots(true);
    label->SetMaxLineCount(1);
    EXPECT_TRUE(label->ProcessedText().ends_with("...")) << label->ProcessedText();
    EXPECT_GE(label->PrintFontSize(), 16);
    label->SetMaxLineCount(2);
    EXPECT_THAT(label->ProcessedText(), testing::MatchesRegex("Wolfes[a-z]*\n[a-z]*ha"));
    EXPECT_GE(label->PrintFontSize(), 16);
    label->SetSupportEncoding(true);
    EXPECT_EQ(label->ProcessedText(), "Wolfeschlegelsteinha") << "a text of the game is made for its place";
}

TEST_F(LabelTest, SettersKeepToTheirRules) {
    const Ref<UILabel> label = AddLabel("secret", 400, 40);
    label->SetPassword(true);
    EXPECT_EQ(label->ProcessedText(), "******");
    EXPECT_EQ(label->MaxLineCount(), 1);
    EXPECT_FALSE(label->SupportEncoding());
    label->SetShowLastPasswordChar(true);
    EXPECT_EQ(label->ProcessedText(), "*****t");
    label->SetMaxLineCount(-3);
    EXPECT_EQ(label->MaxLineCount(), 0);
    EXPECT_FALSE(label->Password());
    label->SetLineSpacing(0.5f);
    EXPECT_EQ(label->LineSpacing(), 1);
    label->SetTextCase(UILabel::Case::Uppercase);
    label->SetSupportEncoding(true);
    label->SetText("[b]Straße[/b]");
    EXPECT_EQ(label->ProcessedText(), "[b]STRASSE[/b]");
    label->SetFontName("no such font");
    EXPECT_FALSE(label->GetFont());
    EXPECT_THROW(FontSettings::Instance().CacheFont("none", nullptr), Exception);
}

TEST_F(LabelTest, GrowsWithItsText) {
    const Ref<UILabel> label = AddLabel("one two three four five six seven", 300, 10);
    label->SetLineSpacing(1.4f);
    label->SetFitToTextVertically(true);
    Step();
    EXPECT_EQ(label->ProcessedText(), "one two three four\nfive six seven");
    EXPECT_EQ(label->MyComponent()->Height(), 2 * 42);
    EXPECT_EQ(label->MyComponent()->Width(), 300);
}

TEST_F(LabelTest, EffectsAreCopiesBelowTheLetters) {
    const Ref<UILabel> label = AddLabel("abc");
    Step();
    ASSERT_EQ(Corners(*label), 12);
    const Vector3 corner = label->Geometry->verts[0];
    label->SetEffectColor(Color::Red);
    label->SetEffectStyle(UILabel::Effect::Shadow);
    Step();
    ASSERT_EQ(Corners(*label), 24);
    EXPECT_EQ(label->Geometry->verts[0], corner + (Vector3{1, -1, 0}));
    EXPECT_EQ(label->Geometry->verts[12], corner);
    label->SetEffectStyle(UILabel::Effect::Outline);
    label->MyComponent()->SetAlpha(0.5f);
    Step();
    ASSERT_EQ(Corners(*label), 60);
    EXPECT_EQ(label->Geometry->verts[48], corner);
    EXPECT_EQ(label->Geometry->cols[0], (Color32{255, 0, 0, 128}));
    EXPECT_EQ(label->Geometry->cols[48], (Color32{255, 255, 255, 128}));
}

TEST_F(LabelTest, PicturesStandInTheText) {
    const Ref<LabelTX> label = AddLabel<LabelTX>("{g} 5 or {c} 100");
    Step(2);
    const auto picture = [&](int index) {
        return root->FindChildByPath(std::vector<std::string>{"placeholder" + std::to_string(index)});
    };
    ASSERT_TRUE(picture(1));
    EXPECT_EQ(picture(0)->Sprite()->SpriteName(), "coin_icon");
    EXPECT_EQ(picture(1)->Sprite()->SpriteName(), "gem_icon");
    EXPECT_TRUE(picture(0)->GlobalVisible());
    EXPECT_EQ(picture(1)->X(), 50);
    EXPECT_GT(picture(0)->X(), 100);
    EXPECT_EQ(picture(0)->Height(), 36);

    // They go and fade along.
    const float x = picture(0)->X();
    label->MyComponent()->MoveBy(30, 0);
    label->MyComponent()->SetAlpha(0.5f);
    EXPECT_EQ(picture(0)->X(), x + 30);
    EXPECT_EQ(picture(0)->GlobalAlpha(), 0.5f);
    label->MyComponent()->SetVisible(false);
    EXPECT_FALSE(picture(0)->GlobalVisible());
    label->MyComponent()->SetVisible(true);
    label->GetSceneObject().SetActive(false);
    EXPECT_FALSE(picture(0)->GlobalVisible());
    label->MyComponent()->SetVisible(false);
    label->MyComponent()->SetVisible(true);
    Step(3);
    EXPECT_FALSE(picture(0)->GlobalVisible()) << "it stays away";
    label->GetSceneObject().SetActive(true);
    Step();
    EXPECT_TRUE(picture(0)->GlobalVisible());

    label->SetText("{c} 100");
    Step(2);
    EXPECT_FALSE(picture(1));
    EXPECT_TRUE(picture(0)->GlobalVisible());
    EXPECT_NEAR(picture(0)->X(), 80, 0.01f);

    // A copy has pictures of its own.
    const Ref<NComponent> copy = GuiUtil::InstantiateNComponent(root, label->MyComponent());
    Step(2);
    Destroy(&label->MyComponent()->GetSceneObject());
    Step(2);
    ASSERT_TRUE(picture(0));
    EXPECT_TRUE(picture(0)->GlobalVisible());
    copy->Label()->SetText("none");
    Step(2);
    EXPECT_FALSE(picture(0));

    // They go into another group with it, too.
    copy->Label()->SetText("{c} 100");
    Step(2);
    const Ref<NGroup> group = Add<NGroup>(root, "Group", 0, 500);
    copy->SetParent(group);
    Step(2);
    EXPECT_FALSE(picture(0));
    EXPECT_TRUE(group->FindChildByPath(std::vector<std::string>{"placeholder0"}));
}

// No lonely word in the last one, no further line and no broken word.
TEST_F(LabelTest, CentredLinesAreAboutAsLongAsOneAnother) {
    const Ref<LabelTX> label = AddLabel<LabelTX>("", 330, 200);
    const struct {
        const char *text, *lines;
    } cases[] = {{"Your first pack is here, open it!", "Your first pack\nis here, open it!"},
                 {"One line", "One line"},
                 {"Above\nYour first pack is here, open it!", "Above\nYour first pack\nis here, open it!"},
                 {"Go to Donaudampfschifffahrt", "Go to\nDonaudampfschifffahrt"}};
    for (const auto& [text, lines] : cases) {
        label->SetPivot(Pivot::Center);
        label->SetText(text);
        EXPECT_EQ(label->ProcessedText(), lines);
    }
    label->SetPivot(Pivot::TopLeft);
    label->SetText(cases[0].text);
    EXPECT_EQ(label->ProcessedText(), "Your first pack is here,\nopen it!") << "others fill their lines";
}

TEST_F(LabelTest, NamesTurnNoLineAround) {
    Kavrin::Util::BaseLib::StringExtensions::SetRightToLeftConverter([](std::string_view text, bool isLineLeftToRight) {
        return RTLService::RTL::Convert(text, RTLService::RTL::NumberFormat::Context, isLineLeftToRight);
    });
    const Ref<UILabel> label = AddLabel("\u05D0\u05D1 3 : 1 You");
    EXPECT_EQ(label->ProcessedText(), "\u05D1\u05D0 3 : 1 You");
    label->MyComponent()->NBaseComponent::Resize(260, 100);
    label->SetText("Play with \u05D0\u05D1 now and go home again");
    EXPECT_TRUE(label->ProcessedText().starts_with("Play with \u05D1\u05D0 ")) << label->ProcessedText();
    EXPECT_TRUE(label->ProcessedText().ends_with("again")) << label->ProcessedText();
    label->SetSupportEncoding(false); // somebody's own words
    label->SetText("\u05D0\u05D1 ok");
    EXPECT_EQ(label->ProcessedText(), "ok \u05D1\u05D0");
}

TEST_F(LabelTest, StylesFillInWhatTheyKnow) {
    const Ref<LabelStyle> heading = LabelStyle::Load("Heading");
    ASSERT_TRUE(heading);
    EXPECT_EQ(LabelStyle::Load("Heading"), heading);
    const Ref<UILabel> label = AddLabel("Shop");
    label->SetLetterSpacing(1.5f);
    label->MyComponent()->SetAlpha(0.5f);
    label->SetStyle(heading);
    EXPECT_EQ(label->OriginalFontSize(), 32);
    EXPECT_EQ(label->GetFontStyle(), FontStyle::BoldItalic); // from the parent
    EXPECT_EQ(label->EffectStyle(), UILabel::Effect::Outline);
    EXPECT_EQ(label->LetterSpacing(), 1.5f);
    EXPECT_EQ(label->GetColor().a, 0.5f);
    for (const AssetFile& file : AssetStore::Get().Files("data")) {
        if (file.path.starts_with("LabelStyles/")) {
            EXPECT_TRUE(AssetStore::Get().Load<LabelStyle>(file.path)) << file.path;
        }
    }
}

TEST_F(LabelTest, AGroupHasOneFontSize) {
    const Ref<UILabel> first = AddLabel("Play", 200, 40);
    const Ref<UILabel> second = AddLabel("A long word on a button", 200, 40);
    for (const Ref<UILabel>& label : {first, second}) {
        label->SetMaxLineCount(1);
        label->SetFontSizeShrinkingAllowed(true);
        label->GetSceneObject().AddComponent<FontSizeSyncAddon>()->SetSyncKey("buttons");
    }
    Step(2);
    const int size = second->PrintFontSize();
    EXPECT_LT(size, 30);
    EXPECT_EQ(first->PrintFontSize(), size);
    second->SetText("Stop");
    Step(2);
    EXPECT_EQ(first->PrintFontSize(), 30);
    second->SetText("A long word on a button");
    Step(2);
    EXPECT_EQ(first->PrintFontSize(), size);
    Destroy(&second->GetSceneObject());
    Step(2);
    EXPECT_EQ(first->PrintFontSize(), 30);
}

TEST_F(LabelTest, WordsFollowTheLanguage) {
    const Ref<NLabel> label = Add<NLabel>(root, "Localized", 0, 0, 300, 50);
    label->SetIsLocalized(true);
    label->SetKeyTemplate("native_share_android_title");
    EXPECT_EQ(label->Label()->Text(), "Send with");
    label->Label()->SetText("old words");
    ASSERT_TRUE(NLocalization::LocalizeAllLabels);
    NLocalization::LocalizeAllLabels();
    EXPECT_EQ(label->Label()->Text(), "Send with");

    // The same letters are drawn differently in Japanese. Labels that are hidden meanwhile take part when they come back.
    const Ref<UILabel> hidden = AddLabel("漢字");
    const Ref<UILabel> other = AddLabel("漢字");
    Step();
    hidden->GetSceneObject().SetActive(false);
    auto& localization = dynamic_cast<NLocalizationZU&>(NLocalization::Instance());
    localization.Use(Vocabulary("native_share_android_title=送信", LanguageInfo::Japanese));
    localization.Dispatch(NLocalization::LanguageChanged, NLocalization::EventArgs(nullptr));
    EXPECT_EQ(label->Label()->Text(), "送信");
    Step();
    hidden->GetSceneObject().SetActive(true);
    Step();
    EXPECT_EQ(other->GetFont()->DynamicFont()->Name(), "InterfaceJapanese");
    for (const Ref<UILabel>& shown : {hidden, other}) {
        EXPECT_EQ(shown->DrawCall()->SharedMaterial(), other->GetFont()->DynamicFont()->GetMaterial());
        EXPECT_EQ(shown->Geometry->uvs[0], other->GetFont()->DynamicFont()->Find(u'漢', 30)->uvTopRight);
    }
    const auto fits = [&](std::u16string_view text) {
        std::u16string wrapped;
        return other->GetFont()->WrapText(text, 30, FontStyle::Normal, wrapped, 70, 1000, 0, true, true);
    };
    EXPECT_TRUE(fits(u"漢字漢字"));
    EXPECT_FALSE(fits(u"KONSTANTIN")) << "rather smaller than broken";
    EXPECT_FALSE(fits(u"スタート")) << "the same in katakana";
    EXPECT_FALSE(fits(u"漢字。")) << "no line begins with a full stop";

    label->SetKeyTemplate("sned_with");
    EXPECT_TRUE(log.Contains("Root/Localized stays blank: there is no text \"sned_with\""));
    label->SetLocalizationMethod([] { return std::string("made by code"); });
    EXPECT_EQ(label->Label()->Text(), "made by code");
    EXPECT_TRUE(label->KeyTemplate().empty());
    label->Clear();
    EXPECT_EQ(label->Label()->Text(), "");
    EXPECT_FALSE(label->SetWidget<UISprite>());
    EXPECT_TRUE(log.Contains("Widget set to NLabel has to be UILabel."));
}

// Names and chat come from other players.
TEST_F(LabelTest, AnyTextIsDrawn) {
    const char* environment = std::getenv("RANDOM_TEXTS");
    const int count = environment ? std::atoi(environment) : 1000;
    const std::vector<std::string> pieces{
        "[", "]", "[b]", "[/b]", "[-]", "[ff0000]", "]b[", "{", "}", "{0}", "{1}", "{99}", "{c}", "{g}", "{99999999999}", "\n",
        "\r\n", " ", "  ", "\u200B", "\u00AD", "0", "12", "a", "W", "ö", "Ж", "\xED\xA0\xBD", "\xF0\x9F\x98\x80", "\xFF",
        "e\u0301\u0323", "\u0E01\u0E49", "\u05D0\u05D1", "\u0645\u0631\u062D\u0628\u0627", "\uFEFB", "\u202E", "日本", "한",
        "\t", std::string(1, '\0'), "word ", "...", ":", "-"};
    std::mt19937 random(7);
    const auto pick = [&](int limit) { return int(random() % unsigned(limit)); };

    std::vector<Ref<UILabel>> labels;
    for (int i = 0; i < 16; ++i)
        labels.push_back(i % 4 == 0 ? Ref<UILabel>(AddLabel<LabelTX>("", 150, 60)) : AddLabel("", 150, 60));
    for (int done = 0; done < count;) {
        for (const Ref<UILabel>& label : labels) {
            std::string text;
            for (int length = pick(25); length > 0; --length)
                text += pieces[std::size_t(pick(int(pieces.size())))];
            label->MyComponent()->NBaseComponent::Resize(float(pick(200)), float(pick(100)));
            label->SetMaxLineCount(pick(4));
            label->SetSupportEncoding(pick(2));
            label->SetPassword(pick(8) == 0);
            label->SetFontSizeShrinkingAllowed(pick(2));
            label->SetClipWithThreeDots(pick(2));
            label->SetFitToTextHorizontally(pick(4) == 0);
            label->SetFitToTextVertically(pick(4) == 0);
            label->SetTextCase(UILabel::Case(pick(4)));
            label->SetLetterSpacing(1 + float(pick(3)) / 4);
            label->SetEffectStyle(UILabel::Effect(pick(3)));
            label->SetPivot(Pivot(pick(9)));
            label->SetText(text);
            ++done;
        }
        Step();
        for (const Ref<UILabel>& label : labels) {
            ASSERT_EQ(label->Geometry->verts.size % 4, 0) << label->OriginalText();
            ASSERT_EQ(label->Geometry->verts.size, label->Geometry->uvs.size) << label->OriginalText();
            ASSERT_EQ(label->Geometry->verts.size, label->Geometry->cols.size) << label->OriginalText();
        }
        ASSERT_EQ(log.Count(LogLevel::Exception), 0);
        ASSERT_EQ(log.Count(LogLevel::Error), 0);
    }
}

// More letters than the font's texture holds, at four sizes. Where it starts again, some may lack for a frame.
TEST_F(LabelTest, NoWrongLetterIsEverShown) {
    constexpr int Sizes[] = {25, 32, 42, 60};
    constexpr int LettersOfALabel = 15;
    std::vector<Ref<UILabel>> labels;
    for (int i = 0; i < 100; ++i)
        labels.push_back(AddLabel("", 2000, 100, Sizes[i % 4]));

    int lacking = 0;
    int wrong = 0;
    const auto check = [&] {
        for (const Ref<UILabel>& label : labels) {
            const std::u16string text = ToUtf16(label->Text());
            const Font& font = *label->GetFont()->DynamicFont();
            const UIGeometry& geometry = *label->Geometry;
            int quad = 0;
            for (const char16_t letter : text) {
                const Glyph* glyph = font.Find(letter, label->FontSizeInActualPixles());
                if (glyph && quad * 4 < geometry.uvs.size && geometry.uvs[quad * 4] == glyph->uvTopRight &&
                    geometry.uvs[quad * 4 + 2] == glyph->uvBottomLeft)
                    ++quad;
                else if (glyph)
                    ++lacking;
            }
            wrong += geometry.uvs.size / 4 - quad;
        }
    };
    // Drawing comes before the texture starts again.
    FrameLoop::Add(FrameStage::Drawing, Bind(labels.front().Get(), check));

    char16_t next = 0x4E00;
    int restarts = 0;
    for (int frame = 0; frame < 40; ++frame) {
        for (std::size_t i = 0; i < labels.size(); i += 4, next = char16_t(next + LettersOfALabel)) {
            std::u16string text;
            for (int letter = 0; letter < LettersOfALabel; ++letter)
                text += char16_t(next + letter);
            for (std::size_t size = 0; size < 4; ++size)
                labels[i + size]->SetText(ToUtf8(text));
        }
        Step();
        ASSERT_EQ(wrong, 0) << "in frame " << frame;
        restarts += log.Contains("is full and starts again");
    }
    EXPECT_GT(restarts, 0);
    Step(2);
    lacking = 0;
    Step();
    EXPECT_EQ(lacking, 0);
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
}
