/*
 * Loads a fragment shader from a file and hands that one shader object to each sprite among a
 * target's direct children.
 */
#include "framework/views/effect.h"

#include "engine/files/file_source.h"

Effect* Effect::create(const std::string& fragmentFile) {
  auto* effect = new Effect;
  // Comes before the loading, so that an effect whose file can't be read is released too.
  effect->autorelease();
  return effect->initGLProgramState(fragmentFile) ? effect : nullptr;
}

bool Effect::initGLProgramState(const std::string& fragmentFile) {
  std::optional<std::string> source = engine::files().read(fragmentFile);
  if (!source) return false;
  shader_ = engine::Shader::create(std::move(*source));
  return static_cast<bool>(shader_);
}

void Effect::setTarget(engine::Sprite* sprite) {
  if (!sprite || !shader_) return;
  // Children that are not sprites, such as plain nodes, are passed over.
  for (const engine::Held<engine::Node>& child : sprite->children())
    if (auto* picture = dynamic_cast<engine::Sprite*>(child.get())) picture->setShader(shader_.get());
}
