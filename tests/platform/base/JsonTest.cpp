#include "platform/base/Json.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

enum class Network { None = 0, Social = 2, Recovered = 100 };
REFLECT_ENUM(Network, None, Social, Recovered);

struct Money {
    std::int64_t coins = 0;
    int gems = 5;

    REFLECT(Money, coins, gems);
};

struct Reward {
    virtual ~Reward() = default;
    int amount = 1;

    REFLECT(Reward, amount);
};

struct BallReward : Reward {
    int typeId = 7;
    int TypeId() const { return typeId; }

    static void DescribeOwnType(TypeBuilder<BallReward>& type) {
        type.Base<Reward>().Field("typeId", &BallReward::typeId).Property<&BallReward::TypeId>("TypeId");
    }
    inline static const TypeRegistration typeRegistration = RegistrationOf<BallReward>();
};

struct Nothing {
    REFLECT(Nothing);
};

struct Player {
    std::string name;
    std::optional<std::string> nickname;
    Network network = Network::None;
    Money money;
    std::uint64_t seed = 0;
    float share = 0;
    std::vector<char> flags;
    std::vector<Money> history;
    std::map<std::string, std::vector<int>> scores;
    std::map<int, Network> friends;
    std::map<Network, Money> linked;
    std::optional<int> lives;
    Ptr<Reward> reward;
    Ptr<Player> captain;

    REFLECT(Player, name, nickname, network, money, seed, share, flags, history, scores, friends, linked, lives, reward, captain);
};

// Counts how often its setter runs, as settings that go live when they are set.
class Schema {
public:
    void SetMoney(Ptr<Money> value) {
        money = std::move(value);
        ++changes;
    }
    int ReadOnly() const { return 3; }
    static inline int changes = 0;
    Ptr<Money> money;

    REFLECTED(Schema);
    int secret = 1;
};

DESCRIBE(Schema) {
    type.Property<nullptr, &Schema::SetMoney>("Money")
        .Property<&Schema::ReadOnly>("ReadOnly")
        .PrivateField("secret", &Schema::secret);
}

std::string FailureOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const FormatException& exception) {
        return exception.Message();
    }
    return "nothing was thrown";
}

const char* const PlayerText = R"({"name":"Zoë \"Z\"","nickname":"zz","network":100,"money":{"coins":9007199254740993,"gems":-1},)"
                               R"("seed":18446744073709551615,"share":0.1,"flags":[true,false,true],)"
                               R"("history":[{"coins":1,"gems":2},{"coins":3,"gems":4}],"scores":{"b":[3,1],"c":[]},)"
                               R"("friends":{"-4":2,"12":0},"linked":{"2":{"coins":5,"gems":6}},"lives":3,)"
                               R"("reward":{"amount":8},"captain":{"name":"","nickname":"","network":0,"money":{"coins":0,"gems":5},)"
                               R"("seed":0,"share":0.0,"flags":[],"history":[],"scores":{},"friends":{},"linked":{},"lives":null,)"
                               R"("reward":{"amount":1},"captain":null}})";

} // namespace

TEST(Json, ARecordReadsWhatItWrote) {
    const Player player = ReadJson<Player>(PlayerText);
    EXPECT_EQ(player.name, "Zoë \"Z\"");
    EXPECT_EQ(player.network, Network::Recovered);
    EXPECT_EQ(player.money.coins, 9007199254740993);
    EXPECT_EQ(player.seed, std::numeric_limits<std::uint64_t>::max());
    EXPECT_THAT(player.flags, ElementsAre(1, 0, 1));
    EXPECT_EQ(player.history[1].gems, 4);
    EXPECT_THAT(player.scores.at("b"), ElementsAre(3, 1));
    EXPECT_EQ(player.friends.at(-4), Network::Social);
    EXPECT_EQ(player.linked.at(Network::Social).gems, 6);

    EXPECT_EQ(WriteRecordJson(player), PlayerText);
    EXPECT_EQ(WriteRecordJson(ReadJson<Player>(WriteRecordJson(player, JsonLayout::Indented))), PlayerText);
}

