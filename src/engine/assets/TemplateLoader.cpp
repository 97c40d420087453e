#include "engine/assets/TemplateLoader.h"

#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/core/CloneContext.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "engine/render/Material.h"
#include "engine/render/Sorting.h"
#include "engine/text/Font.h"
#include "engine/util/Json.h"

static std::string FileOf(const std::string& path) { return Files::PackagedFolder() + "/" + path + ".json"; }

TemplateLoader::TemplateLoader(std::string file, std::vector<LoadContext::Lazy>* templates) : _file(std::move(file)) {
    _context.where = _file;
    _context.templates = templates;
}

SceneObject* TemplateLoader::LoadFile() {
    const auto text = Files::Read(FileOf(_file));
    if (!text) return nullptr;
    Json json;
    std::string error;
    if (!Json::Parse(*text, json, &error) || !json.IsObject()) {
        _context.Report(error.empty() ? "no template" : error);
        return nullptr;
    }
    SceneObject* const root = Build(json, nullptr, "", "");
    BindRefs(*root);
    CheckBindings(*root, "");
    return root;
}

using Kind = Json::Kind;
static constexpr KnownKey ObjectKeys[] = {
    {"name", Kind::Text},      {"active", Kind::Bool}, {"position", Kind::List}, {"rotation", Kind::Number}, {"scale"},
    {"touchLayer", Kind::Text}};
static constexpr KnownKey TreeKeys[] = {{"template", Kind::Text}, {"layer", Kind::Text},      {"set", Kind::Object},
                                        {"remove", Kind::List},   {"components", Kind::List}, {"children", Kind::List}};

SceneObject* TemplateLoader::Build(const Json& json, SceneObject* parent, const std::string& path,
                                   std::string_view layer) {
    _context.where = _file + ": " + path;
    SceneObject* object = nullptr;
    if (const Json* base = json.Find("template")) {
        if (const auto root = detail::LoadTemplateRoot(base->Text()))
            object = CloneMap::Copy(*root->object, parent, true);
        else
            _context.Report("missing template " + base->Dump());
    }
    if (!object) object = World::Get().NewObject(json["name"].Text(), parent, true);
    if (json["layer"].IsText()) {
        layer = json["layer"].Text();
        const auto& names = SortingLayers::Names();
        if (std::find(names.begin(), names.end(), layer) == names.end())
            _context.Report("unknown sorting layer " + std::string(layer));
    }

    for (const auto& [key, value] : json.Members()) {
        const bool isOfTree = std::any_of(std::begin(TreeKeys), std::end(TreeKeys),
                                          [&key](const KnownKey& known) { return known.name == key; });
        if (isOfTree)
            _context.IsKnown(key, value, TreeKeys);
        else
            ApplyObjectKey(*object, key, value);
    }
    for (const Json& gone : json["remove"].Items()) {
        SceneObject* const target = object->Find(gone.Text());
        if (!target || target == object)
            _context.Report("nothing to remove at " + gone.Dump());
        else {
            World::Get().Detach(target);
            World::Get().DeleteTemplate(target);
        }
    }
    for (const auto& [address, override] : json["set"].Members()) ApplyOverride(*object, address, override);
    AddComponents(*object, json["components"], path);
    for (const Json& child : json["children"].Items()) {
        if (!child.IsObject()) {
            _context.where = _file + ": " + path;
            _context.Report("a child is not an object: " + child.Dump());
            continue;
        }
        const std::string& name = child["name"].Text();
        Build(child, object, path.empty() ? name : path + "/" + name, layer);
    }
    _context.where = _file + ": " + path;
    if (json["children"].Size() > 0) CheckNames(*object);
    if (!layer.empty()) SetLayerWhereNoneIsNamed(*object, SortingLayers::IdOf(layer));
    return object;
}

void TemplateLoader::CheckNames(const SceneObject& object) {
    std::unordered_set<std::string_view> names;
    for (const SceneObject* child : object._children)
        if (!child->_name.empty() && !names.insert(child->_name).second)
            _context.Report("two children are called " + child->_name);
}

