#include "records/MessageEvents.h"
#include "records/login/UserRecords.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Offers.h"
#include "server/subjects/Subjects.h"

namespace {

constexpr std::array Locales = {"en_US", "en_GB", "da_DK", "de_DE", "es_ES", "fr_FR", "id_ID", "it_IT", "ja_JP", "ko_KR",
                                "nb_NO", "nl_NL", "pl_PL", "pt_BR", "ru_RU", "tr_TR", "vi_VN", "zh_CN", "zh_TW"};

struct SettingsState {
    bool soundEnabled = true;

    REFLECT(SettingsState, soundEnabled);
};

} // namespace

void AddSettings(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json& answer) {
        answer.Set("locale", AccountOf(player).locale).Set("soundEnabled", player.State<SettingsState>().soundEnabled);
    });
    server.On<ChangeLocalesRequest>(MessageEvents::ChangeLocales, [](ServedPlayer& player, const ChangeLocalesRequest& request) {
        if (std::find(Locales.begin(), Locales.end(), request.locale) == Locales.end())
            throw Refusal("the game doesn't speak that language");
        AccountOf(player).locale = request.locale;
        TellOffers(player);
        return Json::Object();
    });
    server.On<SettingsState>(MessageEvents::SoundEnable, [](ServedPlayer& player, const SettingsState& request) {
        player.State<SettingsState>() = request;
        return Json::Object();
    });
}
