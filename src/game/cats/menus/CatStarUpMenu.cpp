/*
 * Plays the scene of a cat that has gained stars or a closer bond, then gives the news panel by
 * panel and closes. DoOnEntering sorts its arguments into clothes, other rewards and the stars
 * before and after, and queues the panels in tips_. PlayEntrance runs the timed show; for a star
 * it then calls DoTipAni for the first panel, and taps on the dark ground call it for the next. A
 * bond queues nothing, so its first DoTipAni closes the menu. Rewards other than the clothes are
 * shown after the exit.
 */
#include "game/cats/menus/CatStarUpMenu.h"

#include <utility>

#include "core/GameManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/Item.h"
#include "lib/Json.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr float frame = 1 / CommonAnimation::frameRate;
constexpr const char *catNode = "Content/Stage/Place/Cat", *light = "Content/Stage/StarUp_Light", *smog = "Content/Stage/StarUp_Smog",
                     *halo = "Content/Stage/StarUp_BGEffect", *dressing = "Content/Stage/StarUp_Sressing";

// Several stars at once may bring other things before.
RewardItem ClothesOf(const std::vector<RewardItem>& rewards) {
    // The first reward that is a CatDecoItem wins. Without one the result is an empty RewardItem,
    // which the menu recognises by its empty rewardItemID.
    for (const RewardItem& reward : rewards)
        if (reward.rewardType == RewardType::Item && dynamic_cast<const CatDecoItem*>(reward.GetRwdItem())) return reward;
    return {};
}
}  // namespace

void CatStarUpTip2_0::SetDes(const CatInfo_BaseInfo& cat, int before, int catStar, const std::string& skillID) {
    const CatSkillPack* skill = cat.GetSkill(skillID);
    if (!skill) return;
    CommonUtils::SetSprite(Need<Image>("SkillIcon"), ResType::CatSkillPack, "Button_LockSkill_" + skill->skillIconIndex);
    Need<Text>("SkillName").SetText(skill->skillName);
    // What UpTo finds for the earlier star decides the wording: with a result the text is the one
    // for the new star, without one it is the text for a skill the cat did not have.
    Need<Text>("SkillDes").SetText(skill->UpTo(before) ? skill->GetPreSkillDes(catStar) : skill->GetNoneSkillDes());
    Need<Text>("Change/Val").SetText(skill->GetSkillDataStr(catStar));
    // The first entry of the pack decides between picture and words, whatever star the cat has
    // now, so the pack must not be empty.
    const BaseCatSkillData& gives = *skill->First();
    const bool isPicture = gives.GetShowSkillDesTypeEnum() == ShowSkillDesTypeEnum::Img;
    Need("Change/Icon").SetActive(isPicture);
    Need("Change/TypeText").SetActive(!isPicture);
    if (isPicture) {
        Need<Image>("Change/Icon").SetSprite(gives.GetShowSkillDesTypeImg());
        Need<Text>("Change/Icon/IconDes").SetText(gives.GetShowSkillDesTypeImgDes());
    } else Need<Text>("Change/TypeText").SetText(gives.GetShowSkillDesTypeTextDes());
}

void CatStarUpMenu::InitData() {
    Need<Button>("BlackBG").OnClick(this, [this] { DoTipAni(); });
}

