/*
 * Turns written scores into samples. PlayMusic picks a piece by words in the event's name, and a
 * Player goes through the turns of its form. For each turn it reads the chords, then adds the
 * melody and the accompaniment to one Track; room and the final loudness come once, after the last
 * turn. Chords must be read before the melody is played, as the second voice and the answers look
 * up the chord under each note. Positions are counted in eighths from the start of the turn, and
 * start_ carries them on through the tune.
 */
#include "data/sound/Score.h"

#include <algorithm>
#include <array>
#include <initializer_list>
#include <string>
#include <utility>

#include "data/sound/Instruments.h"

namespace Sound {
namespace {
// --- scores. A melody: a digit is a step of the major scale and lasts an eighth, each - one more, . is a rest; ' and , after it go an octave up and
// down, # and b before it half a tone. Chords: one a bar, or two with a comma; the digit is the root, M and m make the third major or minor, 7 adds
// the seventh. Accompaniment: an eighth a character; 1 3 5 7 are tones of the chord, x is the chord, k a drum, s a brush, h a shaker. ---
struct Section {
    // One space between bars of chords and none at the ends, because Bars counts spaces. The
    // melody must not run longer than the chords, or ChordAt would look past their end.
    const char *chords, *melody;
};
struct Turn {
    // 'a' takes the first section, and any other letter the second.
    char section;
    Instrument lead;      // none: the melody rests, so that nobody tires of it
    const char* players;  // b bass, c chords, d drums, p strings, h a second voice below the melody, a answers to its long notes
};
struct Piece {
    std::string_view name;
    int beats;    // a minute
    float key;    // the melody's 1: a C, F or G, so that effects fit
    // Must be even, as a bar is split into two halves for its chords.
    int eighths;  // a bar
    // As a part of an eighth: 0.28 brings it 28 percent of an eighth late.
    float swing;  // how late every other eighth comes
    float room;   // seconds
    Instrument chords;
    // Patterns repeat by their own length, not by the bar: the garden's twelve characters span two
    // bars of six.
    const char *bass, *broken, *drums;
    Section a, b;
    std::vector<Turn> form;
};

// The hotel's own tune: the hall plays it, the start screen hums it, a reward and a won level begin with it.
const Section hotelA{"17 67 27 57 17 47 27,57 1", "5-1'7-53- | 3-5-6--. | 4-61'-64- | 2-4-5--. | 5-1'7-53- | 6-56-1'2'- | 3'-2'1'-767 | 1'-----.."};
// Both hotel sections are used by two pieces, hall and login, so a change here is heard in each.
const Section hotelB{"47 4m 37 6M7 27 57 27 57",
                     "6--1'--6- | b6--1'--b6- | 5--7--5- | 5-6-#1'-3'- | 4'-3'2'-1'6- | 7-1'2'-75- | 6-54-32- | 5-----.."};

// Built at the first call and kept until the program ends, for a Player holds a reference to its
// piece. The names must be those used in `places`, and "hall" must be among them.
const std::vector<Piece>& Pieces() {
    static const std::vector<Piece> pieces{
        {"hall", 92, 65, 8, 0.08f, 1.3f, Pluck, "1..5..1.", ".x.x..x.", "k.h.s.hh",
         hotelA, hotelB,
         {{'a', Piano, "bcda"}, {'b', Clarinet, "bcdpa"}, {'a', Piano, "bcdpha"}, {'b', nullptr, "bcdp"}}},
        {"login", 80, 65, 8, 0, 2.0f, Piano, "1...5...", "..5.3.5.", "", hotelA, hotelB, {{'a', MusicBox, "bp"}, {'b', Flute, "bcpa"}}},
        {"street", 108, 72, 8, 0.28f, 0.9f, Pluck, "1...5...", "..x...xx", "k.h.s.h.",
         {"1 6 27 57 1 3M7 27,57 1", "123.5--3 | 6--53-1- | 234.6--4 | 5---..5. | 123.5--3 | 7--#53--- | 6-1'-7-2'- | 1'-5-1-.."},
         {"4 1 27 57 4 3M7 67 2M7,57", "6-6.1'-6- | 5-3.5--- | 4-4.6-4- | 5-2.5--- | 6-6.1'-2'- | 3'--2'7-#5- | 6-1'-3'-1'- | #4-6-5-7-"},
         {{'a', Whistle, "bcda"}, {'b', Marimba, "bcdp"}, {'a', Whistle, "bcdha"}, {'b', nullptr, "bcdp"}}},
        {"garden", 126, 67, 6, 0, 1.5f, Marimba, "1.....5.....", "..3.5...5.3.", "",
         {"1 6 4 5 1 37 27 57 1 6 4 4m 1 27 57 1", "3---5- | 6-5-3- | 4---6- | 5----- | 3---5- | 7---5- | 6-5-4- | 2----- | "
          "3---5- | 1'---6- | 1'-6-4- | 1'-b6-4- | 5---3- | 4-6-1'- | 7-6-7- | 1'-----"},
         {"4 4 1 1 27 57 37 67 4 4m 1 6M7 27 57 57 57", "6-1'-6- | 1'---6- | 5-1'-5- | 3----- | 4-6-4- | 5---2- | 3-5-7- | 6----- | "
          "6-1'-6- | b6-1'-b6- | 5-1'-3'- | 3'---#1'- | 2'-1'-6- | 7-6-5- | 4-3-2- | 5-----"},
         {{'a', Flute, "bca"}, {'b', Piano, "bcpa"}, {'a', Flute, "bcpha"}}},
        {"puzzle", 112, 65, 8, 0, 1.1f, Marimba, "1.....5.", "3.5.7.5.", "h.h.h.hh",
         {"67 27 57 17 47 27 3M7 3M7", "3.6.1'.6. | 2'.1'.6... | 2.5.7.5. | 1'.7.5... | 1.4.6.4. | 6.5.4... | 3.#5.7.#5. | 3'...7..."},
         {"47 1 47 57 47 3M7 67 27,3M7", "6--56-1'- | 5--35--- | 6--56-2'- | 2'--75--- | 6--56-1'- | 7--6#5--- | 3'--1'6-3- | 4-6-#5-7-"},
         {{'a', Pluck, "bc"}, {'a', Pluck, "bcd"}, {'b', Flute, "bcpa"}, {'a', Pluck, "bcdp"}}},
        {"night", 66, 65, 8, 0, 2.4f, Piano, "1.......", "..5.3.5.", "",
         {"1 37 47 1 27 17 27 57", "5---1'-7- | 5-----3- | 6---1'-6- | 5------- | 4---6-5- | 3-----5- | 4---3-2- | 5-------"},
         {"67 37 4 1 47 4m 1,57 1", "1'---7-6- | 5-----3- | 6---5-4- | 3------- | 6---1'-2'- | 1'-----b6- | 5---2--- | 1-------"},
         {{'a', MusicBox, "bcp"}, {'b', MusicBox, "bcp"}}},
        {"story", 76, 60, 8, 0, 1.8f, Piano, "1...5...", "35753575", "",
         {"1 5 67 37 47 1 27 57", "1-5-3'-2'- | 2'---7--- | 1-6-3'-2'- | 2'---7--- | 6-1'-2'-1'- | 5---3--- | 4-6-1'-6- | 5-------"},
         {"4 57 37 67 27 4m 1,57 1", "6-1'-4'-3'- | 2'---7--- | 5-7-3'-2'- | 1'---6--- | 4-6-2'-1'- | b6---1'--- | 5-3-2-5- | 1'-------"},
         {{'a', Piano, "bca"}, {'b', Flute, "bcpa"}}},
        {"kitchen", 132, 65, 8, 0.3f, 0.8f, Pluck, "1.3.5.3.", "..x...x.", "h.sh..sh",
         {"1 6M7 27 57 1 4,4m 1,57 1", ".5#56-5-3 | 5-3-#1--- | .6b76-4-2 | 4-2-7,--- | .5#56-5-1' | 6-1'-b6-1'- | 5-3-2-7,- | 1-..5.1."},
         {"3M7 3M7 6M7 6M7 2M7 2M7 57 57", "#5-7-3'--- | 2'-7-#5--- | 5-6-#1'--- | 3'-#1'-6--- | #4-6-1'--- | 2'-1'-6--- | 7-6-5-4- | 2-4-3-2-"},
         {{'a', Clarinet, "bc"}, {'a', Clarinet, "bcd"}, {'b', Marimba, "bcd"}, {'a', Clarinet, "bcdh"}}},
        {"festival", 124, 67, 8, 0, 1.0f, Pluck, "1.1.5.1.", ".x.x.x.x", "k.h.s.h.",
         {"47 5 37 6 27 57 1 1", "1'.1'6.1'-. | 2'.2'7.2'-. | 3'.2'7.5-. | 1'---6--- | 6.64.6-. | 7.75.7-. | 1'-5-3-5- | 1'-......"},
         {"6 4 1 5 6 4 27 57", "3'--1'--6- | 1'--6--4- | 5--3--5- | 2'------- | 3'--1'--6- | 1'--6--1'- | 2'-1'-6-4- | 5-6-7-2'-"},
         {{'a', Marimba, "bcd"}, {'a', Clarinet, "bcdha"}, {'b', Flute, "bcdpa"}, {'a', Marimba, "bcdpha"}}},
        {"journey", 100, 67, 8, 0, 1.4f, Pluck, "1..1..5.", "1.5.3.5.", "k..h..s.",
         {"6 5 47 3 4 1 27,3M7 6", "6-3'--2'1'- | 7---5--- | 6-1'--76- | 5---3--- | 4-6--1'2'- | 3'---1'--- | 2'-1'-7-#5- | 6-------"},
         {"1 5 4 1 4 5 3M7 3M7", "1'-1'2'3'--- | 2'-2'3'2'-7- | 1'-1'2'1'-6- | 5------- | 6-61'4'--- | 2'-3'-2'-7- | 7-#5-7-3'- | 2'---7---"},
         {{'a', Clarinet, "bca"}, {'a', Flute, "bcdha"}, {'b', Piano, "bcdpa"}}},
    };
    return pieces;
}

float Step(int degree) {  // 1 is the key's own note
    constexpr std::array<float, 7> scale{0, 2, 4, 5, 7, 9, 11};
    // Steps past 7 go on into the next octave: 9 is index 1 plus an octave, 2 + 12 = 14. The
    // lowest step allowed is 1.
    return scale[(degree - 1) % 7] + 12 * static_cast<float>((degree - 1) / 7);
}

using Chord = std::array<float, 4>;  // root, third, fifth, and seventh or root
Chord ReadChord(std::string_view text) {
    const int root = text[0] - '0';
    // A 7 means the seventh only after something else: "7" alone is a chord on the seventh step,
    // "27" is one on the second with its seventh.
    const bool major = text.find('M') != text.npos, minor = text.find('m') != text.npos, seventh = text.back() == '7' && text.size() > 1;
    const float low = Step(root);
    // Without M or m the tones are every other step of the scale, so major or minor comes by
    // itself: "27" gives 2, 5, 9, 12. With M or m they are counted in half-tones: "6M7" gives 9,
    // 13, 16, 19. Where there is no seventh, the root an octave up fills the fourth place.
    return {low, major ? low + 4 : minor ? low + 3 : Step(root + 2), major || minor ? low + 7 : Step(root + 4),
            !seventh ? low + 12 : major || minor ? low + 10 : Step(root + 6)};
}
// Two a bar.
std::vector<Chord> ReadChords(std::string_view text) {
    std::vector<Chord> chords;
    for (std::size_t at = 0; at < text.size();) {
        // At the last bar no space is found, and substr cuts the huge count down to what is left.
        const std::string_view bar = text.substr(at, text.find(' ', at) - at);
        const std::size_t comma = bar.find(',');
        chords.push_back(ReadChord(bar.substr(0, comma)));
        // A bar with a single chord has it twice, so that there are two entries for each bar and
        // ChordAt can reckon by halves.
        chords.push_back(ReadChord(comma == bar.npos ? bar : bar.substr(comma + 1)));
        at += bar.size() + 1;
    }
    return chords;
}

struct Note {
    // Counted from the start of the turn, not of the tune.
    int at, length;  // eighths
    float step;      // half-tones above the key
};
std::vector<Note> ReadMelody(std::string_view text) {
    std::vector<Note> notes;
    int at = 0;
    // Waits for the next digit, which takes it and sets it back to 0, so # and b hold for one note
    // only.
    float shift = 0;
    for (const char letter : text) {
        // "5-1'7-53-" gives 5 at 0 for two eighths, 1 at 2 raised to step 12, 7 at 3 for two, 5 at
        // 5, and 3 at 6 for two: eight in all. The marks ' , and - change the last note, so a
        // digit must have come before them. Spaces and bar lines take no time.
        if (letter == '#') shift = 1;
        else if (letter == 'b') shift = -1;
        else if (letter == '\'') notes.back().step += 12;
        else if (letter == ',') notes.back().step -= 12;
        else if (letter == '-') ++notes.back().length, ++at;
        else if (letter == '.') ++at;
        else if (letter >= '1' && letter <= '7') notes.push_back({at++, 1, Step(letter - '0') + std::exchange(shift, 0.0f)});
    }
    return notes;
}

// The octave in which a tone lies within twelve half-tones from the lowest: so chords move by small steps.
float Within(float lowest, float note) { return lowest + std::fmod(note - lowest + 120, 12.0f); }

// Renders one piece from start to end. Play uses up the track and moves start_, so each tune needs
// a new Player.
class Player {
public:
    // An eighth is half a beat: at 92 beats a minute about 0.326 seconds. The hall's four turns of
    // eight bars make 256 eighths, some 83 seconds.
    explicit Player(const Piece& piece)
        : piece_(piece), eighth_(30.0 / piece.beats), track_(eighth_ * Length(), true) {}
    std::vector<std::int16_t> Play() {
        for (const Turn& turn : piece_.form) {
            const Section& section = turn.section == 'a' ? piece_.a : piece_.b;
            chords_ = ReadChords(section.chords);
            Lead(turn, ReadMelody(section.melody));
            Accompany(turn.players);
            // Only when both melody and accompaniment are done, as Time adds start_ to the
            // positions of each.
            start_ += Bars(section) * piece_.eighths;
        }
        // After all notes, so that the whole tune stands in the same room.
        track_.Room(piece_.room);
        return track_.Finish(0.085f);
    }

private:
    static int Bars(const Section& section) {
        const std::string_view chords = section.chords;
        return static_cast<int>(std::count(chords.begin(), chords.end(), ' ')) + 1;
    }
    int Length() const {
        int eighths = 0;
        // Has to count as Play does, for the track gets its length from this.
        for (const Turn& turn : piece_.form) eighths += Bars(turn.section == 'a' ? piece_.a : piece_.b) * piece_.eighths;
        return eighths;
    }
    // With eight eighths a bar, eighth 13 gives 26 / 8 = 3: the second half of the second bar.
    const Chord& ChordAt(int eighth) const { return chords_[eighth * 2 / piece_.eighths]; }
    // Nobody plays quite on time, nor two notes alike.
    double Time(int eighth) { return (start_ + eighth + (eighth % 2 ? double{piece_.swing} : 0)) * eighth_ + 0.004 * (1 + hand_.Next()); }
    // The first of a bar is the loudest, the odd eighths between the beats the softest.
    float Touch(int eighth) { return (eighth % piece_.eighths == 0 ? 1.0f : eighth % 2 ? 0.78f : 0.9f) * (1 + 0.08f * hand_.Next()); }