TEST(Json, FormsDifferInWhatIsMissingAndInProperties) {
    BallReward ball;
    EXPECT_EQ(WriteRecordJson(ball), R"({"amount":1,"typeId":7})");
    EXPECT_EQ(WriteDocumentJson(ball), R"({"TypeId":7,"amount":1,"typeId":7})");

    Player player;
    player.reward = MakePtr<BallReward>(); // written as what it really is
    const Json record = Json::Parse(WriteRecordJson(player));
    const Json document = Json::Parse(WriteDocumentJson(player));
    EXPECT_EQ(record["nickname"], "");
    EXPECT_EQ(record["reward"]["typeId"], 7);
    EXPECT_EQ(record["captain"], nullptr);
    EXPECT_EQ(Json::Parse(WriteRecordJson(Player()))["reward"]["amount"], 1);
    EXPECT_TRUE(document.Contains("nickname") && document["nickname"].IsNull());
    EXPECT_EQ(document["reward"]["TypeId"], 7);
    EXPECT_EQ(document["captain"], nullptr);
    EXPECT_EQ(document["lives"], nullptr);

    EXPECT_EQ(WriteRecordJson(Nothing()), "{}");
    EXPECT_EQ(WriteRecordJson(Money{1, 2}, JsonLayout::Indented), "{\n    \"coins\": 1,\n    \"gems\": 2\n}");
}

TEST(Json, MembersAreMatchedByExactName) {
    const Player player = ReadJson<Player>(R"({"money":{"Coins":1,"coins":2,"other":[{}]},"captain":{"name":"a"},"network":"Social"})");
    EXPECT_EQ(player.money.coins, 2);
    EXPECT_EQ(player.money.gems, 5);
    EXPECT_EQ(player.captain->name, "a");
    EXPECT_EQ(player.network, Network::Social);

    Money money{.coins = 3, .gems = 4};
    ReadJson(R"({"gems":9})", money);
    EXPECT_EQ(money.coins, 3);
    EXPECT_EQ(money.gems, 9);

    const Player emptied = ReadJson<Player>(R"({"name":null,"nickname":null,"money":null,"history":null,"scores":null,"reward":null})");
    EXPECT_EQ(emptied.money.gems, 5);
    EXPECT_FALSE(emptied.nickname);
}

TEST(Json, SettersRunOnlyForWhatIsThere) {
    const Schema schema = ReadJson<Schema>(R"({"ReadOnly":9,"secret":"no number","Money":{"coins":4}})");
    EXPECT_EQ(schema.money->coins, 4);
    EXPECT_EQ(Schema::changes, 1);
    EXPECT_THROW(ReadJson<Schema>(R"({"Money":{"coins":4})"), FormatException);
    EXPECT_EQ(Schema::changes, 1);
    EXPECT_EQ(WriteDocumentJson(schema), R"({"ReadOnly":3})");
}

