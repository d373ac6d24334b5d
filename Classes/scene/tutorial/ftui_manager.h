#pragma once

#include <map>
#include <string>

#include "Classes/scene/tutorial/ftue_manager.h"
#include "Classes/scene/tutorial/ftui_data.h"

class FTLayer;

// Knows how the tutorial's steps look, and puts the overlay of the running step on the running scene.
// Until its first use and parse(), steps run unseen. Engine thread only.
class FTUIManager : public FTUEUIDalegate {
 public:
  static FTUIManager* getInstance();

  // Reads the files anew. Positions and texts are those for the window and the edition of that moment.
  void parse();
  int parseFile(const std::string& file);  // adds the steps that are new; 0, or -1 when it can't be read

  FTLayer* createFromId(int id) const;  // null for a step without a look
  FTLayer* getCurrentFTLayer() const;   // on the running scene, or null

  bool showFTUEUI(const FTUEData* step) override;
  bool finishFTUEUI(const FTUEData* step) override;

 private:
  FTUIManager();

  std::map<int, FTUIData> steps_;
};
