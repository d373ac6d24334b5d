/*
 * Parses the input alone and with deep nesting appended, and aborts if a tree of 250 levels or
 * more comes out. A parse error is a proper answer.
 */
#include <boost/property_tree/ptree.hpp>
#include <cstdint>
#include <cstdlib>

#include "source/pelora/core/xml_text.h"

namespace {

// A tree without children has depth 0, and one element makes it 1.
int depthOf(const boost::property_tree::ptree& tree) {
  int deepest = 0;
  for (const auto& [name, child] : tree) deepest = std::max(deepest, 1 + depthOf(child));
  return deepest;
}

}  // namespace

// Also looks for a beginning that hides what follows it from the guard against deep nesting.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  constexpr int kTooDeep = 250;
  const std::string text(reinterpret_cast<const char*>(data), size);
  std::string nested = text;
  for (const char* tag : {"<a>", "</a>"}) {
    for (int level = 0; level < kTooDeep; ++level) nested += tag;
  }
  // The last form closes a root that the input left open: "<r>" becomes well-formed, 251 levels
  // deep, and must be refused.
  for (const std::string& xml : {text, nested, nested + "</r>"}) {
    try {
      if (depthOf(pelora::xmlToPtree(xml)) >= kTooDeep) std::abort();
    } catch (const boost::property_tree::ptree_error&) {
    }
  }
  return 0;
}