TEST(Json, WrongValuesAreRefusedWithTheirPlace) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"money":{"coins":"5"}})", "at money.coins is a text, but Int64 is wanted"},
        {R"({"money":{"gems":2147483648}})", "at money.gems is out of the range of Int32"},
        {R"({"money":{"gems":1.5}})", "at money.gems is no Int32"},
        {R"({"money":{"coins":9223372036854775808}})", "at money.coins is out of the range"},
        {R"({"money":{"coins":1e300}})", "at money.coins is no Int64"},
        {R"({"seed":-1})", "at seed is out of the range"},
        {R"({"share":1e39})", "at share is out of the range of Single"},
        {R"({"history":[{},{"gems":null}]})", "at history[1].gems is null"},
        {R"({"history":{}})", "at history is an object"},
        {R"({"scores":{"x":[1,true]}})", "at scores.x[1] is true or false"},
        {R"({"friends":{"1x":0}})", "at friends.1x is a text"},
        {R"({"network":"Unknown"})", "at network is no Network"},
        {R"({"flags":[1]})", "at flags[0] is a number, but Boolean"},
        {R"([])", "JSON value is a list"},
        {"{\"name\":\"secret\",\n\"x\" 5}", "line 2, column 5: syntax error"},
        {R"({"name":"a"}})", "line 1, column 13"},
        {R"({"name":"secret)", "line 1, column 16"},
        {"", "line 1, column 1"},
        {R"({"share":1e999})", "broken at"},
    };
    for (const auto& [text, reason] : cases) {
        Player player;
        player.name = "before";
        const std::string message = FailureOf([&] { ReadJson(std::string(R"({"name":"after",)") + (text + (*text == '{')), player); });
        EXPECT_EQ(player.name, "before") << text;
        EXPECT_THAT(FailureOf([&] { ReadJson<Player>(text); }), testing::AllOf(HasSubstr(reason), testing::Not(HasSubstr("secret"))));
    }
    EXPECT_THAT(FailureOf([] { Json::Parse(std::string(1'000'000, '[')); }), HasSubstr("levels"));
}

TEST(Json, NumbersAndTextsSurvive) {
    for (const double number : {0.1, 1.0, -0.0, 5e-324, 1.7976931348623157e308, 1e21, 123456789.125})
        EXPECT_EQ(ReadJson<double>(WriteRecordJson(number)), number);
    EXPECT_EQ(WriteRecordJson(2.0f), "2.0");
    EXPECT_EQ(ReadJson<int>("5.0"), 5);
    EXPECT_THROW(WriteRecordJson(std::numeric_limits<float>::quiet_NaN()), ArgumentException);

    const std::string text = "\x01\x1f\"\\/\b\f\n\r\té\U0001F600";
    EXPECT_EQ(WriteRecordJson(text), "\"\\u0001\\u001f\\\"\\\\/\\b\\f\\n\\r\\té\U0001F600\"");
    EXPECT_EQ(ReadJson<std::string>(WriteRecordJson(text)), text);
    EXPECT_EQ(WriteRecordJson(std::string("a\xC3")), "\"a\uFFFD\"");
    EXPECT_EQ(ReadJson<std::string>(R"("\ud83d\ude00 \uD83D \\ud83d \ude00\ud83d")"), "\U0001F600 \uFFFD \\ud83d \uFFFD\uFFFD");
}

TEST(Json, DocumentsOfAnyShape) {
    const Json answer = Json::Parse(R"({"z":{"price":"1,99","n":3},"a":[1,{"k":2.5}],"z2":18446744073709551615})");
    EXPECT_EQ(answer.Write(), R"({"z":{"price":"1,99","n":3},"a":[1,{"k":2.5}],"z2":18446744073709551615})");
    EXPECT_EQ(answer["z"]["price"].Text("?"), "1,99");
    EXPECT_EQ(answer["z"]["n"].Text("?"), "?");
    EXPECT_EQ(answer["a"][1]["k"].Number(), 2.5);
    EXPECT_EQ(answer["a"][9]["k"].Integer(-1), -1);
    EXPECT_EQ(answer["z"].As<Money>().gems, 5);

    const Json built = Json::Object().Set("b", 1).Set("a", Json::List({1, "x", nullptr, true})).Set("b", 2.5f);
    EXPECT_EQ(built.Write(), R"({"b":2.5,"a":[1,"x",null,true]})");
    EXPECT_EQ(Json::Object().Write() + Json::List().Write(JsonLayout::Indented), "{}[]");
    EXPECT_THROW(Json(5).Add(1), InvalidOperationException);
    EXPECT_THROW(Json::Parse(std::string_view("{\"a\":1}\0rubbish", 15)), FormatException);
}
