// The first part of every item id: "5_12" is item 12 of the kind Basic.
#pragma once

enum class ItemType : int {
    Tickets = 1, Money, Collection, FoodMat, Basic, Furniture, Material, FoodProduct, Egg, Head, CollectGameItem, SoundPack, Crop,
    Seafood, Mineral, FarmAnimal, Gift, AvatarFrame, Avatar, PlayerTitle, GiftPack, TapEffect, Coupon, GardenDeco, CatDeco, GardenBg
};
