/*
 * Builds the interface from its templates on three canvas sizes and then feeds the loader damaged
 * ones. OnEachCanvas wraps a game fixture and resizes it before the body runs, so one loop over
 * the content folder serves each size. EveryTemplate instantiates the files alone, while EveryMenu
 * logs in, opens the menus by name and closes them again. The remaining tests write their own
 * templates to a folder that TearDown gives up.
 */
#include "engine/Template.h"

#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Text.h"
#include "support/ServerGame.h"

class TemplateTest : public TestGame {
protected:
    // The folder is shared by the whole process, so one that a test has set must go even when that
    // test fails half-way.
    void TearDown() override {
        Templates::SetFolder("");
        TestGame::TearDown();
    }
};

// A missing node, an unknown component or a text that spills is found here, before a player does.
template <class Game>
class OnEachCanvas : public Game, public testing::WithParamInterface<std::pair<int, int>> {
protected:
    // The game has to exist before its canvas changes. Resize needs this->, because the base is a
    // template parameter and a plain name would not be looked up in it.
    void SetUp() override {
        Game::SetUp();
        this->Resize(GetParam().first, GetParam().second);
    }
};
const auto canvases = testing::Values(std::pair(1024, 768), std::pair(1024, 576), std::pair(1408, 576));
const auto named = [](const auto& canvas) { return std::to_string(canvas.param.first) + "x" + std::to_string(canvas.param.second); };

// Paler than quiet text (#7d5a42) on cream. What stands on dark ground is nearly white, what warns or links has a strong colour.
bool IsFaint(const Color& color) {
    // Brightness as the eye weighs it, from 0 to 1. A grey of 0.6 in all channels gives 0.6 with
    // no spread and is faint; an orange of 1, 0.5, 0 gives 0.59, but its spread of 1 keeps it
    // readable.
    const float light = 0.299f * color.r + 0.587f * color.g + 0.114f * color.b;
    return light > 0.43f && light < 0.85f && std::max({color.r, color.g, color.b}) - std::min({color.r, color.g, color.b}) < 0.26f;
}

using EveryTemplate = OnEachCanvas<TemplateTest>;
INSTANTIATE_TEST_SUITE_P(Canvas, EveryTemplate, canvases, named);
TEST_P(EveryTemplate, Opens) {
    int opened = 0;
    for (const std::string& file : Files::ListContent("ui")) {
        const std::string path = file.substr(0, file.rfind('.'));
        GameObject* object = Templates::Instantiate(path, &Need("AssistCanvas"));
        ASSERT_TRUE(object) << path;
        Advance(0.05);
        // Galleries are excused from size and contrast, not from spilling.
        const bool isLab = path.starts_with("Gallery/") || path.ends_with("gallery");
        for (const Text* text : object->GetInChildren<Text>()) {
            EXPECT_FALSE(text->Spills()) << path << " " << text->Object().Path();
            EXPECT_TRUE(isLab || (text->font >= 18 && !IsFaint(text->color))) << path << " " << text->Object().Path() << ": hard to read";
        }
        Picture(path);
        object->DestroyNow();
        ++opened;
    }
    // Without a least number, an empty folder would pass.
    EXPECT_GE(opened, 9);
}

// A notch hides it, and no finger gets there. What scrolls or walks comes out again.
bool LiesBelowNotch(const Button& button, float notch) {
    const Rect rect = button.Object().GetRect();
    const Vec2 middle = button.Object().ToWorld()(rect.Center());
    // World x counts from the middle of the canvas: on one 1408 wide with a notch of 50, a button
    // is hidden when its middle lies between 654 and 704 on either side. Beyond 704 it is off the
    // canvas and does not count.
    const float edge = Screen::CanvasSize().x / 2;
    const bool moves = button.Object().GetInParents<ScrollView>() || button.Object().Path().find("/View/Blocks/") != std::string::npos;
    return !moves && std::abs(middle.x) < edge && std::abs(middle.x) > edge - notch;
}

// First menus of a scene and their results, tales, games, and what has to be answered or taken.
constexpr std::string_view withoutWayBack[] = {"HotelMenu", "NewUICollectGrid", "TutorialCollectGrid", "UIAdvanture", "GameOverMenu", "Activity/ActivityLevel/LevelActivityUICollectGrid",
    "NewStoryMenu", "TutorialMenu", "HotelEvent/HotelEventMenu", "CustomMiniGame/CustomMiniGame", "NewMiniGame/GuessCat/GuessCatMenu", "NewMiniGame/Memory/MemoryGame",
    "NewMiniGame/WoodenMen/WoodenMenMiniGameMenu", "Adventure/CardFightSample", "CollectGameContinueMenu", "ErrorBox", "NetworkBox"};

