#include "core/TextMarks.h"

#include <stdexcept>
#include <utility>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Text.h"
#include "game/guests/CustomLoader.h"
#include "game/hotel/RoomsData.h"
#include "game/social/SocialPlayerData.h"
#include "game/story/StoryRole.h"

std::string CommonUtils::TurnContent(std::string content, int typeIndex) {
    const bool strong = typeIndex == 1;
    const std::pair<const char*, std::string> marks[] = {
        {"[n]", typeIndex == 3 ? "\n" : "\n  "},
        {"[b]", "<b>"},
        {"[/b]", "</b>"},
        {"[i]", "<i>"},
        {"[/i]", "</i>"},
        {"[cr]", strong ? "<color=#c72f00>" : "<color=#ea6b61>"},
        {"[/cr]", "</color>"},
        {"[cb]", strong ? "<color=#2e93d4>" : "<color=#617CEA>"},
        {"[/cb]", "</color>"},
        {"[s1]", "<size=20>"},
        {"[/s1]", "</size> "},
    };
    for (const auto& [mark, by] : marks) MyStringUtil::ReplaceAll(content, mark, by);
    return content;
}

std::string CommonUtils::TurnCustomContent(std::string content, int subCustomer, int atkType, int atkVal) {
    constexpr const char* attributes[] = {" 魅力 ", " 力量 ", " 敏捷 ", " 智慧 "};
    const CustomData* customer = CustomLoader::Find(subCustomer);
    if (!customer) throw std::runtime_error("there is no customer " + std::to_string(subCustomer));
    MyStringUtil::ReplaceAll(content, "$$$", " " + customer->name + " ");
    MyStringUtil::ReplaceAll(content, "&&&", (atkType >= 0 && atkType < 4 ? attributes[atkType] : "") + std::to_string(atkVal) + " ");
    return content;
}

std::string CommonUtils::TurnSayContent(std::string content) {
    MyStringUtil::ReplaceAll(content, "@", Text::Escape(Data<RoomsData>().HotelName) + "旅馆");
    MyStringUtil::ReplaceAll(content, "$", Text::Escape(Data<SocialPlayerData>().nickName));
    return content;
}

std::string CommonUtils::GetTaskDescribe(std::string baseStr, int num, const std::string* name) {
    if (name) MyStringUtil::ReplaceAll(baseStr, "@", *name);
    MyStringUtil::ReplaceAll(baseStr, "#", std::to_string(num));
    return baseStr;
}
