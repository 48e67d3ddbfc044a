/*
 * Compares the looks of the cats in the table pair by pair. Marks sorts the words of a look into
 * five groups, and two cats must differ in at least two of them.
 */
#include "game/pictures/FigureLooks.h"

#include <array>
#include <map>

#include "core/GameManager.h"
#include "game/cats/CatsInfoLoader.h"
#include "support/ServerGame.h"

// Coat, pattern, ears, tail, and what it wears; of people skin and hair.
static std::array<std::string, 5> Marks(int cat) {
    std::array<std::string, 5> marks;
    // The spaces around each name make the search match whole words, so " ears " is not found
    // within " earShape ".
    constexpr std::array<std::string_view, 5> words{" coat mark skin hair ", " fur under mane lids fringe ", " earShape ears ", " tailShape ", " hat specs scarf top dress "};
    for (const auto& [name, value] : LookOfFigure("CatSpine", std::to_string(cat)).words)
        for (std::size_t i = 0; i < words.size(); ++i)
            if (words[i].find(" " + name + " ") != std::string_view::npos) marks[i] += value;
    return marks;
}

TEST_F(ServerGame, NoTwoCatsAreMistakenForEachOther) {
    Login();
    std::map<int, std::array<std::string, 5>> known;
    for (const auto& [id, cat] : Table<CatsInfoLoader>().GetGetBaseInfoDic()) {
        const auto marks = Marks(cat.resID);
        // Compares with the cats already seen, so each pair is checked once.
        for (const auto& [other, theirs] : known) {
            int differences = 0;
            for (std::size_t i = 0; i < marks.size(); ++i) differences += marks[i] != theirs[i];
            EXPECT_GE(differences, 2) << "cats " << id << " and " << other;
        }
        known[id] = marks;
    }
    // Guards against an empty or shortened table, with which the loop above would pass without
    // comparing much.
    EXPECT_GE(known.size(), 60u);
}
