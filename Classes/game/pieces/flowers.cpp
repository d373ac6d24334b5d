/*
 * Counts the hits on a flower and shows the count as a red number. Map properties replace the
 * defaults where they are present, and each hit then updates the count and the label.
 */
#include "Classes/game/pieces/flowers.h"

#include "Classes/game/game_manage.h"
#include "engine/draw/label.h"

void Flowers::loadCustomProperty(const engine::ValueMap& properties) {
  const auto load = [&properties](const char* key, int& value) {
    if (const auto found = properties.find(key); found != properties.end()) value = found->second.asInt();
  };
  load("status", status);
  load("max", max);
  load("num", num);
}

engine::Node* Flowers::createPaintNode() {
  engine::Label* label = engine::Label::create(std::to_string(status), "", 20);
  label->setAlignment(engine::Align::center, engine::Align::start);
  label->setTextColor({255, 0, 0});
  label->setPosition(getSprite()->position());
  return label;
}

void Flowers::onCrash(CrashKind, const std::string&) {
  status = status < max ? status + 1 : max;
  if (status == max) {
    // The delegate hears of it while status is still max. With max 4, a hit at 3 makes it 4, sends
    // the message and shows 1 again, with or without a delegate.
    if (CrashDelegate* delegate = board->getCrashDelegate())
      delegate->onMessage(BoardMessage::flowerFull, 0, 0, this);
    status = 1;
  }
  freshStatus(status);
}

void Flowers::freshStatus(int shown) {
  if (auto* label = dynamic_cast<engine::Label*>(paintNode())) label->setText(std::to_string(shown));
}
