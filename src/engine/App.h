// The application: window, frame loop, the order of work within a frame.
#pragma once
#include <functional>
#include <string>

#include "engine/Renderer.h"
#include "lib/Signal.h"

namespace App {
struct Options {
    std::string title = "猫咪旅馆";
    int width = 1024, height = 576;
    bool headless = false;      // no display, no sound device
    std::string dataFolder;     // where the player's files are kept; "" is the user's own data folder
    decltype(&Renderer::Create) renderer = nullptr;  // one that stands in for the graphics library, and gets each frame
};
void Start(const Options& options);
void Frame(double seconds);     // one frame of that length
void Run();                     // frames until Quit
void Quit();
bool Quitting();
void Stop();                    // all objects, then the renderer
bool HasScreen();               // somebody can see what is drawn
bool Ask(const std::string& page);  // a template in front of all, until one of its buttons "Yes" and "No" is pressed. No frame runs meanwhile
bool HasRenderer();             // not in a test without pictures
Renderer& GetRenderer();
Renderer* ScreenRenderer();     // null when frames are drawn only if somebody asks for their picture
Bitmap Screenshot();            // of the last frame
Bitmap ScreenshotUpTo(int order);  // without the canvases above
inline Signal<> leaving;        // the game goes out of sight, and a phone may end it there: the last moment to note something in the preferences
inline std::function<void()> onBack;  // a phone's own way back
inline std::function<void()> beside;  // runs with each frame: what shares the process but is no part of the game
}  // namespace App
