#pragma once

#include "agents/location_table.h"

#include <array>

namespace quintfell {

// Each function adds the agents and notifications of one theme. Each theme has its own file in this folder.
void addHomeCats(LocationTable& table);
void addHomeCollections(LocationTable& table);
void addHomeConstructions(LocationTable& table);
void addHomeCounters(LocationTable& table);
void addHomeErrands(LocationTable& table);
void addHomeMap(LocationTable& table);
void addHomeModules(LocationTable& table);
void addHomeRaids(LocationTable& table);
void addHomeRefusals(LocationTable& table);
void addHomeTournament(LocationTable& table);
void addHomeTutorial(LocationTable& table);

// The empty comments keep the formatter from joining the lines.
inline constexpr std::array HOME_THEMES{
    addHomeCats,          //
    addHomeCollections,   //
    addHomeConstructions, //
    addHomeCounters,      //
    addHomeErrands,       //
    addHomeMap,           //
    addHomeModules,       //
    addHomeRaids,         //
    addHomeRefusals,      //
    addHomeTournament,    //
    addHomeTutorial,      //
};

} // namespace quintfell
