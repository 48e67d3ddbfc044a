/*
 * Turns a kind and a key into a FigureLook: the figure's name, its colours and what it wears.
 * LookOfFigure finds the kind's row in kinds and calls its function, which mostly takes
 * NumberOf(key) modulo the size of a colour table, so no look has to be stored. GetSpines starts
 * from a type and an id instead and asks Figures for "kind/id". The type is the index of the row
 * there, so the order of kinds matters.
 */
#include "data/FigureLooks.h"

#include <array>
#include <charconv>
#include <string>

#include "core/GameManager.h"
#include "data/ResManager.h"
#include "game/cathouse/CatHouseLoader.h"
#include "game/cats/CatsInfoLoader.h"

namespace {
// Cat looks for the pattern words with a substring search, so a new word must not be contained in
// another one.
struct Coat {
    const char *coat, *light, *mark, *line, *ear, *tip, *paw;
    const char* pattern;  // of tabby, patch, mask, belly; dark: closed eyes are light lines
};
constexpr Coat coats[] = {  // the first ones as the table describes its cats
    {"#f7ae60", "#fff3df", "#e08a3c", "#8f4e2b", "#ffc2ae", "#fff3df", "#fff3df", "tabby belly"},   // ginger
    {"#fffdf8", "#ffffff", "#efe4da", "#b09686", "#ffcfc8", "#fffdf8", "#fffdf8", ""},              // snow
    {"#5c5566", "#5c5566", "#4a4354", "#2f2938", "#c98d9a", "#5c5566", "#5c5566", "dark"},          // coal
    {"#fffaf2", "#ffffff", "#f3a558", "#a4755a", "#ffcbbd", "#6b5f68", "#fffaf2", "patch"},         // three colours
    {"#b3b8c6", "#f6f7fa", "#858ca0", "#565d72", "#f5c3c6", "#f6f7fa", "#f6f7fa", "tabby belly"},   // silver
    {"#dcbb98", "#fff4e6", "#c49a74", "#7d5a44", "#f7c6b4", "#fff4e6", "#fff4e6", "belly"},         // milk tea
    {"#c9a27c", "#f9ecd8", "#7d573c", "#5f4030", "#f2bfae", "#7d573c", "#f9ecd8", "tabby belly"},   // tiger
    {"#c07f6c", "#f6dccb", "#a5624f", "#6b3a30", "#f0b3a4", "#f6dccb", "#f6dccb", "belly"},         // red bean
    {"#95a6bd", "#dbe4ee", "#7a8ba4", "#4d5c74", "#e8b4bb", "#95a6bd", "#95a6bd", ""},              // sea
    {"#fbe0a2", "#fff8e6", "#d99a4e", "#a87445", "#ffc6b2", "#d99a4e", "#fbe0a2", "patch"},         // custard and caramel
    {"#625a6b", "#fff8ee", "#4c4555", "#342e3d", "#d99aa5", "#fff8ee", "#fff8ee", "belly dark"},    // ink and paper
    {"#efbf72", "#fff0d2", "#c98a42", "#8a5a2c", "#ffc2a4", "#c98a42", "#fff0d2", "tabby belly"},   // gold
    {"#f8ead6", "#fffaf0", "#8a6552", "#6f4c3c", "#d9a392", "#8a6552", "#8a6552", "mask"},          // cream with chocolate points
    {"#ffd2c0", "#fff4ec", "#f3ac98", "#a86a5c", "#ffb0a8", "#fff4ec", "#fff4ec", "tabby belly"},   // peach
    {"#fffaf2", "#ffffff", "#e8873e", "#a4755a", "#ffcbbd", "#e8873e", "#fffaf2", "patch"},         // white and ginger
    {"#fffaf2", "#ffffff", "#655b66", "#7a6660", "#ffc9be", "#655b66", "#fffaf2", "patch"},         // white and black
    {"#93684f", "#ead0b4", "#74503c", "#4c3327", "#dfa595", "#93684f", "#ead0b4", "belly dark"},    // chocolate
};
struct Eyes {
    const char *eye, *iris;
};
constexpr Eyes eyes[] = {{"#46291f", "#b5722f"}, {"#2c3a2a", "#6ea34e"}, {"#26364f", "#5b9bd0"}, {"#4a3212", "#d9a52e"}, {"#3d2b4a", "#9a78c4"}};

// The number that the key begins with: neighbours look different. Other keys fall anywhere.
unsigned NumberOf(std::string_view key) {
    unsigned number = 0;
    if (std::from_chars(key.data(), key.data() + key.size(), number).ec == std::errc()) return number;
    // number is still 0 here, for from_chars leaves it alone when it fails, be it for lack of
    // digits or for a number too large for unsigned. An empty key gives 0.
    for (const char c : key) number = (number ^ static_cast<unsigned char>(c)) * 16777619u;
    // The lowest bits of a product depend only on the lowest bits of its factors, so they mix
    // worst and are dropped before a modulo is taken.
    return number >> 8;
}

// "12" is the cat, "12_1" the same one grown fat.
FigureLook Cat(std::string_view key) {
    // 17 coats times 5 eyes is 85, a multiple of both sizes, so adding 84 puts cat 1 on the first
    // row of each: 85 % 17 is 0 and (85 + 5) % 5 is 0. Key 0 gives 84, the last coat, instead of
    // falling below zero.
    const unsigned number = NumberOf(key) + static_cast<unsigned>(std::size(coats) * std::size(eyes)) - 1;  // cat 1 is the first
    const Coat& coat = coats[number % std::size(coats)];
    // From one cat to the next with the same coat the eyes move on by 18, which is 3 modulo 5, so
    // a coat meets all five pairs before one returns. Cat 18 has the first coat like cat 1, but
    // (102 + 6) % 5 = 3 gives it the fourth eyes.
    const Eyes& look = eyes[(number + number / std::size(coats)) % std::size(eyes)];
    const auto has = [&](const char* word) { return std::string_view(coat.pattern).find(word) != std::string_view::npos; };
    FigureLook cat{"cat", {{"coat", coat.coat}, {"light", coat.light}, {"mark", coat.mark}, {"line", coat.line}, {"ear", coat.ear}, {"tip", coat.tip},
                           {"paw", coat.paw}, {"eye", look.eye}, {"iris", look.iris},
                           {"lash", has("dark") ? "#f3dcc8" : look.eye}}, {}};
    // Each pattern is named for each cat, with "none" for those that it lacks; "dark" is not among
    // them, as it only changes the lash.
    for (const char* pattern : {"tabby", "patch", "mask", "belly"})
        cat.words.emplace_back(pattern, has(pattern) ? "inline" : "none");
    if (key.ends_with("_1")) cat.worn.emplace_back("torso", "fat");
    if (CatHouseLoader::IsRedBean(static_cast<int>(NumberOf(key)))) cat.worn.emplace_back("spot", "bean");
    return cat;
}

// Guests are cats on a journey: each with a hat, a bow or a bag. Their kind is a skin: "0/C12".
FigureLook Guest(std::string_view key) {
    // NumberOf would read the 0 before the slash in "0/C12", so the key is cut behind the first C;
    // a key without one stays whole.
    key.remove_prefix(key.find('C') == std::string_view::npos ? 0 : key.find('C') + 1);
    FigureLook guest = Cat(key);
    const unsigned number = NumberOf(key);
    // This replaces what Cat has put on, so a guest is neither fat nor marked with the bean. Guest
    // 9 gets hat 9 % 11 + 1 = 10, neck piece 9 % 7 + 1 = 3, the back piece since 9 % 3 is 0, and
    // eye piece 9 % 3 + 1 = 1 since 9 % 4 is 1.
    guest.worn = {{"Dec_Hat", "Dec_Hat_" + std::to_string(number % 11 + 1)}, {"Dec_Neck", "Dec_Neck_" + std::to_string(number % 7 + 1)}};
    if (number % 3 == 0) guest.worn.emplace_back("Dec_Back", "Dec_Back_2");
    if (number % 4 == 1) guest.worn.emplace_back("Dec_Eye", "Dec_Eye_" + std::to_string(number % 3 + 1));
    return guest;
}

// The key picks the colours, the caller the piece. GardenDeco takes both from the key: "12" is
// even, so a tree, in the third pair since 12 % 5 is 2.
FigureLook Thing(std::string_view piece, std::string_view key) {
    constexpr std::pair<const char*, const char*> colours[] = {
        {"#f3b06c", "#d9665a"}, {"#a9c9b0", "#5f9a8a"}, {"#f2c9c0", "#c97a94"}, {"#d8cbe8", "#8f7ab8"}, {"#f5dc9a", "#d99a3c"}};
    const auto& [wall, roof] = colours[NumberOf(key) % std::size(colours)];
    return {"thing", {{"wall", wall}, {"roof", roof}}, {{"thing", std::string(piece)}}};
}

FigureLook Scene(std::string_view key) {
    constexpr std::array<const char*, 6> lights[] = {  // sky, low, hill, near, sun, petal
        {"#bfe6f2", "#fff0cf", "#b9d98f", "#9cc878", "#fff6d8", "#ffc6d4"}, {"#f8cfa8", "#ffe9b8", "#e0b27c", "#cc9864", "#fff0c0", "#ffb08a"},
        {"#8f9fd0", "#d8c8ea", "#8a98b8", "#6f80a4", "#fff6dc", "#ffe9a8"}, {"#d8ecf5", "#ffffff", "#eef5f8", "#dce9f0", "#fffdf0", "#ffffff"}};
    const auto& light = lights[NumberOf(key) % std::size(lights)];
    return {"scene", {{"sky", light[0]}, {"low", light[1]}, {"hill", light[2]}, {"near", light[3]}, {"sun", light[4]}, {"petal", light[5]}}, {}};
}

// Weather that drifts before a picture: nothing but its petals or flakes.
FigureLook Air(std::string_view key) {
    // Built on Scene, so that the petals have the colour of the scene with the same key.
    FigureLook air = Scene(key);
    for (const char* slot : {"sky", "glow", "cloudA", "cloudB", "hills"}) air.worn.emplace_back(slot, "");
    return air;
}

// "C_3" is the chest of an event.
FigureLook Chest(std::string_view key) {
    constexpr std::array<const char*, 4> colours[] = {  // wood, dark, band, line
        {"#d98d4f", "#a9622f", "#ffd15c", "#7a4526"}, {"#f29aa8", "#cf6c80", "#fff0c8", "#8f4254"}, {"#7fb7c9", "#5590a6", "#fff0c8", "#35606f"},
        {"#a992d6", "#7f68b4", "#ffd98a", "#523d80"}, {"#96c08a", "#6a9a62", "#ffe08a", "#41683c"}};
    // The first colours are for keys without "C_" and for number 0; the other numbers go round the
    // remaining four. "C_3" gives 2 % 4 + 1 = 3, and "C_5" starts again with 4 % 4 + 1 = 1.
    const std::size_t number = key.starts_with("C_") ? NumberOf(key.substr(2)) : 0;
    const auto& [wood, dark, band, line] = colours[number == 0 ? 0 : (number - 1) % (std::size(colours) - 1) + 1];
    return {"chest", {{"wood", wood}, {"dark", dark}, {"band", band}, {"line", line}}, {}};
}

// What flies up under the finger.
FigureLook Burst(std::string_view key) {
    constexpr std::array shapes{"star", "paw", "heart", "flower"};
    FigureLook burst{"effect", {}, {}};
    for (const char* slot : {"a", "b", "c", "d", "e"}) burst.worn.emplace_back(slot, shapes[NumberOf(key) % shapes.size()]);
    return burst;
}

struct Kind {
    std::string_view name;
    FigureLook (*look)(std::string_view key);
};
constexpr Kind kinds[] = {  // in the order of SpineResType; then those that only templates name
    {"CatSpine", Cat},
    {"NPC", Guest},
    {"CatLevelBg_2", Scene},
    {"Boss", Cat},
    {"CollectEnemy", [](std::string_view) { return FigureLook{"critter", {}, {{"body", "monster"}}}; }},
    {"CollectMummy", [](std::string_view) { return FigureLook{"critter", {}, {{"body", "mummy"}}}; }},
    {"CollectMouse", [](std::string_view) { return FigureLook{"critter", {}, {{"body", "mouse"}}}; }},
    {"CollectGhost", [](std::string_view) { return FigureLook{"critter", {}, {{"body", "ghost"}}}; }},
    {"ActivityBG", Scene},
    {"CollectBG", Scene},
    {"MainMenuBG", Air},
    {"TapEffect", Burst},
    {"GardenDeco", [](std::string_view key) { return Thing(NumberOf(key) % 2 == 0 ? "tree" : "flowers", key); }},
    {"HotelMailBox", [](std::string_view key) { return Thing("mailbox", key); }},
    {"HotelMailBox_2", [](std::string_view key) { return Thing("letters", key); }},
    {"HotelDorm", [](std::string_view key) { return Thing("house", key); }},
    {"chest", Chest},
};
}  // namespace

