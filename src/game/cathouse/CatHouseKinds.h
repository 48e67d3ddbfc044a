// The kinds of things in a cat's own house, by the numbers that tables and records use.
#pragma once

enum class CHactionType { 水碗 = 0, 饭碗 = 1, 猫砂 = 2, 水碗_人形 = 3, 饭碗_人形 = 4 };
enum class CHtaste { 混合口味 = 0, 鱼肉味, 鸭肉味, 羊肉味, 牛肉味, 猫草味, 海鲜味, 蛋黄味, 水果味 };
enum class SleepStates { 清醒 = 0, 想睡觉 = 1, 睡觉 = 2 };  // the second: time to turn the light off

enum class CHbuff {
    陶醉 = 0, 元气满满 = 1, 满怀期待 = 2, 干净卫生 = 3, 心动 = 4, 心满意足 = 5, 治疗中 = 6, 已关灯 = 9,
    生病 = 1000, 恶心 = 1001, 饥饿 = 1002, 口渴 = 1003, 孤独 = 1004, 寂寞 = 1005, 离家出走 = 1006, 遍地猫毛 = 1007,  // bad ones from here
    陶醉间隔 = 1008, 心满意足间隔 = 1009, 干净卫生间隔 = 1010, 想如厕 = 1011, 想看电视 = 1012,
    无聊 = 2000, 太幸福啦 = 2001, 可喂药 = 2002, 断粮 = 2003, 断水 = 2004, 厕所已满 = 2006, 睡眠时间 = 2008  // marks, never saved
};

enum class CHstoryType {
    普通 = 0, 首次进入猫宿舍 = 1, 打招呼早上 = 2, 打招呼中午 = 3, 打招呼下午 = 4, 打招呼晚上 = 5, 打招呼凌晨 = 6, 打招呼超24小时 = 7,
    打招呼超48小时 = 8, 设置默认昵称 = 9, 设置特殊昵称 = 10, 礼物 = 11, 礼物后续 = 12, 任务 = 13, 任务后续 = 14, 解锁喜欢的水 = 15,
    解锁喜欢的粮 = 16, 穿衣 = 17, 决定 = 18, 决定后续 = 19
};
enum class CHstoryTriggerType { 无 = 0, 每次进入宿舍 = 1, 在宿舍停留5分钟 = 2 };

enum class CHbubbleType {
    逗猫棒 = 0, 梳毛棒, 叫喊猫的名字, 投喂小零食, 帮猫关灯, 给猫开灯, 剪指甲, 铲屎, 帮猫做决定, 给猫打扮, 摸猫, 给猫装水, 给猫装猫粮,
    遇到了糟糕的事情, 陪伴猫咪玩玩具, 静静观察, 提前关灯
};

enum class TripPlace { none = 0, beach = 1, forest = 2, coffee = 3 };
enum class TripEquipType { eat = 0, drink = 1, toy = 2, equip = 3 };
