#include "server/LocalServer.h"
#include "settings/deployment/LocalServices.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>

// local-server PORT   runs until it is told to end; starts in the repository's top folder
int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("local-server PORT\n", stderr);
        return 2;
    }
    sigset_t endings;
    sigemptyset(&endings);
    sigaddset(&endings, SIGINT);
    sigaddset(&endings, SIGTERM);
    sigprocmask(SIG_BLOCK, &endings, nullptr); // before there are threads: they all leave them to this one

    try {
        const std::filesystem::path folder = LocalServicesFolder();
        std::filesystem::create_directories(folder);
        const LocalServer server({.port = std::atoi(arguments[1]), .game = {.players = folder / "players.db"}});
        std::printf("The local services listen at %s; the shop takes play money\n", server.Url("/").c_str());
        std::fflush(stdout);
        int signal = 0;
        sigwait(&endings, &signal);
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "The local services can't start: %s\n", exception.what());
        return 1;
    }
}
