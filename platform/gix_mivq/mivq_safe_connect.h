#pragma once

#include <QObject>

// Connects by signature; a connection that fails is an internal error that names both. Callers that expect a
// missing slot ask the meta-object first.
bool mivq_safe_connect(const QObject* sender, const char* signal, const QObject* receiver, const char* slot,
                       Qt::ConnectionType type = Qt::AutoConnection);
