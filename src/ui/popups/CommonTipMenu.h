// A page that explains something: a title, and some lines in the mark-up of the tables.
#pragma once
#include <string>
#include <vector>

#include "lib/Json.h"
#include "ui/menus/UIBase.h"

struct CommonTip {
    std::string tipTitle;
    std::vector<std::string> tipList;
    CommonTip() = default;
    explicit CommonTip(const Json& row);  // "title", and "content" for the lines
    CommonTip(std::string title, std::vector<std::string> lines) : tipTitle(std::move(title)), tipList(std::move(lines)) {}
    std::string GetAllTipDes() const;     // as rich text
};

class CommonTipMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;  // a CommonTip
};
