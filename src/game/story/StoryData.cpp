/*
 * Turns the story XML into records and finds the buttons of functions that stories unlock.
 * ReadStories parses a file and hands its Act elements to ReadAct, which numbers the steps,
 * collects their labels, reads the steps through ReadStep and then lets ClearTheWay fill in the
 * black bars. Attributes reach fields by name: a record's Fields method lists what may be written,
 * and Attribute picks the one that matches. Mistakes in an act are thrown, so that one act can be
 * dropped without the rest of its file.
 */
#include "game/story/StoryData.h"

#include <cstring>
#include <pugixml.hpp>
#include <stdexcept>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Files.h"
#include "engine/GameObject.h"
#include "game/story/PlayerStoryData.h"
#include "lib/Log.h"
#include "lib/Utf8.h"
#include "ui/menus/MenuButton.h"

namespace {
// The position is the value of ProgressType: "jump" stands at 9, as does ProgressType::Jump. A new
// kind needs the same place in both lists.
constexpr const char* kinds[] = {"ani",  "text", "talk",        "select",     "hint",  "pic",      "awd",          "pause", "tutorial",
                                 "jump", "msg",  "newTutorial", "unlockFunc", "newPic", "openTask", "completeTask"};

ProgressType KindOf(const std::string& word) {
    const auto found = std::find(std::begin(kinds), std::end(kinds), word);
    if (found == std::end(kinds)) throw std::runtime_error("no step is called " + word);
    return static_cast<ProgressType>(found - std::begin(kinds));
}

// Sets a record's field by the attribute's name.
class Attribute : public FieldVisitor, FieldContext {
public:
    template <class Record>
    static void Read(const pugi::xml_attribute& attribute, Record& record) {
        // Fields offers the record's fields in turn, and Visit takes the one whose name fits. If
        // none did, the act fails instead of losing the attribute silently.
        Attribute reader(attribute);
        record.Fields(reader);
        if (!reader.found_) throw std::runtime_error(std::string("unknown attribute ") + attribute.name());
    }

private:
    explicit Attribute(const pugi::xml_attribute& attribute) : attribute_(attribute) {}
    void Visit(const char* name, void* field, const Kind& kind) override {
        if (std::strcmp(name, attribute_.name()) != 0) return;
        kind.read(field, attribute_.value(), *this);
        found_ = true;
    }
    GameObject* Node(std::string_view) override { return nullptr; }
    GameObject* Copied(GameObject* original) override { return original; }
    const pugi::xml_attribute& attribute_;
    bool found_ = false;
};

// child_value gives only the first piece of text, so a select yields its question without the
// words of its answers.
std::string TextOf(const pugi::xml_node& element) { return Utf8::Trim(element.child_value()); }

using Labels = std::map<std::string, int>;
int Target(const Labels& labels, const pugi::xml_node& element) {
    const std::string to = element.attribute("to").value();
    const auto label = labels.find(to);
    if (label == labels.end()) throw std::runtime_error("there is no step labelled \"" + to + "\"");
    return label->second;
}

std::string SideOf(const ProgressData& step) {
    if (!step.contentType.empty()) return step.contentType;
    return step.role == "aside" ? "middle" : step.role == "me" ? "right" : "left";
}

ProgressData ReadStep(const pugi::xml_node& element, const std::string& act, int number, const Labels& labels) {
    ProgressData step;
    step.step = number;
    step.refId = act + "_" + std::to_string(number);
    step.type = KindOf(element.name());
    step.content = TextOf(element);
    // A later attribute overwrites an earlier one: bars="in" topBar="out" leaves the lower bar in
    // and the upper one out. `label` is passed over because ReadAct has already gathered it.
    for (const auto& attribute : element.attributes())
        if (std::string_view name = attribute.name(); name == "bars") step.topBar = step.downBar = attribute.value();
        else if (name == "to") step.nextStep = Target(labels, element);
        else if (name != "label") Attribute::Read(attribute, step);
    for (const auto& answer : element.children("answer")) step.contentList.push_back({TextOf(answer), Target(labels, answer), answer.attribute("unlockReq").value()});
    for (const auto& line : element.children("say")) {
        // Both lists grow together, so that one index gives a line and its face; a line without
        // `emo` adds an empty entry.
        step.speakTipList.push_back(TextOf(line));
        step.emoSpriteList.emplace_back(line.attribute("emo").value());
    }
    step.contentType = SideOf(step);
    return step;
}

// Text and comments between the elements don't count. ReadAct uses this for both its passes, which
// keeps the numbers in the labels equal to those of the steps.
std::vector<pugi::xml_node> Steps(const pugi::xml_node& act) {
    std::vector<pugi::xml_node> steps;
    for (const auto& child : act.children())
        if (child.type() == pugi::node_element && std::string_view(child.name()) != "ending") steps.push_back(child);
    return steps;
}

// The bars would lie over buttons: those of a lesson, and of a screen for which the story waits.
void ClearTheWay(ProgressList& steps) {
    // Only a change between the story's steps and the player's is marked: talk, pause without a
    // time, talk give nothing, "out", "in". Bars written in the act stay. Steps are taken by
    // number, not along jumps. Msg is passed over, or one between two lessons would bring the bars
    // in and out again.
    bool isPlayers = false;
    for (auto& [number, step] : steps) {
        if (step.type == ProgressType::Msg) continue;  // opens the screen
        const bool waits = step.type == ProgressType::Pause && step.pauseTime <= 0;
        const bool players = waits || step.type == ProgressType::Tutorial || step.type == ProgressType::NewTutorial;
        if (players != isPlayers && step.topBar.empty()) step.topBar = step.downBar = players ? "out" : "in";
        isPlayers = players;
    }
}

NewStory ReadAct(const pugi::xml_node& element) {
    NewStory act;
    for (const auto& attribute : element.attributes()) Attribute::Read(attribute, act);
    // Labels must be complete before a step is read, since `to` may point forward: an answer in
    // step 2 can lead to step 5.
    Labels labels;
    int number = 0;
    for (const auto& step : Steps(element)) {
        ++number;
        if (const auto label = step.attribute("label"); label && !labels.emplace(label.value(), number).second)
            throw std::runtime_error("two steps are labelled \"" + std::string(label.value()) + "\"");
    }
    number = 0;
    // The comma raises the number before it is used, so steps count from 1. refId must be read by
    // now: act 50_2 gives its third step the id 50_2_3.
    for (const auto& step : Steps(element)) ++number, act.steps.emplace(number, ReadStep(step, act.refId, number, labels));
    ClearTheWay(act.steps);
    for (const auto& ending : element.children("ending")) {
        CatStoryEndData& data = act.endings.emplace_back();
        for (const auto& attribute : ending.attributes()) Attribute::Read(attribute, data);
    }
    return act;
}
}  // namespace

