#include "analytics/payloads/LocationUtils.h"

// By the server's location number: states and territories of the USA, ISO 3166-1 countries, nations of the UK.
// clang-format off
static constexpr std::string_view IsoNames[] = {
    "UNK", "USAL", "USAK", "USAZ", "USAR", "USCA", "USCO", "USCT", "USDE", "USFL",  // 0
    "USGA", "USHI", "USID", "USIL", "USIN", "USIA", "USKS", "USKY", "USLA", "USME",  // 10
    "USMD", "USMA", "USMI", "USMN", "USMS", "USMO", "USMT", "USNE", "USNV", "USNH",  // 20
    "USNJ", "USNM", "USNY", "USNC", "USND", "USOH", "USOK", "USOR", "USPA", "USRI",  // 30
    "USSC", "USSD", "USTN", "USTX", "USUT", "USVT", "USVA", "USWA", "USWV", "USWI",  // 40
    "USWY", "USDC", "USAS", "USGU", "USMP", "USPR", "USUM", "USVI", "AF", "AX",  // 50
    "AL", "DZ", "AS", "AD", "AO", "AI", "AQ", "AG", "AR", "AM",  // 60
    "AW", "AU", "AT", "AZ", "BS", "BH", "BD", "BB", "BY", "BE",  // 70
    "BZ", "BJ", "BM", "BT", "BO", "BQ", "BA", "BW", "BV", "BR",  // 80
    "IO", "BN", "BG", "BF", "BI", "CV", "KH", "CM", "CA", "KY",  // 90
    "CF", "TD", "CL", "CN", "CX", "CC", "CO", "KM", "CG", "CD",  // 100
    "CK", "CR", "CI", "HR", "CU", "CW", "CY", "CZ", "DK", "DJ",  // 110
    "DM", "DO", "EC", "EG", "SV", "GQ", "ER", "EE", "ET", "FK",  // 120
    "FO", "FJ", "FI", "FR", "GF", "PF", "TF", "GA", "GM", "GE",  // 130
    "DE", "GH", "GI", "GR", "GL", "GD", "GP", "GU", "GT", "GG",  // 140
    "GN", "GW", "GY", "HT", "HM", "VA", "HN", "HK", "HU", "IS",  // 150
    "IN", "ID", "IR", "IQ", "IE", "IM", "IL", "IT", "JM", "JP",  // 160
    "JE", "JO", "KZ", "KE", "KI", "KP", "KR", "KW", "KG", "LA",  // 170
    "LV", "LB", "LS", "LR", "LY", "LI", "LT", "LU", "MO", "MK",  // 180
    "MG", "MW", "MY", "MV", "ML", "MT", "MH", "MQ", "MR", "MU",  // 190
    "YT", "MX", "FM", "MD", "MC", "MN", "ME", "MS", "MA", "MZ",  // 200
    "MM", "NA", "NR", "NP", "NL", "NC", "NZ", "NI", "NE", "NG",  // 210
    "NU", "NF", "MP", "NO", "OM", "PK", "PW", "PS", "PA", "PG",  // 220
    "PY", "PE", "PH", "PN", "PL", "PT", "PR", "QA", "RE", "RO",  // 230
    "RU", "RW", "BL", "SH", "KN", "LC", "MF", "PM", "VC", "WS",  // 240
    "SM", "ST", "SA", "SN", "RS", "SC", "SL", "SG", "SX", "SK",  // 250
    "SI", "SB", "SO", "ZA", "GS", "SS", "ES", "LK", "SD", "SR",  // 260
    "SJ", "SZ", "SE", "CH", "SY", "TW", "TJ", "TZ", "TH", "TL",  // 270
    "TG", "TK", "TO", "TT", "TN", "TR", "TM", "TC", "TV", "UG",  // 280
    "UA", "AE", "GB", "US", "UM", "UY", "UZ", "VU", "VE", "VN",  // 290
    "VG", "VI", "WF", "EH", "YE", "ZM", "ZW", "GBENG", "GBNIR", "GBSCT",  // 300
    "GBWLS",  // 310
};
// clang-format on

std::string_view LocationUtils::GetIsoName(int id) { return IsoNames[id >= 0 && id < std::ssize(IsoNames) ? id : 0]; }
