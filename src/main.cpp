#include <cstdio>
#include <cstring>
#include <string>

#include "core/Game.h"
#include "core/Steps.h"
#include "engine/App.h"

// cathotel [--headless] [--size 1024x576] [--data FOLDER] [--do "open NAME; tap PATH; wait 2; shot FILE.png"]
int main(int argc, char** argv) {
    App::Options options;
    std::string steps;
    for (int i = 1; i < argc; ++i) {
        const char* next = i + 1 < argc ? argv[i + 1] : nullptr;
        if (std::strcmp(argv[i], "--headless") == 0) {
            options.headless = true;
        } else if (std::strcmp(argv[i], "--data") == 0 && next) {
            options.dataFolder = std::string(argv[++i]) + "/";
        } else if (std::strcmp(argv[i], "--do") == 0 && next) {
            steps = argv[++i];
        } else if (std::strcmp(argv[i], "--size") == 0 && next && std::sscanf(next, "%dx%d", &options.width, &options.height) == 2) {
            ++i;
        } else {
            std::fprintf(stderr, "cathotel [--headless] [--size WxH] [--data FOLDER] [--do \"open NAME; tap PATH; wait 2; shot FILE.png\"]\n");
            return 2;
        }
    }
    App::Start(options);
    Game::Start();
    const bool done = steps.empty() ? (App::Run(), true) : Steps::Run(steps);
    App::Stop();
    return done ? 0 : 1;
}
