// All that a screen is made of, to look at and to try: for those who build and draw. The step "open gallery" shows it.
#pragma once
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "ui/menus/UIBase.h"

class GalleryMenu;

struct GalleryItem {
    std::string name;
    std::function<void(GameObject& stage)> show;                            // puts it on its stage
    std::function<void(GalleryMenu& gallery, GameObject& stage)> press = nullptr;
};
struct GalleryGroup {
    std::string name;
    std::function<std::vector<GalleryItem>()> items;
    std::string page;                                                       // else a template that fills the page
};
struct GallerySection {
    const char *name, *title;
    std::vector<GalleryGroup> (*groups)();
};
std::span<const GallerySection> GallerySections();

class GalleryMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnExiting() override;
    void OnResize() override;
    void ShowSection(std::size_t section);
    void ShowGroup(int group);                                              // goes round
    void ShowGroups();                                                      // all of the section, by their first item
    GameObject& Look(const std::string& path);                              // a template as large as the screen
    void Play(const std::string& sound);                                    // in place of the one before
    int GroupCount() const { return static_cast<int>(groups_.size()); }

private:
    void ShowPage(int page);
    void AddCell(const GalleryItem& item, Vec2 place);
    void ClosePreview();
    std::vector<GalleryGroup> groups_;
    std::vector<GalleryItem> items_;
    std::string whole_;                                                     // the template shown in place of items
    int group_ = 0, page_ = 0;
};
