#pragma once

#include "app/resources/ResourcesService.h"
#include "app/ui/scroll/PoolableScrollContent.h"

template <class TView> TView* SpawnRowView(PoolableScrollContent& content, const std::string& templatePath) {
    const Template<TView> source = ResourcesService::Instance().GetTemplate<TView>(templatePath);
    TView* const view = PoolingExtensions::Spawn(source, content.Object());
    if (!view) throw std::runtime_error("no template " + templatePath);
    content.KeepLoaded(source.template As<SceneObject>());
    return view;
}

/// Appends a row to a pooled list. Unless `keepView` is set, the row gets its view when the list is next scrolled, and
/// the view returned is already back in its pool.
template <class TView, class TData>
TView& AddPooledRow(PoolableScrollContent& content, const std::string& templatePath, std::shared_ptr<TData> data,
                    bool keepView = false) {
    TView* const view = SpawnRowView<TView>(content, templatePath);
    view->Initialize(data);
    content.AddChild(view, std::move(data), !keepView);
    return *view;
}

/// Quicker, for rows whose height doesn't depend on their data: a view is filled only when its row comes into sight.
template <class TView, class TData>
void AddPooledRowOfFixedHeight(PoolableScrollContent& content, const std::string& templatePath,
                               std::shared_ptr<TData> data) {
    content.AddChild(SpawnRowView<TView>(content, templatePath), std::move(data), true);
}
