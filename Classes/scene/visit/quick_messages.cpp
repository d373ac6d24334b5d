/*
 * Reads the ready-made texts from the layout that displays them and builds the codes that stand
 * for them on the way to the server.
 */
#include "Classes/scene/visit/quick_messages.h"

#include "Classes/scene/common/ui.h"

std::map<std::string, std::string> readQuickMessages(QuickFamily family) {
  const Ui sheet =
      Ui::load(family == QuickFamily::ownBoard ? "ui/liuyanban_cell_4_2" : "ui/liuyanban_cell_4_1");
  std::map<std::string, std::string> texts;
  for (int number = 1; number <= kQuickMessages; ++number) {
    const std::string name = std::to_string(number);
    texts[name] = sheet.text(name + "/txt")->text();
  }
  return texts;
}

// Number 3 of the own board becomes "#modelzj#3".
std::string quickMessageCode(QuickFamily family, int number) {
  return (family == QuickFamily::ownBoard ? "#modelzj#" : "#modelhy#") + std::to_string(number);
}
