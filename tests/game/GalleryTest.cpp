/*
 * Walks through the gallery as a player would, once by showing each section in two window sizes
 * and once by pressing cells and looking at what comes up. Both tests open the menu through the
 * SceneManager and then steer it by section and group number. The first looks for empty groups and
 * for text that spills out of its place, the second for pop-ups, a preview and a sound.
 */
#include "game/gallery/GalleryMenu.h"

#include "core/SceneManager.h"
#include "engine/Audio.h"
#include "engine/Scenes.h"
#include "engine/Text.h"
#include "support/TestGame.h"

namespace {
struct GalleryTest : TestGame {
    // The cast to a reference throws when the panel is something else, so a wrong panel ends the
    // test here.
    GalleryMenu& Open() { return dynamic_cast<GalleryMenu&>(*SceneManager::GetInstance().PushUIPanel("gallery")); }
};
}  // namespace

// Whatever fails to show itself logs an error, which fails this.
TEST_F(GalleryTest, EverySectionShowsItself) {
    const auto sections = GallerySections();
    for (const Vec2 size : {Vec2{1408, 576}, Vec2{1024, 576}}) {
        Resize(static_cast<int>(size.x), static_cast<int>(size.y));
        GalleryMenu& gallery = Open();
        for (std::size_t section = 0; section < sections.size(); ++section) {
            gallery.ShowSection(section);
            // Only the 1024 by 576 window goes through the groups; the wider one shows just the
            // first group of each section.
            const int groups = gallery.GroupCount(), shown = size.x == 1024 && size.y == 576 ? groups : 1;
            ASSERT_GT(groups, 0) << sections[section].name;
            // With more than 40 groups only every fifteenth is shown: of 50 these are 0, 15, 30
            // and 45.
            for (int group = 0; group < shown; group += groups > 40 ? 15 : 1) {  // the kinds of pictures are many, and alike
                gallery.ShowGroup(group);
                Advance(0.05);
                if (group < 6) Picture("gallery-" + std::string(sections[section].name) + std::to_string(group));
                EXPECT_GT(gallery.Need("Cells").ChildCount(), 0) << sections[section].name << " " << group;
                for (const Text* text : gallery.Object().GetInChildren<Text>(false)) EXPECT_FALSE(text->Spills()) << text->Object().Path() << " " << text->text;
            }
            gallery.ShowGroups();
            Advance(0.05);
            Picture("gallery-" + std::string(sections[section].name));
        }
    }
}

TEST_F(GalleryTest, WhatIsPressedComesUp) {
    // Loads the scene anew each time, so no earlier pop-up is left over. A gallery returned by an
    // earlier call must not be used after the next one.
    const auto show = [this](std::size_t section, int group) -> GalleryMenu& {
        Scenes::Load(0);
        Advance(0.05);
        GalleryMenu& gallery = Open();
        gallery.ShowSection(section);
        gallery.ShowGroup(group);
        Advance(0.05);
        return gallery;
    };
    for (const int group : {0, 1}) {
        std::vector<std::string> popUps;
        // The names are copied, because the cells belong to a gallery that show replaces after
        // each tap.
        for (const GameObject* cell : show(1, group).Need("Cells").Children()) popUps.push_back(cell->name);
        for (const std::string& name : popUps) {
            Tap("gallery/Cells/" + name);
            Advance(group ? 1.5 : 0.5);
            Picture("gallery-" + name);
            show(1, group);
        }
    }
    GalleryMenu& gallery = show(2, -1);
    // Turns at most 20 pages, so a missing cell cannot keep the test here for ever.
    for (int page = 0; page < 20 && !Shown("gallery/Cells/NetworkBox"); ++page) {
        Tap("gallery/Foot/After");
        Advance(0.5);
    }
    Tap("gallery/Cells/NetworkBox");
    EXPECT_TRUE(Shown("NetworkBox/Board"));
    SceneManager::GetInstance().PopUIPanelWithName("NetworkBox");
    gallery.Look("Common/BugView");
    EXPECT_TRUE(Shown("gallery/Preview/Screen/BugView"));
    Tap("gallery/Preview/Close");
    EXPECT_FALSE(Shown("gallery/Preview"));
    show(7, 1);
    Tap("gallery/Cells/Switch_levelDetail");
    EXPECT_FALSE(Audio::Playing().empty());
    SceneManager::GetInstance().PopUIPanelWithName("gallery");
}
