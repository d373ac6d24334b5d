/*
 * Keeps the ids of the fruit, house and trunk skins on show and turns them into file paths under
 * skins/. A change of fruit or trunk also swaps pictures in the texture cache, so that screens
 * which ask for a fixed file name get the new skin's picture. loadSelf() and loadHy() put a whole
 * record on through the same setters. They raise no event, so the caller has to announce the
 * change.
 */
#include "Classes/scene/skins/skins.h"

#include "engine/draw/texture.h"
#include "logic/logic.h"

namespace {

struct Icon {
  const char* shown;   // as the screens name it
  const char* inSkin;  // in the skin's folder
};

constexpr Icon kFruitCounter{"ui/home/zjm_cm.png", "show/zjm_cm.png"};
constexpr Icon kTreeFruitCounter{"ui/home/zjm_sg.png", "show/zjm_sg.png"};
constexpr Icon kStageFruit{"ui/tree/guoshi3.png", "show/sg.png"};
constexpr Icon kFruitIcons[] = {
    kFruitCounter,
    kTreeFruitCounter,
    {"ui/tlbc/TB_taozi.png", "show/sd.png"},
    {"ui/tlbc/TB_bcsg_1.png", "show/TB_bcsg_1.png"},
    {"ui/tlbc/TB_bcsg_2.png", "show/TB_bcsg_2.png"},
    {"ui/tlbc/TB_bcsg_3.png", "show/TB_bcsg_3.png"},
};

// A negative id falls back to onShow: pathOf(-1, 3, "a.png") gives skins/3/a.png, while an id of 2
// gives skins/2/a.png.
std::string pathOf(int id, int onShow, const char* file) {
  return "skins/" + std::to_string(id < 0 ? onShow : id) + "/" + file;
}

// A skin that lacks the picture leaves the icon as it is.
void repaint(const Icon& icon, int id) {
  engine::TextureCache& textures = engine::TextureCache::get();
  // The id is passed twice because the skin meant is the given one, whatever is on show. An icon
  // that does not load is not replaced.
  if (textures.load(icon.shown)) textures.replace(icon.shown, pathOf(id, id, icon.inSkin));
}

void putOn(Skins& skins, const SkinInfo& record) {
  skins.cgFruit(record.getActive(Skins::kFruit));
  skins.cgHouse(record.getActive(Skins::kHouse));
  skins.cgStage(record.getActive(Skins::kTrunk));
}

}  // namespace

std::string Skins::get_treeskin(int id) const { return std::to_string(id < 0 ? fruit_id : id); }
std::string Skins::get_fruit(int id) const { return pathOf(id, fruit_id, "a.png"); }
std::string Skins::get_fruit_bar(int id) const { return pathOf(id, fruit_id, kFruitCounter.inSkin); }
std::string Skins::get_treefruit_bar(int id) const { return pathOf(id, fruit_id, kTreeFruitCounter.inSkin); }
std::string Skins::get_fruit_anim(int id) const { return pathOf(id, fruit_id, "ccs/guozi%d.csb"); }
std::string Skins::get_fruit_light(int id) const { return pathOf(id, fruit_id, "guozi/guozi"); }
std::string Skins::get_fruit_lizi(int id) const { return pathOf(id, fruit_id, "gstx/sgz"); }
std::string Skins::get_house(int id) const { return pathOf(id, house_id, "shuwu/shuwuc"); }
std::string Skins::get_house_head_mask(int id) const { return pathOf(id, house_id, "shuwu/shuwu"); }
std::string Skins::get_stage(int id) const { return pathOf(id, stage_id, "shugan.plist"); }
std::string Skins::get_stage_png(int id) const { return pathOf(id, stage_id, "shugan.png"); }
std::string Skins::get_stage_guozi(int id) const { return pathOf(id, stage_id, kStageFruit.inSkin); }

void Skins::cgFruit(int id) {
  fruit_id = id;
  for (const Icon& icon : kFruitIcons) repaint(icon, id);
}

void Skins::cgStage(int id) {
  stage_id = id;
  repaint(kStageFruit, id);
}

void Skins::loadSelf() { putOn(*this, Logic::getInstance()->skinInfo); }
void Skins::loadHy() { putOn(*this, Logic::getInstance()->hySkinInfo); }