void TemplateLoader::ApplyObjectKey(SceneObject& object, std::string_view key, const Json& value) {
    if (!_context.IsKnown(key, value, ObjectKeys)) return;
    const auto numbers = [&](size_t least, size_t most) {
        bool good = value.IsList() && value.Size() >= least && value.Size() <= most;
        for (const Json& item : value.Items()) good &= item.IsNumber();
        if (!good) _context.Report(std::string(key) + " is not a list of " + std::to_string(most) + " numbers");
        return good;
    };
    if (key == "name")
        object.SetName(value.Text());
    else if (key == "active")
        object.SetActive(value.Bool());
    else if (key == "rotation")
        object.SetLocalRotation(float(value.Number()));
    else if (key == "touchLayer") {
        const int layer = TouchLayers::IdOf(value.Text());
        if (layer == 0) _context.Report("unknown touch layer " + value.Text());
        object.SetTouchLayer(layer);
    } else if (key == "position") {
        if (numbers(2, 3))
            object.SetLocalPosition(Vec3(float(value[0].Number()), float(value[1].Number()), float(value[2].Number())));
    } else if (key == "scale") {
        if (value.IsNumber())
            object.SetLocalScale(float(value.Number()));
        else if (numbers(2, 3))
            object.SetLocalScale(Vec2(float(value[0].Number()), float(value[1].Number())));
    }
}

void TemplateLoader::AddComponents(SceneObject& object, const Json& list, const std::string& path) {
    std::vector<Component*> reused =
        object._components;  // existing components receive the fields, matched by class in order; the rest are created
    for (const Json& json : list.Items()) {
        const std::string& type = json["type"].Text();
        _context.where = _file + ": " + path + " " + type;
        ClassInfo* const info = ClassInfo::Find(type);
        if (!info || !info->create) {
            _context.Report("unknown component");
            continue;
        }
        const auto found = std::find_if(reused.begin(), reused.end(),
                                        [info](const Component* component) { return component->_class == info; });
        Component* const component = found == reused.end() ? World::Get().NewComponent(&object, *info) : *found;
        if (found != reused.end()) reused.erase(found);
        SetEnabled(*component, json["enabled"]);
        static constexpr std::string_view known[] = {"type", "enabled", "comment"};
        LoadFields(info->WholeOf(component), *info, json, _context, known);
        component->OnFieldsChanged();
    }
}

void TemplateLoader::SetEnabled(Component& component, const Json& value) {
    if (value.IsBool())
        component._enabled = value.Bool();
    else if (!value.IsNull())
        _context.Report("enabled is not true or false");
}

void TemplateLoader::ApplyOverride(SceneObject& root, const std::string& address, const Json& value) {
    // "path:Component.Field"
    const size_t colon = address.rfind(':'), dot = address.find('.', colon == address.npos ? 0 : colon);
    if (dot == address.npos) return _context.Report("not an address like \"path:Component.Field\": " + address);
    SceneObject* const object =
        root.Find(colon == address.npos ? std::string_view() : std::string_view(address).substr(0, colon));
    const std::string type = address.substr(colon + 1, dot - colon - 1), field = address.substr(dot + 1);
    if (!object) return _context.Report("no object at " + address);
    if (type == "Object") return ApplyObjectKey(*object, field, value);
    for (Component* component : object->_components) {
        if (component->_class->name != type) continue;
        const std::string where = std::exchange(_context.where, _context.where + " " + address);
        if (field == "enabled")
            SetEnabled(*component, value);
        else {
            Json fields = Json::Object();
            fields.Set(field, value);
            LoadFields(component->_class->WholeOf(component), *component->_class, fields, _context);
            component->OnFieldsChanged();
        }
        _context.where = where;
        return;
    }
    _context.Report("no component at " + address);
}

void TemplateLoader::SetLayerWhereNoneIsNamed(SceneObject& object, int layerId) {
    for (Component* component : object._components)
        if (auto* sortable = dynamic_cast<Sortable*>(component); sortable && !sortable->HasLayer())
            sortable->SetLayerId(layerId);
    for (SceneObject* child : object._children) SetLayerWhereNoneIsNamed(*child, layerId);
}

/// A component that has a described method of that name.
static Component* FindMethod(const SceneObject& object, std::string_view method) {
    for (Component* component : object.Components())
        if (component->IsAlive() && component->Class().FindMethod(method)) return component;
    return nullptr;
}

void TemplateLoader::BindRefs(SceneObject& root) {
    for (const LoadContext::PendingRef& ref : _context.refs) {
        SceneObject* const object = root.Find(ref.path);
        const RawRef target = object ? ref.ops->find(*object) : RawRef();
        _context.where = ref.where;
        if (!object)
            _context.Report("no object at " + ref.path);
        else if (!target.entity)
            _context.Report("nothing of that type at " + ref.path);
        else
            *ref.target = target;
        if (object && !ref.method.empty() && !FindMethod(*object, ref.method))
            _context.Report("no method " + ref.method + " at " + ref.path);
    }
    _context.refs.clear();
}