    void Lead(const Turn& turn, const std::vector<Note>& notes) {
        if (!turn.lead) {
            // While the melody rests, the music box answers in every second bar, beginning with
            // the second. The answer fills the last four eighths: 12 to 15 for the first of them
            // in bars of eight.
            for (int bar = 1; bar < static_cast<int>(chords_.size()) / 2; bar += 2) Answer({bar * piece_.eighths, piece_.eighths, 0});
            return;
        }
        for (const Note& note : notes) {
            const float seconds = static_cast<float>(note.length * eighth_), high = piece_.key + note.step;
            turn.lead(track_, Time(note.at), high, seconds, 0.4f * Touch(note.at), 0.08f);
            const std::string_view players = turn.players;
            // The answer covers the last four eighths of a note, so a note must be longer than
            // that to be heard alone first.
            if (players.find('a') != players.npos && note.length > 4) Answer(note);
            // Quick notes get no second voice, which would only blur them.
            if (players.find('h') == players.npos || note.length < 2) continue;
            float below = 0;
            // Each tone of the chord is moved into the octave from 14.5 to 2.5 half-tones below
            // the melody, and the highest is taken. Under a 72 with the chord 65, 69, 72, 77 they
            // become 65, 69, 60, 65, and 69 is played. The odd half keeps whole tones off the
            // edges of that octave.
            for (const float tone : ChordAt(note.at)) below = std::max(below, Within(high - 14.5f, piece_.key + tone));  // a third to a ninth below
            turn.lead(track_, Time(note.at), below, seconds, 0.17f * Touch(note.at), -0.35f);
        }
    }
    void Answer(const Note& note) {
        int at = note.at + note.length - 4;
        // Places in the chord: seventh or upper root, fifth, third, fifth. The chord is looked up
        // anew at each eighth, so the figure follows a change in the middle of it.
        for (const std::size_t tone : {3u, 2u, 1u, 2u}) {
            // The length of 0 does no harm, as MusicBox does not use it.
            MusicBox(track_, Time(at), Within(72, piece_.key + ChordAt(at)[tone]), 0, 0.13f * Touch(at), 0.5f);
            ++at;
        }
    }
    void Accompany(std::string_view players) {
        const auto plays = [&](char who) { return players.find(who) != players.npos; };
        // Taken from the chords and not from the melody, so the players go on while the melody
        // rests or ends early.
        const int end = static_cast<int>(chords_.size()) / 2 * piece_.eighths;
        for (int at = 0; at < end; ++at) {
            if (plays('b')) LowNote(at);
            if (plays('c')) Strum(at);
            if (plays('d')) Drum(at);
            if (plays('p') && at % piece_.eighths == 0) Lay(at);
        }
    }
    void Lay(int at) {  // strings, one chord or two
        // When both halves have the same chord it is held through the bar instead of being struck
        // again. At 92 beats that is one of about 2.6 seconds or two of 1.3.
        const int half = piece_.eighths / 2, parts = ChordAt(at) == ChordAt(at + half) ? 1 : 2;
        const float seconds = static_cast<float>(piece_.eighths * eighth_ / parts);
        for (int part = 0; part < parts; ++part)
            for (std::size_t i = 1; i < 4; ++i)  // the bass has the root
                Strings(track_, Time(at + part * half), Within(57, piece_.key + ChordAt(at + part * half)[i]), seconds, 0.026f, 0);
    }
    // An empty pattern is all rests; without this test the remainder would be taken by zero.
    static char Of(std::string_view pattern, int at) { return pattern.empty() ? '.' : pattern[static_cast<std::size_t>(at) % pattern.size()]; }
    // Whatever is not 3, 5 or 7 gives the root.
    static float Tone(const Chord& chord, char which) { return chord[which == '3' ? 1 : which == '5' ? 2 : which == '7' ? 3 : 0]; }
    void LowNote(int at) {
        if (const char which = Of(piece_.bass, at); which != '.')
            Bass(track_, Time(at), Within(38, piece_.key + Tone(ChordAt(at), which)), static_cast<float>(eighth_ * 2), 0.27f * Touch(at), 0);
    }
    void Strum(int at) {
        const char which = Of(piece_.broken, at);
        // A whole chord sounds three tones at once, so each is softer than a single one.
        const float loud = which == 'x' ? 0.12f : 0.21f, seconds = static_cast<float>(eighth_ * 1.5);
        const auto play = [&](float tone, double late) {
            // Chords stay within 55 to 67: with the key 65, the tone 12 is 77 and is brought down
            // to 65.
            piece_.chords(track_, Time(at) + late, Within(55, piece_.key + tone), seconds, loud * Touch(at), -0.45f);
        };
        if (which == 'x')
            for (std::size_t i = 1; i < 4; ++i) play(ChordAt(at)[i], 0.012 * static_cast<double>(i));
        else if (which != '.') play(Tone(ChordAt(at), which), 0);
    }
    void Drum(int at) {
        const char which = Of(piece_.drums, at);
        if (which == 'k') Ring(track_, Time(at), 62, 0.16f, 0.3f, 0, 0, 0.01f), Puff(track_, Time(at), 40, 70, 0.03f, 0.12f);
        if (which == 's') Puff(track_, Time(at), 86, 112, 0.13f, 0.11f * Touch(at), 0.25f);
        // Sounds under the drum and the brush too, not just at h, so the shaker marks each stroke
        // of the pattern.
        if (which != '.') Puff(track_, Time(at), 106, 125, 0.045f, 0.07f * Touch(at), 0.4f);
    }