// What an act may write on a step. Text, answers, spoken lines, number and target are absent
// because ReadStep fills them itself; a refId written on a step is therefore an unknown attribute.
void ProgressData::Fields(FieldVisitor& field) {
    field("bgm", BGM);
    field("sound", SFX);
    field("topBar", topBar);
    field("downBar", downBar);
    field("aniTime", aniTime);
    field("role", role);
    field("emo", emo);
    field("ani", ani);
    field("effect", effect);
    field("contentType", contentType);
    field("imageID", imageID);
    field("aniData", aniData);
    field("aniName", aniName);
    field("textColor", textColor);
    field("preTime", preTime);
    field("rewardList", rewardList);
    field("pauseTime", pauseTime);
    field("msgData", msgData);
    field("msgRemark", msgRemark);
    field("funcKey", funcKey);
    field("tryDoUnlockAni", isTryDoUnlockAni);
    field("tryDoFlyAni", isTryDoFlyAni);
    field("taskID", taskID);
    field("doHideAni", doHideAni);
    field("tutorialType", tutorialType);
}

void NewStory::Fields(FieldVisitor& field) {
    field("refId", refId);
    field("trigger", trigger);
    field("triggerType", triggerType);
    field("nextRefId", nextRefId);
    field("title", title);
    field("fameLevel", fameLevel);
    field("needs", needs);
    field("cost", cost);
    field("unlockReq", unlockReq);
}

void CatStoryEndData::Fields(FieldVisitor& field) {
    field("refId", refId);
    field("title", title);
    field("firstPassRwd", firstPassRwd);
    field("othersPassRwd", othersPassRwd);
}

// An act that can't be read is named and left out, as is the second one of an id.
Acts ReadStories(const std::string& folder) {
    Acts stories;
    for (const std::string& file : Files::ListContent(folder)) {
        // A file that can't be read counts as empty text, which fails to parse and is logged like
        // a broken one.
        const std::string name = folder + "/" + file, text = Files::ReadContent(name).value_or("");
        pugi::xml_document document;
        if (const auto result = document.load_buffer(text.data(), text.size()); !result) {
            Log::Error(name + ": " + result.description() + " at byte " + std::to_string(result.offset));
            continue;
        }
        for (const auto& element : document.document_element().children("Act")) {
            const std::string id = element.attribute("refId").value();
            Guard(name + ", act " + id, [&] {
                if (stories.Contains(id)) throw std::runtime_error("it stands twice");
                // ReadAct ends before Set begins, so an act that throws halfway leaves nothing in
                // the list.
                stories.Set(id, ReadAct(element));
            });
        }
    }
    return stories;
}

bool NewStoryUnlockFuncData::isActiveBtn() const {
    if (showType.empty()) return PlayerStoryData::CheckUnlockFunc(refId);
    if (showType == "1" || showType == "0") return showType == "1";
    const auto* progress = FindData<PlayerStoryData>();
    return progress && progress->CheckStoryRefId(showType);
}

std::string NewStoryUnlockFuncData::ButtonPath() const {
    if (path.empty() || (Page() != "1" && Page() != "2")) return "";
    // Functions in the quick menu share the one button that opens it, whichever of the two pages
    // they name. Others get their own: refId "2_3" with path "Quit" gives UIIndoor/UIButton/Quit.
    if (IsInConvenientMenu()) return "HotelMenu/BtnList/GoConvenient";
    return (Page() == "1" ? "HotelMenu/BtnList/" : "UIIndoor/UIButton/") + path;
}
GameObject* NewStoryUnlockFuncData::TryGetButton() const {
    const GameObject* canvas = GameObject::FindInScenes("Canvas");
    const std::string place = ButtonPath();
    GameObject* button = canvas && !place.empty() ? canvas->Find(place) : nullptr;
    const MenuButton* opens = button ? button->Get<MenuButton>() : nullptr;
    // A button without a MenuButton passes as it is; one whose menu SceneManager doesn't have is
    // withheld.
    return opens && !SceneManager::HasMenu(opens->menu) ? nullptr : button;
}
