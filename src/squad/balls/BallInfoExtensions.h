#pragma once

#include "records/squad/BallRecords.h"

#include <string>

class NGroup;

// What is written about balls.
struct BallInfoExtensions {
    static std::string GetLocalizationKey(BallType type) { return "ball_name_" + std::to_string(int(type)); }
    static std::string GetName(BallType type);
    static std::string GetName(const BallInfo& ball) { return GetName(ball.typeId); }
    // "x3"; nothing for a ball that is never used up.
    static std::string GetAmountLabel(bool isUnlimited, int amount);
    static std::string GetAmountLabel(const BallInfo& ball) { return GetAmountLabel(ball.HasUnlimited(), ball.amount); }
    // The key of the words after it.
    static std::string GetAmountWordsKey(int amount) {
        return amount == 1 ? "ball_info_popup_ball_count_single_label" : "ball_info_popup_ball_count_label";
    }
    static bool IsUsedUp(const BallInfo& ball) { return !ball.HasUnlimited() && ball.amount <= 0; }
    // On the selected ball, which stays selected when it is used up.
    static void FillUseTag(const NGroup& tag, const BallInfo& ball);
    // What it does in a match.
    static std::string GetDescription(const BallInfo& ball);
};
