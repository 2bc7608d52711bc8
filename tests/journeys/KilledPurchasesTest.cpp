#include "Journey.h"

#include "app/login/LoginModelTX.h"
#include "engine/startup/AppInitializer.h"
#include "online/channel/SocketIOSession.h"
#include "online/models/ResourcesModel.h"
#include "platform/math/Random.h"
#include "server/game/PlayerStore.h"
#include "server/subjects/Account.h"
#include "settings/deployment/Deployment.h"
#include "store/offers/PromotionModel.h"
#include "store/payments/GoogleAgent.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "store/shop/ShopModel.h"

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <set>
#include <thread>

#include <sys/wait.h>
#include <unistd.h>

// Purchases while the game or the server is killed: what the player has is what he has paid for, whenever that happens. Forty
// times; KILLED_PURCHASES=400 for more.

namespace fs = std::filesystem;
using Kavrin::Payments::PaidPremiumCurrencyModel;
using Kavrin::Payments::TokenOffer;

namespace {

int Port() { return std::atoi(std::getenv("KILLED_PORT")); }
fs::path PlayersFile() { return fs::path(std::getenv("HOME")) / "players.db"; }

// Runs until it is killed, as the game does below.
TEST(DISABLED_Buying, Server) {
    LocalServer server({.port = Port(), .game = {.players = PlayersFile()}});
    server.WithGame([](GameServer& game) {
        game.OnRegistered([](ServedPlayer& player, const Json&) { AccountOf(player).bestArena = 3; });
    });
    for (;;)
        pause();
}

fs::path Ready() { return fs::path(std::getenv("HOME")) / "ready"; }

// The game without its screens: it buys one thing after the other, and logs in again when the server has gone. An order that
// has no answer yet goes on meanwhile.
TEST(DISABLED_Buying, Game) {
    Deployment::Set({.localPort = Port()});
    EngineHost host{EngineHost::Options{}};
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    SocketIOSession::GetHooks() = {.showAlert = [](auto&&...) {}}; // which nobody confirms
    GoogleAgent::Initialize();
    // At a player's pace: the server needs its time to come back.
    const auto playUntil = [&](const std::function<bool()>& condition, int seconds) {
        for (int frame = 0; frame < seconds * 60 && !condition(); ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(15));
            host.Step();
        }
        return condition();
    };
    const SocketIOSession& session = SocketIOSession::Instance();
    const PaidPremiumCurrencyModel& store = PaidPremiumCurrencyModel::Instance();
    bool isDone = false;
    for (;;) {
        LoginModelTX::Instance().Clear(); // and nobody listens to the store
        for (const auto end : {PaidPremiumCurrencyModel::InAppPurchaseCompleted, PaidPremiumCurrencyModel::InAppPurchaseFailed})
            PaidPremiumCurrencyModel::Instance().Subscribe(end, Bind([&] { isDone = true; }));
        LoginModelTX::Instance().Initialize();
        LoginModelTX::Instance().Login(Bind([](bool, bool) {}));
        const auto gems = [&] {
            const std::vector<Ptr<TokenOffer>> products = store.InAppPurchases();
            const auto found = std::find_if(products.begin(), products.end(), [](const auto& one) { return one->ProductId == "gems_1"; });
            return found == products.end() ? nullptr : *found;
        };
        const auto canBuy = [&] { return session.IsConnected() && PromotionModel::Instance().HasActivePromotions() && gems(); };
        playUntil([&] { return canBuy() || session.State() == SocketIoClient::ConnectionState::Closed; }, 20);
        if (!canBuy())
            continue;
        fs::create_directory(Ready());
        while (session.IsConnected()) {
            isDone = false;
            // Without packs, whose luck nobody could check.
            const Ptr<PromotionInfo> offer = PromotionModel::Instance().GetPromotion("201");
            const int what = Random::Shared().Range(0, 4);
            if (what == 0 && offer && offer->IsActive())
                PromotionModel::Instance().Purchase(*offer);
            else if (what == 1 && ResourcesModel::Instance().GemsAmount() >= 10)
                ShopModel::Instance().PurchaseCoinShopItem("coins_1", Bind([&](const std::optional<Currencies>&) { isDone = true; }));
            else
                PaidPremiumCurrencyModel::Instance().Purchase(*gems());
            playUntil([&] { return isDone || !session.IsConnected(); }, 60);
        }
    }
}

