#include "game/cathouse/screen/SecretPanel.h"

#include <algorithm>

#include "data/FMODSoundPlayer.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/cats/CatsInfoLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"

void SecretPanel::Open(const Args& args) {
    const CatHouseData* house = Houses().NowCatHouseData();
    const auto* cat = house ? Table().id2CatDic.Find(house->catId) : nullptr;
    if (!cat) return;
    const bool isFound = Arg<bool>(args, 1).value_or(false);
    const auto* info = GameManager::GetLoader<CatsInfoLoader>(LoaderType::CatsInfo)->GetBaseInfo(house->catId);
    Need<Text>("Ribbon/Text").SetText((info ? info->name : "") + "的小秘密");
    Need<Image>("CatHead").SetSprite(ResManager::GetCatFaceByCatId(std::to_string(house->catId)));
    CommonUtils::SetCatSpine(Need<SkeletonGraphic>("CatChara"), house->catId, true);

    // Known ones and those with a hint, then the hidden ones.
    const auto isHidden = [](int id) { return Table().id2SecretDic.at(id).hide && !Houses().IsUnlockedSecret(id); };
    std::vector<int> ids;
    for (const bool hidden : {false, true})
        std::ranges::copy_if(cat->secrets, std::back_inserter(ids), [&](int id) { return Table().id2SecretDic.contains(id) && isHidden(id) == hidden; });
    int known = 0;
    for (const int id : ids) {
        const CatHouseLoader::CatSecretInfo& secret = Table().id2SecretDic.at(id);
        const bool isKnown = Houses().IsUnlockedSecret(id);
        known += isKnown;
        GameObject& row = *Templates::Instantiate("CatHouse/SecretRow", Need<ScrollView>("List").content.Get());
        row.name = std::to_string(id);
        row.Need<Text>("Text").SetText(isHidden(id) ? "？？？" : secret.title);
        row.Need("Tick").SetActive(isKnown);
        row.Need<Button>().OnClick(this, [this, id] {
            FMODSoundPlayer::JustPlayOneShot("event:/Common/tapButton");
            Select(id);
        });
        if (secret.rwdImg.empty()) continue;
        GameObject& keepsake = *Templates::Instantiate("CatHouse/Keepsake", &Need("Keepsakes"));
        keepsake.Need<Image>("Image").SetSprite(ResManager::GetSprite(ResType::CatSecretRwdItem, "CDSM_S_" + secret.rwdImg));
        keepsake.Need<Image>("Image").color = isKnown ? Color{1, 1, 1, 1} : Color{0.36f, 0.23f, 0.16f, 0.3f};
        keepsake.Need<Button>().OnClick(this, [this, id] { Select(id); });
    }
    Need("Btn_Album/rd").SetActive(Houses().HasNewPhoto());
    Need<Button>("Btn_Album").OnClick(this, [this] { Menu().SetPanel({CatHouseMenu::Panel::album}); });
    const int all = std::max(1, static_cast<int>(ids.size()));
    Need<Text>("Progress/Text").SetText(std::to_string(known) + "/" + std::to_string(ids.size()));
    auto& fill = Need<Image>("Progress/Fill");
    const float now = static_cast<float>(known) / static_cast<float>(all), before = isFound ? static_cast<float>(known - 1) / static_cast<float>(all) : now;
    Sequence(this).Append(Tween::Value(this, before, now, 0.75f, [&fill](float part) { fill.fillAmount = part; }));
    Select(isFound ? Arg<int>(args, 2).value_or(0) : ids.empty() ? 0 : ids.front());
    if (isFound) FMODSoundPlayer::JustPlayOneShot(known == all ? "event:/DorAderorozo/sfx_cdsm_allCollect" : "event:/DorAderorozo/sfx_cdsm_collect");
}
bool SecretPanel::LeavesByBackdrop() {
    Menu().SetPanel({CatHouseMenu::Panel::note});
    return false;
}

void SecretPanel::Select(int id) {
    const auto found = Table().id2SecretDic.find(id);
    if (found == Table().id2SecretDic.end()) return;
    nowSelectSecretId = id;
    const CatHouseLoader::CatSecretInfo& secret = found->second;
    const bool isKnown = Houses().IsUnlockedSecret(id), isTold = !secret.hide || isKnown;
    const CatHouseData* house = Houses().GetHouseDataByCatId(secret.catId);
    Need<Text>("Title").SetText(isTold ? secret.title : "？？？");
    Need<Text>("Desc").SetText(isTold ? secret.desc : "？？？");
    Need<Text>("Hidden").SetText(isKnown ? secret.desc_Hide : house && house->kizunaLv < secret.lvHint ? "（羁绊等级 " + std::to_string(secret.lvHint) + " 级可解锁）" : "（请在日记本中“回复”内容，解锁更多不为人知的小秘密哦~）");
    auto& cat = Need<SkeletonGraphic>("CatChara");
    cat.Play(0, Figures::Has(*cat.skeleton, secret.titleAni) ? secret.titleAni : "Idle_1", true);
    for (GameObject* row : Need<ScrollView>("List").content->Children()) row->Need("Chosen").SetActive(row->name == std::to_string(id));
}
