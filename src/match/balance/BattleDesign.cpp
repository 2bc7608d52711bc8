#include "match/balance/BattleDesign.h"

#include "content/downloads/DownloadManager.h"
#include "core/logger/NLog.h"
#include "core/math/RandomUtil.h"
#include "engine/resources/NResources.h"
#include "platform/assets/ValueReader.h"
#include "platform/base/Culture.h"
#include "platform/base/Format.h"
#include "settings/deployment/Deployment.h"
#include "settings/game/SimulationSettings.h"
#include "squad/cards/SquadModel.h"
#include "ui/popups/Toaster.h"

#include <algorithm>

using Cells = BattleDesign::Cells;
using SheetRows = BattleDesign::SheetRows;

DESCRIBE(BattleDesign) {
    type.Base<DataAsset>()
        PRIVATE_FIELDS(BattleDesign, spreadSheetId, sheetNames);
}

namespace {

struct Table {
    Cells header;
    std::span<const Cells> rows;
};

// The one whose title stands in this row.
Table ReadTable(const SheetRows& sheet, std::size_t titleRow) {
    const std::size_t first = titleRow + 2;
    if (sheet.size() < first)
        throw FormatException("a table has no header");
    std::size_t end = first;
    while (end < sheet.size() && !sheet[end].empty() && !sheet[end][0].empty())
        ++end;
    const std::span rows(sheet.data() + first, end - first);
    Cells header = sheet[titleRow + 1];
    if (!rows.empty())
        header.resize(std::min(header.size(), std::size_t(std::ranges::find(rows[0], std::string()) - rows[0].begin())));
    for (const Cells& row : rows)
        if (row.size() < header.size())
            throw FormatException("the row \"" + row[0] + "\" is too short");
    return {std::move(header), rows};
}

const Table& Find(const std::map<std::string, Table>& tables, const std::string& title) {
    const auto found = tables.find(title);
    if (found == tables.end())
        throw FormatException("there is no table \"" + title + "\"");
    return found->second;
}

// Calls with the name and the cell of each column.
template <class Visitor>
void ForEachCell(const Table& table, const Cells& row, const Visitor& visit) {
    for (std::size_t column = 0; column < table.header.size(); ++column)
        visit(table.header[column], row[column]);
}

// As in data files; truth in the spreadsheets' way, too.
void Read(const Type& type, void* target, const std::string& cell) {
    const SyntaxValue::Kind kind = type.Kind() == TypeKind::Text ? SyntaxValue::Kind::Text : SyntaxValue::Kind::Word;
    ValueReader().Read(type, target, {.kind = kind, .text = type.Kind() == TypeKind::Bool ? Culture::Invariant().ToLower(cell) : cell});
}
template <class T>
T As(const std::string& cell) {
    T value{};
    Read(TypeOf<T>(), &value, cell);
    return value;
}

// Columns that the record doesn't have are passed over.
template <class T>
void Populate(T& record, const Table& table, const Cells& row) {
    ForEachCell(table, row, [&record](const std::string& name, const std::string& cell) {
        if (const FieldInfo* const field = TypeOf<T>().FindField(name))
            Read(field->type(), field->In(TypeOf<T>().Cast(&record, *field->declaringType)), cell);
    });
}
template <class T>
std::vector<T> ReadRecords(const Table& table) {
    std::vector<T> records(table.rows.size());
    for (std::size_t i = 0; i < records.size(); ++i)
        Populate(records[i], table, table.rows[i]);
    return records;
}

template <class T>
const T& ById(const std::vector<T>& records, const std::string& cell) {
    const auto found = std::ranges::find(records, As<int>(cell), &T::id);
    if (found == records.end())
        throw FormatException("no record has the id " + cell);
    return *found;
}

std::vector<ZoneType> AllZones() {
    std::vector<ZoneType> zones;
    for (int number = int(ZoneType::CentralLeft); number <= int(ZoneType::Goalkeeper); ++number)
        zones.push_back(ZoneType(number));
    return zones;
}

Cells Split(const std::string& text, char separator) {
    Cells parts(1);
    for (const char letter : text)
        if (letter == separator)
            parts.emplace_back();
        else
            parts.back() += letter;
    return parts;
}

SheetRows SplitIntoCells(const std::string& text) {
    SheetRows rows;
    for (std::string& line : Split(text, '\n')) {
        if (line.ends_with('\r'))
            line.pop_back();
        rows.push_back(Split(line, ','));
    }
    return rows;
}

} // namespace

std::string BattleDesign::linkTemplate() { return Deployment::Get().cdnAddress + "{0}/{1}.csv"; }

Ref<BattleDesign> BattleDesign::Instance() {
    static Ref<BattleDesign>& instance = *new Ref<BattleDesign>;
    if (!instance)
        instance = Kavrin::Util::EngineLib::NResources::Load<BattleDesign>("PRODUCTION Battle Design");
    return instance;
}

