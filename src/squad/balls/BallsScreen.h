#pragma once

#include "squad/balls/BallRenderer.h"
#include "ui/lists/NList.h"
#include "ui/navigation/BaseScreen.h"

class BallMeshComponent;

// The ball in use, large and in words, above all that the player has.
class BallsScreenUI final : public NGroup {
public:
    void Initialize(const std::vector<Ptr<BallInfo>>& balls);

protected:
    void OnStart() override;

private:
    void UpdateView(const std::vector<Ptr<BallRendererData>>& items);
    void OnBuyMoreClick();

    Ref<NLabel> nameLabel;
    Ref<NLabel> descriptionLabel;
    Ref<UILabel> countLabel;
    Ref<NLabel> countWords;
    Ref<NGroup> countLabelContainer;
    Ref<NGroup> buyMoreBtn;
    Ref<NList> ballsList;
    Ref<NGroup> ballContainer;
    Ptr<BallInfo> selectedBall;
    Ref<BallMeshComponent> ballComponent;

    REFLECTED(BallsScreenUI);
};

// The menu's second tab.
class BallsScreen final : public BaseScreen {
public:
    Ptr<::NotificationData> NotificationData() const override;
    Type ScreenType() const override { return Type::Balls; }
    bool ShouldHaveHighlightInNavigation() const override { return false; }
    void Initialize(const NavigationInstructions& instructions) override;

private:
    void OnBallTapped(EventArgs& args);
    void ShowBalls();

    Ref<BallsScreenUI> BallsUI;

    REFLECTED(BallsScreen);
};
