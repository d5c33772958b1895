#pragma once

#include <optional>
#include <QByteArray>
#include <QString>
#include <QStringList>
#include <string>
#include <utility>
#include <vector>

class MVR_TX_PLUGIN_MNEMONICS_INFO;

// A choice that an analyzer plug-in leaves to the user.
struct BREQ_PLUGIN_USER_OPTION {
    QString name;
    QString description;
    QString type; // "string", "number" or "file"
    QString value;
    QString message; // what the plug-in said about the value

    bool operator==(const BREQ_PLUGIN_USER_OPTION&) const = default;
};

// How a plug-in table's bus is made.
struct BREQ_PLUGIN_TABLE_INFO {
    bool setup = false; // a bus of the Setup tab, else one of the Data tab
    // Names are relative to the IP instance; nodes are in the bus's order.
    QString bus_name;
    QString bus_alias;
    QStringList node_names;
    QStringList node_aliases;
};

// One mnemonic table of an analyzer plug-in as the editor handles it.
class BREQ_PLUGIN_STRUCT {
public:
    QString plugin_name;
    QString table_name;
    std::vector<BREQ_PLUGIN_USER_OPTION> user_options;
    std::vector<std::pair<std::string, std::string>> internal_options;
    std::optional<BREQ_PLUGIN_TABLE_INFO> layout; // none when it was read from a node
    // The node's settings, which its node list owns; null until the table has a node.
    MVR_TX_PLUGIN_MNEMONICS_INFO* info = nullptr;

    // What a node's settings hold, without layout.
    static BREQ_PLUGIN_STRUCT read(MVR_TX_PLUGIN_MNEMONICS_INFO* info);
    void store_user_options() const; // in the node's settings, in the open action
};

using BREQ_PLUGIN_STRUCT_LIST = std::vector<BREQ_PLUGIN_STRUCT>;
