// A page of the gallery, opened alone, and a finger on it.
#pragma once
#include "engine/Canvas.h"
#include "engine/Graphic.h"
#include "engine/Pointer.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "support/TestGame.h"

// The name given by the derived test picks the template below "Gallery/". SetUp() lays a plain
// coloured ground under the top canvas and puts the page on it in a smaller frame.
class GalleryPage : public TestGame {
protected:
    explicit GalleryPage(std::string name) : name_(std::move(name)) {}
    void SetUp() override {
        TestGame::SetUp();
        GameObject& ground = GameObject::Create("Ground", &TestGame::Need("TopCanvas"));
        ground.SetSize({1024, 576});
        Image& paper = ground.Add<Image>();
        paper.plain = true;
        paper.color = Color::Hex(0xfff3df);
        GameObject& page = GameObject::Create("Page", &ground);
        page.SetSize({842, 452});
        Templates::Instantiate("Gallery/" + name_, &page);
        Advance(0.1);
    }
    // Slowly, and it rests before it lets go.
    void Drag(const std::string& path, Vec2 by) {
        // Taken once before the finger goes down, so the path stays the same even if the object
        // moves along with it.
        const Vec2 from = TestGame::Need(path).WorldPosition();
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(from));
        // Ten equal steps with a little time after each: a drag by 100 passes 10, 20 and so on up
        // to 100, and the finger is lifted at that last point.
        for (int i = 1; i <= 10; ++i) {
            Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld(from + by * (static_cast<float>(i) / 10)));
            Advance(0.01);
        }
        Advance(0.3);
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(from + by));
        Advance(0.05);
    }

private:
    std::string name_;
};
