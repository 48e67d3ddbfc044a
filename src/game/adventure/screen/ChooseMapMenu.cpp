/*
 * Lets the player pick a map, one of its parts and a team, then starts the run. DoOnEntering
 * settles the team and then calls Choose, through which later taps on a map or part also go;
 * Choose corrects the pair and redraws foes and team from it. The cat picker hands its result back
 * through a callback that replaces the team. The choice lives in this menu's map, part and team
 * until Go passes it to Adv_Manager::GoScene; up to then this code leaves AdvManager's values as
 * they were.
 */
#include "game/adventure/screen/ChooseMapMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "game/adventure/SkillManager.h"
#include "game/adventure/screen/UIAdvanture.h"
#include "game/cats/CatClosenessManager.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"

namespace {
const OrderedMap<int, LevelData>& Maps() { return Table<LevelsDataLoader>().LvDataDict; }
const LevelSetting& SettingOf(int map, int part) { return Table<LevelSettingLoader>().Get(map, part); }

// Those that went last, or those that walk on the puzzle's map.
AdvManager::Team UsualTeam() {
    // The last team is kept if at least one of its cats passes CheckCat. If none does, the first
    // walkers are copied in, as many as there are or as fit.
    const auto* cats = FindData<PlayerCatsData>();
    AdvManager::Team team = AdvManager::TeamMembers;
    const std::vector<int>& walkers = Data<CollectGamePlayerData>().levelCatConfigList;
    if (std::ranges::none_of(team, [cats](int cat) { return cats->CheckCat(cat); })) std::copy_n(walkers.begin(), std::min(walkers.size(), team.size()), team.begin());
    // Cats that fail CheckCat become 0, an empty seat, and the others stay where they are: with
    // cat 7 gone, seats 3, 7 turn into 3, 0. This also screens the walkers copied above.
    for (int& cat : team)
        if (!cats->CheckCat(cat)) cat = 0;
    return team;
}
// Of two cats with the same card skill only the first one has it in a fight.
std::vector<SkillInstance> SkillsOf(const AdvManager::Team& team) {
    std::vector<SkillInstance> skills;
    for (const int cat : team)
        for (const SkillInstance& skill : SkillManager::GetCatSkills(cat)) {
            const bool isCard = SkillManager::GetSkillBase(skill._SkillBaseId)->_SkillType == SkillType::Card;
            // Only card skills are looked up among those already taken; a skill of another type is
            // added again for each cat that has it. The order is that of the seats.
            if (!isCard || std::ranges::find(skills, skill._SkillBaseId, &SkillInstance::_SkillBaseId) == skills.end()) skills.push_back(skill);
        }
    return skills;
}
}  // namespace

// Children are matched to ids by their order: child 0 of Maps is map 1, child 0 of Parts is part
// 1. A new map starts at part 1, while a tap on a part reads map at that moment.
void ChooseMapMenu::InitData() {
    const auto maps = Need("Content/Maps").Children();
    for (std::size_t i = 0; i < maps.size(); ++i) maps[i]->Need<Button>().OnClick(this, [this, i] { Choose(static_cast<int>(i) + 1, 1); });
    const auto parts = Need("Content/Parts").Children();
    for (std::size_t i = 0; i < parts.size(); ++i) parts[i]->Need<Button>().OnClick(this, [this, i] { Choose(map, static_cast<int>(i) + 1); });
    OnTap("Content/Team/ChooseCat", [this] { GoChooseCat(); });
    OnTap("Content/Go", [this] { Go(); });
    Need<Button>("Content/Team/SkillsBtn").OnClick(this, [this] { ShowSkills(); });
    Need<Button>("SkillList/Close").OnClick(this, [this] { CommonAnimation::HidePanel(Need("SkillList"), nullptr, "DoHideFade"); });
}

void ChooseMapMenu::DoOnEntering(const Args& args) {
    const std::string level = Arg<std::string>(args, 0).value_or("");
    const std::vector<int> wanted = MyStringUtil::IsStrItemId(level) ? MyStringUtil::SplitString2Int(level, '_') : std::vector<int>();
    // Must be set before Choose, which ends in ShowTeam and reads it.
    team = UsualTeam();
    Need("SkillList").SetActive(false);
    if (wanted.size() == 2) Choose(wanted[0], wanted[1]);
    else Choose(AdvManager::ChoosenMapId, AdvManager::ChoosenPartId);
}

void ChooseMapMenu::Choose(int newMap, int newPart) {
    map = Maps().Contains(newMap) ? newMap : 1;
    // With partCount 5, part 9 becomes 5 and part 0 becomes 1. The map is corrected first, since
    // the upper limit comes from it; std::clamp needs that limit to be at least 1.
    part = std::clamp(newPart, 1, Maps().At(map).partCount);
    const auto maps = Need("Content/Maps").Children();
    for (int i = 1; i <= static_cast<int>(maps.size()); ++i) {
        GameObject& card = *maps[i - 1];
        card.SetActive(Maps().Contains(i));
        if (!Maps().Contains(i)) continue;
        card.Need("On").SetActive(i == map);
        card.Need<Text>("Name").SetText(Maps().At(i).name);
        card.Need<Image>("Window/Picture").SetSprite(Pictures::Find("Advanture/" + Maps().At(i).english + "/back"));
    }
    const auto parts = Need("Content/Parts").Children();
    for (int i = 1; i <= static_cast<int>(parts.size()); ++i) {
        GameObject& row = *parts[i - 1];
        row.SetActive(i <= Maps().At(map).partCount);
        row.Need("On").SetActive(i == part);
        row.Need<Text>("Name").SetText(std::to_string(i) + ". " + SettingOf(map, i).name);
    }
    Need<Text>("Content/Describe").SetText(SettingOf(map, part).describe);
    ShowFoes();
    ShowTeam();
}

