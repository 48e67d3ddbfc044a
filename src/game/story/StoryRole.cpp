/*
 * Turns a step's role into what the pages show of a speaker, and puts the players' names into the
 * texts. The constructor of StoryRole splits the role and looks up cats and other animals in their
 * tables. Spoken() prepares a text for its label and leaves the names to TurnSayContent.
 */
#include "game/story/StoryRole.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/TextMarks.h"
#include "engine/Text.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/social/SocialPlayerData.h"
#include "game/story/NewStoryLoader.h"

StoryRole::StoryRole(const std::string& role, const std::string& expression) {
    // "npc_3" is cut into "npc" and "3"; "me" has no '_', so all of it is the kind and the number
    // is empty. An unknown kind leaves every field empty and cat at 0.
    const std::size_t cut = role.find('_');
    const std::string kind = role.substr(0, cut), number = cut == std::string::npos ? "" : role.substr(cut + 1);
    // "Cat_5" with "happy" gives "Cat_5_happy", without an expression "Cat_5_Idle". The expression
    // has to come last: StoryTalkPage cuts it off at the last '_' to compare speakers.
    const auto look = [&](const std::string& who, const char* everyday) { face = who + "_" + (expression.empty() ? everyday : expression); };
    if (kind == "Cat" || kind == "c" || kind == "u") {
        cat = MyJsonUtils::ParseInt(number);
        const auto* known = Table<CatsInfoLoader>().GetBaseInfo(cat);
        // "u" hides just the name; number, face and voice are still those of the cat.
        name = kind == "u" ? "？？？" : known ? known->name : "尤拉";
        voice = known && known->isMale ? "event:/Indoor/Interact/catSatisfiedMale" : "event:/Indoor/Interact/catSatisfiedFemale";
        look("Cat_" + number, "Idle");
    } else if (kind == "npc") {
        name = NewStoryLoader::OtherAnimalName(MyJsonUtils::ParseInt(number));
        look("Face_" + number, "Normal");
    } else if (kind == "me") {
        name = "我";
        look("Face_0", "Normal");
    } else if (kind == "aside") {
        name = "旁白";
    }
}

std::string Spoken(const std::string& text) {
    constexpr int fromTheEdge = 3;
    // The names are put in last, so TurnContent doesn't work on what a player has written.
    return CommonUtils::TurnSayContent(CommonUtils::TurnContent(text, fromTheEdge));
}

std::string CommonUtils::TurnSayContent(const std::string& content) {
    std::string said;
    // Going byte by byte is fine for UTF-8, where no byte of a longer character equals '@' or '$'.
    for (const char letter : content) {                // in one pass: a name may hold the other one's mark
        if (letter == '@') said += Text::Escape(Data<RoomsData>().HotelName) + "旅馆";
        else if (letter == '$') said += Text::Escape(Data<SocialPlayerData>().nickName);
        else said += letter;
    }
    return said;
}