void BattleDesign::UpdateBattleDesign(Callback<void()> callback) {
    if (callback)
        waiting.push_back(std::move(callback));
    if (!downloadedData.empty())
        return; // one is under way
    Toaster::Toast("New Design is Downloading!");
    useSpreadSheetValues = true;
    Download();
}

void BattleDesign::Download() {
    if (sheetNames.empty())
        return Finish();
    const auto left = std::make_shared<std::size_t>(sheetNames.size());
    for (const Sheet& sheet : sheetNames)
        downloadedData[sheet.SheetName];
    for (const Sheet& sheet : std::vector(sheetNames))
        DownloadManager::Instance().AddRequest(
            Format(linkTemplate(), spreadSheetId, sheet.SheetId),
            Bind(this, [this, left, name = sheet.SheetName](DownloadManager::DownloadStatus status, const Ptr<WebRequest>& request) {
                if (status == DownloadManager::DownloadStatus::Success)
                    downloadedData[name] = SplitIntoCells(request->Text());
                if (--*left == 0)
                    Finish();
            }));
}

void BattleDesign::Finish() {
    try {
        TakeOver();
        Toaster::Toast("New Design Downloaded!");
    } catch (const std::exception& exception) {
        NLog::Logger().Error(std::string("The new design can't be used: ") + exception.what(), "BattleDesign", this);
        Toaster::Toast(std::string("The new design can't be used: ") + exception.what());
    }
    downloadedData.clear();
    for (const Callback<void()>& callback : std::exchange(waiting, {}))
        callback();
}

// Everything is read before anything changes.
void BattleDesign::TakeOver() {
    Design fresh;
    fresh.levels = ReadLevels();
    for (const ZoneType zone : AllZones())
        std::ranges::copy(ReadPlayers(zone), std::back_inserter(fresh.players));
    fresh.playerLevelsByIds = ReadRecords<PlayerIdByLevel>(ReadTable(Rows("SquadSettings"), 0));
    const std::vector<Ptr<PlayerMessage>> squad = fresh.GetPlayersForSquad();
    const Table settings = ReadTable(Rows("Settings"), 0);
    const Ref<SimulationSettings> trial = MakeObject<SimulationSettings>();
    const auto change = [&settings](SimulationSettings& target) {
        for (const Cells& row : settings.rows)
            Populate(target, settings, row);
    };
    change(*trial);
    Destroy(trial);

    change(*SimulationSettings::I());
    design = std::move(fresh);
    SquadModel::Instance().PopulateSquad(squad);
}

const SheetRows& BattleDesign::Rows(const std::string& sheet) const {
    const auto found = downloadedData.find(sheet);
    if (found == downloadedData.end() || !found->second)
        throw FormatException("the sheet \"" + sheet + "\" is missing");
    return *found->second;
}

std::vector<LevelInfo> BattleDesign::ReadLevels() const {
    const SheetRows& sheet = Rows("Levels");
    std::map<std::string, Table> tables;
    for (std::size_t row = 0; row < sheet.size(); ++row)
        for (const std::string& cell : sheet[row])
            for (const char* const title : {"Levels", "Wall", "PostTarget", "PostTargets", "MovingTarget", "Distance", "Zones",
                                            "GoalkeeperProgression"})
                if (cell == title && !tables.contains(cell))
                    tables.emplace(cell, ReadTable(sheet, row));

    const auto walls = ReadRecords<Wall>(Find(tables, "Wall"));
    const auto postTargets = ReadRecords<PostTarget>(Find(tables, "PostTarget"));
    const auto distances = ReadRecords<LevelInfo::Distance>(Find(tables, "Distance"));
    const auto progressions = ReadRecords<GoalkeeperProgression>(Find(tables, "GoalkeeperProgression"));
    std::vector<PostTargets> sets;
    for (const Table& table = Find(tables, "PostTargets"); const Cells& row : table.rows)
        ForEachCell(table, row, [&, &set = sets.emplace_back()](const std::string& name, const std::string& cell) {
            if (name == "id")
                set.id = As<int>(cell);
            else if (cell != "NONE")
                set.value.push_back(ById(postTargets, cell));
        });
    std::vector<Zones> zones;
    for (const Table& table = Find(tables, "Zones"); const Cells& row : table.rows)
        ForEachCell(table, row, [&set = zones.emplace_back()](const std::string& name, const std::string& cell) {
            if (name == "id")
                set.id = As<int>(cell);
            else if (cell == "TRUE")
                set.value.push_back(As<ZoneType>(name));
        });

    std::vector<LevelInfo> levels;
    for (const Table& table = Find(tables, "Levels"); const Cells& row : table.rows)
        ForEachCell(table, row, [&, &level = levels.emplace_back()](const std::string& name, const std::string& cell) {
            if (name == "id")
                level.id = As<int>(cell);
            else if (name == "wall")
                level.wall = ById(walls, cell);
            else if (name == "postTargets")
                level.postTargets = ById(sets, cell);
            else if (name == "distance")
                level.distance = ById(distances, cell);
            else if (name == "zones")
                level.zones = ById(zones, cell);
            else if (name == "goalkeeperProgression")
                level.goalkeeperProgression = ById(progressions, cell);
            else if (name == "hasPredefinedZones")
                level.hasPredefinedZones = As<bool>(cell);
        });
    return levels;
}

