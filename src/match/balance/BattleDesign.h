#pragma once

#include "platform/assets/DataAsset.h"
#include "platform/base/Callback.h"
#include "records/match/LevelInfo.h"

#include <map>
#include <span>

// For those who balance the game: takes levels, footballers and settings over from their spreadsheets while it runs. The
// sheets are texts of cells with commas between. In them a table begins with its title; then come the names of its columns
// and its rows, up to one whose first cell is empty.
//
//     BattleDesign::Instance()->UpdateBattleDesign(nullptr);
//
// The game itself never asks for them: a match is played on what the server says.
class BattleDesign final : public DataAsset {
public:
    struct Sheet {
        std::string SheetName;
        std::string SheetId;

        REFLECT(Sheet, SheetName, SheetId);
    };
    struct PlayerIdByLevel {
        int PlayerId = 0;
        int Level = 0;

        REFLECT(PlayerIdByLevel, PlayerId, Level);
    };
    using Cells = std::vector<std::string>;
    using SheetRows = std::vector<Cells>;

    // The asset "PRODUCTION Battle Design".
    static Ref<BattleDesign> Instance();
    static bool UseSpreadSheetValues() { return false; }

    // Downloads all sheets, then takes them over. When one is missing or can't be read, a message says which, and everything
    // stays as it was. The callback runs at the end in any case.
    void UpdateBattleDesign(Callback<void()> callback);

    const std::vector<LevelInfo>& Levels() const { return design.levels; }
    // Nullptr when there is none.
    const LevelInfo* GetLevel(int levelId) const;
    std::vector<Ptr<PlayerMessage>> GetPlayers(int level) const;
    Ptr<PlayerMessage> GetPlayer(int id, int level) const { return design.GetPlayer(id, level); }
    // What the sheets make of the player's team.
    std::vector<Ptr<PlayerMessage>> GetPlayersForSquad() const { return design.GetPlayersForSquad(); }

private:
    // Where a sheet is: "{0}" stands for the spreadsheet, "{1}" for the sheet.
    static std::string linkTemplate();

    struct Design {
        std::vector<LevelInfo> levels;
        std::vector<PlayerIdByLevel> playerLevelsByIds;
        std::vector<Ptr<PlayerMessage>> players;

        Ptr<PlayerMessage> GetPlayer(int id, int level) const;
        std::vector<Ptr<PlayerMessage>> GetPlayersForSquad() const;
    };

    void Download();
    void Finish();
    void TakeOver();
    const SheetRows& Rows(const std::string& sheet) const;
    std::vector<LevelInfo> ReadLevels() const;
    std::vector<Ptr<PlayerMessage>> ReadPlayers(ZoneType zone) const;

    std::string spreadSheetId;
    std::vector<Sheet> sheetNames;
    bool useSpreadSheetValues = false;
    std::map<std::string, std::optional<SheetRows>> downloadedData; // none: it didn't come
    Design design;
    std::vector<Callback<void()>> waiting;

    REFLECTED(BattleDesign);
};
