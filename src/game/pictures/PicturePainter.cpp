/*
 * Paints a picture for a kind and key: PaintPicture asks the hotel, then the garden, then the
 * first style whose word occurs in the kind, and falls back to a card with a name on it. The
 * painters build SVG text from boxes, ovals and figures, while words go into the Painting's list
 * beside the drawing. Where a choice is free, as with a card's colour, it comes from a hash of
 * kind and key, so the same request gives the same picture again. InstallPicturePainter hooks this
 * up with Pictures and Figures.
 */
#include "game/pictures/PicturePainter.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <sstream>
#include <string>

#include "core/GameManager.h"
#include "core/TextTools.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/pictures/FigureLooks.h"
#include "game/pictures/FurniturePainter.h"
#include "game/pictures/GardenPainter.h"
#include "game/pictures/HotelPainter.h"
#include "game/tables/CommonDataLoader.h"
#include "lib/Utf8.h"

namespace {
// FNV-1a: std::hash differs between machines, and with it would the coat of a cat.
std::uint64_t HashOf(std::string_view text) {
    std::uint64_t hash = 14695981039346656037ull;
    // The cast matters for letters beyond ASCII: whether a plain char is signed depends on the
    // platform, and a negative one would change the upper bits too.
    for (const char character : text) hash = (hash ^ static_cast<unsigned char>(character)) * 1099511628211ull;
    // The shift binds more tightly than "^": the upper bits are folded into the lower ones, which
    // CatFace uses with "% 1000".
    return hash ^ hash >> 29;
}

// Draws one choice after the other from a name's hash.
class Choices {
public:
    // The painters get this object by value, so each starts from the same state. Within one
    // painter the order of the draws counts: a new draw put before an old one changes what the old
    // one gives.
    explicit Choices(std::string_view text) : state_(HashOf(text)) {}
    template <std::size_t count>
    std::string Of(const std::array<const char*, count>& values) { return values[Next(count)]; }
    // Gives 0 to count - 1; the count must not be 0.
    std::size_t Next(std::size_t count) {
        state_ = state_ * 6364136223846793005ull + 1442695040888963407ull;
        // The lowest bits of such a generator repeat after a few steps, so the upper 31 are used.
        return static_cast<std::size_t>((state_ >> 33) % count);
    }

private:
    std::uint64_t state_;
};

constexpr std::array warm{"#f3b06c", "#e98d6a", "#e6c07a", "#a9c08a", "#8fb5b4", "#d99aa4", "#b79ac0"};
constexpr Color ink{0.36f, 0.22f, 0.16f, 1};

std::string Svg(int width, int height, const std::string& body) {
    const std::string w = std::to_string(width), h = std::to_string(height);
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + w + "\" height=\"" + h + "\" viewBox=\"0 0 " + w + " " + h + "\">" + body + "</svg>";
}
std::string Oval(int x, int y, int across, int down, const std::string& fill) {
    return "<ellipse cx=\"" + std::to_string(x) + "\" cy=\"" + std::to_string(y) + "\" rx=\"" + std::to_string(across) + "\" ry=\"" +
           std::to_string(down) + "\" fill=\"" + fill + "\"/>";
}
std::string Box(int x, int y, int width, int height, int round, const std::string& fill) {
    return "<rect x=\"" + std::to_string(x) + "\" y=\"" + std::to_string(y) + "\" width=\"" + std::to_string(width) + "\" height=\"" +
           std::to_string(height) + "\" rx=\"" + std::to_string(round) + "\" fill=\"" + fill + "\"/>";
}

// The last part of a key that says something: "Icon_Item_Fish" is "Fish". Long ones are cut between characters.
std::string ShortName(std::string_view key) {
    while (!key.empty() && (key.back() == '_' || key.back() == '/')) key.remove_suffix(1);
    // At least three characters must follow the separator. "Item_12" would leave only "12" and
    // therefore stays whole.
    if (const std::size_t cut = key.find_last_of("_/"); cut != std::string_view::npos && key.size() - cut > 3) key.remove_prefix(cut + 1);
    // The limit is 18 bytes, not letters. If it falls inside a UTF-8 character, the loop steps
    // back to that character's start: one ASCII letter followed by three-byte ones is cut at byte
    // 16, after five of them.
    std::size_t end = std::min<std::size_t>(key.size(), 18);
    while (end < key.size() && end > 0 && (static_cast<unsigned char>(key[end]) & 0xC0) == 0x80) --end;
    return std::string(key.substr(0, end));
}

// The animation of a feeling that tables name: "Exciting".
std::string FeelingOf(std::string_view name) {
    constexpr std::pair<std::string_view, const char*> feelings[] = {{"Fun", "emo_confident"}, {"Sad", "emo_sad"}, {"Happy", "emo_happy"}, {"Exciting", "emo_star"},
                                                                     {"Awkward", "emo_nervous"}, {"Angry", "emo_angry"}, {"Shock", "emo_shock"}};
    for (const auto& [feeling, animation] : feelings)
        if (feeling == name) return animation;
    // Names outside the table are taken as the animation's own, so "happy" gives "emo_happy". The
    // comparison heeds capitals: "Happy" is found in the table.
    return "emo_" + std::string(name);
}

// The face of the cat's figure. A key may name a feeling after the number: "Cat_12_happy".
std::string CatFace(std::string_view key) {
    constexpr std::array<std::string_view, 11> parts{"mane", "earLeft", "earRight", "head", "spot", "cheeks", "eyes", "mouth", "scarf", "specs", "hat"};
    // For "Cat_12_happy" these are 4 and 6, which gives cat 12 and, one character further on, the
    // feeling "happy". When the digits end the key, the second is npos: the number runs to the end
    // and there is no feeling.
    const std::size_t from = key.find_first_of("0123456789"), to = key.find_first_not_of("0123456789", from);
    const bool numbered = from != std::string_view::npos;
    Figure cat;
    // A key without digits gets one of the numbers 0 to 999 from its hash, so the same name keeps
    // the same cat.
    cat.skeleton = Figures::Find("CatSpine/" + (numbered ? std::string(key.substr(from, to - from)) : std::to_string(HashOf(key) % 1000)));
    const std::string feeling = numbered && to < key.size() ? FeelingOf(key.substr(to + 1)) : "";
    // An animation that the skeleton lacks is not played; the face is then drawn as it stands.
    if (cat.skeleton && Figures::Has(*cat.skeleton, feeling)) cat.Play(0, feeling, false);
    return "<g transform=\"translate(62 73) scale(1.02)\">" + cat.Svg("head", parts) + "</g>";
}
Painting Cat(Choices, std::string_view key) { return {Svg(128, 128, CatFace(key)), {}}; }

// A cat's clothes as its figure wears them: "Dec_Hat_3".
Painting Clothes(std::string_view key) {
    Figure cat;
    cat.skeleton = Figures::Find("CatSpine/1");
    // The slot is the key up to its last "_": "Dec_Hat" for "Dec_Hat_3".
    auto [drawing, box] = cat.PieceSvg(key.substr(0, key.rfind('_')), key);
    if (drawing.empty()) return {Svg(96, 96, ""), {}};
    // A box of 100 by 20 shrinks to the 28 units at its right end. Nothing is cut from the drawing
    // itself, but the other one of the pair now falls outside the picture.
    if (box.width > 3 * box.height) box = {box.x + box.width * 0.72f, box.y, box.width * 0.28f, box.height};  // one of a pair on the cheeks: two would be specks
    // The longer side gets 84 of the 96 units, 6 free on each side. Tiny pieces are enlarged three
    // times at most: one of 14 units ends at 42.
    const float scale = std::min(84 / std::max(box.width, box.height), 3.0f);
    std::ostringstream place;
    // SVG applies these from right to left: the middle of the box goes to zero, is scaled there,
    // and then moves to the middle of the picture.
    place << "<g transform=\"translate(48 48) scale(" << scale << ") translate(" << -box.Center().x << ' ' << -box.Center().y << ")\">";
    return {Svg(96, 96, Box(2, 2, 92, 92, 22, "#f6d9b8") + place.str() + drawing + "</g>"), {}};  // white ones are lost on a card
}

// The face that it shows, on a round ground.
Painting Avatar(Choices choices, std::string_view key) {
    const auto* items = FindTable<AdvBonusLoader>();
    const auto* avatar = items ? dynamic_cast<const AvatarItem*>(items->Find(std::string(key))) : nullptr;
    // A key that the catalogue lacks, or whose item is no avatar, still gets a cat's face.
    if (!avatar) return Cat(choices, key);
    // The face is laid out for 128 units; at 0.74 it takes about 95 and fits the 96 here.
    return {Svg(96, 96, Oval(48, 48, 45, 45, "#b9794a") + Oval(48, 47, 41, 41, choices.Of(warm)) + "<g transform=\"translate(1 1) scale(0.74)\">" + CatFace(avatar->GetSpriteName()) + "</g>"), {}};
}

Painting Item(Choices choices, std::string_view key) {
    // The beginning of the key decides, and the plain card with a name is left for the rest.
    // Garden items with "24_" or "26_" come here only if PaintGarden had no picture for them.
    if (key.starts_with("19_")) return Avatar(choices, key);
    if (key.starts_with("6_")) return PaintFurnitureItem(std::atoi(std::string(key.substr(2)).c_str()));
    if (key.starts_with("Dec_")) return Clothes(key);
    const std::string color = choices.Of(warm);
    return {Svg(96, 96, Box(3, 5, 90, 88, 20, "#b9794a") + Box(3, 3, 90, 87, 20, "#fff4df") + Box(9, 9, 78, 75, 15, color) + Oval(48, 34, 24, 17, "#fff4df")),
            {{ShortName(key), {48, 66}, 18, 72, ink}}};
}

// The number that a key ends with. Keys without one fall anywhere.
int NumberAt(Choices& choices, std::string_view key, std::size_t count) {
    // For a key of digits alone the search gives npos, and adding 1 wraps it round to 0, so the
    // whole key is the number. "Room_7" gives 7; a key that ends otherwise draws from 0 to count -
    // 1.
    const std::size_t from = key.find_last_not_of("0123456789") + 1;
    return from < key.size() ? std::atoi(std::string(key.substr(from)).c_str()) : static_cast<int>(choices.Next(count));
}
Painting Furniture(Choices choices, std::string_view key) {
    // The number has to stand before the first "_", and whatever follows means night, not just the
    // word "night".
    const std::string_view piece = key.substr(0, key.find('_'));  // "23_night" is 23 with the night behind it
    return PaintFurniture(NumberAt(choices, piece, 110), piece != key);
}
Painting Room(Choices choices, std::string_view key) { return PaintRoom(NumberAt(choices, key, 12)); }

// A guest of the hotel from head to paw. Keys name the moment: "C12_Walk_3" is the third tenth of a second of that animation.
Painting Guest(Choices, std::string_view key) {
    // substr throws when it starts beyond the end, so the start is held to the key's length; a key
    // of just "C12" leaves the rest empty. The same is done for the frame below.
    const std::string_view kind = key.substr(0, key.find('_')), rest = key.substr(std::min(key.size(), kind.size() + 1));
    const std::string animation(rest.substr(0, rest.find('_')));
    Figure guest;
    guest.skeleton = Figures::Find("NPC/0");
    // The guests share one skeleton and differ by this skin, which must be set before Rebuild.
    guest.startSkin = kind;
    guest.Rebuild();
    if (guest.skeleton && Figures::Has(*guest.skeleton, animation)) {
        // "C12_Walk_3" gives 3 and so a start at 0.3 seconds. Fractions work too, and a missing
        // number counts as 0.
        const float frame = std::strtof(std::string(rest.substr(std::min(rest.size(), animation.size() + 1))).c_str(), nullptr);
        guest.Play(0, animation, true).start = frame / 10;
    }
    return {Svg(160, 190, "<g transform=\"translate(76 186) scale(0.88)\">" + guest.Svg("", {}) + "</g>"), {}};
}

// What a cat does for a player it likes: "CAIcon_3" is the third animation of the table. "Button_UnlockItem_3" is still to come.
Painting CatDoing(Choices, std::string_view key) {
    // What follows the last "_", or the whole key if there is none. It is compared with the table
    // as text, so "03" does not find "3".
    const std::string index(key.substr(key.rfind('_') + 1));
    Figure cat;
    cat.skeleton = Figures::Find("CatSpine/1");
    cat.Rebuild();
    if (const auto* table = FindTable<CatsInfoLoader>())
        for (const auto& [name, pack] : table->GetAniPacks())
            if (pack.aniIndex == index) cat.Play(0, pack.aniName, true).start = 0.3f;
    const std::string drawing = "<g transform=\"translate(48 89) scale(0.5)\">" + cat.Svg("", {}) + "</g>";
    // What is not unlocked yet is the same drawing, made faint.
    return {Svg(96, 96, key.starts_with("Button_Unlock") ? "<g opacity=\"0.350\">" + drawing + "</g>" : drawing), {}};
}

// A cat in a set of its clothes.
Painting Wardrobe(Choices, std::string_view key) {
    const std::string number(key.substr(key.find_last_of("/_") + 1));
    const auto* clothes = FindTable<CatDressLoader>();
    // Without the table or the set, cat 1 is drawn in no extra clothes. The loop below then runs
    // over an empty list, which is why it may use set and clothes without asking again.
    const auto* set = clothes ? clothes->id2DecoSetDic.Find(std::atoi(number.c_str())) : nullptr;
    Figure cat;
    cat.skeleton = Figures::Find("CatSpine/" + std::to_string(set ? set->catId : 1));
    cat.Rebuild();
    for (const int id : set ? set->decoId : std::vector<int>())
        if (const auto* item = clothes->id2decoItemDic.Find(id)) PlayerCatsData::ChangePart(cat, set->catId, (*item)->catSkin, (*item)->decoId);
    cat.Play(0, "emo_happy", true);
    return {Svg(128, 128, "<g transform=\"translate(60 122) scale(0.66)\">" + cat.Svg("", {}) + "</g>"), {}};
}

// The last resort of PaintPicture as well, so it must cope with whatever key comes, even an empty
// one.
Painting Card(Choices choices, std::string_view key) {
    const std::string color = choices.Of(warm);
    return {Svg(160, 96, Box(1, 1, 158, 94, 16, "#b9794a") + Box(4, 4, 152, 88, 13, "#fff4df") + Box(4, 70, 152, 12, 0, color)),
            {{ShortName(key), {80, 38}, 24, 136, ink}}};
}

// A word of the game's language, as its titles show it.
Painting Title(Choices, std::string_view key) {
    const std::string words = CommonDataLoader::GetLanguageContent(std::string(key));
    // These are put into the picture before the boxes, so that the band covers their inner edges;
    // the seams come last and lie on top.
    constexpr const char* ends = "<path d=\"M6 22 H48 V70 H6 L20 46 Z M314 22 H272 V70 H314 L300 46 Z\" fill=\"#b8452f\"/><path d=\"M30 58 L48 70 V58 Z M290 58 L272 70 V58 Z\" fill=\"#7f2b1e\"/>";
    constexpr const char* seams = "<path d=\"M40 11 H280 M40 51 H280\" stroke=\"#ffd0b4\" stroke-width=\"2.4\" stroke-linecap=\"round\" stroke-dasharray=\"7 6\"/>";
    return {Svg(320, 72, ends + Box(30, 3, 260, 55, 12, "#ef7a5a") + Box(30, 3, 260, 27, 12, "#f58f6c") + seams),
            {{words.empty() ? ShortName(key) : words, {160, 31}, 32, 232, {1, 0.97f, 0.9f, 1}}}};
}

// The same on a ribbon, for a board's upper edge.
Painting Ribbon(std::string_view key) {
    // Unlike Title it does not fall back on the key: if the language has no words for it, the
    // ribbon stays blank.
    return {Svg(340, 76, "<path d=\"M4 26 H60 V74 H4 L17 50 Z M336 26 H280 V74 H336 L323 50 Z\" fill=\"#b8452f\"/><path d=\"M40 62 L60 74 V62 Z M300 62 L280 74 V62 Z\" fill=\"#7f2b1e\"/>" + Box(38, 6, 264, 56, 12, "#ef7a5a") +
                              Box(38, 6, 264, 28, 12, "#f58f6c") + "<path d=\"M48 14 H292 M48 55 H292\" fill=\"none\" stroke=\"#ffd0b4\" stroke-width=\"2.4\" stroke-linecap=\"round\" stroke-dasharray=\"7 6\"/>"),
            {{CommonDataLoader::GetLanguageContent(std::string(key)), {170, 34}, 30, 230, {1, 0.97f, 0.9f, 1}}}};
}

// A small tag with a word: how rare somebody or something is.
Painting Tag(std::string_view key) {
    constexpr std::pair<std::string_view, const char*> colours[] = {{"CL_Rank_1", "#7fb261"}, {"CL_Rank_2", "#9a7fd0"}, {"CL_Rank_3", "#ef7a5a"}, {"L_ItemTip_1", "#9a7fd0"}, {"L_ItemTip_2", "#e8a02c"}};
    const std::string words = CommonDataLoader::GetLanguageContent(std::string(key));
    // The colour of keys that the list does not name; names must match as a whole.
    const char* colour = "#4aa39a";
    for (const auto& [name, own] : colours)
        if (name == key) colour = own;
    // Counts characters, not bytes, so that Chinese words do not come out three times too wide:
    // two characters give 2 * 20 + 44 = 84.
    const int width = static_cast<int>(Utf8::Decode(words).size()) * 20 + 44;
    return {Svg(width, 46, Box(2, 4, width - 4, 41, 19, "#7a4526") + Box(2, 2, width - 4, 40, 19, "#fff6e4") + Box(6, 6, width - 12, 32, 15, colour)),
            {{words, {static_cast<float>(width) / 2, 22}, 23, static_cast<float>(width) - 16, {1, 0.98f, 0.93f, 1}}}};
}

// A word on a button or a tag: nothing but its letters.
Painting Word(Choices choices, std::string_view key) {
    // The order of these questions matters: tags and ribbons look up their words themselves, and
    // the great number is taken before the test that sends other keys to Title.
    if (key.starts_with("CL_") || key.starts_with("L_")) return Tag(key);
    if (key.starts_with("RR_")) return Ribbon(key);
    const std::string words = CommonDataLoader::GetLanguageContent(std::string(key));
    if (key.starts_with("DisLvUp_")) return {Svg(74, 104, ""), {{words, {37, 52}, 96, 74, {0.85f, 0.42f, 0.2f, 1}}}};  // one figure of a great number
    // Bare letters are for these three beginnings and only when there are words; everything else
    // gets Title's ribbon, which can show the key's name instead.
    if (words.empty() || !(key.starts_with("PC_") || key.starts_with("BagM_") || key.starts_with("DispTitle_"))) return Title(choices, key);
    const int width = static_cast<int>(Utf8::Decode(words).size()) * 24 + 8;
    const Color cream{1, 0.97f, 0.9f, 1};
    // "BagM_" keys are told apart by their underscores: two give dark ink, three or more give
    // cream.
    const bool onDark = key.starts_with("PC_Status") || (key.starts_with("BagM_") && std::count(key.begin(), key.end(), '_') > 2);  // a tag; the open tab
    return {Svg(width, 32, ""), {{words, {static_cast<float>(width) / 2, 16}, 24, static_cast<float>(width), onDark ? cream : ink}}};
}

// How rare something is, from the number of its CommonLevel.
Painting Rarity(Choices, std::string_view key) {
    constexpr std::array colours{"#9fb08c", "#78b07a", "#5fa8c4", "#9a86d8", "#d884b4", "#f0a13c", "#ee6f4f", "#d9485f"};
    // Text that is no number counts as 0 and becomes 1, and numbers above 8 become 8, so that
    // level - 1 stays within the colours.
    const int level = std::clamp(std::atoi(std::string(key).c_str()), 1, static_cast<int>(colours.size()));
    return {Svg(80, 56, Box(2, 5, 76, 50, 20, "#7a4526") + Box(2, 2, 76, 49, 20, "#fff6e4") + Box(6, 6, 68, 41, 16, colours[level - 1])),
            {{MyStringUtil::GetStringByCommonLevel(static_cast<CommonLevel>(level)), {40, 26}, 30, 60, {1, 1, 1, 1}}}};
}

// The badges of an item's board: its rarity by the level's name, or the kind of thing it is.
Painting ItemBadge(Choices choices, std::string_view key) {
    constexpr std::pair<std::string_view, const char*> kinds[] = {{"1", "材料"}, {"2", "食材"}, {"3", "物品"}, {"4", "料理"}, {"Recipe", "菜谱"}};
    for (const auto& [name, word] : kinds)
        if (name == key) return {Svg(96, 44, Box(2, 2, 92, 40, 18, "#b9794a") + Box(5, 5, 86, 34, 15, "#fff4df")), {{word, {48, 22}, 22, 76, ink}}};
    // Goes by way of the number, because Rarity reads its level from the key's text.
    return Rarity(choices, std::to_string(static_cast<int>(MyStringUtil::GetCommonLevelByString(key))));
}

struct Style {
    std::string_view word;  // in the kind's name, in small letters; the first that fits counts
    Painting (*paint)(Choices, std::string_view key);
};
// The order is the rule here: a longer word has to stand before a shorter one inside it, such as
// "pickcat_level" before "pickcat" and "iteminfo" before "item". "catdecoset" must likewise come
// before "deco" and "cat". Words need small letters, since the kind is lowered before the search.
constexpr Style styles[] = {
    {"suit_icon", Room}, {"fs_preview", Room}, {"catchgame", Card}, {"pickcat_level", Rarity}, {"pickcat", Card}, {"lang_", Word}, {"level_", Rarity}, {"iteminfo", ItemBadge}, {"cataniicon", CatDoing}, {"catinfoicon", CatDoing}, {"catdecoset", Wardrobe},
    {"cat_face", Cat},   {"collectionscat", Cat}, {"storyface", Cat}, {"customer", Guest}, {"guest", Guest}, {"npc", Guest},      {"furn", Furniture},
    {"deco", Furniture}, {"room", Room},          {"background", Room}, {"scene", Room},    {"item", Item},    {"prop", Item},      {"icon", Item},
    {"cat", Cat},
};
}  // namespace

Painting PaintPicture(std::string_view kind, std::string_view key) {
    // An empty drawing means "not mine" and lets the next painter try, so a painter that is asked
    // here must not return a blank frame for a kind it does not know.
    if (Painting hotel = PaintHotel(kind, key); !hotel.svg.empty()) return hotel;
    if (Painting garden = PaintGarden(kind, key); !garden.svg.empty()) return garden;
    const std::string small = Utf8::Lower(std::string(kind));
    // The kind is part of the seed, so the same key may get another colour under another kind.
    const Choices choices(std::string(kind) + "/" + std::string(key));
    for (const Style& style : styles)
        if (small.find(style.word) != std::string::npos) return style.paint(choices, key);
    return Card(choices, key);
}

void InstallPicturePainter() {
    // The painters here draw figures themselves, as CatFace and Guest do, so the looks are set
    // before the painter.
    Figures::SetStyler(LookOfFigure);
    Pictures::SetPainter(PaintPicture);
}
