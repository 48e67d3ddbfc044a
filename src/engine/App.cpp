#include "engine/App.h"

#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <limits>
#include <optional>
#include <stdexcept>

#include "engine/Audio.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/DesktopInput.h"
#include "engine/Device.h"
#include "engine/Figure.h"
#include "engine/Files.h"
#include "engine/Fonts.h"
#include "engine/ObjectTree.h"
#include "engine/Painter.h"
#include "engine/Pointer.h"
#include "engine/Preferences.h"
#include "engine/Routine.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "engine/Web.h"
#include "engine/World.h"

void RegisterEngineKinds();

namespace {
std::unique_ptr<Renderer> renderer, former;  // without a display the next game takes the former's, with its compiled effects
std::optional<App::Options> started;
bool quitting = false;
bool drawWhenAsked = false, drawn = false;  // without a display only pictures that somebody takes are drawn

void Resize(int width, int height) {
    renderer->Resize(width, height);
    Screen::SetSize(width, height);
    ObjectTree::FitCanvases(Screen::CanvasSize());
}

void FeedMouse(PointerEvent::Kind kind, int x, int y) {
    Pointer::Feed(0, kind, {static_cast<float>(x), Screen::Pixels().y - static_cast<float>(y)});
}

void EditField(SDL_Keycode key) {
    InputField* field = InputField::Focused();
    if (!field) return;
    if (key == SDLK_BACKSPACE) field->Erase();
    if (key == SDLK_RETURN || key == SDLK_KP_ENTER) field->Leave();
}

void TellKey(const SDL_KeyboardEvent& event) {
    constexpr std::pair<SDL_Keycode, Key> known[] = {{SDLK_BACKSPACE, Key::Backspace}, {SDLK_RETURN, Key::Return}, {SDLK_KP_ENTER, Key::Return}, {SDLK_LEFT, Key::Left}, {SDLK_RIGHT, Key::Right},
                                                       {SDLK_UP, Key::Up}, {SDLK_DOWN, Key::Down}, {SDLK_HOME, Key::Home}, {SDLK_END, Key::End}, {SDLK_a, Key::A},
                                                       {SDLK_c, Key::C}, {SDLK_v, Key::V}, {SDLK_x, Key::X}, {SDLK_F12, Key::F12}};
    for (const auto& [code, key] : known)
        if (code == event.keysym.sym)
            desktopInput.Raise({.key = key, .isRepeated = event.repeat != 0, .ctrl = (event.keysym.mod & KMOD_CTRL) != 0, .shift = (event.keysym.mod & KMOD_SHIFT) != 0});
}

void HandleEvents() {
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
            case SDL_QUIT: quitting = true; break;
            case SDL_MOUSEBUTTONDOWN: FeedMouse(PointerEvent::Kind::Down, event.button.x, event.button.y); break;
            case SDL_MOUSEMOTION:
                if (event.motion.state) FeedMouse(PointerEvent::Kind::Drag, event.motion.x, event.motion.y);
                else desktopInput.Raise({.mouse = Vec2{static_cast<float>(event.motion.x), Screen::Pixels().y - static_cast<float>(event.motion.y)}});
                break;
            case SDL_MOUSEWHEEL: desktopInput.Raise({.wheel = event.wheel.preciseY}); break;
            case SDL_MOUSEBUTTONUP: FeedMouse(PointerEvent::Kind::Up, event.button.x, event.button.y); break;
            case SDL_TEXTINPUT:
                if (InputField* field = InputField::Focused()) field->Type(event.text.text);
                else desktopInput.Raise({.text = event.text.text});
                break;
            case SDL_KEYDOWN:
                if (event.key.keysym.sym == SDLK_AC_BACK && App::onBack) App::onBack();
                EditField(event.key.keysym.sym);
                TellKey(event.key);
                break;
            case SDL_DROPFILE:  // so a phone hands over a link
            case SDL_DROPTEXT:
                Device::links.Raise(event.drop.file);
                SDL_free(event.drop.file);
                break;
            case SDL_RENDER_DEVICE_RESET:  // a phone has taken the screen away, and gives another one
                renderer->Renew();
                Pictures::Lost();
                Fonts::UseRenderer(renderer.get());
                break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Resize(event.window.data1, event.window.data2);
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) ObjectTree::RunFocus(true);
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) ObjectTree::RunFocus(false);
                break;
            default: break;
        }
    }
}