// Each by the sample that its feature has registered. The widest screen is a phone's, with a notch.
using EveryMenu = OnEachCanvas<ServerGame>;
INSTANTIATE_TEST_SUITE_P(Canvas, EveryMenu, canvases, named);
TEST_P(EveryMenu, OpensAndThePhonesBackKeyClosesIt) {
    constexpr float notch = 50;
    if (width > 1024) world->platform.notch = {notch, notch};
    Choose();
    Login();
    for (const std::string& file : Files::ListContent("ui/UI")) {
        const std::string menu = file.substr(0, file.rfind('.'));
        const GameObject* form = Templates::Load("UI/" + menu);
        // A template without a UIBase at its root is no menu that could be opened by name.
        if (!form || !form->Get<UIBase>()) continue;
        SCOPED_TRACE(menu);
        ASSERT_TRUE(Steps::Run("open " + menu));
        UIBase* open = SceneManager::GetInstance().GetUIBaseWithoutCreate(menu);
        ASSERT_TRUE(open && open->Object().ActiveInHierarchy());
        for (const Text* text : open->Object().GetInChildren<Text>()) EXPECT_FALSE(text->Object().ActiveInHierarchy() && text->Spills()) << text->Object().Path();
        if (width > 1024)
            for (const Button* button : open->Object().GetInChildren<Button>(false)) EXPECT_FALSE(LiesBelowNotch(*button, notch)) << button->Object().Path();
        Picture("open " + menu);
        // The list holds paths below ui/UI without their ending, the form that menu has here.
        const bool endsOtherwise = std::ranges::find(withoutWayBack, menu) != std::end(withoutWayBack);
        // Each press gets a second for the closing to play out. The limit of 8 turns a menu that
        // ignores the key into a failed expectation instead of an endless loop.
        for (int i = 0; i < 8 && !endsOtherwise && open->Object().ActiveSelf(); ++i) {  // a window of its own may come first
            App::onBack();
            Advance(1);
        }
        if (endsOtherwise) open->ExitWithoutAnim();
        EXPECT_FALSE(open->Object().ActiveSelf());
    }
}

TEST_F(TemplateTest, ADamagedOneIsLoggedWithItsPlaceAndTheGameGoesOn) {
    const struct {
        const char *name, *text, *error;
    } cases[] = {{"kind", "<Node><Nonsense/></Node>", "unknown kind or component \"Nonsense\""},
                 {"field", "<Image colour=\"#ffffff\"/>", "has no field \"colour\""},
                 {"value", "<Image color=\"white\"/>", "\"white\" is no colour"},
                 {"node", "<Slider fill=\"Bar\"/>", "no node \"Bar\""},
                 {"itself", "<Node><Text text=\"$word\"/><Template use=\"itself\" word=\"more\"/></Node>", "no template \"itself\""},
                 {"unasked", "<Node><Template use=\"door\" colour=\"red\"/></Node>", "\"door\" has no \"$colour\""},
                 {"cut", "<Node><Image", "at byte"}};
    const std::string folder = Files::Persistent() + "templates/";
    Templates::SetFolder(folder);
    Files::Write(folder + "door.xml", "<Node><Text name=\"Word\" text=\"$word\" font=\"$size\"/></Node>");
    // Each text becomes a template under its own name, which lets the one called itself nest
    // itself: that has to end in an error, not in endless nesting. door is written before the
    // loop, as the case unasked refers to it.
    for (const auto& one : cases) {
        Files::Write(folder + one.name + ".xml", one.text);
        ExpectError(one.error);
        EXPECT_EQ(Templates::Instantiate(one.name, nullptr), nullptr) << one.name;
        EXPECT_EQ(Templates::Instantiate(one.name, nullptr), nullptr) << "remembered, and logged once";
    }
    ExpectError("absent.xml: missing");
    EXPECT_EQ(Templates::Instantiate("absent", nullptr), nullptr);
}

TEST_F(TemplateTest, WhoNestsOneSaysWhatItLeavesOpen) {
    const std::string folder = Files::Persistent() + "templates/";
    Templates::SetFolder(folder);
    Files::Write(folder + "door.xml", "<Node><Text name=\"Word\" text=\"$word\" font=\"$size\"/></Node>");
    Files::Write(folder + "street.xml", "<Node><Template name=\"Farm\" use=\"door\" word=\"农场\"/><Template name=\"Bare\" use=\"door\"/></Node>");
    // Farm sets word alone and Bare sets nothing. A placeholder left open becomes empty, whereas a
    // value for which the template has no placeholder is an error, as the case unasked shows.
    const GameObject& street = *Templates::Instantiate("street", nullptr);
    EXPECT_EQ(street.Need<Text>("Farm/Word").text, "农场");
    EXPECT_EQ(street.Need<Text>("Bare/Word").text, "");
}
