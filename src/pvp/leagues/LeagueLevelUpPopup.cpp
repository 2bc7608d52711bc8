#include "pvp/leagues/LeagueLevelUpPopup.h"

#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "engine/audio/AudioSystem.h"
#include "engine/debug/Commands.h"
#include "engine/timers/Ticker.h"
#include "engine/tweens/NAnimator.h"
#include "login/user/SpriteNameConsts.h"
#include "login/user/UserModelTX.h"
#include "menu/header/Header.h"
#include "online/feedback/ButtonClick.h"
#include "pvp/leagues/LeaderboardRenderer.h"
#include "pvp/leagues/SeasonTime.h"
#include "ui/components/GuiUtil.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::NAnimator;
using Kavrin::Util::EngineLib::Ticker;

DESCRIBE(LeagueLevelUpPopup) {
    type.Base<MoneyPopup>()
        PRIVATE_FIELDS(LeagueLevelUpPopup, divisionSprite, divisionNameLabel, leaderboardList, seasonEndsTimer);
    type MEMBER_COMMANDS(LeagueLevelUpPopup, ShowTest);
}

static float Top(float row) { return Dimension::ScaledPixelsToReal(row * LeagueLevelUpPopup::RendererHeight); }

Ref<LeagueLevelUpPopup> LeagueLevelUpPopup::Show(const Leaderboard& excerpt, int oldPosition, int currentDivision) {
    const auto popup =
        Open<LeagueLevelUpPopup>("UITemplates/Torvane/Popups/LeagueLevelUpPopup/LeagueLevelUpPopup", [](LeagueLevelUpPopup&) {});
    popup->Initialize(excerpt, oldPosition, currentDivision);
    return popup;
}

void LeagueLevelUpPopup::ShowTest() {
    using namespace Kavrin::Util::BaseLib;
    const TimeSpan left = TimeSpan::FromDays(2) + TimeSpan(10, 33, 0);
    Leaderboard excerpt{.expiresAt = TimeUtils::ToEpochTimestamp(NTime::UtcNow()) + std::int64_t(left.TotalMilliseconds()),
                        .seasonActive = true};
    const char* const names[] = {"Clara", "", "xBetox", "Rono", "xMakedax"};
    for (int i = 0; i < 5; ++i) {
        Kavrin::Torvane::UserInfo user{.userIdentity = {.userId = 1200 + i}, .name = names[i]};
        if (i == 1)
            user = UserModelTX::Instance().Me()->userInfo;
        excerpt.members.push_back({.position = 29 + i, .userInfo = user, .bestScore = 540 - 40 * i});
    }
    Show(excerpt, 32, 8);
}

void LeagueLevelUpPopup::OnStart() {
    MoneyPopup::OnStart();
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind<&LeagueLevelUpPopup::UpdateTimer>(this));
}

void LeagueLevelUpPopup::Initialize(const Leaderboard& excerpt, int oldPosition, int currentDivision) {
    table = excerpt;
    UpdateTimer();
    divisionNameLabel->SetKeyTemplate("divisions_name_" + std::to_string(currentDivision));
    divisionSprite->SetSpriteName(SpriteNameConsts::OfDivision(currentDivision));
    FillList(oldPosition);
}

// The others stand as they will, his own row where it was.
void LeagueLevelUpPopup::FillList(int oldPosition) {
    const std::int64_t me = UserModelTX::Instance().UserId();
    std::vector<LeaderboardRendererData> rows;
    LeaderboardRendererData mine;
    int from = -1;
    for (const LeaderboardMember& member : table.members) {
        const bool isMe = member.userInfo.userIdentity.userId == me;
        (isMe ? mine : rows.emplace_back()) = {.Member = member, .LeaderboardType = LeaderboardType::Weekly};
        if (member.position == oldPosition)
            from = int(rows.size());
    }
    if (from < 0)
        from = int(rows.size());
    rows.insert(rows.begin() + from, mine);
    leaderboardList->SetDataProvider(rows);
    for (std::size_t i = 0; i < rows.size(); ++i) {
        NLayoutSettings& place = *leaderboardList->GetRendererForIndex(int(i))->LayoutSettings();
        place.LeftOffset.SetAbsolute(0);
        place.RightOffset.SetAbsolute(0);
        place.TopOffset.SetAbsolute(Top(float(i)));
    }
    leaderboardList->ForceResize();
    Climb(from, std::clamp(mine.Member.position - table.members.front().position, 0, from));
}

void LeagueLevelUpPopup::Climb(int from, int to) {
    constexpr float Duration = 1;
    constexpr float Delay = 0.5f;
    const auto animate = [](const Ref<NRenderer>& row, std::function<void(float)> step) {
        NAnimator::AddAnimation(Bind(row.Get(), std::move(step)), EasingFunctions::EaseOutSine, 0, 1, Duration, 0, Delay);
    };
    for (int i = to; i < from; ++i) {
        const Ref<NRenderer> row = leaderboardList->GetRendererForIndex(i);
        animate(row, [row, i](float t) { row->LayoutSettings()->TopOffset.SetAbsolute(Top(float(i) + t)); });
    }
    const Ref<NRenderer> mine = leaderboardList->GetRendererForIndex(from);
    GuiUtil::SetPanel(Ref<NGroup>(mine), GuiUtil::FindMaxPanelDepth(*MyComponent()) + 1, false); // before those that it passes
    const float width = mine->Width();
    // It comes nearer on its way.
    animate(mine, [mine, width, from, to, list = leaderboardList](float t) {
        const float near = t < 0.5f ? 2 * t : 2 - 2 * t;
        NLayoutSettings& place = *mine->LayoutSettings();
        place.TopOffset.SetAbsolute(Top(float(from) + float(to - from) * t));
        place.LeftOffset.SetAbsolute(-0.1f * width * near);
        place.RightOffset.SetAbsolute(-0.1f * width * near);
        mine->SetHeight(Top(1 + 0.2f * near));
        list->ForceResize();
    });
}

void LeagueLevelUpPopup::UpdateTimer() { seasonEndsTimer->SetText(SeasonTime::Text(table)); }
