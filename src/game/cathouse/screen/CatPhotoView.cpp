/*
 * Fills the view of a trip photo with its background, optional decoration and title, and adds a
 * cat frozen in its pose unless the photo has a decoration picture, no cat or no animation name.
 */
#include "game/cathouse/screen/CatPhotoView.h"

#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/Figure.h"
#include "engine/Text.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"

void CatPhotoView::Show(const CatHouseLoader::CatPhoto& photo, const CatHousePlayerData::PhotoInfo& moment) const {
    const bool hasCat = photo.photoResId.empty() && photo.catId > 0 && !moment.ani.empty();
    Need<Image>("Photo").SetSprite(ResManager::GetSprite(ResType::CatPhotoBg, "TPBG_" + photo.bgResId));
    Need("Photo/Deco").SetActive(!photo.photoResId.empty());
    if (!photo.photoResId.empty()) Need<Image>("Photo/Deco").SetSprite(ResManager::GetSprite(ResType::CatPhotoItem, "TPI_" + photo.photoResId));
    Need<Text>("Title").SetText(photo.title);
    auto& cat = Need<SkeletonGraphic>("Photo/Cat");
    cat.SetActive(hasCat);
    if (!hasCat) return;
    cat.skeleton = ResManager::GetSpines(SpineResType::CatSpine, photo.catId);
    cat.startSkin = CatsInfoLoader::IsRedBean(photo.catId) && !moment.faceRight ? "Face_1_2" : "Face_1_1";
    // Skeleton and skin are chosen before this, and the clothes go on the rebuilt figure after it.
    cat.Rebuild();
    Data<PlayerCatsData>().CatDress(cat, photo.catId, moment.deco);
    // Taken from y, which is not mirrored, so repeated calls cannot flip the cat back: y 0.5
    // facing left gives -0.5 and 0.5.
    const float size = std::abs(cat.Object().LocalScale().y);
    cat.Object().SetLocalScale(Vec2{moment.faceRight ? size : -size, size});
    if (!Figures::Has(*cat.skeleton, moment.ani)) return;
    // No blending from an earlier pose and no running time: the animation stands still at aniTime.
    cat.mixTime = 0;
    cat.timeScale = 0;
    cat.Play(0, moment.ani, true).start = moment.aniTime;
}
