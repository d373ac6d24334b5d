/*
 * Makes blocking GET and POST calls with one shared set of options and reduces the answer to its
 * body.
 */
#include "framework/http_worker.h"

#include <utility>

#include "source/pelora/core/http.h"

namespace {

const pelora::http::options kOptions{.timeout = 60, .connectTimeout = 60, .followPost = true};

std::string bodyOf(pelora::http::response answer) {
  // An answer not marked whole gives "", so callers cannot tell it from an empty body.
  return answer.isWhole ? std::move(answer.body) : std::string();
}

}  // namespace

std::string HttpWorker::http_get(const std::string& url) { return bodyOf(pelora::http::get(url, kOptions)); }
std::string HttpWorker::http_post(const std::string& url, std::string_view body) {
  return bodyOf(pelora::http::post(url, std::string(body), kOptions));
}
