#pragma once

#include <boost/property_tree/ptree_fwd.hpp>
#include <string>

namespace pelora {

// Reads XML that may be damaged or hostile into a property tree, white space as it stands.
// Throws boost::property_tree::xml_parser_error, also for document types and for elements that
// stand inside each other without end.
boost::property_tree::ptree xmlToPtree(const std::string& xml);

// All in one line after the XML declaration.
std::string ptreeToXml(const boost::property_tree::ptree& tree);

}  // namespace pelora
