/*
 * Tests a registry that maps a type and its exact parameter types to a factory, and a type to its
 * substitute. Reading from it before it is initialised triggers the application's start-up, which
 * registers the factories and then marks the registry as ready. The registry is used through
 * static calls, so the tests share its state, and what one registers can be visible to the next.
 */
#include "core/injection/InjectionMapper.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace Kavrin::Util::InjectionMapping;
using namespace testing;

namespace InjectionTest {

struct Settings {
    virtual ~Settings() = default;
    // The text tells which class or factory made the object.
    std::string name = "framework";
    REFLECT(Settings, name);
};
struct GameSettings : Settings {
    explicit GameSettings(std::string text = "game") { name = std::move(text); }
    REFLECT_DERIVED(GameSettings, Settings);
};

// Returns the message, so that the exact wording can be compared. Without an exception it returns
// "none", which matches none of the expected texts.
template <class Call>
std::string ErrorOf(Call&& call) {
    try {
        call();
    } catch (const Exception& exception) {
        return exception.Message();
    }
    return "none";
}

TEST(InjectionMapper, FindsFactoriesByTheirExactTypes) {
    InjectionMapper::RegisterInstantiator<Settings>([] { return MakePtr<Settings>(); });
    // The same key again replaces the earlier factory, so "game" comes out below and not
    // "framework".
    InjectionMapper::RegisterInstantiator<Settings>([] { return MakePtr<GameSettings>(); });
    InjectionMapper::RegisterInstantiator<Settings, std::string, int>(
        [](const std::string& text, int number) { return MakePtr<GameSettings>(text + std::to_string(number)); });
    EXPECT_EQ(InjectionMapper::Instantiate<Settings>()->name, "game");
    EXPECT_EQ((InjectionMapper::Instantiate<Settings, std::string, int>("level", 3)->name), "level3");
    // The order of the parameter types is part of the key: (int, string) does not find (string,
    // int).
    EXPECT_FALSE((InjectionMapper::HasInstantiator<Settings, int, std::string>()));
    // The factory for Settings returns a GameSettings, but it is filed under the type it was
    // registered for.
    EXPECT_FALSE(InjectionMapper::HasInstantiator<GameSettings>());

    // The endings differ for no, one and several parameters, and type names are written with dots
    // instead of colons.
    const std::string type = "Instantiator for type InjectionTest.GameSettings ";
    EXPECT_EQ(ErrorOf([] { InjectionMapper::Instantiate<GameSettings>(); }), type + "without parameters doesn't exist.");
    EXPECT_EQ(ErrorOf([] { InjectionMapper::Instantiate<GameSettings, Settings>({}); }),
              type + "with parameter (InjectionTest.Settings) doesn't exist.");
    EXPECT_EQ(ErrorOf([] { InjectionMapper::Instantiate<GameSettings, Settings, Settings>({}, {}); }),
              type + "with parameters (InjectionTest.Settings, InjectionTest.Settings) doesn't exist.");
    EXPECT_THAT(ErrorOf([] { InjectionMapper::RegisterInstantiator<Settings>(nullptr); }), StartsWith("Must not be null"));
}

TEST(InjectionMapper, Substitutions) {
    // Needs to run before the registration below, which makes the same question answer true.
    EXPECT_FALSE(InjectionMapper::HasSubstitution<Settings>());
    EXPECT_EQ(ErrorOf([] { InjectionMapper::GetSubstitution<Settings>(); }),
              "Substitution type for type InjectionTest.Settings doesn't exist.");
    InjectionMapper::RegisterSubstitution<Settings, GameSettings>();
    EXPECT_EQ(InjectionMapper::GetSubstitution<Settings>(), TypeOf<GameSettings>());
}

// These live outside the test because the start-up lambdas capture nothing.
bool isInProgress = false;
int runs = 0;
std::string errorInside;

TEST(InjectionMapper, TheFirstReadRunsTheStartUp) {
    // The first HasInstantiator finds the registry not ready and calls initialize. Registering is
    // allowed during that time, but reading is not. Once MarkAsInitialized has been called, the
    // second HasInstantiator answers directly, so runs stays at 1.
    InjectionMapper::SetAppInitializer({.isInProgress = [] { return isInProgress; },
                                        .initialize =
                                            [] {
                                                ++runs;
                                                // Must be set before the read on the next line. That
                                                // read then fails with an error instead of starting
                                                // the initialisation again from within itself.
                                                isInProgress = true;
                                                errorInside = ErrorOf([] { InjectionMapper::HasInstantiator<Settings>(); });
                                                InjectionMapper::RegisterInstantiator<Settings>([] { return MakePtr<GameSettings>(); });
                                                InjectionMapper::MarkAsInitialized();
                                                isInProgress = false;
                                            }});
    EXPECT_TRUE(InjectionMapper::HasInstantiator<Settings>());
    EXPECT_TRUE(InjectionMapper::HasInstantiator<Settings>());
    EXPECT_EQ(runs, 1);
    EXPECT_THAT(errorInside, AllOf(StartsWith("InjectionMapper is used before it is initialized!"), EndsWith("(19).")));
}

} // namespace InjectionTest
