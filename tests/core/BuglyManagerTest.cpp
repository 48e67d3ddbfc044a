/*
 * Follows a crash log from the signal to its upload. One test crashes a forked child, starts the
 * game again and looks at what the web server received and which files are left; the other has no
 * upload handler of its own and finds the log in a local folder. Uploading runs while frames go
 * by, so both poll with Advance.
 */
#include "core/BuglyManager.h"

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>

#include "engine/Files.h"
#include "support/ServerGame.h"

using CrashTest = ServerGame;

TEST_F(CrashTest, ACrashIsWrittenDownAndUploadedAtTheNextStart) {
    BuglyManager::SetUserId("10007");
    const pid_t crashing = fork();
    // The child dies with a copy of the game, user id included, while the test goes on in the
    // parent.
    if (crashing == 0) std::abort();
    int end = 0;
    waitpid(crashing, &end, 0);
    EXPECT_TRUE(WIFSIGNALED(end) && WTERMSIG(end) == SIGABRT);

    // Each file holds its own path, so an upload of it would show its name in the body.
    const std::string folder = Files::Cache() + "AndroidCrashFile/", refused = folder + "old/crash-2.log";
    for (const std::string& path : {refused, folder + "crash-1.txt", folder + "notes.log"}) Files::Write(path, path);
    // Shared with the handler, which holds its own reference and so does not depend on this local.
    const auto received = std::make_shared<std::string>();
    WebServer::On("/upload", [received](const WebServer::Request& request) {
        *received += request.body;
        return WebServer::Reply{request.body.find("crash-2.log") == std::string::npos ? 200 : 500, "", ""};
    });
    const std::filesystem::path captured = Files::Cache() + "AndroidCrashLog";
    EXPECT_FALSE(std::filesystem::is_empty(captured));
    Relaunch();
    for (int i = 0; i < 500 && (received->find("crash-2.log") == std::string::npos || !std::filesystem::is_empty(captured)); ++i) Advance(0.02);
    // Leaves time for the reply of 500 to arrive before the refused log is looked for.
    Advance(0.2);
    EXPECT_TRUE(std::filesystem::is_empty(captured));
    EXPECT_TRUE(Files::Exists(refused)) << "the next start tries again";
    EXPECT_NE(received->find("signal 6\nplayer 10007\n"), std::string::npos);
    for (const char* other : {"crash-1.txt", "notes.log"}) EXPECT_EQ(received->find(other), std::string::npos) << other;
}

TEST_F(CrashTest, OnThisMachineALogIsKeptForWhoeverLooksIntoIt) {
    // Mixed line ends and a line of dashes show whether the bytes arrive unchanged.
    const std::string log = Files::Cache() + "AndroidCrashFile/crash-1.log", text = "signal 11\n--\r\nplayer 7\n";
    Files::Write(log, text);
    Relaunch();
    for (int i = 0; i < 100 && Files::Exists(log); ++i) Advance(0.02);
    EXPECT_FALSE(Files::Exists(log));
    const std::filesystem::directory_iterator kept(Files::Persistent() + "uploads");
    EXPECT_EQ(Files::Read(kept->path().string()), text);
}
