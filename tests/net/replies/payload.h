#pragma once

#include <gmock/gmock.h>
#include <rapidjson/document.h>

#include <string>

#include "net/model_base.h"

// Reads a reply from the JSON text of its payload.
inline bool readBody(ModelBase& reply, const std::string& body) {
  rapidjson::Document document;
  document.Parse((R"({"cmd":1,"error":0,"body":)" + body + '}').c_str());
  EXPECT_FALSE(document.HasParseError()) << body;
  return reply.parseProto(document);
}

inline std::string textOf(Serialization& record) {
  std::string text;
  EXPECT_TRUE(record.encode(text));
  return text;
}

// The least that makes a player, with more members or other values for the same ones in front.
inline std::string playerJson(const std::string& members) {
  return '{' + members +
         R"(,"id":"0","wxid":"","wxhead":"","toplv":1,"star":1,"treelv":1,"treelength":1,"treeage":1,)"
         R"("treespeed":1,"issign":1,"gold":1,"diamond":1,"fruit":1,"tools":"","starreward":1})";
}
