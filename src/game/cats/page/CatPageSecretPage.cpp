/*
 * Fills a cat's secret file from one packed string and the data kept for the player. InitPanel
 * splits the string, writes the figures, brings the diary up to date before listing it, and draws
 * the ring of relationships. While the file belongs to this cat, an unlock event draws the ring
 * again. Diary and ring are emptied and built anew each time, so nothing stays from the cat
 * before.
 */
#include "game/cats/page/CatPageSecretPage.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/DiaryPlayerData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/cats/RelationshipManager.h"
#include "game/items/ItemPictures.h"
#include "net/KbeConfigConst.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *left = "LeftContent/", *right = "RightContent/";
constexpr int unlockRelationship = 422;
constexpr float pi = std::numbers::pi_v<float>;
const Color unknownColor = Color::Hex(0x98541d);

SpritePtr FaceOf(int catId) { return ItemPictures::GetCatFaceByCatId(std::to_string(catId)); }
// Wider than round, for the words below the faces.
Vec2 PlaceOnRing(float angle) { return {-118 * std::clamp(1.25f * std::sin(angle), -1.0f, 1.0f), 150 * std::cos(angle)}; }
void Clear(const GameObject& list) {
    // They must go at once: the callers add new entries to the same parent right afterwards, and
    // old ones would stand among them.
    for (GameObject* old : list.Children()) old->DestroyNow();
}
}  // namespace

std::string CatPageSecretPage::readDate(std::int64_t date) {
    const GameDate day = DateUtils::UnixToDataTime(date);
    // Day first and without leading zeros: 1614556800, taken as UTC, gives "1.3.2021".
    return std::to_string(day.day) + "." + std::to_string(day.month) + "." + std::to_string(day.year);
}

void CatPageSecretPage::InitPanel(const CatInfo_BaseInfo& cat, const std::string& catInfo) {
    // The string needs at least three parts, the first of them a number; otherwise at or stoll
    // throws.
    const std::vector<std::string> fields = MyStringUtil::Split(catInfo, '#');
    const std::int64_t movedIn = std::stoll(fields.at(0));
    SetActive(true);
    Need<Text>(std::string(left) + "Bar/Title").SetText("“" + cat.name + "”秘密档案");
    Need<Text>(std::string(left) + "info1/Data").SetText(readDate(movedIn));
    Need<Text>(std::string(left) + "info2/Data").SetText(fields.at(1) + "次");
    Need<Text>(std::string(left) + "info3/Data").SetText(fields.at(2) + "次");
    for (const char* head : {"LeftContent/HeadGround/Head", "RightContent/Me/Head"}) Need<Image>(head).SetSprite(FaceOf(cat.catID));
    Data<DiaryPlayerData>().UpdateDiaryDataOfCat(cat.catID, movedIn);
    LoadDiary(cat.catID);
    LoadRelationship(cat);
    // Renewing drops the listener of the former opening, which would go on drawing its own cat's
    // ring. The new one keeps a reference to the record, so that has to outlive this life.
    shown_.Renew();
    QEventSystem::GetInstance().Register(KbeConst::Client_Start + unlockRelationship, shown_, [this, &cat](int, const Json&) { LoadRelationship(cat); });
}

void CatPageSecretPage::LoadDiary(int catId) {
    auto& list = Need<ScrollView>(std::string(left) + "Diary");
    Clear(*list.content);
    const auto diary = Data<DiaryPlayerData>().GetDiaryContentListOfCat(catId);
    for (const auto& [daysAgo, text] : diary) {
        GameObject& line = *Templates::Instantiate("CatPage/DailyBar", list.content.Get());
        // Entry 0 is dated yesterday and entry 2 three days back, hence the one added.
        const GameDate day = DateUtils::UnixToDataTime(DateUtils::GetNowTimeUnix() - (daysAgo + 1) * DateUtils::Day);
        line.Need<Text>("Date").SetText(std::to_string(day.month) + "月" + std::to_string(day.day) + "日");
        Text& words = line.Need<Text>("Content");
        words.SetText(text);
        // The bar grows by what the wrapped text lacks: 70 needed in a box of 40 adds 30. Shorter
        // text keeps the template's height.
        const float more = words.PreferredHeight(words.Object().Size().x) - words.Object().Size().y;
        line.SetSizeDelta({line.SizeDelta().x, line.SizeDelta().y + std::max(0.0f, more)});
    }
    list.SetProgress(0);
    Need(std::string(left) + "Hint").SetActive(diary.empty());
}

// A ring around the cat: one spoke for each, with the other at its end.
void CatPageSecretPage::LoadRelationship(const CatInfo_BaseInfo& cat) {
    GameObject& web = Need(std::string(right) + "Web");
    Clear(web);
    const auto relations = RelationshipManager::RelationsOf(cat.catID);
    // The maximum avoids dividing by zero for a cat without relations. Four spokes are turned by
    // 45 degrees, so they point to the corners instead of up, down and sideways.
    const float step = 2 * pi / std::max(1.0f, static_cast<float>(relations.size())), offset = relations.size() == 4 ? pi / 4 : 0;
    for (std::size_t i = 0; i < relations.size(); ++i) {
        const CatInfo_Relationship& record = relations[i];
        const bool isLocked = Data<PlayerCatsData>().IsLocked(record);
        // A pair may name this cat on either side, so the other one has to be picked out.
        const int otherCat = record.cat1 == cat.catID ? record.cat2 : record.cat1;
        const Color color = isLocked ? unknownColor : record.GetColor();
        GameObject& spoke = *Templates::Instantiate("CatPage/WebLine", &web);
        // Angle 0 lies at (0, 150), straight up. A quarter turn gives 1.25, clamped to 1, and so
        // (-118, 0) on the left.
        const Vec2 end = PlaceOnRing(offset + step * static_cast<float>(i));
        // An unturned spoke points up, so (-118, 0) needs 90 degrees. Its length is the distance
        // to that point.
        spoke.SetRotation(std::atan2(-end.x, end.y) * 180 / pi);
        spoke.SetSizeDelta({spoke.SizeDelta().x, std::hypot(end.x, end.y)});
        spoke.Need<Image>("Line").color = color;
        GameObject& other = spoke.Need("Cat");
        // Turning back by the same angle keeps the face and words upright.
        other.SetRotation(-spoke.Rotation());
        auto& head = other.Need<Image>("Ground/Head");
        head.SetSprite(FaceOf(otherCat));
        // One flat colour hides who the other is. Known cats need no reset, since every spoke is
        // newly made.
        if (isLocked) head.material = Material("Custom/Zuvo/FillColor").Set("_InlineColor", unknownColor);
        CommonUtils::SetSprite(other.Need<Image>("Bar"), ResType::CatInfoPack, "CR_RelateTipBG_" + std::to_string(isLocked ? 10 : record.GetBarRes()));
        Text& words = other.Need<Text>("Bar/Text");
        words.color = color;
        words.SetText(isLocked ? "未解锁" : record.GetDescribe(otherCat));
    }
    Need(std::string(right) + "Alone").SetActive(relations.empty());
}
