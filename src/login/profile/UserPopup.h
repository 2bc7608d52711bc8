#pragma once

#include "records/login/UserRecords.h"
#include "ui/popups/Popup.h"

class PlayerAvatar;
class UILabel;
class UISprite;

// A row of a profile: what it tells, and a text or a picture.
class UserInfoRenderer final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    const Ref<UILabel>& LeftLabel() const { return leftLabel; }
    const Ref<UILabel>& RightLabel() const { return rightLabel; }
    const Ref<UISprite>& RightSprite() const { return rightSprite; }

private:
    Ref<UILabel> leftLabel;
    Ref<UILabel> rightLabel;
    Ref<UISprite> rightSprite;

    REFLECTED(UserInfoRenderer);
};

// Anybody's profile. In their own one players can change their name.
class UserPopup final : public Popup {
public:
    static void Show(std::int64_t userId);
    void Initialize(const Kavrin::Torvane::UserInfoExtended& user, const Kavrin::Torvane::UserStats& stats);

protected:
    void OnCloseClicked() override;
    void Subscribe() override;
    void Unsubscribe() override;

private:
    void ShowLoading(bool isLoading);
    void ShowNoAnswer();
    void OnUsernameUpdated();
    void OnEditUsernameClicked();

    std::vector<Ref<UserInfoRenderer>> dataRows;
    Ref<UILabel> nameLabel;
    Ref<NComponent> editNameButton;
    Ref<NComponent> editNameButtonIcon;
    Ref<UILabel> totalCoinsEarnedLabel; // his trophies, despite the name
    Ref<PlayerAvatar> avatar;
    Ref<NGroup> playerInfoGroup;
    Ref<NGroup> dataList;
    Ref<NGroup> loadingGroup;
    Ref<NGroup> noAnswer;
    std::int64_t userId = 0;
    bool isFilled = false;

    REFLECTED(UserPopup);
};
