#include "source/pelora/cash/cash_config.h"

#include <boost/property_tree/ptree.hpp>

namespace pelora {
namespace {

using boost::property_tree::ptree;

void readHistory(const ptree& object, CashConfig& config) {
  const auto list = object.get_child_optional("withdrawHistory");
  if (!list) return;
  config.withdrawHistory.clear();
  for (const auto& [key, row] : *list) {
    config.withdrawHistory.push_back(
        {row.get<std::string>("date"), row.get<std::string>("amount"), row.get<std::string>("desc")});
  }
}

void readData(const ptree& data, CashConfig& config) {
  config.dataLoaded = true;
  readHistory(data, config);
  if (const auto list = data.get_child_optional("withdrawActivity")) {
    config.withdrawActivity.clear();
    for (const auto& [key, row] : *list) {
      config.withdrawActivity.push_back({row.get<bool>("isComplete"), row.get<float>("amount"),
                                         row.get<std::string>("desc"), row.get<int>("type")});
    }
  }
  config.descriptionUrl = data.get("descriptionUrl", config.descriptionUrl);
  if (data.count("loginDays")) config.loginDays = data.get<int>("loginDays");
}

}  // namespace

bool CashConfig::apply(const ptree& reply) {
  CashConfig next = *this;
  try {
    if (const auto packets = reply.get_child_optional("hbConfig")) {
      next.resCoins = reply.get<int>("resCoins");
      next.hbConfig = {packets->get<int>("isOpen") != 0, packets->get<float>("totalMoney"),
                       packets->get<std::string>("hbMoney"), true};
    }
    if (const auto data = reply.get_child_optional("data")) readData(*data, next);
    readHistory(reply, next);
  } catch (const boost::property_tree::ptree_error&) {
    return false;
  }
  *this = std::move(next);
  return true;
}

}  // namespace pelora
