#include "engine/clocks/DefaultGameClock.h"
#include "engine/records/FetchableResource.h"
#include "engine/records/Optional.h"
#include "engine/records/UserResource.h"

#include <gmock/gmock.h>

using namespace Kavrin::Communication;
using namespace Kavrin::UserResourceManagement;
using testing::ElementsAre;

namespace {

TEST(Optional, CountsOnlyWhenSet) {
    Optional<int> value{.value = 5};
    EXPECT_EQ(value.Get(3), 3);
    EXPECT_EQ(value + 0, 5);
    value.isSet = true;
    EXPECT_EQ(value.Get(3), 5);

    OptionalAnimationCurve curve(AnimationCurve::Constant(0, 1, 1));
    EXPECT_EQ(curve.Blending(0.5f), 0);
    curve.isSet = true;
    EXPECT_EQ(curve.Blending(0.5f), 1);
}

struct Coins : UserResourceInt {
    std::vector<std::string> events;

    Coins() {
        Subscribe(UserResourceEvent::AmountUpdated, Bind([this] { events.push_back("amount"); }));
        Subscribe(UserResourceEvent::ReservationUpdated, Bind([this] { events.push_back("reservation"); }));
    }
    void ShowNotEnoughResourcesPopup(bool isEnoughWithoutReservations) override {
        events.push_back(isEnoughWithoutReservations ? "reserved" : "poor");
    }
};

TEST(UserResource, ReservedAmountsCannotBeSpent) {
    Coins coins;
    coins.SetAmount(10);
    coins.SetAmount(10);
    coins.Reserve(12);
    EXPECT_EQ(coins.AmountWithReservations(), -2);
    EXPECT_TRUE(coins.CanAfford(0, true));
    EXPECT_FALSE(coins.CanAfford(10, true));
    EXPECT_FALSE(coins.CanAfford(11, true));
    coins.RemoveFromReservation(12);
    EXPECT_TRUE(coins.CanAfford(10, true));
    EXPECT_THROW(coins.RemoveFromReservation(1), InvalidOperationException);
    EXPECT_EQ(coins.ReservedAmount(), 0);
    EXPECT_THAT(coins.events, ElementsAre("amount", "reservation", "reserved", "poor", "reservation"));
}

TEST(FetchableResource, LoadsOnlyWhatTheDeviceHas) {
    struct Bundle : Kavrin::Util::Download::FetchableResource<std::string> {
        bool isCached = false;
        void Fetch(Handler success, Handler) override { success(*this); }
        bool IsCached() const override { return isCached; }
        std::string LoadImpl() override { return "loaded"; }
    } bundle;
    EXPECT_EQ(bundle.LoadResource(), "");
    bundle.isCached = true;
    EXPECT_EQ(bundle.LoadResource(), "loaded");
}

TEST(ServerTime, CalculatesAndComparesWithNumbers) {
    const ServerTime time = 1000;
    EXPECT_EQ(time - ServerTime(250), 750);
    EXPECT_EQ(time + 250, 1250);
    EXPECT_TRUE(time > 999);
    const auto& clock = DefaultGameClock::Instance();
    EXPECT_NEAR(double(clock.GetTimeTo(clock.CurrentTime() + 5000)), 5000, 50);
    EXPECT_EQ(time.ToLocalTime(clock), DateTime(1970, 1, 1, 0, 0, 1, 0, DateTimeKind::Utc));
}

} // namespace
