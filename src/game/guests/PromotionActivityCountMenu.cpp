/*
 * Shows the takings of a rush on one board: the sums, the best goods and waiters, and up to three
 * comments of guests. DoOnEntering takes them from its first argument, or shows empty takings
 * without it, and keeps the call from the second until DoOnExiting makes it. ShowBest serves both
 * rankings and differs only in how a key becomes a picture.
 */
#include "game/guests/PromotionActivityCountMenu.h"

#include "core/RandomDraws.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/guests/CustomLoader.h"
#include "game/items/ItemPictures.h"

namespace {
constexpr int rows = 3;

template <class Key>
void ShowBest(GameObject& bar, OrderedMap<Key, int> values, SpritePtr (*picture)(const Key& key)) {
    // Sorts the copy that was passed by value, highest first, so the caller's takings keep their
    // order. The sample goods 180, 320 and 95 appear as 320, 180, 95.
    CommonUtils::MySortDic(values, [](const auto& a, const auto& b) { return a.second > b.second; });
    bar.Need("Empty").SetActive(values.Empty());
    auto entry = values.begin();
    for (int row = 0; row < rows; ++row) {
        GameObject& view = bar.Need(std::to_string(row));
        view.SetActive(entry != values.end());
        if (entry == values.end()) continue;
        view.Need<Image>("Icon").SetSprite(picture(entry->first));
        view.Need<Text>("Value").SetText(std::to_string(entry->second));
        ++entry;
    }
}
}  // namespace

int PromotionTakings::ProductValue() const { return CommonUtils::GetSum_DicV(ProductDic); }
int PromotionTakings::TipValue() const { return CommonUtils::GetSum_DicV(TipDic); }

void PromotionActivityCountMenu::DoOnEntering(const Args& args) {
    const PromotionTakings takings = Arg<PromotionTakings>(args, 0).value_or(PromotionTakings());
    closed_ = Arg<OwnedCall<>>(args, 1).value_or(OwnedCall<>());
    Need<Text>("Board/Count/Value").SetText(std::to_string(takings.TotleValue()));
    Need<Text>("Board/Count/ProductValue").SetText("商品 " + std::to_string(takings.ProductValue()));
    Need<Text>("Board/Count/TipValue").SetText("小费 " + std::to_string(takings.TipValue()));
    // The key type is spelled out because it can't be deduced from a lambda, which becomes a
    // function pointer only by conversion.
    ShowBest<std::string>(Need("Board/ProductItemBar"), takings.ProductDic, [](const std::string& item) { return ItemPictures::GetAdvBonusSpriteById(item); });
    ShowBest<int>(Need("Board/TipTiItemBar"), takings.TipDic, [](const int& cat) { return ItemPictures::GetCatFaceByCatId(std::to_string(cat)); });
    for (std::size_t row = 0; row < rows; ++row) {
        GameObject& view = Need("Board/CommentList/" + std::to_string(row));
        // Comments keep their given order. An unknown guest hides its own row; later comments
        // don't move up.
        const CustomData* guest = row < takings.CommentDic.size() ? CustomLoader::Find(takings.CommentDic[row].first) : nullptr;
        view.SetActive(guest != nullptr);
        if (!guest) continue;
        view.Need<Image>("Guest").SetSprite(ResManager::GetSprite(ResType::Customer, "C" + std::to_string(guest->resID) + "_Idle_1"));
        view.Need<Text>("Comment/Text").SetText(takings.CommentDic[row].second);
    }
}
// Emptied before the call, so a second exit doesn't repeat it.
void PromotionActivityCountMenu::DoOnExiting() { std::exchange(closed_, {})(); }
