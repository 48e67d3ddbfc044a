#include "game/gallery/GalleryMenu.h"

#include "core/SceneManager.h"
#include "engine/Audio.h"
#include "engine/Scenes.h"
#include "engine/Text.h"
#include "support/TestGame.h"

namespace {
struct GalleryTest : TestGame {
    GalleryMenu& Open() { return dynamic_cast<GalleryMenu&>(*SceneManager::GetInstance().PushUIPanel("gallery")); }
};
}  // namespace

// Whatever fails to show itself logs an error, which fails this.
TEST_F(GalleryTest, EverySectionShowsItself) {
    const auto sections = GallerySections();
    for (const Vec2 size : {Vec2{1024, 768}, Vec2{1408, 576}, Vec2{1024, 576}}) {
        Resize(static_cast<int>(size.x), static_cast<int>(size.y));
        GalleryMenu& gallery = Open();
        for (std::size_t section = 0; section < sections.size(); ++section) {
            gallery.ShowSection(section);
            const int groups = gallery.GroupCount(), shown = size.x == 1024 && size.y == 576 ? groups : 1;
            ASSERT_GT(groups, 0) << sections[section].name;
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
    const auto show = [this](std::size_t section, int group) -> GalleryMenu& {
        Scenes::Load(0);
        Advance(0.05);
        GalleryMenu& gallery = Open();
        gallery.ShowSection(section);
        gallery.ShowGroup(group);
        Advance(0.05);
        return gallery;
    };
    for (const std::size_t section : {1, 2}) {  // pop-ups and screens
        for (int group = 0, groups = 1; group < groups; ++group) {
            const std::size_t before = show(section, group).Need("Cells").Children().size();
            groups = dynamic_cast<GalleryMenu&>(*SceneManager::GetInstance().GetUIBase("gallery")).GroupCount();
            for (std::size_t i = 0; i < before; ++i) {
                const std::string name = show(section, group).Need("Cells").Children()[i]->name;
                Tap("gallery/Cells/" + name);
                Advance(0.6);
                Picture("pressed-" + std::to_string(section) + "-" + std::to_string(group) + "-" + name);
            }
        }
    }
    show(7, 1);
    Tap("gallery/Cells/Switch_levelDetail");
    EXPECT_FALSE(Audio::Playing().empty());
    SceneManager::GetInstance().PopUIPanelWithName("gallery");
}