// A phone may end a game that is out of sight without another word, and forbids it to draw. Told at once, not with the next frame.
bool resting = false;
int HearOfBackground(void*, SDL_Event* event) {
    if (event->type == SDL_APP_WILLENTERBACKGROUND) {
        resting = true;
        App::leaving.Raise();
        Preferences::Save();
    }
    if (event->type == SDL_APP_DIDENTERFOREGROUND) resting = false;
    return 1;
}

// A phone shows its keyboard only when asked, and moves the picture so that the field stays in sight.
void AskForKeyboard() {
    static Ref<InputField> typedInto;
    InputField* field = InputField::Focused();
    const bool isWanted = field || desktopTyping.Busy();
    if (field == typedInto.Get() && isWanted == (SDL_IsTextInputActive() == SDL_TRUE)) return;
    typedInto = field;
    if (!isWanted) return SDL_StopTextInput();
    if (!field) return SDL_StartTextInput();
    const Rect rect = field->Object().GetRect();
    const Vec2 corner = Screen::FromWorld(field->Object().ToWorld()({rect.x, rect.Top()})), size = rect.Size() * Screen::PixelsPerUnit();
    const SDL_Rect place{static_cast<int>(corner.x), static_cast<int>(Screen::Pixels().y - corner.y), static_cast<int>(size.x), static_cast<int>(size.y)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}

void Draw(int highest = std::numeric_limits<int>::max()) {
    App::GetRenderer();
    const Vec2 size = Screen::Pixels();
    const float scale = Screen::PixelsPerUnit();
    const Affine toPixels{scale, 0, 0, -scale, size.x / 2, size.y / 2};
    renderer->Begin(nullptr, Color::Hex(0x2b1d16));
    Painter painter(*renderer);
    Camera::DrawAll(painter, size);
    for (GameObject* canvas : ObjectTree::Canvases())
        if (canvas->Need<Canvas>().order <= highest) ObjectTree::Draw(painter, *canvas, toPixels, 1);
    renderer->End();
    drawn = true;
}
}  // namespace

void App::Start(const Options& options) {
    mallopt(M_ARENA_MAX, 2);  // what one helping thread leaves behind the next one uses again
    if (options.headless) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
    }
    Device::browser = options.headless ? nullptr : [](const std::string& url) { SDL_OpenURL(url.c_str()); };
    if (!options.dataFolder.empty()) Files::SetPersistent(options.dataFolder);
    quitting = false;
    drawWhenAsked = options.headless && !options.renderer;
    Pictures::SetAside(!drawWhenAsked);
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_InitSubSystem(SDL_INIT_VIDEO);  // the clipboard, too
    SDL_AddEventWatch(HearOfBackground, nullptr);
    started = options;
    Screen::SetSize(options.width, options.height);
    if (!drawWhenAsked) GetRenderer();
    if (float dots = 0; !options.headless && SDL_GetDisplayDPI(0, &dots, nullptr, nullptr) == 0) Screen::SetDensity(dots);
    SDL_DisableScreenSaver();  // the game is watched more than it is touched
    Audio::Start(!options.headless);
    RegisterEngineKinds();
}