class KilledPurchases : public testing::Test {
protected:
    KilledPurchases() {
        port = LocalServer().Port();
        StartServer();
    }
    ~KilledPurchases() override {
        Kill(game);
        Kill(server);
    }

    pid_t Spawn(const std::string& part) const {
        return BeginStep("DISABLED_Buying." + part, {"KILLED_PORT=" + std::to_string(port)}, home.folder / part);
    }
    static void Kill(pid_t& process) {
        if (process == 0)
            return;
        kill(process, SIGKILL);
        waitpid(std::exchange(process, 0), nullptr, 0);
    }
    void StartServer() { server = Spawn("Server"); }
    void StartGame() { game = Spawn("Game"); }

    const ScratchHome home;
    int port = 0;
    pid_t server = 0;
    pid_t game = 0;
};

TEST_F(KilledPurchases, AreWhollyPaidAndDeliveredOrNotAtAll) {
    const char* const wanted = std::getenv("KILLED_PURCHASES");
    Random& dice = Random::Shared();
    StartGame();
    for (int i = 0; i < (wanted ? std::atoi(wanted) : 40); ++i) {
        for (int wait = 0; wait < 1200 && !fs::exists(home.folder / "ready"); ++wait)
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        ASSERT_TRUE(fs::exists(home.folder / "ready")) << "the game buys nothing any more, kill " << i;
        std::this_thread::sleep_for(std::chrono::milliseconds(dice.Range(0, 800)));
        const bool killsGame = dice.Range(0, 4) == 0;
        Kill(killsGame ? game : server);
        fs::remove(home.folder / "ready");
        killsGame ? StartGame() : StartServer();
    }
    Kill(game);
    Kill(server);

    PlayerStore players(home.folder / "players.db");
    // Whose first login lost its answer came once more as another one.
    const std::int64_t buyer = players.Players().back();
    for (const std::int64_t other : players.Players())
        EXPECT_EQ(players.Document(other, "StoreBook").has_value(), other == buyer);
    const auto document = [&](const char* subject) { return Json::Parse(players.Document(buyer, subject).value_or("{}")); };
    std::set<std::string> orders;
    std::map<std::string, std::int64_t> sold;
    const Json book = document("StoreBook"), offers = document("OffersState"), purse = document("WalletState")["amounts"];
    for (const Json& order : book["orders"].Items()) {
        EXPECT_TRUE(orders.insert(order["order"].Text()).second) << "booked twice";
        ++sold[order["productId"].Text()];
    }
    EXPECT_GT(orders.size(), 20u);
    for (const Json& offer : offers["offers"].Items())
        EXPECT_EQ(offer["dealsBought"].Integer(), offer["offerId"].Integer() == 2 ? sold["offer_201"] : 0);
    // The coins tell how often some were bought for gems.
    LocalServer world;
    std::int64_t heap = 0;
    world.WithGame([&](GameServer& game) {
        heap = game.World("shop")["catalogues"][std::size_t(3)]["coinShopItems"][std::size_t(0)]["coinAmount"].Integer();
    });
    const std::int64_t bought = purse["coins"].Integer() - 400 - 1200 * sold["offer_201"];
    EXPECT_EQ(bought % heap, 0);
    EXPECT_EQ(purse["gems"].Integer(), 30 + 80 * sold["gems_1"] + 100 * sold["offer_201"] - 10 * (bought / heap));
}

} // namespace