void TemplateLoader::CheckBindings(const SceneObject& object, const std::string& path) {
    for (const Component* component : object._components) {
        const std::byte* const whole = component->_class->WholeOf(component);
        for (const FieldInfo& field : component->_class->fields) {
            if (field.optional || !field.ops->unbound || !field.ops->unbound(whole + field.offset, *field.ops))
                continue;
            _context.where =
                _file + ": " + path + " " + std::string(component->_class->name) + "." + std::string(field.name);
            _context.Report("not bound");
        }
    }
    for (const SceneObject* child : object._children)
        CheckBindings(*child, path.empty() ? child->_name : path + "/" + child->_name);
}

// ---- the store of prototypes ----

static std::unordered_map<std::string, std::shared_ptr<TemplateRoot>>& Templates() {
    static auto* map = new std::unordered_map<std::string, std::shared_ptr<TemplateRoot>>();
    return *map;
}
static std::vector<std::string> Loading;  // files being built; detects templates that contain themselves

TemplateRoot::~TemplateRoot() {
    if (object) World::Get().DeleteTemplate(object);
}

static std::string FullPath(std::string_view path) {
    return path.starts_with("Prefabs/") ? std::string(path) : "Prefabs/" + std::string(path);
}

static std::shared_ptr<TemplateRoot> LoadRoot(const std::string& path, std::vector<std::string>& problems,
                                              std::vector<LoadContext::Lazy>* templates) {
    if (std::find(Loading.begin(), Loading.end(), path) != Loading.end()) {
        problems.push_back(path + ": reuses itself");
        return nullptr;
    }
    Loading.push_back(path);
    TemplateLoader loader(path, templates);
    auto root = std::make_shared<TemplateRoot>();
    root->path = path;
    root->object = loader.LoadFile();
    Loading.pop_back();
    problems.insert(problems.end(), loader.Problems().begin(), loader.Problems().end());
    return root->object ? root : nullptr;
}

std::shared_ptr<TemplateRoot> detail::LoadTemplateRoot(std::string_view path) {
    const std::string full = FullPath(path);
    if (const auto found = Templates().find(full); found != Templates().end()) return found->second;
    std::vector<std::string> problems;
    auto root = LoadRoot(full, problems, nullptr);
    for (const std::string& problem : problems) EngineLog::ErrorOnce(problem);
    if (root) Templates()[full] = root;
    return root;
}

std::shared_ptr<TemplateRoot> detail::LoadNamedTemplate(std::string_view path) {
    auto root = LoadTemplateRoot(path);
    if (!root && !Files::Exists(FileOf(FullPath(path)))) EngineLog::ErrorOnce("missing template " + FullPath(path));
    return root;
}

SceneObject* detail::InstantiateTemplate(const TemplateRoot& root, SceneObject* parent) {
    return Instantiate(root.object, parent);
}

void UnloadUnusedTemplates() {
    std::vector<std::shared_ptr<TemplateRoot>> gone;
    do {  // freeing a template may release others
        gone.clear();
        for (auto entry = Templates().begin(); entry != Templates().end();) {
            if (entry->second.use_count() > 1) {
                ++entry;
                continue;
            }
            gone.push_back(std::move(entry->second));
            entry = Templates().erase(entry);
        }
    } while (!gone.empty());
}
void ClearTemplates() { auto all = std::exchange(Templates(), {}); }

void BoundCall::Invoke(int withNumber, const std::string& withText) const {
    if (!object) return;
    if (Component* const component = FindMethod(*object, method))
        component->Class().FindMethod(method)->Call(*component, withNumber, withText);
    else
        EngineLog::ErrorOnce("no method " + method + " on " + object->Name());
}

// ---- data assets ----

std::shared_ptr<AssetObject> LoadDataAssetFile(const std::string& path, std::vector<std::string>& problems,
                                               std::vector<LoadContext::Lazy>* templates) {
    const auto text = Files::Read(FileOf(path));
    if (!text) return nullptr;
    Json json;
    LoadContext context;
    context.where = path;
    context.templates = templates;
    std::string error;
    std::shared_ptr<AssetObject> asset;
    if (!Json::Parse(*text, json, &error))
        context.Report(error);
    else if (ClassInfo* info = ClassInfo::Find(json["type"].Text()); !info || !info->createAsset)
        context.Report("unknown type " + json["type"].Dump());
    else {
        info->Build();
        auto* const object = static_cast<DataAsset*>(info->createAsset());
        asset.reset(object);
        static constexpr std::string_view known[] = {"type", "comment"};
        LoadFields(object, *info, json, context, known);
        if (!context.refs.empty()) context.Report("a data asset can't refer to scene objects");
        for (const FieldInfo& field : info->fields)
            if (!field.optional && field.ops->unbound &&
                field.ops->unbound(reinterpret_cast<std::byte*>(object) + field.offset, *field.ops))
                context.Report(std::string(field.name) + " not bound");
    }
    problems.insert(problems.end(), context.problems.begin(), context.problems.end());
    return asset;
}

