/*
 * Releases shared art by name, in three steps: textures under one path prefix, then sprite sheets,
 * then skeletons. The two tables hold bare names, and freeLevelArt() adds the folder and the
 * ending.
 */
#include "Classes/scene/hub/level_art.h"

#include "Classes/ext/skeleton_animation_ex.h"
#include "engine/draw/texture.h"

namespace {

// "elem" becomes "TileMap/elem.plist".
constexpr const char* kSheets[] = {"elem", "surface", "conveyor", "mark", "surfacecollect", "top"};

// These names keep their subfolder: "animal/seal" becomes "spine/animal/seal.json". Art that a
// level newly loads stays in memory on the map until its name is listed.
constexpr const char* kSkeletons[] = {
    "fruitEle/cheng",
    "fruitEle/hong",
    "fruitEle/huang",
    "fruitEle/lan",
    "fruitEle/lv",
    "fruitEle/zi",
    "tx_jctx/jnx_hong",
    "tx_jctx/jnx_cheng",
    "tx_jctx/jnx_huang",
    "tx_jctx/jnx_lan",
    "tx_jctx/jnx_lv",
    "tx_jctx/jnx_zi",
    "iaohuan_Export/jiaohuan",
    "tx_jcxc/xiaochu1",
    "daoju_export/daoju",
    "daoju_export/daoju_xuanfeng",
    "daoju_export/zdxiao",
    "daoju_export/cpwb",
    "xxxexport/xxx",
    "tishiyu_export/zxm",
    "bsxh_Export/bsxh",
    "animal/bear_ani",
    "animal/rabbit_ani",
    "animal/leopard_ani",
    "animal/monkey_ani",
    "animal/dog_ani",
    "animal/orangutan_ani",
    "animal/Hippo_ani",
    "animal/squirrel_ani",
    "animal/penguin1_ani",
    "animal/penguin2_ani",
    "animal/Mkoala",
    "animal/hedgehog",
    "animal/seal",
    "animal/Bbear",
    "animal/hamster",
    "xsyd/xsyd",
    "xsyd2/xsyd",
};

}  // namespace

void freeLevelArt() {
  engine::TextureCache::get().removeUnused("ui/kit/");  // nearly all dialogs share these
  // The loop variable is a std::string because two string literals and a char pointer can't be
  // joined with +.
  for (const std::string name : kSheets) engine::FrameCache::get().removeSheet("TileMap/" + name + ".plist");
  for (const std::string name : kSkeletons)
    SkeletonAnimationEx::getInstance()->disposeAnimation("spine/" + name + ".json");
}