// The views point at string literals, so they stay valid as long as the program runs.
std::vector<std::string_view> FigureKinds() {
    std::vector<std::string_view> names;
    for (const Kind& kind : kinds) names.push_back(kind.name);
    return names;
}

FigureLook LookOfFigure(std::string_view name, std::string_view key) {
    for (const Kind& kind : kinds)
        if (kind.name == name) return kind.look(key);
    return {std::string(name), {}, {}};  // "effect" in a template: the file itself
}

FigurePtr ResManager::GetSpines(SpineResType type, std::string_view id) {
    const auto index = static_cast<std::size_t>(type);
    // A type beyond the table, or a negative one, which the cast makes huge, gives null instead of
    // a read past the end.
    if (id.empty() || index >= std::size(kinds)) return nullptr;
    return Figures::Find(std::string(kinds[index].name) + "/" + std::string(id));
}
// For CatSpine the table turns the cat's id into its resID, and a cat that it does not know keeps
// the id. The other types, Boss too, use the id as it is.
FigurePtr ResManager::GetSpines(SpineResType type, int id, int) {
    if (const auto* table = type == SpineResType::CatSpine ? GameManager::GetLoader<CatsInfoLoader>(LoaderType::CatsInfo) : nullptr)
        if (const CatInfo_BaseInfo* cat = table->GetBaseInfo(id)) id = cat->resID;
    return GetSpines(type, std::to_string(id));
}