// The order of work within a frame. Everything that may call back does so here and nowhere else.
void App::Frame(double seconds) {
    Time::Advance(seconds);
    HandleEvents();
    if (renderer) AskForKeyboard();
    if (beside) beside();
    Web::Frame();
    const bool newScene = Scenes::Apply();
    ObjectTree::FitCanvases(Screen::CanvasSize());
    ObjectTree::RunStarts();
    Pointer::Frame();
    ObjectTree::RunFixedSteps(Time::Delta());
    ObjectTree::RunFrames();
    Routines::Run(RoutineDetail::Phase::Frame);
    Tweens::Frame();
    ObjectTree::RunLateFrames();
    Audio::Frame(seconds);
    drawn = false;
    if (newScene) Pictures::Settle();  // a scene stands there whole at the first look
    if (renderer && !drawWhenAsked && !resting) Draw();
    Pictures::Frame();
    Routines::Run(RoutineDetail::Phase::EndOfFrame);
    ObjectTree::DestroyDoomed();
    Preferences::Frame();
}

void App::Run() {
    using Clock = std::chrono::steady_clock;
    for (auto last = Clock::now(); !quitting;) {
        const auto now = Clock::now();
        // After a stall or a suspend the game goes on where it was; timers add the time in the background themselves.
        Frame(std::min(std::chrono::duration<double>(now - last).count(), 0.25));
        last = now;
        if (renderer && !resting) renderer->Present();
        // Screens of 90 or 120 pictures a second would cost twice the battery.
        const std::chrono::duration<double, std::milli> took = Clock::now() - now;
        SDL_Delay(static_cast<Uint32>(std::clamp(1000.0 / 60 - took.count(), 1.0, 16.0)));
    }
}
void App::Quit() { quitting = true; }
bool App::Quitting() { return quitting; }

// In the midst of a frame, or before there is any.
bool App::Ask(const std::string& page) {
    SDL_DelEventWatch(HearOfBackground, nullptr);  // what it would save may be what can't be read
    GameObject& canvas = GameObject::Create("Question");
    canvas.Add<Canvas>().order = std::numeric_limits<int>::max();
    GameObject& buttons = Templates::Instantiate(page, &canvas)->Need("Content/Buttons");
    std::optional<bool> answer;
    buttons.Need<Button>("Yes").OnClick(&buttons, [&answer] { answer = true; });
    buttons.Need<Button>("No").OnClick(&buttons, [&answer] { answer = false; });
    const auto show = [] {
        ObjectTree::FitCanvases(Screen::CanvasSize());
        Draw();
        renderer->Present();
        Pictures::Frame();
    };
    for (; !answer && !quitting; SDL_Delay(16)) {
        HandleEvents();
        Pointer::Frame();
        show();
    }
    canvas.DestroyNow();
    show();
    SDL_Delay(300);               // else the same question again looks as if nobody had heard
    SDL_AddEventWatch(HearOfBackground, nullptr);
    return answer.value_or(false);
}

void App::Stop() {
    ObjectTree::DestroyAll();
    Audio::Stop();
    Templates::Clear();
    Pictures::Clear();
    Figures::Clear();
    Fonts::UseRenderer(nullptr);
    if (drawWhenAsked && renderer) former = std::move(renderer);
    renderer = nullptr;
    SDL_DelEventWatch(HearOfBackground, nullptr);
    if (started) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    started.reset();
    Preferences::Save();
}

Renderer* App::ScreenRenderer() { return drawWhenAsked ? nullptr : renderer.get(); }
bool App::HasRenderer() { return started.has_value(); }
bool App::HasScreen() {
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) != "offscreen" && std::string_view(driver) != "dummy";
}
Renderer& App::GetRenderer() {
    if (!started) throw std::runtime_error("the application has no renderer");
    if (!renderer) {  // without a display only when the first picture is taken: most tests take none
        if (started->headless && former) {
            renderer = std::move(former);
            renderer->Resize(started->width, started->height);
        } else {
            renderer = (started->renderer ? started->renderer : Renderer::Create)(started->title, started->width, started->height);
        }
        Fonts::UseRenderer(renderer.get());
    }
    return *renderer;
}
Bitmap App::Screenshot() {
    if (!drawn) Draw();
    return GetRenderer().Read();
}
Bitmap App::ScreenshotUpTo(int order) {
    Draw(order);
    Bitmap picture = GetRenderer().Read();
    Draw();                   // what the player sees has all of it
    return picture;
}
