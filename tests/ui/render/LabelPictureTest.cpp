#include "../InterfaceTest.h"

#include "../../Pictures.h"
#include "core/text/StringExtensions.h"
#include "platform/render/Camera.h"
#include "settings/localization/RTL.h"
#include "ui/input/CameraEventManager.h"
#include "ui/render/text/LabelStyle.h"
#include "ui/render/text/LabelTX.h"

// One page of words, as players see them.
class LabelPictureTest : public InterfaceTest {
protected:
    LabelPictureTest() : InterfaceTest(Screen::Options{.width = 800, .height = 1422, .headless = true}) {
        Kavrin::Util::BaseLib::StringExtensions::SetRightToLeftConverter([](std::string_view text, bool isLineLeftToRight) {
            return RTLService::RTL::Convert(text, RTLService::RTL::NumberFormat::Context, isLineLeftToRight);
        });
        Step();
        root->GetCameraEventManager()->Camera()->SetBackgroundColor({0.08f, 0.19f, 0.5f});
    }

    UILabel& Label(const char* style, const std::string& text, float x, float y, float width, float height,
                   int fontSize = 28) {
        const Ref<LabelTX> label = Add(root, "Label", x, y, width, height)->SetWidget<LabelTX>();
        label->SetPivot(Pivot::TopLeft);
        label->SetOriginalFontSize(fontSize);
        label->SetStyle(LabelStyle::Load(style));
        label->SetText(text);
        return *label.Get();
    }

    Ref<NRoot> root = MakeRoot();
};

TEST_F(LabelPictureTest, PageOfLabels) {
    Label("PopupTitle", "DAILY REWARD", 0, 20, 800, 60).SetPivot(Pivot::Center);
    Label("ButtonGreen", "Get it now!", 30, 90, 360, 70, 54).SetFontSizeShrinkingAllowed(true);
    UILabel& shadow = Label("Display", "SHADOW", 420, 90, 360, 70, 54);
    shadow.SetBlending({UILabel::Effect::Shadow, Color::Black, {4, 5}});
    Label("Text", "Plain, [b]bold[/b], [FFC81F]gold[-] and [b][4ED65A]green and bold[-][/b] words", 30, 180, 760, 40);
    Label("Row", "Sell for {c} 1,200 or {g} 45, ready in {t} 2:15", 30, 230, 760, 40, 32);

    UILabel& shrunk = Label("ButtonBlue", "Much too long for such a button", 30, 290, 300, 44, 38);
    shrunk.SetMaxLineCount(1);
    shrunk.SetFontSizeShrinkingAllowed(true);
    UILabel& cut = Label("Row", "Maximilian von Hohenzollern-Sigmaringen", 400, 290, 370, 44, 32);
    cut.SetMaxLineCount(1);
    cut.SetClipWithThreeDots(true);

    const char* texts[] = {
        "Bend the ball past the wall and keep the keeper guessing until the very last moment.",
        "เตะลูกบอลโค้ง\u200Bผ่านกำแพง\u200Bแล้วทำให้\u200Bผู้รักษาประตู\u200Bเดาไม่ออก\u200Bจนวินาทีสุดท้าย",
        "ボールを曲げて壁を越え、最後の瞬間までキーパーを迷わせましょう。",
        "اجعل الكرة تنحني حول الحائط وأبق الحارس في حيرة حتى اللحظة الأخيرة.",
    };
    for (int i = 0; i < 4; ++i)
        Label("Text", texts[i], 30 + float(i % 2) * 380, 360 + float(i / 2) * 180, 360, 160).SetPivot(
            i == 3 ? Pivot::TopRight : Pivot::TopLeft);

    Label("Row", "secret", 30, 720, 200, 40).SetPassword(true);
    Label("Caption", "L E T T E R S with more room", 260, 720, 520, 40).SetLetterSpacing(1.2f);
    Label("Text", "ẮẾỖ Ặy qgj\nÅÇŞ gßy", 30, 780, 360, 90, 32).SetPivot(Pivot::Center);
    UILabel& right = Label("Heading", "RIGHT AND\nBELOW", 410, 780, 360, 90);
    right.SetPivot(Pivot::BottomRight);
    Label("Row", "王梓涵 李玥 鈺婷 さくら 지훈 Жанна Ελένη Владимир", 30, 890, 760, 40);
    const int sizes[] = {16, 20, 25, 32, 42, 54, 72};
    float y = 940;
    for (const int size : sizes) {
        Label("ButtonPurple", "Open all packs", 30, y, 760, float(size) + 6, size);
        Label("Caption", "Level " + std::to_string(size), 510, y, 290, float(size) + 6, size);
        y += float(size) + 10;
    }
    Step(3);
    ExpectPicture(Screen::Capture(), "tests/ui/render", "PageOfLabels", 0.01f);
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
}