void ChooseMapMenu::ShowFoes() {
    const auto places = Need("Content/Foes/List").Children();
    std::size_t shown = 0;
    for (const auto& round : SettingOf(map, part).RoundEnemies) {
        // shown moves on only for a foe that is drawn, so gaps close up: null, 5, 8 fill places 0
        // and 1. Foes beyond the last place are left out.
        if (!round || round->EId < 0 || shown >= places.size()) continue;
        auto& figure = places[shown++]->Need<SkeletonGraphic>("Figure");
        figure.skeleton = Figures::Find("AdvEnemy/" + std::to_string(round->EId));
        figure.Rebuild();
        figure.Play(0, "stand", true);
    }
    for (std::size_t i = 0; i < places.size(); ++i) places[i]->SetActive(i < shown);
}

void ChooseMapMenu::ShowTeam() {
    const auto seats = Need("Content/Team/Cats").Children();
    for (std::size_t i = 0; i < seats.size(); ++i) {
        seats[i]->Need("Face").SetActive(team[i] != 0);
        if (team[i]) seats[i]->Need<Image>("Face").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(team[i])));
    }
    const auto sum = [this](int index) {
        int total = 0;
        for (const int cat : team) total += cat ? CatClosenessManager::GetAtkVal(cat, index, -1) : 0;
        return total;
    };
    constexpr int energy = 4;
    Need<Text>("Content/Team/Energy/Text").SetText(std::to_string(sum(energy)));
    const auto values = Need("Content/Team/Values").Children();
    const auto& wanted = SettingOf(map, part).AutoAdvReq;
    for (int plan = 0; plan < static_cast<int>(values.size()); ++plan) {
        GameObject& value = *values[plan];
        // The child's position stands for a letter: 0 is A, 1 is B. A value is shown if some
        // requirement starts with its letter, so one that starts with B shows child 1.
        value.SetActive(std::ranges::any_of(wanted, [plan](const std::string& requirement) { return requirement.front() == 'A' + plan; }));
        value.Need<Text>("Text").SetText(std::to_string(sum(plan)));
    }
    std::string skills;
    for (const SkillInstance& skill : SkillsOf(team)) skills += (skills.empty() ? "" : "、") + SkillManager::GetSkillBase(skill._SkillBaseId)->_SkillName;
    Need<Text>("Content/Team/Skills").SetText(skills.empty() ? "" : "会的本领：" + skills);
    Need("Content/Team/SkillsBtn").SetActive(!skills.empty());
}

void ChooseMapMenu::ShowSkills() {
    Need("SkillList").SetActive(true);                 // its list wakes up
    GameObject& list = *Need<ScrollView>("SkillList/Board/List").content;
    // Old rows go before new ones come, or each opening would add to the list of the last.
    for (GameObject* old : list.Children()) old->DestroyNow();
    for (const SkillInstance& skill : SkillsOf(team)) {
        const SkillBase& base = *SkillManager::GetSkillBase(skill._SkillBaseId);
        GameObject& row = *Templates::Instantiate("Adventure/Skill", &list);
        row.Need<Image>("Face").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(skill._HostCatId)));
        row.Need<Text>("Name").SetText(base._SkillName);
        row.Need<Text>("When").SetText(base._SkillType == SkillType::Card ? "牌局里喂它：" + base._UselessDetail : base._UselessDetail);
        row.Need<Text>("What").SetText(base._Describe);
    }
    CommonAnimation::ShowPanel(Need("SkillList"), nullptr, "DoShowFade");
}

void ChooseMapMenu::GoChooseCat() {
    // Replaces the whole team: it is emptied first, so that a shorter choice leaves 0 in the
    // remaining seats. Map and part stay, so only the team is drawn again.
    const OwnedCall<std::vector<int>> chosen(Showing(), [this](const std::vector<int>& cats) {
        team = {};
        std::copy_n(cats.begin(), std::min(cats.size(), team.size()), team.begin());
        ShowTeam();
    });
    constexpr int seat = 0, fewest = 1;
    const auto& wanted = SettingOf(map, part).AutoAdvReq;
    // The picker gets the letter of the first requirement, or A when the part has none.
    const std::string first = wanted.empty() ? "A" : wanted.front().substr(0, 1);
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ChooseACat,
                                            {PickCatSrcType::MenuType_ChoosACat, seat, SettingOf(map, part).CatAmount, fewest, std::vector<int>(team.begin(), team.end()), first, chosen});
}

void ChooseMapMenu::Go() {
    if (std::ranges::all_of(team, [](int cat) { return cat == 0; })) return SceneManager::ShowCommonLineTip("至少带上一只猫咪吧~");
    Adv_Manager::GoScene(map, part, team);
}