void CatStarUpMenu::DoOnEntering(const Args& args) {
    cat_ = Arg<int>(args, 0).value_or(0);
    const CatInfo_BaseInfo* cat = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(cat_);
    if (!cat) return DoExit();
    // The shape of the reply tells the two entries apart. An object means a star, and so does a
    // missing argument, which becomes an empty object; an argument that is there but is no object,
    // like the Json() of a bond, means catHouse.
    const Json reply = args.size() > 1 ? Arg<Json>(args, 1).value_or(Json()) : Json::object();
    const EnterType enterType = reply.isObject() ? EnterType::normal : EnterType::catHouse;
    std::vector<RewardItem> rewards = RewardItemConfig::GetRwdList(reply["rwdList"]);
    catDesItem = ClothesOf(rewards);
    if (!catDesItem.rewardItemID.empty()) std::erase(rewards, catDesItem);  // the cat wears them
    // The rewards are copied into the callback, because it runs when the menu has gone. The
    // caller's `after` is called directly if nothing is left to show, and otherwise goes to the
    // reward popup.
    AddEvent_AfterExit(this, [this, rewards, after = Arg<OwnedCall<>>(args, 2).value_or(nullptr)] {
        if (rewards.empty()) after();
        else PopUp<CommonShowRewardMenu>().DoShowAni(rewards, this, after);
    });
    // The player's data must hold the new star by now. If it says 3 and no fourth argument came,
    // the cat is taken to have had 2.
    star_ = Data<PlayerCatsData>().GetCatTempData(cat_).catStar;
    before_ = Arg<int>(args, 3).value_or(star_ - 1);
    skills_.clear();
    tips_.clear();
    showSkillIndex = 0;
    if (enterType == EnterType::normal) SetTexts(*cat);
    const bool common = cat->level == CommonLevel::D || cat->level == CommonLevel::C;
    CommonUtils::SetSprite(Need<Image>("Content/BG"), ResType::StarUpBG, common ? "StarUpBG_1" : "StarUpBG_3");
    CommonUtils::SetCatSpine(Need<SkeletonGraphic>(catNode), cat_, true);
    PlayEntrance(enterType);
}

void CatStarUpMenu::SetTexts(const CatInfo_BaseInfo& cat) {
    const bool clothes = !catDesItem.rewardItemID.empty();
    Need<Text>("Content/Tip_1/Content").SetText(clothes ? Table<CatsInfoLoader>().GetStarUpItemRwdDes(cat_, catDesItem) : Table<CatsInfoLoader>().GetCatStarUpTip_1(cat_, before_));
    for (int star = 1; star <= PlayerCatsData::MaxStar; ++star)
        Need<Image>("Content/Tip_1/Stars/Star_" + std::to_string(star)).color = star <= star_ ? Color() : Color::Hex(0x8f7a6a, 0.8f);
    tips_ = {"Tip_1"};
    // From 2 to 3 stars with clothes, Tip_1 is the whole story. From 1 to 3 the skills and Tip_3
    // follow even if there are clothes.
    if (clothes && star_ == before_ + 1) return;           // enough for one star
    // The two lists grow in step: for each changed skill one entry in skills_ and one "Tip_2" in
    // tips_. DoTipAni relies on this when it moves showSkillIndex on.
    for (const BaseCatSkillData* change : cat.GetCatSkillDataWithStar(before_, star_)) {
        skills_.push_back(change->skillID);
        tips_.emplace_back("Tip_2");
    }
    Need<Text>("Content/Tip_3/Content").SetText(Table<CatsInfoLoader>().GetCatStarUpTip_3(cat_));
    tips_.emplace_back("Tip_3");
}

// --- the entrance, in frames ---

void CatStarUpMenu::PlayEntrance(EnterType enterType) {
    for (const char* later : {"Content/Tip_1", "Content/Tip_2", "Content/Tip_3", "Content/Tap", "Content/BG", light, smog, halo, dressing}) Need(later).SetActive(false);
    auto &dark = Need<Image>("BlackBG"), &ground = Need<Image>("Content/BG");
    auto& cat = Need<SkeletonGraphic>(catNode);
    dark.color = Color{0.07f, 0.04f, 0.06f, 0};
    ground.color = Color{1, 1, 1, 0};
    // The cat starts black and at half size; the sequence below brings back its colour and size.
    cat.color = Color{0, 0, 0, 1};
    cat.Object().SetLocalScale(0.5f);
    cat.Play(0, "Idle_1", true);
    FMODSoundPlayer::JustPlayOneShot(FmodSoundPathConst::fmodEvent_SC_starEffect);
    const bool bond = enterType == EnterType::catHouse;
    // Times count from the start of the sequence, not from the step before. The cat grows in
    // frames 8 to 20 and gains its colour in 13 to 23; smog comes at 16, light at 20, the halo at
    // 33, the cheer at 37, and the ground fades in from 45 to 54.
    Sequence(Showing())
        .Insert(0, Tween::Alpha(dark, 0.87f, 10 * frame))
        .Insert(8 * frame, Tween::Scale(cat.Object(), 1, 12 * frame).With(Ease::OutBack))
        .Insert(13 * frame, Tween::Colour(cat, Color(), 10 * frame))
        .InsertCall(16 * frame, [this] { PlayEffect(smog); })
        .InsertCall(20 * frame, [this] { PlayEffect(light); })
        .InsertCall(33 * frame, [this, bond] {
            // With a skin other than "default", PlayEffect shows and rebuilds the figure but plays
            // nothing, so the halo's two animations are started here.
            PlayEffect(halo, bond ? "L2" : "L1");
            Need<SkeletonGraphic>(halo).Play(0, "Start", false);
            Need<SkeletonGraphic>(halo).Queue(0, "Idle", true);
        })
        .InsertCall(37 * frame, [&cat] {
            FMODSoundPlayer::JustPlayOneShot(FmodSoundPathConst::fmodEvent_sfx_cat_levelUp);
            cat.Play(0, "Success", false);
            cat.Queue(0, "Idle_1", true);
        })
        .InsertCall(45 * frame, [&ground] { ground.Object().SetActive(true); })
        .Insert(45 * frame, Tween::Alpha(ground, 1, 9 * frame));
    // Who has come for a bond may go after a second; a star has something to tell first.
    Sequence(Showing()).Wait(bond ? 1 : 54 * frame).OnComplete([this, bond, work = Work()] {
        if (!bond) DoTipAni();
    });
}
void CatStarUpMenu::PlayEffect(const std::string& node, const std::string& skin) {
    auto& effect = Need<SkeletonGraphic>(node);
    effect.Object().SetActive(true);
    // The skin is set before Rebuild, and the animation is started after it, on the rebuilt
    // figure.
    effect.startSkin = skin;
    effect.Rebuild();
    if (skin == "default") effect.Play(0, "Play", false);
}

