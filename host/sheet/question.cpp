/*
 * Queues the questions that come from Java and shows the oldest on a sheet above the running
 * scene. The JNI functions post to the engine thread, where one OpenQuestions holds the queue and
 * the sheet. Its timer runs while questions are open and makes the sheet, anew whenever the scene
 * has changed. An answer goes back to Java and removes its question, so that the next one can
 * show.
 */
#include "host/sheet/question.h"

#include <algorithm>
#include <deque>
#include <limits>

#include "engine/base/post.h"
#include "engine/java/call.h"
#include "engine/java/environment.h"
#include "engine/stage/stage.h"
#include "host/sheet/question_sheet.h"

namespace host {
namespace {

constexpr const char* kQuestionsClass = "phone/Questions";

// The open questions, of which the oldest shows, above whatever scene runs. Engine thread only.
class OpenQuestions {
 public:
  static OpenQuestions& get() {
    static auto& instance = *new OpenQuestions;
    return instance;
  }

  void add(const Question& question) {
    questions_.push_back(question);
    engine::Stage::get().timers.set(this, kTimer, {}, [this](float) { showOldest(); });
  }

  void remove(int id) {
    // Only the oldest question can have a sheet, so removing a later one leaves the sheet alone.
    if (!questions_.empty() && questions_.front().id == id) takeSheetAway();
    std::erase_if(questions_, [id](const Question& question) { return question.id == id; });
    // showOldest reads the front of the queue, so the timer must not outlive the last question.
    if (questions_.empty()) engine::Stage::get().timers.cancel(this, kTimer);
  }

 private:
  static constexpr const char* kTimer = "sheet";

  // In every frame, since the game may change its scene under the sheet.
  void showOldest() {
    engine::Scene* scene = engine::Stage::get().scenes.onStage();
    if (!scene || (sheet_ && sheet_->parent() == scene)) return;
    takeSheetAway();
    // The id is copied, as remove erases the question that it came from.
    sheet_ = QuestionSheet::create(questions_.front(), [this, id = questions_.front().id](bool goesOn) {
      engine::java::call(kQuestionsClass, "answerOnSheet", {id, goesOn});
      remove(id);
    });
    scene->addChild(sheet_.get(), std::numeric_limits<int>::max());
  }

  void takeSheetAway() {
    if (sheet_) sheet_->removeFromParent();
    sheet_ = nullptr;
  }

  std::deque<Question> questions_;
  engine::Held<QuestionSheet> sheet_;
};

}  // namespace

void letPlayerAnswer() { engine::java::call(kQuestionsClass, "letPlayerAnswer", {true}); }

}  // namespace host

// Both come on any thread.
extern "C" JNIEXPORT void JNICALL Java_phone_Questions_showSheet(JNIEnv* env, jclass, jint id, jint kind,
                                                                 jstring subject, jint price) {
  // The jstring is valid only during this call, so its text is taken out before the post.
  const host::Question question{id, host::Question::Kind{kind}, engine::java::toText(env, subject), price};
  engine::post([question] { host::OpenQuestions::get().add(question); });
}

extern "C" JNIEXPORT void JNICALL Java_phone_Questions_hideSheet(JNIEnv*, jclass, jint id) {
  engine::post([id] { host::OpenQuestions::get().remove(id); });
}