std::vector<Ptr<PlayerMessage>> BattleDesign::ReadPlayers(ZoneType zone) const {
    static const std::map<std::string, StatType> Stats = {
        {"shotPower", StatType::ShootPower}, {"curvePower", StatType::CurvePower}, {"shootFrequency", StatType::ShootFrequency},
        {"reflex", StatType::Reflex},        {"reach", StatType::Reach},           {"strength", StatType::Strength}};
    std::vector<Ptr<PlayerMessage>> players;
    const Table table = ReadTable(Rows(TypeOf<ZoneType>().FindEnumerationValue(std::int64_t(zone))->name), 0);
    for (const Cells& row : table.rows) {
        const Ptr<PlayerMessage> player = players.emplace_back(MakePtr<PlayerMessage>());
        PlayerInfo& info = player->playerInfo;
        UpgradeInfo& upgrade = *player->upgradeProgress->updateLevelInfo;
        info.zoneId = zone;
        ForEachCell(table, row, [&](const std::string& name, const std::string& cell) {
            if (name == "id")
                info.id = As<int>(cell);
            else if (name == "level")
                info.levelInfo.level = As<int>(cell);
            else if (name == "name")
                info.name = cell;
            else if (name == "requiredCards")
                upgrade.requiredCards = As<int>(cell);
            else if (name == "upgradePrice")
                upgrade.upgradePrice = As<std::int64_t>(cell);
            else if (name == "bonusPoints")
                info.levelInfo.bonusPoints = As<int>(cell);
            else if (name == "arenaLevelToUnlock")
                info.arenaLevelToUnlock = As<int>(cell);
            else if (name == "rarity")
                info.rarityId = As<PlayerInfo::Rarity>(cell);
            else if (const auto stat = Stats.find(name); stat != Stats.end())
                info.levelInfo.stats.push_back({stat->second, As<float>(cell)});
        });
    }
    for (const Ptr<PlayerMessage>& player : players) {
        const PlayerInfo& info = player->playerInfo;
        const auto next = std::ranges::find_if(players, [&info](const Ptr<PlayerMessage>& other) {
            return other->playerInfo.id == info.id && other->playerInfo.levelInfo.level == info.levelInfo.level + 1;
        });
        if (next == players.end())
            player->upgradeProgress->updateLevelInfo = UpgradeInfo::None();
        else
            player->upgradeProgress->updateLevelInfo->nextLevelInfo = (*next)->playerInfo.levelInfo;
    }
    return players;
}

const LevelInfo* BattleDesign::GetLevel(int levelId) const {
    const auto found = std::ranges::find(design.levels, levelId, &LevelInfo::id);
    return found == design.levels.end() ? nullptr : &*found;
}

std::vector<Ptr<PlayerMessage>> BattleDesign::GetPlayers(int level) const {
    std::vector<Ptr<PlayerMessage>> players;
    std::ranges::copy_if(design.players, std::back_inserter(players), [level](const Ptr<PlayerMessage>& player) {
        return player->playerInfo.levelInfo.level == level;
    });
    return players;
}

Ptr<PlayerMessage> BattleDesign::Design::GetPlayer(int id, int level) const {
    const auto found = std::ranges::find_if(players, [=](const Ptr<PlayerMessage>& player) {
        return player->playerInfo.id == id && player->playerInfo.levelInfo.level == level;
    });
    return found == players.end() ? nullptr : *found;
}

std::vector<Ptr<PlayerMessage>> BattleDesign::Design::GetPlayersForSquad() const {
    constexpr int FirstLockedArena = 6;
    std::vector<Ptr<PlayerMessage>> squad;
    for (const PlayerIdByLevel& wanted : playerLevelsByIds) {
        const Ptr<PlayerMessage> player = GetPlayer(wanted.PlayerId, wanted.Level);
        if (!player)
            throw FormatException("there is no player " + std::to_string(wanted.PlayerId) + " of level " + std::to_string(wanted.Level));
        player->stateId = player->playerInfo.arenaLevelToUnlock < FirstLockedArena ? PlayerState::Unlocked : PlayerState::Locked;
        player->upgradeProgress->collectedCards = Kavrin::Util::BaseLib::RandomUtil::GetRandomInt(0, 50);
        squad.push_back(player);
    }
    for (const ZoneType zone : AllZones()) {
        const auto isInZone = [zone](const Ptr<PlayerMessage>& player) { return player->playerInfo.zoneId == zone; };
        if (std::ranges::none_of(squad, isInZone))
            throw FormatException("a zone has no player in \"SquadSettings\"");
        const auto first = std::ranges::find_if(squad, [&isInZone](const Ptr<PlayerMessage>& player) {
            return isInZone(player) && player->stateId == PlayerState::Unlocked;
        });
        if (first != squad.end())
            (*first)->stateId = PlayerState::Selected;
    }
    return squad;
}