// --- what it tells ---

void CatStarUpMenu::DoTipAni() {
    if (tips_.empty()) return DoExit();
    const std::string tip = tips_.front();
    tips_.erase(tips_.begin());
    // The last panel goes away first. Two skills in a row use the same Tip_2 node, which is then
    // filled again and pops up from nothing.
    for (const char* other : {"Content/Tip_1", "Content/Tip_2", "Content/Tip_3", "Content/Tap"}) Need(other).SetActive(false);
    if (tip == "Tip_2") Need<BaseCatStarUpTip2>("Content/Tip_2/Tip_2_0").SetDes(*Table<CatsInfoLoader>().GetBaseInfo(cat_), before_, star_, skills_[showSkillIndex++]);
    // The hint to tap comes when the panel has finished popping. Clothes wait for that too, and go
    // with Tip_1, which is queued once, so the cat dresses once.
    Pop("Content/" + tip).OnComplete([this, tip, work = Work()] {
        Need("Content/Tap").SetActive(true);
        if (tip == "Tip_1" && !catDesItem.rewardItemID.empty()) Dress();
    });
}

Sequence CatStarUpMenu::Pop(const std::string& tip) {
    GameObject& panel = Need(tip);
    panel.SetActive(true);
    panel.SetLocalScale(0);
    Sequence pop(Showing());
    // From scale 0 the panel shoots up tall and narrow, swings over to wide and low, and settles
    // at 1 after 3 + 2 + 2 + 2 = 9 frames.
    for (const auto& [to, frames] : {std::pair{Vec2{0.89f, 1.12f}, 3}, {{1.03f, 0.94f}, 2}, {{0.97f, 1.03f}, 2}, {{1, 1}, 2}})
        pop.Append(Tween::Scale(panel, to, static_cast<float>(frames) * frame));
    return pop;
}

// Behind a flash, at its brightest.
void CatStarUpMenu::Dress() {
    PlayEffect(dressing);
    const float length = Need<SkeletonGraphic>(dressing).Length("Play");
    // Call this only when catDesItem is set: ClothesOf has checked the type, and the result of the
    // cast is used below without another test.
    const auto* clothes = dynamic_cast<const CatDecoItem*>(catDesItem.GetRwdItem());
    // Half of the flash passes, the part is changed, and the other half passes. The empty callback
    // at the end is there to hold Work() until the flash is over.
    Sequence(Showing()).Wait(length / 2).AppendCall([this, clothes] {
        auto& cat = Need<SkeletonGraphic>(catNode);
        PlayerCatsData::ChangePart(cat, clothes->catId, clothes->catSkin, clothes->decoId);
        cat.Play(0, "Idle_1", true);
    }).Wait(length / 2).OnComplete([work = Work()] {});
}
