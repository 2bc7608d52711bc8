#include "records/LocalServices.h"
#include "server/LocalServer.h"

#include <gmock/gmock.h>

#include <cstdio>
#include <memory>

// The client that the protocol comes from.
TEST(RealClient, UnderstandsTheServer) {
    const LocalServer server;
    const std::string certificate = std::filesystem::relative(LocalServicesFolder() / "certificate.pem"); // without the checkout's name
    const std::string command = "tests/peers/run client.js " + certificate + " " + std::to_string(server.Port());
    const std::unique_ptr<FILE, int (*)(FILE*)> program(popen(command.c_str(), "r"), &pclose);
    std::vector<std::string> lines;
    for (char line[1000]; std::fgets(line, sizeof line, program.get());)
        lines.emplace_back(line);
    if (lines.empty())
        GTEST_SKIP() << "Its packages can't be fetched";
    EXPECT_THAT(lines, testing::ElementsAre("early \"ERROR\"\n", "login 1 {\"coins\":400,\"gems\":30}\n", "name Jörg\n",
                                            "disconnect io client disconnect\n"));
}
