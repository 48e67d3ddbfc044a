#include "core/BuglyManager.h"

#include <sys/wait.h>

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <filesystem>

#include "engine/Files.h"
#include "support/TestGame.h"
#include "support/WebServer.h"

using CrashTest = TestGame;

TEST_F(CrashTest, ACrashIsWrittenDownAndUploadedAtTheNextStart) {
    BuglyManager::SetUserId("10007");
    const pid_t crashing = fork();
    if (crashing == 0) std::abort();
    int end = 0;
    waitpid(crashing, &end, 0);
    EXPECT_TRUE(WIFSIGNALED(end) && WTERMSIG(end) == SIGABRT);
    const std::string folder = Files::Cache() + "AndroidCrashFile/";
    const std::string kept[] = {folder + "crash-1.txt", folder + "notes.log", Files::Cache() + "crashLog/crash-1800000000.log"};
    for (const std::string& path : kept) Files::Write(path, "no crash of the platform's");
    const std::string deep = folder + "old/crash-2.log";
    Files::Write(deep, "from a folder below");

    WebServer service;
    service.Serve({WebServer::Reply("500 No", ""), WebServer::Reply("200 OK", "")});
    setenv("CATHOTEL_CRASH_URL", service.Url().c_str(), 1);
    Relaunch();
    const auto left = [&] {
        int count = Files::Exists(deep);
        for (const auto& entry : std::filesystem::directory_iterator(Files::Cache() + "AndroidCrashLog")) count += entry.is_regular_file();
        return count;
    };
    for (int i = 0; i < 2000 && left() == 2; ++i) {
        Advance(0.02);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    service.Join();
    unsetenv("CATHOTEL_CRASH_URL");
    Advance(0.1);
    EXPECT_EQ(left(), 1) << "the one that the service refused is tried again";
    for (const char* part : {"signal 6\nplayer 10007\n", "from a folder below", "filename=\"crash-2.log\""}) EXPECT_NE(service.asked.find(part), std::string::npos) << part;
    EXPECT_EQ(service.asked.find("no crash"), std::string::npos);
    for (const std::string& path : kept) EXPECT_TRUE(Files::Exists(path));
}