// ---- checking ----

namespace {

/// `templates` point into fields of the loaded object, which must still exist.
void CheckNamedTemplates(const std::vector<LoadContext::Lazy>& templates, std::vector<std::string>& problems) {
    for (const LoadContext::Lazy& lazy : templates)
        if (!Files::Exists(FileOf(FullPath(lazy.path))))
            problems.push_back(lazy.where + ": missing template " + lazy.path);
        else if (!lazy.ops->resolve(lazy.value))
            problems.push_back(lazy.where + ": no such component at the root of template " + lazy.path);
}

void CheckTemplate(const std::string& path, std::vector<std::string>& problems) {
    std::vector<LoadContext::Lazy> templates;
    const auto root = LoadRoot(path, problems, &templates);
    if (!root) return;
    for (Animator* animator : root->object->GetComponentsBelow<Animator>(Inactive::Include))
        if (const auto& file = animator->File())
            for (const std::string& problem : CheckAnimator(*file, *animator->Object()))
                problems.push_back(path + " " + animator->Name() + ": " + problem);
    CheckNamedTemplates(templates, problems);
}

void CheckDataAsset(const std::string& path, std::vector<std::string>& problems) {
    std::vector<LoadContext::Lazy> templates;
    const auto asset = LoadDataAssetFile(path, problems, &templates);
    CheckNamedTemplates(templates, problems);
}

/// Curve assets share the folder with the clips.
void CheckAnimation(const std::string& path, std::vector<std::string>& problems) {
    Json json;
    if (Json::Parse(Files::Read(FileOf(path)).value_or(""), json) && json.Has("type"))
        return CheckDataAsset(path, problems);
    if (const auto file = Load<AnimatorFile>(path))
        problems.insert(problems.end(), file->Faults().begin(), file->Faults().end());
}

/// For asset types that log their own errors while loading.
template <class T> void CheckByLoading(const std::string& path, std::vector<std::string>& problems) {
    const size_t before = problems.size();
    if (!Load<T>(path) && problems.size() == before) problems.push_back(path + ": can't be used");
}

void CheckFolder(const std::string& folder, std::initializer_list<std::string_view> endings,
                 void (*check)(const std::string& path, std::vector<std::string>& problems),
                 std::vector<std::string>& problems) {
    for (const std::string& name : Files::List(Files::PackagedFolder() + "/" + folder)) {
        const std::string path = folder + "/" + name;
        if (Files::IsFolder(Files::PackagedFolder() + "/" + path)) CheckFolder(path, endings, check, problems);
        for (const std::string_view ending : endings)
            if (name.ends_with(ending) && !Files::Read(Files::PackagedFolder() + "/" + path))
                problems.push_back(path + ": can't be read");
            else if (name.ends_with(ending))
                check(path.substr(0, path.size() - ending.size()), problems);
    }
}

}  // namespace

std::vector<std::string> CheckAssets() {
    std::vector<std::string> problems;
    // Assets loaded along the way report their errors through the log.
    EngineLog::Sink sink;
    sink = EngineLog::SetSink([&](const EngineLogLine& line) {
        if (line.kind != EngineLogKind::Info) problems.push_back(line.message);
        if (sink) sink(line);
    });
    CheckFolder("Materials", {".json"}, CheckByLoading<Material>, problems);
    CheckFolder("Fonts", {".json"}, CheckByLoading<Font>, problems);
    CheckFolder("Audio", {".ogg", ".wav"}, CheckByLoading<AudioClip>, problems);
    CheckFolder("Animations", {".json"}, CheckAnimation, problems);
    for (const char* folder : {"ItemResources", "ScriptableObjects"})
        CheckFolder(folder, {".json"}, CheckDataAsset, problems);
    CheckFolder("Prefabs", {".json"}, CheckTemplate, problems);
    EngineLog::SetSink(sink);

    std::unordered_set<std::string> told;
    std::erase_if(problems, [&told](const std::string& problem) { return !told.insert(problem).second; });
    return problems;
}