    // The fields must keep this order: they are set up as declared, and the track's length is
    // reckoned from the piece and the eighth.
    const Piece& piece_;
    double eighth_;
    Track track_;
    int start_ = 0;
    std::vector<Chord> chords_;
    // Time and Touch draw from this one row of numbers, so a note added early changes the small
    // shifts of those that follow.
    Noise hand_;
};

// Which event plays which; the hall's is for all others.
struct Scene {
    std::string_view piece;
    std::initializer_list<std::string_view> words;
};
// The order counts, since the first match wins: an event with both "dialog" and "kitchen" in its
// name gets the story. Words are matched as written, small letters and all.
const Scene places[] = {
    {"login", {"login", "welcome"}},
    {"festival", {"disco", "fever", "levelup", "iapd", "minig_fg"}},
    {"street", {"mainmenu", "minigame"}},
    {"garden", {"gardenpath", "cd_room", "cd_shop", "redbean"}},
    {"puzzle", {"trip", "mng_", "levelactivity"}},
    {"night", {"hotspring"}},
    {"story", {"dialog", "invite", "sc_bgm"}},
    {"kitchen", {"kitchen", "cleanshit"}},
    {"journey", {"map", "chestevent", "adventure"}},
};
}  // namespace

std::vector<std::int16_t> PlayMusic(const std::string& event) {
    // Also the sign that nothing was found yet: once another piece is chosen, the later places are
    // passed over. An event that matches none keeps the hall.
    std::string_view wanted = "hall";
    for (const Scene& place : places)
        if (wanted == "hall" && std::ranges::any_of(place.words, [&](std::string_view word) { return event.find(word) != std::string::npos; })) wanted = place.piece;
    return Player(*std::ranges::find(Pieces(), wanted, &Piece::name)).Play();
}
}  // namespace Sound
