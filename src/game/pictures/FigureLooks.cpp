#include "game/pictures/FigureLooks.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <string>

#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/Files.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"

namespace {
// The number that the key begins with: neighbours look different. Other keys fall anywhere.
unsigned NumberOf(std::string_view key) {
    unsigned number = 0;
    if (std::from_chars(key.data(), key.data() + key.size(), number).ec == std::errc()) return number;
    for (const char c : key) number = (number ^ static_cast<unsigned char>(c)) * 16777619u;
    return number >> 8;
}

// A later word wins, drawings are added to each other. One that is named like a slot is what the slot shows.
void AddTrait(const pugi::xml_node& trait, FigureLook& look) {
    const auto word = [&look](const char* name) -> std::string& {
        const auto found = std::find_if(look.words.begin(), look.words.end(), [&](const auto& known) { return known.first == name; });
        return found != look.words.end() ? found->second : look.words.emplace_back(name, "").second;
    };
    for (const auto& colour : trait.attributes())
        if (std::string_view(colour.name()) != "name" && std::string_view(colour.name()) != "id" && std::string_view(colour.name()) != "is") word(colour.name()) = colour.value();
    for (const auto& drawing : trait.children()) {
        std::ostringstream svg;
        for (const auto& shape : drawing.children()) shape.print(svg, "", pugi::format_raw);
        word(drawing.name()) += svg.str();
        look.worn.emplace_back(drawing.name(), drawing.name());
    }
}

// What content/figures/<file>_looks.xml says of one entry: its traits in their order, then its own words and drawings. An unknown one looks like another.
FigureLook Described(const std::string& file, const std::string& id, const std::string& otherwise, const char* also = "") {
    FigureLook look{file, {}, {}};
    pugi::xml_document document;
    const std::string text = Files::ReadContent("figures/" + file + "_looks.xml").value_or("");
    if (!document.load_buffer(text.data(), text.size())) throw std::runtime_error(file + "_looks.xml is damaged");
    const pugi::xml_node all = document.document_element();
    pugi::xml_node entry = all.find_child_by_attribute("id", id.c_str());
    if (!entry) entry = all.find_child_by_attribute("id", otherwise.c_str());
    std::istringstream traits(std::string(entry.attribute("is").value()) + " " + also);
    for (std::string name; traits >> name;) {
        const pugi::xml_node trait = all.find_child_by_attribute("Trait", "name", name.c_str());
        if (!trait) throw std::runtime_error("no trait " + name);
        AddTrait(trait, look);
    }
    AddTrait(entry, look);
    return look;
}

// "12" is the cat, "12_1" the same one grown fat.
FigureLook Cat(std::string_view key) {
    const int number = static_cast<int>(NumberOf(key));
    if (!CatsInfoLoader::IsCat(number)) return Described("person", std::to_string(number), std::to_string(CatsInfoLoader::RedBean));
    FigureLook cat = Described("cat", std::to_string(number), std::to_string(number % 60 + 1));
    if (key.ends_with("_1")) cat.worn.emplace_back("torso", "fat");
    if (CatsInfoLoader::IsRedBean(number)) cat.worn.emplace_back("spot", "bean");
    return cat;
}

// Guests are cats in the clothes of their trade. Their kind is a skin: "0/C12"; "0/C12b" has the same trade and another coat.
FigureLook Guest(std::string_view key) {
    key.remove_prefix(key.find('C') == std::string_view::npos ? 0 : key.find('C') + 1);
    const unsigned number = NumberOf(key);
    constexpr const char* coats[] = {"cinnamon", "tea", "silver", "milk", "peach", "sea", "ginger"};
    return Described("cat", "C" + std::to_string(number), "C" + std::to_string(number % 24 + 1), key.ends_with('b') ? coats[number % std::size(coats)] : "");
}

FigureLook Thing(std::string_view piece, std::string_view key) {
    constexpr std::pair<const char*, const char*> colours[] = {
        {"#f3b06c", "#d9665a"}, {"#a9c9b0", "#5f9a8a"}, {"#f2c9c0", "#c97a94"}, {"#d8cbe8", "#8f7ab8"}, {"#f5dc9a", "#d99a3c"}};
    const auto& [wall, roof] = colours[NumberOf(key) % std::size(colours)];
    return {"thing", {{"wall", wall}, {"roof", roof}}, {{"thing", std::string(piece)}}};
}
// Those of the street are drawn one by one, up to the third.
FigureLook OfStreet(const std::string& piece, std::string_view key) {
    return Thing(NumberOf(key) >= 1 && NumberOf(key) <= 3 ? piece + std::to_string(NumberOf(key)) : piece, key);
}

FigureLook Scene(std::string_view key) {
    constexpr std::array<const char*, 6> lights[] = {  // sky, low, hill, near, sun, petal
        {"#bfe6f2", "#fff0cf", "#b9d98f", "#9cc878", "#fff6d8", "#ffc6d4"}, {"#f8cfa8", "#ffe9b8", "#e0b27c", "#cc9864", "#fff0c0", "#ffb08a"},
        {"#8f9fd0", "#d8c8ea", "#8a98b8", "#6f80a4", "#fff6dc", "#ffe9a8"}, {"#d8ecf5", "#ffffff", "#eef5f8", "#dce9f0", "#fffdf0", "#ffffff"}};
    const auto& light = lights[NumberOf(key) % std::size(lights)];
    return {"scene", {{"sky", light[0]}, {"low", light[1]}, {"hill", light[2]}, {"near", light[3]}, {"sun", light[4]}, {"petal", light[5]}}, {}};
}

// The room in which a rare cat shows itself, by its CommonLevel.
FigureLook CatRoom(std::string_view key) {
    constexpr std::array<const char*, 7> rooms[] = {  // high, low, light, cloth, trim, top, side
        {"#8ecbe6", "#fdf3d8", "#fffbe4", "#4aa39a", "#ffe08a", "#fff4df", "#8cc4b4"},   // A
        {"#f7a8b4", "#ffe9c8", "#fff6d8", "#d9667c", "#ffe0a0", "#fff4ec", "#f0a8a0"},   // R
        {"#3c3478", "#b98ad0", "#ffe9b0", "#5a3f9a", "#ffd56a", "#ece0ff", "#8f78cc"},   // S
        {"#e8803c", "#ffe2a0", "#fffbd0", "#c9483c", "#ffd84a", "#fff2c8", "#f0a850"},   // SS
        {"#1c4a5c", "#7fd8c0", "#d8ffe8", "#1f6a78", "#ffe9a0", "#e8fff4", "#58b0a4"}};  // UR
    const auto& room = rooms[std::clamp(static_cast<int>(NumberOf(key)) - 4, 0, static_cast<int>(std::size(rooms)) - 1)];
    return {"cat_room", {{"high", room[0]}, {"low", room[1]}, {"light", room[2]}, {"cloth", room[3]}, {"trim", room[4]}, {"top", room[5]}, {"side", room[6]}}, {}};
}

// Weather that drifts before a picture: nothing but its petals. None fly through snow or rain, which that sky's picture has.
FigureLook Air(std::string_view key) {
    constexpr unsigned wet[] = {13, 14, 20, 21};
    FigureLook air = Scene(key);
    if (std::ranges::find(wet, NumberOf(key)) != std::end(wet))
        for (const char* petal : {"p1", "p2", "p3", "p4", "p5", "p6"}) air.worn.emplace_back(petal, "");
    for (const char* slot : {"sky", "glow", "cloudA", "cloudB", "hills"}) air.worn.emplace_back(slot, "");
    return air;
}

// "C_3" is the chest of an event.
FigureLook Chest(std::string_view key) {
    constexpr std::array<const char*, 4> colours[] = {  // wood, dark, band, line
        {"#d98d4f", "#a9622f", "#ffd15c", "#7a4526"}, {"#f29aa8", "#cf6c80", "#fff0c8", "#8f4254"}, {"#7fb7c9", "#5590a6", "#fff0c8", "#35606f"},
        {"#a992d6", "#7f68b4", "#ffd98a", "#523d80"}, {"#96c08a", "#6a9a62", "#ffe08a", "#41683c"}};
    const std::size_t number = key.starts_with("C_") ? NumberOf(key.substr(2)) : 0;
    const auto& [wood, dark, band, line] = colours[number == 0 ? 0 : (number - 1) % (std::size(colours) - 1) + 1];
    return {"chest", {{"wood", wood}, {"dark", dark}, {"band", band}, {"line", line}}, {}};
}

// What flies up under the finger.
FigureLook Burst(std::string_view key) {
    constexpr std::array shapes{"star", "paw", "heart", "flower", "fish", "bubble", "note", "snow"};
    FigureLook burst{"tap", {}, {}};
    for (const char* slot : {"a", "b", "c", "d", "e"}) burst.worn.emplace_back(slot, shapes[NumberOf(key) % shapes.size()]);
    return burst;
}

// A moving decoration of the garden has a file of its own. "20/X" is one that waits for the only cat that plays with it.
FigureLook GardenDeco(std::string_view key) {
    FigureLook deco{"garden_" + std::to_string(NumberOf(key)), {}, {}};
    if (!Files::ReadContent("figures/" + deco.file + ".xml")) return Thing("flowers", key);
    if (key.ends_with("/X")) deco.worn.emplace_back("mark", "locked");
    return deco;
}

// What comes before a rare cat.
FigureLook Prelude(std::string_view key) {
    if (key == "Ophiuchus") return {"prelude", {{"high", "#12283c"}, {"low", "#2f8a78"}, {"light", "#b8f0c8"}}, {{"emblem", "snake"}}};
    return {"prelude", {{"high", "#5a2a5c"}, {"low", "#f08a6a"}, {"light", "#ffe08a"}}, {{"emblem", "paw"}}};
}

// Where one cat turns into another.
FigureLook Stage(std::string_view key) {
    if (key == "after") return {"stage", {{"high", "#ff9a6a"}, {"low", "#ffe0a0"}, {"light", "#fffbe0"}}, {}};
    return {"stage", {}, {}};
}

// "2" is the suit, "2_item" the same in small, with thicker lines, "2_night" with the night behind its window.
FigureLook Furniture(std::string_view key) {
    const int suit = static_cast<int>(NumberOf(key));
    FigureLook look = Described("furniture", std::to_string(suit), std::to_string(suit % 12), key.ends_with("_night") ? "night" : "");
    if (key.ends_with("_item")) look.words.emplace_back("pen", "7.5");
    return look;
}

struct Kind {
    std::string_view name;
    FigureLook (*look)(std::string_view key);
};
constexpr Kind kinds[] = {  // in the order of SpineResType; then those that only templates name
    {"CatSpine", Cat},
    {"NPC", Guest},
    {"CatLevelBg_2", CatRoom},
    {"Boss", Cat},
    {"CollectEnemy", [](std::string_view) { return FigureLook{"critter", {}, {{"body", "monster"}}}; }},
    {"CollectMummy", [](std::string_view) { return FigureLook{"critter", {}, {{"body", "mummy"}}}; }},
    {"CollectMouse", [](std::string_view) { return FigureLook{"critter", {}, {{"body", "mouse"}}}; }},
    {"CollectGhost", [](std::string_view) { return FigureLook{"critter", {}, {{"body", "ghost"}}}; }},
    {"ActivityBG", Scene},
    {"CollectBG", Scene},
    {"MainMenuBG", Air},
    {"TapEffect", Burst},
    {"GardenDeco", GardenDeco},
    {"HotelMailBox", [](std::string_view key) { return OfStreet("mailbox", key); }},
    {"HotelMailBox_2", [](std::string_view key) { return OfStreet("letters", key); }},
    {"HotelDorm", [](std::string_view key) { return OfStreet("house", key); }},
    {"chest", Chest},
    {"AdvEnemy", [](std::string_view key) { return FigureLook{"adv_enemy", {}, {{"body", std::string(key)}}}; }},
    {"AdvSmall", [](std::string_view key) { return FigureLook{"adv_small", {}, {{"body", std::string(key)}}}; }},
    {"Prelude", Prelude},
    {"Stage", Stage},
    {"Furniture", Furniture},
};
}  // namespace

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
    if (id.empty() || index >= std::size(kinds)) return nullptr;
    return Figures::Find(std::string(kinds[index].name) + "/" + std::string(id));
}
FigurePtr ResManager::GetSpines(SpineResType type, int id, int) {
    const auto* cats = type == SpineResType::CatSpine ? FindData<PlayerCatsData>() : nullptr;
    const char* grown = cats && cats->IsFat(id) ? "_1" : "";
    if (const auto* table = type == SpineResType::CatSpine ? FindTable<CatsInfoLoader>() : nullptr)
        if (const CatInfo_BaseInfo* cat = table->GetGetBaseInfoDic().Find(id)) id = cat->resID;
    return GetSpines(type, std::to_string(id) + grown);
}
